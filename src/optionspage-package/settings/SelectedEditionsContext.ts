import { createContext } from 'react'
import type { Edition } from '../editions/Edition'

/** The names of the reader's favourite editions, and how to add one or take it out. */
export const SelectedEditionsContext = createContext({
  editions: [] as string[],
  setEdition(_edition: Edition): void {},
})
