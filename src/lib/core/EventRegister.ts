/** The event bus: how parts of the app reach each other without holding references. */
import { Logger } from '../utils/Logger'
import type { AppEventName, AppEvents } from './AppEvents'

/** What `on` gives and `rm` takes. */
export type ListenerId = { readonly name: AppEventName }

type Callback<Name extends AppEventName> = (payload: AppEvents[Name]) => void

const listeners = new Map<AppEventName, Map<ListenerId, Callback<never>>>()

function on<Name extends AppEventName>(name: Name, callback: Callback<Name>): ListenerId {
  const id = { name }
  listeners.set(name, (listeners.get(name) ?? new Map()).set(id, callback))
  return id
}

export const EventRegister = {
  on,
  addEventListener: on,

  /** Calls all listeners before it returns, in the order in which they came; one that fails doesn't stop the others. */
  emit<Name extends AppEventName>(
    name: Name,
    ...[payload]: undefined extends AppEvents[Name] ? [AppEvents[Name]?] : [AppEvents[Name]]
  ): void {
    const current = listeners.get(name)
    for (const [id, callback] of [...(current ?? [])]) {
      // An earlier listener may have removed this one.
      if (!current?.has(id)) continue
      try {
        callback(payload as never)
      } catch (error) {
        Logger.error(`A listener of ${name} failed:`, error)
      }
    }
  },

  /** A missing id, or one already removed, is ignored. */
  rm(id: ListenerId | undefined): void {
    if (id) listeners.get(id.name)?.delete(id)
  },

  /** For those who wait for a listener's answer: without one there is nothing to wait for. */
  hasListeners: (name: AppEventName): boolean => !!listeners.get(name)?.size,
}
