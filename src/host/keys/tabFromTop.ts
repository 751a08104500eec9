import { focusGround, isFocusFree, tellLostPlace } from './ground.ts'
import { usesKeys } from './takeKeys.ts'

/** Milliseconds until what is covered has lost the focus. */
const PAUSE = 100

/**
 * For a change of all that is in view: the next Tab goes to the first that can have the focus. The browser would go on
 * from where the last one stood, though that is gone, and may end up outside the page. Screen readers go on from the top, too.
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
    if (!shiftKey && isFocusFree()) focusGround()
  }
  addEventListener('keydown', onKey, options)
  addEventListener('pointerdown', () => events.abort(), options)
  if (usesKeys()) setTimeout(tellLostPlace, PAUSE)
}
