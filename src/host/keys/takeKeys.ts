/** Milliseconds in which what has gone out of sight loses the focus. */
const PAUSE = 100

/** From now on keys scroll the view, unless the reader has gone on to something else. */
export function takeKeys(view: { current: unknown }): void {
  setTimeout(() => {
    const { current } = view
    const focused = document.activeElement
    const isFree = focused?.contains(current as Node) || !focused?.checkVisibility()
    if (!(current instanceof HTMLElement) || !isFree) return
    // At a start that nobody has touched, the browser would mark it as if keys had brought the focus.
    const isUntouched = !navigator.userActivation.hasBeenActive
    current.focus({ preventScroll: true, ...(isUntouched && { focusVisible: false }) })
  }, PAUSE)
}
