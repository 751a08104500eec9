import { tabFromTop } from '../keys/tabFromTop.ts'
import { openerBelow } from './FocusScope.tsx'

/** For a page that covers all others: Tab begins at its top, and with the returned call at what keys had led to before. */
export function lendFocus(): () => void {
  // Often a menu has led there, which is about to close.
  const lender = openerBelow(document.querySelector(':focus-visible'), () => true)
  tabFromTop()
  return () => {
    // What was covered can have the focus again as soon as it knows.
    setTimeout(() => {
      if (document.activeElement === document.body && lender instanceof HTMLElement)
        lender.focus({ preventScroll: true })
    })
  }
}
