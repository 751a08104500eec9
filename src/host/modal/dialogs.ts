/** The dialogs that are open, one over the other. Keys belong to the one on top, and to what is drawn in it. */
import { createContext } from 'react'

/** Whoever opens the dialog, or an object that stands for it. */
export type Dialog = object

/** The dialog that a view is drawn in. */
export const DialogContext = createContext<Dialog | undefined>(undefined)

const open: Dialog[] = []

export const dialogs = {
  top: (): Dialog | undefined => open.at(-1),
  enter(dialog: Dialog): () => void {
    open.push(dialog)
    return () => open.splice(open.lastIndexOf(dialog), 1)
  },
}
