/** A text in the paper's font. It understands one text transform more than others: "upperFirst". */
import { capitalize } from 'es-toolkit'
import type { Ref } from 'react'
import {
  type LayoutChangeEvent,
  type StyleProp,
  Text,
  type TextInstance,
  type TextProps,
  type TextStyle,
} from 'react-native'
import { type Fonts, familyOf, SYSTEM_FONT, Type, weightOf } from '../../../lib/style/fonts'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { FontUtils } from '../../../lib/utils/FontUtils'
import { currentFonts } from './FontContext'

type Transform = NonNullable<TextStyle['textTransform']> | 'upperFirst'
export type FontTextStyle = StyleProp<Omit<TextStyle, 'textTransform'> & { textTransform?: Transform }>

type FontTextProps = Omit<TextProps, 'style' | 'onLayout'> & {
  type?: Type
  style?: FontTextStyle
  /** Also gets the style that the text was drawn with. */
  onLayout?: (event: LayoutChangeEvent, style: StyleProp<TextStyle>) => void
  ref?: Ref<TextInstance>
}

/** Letters can reach into the line above theirs: nothing shows of the first line that is left out. */
const CUT = { clipPath: 'inset(0 0 0.5px)' } as object

const TRANSFORMS: readonly (string | undefined)[] = ['uppercase', 'lowercase', 'capitalize', 'none']

export function FontText({ type = Type.regular, style, onLayout, children, ...props }: FontTextProps) {
  const fonts = currentFonts()
  const transform = CssUtils.getAttributeFromStyle<Transform>('textTransform', style)
  const drawn = drawnStyle(type, style, fonts)
  return (
    <Text
      allowFontScaling={fonts.allowFontScaling}
      minimumFontScale={FontUtils.fontMinScale}
      maxFontSizeMultiplier={FontUtils.fontMaxScale}
      onLayout={onLayout && (event => onLayout(event, drawn))}
      {...props}
      style={(props.numberOfLines ?? 0) > 1 ? [drawn, CUT] : drawn}
    >
      {transform === 'upperFirst' && typeof children === 'string' ? capitalize(children) : children}
    </Text>
  )
}

/** With the face and the weight that the paper's fonts give it. */
export function drawnStyle(type: Type, style: FontTextStyle, fonts: Fonts): StyleProp<TextStyle> {
  const inEffect = <Name extends keyof TextStyle>(name: Name) =>
    CssUtils.getAttributeFromStyle<TextStyle[Name]>(name, style)
  const transform = CssUtils.getAttributeFromStyle<Transform>('textTransform', style)
  const display = inEffect('display')
  return [
    // For texts every display but "none" means the usual one. A browser would take it literally.
    display && display !== 'none' ? CssUtils.deleteKeysFromStyle(style, ['display']) : style,
    {
      fontFamily: inEffect('fontFamily') ?? familyOf(type, fonts) ?? SYSTEM_FONT,
      fontWeight: inEffect('fontWeight') ?? weightOf(type),
      textTransform: TRANSFORMS.includes(transform) ? transform : 'none',
    },
  ] as StyleProp<TextStyle>
}
