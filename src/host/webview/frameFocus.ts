/**
 * Which web document may have the focus, and with it all that the reader types. Browsers let any of them take it by a script,
 * also one that is covered or out of sight. A covered one that takes it from under what the reader types has to go until
 * there is nothing over it.
 */
import { isBehindDialog } from '../modal/FocusScope.tsx'

/** Milliseconds. Shorter than the time between two keys: browsers don't tell when one frame takes the focus from another. */
const PAUSE = 50
/** How often a document may take the focus from a field, from another document, and where nobody types. */
const PATIENCE = { field: 0, frame: 1, other: 3 }
/** Until the browser has moved the focus on for a key. */
const KEY_TIME = 200

type Watched = { onStolen(): void; thefts: number; isEntered: boolean }

const frames = new Map<HTMLIFrameElement, Watched>()
/** What had the focus last, and may have it. */
let holder: Element | null = null
let timer: ReturnType<typeof setTimeout> | undefined
let lastTab = Number.NEGATIVE_INFINITY

/** Until the returned function is called. */
export function watchFocus(frame: HTMLIFrameElement, onStolen: () => void): () => void {
  frames.set(frame, { onStolen, thefts: 0, isEntered: false })
  look()
  return () => frames.delete(frame)
}

/** The app gives it the focus. */
export function focusFrame(frame: HTMLIFrameElement): void {
  enter(frame)
  frame.focus()
}

/** Whether the reader's keys, or the app, have led into it. */
export const isEntered = (frame: HTMLIFrameElement): boolean => frames.get(frame)?.isEntered ?? false

export function isCovered(view: Element): boolean {
  return isUnderOthers(view) || !view.checkVisibility({ visibilityProperty: true })
}

/** Known without the browser having to lay out the page. */
function isUnderOthers(view: Element): boolean {
  return view.closest('[inert]') !== null || isBehindDialog(view)
}

function enter(frame: HTMLIFrameElement) {
  const watched = frames.get(frame)
  if (watched) watched.isEntered = true
}

function look() {
  clearTimeout(timer)
  const focused = document.activeElement
  const frame = focused instanceof HTMLIFrameElement ? focused : undefined
  const watched = frame && frames.get(frame)
  const mayHaveIt = !watched || !(frame === holder ? isUnderOthers(frame) : isCovered(frame))
  if (mayHaveIt) holder = focused
  else takeBack(frame, watched)
  if (frame && frames.size > 1) timer = setTimeout(look, PAUSE)
}

function takeBack(frame: HTMLIFrameElement, watched: Watched) {
  // It may have had the focus before it was covered.
  const isTheft = holder !== frame
  const former = isTheft && holder?.isConnected && !isCovered(holder) ? holder : undefined
  if (isTheft) watched.thefts += 1
  if (watched.thefts > PATIENCE[kindOf(former)]) watched.onStolen()
  frame.blur()
  if (former instanceof HTMLElement) former.focus({ preventScroll: true })
  holder = document.activeElement
}

function kindOf(element: Element | null | undefined): keyof typeof PATIENCE {
  if (element?.matches('input, textarea, [contenteditable]')) return 'field'
  return element instanceof HTMLIFrameElement ? 'frame' : 'other'
}

window.addEventListener(
  'keydown',
  ({ code }) => {
    if (code === 'Tab') lastTab = performance.now()
  },
  true,
)
window.addEventListener('focus', () => look())
window.addEventListener('focusin', () => look())
window.addEventListener('blur', () => {
  const { activeElement } = document
  if (activeElement instanceof HTMLIFrameElement && performance.now() - lastTab < KEY_TIME)
    enter(activeElement)
  look()
})
