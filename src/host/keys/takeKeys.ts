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
    focusForNow(current, isUntouched ? { focusVisible: false } : {})
  }, PAUSE)
}

/** A click into a page of the view has to leave the focus to what scrolls in that page. */
export function focusForNow(view: HTMLElement, options: FocusOptions = {}): void {
  if (!view.hasAttribute('tabindex')) {
    view.tabIndex = -1
    view.addEventListener('blur', () => view.removeAttribute('tabindex'), { once: true })
  }
  view.focus({ preventScroll: true, ...options })
}
