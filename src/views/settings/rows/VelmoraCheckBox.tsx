/** A round box to tick. Whoever shows it keeps its state. */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import type { ClassStyle } from '../../../lib/style/classTable'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'

type Look = StyleProp<ViewStyle | ClassStyle>

type VelmoraCheckBoxProps = {
  checked: boolean
  /**
   * Isn't told the new state. The owner has to work it out and pass a new `checked`, or the box
   * goes on looking as before.
   */
  onPress: () => void
  'aria-label'?: string
  // Further classes
  checkClass?: string
  checkedClass?: string
  uncheckedClass?: string
  /** Of the box in both states; those of one state go over it. */
  style?: Look
  checkedStyle?: Look
  uncheckedStyle?: Look
  checkStyle?: StyleProp<ClassStyle>
}

export function VelmoraCheckBox({
  checked,
  onPress,
  checkClass = '',
  checkedClass = '',
  uncheckedClass = '',
  style,
  checkedStyle,
  uncheckedStyle,
  checkStyle,
  ...props
}: VelmoraCheckBoxProps) {
  // Classes for the other state are left out entirely. With `checkedClass` "big", a ticked box has
  // "checkbox", "checkbox-checked" and "big".
  const classes = checked ? ['checkbox-checked', checkedClass] : ['checkbox-unchecked', uncheckedClass]
  // The order decides, since later styles win: first the look built in for the state, then
  // `style`, then the caller's style for that state. All of them come after `styles.box`, which is
  // how an unticked box gets a white border instead of the black one.
  const own = checked ? [styles.checked, style, checkedStyle] : [styles.unchecked, style, uncheckedStyle]
  return (
    <Css classes={['checkbox', ...classes]}>
      <VelmoraButton
        {...props}
        role="checkbox"
        aria-checked={checked}
        onPress={onPress}
        style={[styles.box, own] as StyleProp<ViewStyle>}
      >
        {checked && (
          <Css classes={['checkbox-check', checkClass]}>
            <VelmoraIcon
              type={VelmoraIconType.FONT_AWESOME}
              name="check"
              style={[styles.check, checkStyle]}
            />
          </Css>
        )}
      </VelmoraButton>
    </Css>
  )
}

/**
 * A radius of 40 is more than half of the 40 wide box, which makes it a circle.
 */
const styles = StyleSheet.create({
  box: {
    width: 40,
    height: 40,
    margin: 5,
    borderWidth: 0.3,
    borderRadius: 40,
    borderColor: colors.black,
    alignItems: 'center',
    justifyContent: 'center',
  },
  checked: { backgroundColor: colors.black },
  unchecked: { borderColor: colors.white },
  check: { fontSize: 15, color: colors.white },
})
