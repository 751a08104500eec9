/**
 * Moves the focus into a view that a button has brought into sight: to its current entry, or else to its first. The returned
 * function gives it back, unless the reader has moved on to something else.
 */
import { tabbable } from 'tabbable'
import { isFocusFree, renewLists } from '../keys/ground.ts'
import { giveKeyFocus } from '../keys/keyFocus.ts'
import { setOpener } from './openers.ts'

export function moveFocusInto(view: unknown): () => void {
  const opener = document.activeElement
  if (!(view instanceof HTMLElement) || isFocusFree()) return () => {}
  setOpener(view, opener)
  const stops = tabbable(view)
  giveKeyFocus(stops.find(stop => stop.ariaCurrent) ?? stops[0])
  renewLists()
  return () => {
    if (isFocusFree() || view.contains(document.activeElement)) giveKeyFocus(opener)
  }
}
