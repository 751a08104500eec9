/**
 * Which web document the reader has touched last, as far as the browser tells. Documents keep a touch for seconds, and could use
 * it when he has gone on to something else.
 *
 * Chromium knows of each whether it was touched, and takes touches back. The others tell when a finger or the mouse comes over
 * a frame, but for fingers in WebKit.
 */
import { isWebKit } from '../device/engine.ts'

const takesBack = 'userActivation' in MessageEvent.prototype

/** undefined when nobody knows. */
let pointedAt: EventTarget | null | undefined

/** For the app to have no touch from there, it has to be sure that the reader is elsewhere. */
export function mayBeTouched(frame: Element): boolean {
  if (takesBack) return navigator.userActivation.isActive
  return pointedAt === undefined || pointedAt === frame
}

/** From all of them. The app itself has none either until the next one. */
export function takeTouchesBack(): void {
  if (!takesBack || !navigator.userActivation.isActive) return
  const toItself = { targetOrigin: location.origin, delegate: 'fullscreen' }
  window.postMessage(undefined, toItself)
}

const onPointer = ({ type, isTrusted, pointerType, buttons, target, relatedTarget }: PointerEvent) => {
  if (!isTrusted) return
  const isMouse = pointerType === 'mouse'
  pointedAt = isWebKit && !isMouse ? undefined : target
  // What is pressed with a mouse counts as touched at once: so it comes before, as the mouse leaves the document.
  const isDocument = (target: unknown) => target instanceof HTMLIFrameElement
  // Browsers don't tell of one that has come under a mouse at rest: it has the focus, once it was pressed.
  const comesFromDocument =
    relatedTarget === null || isDocument(relatedTarget) || isDocument(document.activeElement)
  if (isMouse ? type === 'pointerover' && buttons === 0 && comesFromDocument : type === 'pointerdown')
    takeTouchesBack()
}
for (const type of ['pointerover', 'pointerdown'] as const) window.addEventListener(type, onPointer, true)
