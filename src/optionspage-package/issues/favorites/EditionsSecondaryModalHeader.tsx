/*
 * Draws the top row of a window: a heading that takes the free width, and a button with a cross at
 * the end. It holds no state and passes the press on to onClose. Each layer is wrapped in classes
 * with a common prefix, through which styles can reach it.
 */
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import { IcClose } from '../../icons/icons'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { HEADER_HEIGHT } from '../../style/commonStyles'
import { VmText } from '../../style/VmText'

type EditionsSecondaryModalHeaderProps = { title: string; onClose: () => void }

/**
 * Puts the common prefix before each name: 'icon' and 'close' become
 * opt-secondary-modal-header-icon and opt-secondary-modal-header-close.
 */
const classes = (...names: string[]) => names.map(name => `opt-secondary-modal-header-${name}`)

export function EditionsSecondaryModalHeader({ title, onClose }: EditionsSecondaryModalHeaderProps) {
  // Line, heading and cross share this colour, so they stay alike whatever the default is.
  const color = Css.getDefaultForegroundColor()
  return (
    <Css classes={classes('container')}>
      <View style={[styles.header, { borderColor: color }]}>
        <Css classes={classes('text-container')}>
          <View style={styles.title}>
            <Css classes={classes('text')}>
              <VmText role="heading" style={[styles.text, { color }]}>
                {title}
              </VmText>
            </Css>
          </View>
        </Css>
        <Css classes={classes('icon-container', 'close-container')}>
          <VelmoraButton aria-label={strings('btn_close')} onPress={onClose} style={styles.close}>
            <Css classes={classes('icon', 'close')}>
              <VmImageIcon DefaultComponent={<IcClose fill={color} />} />
            </Css>
          </VelmoraButton>
        </Css>
      </View>
    </Css>
  )
}

/**
 * The button is as wide as the row is high, which leaves an even field for the finger around the
 * cross.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', height: HEADER_HEIGHT, borderBottomWidth: 1 },
  title: { flex: 1, justifyContent: 'center', paddingHorizontal: 10 },
  text: { fontSize: 18, fontWeight: 'bold' },
  close: { width: HEADER_HEIGHT, padding: 10, alignItems: 'center', justifyContent: 'center' },
})
