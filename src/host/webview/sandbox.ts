/** Frames whose documents reach nothing of the app, wherever they lead. */

const SANDBOX = 'allow-scripts allow-forms'

export function newFrame(): HTMLIFrameElement {
  const frame = document.createElement('iframe')
  frame.referrerPolicy = 'origin'
  // A page has led on to the app's own origin, where it must not keep it.
  frame.addEventListener('load', () => {
    if (frame.contentDocument) loadInFrame(frame, frame.contentDocument.URL, false)
  })
  return frame
}

/** Pages keep their own origin and storage, unless they share them with the app. */
export function loadInFrame(frame: HTMLIFrameElement, src: string, keepsOrigin: boolean): void {
  frame.setAttribute('sandbox', keepsOrigin ? `${SANDBOX} allow-same-origin` : SANDBOX)
  frame.src = src
}
