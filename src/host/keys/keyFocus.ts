/** The focus as keys move it: Enter presses what has it, and Tab goes on from there. */
import { tabbable } from 'tabbable'

/** Whoever moves the focus scrolls to it himself. */
export function giveKeyFocus(view: unknown): void {
  if (view instanceof HTMLElement) view.focus({ preventScroll: true })
}

/** For a control that is about to go: the one before it gets the focus, if it has it. */
export function passFocusOn(view: unknown): void {
  if (!(view instanceof HTMLElement) || !view.contains(document.activeElement)) return
  const stops = tabbable(document.body)
  const place = stops.indexOf(view)
  giveKeyFocus(stops[place - 1] ?? stops[place + 1])
}

/** False when a finger or the mouse has brought it. */
export function isFocusedByKey({ target }: { target: unknown }): boolean {
  return target instanceof HTMLElement && target.matches(':focus-visible')
}

/** What a pressed tab shows, the tab tells by itself. */
export const isOnTab = (): boolean => document.activeElement?.role === 'tab'

/** Whether it went on to something else: neither away with the whole window nor to a dialog, which gives it back. */
export function hasMovedOn({ nativeEvent }: { nativeEvent: object }): boolean {
  if (!(nativeEvent instanceof FocusEvent) || !(nativeEvent.relatedTarget instanceof Element)) return false
  const dialog = nativeEvent.relatedTarget.closest('[aria-modal]')
  return !dialog || dialog.contains(nativeEvent.target as Element)
}
