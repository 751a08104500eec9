/** A short message that goes away by itself. The screens' root shows it; before it is there, nobody does. */
import { EventRegister } from './EventRegister'

export const Toast = {
  show(text: string): void {
    EventRegister.emit('SHOW_TOAST', { text })
  },
}
