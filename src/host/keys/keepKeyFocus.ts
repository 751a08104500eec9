/**
 * For screens that the reader comes back to: the returned function gives the focus back to what has it now, unless something
 * else has it by then. Only keys leave a mark.
 */
export function keepKeyFocus(): () => void {
  const focused = document.activeElement
  if (!(focused instanceof HTMLElement) || focused === document.body) return () => {}
  const focusVisible = focused.matches(':focus-visible')
  return () => {
    if (document.activeElement === document.body) focused.focus({ preventScroll: true, focusVisible })
  }
}
