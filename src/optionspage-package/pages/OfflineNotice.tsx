/*
 * Shows an icon above a line of text, centred in the room it is given, with the words taken from
 * the current locale at each render.
 */
import { StyleSheet, View } from 'react-native'
import { Css } from '../../views/shared/css/Css'
import { IcWebOff } from '../icons/icons'
import { LiveConfig } from '../settings/LiveConfig'
import { VmText } from '../style/VmText'

/** In the place of what needs a network. */
export function OfflineNotice() {
  // Read once for both, so icon and text have the same colour.
  const color = Css.getDefaultForegroundColor()
  return (
    <View style={styles.notice}>
      <IcWebOff width={50} height={50} fill={color} />
      <VmText style={[styles.text, { color }]}>
        {LiveConfig.getLocale().strings('str_not_available_offline')}
      </VmText>
    </View>
  )
}

const styles = StyleSheet.create({
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 20 },
  text: { marginTop: 15, fontSize: 16, textAlign: 'center' },
})
