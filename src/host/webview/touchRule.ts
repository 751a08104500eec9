/** Browsers don't pass on to a web document what fingers may do on the views around it. */
import { needsTwoFingers } from '../touch/Touch.ts'

const WAYS = ['pan-x', 'pan-y', 'pinch-zoom']

/**
 * The value of `touch-action` for the document in a frame. One that can't scroll by itself obeys the views around it, up to
 * the one that scrolls: a view that follows fingers keeps them from the browser there too.
 */
export function touchRule(frame: Element, scrolls: boolean): string {
  if (needsTwoFingers(frame)) return 'pinch-zoom'
  let ways = WAYS
  for (let view = scrolls ? null : frame.parentElement; view; view = view.parentElement) {
    const { touchAction, overflow } = getComputedStyle(view)
    if (!/auto|manipulation/.test(touchAction)) ways = ways.filter(way => touchAction.includes(way))
    if (/auto|scroll/.test(overflow)) break
  }
  return ways.length === WAYS.length ? '' : ways.join(' ') || 'none'
}
