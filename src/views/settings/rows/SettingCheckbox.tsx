/*
 * Draws a row with a label and a tick box whose state follows the setting behind it. `value` is
 * either the state itself or a function that finds it, and `useRowValue` makes `checked` out of
 * both. A press hands `onChange` to `follow`, and its result decides the tick.
 */
import { View } from 'react-native'
import { Css } from '../../shared/css/Css'
import { Text } from './Setting'
import { styles } from './SettingRowStyles'
import { type Question, useRowValue } from './useRowValue'
import { VelmoraCheckBox } from './VelmoraCheckBox'

type SettingCheckboxProps = {
  label: string
  value?: boolean | Question<boolean>
  /** Gives whether the box is ticked from then on. */
  onChange: Question<boolean>
}

/** A setting that is on or off. Only its box can be pressed. */
export function SettingCheckbox({ label, value = false, onChange }: SettingCheckboxProps) {
  Css.use()
  // The press doesn't flip `checked` here. An `onChange` that gives false, say because a
  // permission was refused, is meant to leave the box empty.
  const [checked, follow] = useRowValue<boolean>(value, false)
  // Row and box share the background, border and tick the foreground. The paper's
  // 'setting-checkbox' style comes after them in the list and overrides them for the box.
  const [backgroundColor, color] = [Css.getDefaultBackgroundColor(), Css.getDefaultForegroundColor()]
  return (
    <Css classes={['setting-line']}>
      <View style={[styles.row, { backgroundColor }]}>
        <Css classes={['setting-text-parent']}>
          <View style={styles.textParent}>
            <Text label={label} />
          </View>
        </Css>
        <Css classes={['setting-checkbox-parent']}>
          <View style={styles.chkParent}>
            <VelmoraCheckBox
              checked={checked}
              onPress={() => void follow(onChange)}
              aria-label={label}
              checkClass="setting-check"
              checkedClass="setting-checkbox-active"
              uncheckedClass="setting-checkbox-inactive"
              checkStyle={{ color }}
              style={[
                { backgroundColor, borderColor: color },
                Css.getStyleObjByCssClasses(['setting-checkbox']),
              ]}
            />
          </View>
        </Css>
      </View>
    </Css>
  )
}
