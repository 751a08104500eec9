/** Frames whose documents reach nothing of the app, wherever they lead. */

const SANDBOX = 'allow-scripts allow-forms'
const WINDOWS = 'allow-popups allow-popups-to-escape-sandbox'

export function newFrame(): HTMLIFrameElement {
  const frame = document.createElement('iframe')
  frame.referrerPolicy = 'origin'
  // A page has led on to the app's own origin, where it must not keep it.
  frame.addEventListener('load', () => {
    if (frame.contentDocument) loadInFrame(frame, frame.contentDocument.URL, { keepsOrigin: false })
  })
  return frame
}

type Rights = {
  /** Pages keep their own origin and storage, unless they share them with the app. */
  keepsOrigin: boolean
  /** In the browser, as the reader taps on links. Phone numbers and mail addresses need it, too. */
  opensWindows?: boolean
}

export function loadInFrame(
  frame: HTMLIFrameElement,
  src: string,
  { keepsOrigin, opensWindows }: Rights,
): void {
  const rights = [SANDBOX, keepsOrigin && 'allow-same-origin', opensWindows && WINDOWS]
  frame.setAttribute('sandbox', rights.filter(Boolean).join(' '))
  frame.src = src
}
