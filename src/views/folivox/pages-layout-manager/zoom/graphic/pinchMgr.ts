/** The scale of a single picture. It can be pulled beyond its largest size, and springs back. */
import { GestureState } from '../../../../../host/touch/gestures'
import { panRest } from '../pans'
import { scaleFriction } from '../pinchMgr'
import type { Value, ZoomGraph } from '../ZoomGraph'
import { runTiming } from './motions'

/**
 * The manager writes displacementX, displacementY and zoomToState. It only reads value: the caller
 * has to store the scale that it returns.
 */
type PinchInputs = {
  value: Value
  /** The scale factor since the pinch began. */
  gesture: Value
  gestureActive: () => boolean
  gestureEnd: () => boolean
  /** The middle of the fingers, from the corner of the picture. */
  focalX: () => number
  displacementX: Value
  focalY: () => number
  displacementY: Value
  minScale: number
  maxScale: number
  zoomToState: Value
  zoomToValue: Value
  callbackStart: (scale: number) => void
  callback: (scale: number) => void
  callbackEnd: (scale: number) => void
}

export function pinchMgr(graph: ZoomGraph, inputs: PinchInputs): () => number {
  const { value, gesture, displacementX, displacementY, minScale, maxScale, zoomToState } = inputs
  const bounceClock = graph.clock()
  const zoomClock = graph.clock()
  let previousGesture = 1

  const limited = (scale: number) => panRest(maxScale, minScale, scale)
  const rest = graph.once(() => limited(value.value))
  const focal = graph.once(() => ({ x: inputs.focalX(), y: inputs.focalY() }))
  // Keeps the point under the fingers in place: with focal x at 100, going from scale 1 to 2
  // shifts by -100. It divides by the old scale, so it has to run before the new one is stored in
  // value.
  const displacementAt = (scale: number) => ({
    x: displacementX.value - focal().x * (scale / value.value - 1),
    y: displacementY.value - focal().y * (scale / value.value - 1),
  })
  const displace = ({ x, y }: { x: number; y: number }) => {
    displacementX.value = x
    displacementY.value = y
  }
  // A picture below its smallest scale returns to no displacement at all.
  const restDisplacement = () => (value.value < minScale ? { x: 0, y: 0 } : displacementAt(rest()))

  const zoom = runTiming(
    zoomClock,
    () => value.value,
    () => limited(inputs.zoomToValue.value),
  )
  // The three springs share bounceClock, and starting and stopping it is left to bounce, so that
  // scale and displacement arrive together.
  const follow = { startStopClock: false }
  const bounceX = runTiming(
    bounceClock,
    () => displacementX.value,
    () => restDisplacement().x,
    follow,
  )
  const bounceY = runTiming(
    bounceClock,
    () => displacementY.value,
    () => restDisplacement().y,
    follow,
  )
  const bounce = runTiming(bounceClock, () => value.value, rest)

  return () => {
    if (zoomToState.value === GestureState.ACTIVE) {
      bounceClock.stop()
      const scale = zoom()
      displace(displacementAt(scale))
      if (!zoomClock.isRunning) {
        inputs.callbackEnd(scale)
        // Ends the command here, or the next evaluation would start the zoom again.
        zoomToState.value = GestureState.END
      }
      return scale
    }
    if (inputs.gestureEnd()) {
      inputs.callbackEnd(rest())
      return rest()
    }
    // The gesture counts from the start of the pinch, so the ratio of two readings is the step:
    // 1.9 to 2.2 is about 1.16. It is also kept up to date while no finger is down, so that a
    // change in between doesn't leak into the next pinch.
    const delta = gesture.value / previousGesture
    previousGesture = gesture.value
    if (inputs.gestureActive()) {
      bounceClock.stop()
      // Only the lower end is a hard stop; beyond maxScale the friction slows the growth.
      const scale = Math.max(minScale, scaleFriction(value.value, rest(), delta))
      displace(displacementAt(scale))
      // The callback hears the scale within its limits, even while a larger one is returned and
      // shown.
      inputs.callback(limited(scale))
      return scale
    }
    if (bounceClock.isRunning || rest() !== value.value) {
      displace({ x: bounceX(), y: bounceY() })
      return bounce()
    }
    inputs.callbackStart(value.value)
    return value.value
  }
}
