/** What a text's style lacks in the browser: the person's text size within limits, and a face for unknown fonts. */
import type { StyleProp, TextInputProps, TextProps, TextStyle } from 'react-native'
import { StyleSheet } from 'react-native-web'
import { device } from '../../device/Device.ts'
import { useFontScale } from '../system/Dimensions.ts'

type Scaling = Pick<
  TextProps & TextInputProps,
  'style' | 'allowFontScaling' | 'maxFontSizeMultiplier' | 'minimumFontScale'
>

export const STANDARD_SIZE = 14

/** `inherited`: a text within another one has its size and face from that one, unless its own style names them. */
export function useTextStyle(props: Scaling, inherited = false): StyleProp<TextStyle> {
  const { style, allowFontScaling = true, maxFontSizeMultiplier, minimumFontScale = 0 } = props
  const systemScale = useFontScale()
  const scale = allowFontScaling
    ? Math.max(minimumFontScale, Math.min(systemScale, maxFontSizeMultiplier || Number.POSITIVE_INFINITY))
    : 1
  const {
    fontFamily,
    fontSize = inherited ? undefined : STANDARD_SIZE,
    lineHeight,
    textAlign,
  } = StyleSheet.flatten(style) ?? {}
  return [
    style,
    fontFamily ? familyStyle(fontFamily) : undefined,
    device.isRTL() && (textAlign === 'left' || textAlign === 'right') ? mirrored[textAlign] : undefined,
    scale !== 1 && fontSize ? { fontSize: fontSize * scale } : undefined,
    scale !== 1 && lineHeight ? { lineHeight: lineHeight * scale } : undefined,
  ]
}

/** Where people read from the right, "left" means where lines begin. */
const mirrored = StyleSheet.create({ left: { textAlign: 'right' }, right: { textAlign: 'left' } })

const familyStyles = new Map<string, TextStyle>()

/**
 * "system font" and the systems' own font names mean nothing to a browser, which would take a face with serifs.
 * "System" is the library's name for the system's own face.
 */
function familyStyle(family: string): TextStyle {
  const known = familyStyles.get(family)
  if (known) return known
  const { style } = StyleSheet.create({
    style: { fontFamily: family.includes(',') ? family : `${family}, System` },
  })
  familyStyles.set(family, style)
  return style
}
