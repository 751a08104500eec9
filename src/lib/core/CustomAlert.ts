/** Tells or asks the reader something in the app's own alert. The screens' root shows it; before it is there, nobody does. */
import { EventRegister } from './EventRegister'

export type AlertButton = {
  text: string
  onPress?: () => void
  /** What most readers want now: it stands first, and filled. */
  isWayOn?: true
}

export type AlertRequest = {
  /** Either may be empty. */
  title: string
  message: string
  /** Without any, a single one closes the alert. */
  buttons: AlertButton[]
  options: {
    /** False: only the buttons close it. */
    cancelable?: boolean
    /** Drawn in the app's own overlay rather than in a window of its own. */
    dontUseModal?: boolean
    onDismiss?: () => void
    /** A later question about the same takes the place of this one. */
    subject?: string
  }
}

export const CustomAlert = {
  alert(
    title: string,
    message: string,
    buttons: AlertRequest['buttons'] = [],
    options: AlertRequest['options'] = {},
  ): void {
    EventRegister.emit('SHOW_ALERT', { title, message, buttons, options })
  },
}
