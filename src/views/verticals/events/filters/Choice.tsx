/** A button that tells what is chosen, and opens the dialog in which to choose. */
import { type ReactNode, useState } from 'react'
import { ScrollView } from 'react-native'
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

/** Stands behind what is chosen. */
export function CheckMark({ color }: { color: string }) {
  return <VelmoraIcon type={VelmoraIconType.FONT_AWESOME_5} name="check" size={15} color={inkOf(color)} />
}
