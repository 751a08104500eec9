/**
 * Explains the app's own accessibility mode to readers without a screen reader, before it begins. Its "Continue" already
 * acts as everything will: a tap reads it aloud, a double tap presses it.
 */
import { StyleSheet } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { Type } from '../../../lib/style/fonts'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { FontText } from '../../shared/css/FontText'
import { ModalOverlay } from '../../shared/modal/ModalOverlay'
import { ItemAccessibilityFocused } from '../../shared/shortcuts/ItemAccessibilityFocused'

/**
 * Cancel brings no handler of its own, so onConfirm runs only by way of Continue.
 */
export class SimulateAccessibilityAlert {
  static show({ onConfirm }: { onConfirm?: () => void }): void {
    // Calls onConfirm, if there is one, before the overlay is hidden. Should onConfirm throw, the
    // overlay stays.
    const confirm = () => {
      onConfirm?.()
      ModalOverlay.hide()
    }
    ModalOverlay.alert({
      title: strings('msg_simulate_accessibility_title'),
      message: strings('msg_simulate_accessibility', {
        accessibilityAppName: PlatformUtils.isAndroid() ? 'TalkBack' : 'VoiceOver',
      }),
      buttons: [
        { text: strings('btn_cancel') },
        {
          text: strings('btn_continue'),
          // Takes the place of a plain button. The press goes straight to confirm, which therefore
          // hides the overlay itself.
          Component: ({ color }) => <Continue color={color} onPress={confirm} />,
        },
      ],
    })
  }
}

function Continue({ color, onPress }: { color: string; onPress: () => void }) {
  // accessibilityEnabled is fixed to true and not read from a preference, because the mode has yet
  // to begin while this is shown. The label repeats the visible text for reading aloud, so both
  // use the same string key.
  return (
    <ItemAccessibilityFocused
      accessibilityLabel={strings('btn_continue')}
      accessibilityEnabled
      touchable
      onPress={onPress}
      style={[styles.button, { borderColor: color }]}
    >
      <FontText type={Type.bold} style={{ color }}>
        {strings('btn_continue')}
      </FontText>
    </ItemAccessibilityFocused>
  )
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    height: 50,
    margin: 5,
    borderWidth: 0.5,
  },
})
