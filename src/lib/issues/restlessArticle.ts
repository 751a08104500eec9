/**
 * Articles bring scripts of their own, and one that never ends hangs the whole app where both run in the same process. The
 * issue would open on that article again at each start. So a mark is on the device while articles open, and it stays there
 * when the app doesn't live to take it away.
 */
import { EventRegister, type ListenerId } from '../core/EventRegister'
import { FolivoxHelper } from '../user/FolivoxHelper'

const MARK = 'articleIsOpening'
/** Milliseconds in which an article's scripts have begun. */
const TIME_TO_REST = 4000

let alarm: ReturnType<typeof setTimeout> | undefined
let leaving: ListenerId | undefined

export function watchOpeningArticle(): void {
  if (alarm === undefined) {
    FolivoxHelper.setItem(MARK, 1)
    // An app that hangs doesn't notice that the reader leaves it.
    leaving = EventRegister.on('ON_STATE_CHANGE_GOING_BACKGROUND', rest)
  }
  clearTimeout(alarm)
  alarm = setTimeout(rest, TIME_TO_REST)
}

function rest(): void {
  clearTimeout(alarm)
  alarm = undefined
  EventRegister.rm(leaving)
  FolivoxHelper.removeItem(MARK)
}

/** The app has ended while an article opened. Tells so once. */
export async function hasEndedInArticle(): Promise<boolean> {
  if (alarm !== undefined || !(await FolivoxHelper.getItem(MARK))) return false
  await FolivoxHelper.removeItem(MARK)
  return true
}
