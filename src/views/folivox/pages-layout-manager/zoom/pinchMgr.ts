/** The scale of the pages, with what follows from it: how far they can be moved, and how much room is left beside them. */
import { GestureState } from '../../../../host/touch/gestures'
import { runTiming } from '../../../../lib/store/geometry/timing'
import { panRest } from './pans'
import { ZoomDevice } from './ZoomDevice'
import type { Value, ZoomGraph } from './ZoomGraph'

type PinchInputs = {
  /** 1 until the first evaluation without a gesture. */
  starting: Value
  pinchStart: () => boolean
  pinchActive: () => boolean
  /** The pinch has ended, and what it leaves behind is not yet settled. */
  pinchEnd: () => boolean
  pinchOldState: Value
  /** Since the pinch began. */
  pinchScale: Value
  /** The scale. */
  value: Value
  /** The middle of the fingers, from the corner of the pages. */
  relativeFocalX: () => number
  relativeFocalY: () => number
  /** What keeps the pages under the fingers while they grow from their corner. */
  displacementX: Value
  displacementY: Value
  minScale: Value
  maxScale: Value
  onStart: () => void
  /** `zoom` is 1 after a zoom that the app asked for. */
  onEnd: (scale: number, displacementX: number, displacementY: number, zoom: number) => void
  nPages: number
  pagesVisible: number
  isFitMode: boolean
  /** 1 while one page is wider than the view. */
  fit: Value
  onFit: () => void
  onUnFit: () => void
  width: Value
  height: Value
  viewWidth: Value
  viewHeight: Value
  horizontalMargin: Value
  /** Called in each evaluation until the pages are no longer fitted to the width. */
  toggleFit: () => void
  zoomToState: Value
  zoomToValue: Value
  scrollNotAnimated: () => boolean
  leftLimit: Value
  topLimit: Value
  rightLimit: Value
  bottomLimit: Value
  onUpdateLimit: (left: number, top: number, right: number, bottom: number) => void
  numPointers: Value
}

const MAX_FRICTION = 20
/** The friction is at its largest half a scale beyond a limit. */
const FRICTION_GROWTH = (MAX_FRICTION - 1) / 0.5

/** `rest` is the nearest scale within the limits, `delta` the factor by which the fingers moved apart. */
export function scaleFriction(value: number, rest: number, delta: number): number {
  const beyond = Math.abs(rest - value)
  const friction = Math.min(MAX_FRICTION, Math.max(1, 1 + FRICTION_GROWTH * beyond))
  return value * (1 + (delta - 1) / friction)
}

