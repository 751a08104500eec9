/**
 * Where the focus is while no control has it. Screen readers whose place has gone take what gets it next for their new place,
 * without a word. So they have to learn first that it has gone: then whatever the reader is led to is said.
 */

/** Milliseconds until browsers have told of it. */
const PAUSE = 200

const ground = document.createElement('div')
ground.style.cssText = 'position: absolute; outline: none'
document.documentElement.insertBefore(ground, document.body)

const free: (Element | null)[] = [null, document.body, ground]

export const isFocusFree = (): boolean => free.includes(document.activeElement)

/** Something in the app has it, or had it until it went out of sight. */
let wasHeld = false
addEventListener('focusin', ({ target }) => {
  wasHeld = target !== ground
})
// Screen readers take it away from what stays, too, as they go through a text.
addEventListener('focusout', ({ target, relatedTarget }) => {
  if (relatedTarget) return
  queueMicrotask(() => {
    if (isFocusFree() && target instanceof Element && target.checkVisibility()) wasHeld = false
  })
})

/** Tab goes on from there to the first in the app. */
export function focusGround(): void {
  // Screen readers name an empty place only while it can have the focus.
  ground.tabIndex = -1
  ground.focus({ preventScroll: true })
}
ground.addEventListener('blur', () => ground.removeAttribute('tabindex'))

export function tellLostPlace(): void {
  if (!isFocusFree()) return
  // Of a control that goes with the focus browsers tell by themselves, and of the ground that loses it.
  if (document.activeElement === ground) ground.blur()
  else if (!wasHeld) focusGround()
  wasHeld = false
}

/** Gives the focus to where it belongs: after a moment, or at once for the next key. A touch ends it. */
export function giveFocusSoon(giveFocus: () => void): void {
  tellLostPlace()
  const events = new AbortController()
  const options = { capture: true, signal: events.signal }
  const give = () => {
    events.abort()
    giveFocus()
  }
  const timer = setTimeout(give, PAUSE)
  events.signal.addEventListener('abort', () => clearTimeout(timer))
  addEventListener('keydown', give, options)
  addEventListener('pointerdown', () => events.abort(), options)
}
