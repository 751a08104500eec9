/*
 * Opens alerts and the bottom sheet by direct calls, while the dialog is an element that is
 * steered by state. That is why only the dialog has to be part of what is drawn here.
 */
import { useState } from 'react'
import { Button, View } from 'react-native'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { ModalOverlay } from '../modal/ModalOverlay'
import { MyBottomSheet } from '../modal/MyBottomSheet'
import { VmModal } from '../modal/VmModal'

const TEXT = 'The page could not be downloaded. Do you want to try again?'
/**
 * The first alert takes a slice of this list, Later and Never; the alert in a window takes all
 * three. A change of the order changes the first alert too.
 */
const BUTTONS = [{ text: 'Later' }, { text: 'Never' }, { text: 'Try again' }]
/**
 * Each name becomes an object with a title, such as { title: 'Open' }.
 */
const OPTIONS = ['Open', 'Share', 'Print'].map(title => ({ title }))

/** Alerts in the screen and in a window, a dialog with a footer, and the sheet of options. */
export function ModalShowcase() {
  // The dialog does not close through its own state: onHide must set this to false, or visible
  // would stay true.
  const [isOpen, setOpen] = useState(false)
  return (
    <View style={{ gap: 8, padding: 16 }}>
      <Button
        color={colors.md_blue_800}
        title="Alert"
        onPress={() => CustomAlert.alert('No network', TEXT, BUTTONS.slice(0, 2))}
      />
      <Button
        color={colors.md_blue_800}
        title="Alert in a window"
        onPress={() => ModalOverlay.alert({ title: 'No network', message: TEXT, buttons: BUTTONS })}
      />
      <Button color={colors.md_blue_800} title="Dialog" onPress={() => setOpen(true)} />
      <Button
        color={colors.md_blue_800}
        title="Bottom sheet"
        onPress={() => MyBottomSheet.show({ options: OPTIONS })}
      />
      <VmModal aria-label="Text size" visible={isOpen} hasFooter onHide={() => setOpen(false)}>
        <Css classes={['tile-title']}>
          <FontText>Text size</FontText>
        </Css>
      </VmModal>
    </View>
  )
}
