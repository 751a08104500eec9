/** What is drawn with shared values, under their provider, is drawn again when they change. */
import { createContext, type ReactNode, use, useSyncExternalStore } from 'react'
import type { SharedValues } from '../../lib/core/SharedValues'

export function shownValues<Values extends object>({ get, subscribe }: SharedValues<Values>) {
  const Context = createContext<Values | undefined>(undefined)
  return {
    /** While something is drawn. */
    use: (): Values => use(Context) ?? get(),

    Provider({ children }: { children?: ReactNode }) {
      return <Context value={useSyncExternalStore(subscribe, get)}>{children}</Context>
    },
  }
}
