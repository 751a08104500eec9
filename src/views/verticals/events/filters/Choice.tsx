/** A button that tells what is chosen, the dialog in which to choose, and the lines in it. */
import { type ReactNode, useState } from 'react'
import { ScrollView, StyleSheet } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { VmModal } from '../../../shared/modal/VmModal'
import { filterStyles } from '../../shared/filters/filterStyles'
import { inkOf } from '../../shared/inkOf'

type ChoiceProps = {
  label: string
  /** Empty for all. */
  value: string
  color: string
  onCancel: () => void
  children: ReactNode
}

/**
 * The only state here is whether the dialog is open. What is pressed in `children` reaches the
 * owner at once, so confirming and closing have nothing to hand over and keep the choices.
 * Cancelling has to undo them, and as the earlier ones are unknown here, `onCancel` leaves that to
 * the owner.
 */
export function Choice({ label, value, color, onCancel, children }: ChoiceProps) {
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  return (
    <>
      <VelmoraButton onPress={() => setOpen(true)} style={[filterStyles.button, { backgroundColor: color }]}>
        <FontText style={filterStyles.buttonText}>{`${label}: ${value || strings('all')}`}</FontText>
      </VelmoraButton>
      <VmModal
        hasFooter
        visible={isOpen}
        aria-label={label}
        foregroundColor={Css.isDarkTheme() ? undefined : color}
        onClose={close}
        onConfirm={close}
        onCancel={() => {
          close()
          onCancel()
        }}
      >
        <ScrollView>{children}</ScrollView>
      </VmModal>
    </>
  )
}

type ChoiceLineProps = {
  text: string
  /** Of those beside it only one can be chosen. */
  isSingle?: boolean
  isChecked: boolean
  color: string
  onPress: () => void
}

/** One of the things to choose from. */
export function ChoiceLine({ text, isSingle = false, isChecked, color, onPress }: ChoiceLineProps) {
  // The role only tells assistive technology how the line behaves. Nothing here clears the
  // neighbours of a single choice: the owner must do so in `onPress` and pass the new `isChecked`
  // to each line, as `Categories` does with `chooseWithin`.
  return (
    <VelmoraButton
      role={isSingle ? 'radio' : 'checkbox'}
      aria-checked={isChecked}
      onPress={onPress}
      style={styles.line}
    >
      <FontText style={{ fontSize: 16, color: Css.getDefaultForegroundColor() }}>{text}</FontText>
      {isChecked && (
        <VelmoraIcon type={VelmoraIconType.FONT_AWESOME_5} name="check" size={15} color={inkOf(color)} />
      )}
    </VelmoraButton>
  )
}

/**
 * With the space put between the two, the text stays at the start and the check mark goes to the
 * far end, so a line keeps its text in place when it is chosen.
 */
const styles = StyleSheet.create({
  line: {
    minHeight: 44,
    paddingHorizontal: 10,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
})
