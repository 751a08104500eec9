/** A text field in the paper's font. */
import { useEffect, useRef } from 'react'
import {
  type LayoutChangeEvent,
  type StyleProp,
  TextInput,
  type TextInputInstance,
  type TextInputProps,
  type TextStyle,
} from 'react-native'
import { familyOf, SYSTEM_FONT, Type, weightOf } from '../../../lib/style/fonts'
import { FontUtils } from '../../../lib/utils/FontUtils'
import { currentFonts } from './FontContext'

export { Type }

type FontTextInputProps = Omit<TextInputProps, 'onLayout' | 'onFocus'> & {
  type?: Type
  /** Also gets the style that the field was drawn with. */
  onLayout?: (event: LayoutChangeEvent, style: StyleProp<TextStyle>) => void
  onFocus?: () => void
}

/** The screen that opens with the field has come to rest by then. */
const AUTO_FOCUS_DELAY = 500

export function FontTextInput(props: FontTextInputProps) {
  const { type = Type.regular, style, onLayout, onFocus, autoFocus = false, ...others } = props
  const field = useRef<TextInputInstance>(null)
  const fonts = currentFonts()

  useEffect(() => {
    if (!autoFocus) return
    const timer = setTimeout(() => focus(field.current), AUTO_FOCUS_DELAY)
    return () => clearTimeout(timer)
  }, [autoFocus])

  const fontFamily = familyOf(type, fonts)
  const font = fontFamily ? { fontFamily } : { fontFamily: SYSTEM_FONT, fontWeight: weightOf(type) }
  const drawn = [style, font]
  return (
    <TextInput
      ref={field}
      onLayout={onLayout && (event => onLayout(event, drawn))}
      onFocus={() => {
        focus(field.current)
        onFocus?.()
      }}
      {...others}
      style={drawn}
      allowFontScaling={fonts.allowFontScaling}
      maxFontSizeMultiplier={FontUtils.fontMaxScale}
    />
  )
}

/** Focus can be on a part of the field only, where typing does nothing. */
function focus(field: TextInputInstance | null): void {
  if (!field?.isFocused()) field?.focus()
}
