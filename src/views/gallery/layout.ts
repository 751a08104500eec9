import { createContext } from 'react'

/** Of the gallery's toolbar, which its films keep clear of. */
export const GALLERY_ITEM_HEIGHT = 50

/** Of the texts and small pictures below. They may lie over a picture, but not over a film's buttons. */
export const FooterHeight = createContext(0)
