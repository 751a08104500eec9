/*
 * Draws a settings row that is nothing but a label inside a button as wide as the row. It keeps no
 * state: a press goes straight to `onPress`, and the background colour is asked of `Css` at each
 * render.
 */
import { View } from 'react-native'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { Text } from './Setting'
import { styles } from './SettingRowStyles'

/** A row that is a mere line of text to press. */
export function SettingText({ label, onPress }: { label: string; onPress?: () => void }) {
  Css.use()
  return (
    <Css classes={['setting-line']}>
      <View style={[styles.row, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
        <Css classes={['setting-text-parent']}>
          <VelmoraButton onPress={onPress} style={styles.textParent}>
            <Text label={label} />
          </VelmoraButton>
        </Css>
      </View>
    </Css>
  )
}
