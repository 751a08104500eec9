/** Which page a scroller shows, told while the browser scrolls from one to the next. */
import { isWebKit } from '../device/engine.ts'
import { onScrollEnd } from '../touch/scrollEnd.ts'

export type PageEvents = {
  /** The place on the way, as a page number with a fraction. */
  onMove(place: number): void
  onSelect(page: number): void
  /** A person begins or ends to move the pages. */
  onDrag(isDragging: boolean): void
}

export type Pages = {
  goTo(page: number, isAnimated: boolean): void
  /** To the page on the right side (1) or the left one (-1). */
  turn(side: 1 | -1): void
  stop(): void
}

/** How far a page may be off, as a part of its width, and still count as the one in view: who hurries lets none rest. */
const IN_VIEW = 0.1
/** The browser rounds. */
const AT_REST = 0.01
/** How far nobody moves the pages at a stroke without a finger, a wheel or a key, as a part of their width. */
const LEAP = 0.5
/** From here on, fingers that move on turn the page. */
const MIDDLE = 0.5
/** Milliseconds in which a busy browser tells of a throw, perhaps only when it is over. */
const PATIENCE = 2000

export function followPages(scroller: HTMLElement, start: number, events: PageEvents): Pages {
  let shown = start
  /** Where the app sends the pages; those passed on the way don't count. */
  let target: number | undefined
  /** The browser has yet to tell that the pages have come to rest. */
  let isMoving = false
  /** What comes to rest next is a move that began before the one to `target`. */
  let isOldMove = false
  /** From where the pages go there. A busy browser can tell only now that they had come to rest before. */
  let from = 0
  let isDragged = false
  /** Until the next frame shows who has moved the pages: a person, or a screen reader. */
  let doubt: { hasEnded: boolean } | undefined
  /** When a person has last touched the pages. */
  let lastTouch = Number.NEGATIVE_INFINITY
  /** Of the pager, as far as it has been told. */
  let width = 0
  /** Those at which the browser can bring the pages to rest. */
  let stops: HTMLElement[] = []
  /** The page from which fingers take the others. */
  let origin = start
  /** Where the pages were when the browser last told. */
  let last = start

  // Exact also where pages are fractions of a unit wide.
  const pageWidth = () => scroller.scrollWidth / scroller.childElementCount
  // To the left of the first page, in a layout from right to left, browsers count below zero.
  const place = () => Math.abs(scroller.scrollLeft) / pageWidth()
  const forward = () => (getComputedStyle(scroller).direction === 'rtl' ? -1 : 1)
  /** Under another screen the pager has no size. */
  const isCovered = () => scroller.clientWidth === 0
  /** The browser has put the pages somewhere, and tells so before it tells the new size. */
  const isResized = () => scroller.clientWidth !== width
  const isAt = (page: number, tolerance: number) => Math.abs(place() - page) < tolerance

  /**
   * A quick throw passes over the page at which it should stop, and where the browser is busy a slower one does so, too. It
   * can't where only these pages and their neighbours are places to stop.
   */
  const stopNear = (...pages: number[]) => {
    origin = pages[0] as number
    stopAt(pages.flatMap(page => [page - 1, page, page + 1]))
  }
  /**
   * WebKit remembers by its number where it stopped, and with other places to stop it would go on to another page, again and
   * again: there all pages are some.
   */
  const stopAt = (pages: number[]) => {
    const near = isWebKit
      ? ([...scroller.children] as HTMLElement[])
      : pages.flatMap(page => (scroller.children[page] as HTMLElement | undefined) ?? [])
    for (const page of stops) if (!near.includes(page)) page.style.scrollSnapAlign = ''
    for (const page of near) page.style.scrollSnapAlign = 'start'
    stops = near
  }
  const scrollTo = (page: number, behavior: ScrollBehavior) => {
    if (page >= scroller.childElementCount || isCovered()) return
    stopNear(shown, page)
    if (!isAt(page, AT_REST)) {
      target = page
      from = place()
      isOldMove = isMoving
      isMoving = true
    }
    move(page, behavior)
  }
  const move = (page: number, behavior: ScrollBehavior) =>
    scroller.scrollTo({ left: forward() * page * pageWidth(), behavior })
  /** Whoever is told has much to draw. The next throw may come before that is done, and needs its places to stop. */
  const tellAfterFrame = (tell: () => void) => setTimeout(() => listeners.signal.aborted || tell())
  const selectNearest = () => {
    const page = Math.round(place())
    if (page === shown || !isAt(page, IN_VIEW)) return
    shown = page
    tellAfterFrame(() => page === shown && events.onSelect(page))
  }

  /**
   * One throw in twelve on a slow phone passes the next page and then goes back to the first, unless that is no place to stop.
   * It is one again for a finger that turns back.
   */
  const aim = (before: number) => {
    const [way, wayBefore] = [Math.abs(last - origin), Math.abs(before - origin)]
    if (way > wayBefore && way > MIDDLE) stopAt([origin + Math.sign(last - origin)])
    if (way < wayBefore && way < 1) stopNear(origin)
  }

  const onScroll = () => {
    if (isResized()) return
    // Screen readers scroll the words that they say to where they want them, whatever lies on the way.
    const isTouched = performance.now() - lastTouch < PATIENCE
    const isLeap = target === undefined && !isDragged && !isTouched && !isAt(shown, LEAP)
    if (isLeap) return void (doubt || lookAgain())
    isMoving = true
    const before = last
    last = place()
    events.onMove(last)
    if (target !== undefined) return
    if (!isDragged) tellAfterFrame(() => events.onDrag(true))
    isDragged = true
    aim(before)
    // A busy phone throws the pages far beyond the one at which they stop, and back.
    const nearest = scroller.children[Math.round(place())] as HTMLElement
    if (stops.includes(nearest)) selectNearest()
  }
  /** Nobody tells of a wheel over a document. But its throw moves on, and a leap is over at once. */
  const lookAgain = () => {
    const [{ scrollLeft }, moved] = [scroller, { hasEnded: false }]
    doubt = moved
    // The first one is that which has told of it.
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        doubt = undefined
        if (listeners.signal.aborted) return
        if (scroller.scrollLeft === scrollLeft) return move(shown, 'instant')
        onPerson()
        onScroll()
        if (moved.hasEnded) rest()
      }),
    )
  }
  const rest = () => {
    if (isResized()) return
    if (doubt) {
      doubt.hasEnded = true
      return
    }
    const isEarly = isOldMove || isAt(from, AT_REST)
    isMoving = isEarly && target !== undefined && !isAt(target, IN_VIEW)
    isOldMove = false
    from = place()
    // What is asked for in the last frame of a move, the browser drops with it.
    if (isMoving) return move(target as number, 'smooth')
    target = undefined
    selectNearest()
    stopNear(shown)
    endDrag()
  }
  const endDrag = () => {
    if (isDragged) tellAfterFrame(() => events.onDrag(false))
    isDragged = false
  }
  /** The browser tells of covered pages neither that they move nor that they rest. */
  const forgetMoves = () => {
    isMoving = isOldMove = false
    target = undefined
    endDrag()
  }

  const listeners = new AbortController()
  scroller.addEventListener('scroll', onScroll, { signal: listeners.signal, passive: true })
  onScrollEnd(scroller, rest, listeners.signal)
  // The next throw can begin before the pages rest. From over a document nothing else comes than this.
  const onDown = () => target === undefined && !isCovered() && stopNear(Math.round(place()))
  scroller.addEventListener('pointerdown', onDown, { signal: listeners.signal, passive: true })
  const onPerson = () => {
    lastTouch = performance.now()
  }
  for (const command of ['pointerdown', 'touchend', 'wheel', 'keydown'])
    scroller.addEventListener(command, onPerson, { signal: listeners.signal, passive: true })
  // Also brings up the first page, as soon as there is room for it.
  const size = new ResizeObserver(() => {
    width = scroller.clientWidth
    if (isCovered()) forgetMoves()
    else scrollTo(shown, 'instant')
  })
  size.observe(scroller)
  // Pages can come later than the pager.
  const arrivals = new MutationObserver(() => {
    if (target === undefined && !isDragged) scrollTo(shown, 'instant')
  })
  arrivals.observe(scroller, { childList: true })

  const goTo = (page: number, isAnimated: boolean) => {
    if (page < 0 || page >= scroller.childElementCount) return
    scrollTo(page, isAnimated ? 'smooth' : 'instant')
    if (page === shown) return
    // At once: where pages have just come before it, `arrivals` would go back to the old number.
    shown = page
    queueMicrotask(() => events.onSelect(page))
  }

  return {
    goTo,
    turn: side => goTo(shown + side * forward(), true),
    stop() {
      listeners.abort()
      size.disconnect()
      arrivals.disconnect()
    },
  }
}
