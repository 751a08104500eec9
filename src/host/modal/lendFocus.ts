import { tellLostPlace } from '../keys/ground.ts'
import { keepKeyFocus } from '../keys/keepKeyFocus.ts'
import { tabFromTop } from '../keys/tabFromTop.ts'

/** For a page that covers all others: Tab begins at its top, and with the returned call at what had led to it. */
export function lendFocus(): () => void {
  const giveFocusBack = keepKeyFocus()
  tabFromTop()
  return () => {
    // Or screen readers hear first that the app as a whole has it, and look for their new place by themselves.
    tellLostPlace()
    // What was covered can have the focus again as soon as it knows.
    setTimeout(giveFocusBack)
  }
}
