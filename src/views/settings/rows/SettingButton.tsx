import { CustomAlert } from '../../../lib/core/CustomAlert'
import { strings } from '../../../lib/core/Services'
import { Setting } from './Setting'
import { type Question, useRowValue } from './useRowValue'

type Shown = string | number | undefined

type SettingButtonProps = {
  label: string
  value?: string | number | Question<Shown>
  button?: string
  /** Asked before anything happens. */
  alert?: { title: string; message: string }
  /** Gives what the row shows from then on. */
  onChange: Question<Shown> | (() => void) | (() => Promise<void>)
}

/** A setting that changes at each press, or something to be done. */
export function SettingButton({ label, value, button = '', alert, onChange }: SettingButtonProps) {
  const [shown, follow] = useRowValue<Shown>(value, strings('loading'))
  const change = () => void follow(onChange as Question<Shown>)
  const ask = ({ title, message }: { title: string; message: string }) => {
    const buttons = [{ text: strings('btn_cancel') }, { text: strings('btn_ok'), onPress: change }]
    CustomAlert.alert(title, message, buttons, { cancelable: false })
  }
  return (
    <Setting
      label={label}
      value={shown ?? ''}
      buttonText={button}
      onPress={() => (alert ? ask(alert) : change())}
    />
  )
}
