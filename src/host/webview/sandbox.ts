/** Frames whose documents reach nothing of the app, wherever they lead. */

const SANDBOX = 'allow-scripts allow-forms'
/**
 * New windows are the browser's own, and free: advertisers' pages, and the phone and mail programs. The bridge asks the app
 * before it opens one.
 */
const WINDOWS = 'allow-popups allow-popups-to-escape-sandbox'

export const RIGHTS = {
  none: SANDBOX,
  /** Of a text without an origin, which hands them to the frames within it. */
  text: `${SANDBOX} allow-same-origin ${WINDOWS}`,
  page: `${SANDBOX} ${WINDOWS} allow-modals allow-downloads`,
}

/** For web pages. */
export function newFrame(): HTMLIFrameElement {
  const frame = document.createElement('iframe')
  frame.referrerPolicy = 'origin'
  // A page has led on to the app's own origin, where it must not keep it.
  frame.addEventListener('load', () => {
    if (frame.contentDocument) loadPage(frame, frame.contentDocument.URL, false)
  })
  return frame
}

/** Pages keep their own origin and storage, unless they share them with the app. */
export function loadPage(frame: HTMLIFrameElement, src: string, keepsOrigin: boolean): void {
  frame.setAttribute('sandbox', keepsOrigin ? `${RIGHTS.page} allow-same-origin` : RIGHTS.page)
  frame.src = src
}
