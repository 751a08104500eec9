/** Lets a mouse turn pages as a finger does: browsers scroll by touch and wheel only. */

/** Layout units. */
const SHORTEST_SWIPE = 40

/** `side` is 1 for the page to the right and -1 for the one to the left. */
export function onMouseSwipe(scroller: HTMLElement, turn: (side: 1 | -1) => void): () => void {
  let start: PointerEvent | undefined
  let moves = 0

  const onMove = ({ clientX, clientY, pointerId }: PointerEvent) => {
    if (!start) return
    const [x, y] = [clientX - start.clientX, clientY - start.clientY]
    // Text that a move marks is marked only after its event.
    if (++moves < 2 || Math.hypot(x, y) < SHORTEST_SWIPE) return
    start = undefined
    // A mouse also marks text.
    if (Math.abs(x) < Math.abs(y) || !getSelection()?.isCollapsed) return
    // What lies under the mouse gets no click.
    scroller.setPointerCapture(pointerId)
    turn(x < 0 ? 1 : -1)
  }
  const listeners = new AbortController()
  const { signal } = listeners
  const onDown = (event: PointerEvent) => {
    const isSwipe = event.pointerType === 'mouse' && event.button === 0 && takesSwipes(event.target, scroller)
    start = isSwipe ? event : undefined
    moves = 0
  }
  scroller.addEventListener('pointerdown', onDown, { signal })
  scroller.addEventListener('pointermove', onMove, { signal })
  for (const end of ['pointerup', 'pointercancel'])
    scroller.addEventListener(end, () => (start = undefined), { signal })
  return () => listeners.abort()
}

/** Text fields, web documents, and views that keep fingers from scrolling or scroll sideways have their own use for them. */
export function takesSwipes(target: EventTarget | null, scroller: HTMLElement): boolean {
  for (let node = target; node instanceof Element && node !== scroller; node = node.parentElement) {
    const { touchAction, overflowX } = getComputedStyle(node)
    const isOwnUse =
      node.matches('input, textarea, select, iframe') || !/auto|pan-x|manipulation/.test(touchAction)
    if (isOwnUse || (overflowX === 'auto' && node.scrollWidth > node.clientWidth)) return false
  }
  return true
}
