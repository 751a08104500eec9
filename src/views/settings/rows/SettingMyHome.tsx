/** Leads to the choice of categories for the reader's own list of news. */
import { type ComponentType, createContext, useContext, useRef } from 'react'
import { strings } from '../../../lib/core/Services'
import { VmModal } from '../../shared/modal/VmModal'
import { Setting } from './Setting'

type ChoiceProps = {
  category: string
  closeText: string
  showAlwaysOnClose: boolean
  onClose: () => void
  style?: object
}

/** The news side gives it: the settings are there before that side is loaded. */
export const MyHomeChoice = createContext<ComponentType<ChoiceProps> | undefined>(undefined)

export function SettingMyHome({ label, button = '' }: { label: string; button?: string }) {
  const Choice = useContext(MyHomeChoice)
  const dialog = useRef<VmModal>(null)
  if (!Choice) return null
  return (
    <Setting label={label} buttonText={button} onPress={() => dialog.current?.expand()}>
      <VmModal ref={dialog} aria-label={label} containerStyle={{ flex: 1, padding: 0 }}>
        <Choice
          category={label}
          closeText={strings('btn_close')}
          showAlwaysOnClose
          onClose={() => dialog.current?.collapse()}
        />
      </VmModal>
    </Setting>
  )
}
