/** Cancel and Confirm at the end of a dialog; each is there when it has something to do. */
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { FontText } from '../css/FontText'

type ModalFooterProps = {
  onCancel?(): void
  onConfirm?(): void
  color?: string
  confirmColor?: string
}

export function ModalFooter({ onCancel, onConfirm, color, confirmColor }: ModalFooterProps) {
  return (
    <View style={styles.footer}>
      {onCancel && <FooterButton label={strings('btn_cancel')} color={color} onPress={onCancel} />}
      {onConfirm && <FooterButton label={strings('btn_confirm')} color={confirmColor} onPress={onConfirm} />}
    </View>
  )
}

function FooterButton({ label, color, onPress }: { label: string; color?: string; onPress(): void }) {
  return (
    <VelmoraButton style={styles.button} onPress={onPress}>
      <FontText style={[styles.label, { color }]}>{label}</FontText>
    </VelmoraButton>
  )
}

const styles = StyleSheet.create({
  footer: { flexDirection: 'row', justifyContent: 'flex-end', paddingTop: 10 },
  button: { height: 40, padding: 10 },
  label: { textTransform: 'uppercase' },
})
