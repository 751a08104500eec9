/**
 * What fingers do on a view: they drag it and pull it apart, both at once, tap it and press it long. Known from the
 * pointer events of this one view, which stays where it is while its content moves. A wheel drags it, too, and two
 * fingers on a trackpad.
 */
import type { HostInstance } from 'react-native'
import { type Taps, watchTaps } from './taps.ts'

export const GestureState = { UNDETERMINED: 0, FAILED: 1, BEGAN: 2, CANCELLED: 3, ACTIVE: 4, END: 5 } as const
export type GestureState = (typeof GestureState)[keyof typeof GestureState]

/** `oldState` is the one before the last change. */
type Progress = { state: GestureState; oldState: GestureState }

/** `scale` counts from the beginning; the focal point is the middle of the fingers, from the view's corner. */
export type PinchRecord = Progress & {
  scale: number
  focalX: number
  focalY: number
  numberOfPointers: number
}

/** In layout units, from where the drag was first one, and layout units a second. */
export type PanRecord = Progress & {
  translationX: number
  translationY: number
  velocityX: number
  velocityY: number
}

export type GestureListeners = Partial<Taps> & {
  /** Whoever zooms is also moved by a wheel. */
  onPinch?(pinch: PinchRecord): void
  onPan?(pan: PanRecord): void
  /** From the first finger's touch until the last one is lifted. */
  onTouch?(isTouched: boolean): void
}

type GestureOptions = {
  /** Buttons lie over the view, as its siblings: a drag that begins on one is the view's, a tap is not. */
  hasButtons?: boolean
}

type Place = { x: number; y: number }
type Sample = Place & { time: number }

/** Fingers tremble by less. */
const DRAG_SLOP = 8
/** Of the fingers from their middle. */
const PINCH_SLOP = 3
const LEAST_SPREAD = 8
/** Milliseconds of a drag that tell its speed. */
const SPEED_TIME = 80

/** Trackpads tell a pinch as turns of a wheel. */
const WHEEL_GROWTH = 0.01
const WHEEL_END = 150
/** Some browsers count a wheel's way in lines. */
const WHEEL_LINE = 16

const { UNDETERMINED, FAILED, BEGAN, CANCELLED, ACTIVE, END } = GestureState
const NOT_BEGUN: Progress = { state: UNDETERMINED, oldState: UNDETERMINED }

