/** One line of a list of choices, and its parts. */
import type { ComponentProps } from 'react'
import { type StyleProp, StyleSheet, View } from 'react-native'
import type { ClassStyle } from '../../../lib/style/classTable'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { FontText, type FontTextStyle } from '../../shared/css/FontText'
import { ImageIconChooser, type ImageIconChooserProps } from '../../shared/icon/ImageIconChooser'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'

/**
 * The row draws everything in here except `value`, which it never reads. `onPress` gets no
 * argument either, so whoever builds the list has to tie each press to its choice.
 */
export type DropDownChoice<Value = unknown> = {
  label: string
  /** A second line. */
  text?: string
  /**
   * Drawn only when there is no `badge`. `imageProps` is spread after it, so a `source` there
   * wins, even one that is explicitly undefined, and then no picture is drawn.
   */
  image?: ImageIconChooserProps['source']
  /** Stands in the picture's place. */
  badge?: string
  /** Of the picture in the list; a `source` takes the place of `image` there. */
  imageProps?: ImageIconChooserProps
  value?: Value
}

type DropDownOptionProps = {
  option: DropDownChoice
  onPress: () => void
  multiChoice?: boolean
  selected?: boolean
  textStyle?: FontTextStyle
  /** Of the glyph that tells whether it is chosen. */
  color?: string
}

/**
 * Keeps no state of its own: `selected` comes from outside and a press only calls `onPress`, so
 * the mark moves once the parent renders again with a new `selected`.
 */
export function DropDownOption({
  option,
  onPress,
  multiChoice = false,
  selected = false,
  textStyle,
  color,
}: DropDownOptionProps) {
  // One object for all the parts, so that their active styles can't disagree with each other.
  const state = { toggle: true, active: selected }
  return (
    <Css classes={['drop-down-option-container']}>
      <VelmoraButton
        role={multiChoice ? 'checkbox' : 'radio'}
        aria-checked={selected}
        onPress={onPress}
        style={styles.container}
      >
        <Css classes={['drop-down-option-icon']} {...state}>
          <Option.Icon color={color} selected={selected} multiChoice={multiChoice} />
        </Css>
        <Css classes={['drop-down-option-text-container']} {...state}>
          <View style={styles.texts}>
            <Css classes={['drop-down-option-label']} {...state}>
              <Option.Label label={option.label} style={textStyle} />
            </Css>
            <Css classes={['drop-down-option-text']} {...state}>
              <Option.Text text={option.text} style={textStyle} numberOfLines={0} />
            </Css>
          </View>
        </Css>
        {option.badge ? (
          <Option.Label label={option.badge} style={[textStyle, styles.badge]} />
        ) : (
          <Css classes={['drop-down-option-image']} {...state}>
            <Option.Image source={option.image} {...option.imageProps} />
          </Css>
        )}
      </VelmoraButton>
    </Css>
  )
}

type IconProps = Partial<ComponentProps<typeof VelmoraIcon>> & {
  color?: string
  selected?: boolean
  multiChoice?: boolean
}
type TextProps = ComponentProps<typeof FontText>

/** By `multiChoice`, then by `selected`. */
const GLYPHS = {
  false: { false: 'checkbox-blank-circle-outline', true: 'checkbox-marked-circle' },
  true: { false: 'checkbox-blank-outline', true: 'checkbox-marked' },
} as const

/**
 * In each part the caller's `style` comes last in the list: it overrides single properties, and
 * the defaults it doesn't name stay.
 */
export const Option = {
  // The booleans become the texts 'true' and 'false' to look up the glyph: `multiChoice` true with
  // `selected` false gives 'checkbox-blank-outline'. The defaults matter, as undefined would find
  // no entry.
  Icon: ({ color, selected = false, multiChoice = false, style, ...props }: IconProps) => (
    <VelmoraIcon
      type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
      name={GLYPHS[`${multiChoice}`][`${selected}`]}
      {...props}
      style={[{ fontSize: 25, color }, style]}
    />
  ),
  Label: ({ label, style, ...props }: TextProps & { label: string }) => (
    <FontText {...props} style={[styles.label, style]}>
      {label}
    </FontText>
  ),
  // One line unless told otherwise. DropDownOption passes 0, which lifts the limit, so there a
  // long text wraps and the row grows beyond its minimum height.
  Text: ({ text, style, ...props }: TextProps & { text?: string }) =>
    text ? (
      <FontText numberOfLines={1} {...props} style={[styles.text, style]}>
        {text}
      </FontText>
    ) : null,
  Image: ({ source, style, ...props }: ImageIconChooserProps) =>
    source ? (
      <ImageIconChooser {...props} source={source} style={[styles.image, style] as StyleProp<ClassStyle>} />
    ) : null,
}

/**
 * Picture and badge share a width of 40 and margins of 5, so the texts end at the same place
 * whichever of the two a row has.
 */
const styles = StyleSheet.create({
  container: { minHeight: 50, padding: 5, flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, justifyContent: 'center', marginHorizontal: 10 },
  label: { fontSize: 18, color: colors.black },
  text: { fontSize: 14, textAlign: 'left', color: colors.grey400 },
  image: { width: 40, height: 40, marginHorizontal: 5 },
  badge: { width: 40, marginHorizontal: 5, textAlign: 'center' },
})
