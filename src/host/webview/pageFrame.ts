/** Frames for web pages, which keep their own origin, and never the app's. */
import { type DocumentKind, sandboxOf } from './rights.ts'

export function newFrame(): HTMLIFrameElement {
  const frame = document.createElement('iframe')
  frame.referrerPolicy = 'origin'
  frame.addEventListener('load', () => loadWithoutOrigin(frame))
  return frame
}

export function loadPage(frame: HTMLIFrameElement, src: string, kind: DocumentKind, keepsOrigin: boolean) {
  frame.setAttribute('sandbox', sandboxOf(kind, keepsOrigin))
  frame.src = src
}

/** What has led on to the app's own origin must not keep it. */
export function loadWithoutOrigin(frame: HTMLIFrameElement): void {
  const { contentDocument } = frame
  if (!contentDocument) return
  frame.sandbox.remove('allow-same-origin')
  frame.src = contentDocument.URL
}