export function watchGestures(
  target: HostInstance | HTMLElement,
  listeners: GestureListeners,
  { hasButtons = false }: GestureOptions = {},
): () => void {
  // In the browser a view's handle is its element.
  const view = target as HTMLElement
  const ground = (hasButtons && view.parentElement) || view
  const fingers = new Map<number, Place>()
  const taps = watchTaps(listeners)
  let corner: Place = { x: 0, y: 0 }
  let pan = NOT_BEGUN
  let pinch = NOT_BEGUN
  /** Of the fingers' middle since the first touch, whichever fingers they were. */
  let moved: Place = { x: 0, y: 0 }
  let dragStart: Place = moved
  let samples: Sample[] = []
  let scale = 1
  let firstSpread = 0

  const middle = (): Place => {
    const places = [...fingers.values()]
    const sum = places.reduce((sum, { x, y }) => ({ x: sum.x + x, y: sum.y + y }), { x: 0, y: 0 })
    return { x: sum.x / places.length, y: sum.y / places.length }
  }
  const spread = () => {
    const { x, y } = middle()
    const distances = [...fingers.values()].map(finger => Math.hypot(finger.x - x, finger.y - y))
    return Math.max(LEAST_SPREAD, distances.reduce((sum, distance) => sum + distance, 0) / fingers.size)
  }

  const tellPan = (state: GestureState, time: number) => {
    if (state !== pan.state) pan = { state, oldState: pan.state }
    const { x, y } = state === ACTIVE ? speedOf(samples, time) : { x: 0, y: 0 }
    const isDrag = state === ACTIVE || pan.oldState === ACTIVE
    const translationX = isDrag ? moved.x - dragStart.x : 0
    const translationY = isDrag ? moved.y - dragStart.y : 0
    listeners.onPan?.({ ...pan, translationX, translationY, velocityX: x, velocityY: y })
  }
  let focus: Place = { x: 0, y: 0 }
  const tellPinch = (state: GestureState, numberOfPointers = fingers.size) => {
    if (state !== pinch.state) pinch = { state, oldState: pinch.state }
    listeners.onPinch?.({ ...pinch, scale, focalX: focus.x, focalY: focus.y, numberOfPointers })
  }
  const startDrag = (time: number) => {
    // Where the finger left the slop: a quick one may have gone all its way between two events.
    const [x, y] = [moved.x - dragStart.x, moved.y - dragStart.y]
    const beyond = Math.max(0, 1 - DRAG_SLOP / Math.hypot(x, y))
    dragStart = { x: moved.x - x * beyond, y: moved.y - y * beyond }
    taps.cancel()
    tellPan(ACTIVE, time)
  }

  const onDown = (event: PointerEvent) => {
    if (event.pointerType === 'mouse' && event.button !== 0) return
    if (fingers.size === 0) {
      endWheel()
      const { left, top } = view.getBoundingClientRect()
      corner = { x: left, y: top }
      listeners.onTouch?.(true)
    }
    fingers.set(event.pointerId, placeOf(event))
    focus = middle()
    taps.down(focus, fingers.size)
    // The speed of other fingers says nothing.
    samples = [{ ...moved, time: event.timeStamp }]
    if (fingers.size === 1) {
      pan = NOT_BEGUN
      tellPan(BEGAN, event.timeStamp)
    } else if (pinch.state === ACTIVE) tellPinch(ACTIVE)
    else {
      pinch = NOT_BEGUN
      scale = 1
      tellPinch(BEGAN)
    }
    firstSpread = spread()
  }

  /** Fingers on buttons. */
  const presses = new Map<number, PointerEvent>()
  const onPress = (event: PointerEvent) => {
    if (!view.contains(event.target as Node)) presses.set(event.pointerId, event)
  }
  const followPress = (event: PointerEvent) => {
    const press = presses.get(event.pointerId)
    if (!press || Math.hypot(event.clientX - press.clientX, event.clientY - press.clientY) <= DRAG_SLOP)
      return
    presses.delete(event.pointerId)
    onDown(press)
  }

  const onMove = (event: PointerEvent) => {
    followPress(event)
    if (!fingers.has(event.pointerId)) return
    const before = { ...middle(), spread: spread() }
    fingers.set(event.pointerId, placeOf(event))
    focus = middle()
    moved = { x: moved.x + focus.x - before.x, y: moved.y + focus.y - before.y }
    samples.push({ ...moved, time: event.timeStamp })
    while (samples.length > 2 && event.timeStamp - (samples[1] as Sample).time > SPEED_TIME) samples.shift()

    if (pan.state === ACTIVE) tellPan(ACTIVE, event.timeStamp)
    else if (Math.hypot(moved.x - dragStart.x, moved.y - dragStart.y) > DRAG_SLOP) startDrag(event.timeStamp)
    if (fingers.size === 1) return
    if (pinch.state === ACTIVE) {
      scale *= spread() / before.spread
      tellPinch(ACTIVE)
    } else if (Math.abs(spread() - firstSpread) > PINCH_SLOP) {
      // The fingers' middle moves, too.
      if (pan.state !== ACTIVE) startDrag(event.timeStamp)
      tellPinch(ACTIVE)
    }
  }

  const onUp = (event: PointerEvent) => {
    presses.delete(event.pointerId)
    if (!fingers.has(event.pointerId)) return
    const isCancelled = event.type === 'pointercancel'
    // A finger that stopped before it was lifted has lost its speed.
    if (fingers.size === 1 && pan.state === ACTIVE) tellPan(ACTIVE, event.timeStamp)
    fingers.delete(event.pointerId)
    const endOf = ({ state }: Progress) => (isCancelled ? CANCELLED : state === ACTIVE ? END : FAILED)
    if (fingers.size === 1) {
      tellPinch(endOf(pinch))
      pinch = NOT_BEGUN
    } else if (fingers.size > 1 && pinch.state === ACTIVE) tellPinch(ACTIVE)
    if (fingers.size > 0) {
      samples = [{ ...moved, time: event.timeStamp }]
      firstSpread = spread()
      return
    }
    tellPan(endOf(pan), event.timeStamp)
    dragStart = moved
    if (isCancelled) taps.cancel()
    taps.up()
    listeners.onTouch?.(false)
  }

  const placeOf = ({ clientX, clientY }: MouseEvent): Place => ({
    x: clientX - corner.x,
    y: clientY - corner.y,
  })

  let wheelTimer: ReturnType<typeof setTimeout> | undefined
  let wheelMoves = false
  const endWheel = () => {
    if (wheelTimer === undefined) return
    clearTimeout(wheelTimer)
    wheelTimer = undefined
    if (!wheelMoves) tellPinch(END, 0)
    pinch = NOT_BEGUN
    // Trackpads let a movement run out by themselves.
    samples = []
    tellPan(wheelMoves ? END : FAILED, 0)
    dragStart = moved
    listeners.onTouch?.(false)
  }
  const startWheel = (event: WheelEvent) => {
    const { left, top } = view.getBoundingClientRect()
    corner = { x: left, y: top }
    listeners.onTouch?.(true)
    scale = 1
    focus = placeOf(event)
    pan = NOT_BEGUN
    samples = []
    tellPan(BEGAN, 0)
    if (!wheelMoves) tellPinch(BEGAN, 2)
  }
  const onWheel = (event: WheelEvent) => {
    event.preventDefault()
    if (fingers.size > 0) return
    const isPinch = event.ctrlKey
    if (isPinch === wheelMoves) endWheel()
    wheelMoves = !isPinch
    if (wheelTimer === undefined) startWheel(event)
    clearTimeout(wheelTimer)
    wheelTimer = setTimeout(endWheel, WHEEL_END)
    focus = placeOf(event)
    if (isPinch) {
      scale *= Math.exp(-event.deltaY * WHEEL_GROWTH)
      tellPinch(ACTIVE, 2)
    } else {
      const unit = event.deltaMode === WheelEvent.DOM_DELTA_PIXEL ? 1 : WHEEL_LINE
      moved = { x: moved.x - event.deltaX * unit, y: moved.y - event.deltaY * unit }
      tellPan(ACTIVE, 0)
    }
  }

  const events = new AbortController()
  const { signal } = events
  view.addEventListener('pointerdown', onDown, { signal })
  if (hasButtons) ground.addEventListener('pointerdown', onPress, { signal })
  // What was touched may go away under the finger, and its events with it.
  const page = view.ownerDocument
  page.addEventListener('pointermove', onMove, { signal })
  for (const end of ['pointerup', 'pointercancel'] as const) page.addEventListener(end, onUp, { signal })
  if (listeners.onPinch) view.addEventListener('wheel', onWheel, { signal, passive: false })
  // Chromium goes on with a throw that scrolls nothing, and takes the next tap for its end: buttons would be dead for two seconds.
  const endThrow = (event: TouchEvent) => {
    if (pan.state === ACTIVE && ground.style.touchAction === 'none') event.preventDefault()
  }
  ground.addEventListener('touchmove', endThrow, { signal, passive: false })
  // The browser would take the finger away to save or to drag a picture.
  for (const own of ['contextmenu', 'dragstart'])
    view.addEventListener(own, event => event.preventDefault(), { signal })
  ground.style.touchAction = 'none'
  // By this name all browsers know it.
  view.style.webkitUserSelect = 'none'

  return () => {
    events.abort()
    taps.end()
    clearTimeout(wheelTimer)
    if (fingers.size > 0 || wheelTimer !== undefined) listeners.onTouch?.(false)
  }
}

function speedOf(samples: readonly Sample[], time: number): Place {
  const [first, last] = [samples[0], samples.at(-1)]
  if (!first || !last || time <= first.time) return { x: 0, y: 0 }
  const seconds = (time - first.time) / 1000
  return { x: (last.x - first.x) / seconds, y: (last.y - first.y) / seconds }
}
