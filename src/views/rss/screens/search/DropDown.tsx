/** A choice that shows what is chosen. */
import type { ComponentProps } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { DropDownList, type Selection } from '../../../settings/dropdown/DropDownList'
import type { DropDownChoice } from '../../../settings/dropdown/DropDownOption'
import { Circle } from '../../../shared/buttons/Circle'
import { Css } from '../../../shared/css/Css'
import type { FontTextStyle } from '../../../shared/css/FontText'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'

/**
 * The list's own props pass through, except three: `options` gets the caller's type, `onClose`
 * gives way to `onChange`, and `children` is filled in here.
 */
type DropDownProps<Option> = Omit<ComponentProps<typeof DropDownList>, 'options' | 'onClose' | 'children'> & {
  options: readonly Option[]
  onChange: (selection: Selection<Option>) => void
}

/**
 * `DropDownList` tells its selection when it closes, and knows it as a plain choice. The cast
 * gives back the caller's type, which holds because the options came from the caller in the first
 * place.
 */
export function DropDown<Option extends DropDownChoice>({ onChange, ...list }: DropDownProps<Option>) {
  return (
    <DropDownList {...list} onClose={selection => onChange(selection as Selection<Option>)}>
      {({ selected, expanded }) => (
        <DropDownButton
          text={textOf(selected)}
          expanded={expanded}
          style={list.style}
          textStyle={list.textStyle}
        />
      )}
    </DropDownList>
  )
}

/**
 * Nothing, one choice and several all become one flat array first: no selection gives an empty
 * one, a single choice an array of one. Labels A and B read "A,B"; when no text comes out, the
 * invitation to select stands there.
 */
function textOf(selection: Selection<DropDownChoice>): string {
  return (
    [selection ?? []]
      .flat()
      .map(({ label }) => label)
      .join(',') || strings('str_select')
  )
}

type DropDownButtonProps = {
  text?: string
  expanded?: boolean
  style?: StyleProp<ViewStyle>
  /**
   * Comes last among the icon's styles, so it goes over the margin and the theme's colour.
   */
  iconStyle?: IconStyle
  textStyle?: FontTextStyle
}

/**
 * Draws the closed box alone and keeps no state: whoever uses it says by `expanded` which way the
 * arrow points.
 */
export function DropDownButton({
  text = '',
  expanded = false,
  style,
  iconStyle,
  textStyle,
}: DropDownButtonProps) {
  // The styles of the caller go to the button and its text, while the container keeps the full
  // width.
  return (
    <Css classes={['drop-down-text-container']}>
      <View style={styles.container}>
        <Circle.Button style={style}>
          <Css classes={['drop-down-text']}>
            <Circle.Text numberOfLines={2} style={textStyle}>
              {text}
            </Circle.Text>
          </Css>
          <Css classes={['drop-down-icon']}>
            <VelmoraIcon
              type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
              name={expanded ? 'menu-up' : 'menu-down'}
              size={20}
              style={[styles.icon, { color: Css.getDefaultForegroundColor() }, iconStyle]}
            />
          </Css>
        </Circle.Button>
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({ container: { width: '100%' }, icon: { marginHorizontal: 5 } })
