/** Keeps touches from the app while something must be waited for. The screens' root shows it; before it is there, nobody does. */
import { EventRegister } from './EventRegister'

export const LoadingOverlay = {
  /** Each wait has an id, and ends by itself after a while. */
  show: (id: string, options: { keepsFocus?: boolean } = {}) =>
    EventRegister.emit('SHOW_LOADING', { id, ...options }),
  hide: (id: string) => EventRegister.emit('HIDE_LOADING', { id }),
}
