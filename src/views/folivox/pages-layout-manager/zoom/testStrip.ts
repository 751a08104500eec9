/** A strip of pages that is moved by hand, frame by frame. */
import { onTestFinished, vi } from 'vitest'
import { GestureState } from '../../../../host/touch/gestures'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { ZoomDevice } from './ZoomDevice'
import { type ZoomEvent, ZoomViewPagerMgr } from './ZoomViewPagerMgr'

/**
 * Opens a `ZoomViewPagerMgr` under fake timers and plays the part of the fingers: gesture events
 * go in by hand, and frames pass only when the helpers advance the time. What the manager's
 * listeners hear is gathered in order as short texts in `reports`, so a test can compare whole
 * sequences. A gesture runs from `touch` over `move` to `lift`; what follows the lift needs `pass`
 * or `rest` to happen.
 */
const { UNDETERMINED, BEGAN, ACTIVE, END, FAILED } = GestureState

export const FRAME = 16

type Options = {
  nPages?: number
  index?: number
  pagesVisible?: 1 | 2
  view?: { width: number; height: number }
  page?: { width: number; height: number }
  fitX?: boolean
  snapSize?: number
  lock?: [number, number]
  maxScale?: number
}
type Finger = { x: number; y: number }

const managers: ZoomViewPagerMgr[] = []

/** Time passes only when a test lets it. */
export function holdTime(): void {
  // A second strip in the same test shares the clock, and the cleanup is registered once.
  if (vi.isFakeTimers()) return
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'requestAnimationFrame'] })
  onTestFinished(() => {
    // `splice(0)` empties the list as it hands the managers over, so the next test does not end
    // them again. They end while time is still held, before the real timers return.
    for (const manager of managers.splice(0)) manager.end()
    // The app's clock would wait for ever for a frame that time has swallowed.
    vi.advanceTimersByTime(10 * FRAME)
    vi.useRealTimers()
  })
}

export const passTime = (milliseconds: number) => vi.advanceTimersByTime(milliseconds)

