/** One glyph of an icon font. It is a text: the colour and the font size of its style apply. */
import { type Ref, useEffect, useReducer } from 'react'
import type { TextInstance, TextProps, TextStyle } from 'react-native'
import { files } from '../files/Files.ts'
import { networkReturn } from '../network/networkReturn.ts'
import { Text } from '../react-native/texts/Text.tsx'
import { screen } from '../screen/Screen.ts'
import { loadedGlyph, loadGlyph } from './glyphs.ts'
import { type Glyph, ICON_FAMILIES, type IconFamily } from './iconFamilies.ts'

export { ICON_FAMILIES, type IconFamily }

export type IconProps = TextProps & {
  family: IconFamily
  name: string
  /** For a style that names no font size. */
  size?: number
  /** For a style that names none. */
  color?: TextStyle['color']
  /** Prefers filled glyphs to outlined ones, where the family has both. */
  solid?: boolean
  ref?: Ref<TextInstance>
}

const STANDARD_SIZE = 12
const STANDARD_COLOR = 'black'

/** Keeps the place of a glyph that is still being loaded: as wide as the font size. */
const BLANK = '\u2003'

export function Icon({
  family,
  name,
  size = STANDARD_SIZE,
  color = STANDARD_COLOR,
  solid = false,
  style,
  ...props
}: IconProps) {
  const { text, font } = useGlyph(family, name, solid) ?? { text: BLANK }
  // The text is a mere code: a screen reader gets the label or nothing.
  const label = props['aria-label'] ?? props.accessibilityLabel
  return (
    <Text
      allowFontScaling={false}
      selectable={false}
      role={label ? 'img' : undefined}
      aria-hidden={!label && !props.onPress}
      {...props}
      style={[
        { fontSize: size, color },
        style,
        { fontFamily: font, fontWeight: 'normal', fontStyle: 'normal' },
      ]}
    >
      {text}
    </Text>
  )
}

function useGlyph(family: IconFamily, name: string, solid: boolean): Glyph | undefined {
  const glyph = loadedGlyph(family, name, solid)
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const isMissing = !glyph
  useEffect(() => {
    if (!isMissing) return
    let isThere = true
    const load = () =>
      loadGlyph(family, name, solid).then(
        () => isThere && redraw(),
        error => console.warn(`The icon ${name} of ${family} can't be loaded:`, error),
      )
    load()
    const stopTrying = networkReturn.wait(load)
    return () => {
      isThere = false
      stopTrying()
    }
  }, [family, name, solid, isMissing])
  return glyph
}

/** Draws a glyph into a picture file and gives its path. */
export async function drawIconFile(family: IconFamily, name: string, size = STANDARD_SIZE): Promise<string> {
  const { text, font } = await loadGlyph(family, name, false)
  const path = `${files.directories.cache}/icons/${family}-${encodeURIComponent(name)}-${size}.png`
  if (!(await files.exists(path))) await files.write(path, await drawText(text, font, size))
  return path
}

/** In a square; wide glyphs are made smaller to fit. */
async function drawText(text: string, font = 'sans-serif', size: number): Promise<Uint8Array> {
  const side = Math.ceil(size * screen.pixelRatio())
  const canvas = new OffscreenCanvas(side, side)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This browser has no canvas to draw icons on')
  context.font = `${side}px ${font}`
  context.font = `${side * Math.min(1, side / context.measureText(text).width)}px ${font}`
  context.fillStyle = STANDARD_COLOR
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillText(text, side / 2, side / 2)
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())
}
