/** What is drawn with shared values, under their provider, is drawn again when they change. */
import { createContext, type ReactNode, useContext, useSyncExternalStore } from 'react'
import type { SharedValues } from '../../lib/core/SharedValues'

export function shownValues<Values extends object>({ get, subscribe }: SharedValues<Values>) {
  const Context = createContext<Values | undefined>(undefined)
  return {
    /** For function components. */
    use: (): Values => useContext(Context) ?? get(),

    Provider({ children }: { children?: ReactNode }) {
      return <Context value={useSyncExternalStore(subscribe, get)}>{children}</Context>
    },
  }
}