export function openStrip(options: Options = {}) {
  const { nPages = 8, index = 0, pagesVisible = 1, fitX = false, snapSize = 0, lock = [0, 90] } = options
  const { view = { width: 400, height: 800 }, maxScale = 5 } = options
  // Unless a test says otherwise, the pages fill the view's width: two in a view of 400 are 200
  // wide each.
  const page = options.page ?? { width: view.width / pagesVisible, height: 600 }
  holdTime()
  ZoomDevice.init()
  const manager = new ZoomViewPagerMgr({
    ...{ nPages, index, pagesVisible, snapSize, fitX, maxScale },
    minScale: 1,
    size: view,
    contentSize: page,
    isRtl: PlatformUtils.isRTL(),
    lockPanIfNotZoomedByDegrees: lock,
  })
  managers.push(manager)
  const reports: string[] = []
  const ends: ZoomEvent[] = []
  const tell = (name: string) => () => void reports.push(name)
  manager.setOnStartGestureListener(tell('start'))
  manager.setOnEndGestureListener(event => {
    ends.push(event)
    // An event that is no pan and says nothing about a pinch counts as the opening.
    reports.push(event.isPan ? 'pan end' : event.isPinch === undefined ? 'opened' : 'scale end')
  })
  manager.setOnStartScrollGestureListener(slot => reports.push(`to ${slot}`))
  manager.setOnScrollEndGestureListener(({ index }) => reports.push(`at ${index}`))
  manager.setOnSwipeOnLastPageListener(tell('beyond the last page'))
  manager.setOnPanBottomReached(tell('bottom'))
  manager.setOnToggleFitListener(tell('toggle fit'))
  manager.setOnFitListener(tell('fit'))
  manager.setOnUnFitListener(tell('unfit'))
  let isMoving = false
  manager.setOnMoveListener(moves => {
    isMoving = moves
  })

  const onPan = manager.getPanGestureEvent()
  const onPinch = manager.getPinchGestureEvent()
  const pass = (frames = 1) => passTime(frames * FRAME)
  const panTo = (x: number, y: number, vx: number, vy: number, state: number, oldState: number) =>
    onPan({
      state: state as never,
      oldState: oldState as never,
      translationX: x,
      translationY: y,
      velocityX: vx,
      velocityY: vy,
    })

  // Where the finger was last, counted from the touch. A second `move` goes on from here: after
  // -100, a move to -150 passes -110, -120, -130 and -140.
  let dragged: Finger = { x: 0, y: 0 }
  const strip = {
    manager,
    reports,
    ends,
    pass,
    isMoving: () => isMoving,
    /** Until nothing moves; fails when that never comes. */
    rest() {
      // At most 200 frames, which is 3200 milliseconds of held time. A strip that already stands
      // still takes two frames.
      for (let frame = 0; frame < 200; frame++) {
        pass()
        if (isMoving) continue
        // The last reports are on their way.
        return pass()
      }
      throw new Error('The strip never rests')
    },
    touch() {
      dragged = { x: 0, y: 0 }
      panTo(0, 0, 0, 0, BEGAN, UNDETERMINED)
    },
    /** In five frames to this distance from the touch. */
    move(x: number, y: number, speed: Finger = { x: 0, y: 0 }) {
      const from = dragged
      for (let step = 1; step <= 5; step++) {
        dragged = { x: from.x + ((x - from.x) * step) / 5, y: from.y + ((y - from.y) * step) / 5 }
        // The speed is the same in all five events, and is not worked out from the distance.
        panTo(dragged.x, dragged.y, speed.x, speed.y, ACTIVE, BEGAN)
        pass()
      }
    },
    // Sends a speed of 0, which `panYMgr` passes over in favour of the last other one. No frame
    // passes here.
    lift: (x = 0, y = 0) => panTo(x, y, 0, 0, END, ACTIVE),
    drag(x: number, y: number, speed?: Finger) {
      strip.touch()
      // Gives the touch a frame of its own, before the first movement replaces its state.
      pass()
      strip.move(x, y, speed)
      strip.lift(x, y)
    },
    tap() {
      strip.touch()
      pass()
      // From BEGAN straight to FAILED, without ever being ACTIVE: this is what `panCancelled`
      // looks for.
      panTo(0, 0, 0, 0, FAILED, BEGAN)
    },
    /** Two fingers whose middle moves, in ten frames. */
    pinch(from: Finger, to: Finger, scale: number, { lifts = true } = {}) {
      // `part` runs from 0 to 1: with a scale of 3, half way gives 1 + 2 * 0.5 = 2. The places are
      // given in the view, but the event counts its focal x from the edge of the pages, so the
      // present margin comes off: 200 with a margin of 50 is sent as 150.
      const at = (state: number, oldState: number, part: number, numberOfPointers = 2) =>
        onPinch({
          state: state as never,
          oldState: oldState as never,
          scale: 1 + (scale - 1) * part,
          focalX: from.x + (to.x - from.x) * part - manager._horizontalMargin.value,
          focalY: from.y + (to.y - from.y) * part,
          numberOfPointers,
        })
      strip.touch()
      at(BEGAN, UNDETERMINED, 0)
      for (let step = 0; step <= 10; step++) {
        // The pan goes along with the middle of the fingers, and is sent before the pinch in each
        // frame.
        panTo(((to.x - from.x) * step) / 10, ((to.y - from.y) * step) / 10, 0, 0, ACTIVE, BEGAN)
        at(ACTIVE, BEGAN, step / 10)
        pass()
      }
      // Without lifting, both gestures stay ACTIVE, and the test can go on from there.
      if (!lifts) return
      at(END, ACTIVE, 1, 1)
      strip.lift(to.x - from.x, to.y - from.y)
    },
    /** What lies at this place of the view, as a place on the strip at scale 1. */
    contentAt({ x, y }: Finger): Finger {
      const { _translateX, _translateY, _focalDisplacementX, _focalDisplacementY, _scale } = manager
      // Undoes the drawing: margin, translation and displacement come off before the scale is
      // divided out. At x 200 with no margin, a translation of -400, a displacement of -100 and a
      // scale of 2, the place is 700 / 2 = 350.
      const margin = manager._notAnimatedStatus._horizontalMargin
      return {
        x: (x - margin - _translateX.value - _focalDisplacementX.value) / _scale.value,
        y: (y - _translateY.value - _focalDisplacementY.value) / _scale.value,
      }
    },
    /** The slot at the left edge of the view, with a fraction between two. */
    slot: () => strip.contentAt({ x: manager._notAnimatedStatus._horizontalMargin, y: 0 }).x / page.width,
  }
  // The strip is handed over at rest, with the reports of its opening already in the list.
  strip.rest()
  return strip
}
