/** A text that tells how many lines it needs in its width, whatever it shows of them. It tells so before it is first seen. */
import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import type { TextInstance, TextStyle } from 'react-native'
import { useFontScale } from '../../../../host/react-native/system/Dimensions'
import { Type } from '../../../../lib/style/fonts'
import { FontUtils } from '../../../../lib/utils/FontUtils'
import { StringUtils, type TextSizeOptions } from '../../../../lib/utils/StringUtils'
import { Css } from '../../../shared/css/Css'
import { currentFonts } from '../../../shared/css/FontContext'
import { drawnStyle, FontText } from '../../../shared/css/FontText'
import type { MeasuredLines } from './fitTexts'

type TextAutoMeasureProps = Omit<ComponentProps<typeof FontText>, 'children' | 'ref' | 'onLayout'> & {
  text?: string
  /** Without it nothing is measured any more. */
  onMeasured?: (report: MeasuredLines) => void
}

/**
 * Also reported for an empty text, because DoubleTextAutoMeasured fits nothing until each part
 * that it shows has told its lines.
 */
const NOTHING: MeasuredLines = { lineCount: 0, measuredHeight: 0 }

export function TextAutoMeasure({
  text = '',
  numberOfLines = 1,
  onMeasured,
  type = Type.regular,
  style,
  ...props
}: TextAutoMeasureProps) {
  const view = useRef<TextInstance>(null)
  const fonts = currentFonts()
  // A part that was fitted to 0 lines has to vanish, while React Native takes a limit of 0 as none
  // at all.
  const isEmpty = text === '' || numberOfLines === 0

  const scale = useTextScale()
  const measure = () => {
    if (!onMeasured) return
    if (isEmpty) return onMeasured(NOTHING)
    const width = view.current?.getBoundingClientRect().width
    // Before layout there is no width to break lines in; onLayout measures again once there is
    // one.
    if (!width) return
    const drawn = Css.arrayToObject(drawnStyle(type, style, fonts)) as TextStyle
    // The whole text is measured, without numberOfLines, so a title drawn in one line can still
    // report three.
    const size = StringUtils.textSizeNow(text, width, scaled(drawn, scale))
    if (size) onMeasured({ lineCount: size.lineCount, measuredHeight: size.height })
  }
  // The effect runs only for another text or emptiness, and layout comes later still: through the
  // ref both reach the newest onMeasured, style and scale.
  const latest = useRef(measure)
  latest.current = measure
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text needs other room
  useLayoutEffect(() => latest.current(), [text, isEmpty])

  // Only after the hooks, whose order must stay the same; the effect above still reports for an
  // empty text.
  if (isEmpty) return null
  return (
    <FontText
      {...props}
      ref={view}
      type={type}
      style={style}
      numberOfLines={numberOfLines}
      onLayout={onMeasured && (() => latest.current())}
    >
      {text}
    </FontText>
  )
}

/** By how much the device enlarges texts. */
export const useTextScale = (): number =>
  FontUtils.getSystemFontScaleFactor(currentFonts().allowFontScaling, useFontScale())

/**
 * The scale is multiplied in here and allowFontScaling turned off, or it would count twice: at
 * 1.5, size 16 with line height 20 becomes 24 with 30. A missing line height stays undefined.
 */
function scaled({ fontSize = 14, lineHeight, ...style }: TextStyle, scale: number): TextSizeOptions {
  return {
    fontFamily: style.fontFamily,
    fontWeight: style.fontWeight === undefined ? undefined : `${style.fontWeight}`,
    fontStyle: style.fontStyle,
    letterSpacing: style.letterSpacing as number | undefined,
    fontSize: fontSize * scale,
    lineHeight: lineHeight && lineHeight * scale,
    allowFontScaling: false,
  }
}
