import { createContext } from 'react'

/** Set when the list is one of several pages that lie side by side. */
export const PagedContext = createContext<{ isFirst: boolean } | undefined>(undefined)
