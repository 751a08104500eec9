/**
 * Pages can put questions over the whole app. Each gets one at a time, and only a few more before the reader has touched
 * something else: otherwise a page could keep him from ever leaving it.
 */
import { lastTouch } from '../../../host/webview/ReaderTouch'
import { type AlertRequest, CustomAlert } from '../../../lib/core/CustomAlert'
import { Logger } from '../../../lib/utils/Logger'

/** "Delete it?", what became of it, and one to spare. */
const FOR_ONE_TOUCH = 3
/** Milliseconds in which a question is drawn. A page that the reader has just touched could go on claiming that he does. */
const DRAWING_TIME = 500

let left = 1
let isOpen = false
let latest = Number.NEGATIVE_INFINITY

export function askForPage(title: string, message: string, buttons: AlertRequest['buttons']): void {
  if (lastTouch() > latest + DRAWING_TIME) {
    left = FOR_ONE_TOUCH
    // Nothing else can be touched while a question is there.
    isOpen = false
  }
  if (isOpen || left === 0) {
    Logger.warn('A page asks too much of the reader')
    return
  }
  left -= 1
  isOpen = true
  latest = performance.now()
  const onDismiss = () => {
    isOpen = false
  }
  CustomAlert.alert(title, message, buttons, { cancelable: false, onDismiss })
}
