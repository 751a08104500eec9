/** The focus as keys move it: Enter presses what has it, and Tab goes on from there. */

/** Whoever moves the focus scrolls to it himself. */
export function giveKeyFocus(view: unknown): void {
  if (view instanceof HTMLElement) view.focus({ preventScroll: true })
}

/** False when a finger or the mouse has brought it. */
export function isFocusedByKey({ target }: { target: unknown }): boolean {
  return target instanceof HTMLElement && target.matches(':focus-visible')
}

/** Whether it went on to something else in the app, and not away with the whole window. */
export function hasMovedOn({ nativeEvent }: { nativeEvent: object }): boolean {
  return nativeEvent instanceof FocusEvent && nativeEvent.relatedTarget !== null
}
