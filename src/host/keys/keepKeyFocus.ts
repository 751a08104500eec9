/**
 * For readers who come back to a screen by keys: the returned function gives the focus back to what has it now, unless a
 * finger has put it there, or something else has it by then.
 */
export function keepKeyFocus(): () => void {
  const focused = document.activeElement
  if (!(focused instanceof HTMLElement) || !focused.matches(':focus-visible')) return () => {}
  return () => {
    if (document.activeElement === document.body) focused.focus({ preventScroll: true })
  }
}
