/** Tells when pictures have come into views that begin empty. */
import type { HostInstance } from 'react-native'

/** Calls back once each of the views shows a picture, or at once when they do. Ends with the returned function. */
export function whenPicturesShow(views: readonly HostInstance[], onShow: () => void): () => void {
  // In the browser a view's handle is its element.
  const elements = views as unknown as readonly HTMLElement[]
  const observer = new MutationObserver(check)
  function check() {
    if (!elements.every(element => element.querySelector('img, canvas'))) return
    observer.disconnect()
    onShow()
  }
  for (const element of elements) observer.observe(element, { childList: true, subtree: true })
  check()
  return () => observer.disconnect()
}
