import { useEffect } from 'react'
import { back } from '../../host/back/Back'
import { lendFocus } from '../../host/modal/lendFocus'

/**
 * For as long as a page is shown. What the reader opens in it leaves steps in the browser's history: with one of its own
 * below them, the page takes them all along when it closes, and the next Back is for the screen behind it.
 */
export function OwnStep() {
  useEffect(() => back.enter(), [])
  useEffect(lendFocus, [])
  return null
}
