/** The focus as keys move it: Enter presses what has it, and Tab goes on from there. */
import { tabbable } from 'tabbable'
import { isFocusFree } from './ground.ts'
import { isTextField } from './Keys.ts'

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

/**
 * Whether the focus may go to what opens now: neither while the reader types, perhaps in a web document, nor once he has gone on
 * to something else.
 */
export function watchFocus(): () => boolean {
  const { activeElement: before } = document
  return () => {
    const { activeElement: now } = document
    if (isFocusFree() || !(now instanceof HTMLElement) || !now.checkVisibility()) return true
    return now === before && !(now instanceof HTMLIFrameElement) && !isTextField(now)
  }
}

/** Whether it went on to something else: neither away with the whole window nor to a dialog, which gives it back. */
export function hasMovedOn({ nativeEvent }: { nativeEvent: object }): boolean {
  if (!(nativeEvent instanceof FocusEvent) || !(nativeEvent.relatedTarget instanceof Element)) return false
  const dialog = nativeEvent.relatedTarget.closest('[aria-modal]')
  return !dialog || dialog.contains(nativeEvent.target as Element)
}
