/**
 * What one finger does on a view that the browser may scroll. Where the browser takes the finger for itself, its way ends
 * here.
 */
import type { HostInstance } from 'react-native'

type Place = { x: number; y: number }

export type FingerListeners = {
  /** A mouse has other ways to do the same. */
  ignoresMouse?: boolean
  /** In layout units, before the finger counts as moving. */
  minDistance?: () => number
  /** It moves, or the browser takes it away while it begins to. In layout units a second; the place is that of the touch. */
  onStart?(speed: Place, place: Place): void
  /** After its start: a browser without `pan-left` and `pan-right` has taken it to a side where nothing is left to scroll. */
  onWaste?(): void
  /** From the view's corner. */
  onMove?(place: Place): void
  /** Lifted after a movement; the distance counts from the first touch. */
  onEnd?(distance: Place, speed: Place): void
}

/** Named by where they lead: a finger that goes up leads down. */
export type FlingWay = 'up' | 'down' | 'left' | 'right'

const MIN_DISTANCE = 10
/** Milliseconds of a movement that tell its speed. */
const SPEED_TIME = 80

const FLING_DISTANCE = 40
/** In layout units a second. */
const FLING_SPEED = 300

const knowsSides = CSS.supports('touch-action', 'pan-left')

export function watchOneFinger(target: HostInstance | HTMLElement, listeners: FingerListeners): () => void {
  // In the browser a view's handle is its element.
  const view = target as HTMLElement
  const page = view.ownerDocument
  const { minDistance = () => MIN_DISTANCE, onStart, onMove, onEnd, onWaste } = listeners
  const fingers = new Set<number>()
  let samples: (Place & { time: number })[] = []
  let start: Place = { x: 0, y: 0 }
  let touched: EventTarget | null = null
  let isMoving = false

  const sample = ({ clientX: x, clientY: y, timeStamp: time }: PointerEvent) => {
    samples.push({ x, y, time })
    while (samples.length > 2 && time - (samples[1]?.time ?? time) > SPEED_TIME) samples.shift()
  }
  const speed = (): Place => {
    const [first, last] = [samples[0], samples.at(-1)]
    if (!first || !last || last.time <= first.time) return { x: 0, y: 0 }
    const seconds = (last.time - first.time) / 1000
    return { x: (last.x - first.x) / seconds, y: (last.y - first.y) / seconds }
  }
  const distance = (): Place => {
    const last = samples.at(-1) ?? start
    return { x: last.x - start.x, y: last.y - start.y }
  }
  const inView = ({ x, y }: Place): Place => {
    const { left, top } = view.getBoundingClientRect()
    return { x: x - left, y: y - top }
  }
  const forget = () => {
    samples = []
    isMoving = false
  }

  const onDown = (event: PointerEvent) => {
    if (event.pointerType === 'mouse' && (event.button !== 0 || listeners.ignoresMouse)) return
    fingers.add(event.pointerId)
    forget()
    // A second finger wants something else.
    if (fingers.size > 1) return
    start = { x: event.clientX, y: event.clientY }
    touched = event.target
    sample(event)
  }
  const onPointerMove = (event: PointerEvent) => {
    if (!fingers.has(event.pointerId) || samples.length === 0) return
    sample(event)
    const { x, y } = distance()
    if (!isMoving && Math.hypot(x, y) >= minDistance()) {
      isMoving = true
      onStart?.(speed(), inView(start))
    }
    if (isMoving) onMove?.(inView({ x: event.clientX, y: event.clientY }))
  }
  const onUp = (event: PointerEvent) => {
    if (!fingers.delete(event.pointerId)) return
    if (event.type === 'pointerup') {
      if (isMoving) onEnd?.(distance(), speed())
    } else if (samples.length > 1) {
      if (!isMoving) onStart?.(speed(), inView(start))
      if (!knowsSides && isAtStart(touched, view)) onWaste?.()
    }
    forget()
  }

  const events = new AbortController()
  const { signal } = events
  view.addEventListener('pointerdown', onDown, { signal })
  page.addEventListener('pointermove', onPointerMove, { signal })
  for (const end of ['pointerup', 'pointercancel'] as const) page.addEventListener(end, onUp, { signal })
  return () => events.abort()
}

/** Nothing from the one up to the other can be scrolled back sideways, but the browser may try. */
function isAtStart(touched: EventTarget | null, view: HTMLElement): boolean {
  for (let node = touched; node instanceof Element && node !== view; node = node.parentElement)
    if (node.scrollLeft !== 0 || !/auto|pan-x|manipulation/.test(getComputedStyle(node).touchAction))
      return false
  return true
}

export function watchFlings(
  target: HostInstance | HTMLElement,
  onFling: (way: FlingWay) => void,
): () => void {
  return watchOneFinger(target, {
    ignoresMouse: true,
    onEnd(distance, speed) {
      const way = flingWay(distance, speed)
      if (way) onFling(way)
    },
  })
}

/** Nothing for a movement that is too short or too slow. */
export function flingWay(distance: Place, speed: Place): FlingWay | undefined {
  const isSideways = Math.abs(distance.x) > Math.abs(distance.y)
  const [way, velocity] = isSideways ? [distance.x, speed.x] : [distance.y, speed.y]
  if (Math.abs(way) < FLING_DISTANCE || velocity * Math.sign(way) < FLING_SPEED) return undefined
  if (isSideways) return way > 0 ? 'left' : 'right'
  return way > 0 ? 'up' : 'down'
}

/** To which sides the browser may still scroll what lies around a view that otherwise keeps all fingers to itself. */
export function leaveSidesToBrowser(
  target: HostInstance | HTMLElement,
  sides: { left: boolean; right: boolean },
) {
  const side = sides.left ? 'pan-left' : sides.right ? 'pan-right' : 'none'
  const view = target as HTMLElement
  // It stays where the browser doesn't know the other.
  view.style.touchAction = 'none'
  view.style.touchAction = sides.left && sides.right ? 'pan-x' : side
}
