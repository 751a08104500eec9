/** Tells when pictures have come into views that begin empty. */
import type { HostInstance } from 'react-native'

/** As `PagePicture` and `PdfPage` put them in. Icons on a page may be there before it is. */
const PICTURES = 'img[decoding=sync], canvas'

/**
 * Calls back once each of the views shows a picture. They may do so already, while the views around them are still being put
 * in: whoever hears of it finds all of them there. Ends with the returned function.
 */
export function whenPicturesShow(views: readonly HostInstance[], onShow: () => void): () => void {
  // In the browser a view's handle is its element.
  const elements = views as unknown as readonly HTMLElement[]
  const observer = new MutationObserver(check)
  let isOver = false
  function check() {
    if (isOver || !elements.every(element => element.querySelector(PICTURES))) return
    end()
    onShow()
  }
  const end = () => {
    isOver = true
    observer.disconnect()
  }
  for (const element of elements) observer.observe(element, { childList: true, subtree: true })
  queueMicrotask(check)
  return end
}
