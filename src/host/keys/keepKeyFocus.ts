import { wayTo } from '../modal/openers.ts'
import { pressedControl } from './lastPressed.ts'
import { focusForNow } from './takeKeys.ts'

/**
 * Milliseconds. Where a screen reader's place has gone, it takes the next focus for the new one without a word: the whole page
 * gets that one.
 */
const PAUSE = 400

/**
 * For screens that the reader comes back to: the returned function gives the focus back to what has it now, unless something
 * else has it by then. Where that has gone, as a menu's entries have, what had led to it gets the focus. Only keys leave a mark.
 */
export function keepKeyFocus(): () => void {
  const focused = document.activeElement
  const isFocused = focused !== null && focused !== document.body
  // A screen that comes in a file of its own finds the one before it covered, which has cost it the focus.
  const { control, focusVisible } = isFocused
    ? { control: focused, focusVisible: focused.matches(':focus-visible') }
    : pressedControl()
  const way = wayTo(control)
  return () => {
    const top = document.body.firstElementChild
    const isFree = () => [document.body, top].includes(document.activeElement)
    if (!isFree()) return
    if (top instanceof HTMLElement) focusForNow(top, { focusVisible: false })
    setTimeout(() => {
      for (const view of way) if (isFree()) view.focus({ preventScroll: true, focusVisible })
    }, PAUSE)
  }
}
