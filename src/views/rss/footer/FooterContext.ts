/** How much of the bottom of a list the footer covers. */
import { createContext } from 'react'

export type FooterCover = { height: number; setHeight: (height: number) => void }

export const FooterContext = createContext<FooterCover>({ height: 0, setHeight: () => {} })
