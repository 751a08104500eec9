import { createContext } from 'react'

/** Width by height of an issue's first page. */
export const AspectRatioContext = createContext(1)
