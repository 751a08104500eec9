/** Follows a finger that draws a scroll view down from its start, in the browser's place: it would scroll the page. */

type Follower = {
  /** The finger's way down, in layout units. */
  onMove: (distance: number) => void
  onEnd: (distance: number) => void
}

export function followPull(scroller: HTMLElement, { onMove, onEnd }: Follower): () => void {
  let start: Touch | undefined
  let distance = 0

  const onTouchStart = ({ touches, target }: TouchEvent) => {
    start = touches.length === 1 && isAtStart(target as Node, scroller) ? touches[0] : undefined
    distance = 0
  }
  const onTouchMove = (event: TouchEvent) => {
    const touch = event.touches[0]
    if (!start || !touch) return
    const way = touch.clientY - start.clientY
    // The first move decides: up or aside is the scroll view's own affair, or that of a pager around it.
    if (distance === 0 && way <= Math.abs(touch.clientX - start.clientX)) {
      start = undefined
      return
    }
    event.preventDefault()
    distance = Math.max(1, way)
    onMove(distance)
  }
  const finish = ({ type }: TouchEvent) => {
    if (distance > 0) onEnd(type === 'touchend' ? distance : 0)
    start = undefined
    distance = 0
  }

  const listeners = new AbortController()
  const { signal } = listeners
  scroller.addEventListener('touchstart', onTouchStart, { signal, passive: true })
  scroller.addEventListener('touchmove', onTouchMove, { signal, passive: false })
  scroller.addEventListener('touchend', finish, { signal })
  scroller.addEventListener('touchcancel', finish, { signal })
  return () => listeners.abort()
}

/** Neither the scroll view nor one inside it, under the finger, can still scroll back. */
function isAtStart(touched: Node, scroller: HTMLElement): boolean {
  for (let node: Node | null = touched; node && scroller.contains(node); node = node.parentNode)
    if (node instanceof Element && node.scrollTop > 0) return false
  return true
}
