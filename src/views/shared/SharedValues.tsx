/** Values that the whole app shares. What is drawn with them, under their provider, is drawn again when they change. */
import { createContext, type ReactNode, useContext, useSyncExternalStore } from 'react'

export function createSharedValues<Values extends object>(initial: Values) {
  let values = initial
  const listeners = new Set<() => void>()
  const Context = createContext<Values | undefined>(undefined)

  const get = () => values

  /** Calls the listener at each change, until the function that it gives is called. */
  function subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  }

  return {
    get,
    subscribe,

    /** What is left out stays as it was. */
    set(changes: Partial<Values>): void {
      const names = Object.keys(changes) as (keyof Values)[]
      if (names.every(name => changes[name] === values[name])) return
      values = { ...values, ...changes }
      for (const listener of [...listeners]) listener()
    },

    /** For function components. */
    use: (): Values => useContext(Context) ?? values,

    Provider({ children }: { children?: ReactNode }) {
      return <Context value={useSyncExternalStore(subscribe, get)}>{children}</Context>
    },
  }
}
