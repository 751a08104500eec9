/**
 * Which web document may have the focus, and with it all that the reader types. Many browsers let any of them take it by a
 * script, also one that is covered or out of sight. One that takes it from under what the reader types has to go until there is
 * nothing over it, and he has left the field.
 */
import { isBehindDialog } from '../modal/FocusScope.tsx'
import { mayBeTouched, takeTouchesBack } from './documentTouches.ts'

/** Milliseconds. Shorter than the time between two keys: browsers don't tell when one frame takes the focus from another. */
const PAUSE = 50
/** How often a document may take the focus from a field, from another document, and where nobody types. */
const PATIENCE = { field: 0, frame: 1, other: 3 }
/** Until the browser has moved the focus on for a key. */
const KEY_TIME = 200

type Watched = {
  mayTakeFocus: boolean
  onStolen(): void
  thefts: number
  isEntered: boolean
  hasHadFocus: boolean
  isDead: boolean
}

const frames = new Map<HTMLIFrameElement, Watched>()
/** What had the focus last, and may have it. */
let holder: Element | null = null
let timer: ReturnType<typeof setTimeout> | undefined
let lastTab = Number.NEGATIVE_INFINITY

/** Until the returned function is called. */
export function watchFocus(
  frame: HTMLIFrameElement,
  mayTakeFocus: boolean,
  onStolen: () => void,
): () => void {
  frames.set(frame, {
    mayTakeFocus,
    onStolen,
    thefts: 0,
    isEntered: false,
    hasHadFocus: false,
    isDead: false,
  })
  look()
  return () => frames.delete(frame)
}

/** The app gives it the focus. */
export function focusFrame(frame: HTMLIFrameElement): void {
  enter(frame)
  holder = frame
  frame.focus()
}

/** The browser's page about an error is there: it tells nobody of the keys that it hears. */
export function keepFocusFrom(frame: HTMLIFrameElement): void {
  const watched = frames.get(frame)
  if (watched) watched.isDead = true
  look()
}

/** Whether the reader's keys, or the app, have led into it. */
export const isEntered = (frame: HTMLIFrameElement): boolean => frames.get(frame)?.isEntered ?? false

/** And rightly so. */
export const hasHadFocus = (frame: HTMLIFrameElement): boolean => frames.get(frame)?.hasHadFocus ?? false

/** Until the reader touches it again. */
export function forgetFocus(frame: HTMLIFrameElement): void {
  frame.blur()
  const watched = frames.get(frame)
  if (watched) watched.hasHadFocus = false
}

/** The reader types in a field of the app. */
export const isTyping = (): boolean => isField(document.activeElement)

/** The reader has just touched a document or typed there, whosesoever it is: browsers count that for the app, too. */
export const isUsingDocument = (): boolean =>
  document.activeElement instanceof HTMLIFrameElement && navigator.userActivation?.isActive === true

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
  const mayHaveIt =
    !watched || !(frame === holder ? isUnderOthers(frame) : isCovered(frame) || isThief(frame, watched))
  if (watched?.isDead) frame?.blur()
  else if (!mayHaveIt) takeBack(frame, watched)
  else {
    holder = focused
    if (watched) watched.hasHadFocus = true
  }
  // The browser may be about to give it to the frame.
  if (frame && (frames.size > 1 || watched?.isDead)) timer = setTimeout(look, PAUSE)
}

/** Neither a touch nor a key has led there from the field in which the reader types. */
const isThief = (frame: HTMLIFrameElement, { mayTakeFocus }: Watched) =>
  isField(holder) && !isCovered(holder) && !mayTakeFocus && !mayBeTouched(frame) && !isTabbing()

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
  if (isField(element)) return 'field'
  return element instanceof HTMLIFrameElement ? 'frame' : 'other'
}

const isField = (element: Element | null | undefined): element is HTMLElement =>
  element?.matches(':read-write') ?? false

const isTabbing = () => performance.now() - lastTab < KEY_TIME

/** From then on only another touch leads out of the field, or a key that does so. */
const onField = ({ isTrusted, target }: Event) => {
  if (!isTrusted || !(target instanceof Element) || !isField(target)) return
  takeTouchesBack()
  // A document can be faster than the browser, which is about to give it the focus.
  holder = target
  look()
}
for (const type of ['focusin', 'click', 'keydown']) window.addEventListener(type, onField, true)

window.addEventListener(
  'keydown',
  ({ code }) => {
    if (code === 'Tab') lastTab = performance.now()
  },
  true,
)
window.addEventListener('focus', () => look())
window.addEventListener('focusin', () => {
  // It has led here.
  lastTab = Number.NEGATIVE_INFINITY
  look()
})
const onBlur = () => {
  const { activeElement } = document
  if (activeElement instanceof HTMLIFrameElement && isTabbing()) enter(activeElement)
  look()
}
window.addEventListener('blur', () => {
  // Firefox tells so before a frame has the focus.
  if (document.activeElement === document.body) setTimeout(onBlur)
  else onBlur()
})
