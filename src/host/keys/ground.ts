/**
 * Where the focus is while no control has it. Screen readers whose place has gone take what gets it next for their new place,
 * without a word. So they have to learn first that it has gone: then whatever the reader is led to is said.
 */

/** Milliseconds. */
const MOMENT = 50
const MOMENTS = 5
const DELAY = 2000
/** A screen can come after what is around it. */
const LOOKS = 5

const ground = document.createElement('div')
ground.style.cssText = 'position: absolute; outline: none; pointer-events: none'
document.body.before(ground)

const free: (Element | null)[] = [null, document.body, ground]

export const isFocusFree = (): boolean => free.includes(document.activeElement)

/** Tab goes on from there to the first in the app. */
export function focusGround(): void {
  // Screen readers name an empty place only while it can have the focus.
  ground.tabIndex = -1
  ground.focus({ preventScroll: true })
  // What goes leaves the caret behind, often at the end of the page, and from there they would look for their new place in vain.
  ground.textContent = '\u00a0'
  const caret = getSelection()
  if (caret?.isCollapsed) caret.collapse(ground.firstChild)
}
// Those that are behind must still find it there, or they take what follows for their new place after all.
ground.addEventListener('blur', () => {
  setTimeout(() => {
    if (document.activeElement === ground) return
    ground.removeAttribute('tabindex')
    ground.textContent = ''
  }, DELAY)
  renewLists()
})

export function tellLostPlace(): void {
  if (!isFocusFree() || document.activeElement === ground) return
  focusGround()
  // While a web document goes, browsers may tell that the whole page has the focus, and no more until it moves again.
  setTimeout(() => {
    if (document.activeElement !== ground) return
    ground.blur()
    focusGround()
  }, 2 * MOMENT)
}

/** Until browsers have told of it, for which they need time: while they are busy no moment passes. Ends with the returned call. */
export function onceTold(act: () => void): () => void {
  let moments = MOMENTS
  const timer = setInterval(() => {
    moments -= 1
    if (moments > 0) return
    clearInterval(timer)
    act()
  }, MOMENT)
  return () => clearInterval(timer)
}

let change: HTMLElement | undefined
let endRenewal = () => {}

/** Some screen readers list buttons and headings anew only when something changes around the place where they are. */
export function renewLists(): void {
  endRenewal()
  endRenewal = onceTold(() => {
    change?.remove()
    change = document.body.appendChild(document.createElement('div'))
    change.style.position = 'absolute'
  })
}

let endLast = () => {}
let isOnItsWay = () => false
let lookNow = () => {}

/** Somebody is about to get it. */
export const isFocusOnItsWay = (): boolean => isOnItsWay()

/** For who acts on a key: it is meant for whoever is about to get the focus. */
export function giveFocusNow(): void {
  if (isOnItsWay()) lookNow()
}

/**
 * Gives the focus to where it belongs: after a moment, or at once for the next key. A touch ends it, and so does the next call.
 * `giveFocus` answers whether it was there already: a screen can come after what is around it.
 */
export function giveFocusSoon(giveFocus: (isLastLook: boolean) => boolean): void {
  endLast()
  tellLostPlace()
  const events = new AbortController()
  endLast = () => events.abort()
  isOnItsWay = () => !events.signal.aborted
  const options = { capture: true, signal: events.signal }
  let looks = LOOKS
  let endWait = () => {}
  const look = () => {
    looks -= 1
    // Its place may have gone only now.
    const isLost = looks > 0 && isFocusFree() && document.activeElement !== ground
    if (isLost) tellLostPlace()
    else if (giveFocus(looks <= 0) || looks <= 0) events.abort()
    if (events.signal.aborted) return
    endWait = onceTold(look)
  }
  endWait = onceTold(look)
  events.signal.addEventListener('abort', () => endWait())
  lookNow = () => {
    looks = 0
    look()
  }
  addEventListener('keydown', giveFocusNow, options)
  addEventListener('pointerdown', endLast, options)
}
