/** Lets each press of an arrow key turn a page: browsers lose those that come before the last page rests. */
import { takesSwipes } from './mouseSwipes.ts'

/** Milliseconds from one page to the next while a key is held. */
const PACE = 400

/** `side` is 1 for the page to the right and -1 for the one to the left. */
export function onArrowKeys(scroller: HTMLElement, turn: (side: 1 | -1) => void): () => void {
  let lastTurn = 0
  const onKey = (event: KeyboardEvent) => {
    const { key, target, repeat, timeStamp } = event
    const isCombined = event.altKey || event.ctrlKey || event.metaKey || event.shiftKey
    const isInPlayer = target instanceof HTMLMediaElement
    const isFree = !event.defaultPrevented && !isCombined && !isInPlayer && takesSwipes(target, scroller)
    if (!isFree || (key !== 'ArrowRight' && key !== 'ArrowLeft')) return
    event.preventDefault()
    if (repeat && timeStamp - lastTurn < PACE) return
    lastTurn = timeStamp
    turn(key === 'ArrowRight' ? 1 : -1)
  }
  scroller.addEventListener('keydown', onKey)
  return () => scroller.removeEventListener('keydown', onKey)
}
