import { wayTo } from '../modal/openers.ts'
import { giveFocusSoon, isFocusFree } from './ground.ts'
import { pressedControl } from './lastPressed.ts'

/**
 * For screens that the reader comes back to: the returned function gives the focus back to what has it now, unless something
 * else has it by then. Where that has gone, as a menu's entries have, what had led to it gets the focus. Only keys leave a mark.
 */
export function keepKeyFocus(): () => void {
  const focused = document.activeElement
  // A screen that comes in a file of its own finds the one before it covered, which has cost it the focus.
  const { control, focusVisible } = isFocusFree()
    ? pressedControl()
    : { control: focused, focusVisible: focused?.matches(':focus-visible') ?? false }
  const way = wayTo(control)
  return () => {
    // What has opened in its place takes the focus itself.
    if (!isFocusFree() || !way.some(view => view.isConnected)) return
    giveFocusSoon(() => {
      for (const view of way) if (isFocusFree()) view.focus({ preventScroll: true, focusVisible })
      return !isFocusFree()
    })
  }
}
