/** What a single picture does alike when it is moved from side to side and up and down. */
import { dragDiff as movedBy, panRest } from '../pans'
import { ZoomDevice } from '../ZoomDevice'
import type { Value, ZoomGraph } from '../ZoomGraph'
import { runDecay, runTiming, STILL, speed } from './motions'

export type PanInputs = {
  value: Value
  /** How far the drag went since the last evaluation. */
  gestureDiv: () => number
  gestureActive: () => boolean
  gestureEnd: () => boolean
  velocity: Value
  /** 1: a fling goes on for a fixed length. 0: it goes on with its own speed. */
  useMagnetic: Value
  zoomToActive: () => boolean
  callback: (pan: number) => void
}

type Way = {
  /** The smallest and the largest place. */
  lowest: () => number
  highest: () => number
  zoomToDrag: Value
  /** A fling is faster than this, and goes this far. */
  flingVelocity: number
  length: () => number
}

export function panParts(graph: ZoomGraph, inputs: PanInputs, way: Way) {
  const { value, velocity, useMagnetic, callback } = inputs
  const { lowest, highest, zoomToDrag, length } = way
  const { VIEW_PAGER_SWIPE_DURATION } = ZoomDevice.constants
  const zoomClock = graph.clock()
  const glideClock = graph.clock()
  const decayClock = graph.clock()
  const zoomedBy = movedBy()
  const speedOf = speed()
  const ownSpeed = graph.once(() => speedOf(value.value))
  let maxVelocity = 0
  /** Of the picture while it was last under the finger. */
  let lastSpeed = 0

  const limited = (place: number) => panRest(highest(), lowest(), place)
  const rest = () => limited(value.value)
  const zoomDrag = runTiming(
    zoomClock,
    () => 0,
    () => zoomToDrag.value,
  )
  const glide = runTiming(
    glideClock,
    rest,
    () => limited(rest() + (maxVelocity > 0 ? length() : -length())),
    { duration: VIEW_PAGER_SWIPE_DURATION },
  )
  const decay = runDecay(decayClock, value, () => lastSpeed)

  const stop = () => {
    glideClock.stop()
    decayClock.stop()
  }
  const forget = () => {
    maxVelocity = 0
  }
  const finish = (pan: number) => {
    callback(pan)
    forget()
    return pan
  }

  return {
    limited,
    rest,
    stop,
    forget,
    isZooming: () => inputs.zoomToActive() || zoomClock.isRunning,
    zoom(): number {
      const pan = limited(value.value + zoomedBy(zoomDrag(), inputs.zoomToActive()))
      callback(pan)
      return pan
    },
    /** Under the finger. */
    follow(): void {
      stop()
      lastSpeed = ownSpeed()
      if (velocity.value !== 0) maxVelocity = velocity.value
    },
    /** Let go. */
    release(): number {
      if (useMagnetic.value === 1) {
        if (!glideClock.isRunning && Math.abs(maxVelocity) <= way.flingVelocity) return finish(rest())
        const pan = glide()
        return glideClock.isRunning ? pan : finish(pan)
      }
      if (!decayClock.isRunning && Math.abs(lastSpeed) <= STILL) {
        callback(rest())
        return rest()
      }
      const pan = limited(decay())
      callback(pan)
      if (!decayClock.isRunning) {
        lastSpeed = 0
        forget()
      }
      return pan
    },
  }
}
