/** The place of the strip up and down. Places grow as it moves down, towards the top of the pages. */
import { GestureState } from '../../../../host/touch/gestures'
import { runTiming } from '../../../../lib/store/geometry/timing'
import { dragDiff, panRest, scaleDiff } from './pans'
import { ZoomDevice } from './ZoomDevice'
import type { Value, ZoomGraph } from './ZoomGraph'

/**
 * Works out in each evaluation where the strip stands up or down. A key pan or a zoom goes first,
 * then the fingers, then the glide that a fast pan leaves behind; otherwise the place is only kept
 * within `top` and `bottom`. `connectValues` runs the pinch before this, since that sets the
 * limits, and stores the returned place in `value`, from which the next evaluation goes on.
 */
type PanYInputs = {
  lock: () => void
  panStart: () => boolean
  /** Also during a pinch and a zoom. */
  panActive: () => boolean
  /** Holds until the next touch. */
  panEnd: () => boolean
  panCancelled: () => boolean
  value: Value
  drag: Value
  velocityY: Value
  enableAnimation: () => boolean
  top: Value
  bottom: Value
  isLandscape: boolean
  scale: Value
  parentHeight: Value
  onStart: () => void
  onEnd: (panY: number) => void
  /** Once in each pan that goes on at the bottom. */
  onBottomReached: () => void
  /** 1 while the strip is on its way to another page, which shows from its top. */
  pageTurning: Value
  zoomActive: () => boolean
  zoomToDragY: Value
  keyPanState: Value
  keyPanValue: Value
}

export function panYMgr(graph: ZoomGraph, inputs: PanYInputs): () => number {
  const { value, drag, velocityY, top, bottom, panActive, panCancelled } = inputs
  const constants = ZoomDevice.constants
  const glideFactor = inputs.isLandscape
    ? constants.MAGNETIC_PAN_Y_FACTOR_LANDSCAPE
    : constants.MAGNETIC_PAN_Y_FACTOR_PORTRAIT

  const clockMagnetic = graph.clock()
  const zoomClock = graph.clock()
  const keyPanClock = graph.clock()
  /** The last speed of the fingers, until what follows from it is done. */
  let maxVelocityY = 0
  let panBefore = 0
  let bottomReachedCalled = false
  const diffOfDrag = dragDiff()
  const diffOfScale = scaleDiff()
  const hasStarted = graph.onceWhen(inputs.panStart)

  const limited = (y: number) => panRest(top.value, bottom.value, y)
  const rest = graph.once(() => limited(value.value))
  // Only the direction of the speed counts here; the length is a share of the view's height, cut
  // off at the limits.
  const magneticDestination = () => {
    const length = inputs.parentHeight.value * glideFactor
    return limited(rest() + (maxVelocityY > 0 ? length : -length))
  }

  const glide = runTiming(clockMagnetic, rest, magneticDestination)
  const duration = constants.ZOOM_TO_DURATION
  const start = () => 0
  const keyPan = runTiming(keyPanClock, start, () => inputs.keyPanValue.value, { duration })
  const zoomDrag = runTiming(zoomClock, start, () => inputs.zoomToDragY.value, { duration })

  // The animated offset is added to the place where the key pan began, and each sum is limited.
  // From -100 with an offset of -300 and a bottom of -200, the strip stops at -200.
  const panByKey = () => {
    if (!keyPanClock.isRunning) panBefore = value.value
    value.value = limited(panBefore + keyPan())
    if (!keyPanClock.isRunning) {
      inputs.keyPanState.value = GestureState.UNDETERMINED
      inputs.keyPanValue.value = 0
      inputs.onEnd(value.value)
    }
    return value.value
  }

  const zoom = () => {
    if (!zoomClock.isRunning) panBefore = value.value
    value.value = limited(panBefore + zoomDrag())
    if (!zoomClock.isRunning) {
      inputs.zoomToDragY.value = 0
      inputs.onEnd(value.value)
    }
    return value.value
  }

  const end = (y: number) => {
    inputs.onEnd(y)
    bottomReachedCalled = false
    // `panEnd` holds until the next touch, so a speed that was kept would set off another glide in
    // the next evaluation.
    maxVelocityY = 0
    return y
  }

  return () => {
    inputs.lock()
    const starts = hasStarted()
    // Both differences are taken before the early returns. Left out during a key pan, the whole
    // drag would arrive as one jump afterwards.
    const isScaling = diffOfScale(inputs.scale.value) !== 1
    const diffY = diffOfDrag(drag.value, panActive())

    if (inputs.keyPanState.value === GestureState.ACTIVE || keyPanClock.isRunning) return panByKey()
    if (inputs.zoomActive() || zoomClock.isRunning) return zoom()
    if (inputs.pageTurning.value === 1) {
      clockMagnetic.stop()
      maxVelocityY = 0
    }
    if (panActive()) {
      clockMagnetic.stop()
      // A change of scale discards the speed, so that a pinch does not end in a glide. A speed of
      // 0 leaves the last one standing.
      if (isScaling) maxVelocityY = 0
      else if (velocityY.value !== 0) maxVelocityY = velocityY.value
      velocityY.value = 0
      // The place is the one before this frame's movement, while `drag` counts from the touch.
      if (!bottomReachedCalled && value.value <= bottom.value && drag.value < -constants.VERTICAL_THRESHOLD) {
        bottomReachedCalled = true
        inputs.onBottomReached()
      }
      return limited(value.value + diffY)
    }
    if (inputs.panEnd() && !panCancelled()) {
      const isFast = Math.abs(maxVelocityY) > constants.MAGNETIC_PAN_VELOCITY_Y
      // Speed and angle decide only whether a glide begins; one that runs goes on to its end.
      if (!clockMagnetic.isRunning && !(inputs.enableAnimation() && isFast)) return end(rest())
      const next = glide()
      return clockMagnetic.isRunning ? next : end(next)
    }

    if (starts) inputs.onStart()
    // A touch that never became a pan halts a glide where it is, and still reports an end.
    if (panCancelled()) {
      clockMagnetic.stop()
      end(rest())
    }
    return rest()
  }
}
