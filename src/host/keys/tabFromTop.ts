/**
 * For a change of all that is in view: the next Tab goes to the first that can have the focus. The browser would go on
 * from where the last one stood, though that is gone, and may end up outside the page.
 */
export function tabFromTop(): void {
  // Browsers leave it to a web document, and all keys with it, when another screen covers that.
  const focused = document.activeElement
  if (focused instanceof HTMLIFrameElement && !focused.checkVisibility()) focused.blur()
  const events = new AbortController()
  const options = { capture: true, signal: events.signal }
  const onKey = ({ code, shiftKey }: KeyboardEvent) => {
    if (code !== 'Tab') return
    events.abort()
    const top = document.body.firstElementChild
    if (shiftKey || document.activeElement !== document.body || !(top instanceof HTMLElement)) return
    // Tab also goes on from what has just lost the focus.
    top.tabIndex = -1
    top.focus({ preventScroll: true })
    top.blur()
    top.removeAttribute('tabindex')
  }
  addEventListener('keydown', onKey, options)
  addEventListener('pointerdown', () => events.abort(), options)
}