export function pinchMgr(graph: ZoomGraph, inputs: PinchInputs): () => number {
  const { value, displacementX, displacementY, minScale, maxScale, pinchScale, numPointers } = inputs
  const { TOGGLE_FIT_VARIATION, ZOOM_TO_DURATION } = ZoomDevice.constants
  const bounceClock = graph.clock()
  const zoomClock = graph.clock()
  const hasStarted = graph.onceWhen(inputs.pinchStart)
  let prevPinchScale = 1
  let isStartScaleEqualToMinScale = false
  /** Another number of fingers than two has settled the pinch that they go on with. */
  let isBrokenOff = false

  const delta = graph.once(() => {
    const factor = pinchScale.value / prevPinchScale
    prevPinchScale = pinchScale.value
    return factor
  })
  const limited = (scale: number) => panRest(maxScale.value, minScale.value, scale)
  const variation = graph.once(() => value.value * delta())
  const rest = graph.once(() => limited(value.value))
  /** The displacement that keeps the focal point where it is when the scale becomes another. */
  const displacementAt = (scale: number) => ({
    x: displacementX.value - inputs.relativeFocalX() * (scale / value.value - 1),
    y: displacementY.value - inputs.relativeFocalY() * (scale / value.value - 1),
  })
  const restDisplacement = graph.once(() =>
    value.value < minScale.value ? { x: 0, y: 0 } : displacementAt(rest()),
  )
  const displace = ({ x, y }: { x: number; y: number }) => {
    displacementX.value = x
    displacementY.value = y
  }
  const enableFriction = graph.once(
    () =>
      bounceClock.isRunning ||
      (inputs.isFitMode && variation() < minScale.value && isStartScaleEqualToMinScale),
  )

  const zoom = runTiming(
    zoomClock,
    () => value.value,
    () => inputs.zoomToValue.value,
    { duration: ZOOM_TO_DURATION },
  )
  // The scale's animation starts and stops the clock for all three.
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

  /** What the scale becomes, and whether that settles it. */
  const next = (starts: boolean): { scale: number; isFinished?: boolean; isZoom?: boolean } => {
    if (inputs.scrollNotAnimated()) return { scale: minScale.value, isFinished: true }

    if (inputs.zoomToState.value === GestureState.ACTIVE) {
      if (!zoomClock.isRunning) inputs.onStart()
      const scale = zoom()
      displace(displacementAt(scale))
      const isFinished = !zoomClock.isRunning
      if (isFinished) inputs.zoomToState.value = GestureState.END
      return { scale, isFinished, isZoom: true }
    }

    // Also without a pinch, so that the next one counts from its own beginning.
    delta()
    if (inputs.pinchActive()) {
      bounceClock.stop()
      if (numPointers.value !== 2) {
        const isFinished = !isBrokenOff
        isBrokenOff = true
        displace(restDisplacement())
        return { scale: rest(), isFinished }
      }
      isBrokenOff = false
      const scale = enableFriction() ? scaleFriction(value.value, rest(), delta()) : limited(variation())
      displace(displacementAt(scale))
      return { scale }
    }

    if (enableFriction()) {
      if (inputs.isFitMode && variation() + TOGGLE_FIT_VARIATION < minScale.value) {
        bounceClock.stop()
        inputs.toggleFit()
      }
      displace({ x: bounceX(), y: bounceY() })
      return { scale: bounce() }
    }

    if (inputs.pinchEnd()) {
      displace(restDisplacement())
      return { scale: rest(), isFinished: true }
    }

    isBrokenOff = false
    isStartScaleEqualToMinScale = value.value === minScale.value
    if (starts || inputs.starting.value === 1) {
      inputs.starting.value = 0
      inputs.onStart()
    }
    return { scale: value.value }
  }

  const updateLimits = (scale: number) => {
    const { nPages, pagesVisible, leftLimit, topLimit, rightLimit, bottomLimit } = inputs
    const [width, height] = [inputs.width.value, inputs.height.value]
    const [viewWidth, viewHeight] = [inputs.viewWidth.value, inputs.viewHeight.value]
    const atLeastMin = Math.max(minScale.value, scale)
    leftLimit.value = scale < minScale.value ? 0 : -displacementX.value
    topLimit.value = -displacementY.value
    // Fewer pages than there is room for stay where they are.
    rightLimit.value =
      leftLimit.value - Math.max(0, Math.max(1, scale) * nPages * width - width * pagesVisible)
    bottomLimit.value = topLimit.value - (Math.max(height, viewHeight) * atLeastMin - viewHeight)
    inputs.fit.value = Math.round(width) * scale > Math.round(viewWidth) ? 1 : 0
    inputs.horizontalMargin.value = Math.max((viewWidth - width * atLeastMin * pagesVisible) / 2, 0)
  }

  const finish = (scale: number, isZoom: boolean) => {
    const { leftLimit, topLimit, rightLimit, bottomLimit } = inputs
    inputs.onUpdateLimit(leftLimit.value, topLimit.value, rightLimit.value, bottomLimit.value)
    if (inputs.fit.value === 1) inputs.onFit()
    else inputs.onUnFit()
    inputs.onEnd(scale, displacementX.value, displacementY.value, isZoom ? 1 : 0)
    inputs.pinchOldState.value = GestureState.UNDETERMINED
    prevPinchScale = 1
    pinchScale.value = 1
  }

  return () => {
    const { scale, isFinished, isZoom = false } = next(hasStarted())
    updateLimits(scale)
    if (isFinished) finish(scale, isZoom)
    return scale
  }
}
