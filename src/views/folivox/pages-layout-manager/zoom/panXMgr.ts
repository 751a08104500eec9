/**
 * The place of the strip from side to side, and the slot at its left edge. A drag moves it; at the end of one it may turn
 * to another page, glide on, or snap to the edge of a page. Places grow as the strip moves right, towards earlier slots.
 */
import { GestureState } from '../../../../host/touch/gestures'
import { fixStartupIndex } from '../../../../lib/store/geometry/pager'
import { runTiming } from '../../../../lib/store/geometry/timing'
import { dragDiff, getIndex, panRest, scaleDiff, slotsToStep } from './pans'
import { ZoomDevice } from './ZoomDevice'
import type { Value, ZoomGraph } from './ZoomGraph'

type PanXInputs = {
  lock: () => void
  panStart: () => boolean
  /** Also during a pinch and a zoom. */
  panActive: () => boolean
  /** Holds until the next touch. */
  panEnd: () => boolean
  panCancelled: () => boolean
  scrollState: Value
  /** 0 for a jump. */
  scrollAnimated: Value
  /** Another number is another command. */
  scrollCount: Value
  value: Value
  drag: Value
  velocityX: Value
  enableAnimation: () => boolean
  left: Value
  right: Value
  isFitted: () => boolean
  width: Value
  snapSize: number
  /** What zooming has taken of the margin beside the pages. */
  whiteMargin: () => number
  index: Value
  scale: Value
  minScale: Value
  pagesVisible: number
  nPages: number
  onStart: () => void
  onEnd: (panX: number, index: number) => void
  /** Gets the slot that the strip is on its way to. */
  onScrollStart: (index: number) => void
  onScrollEnd: (panX: number, index: number) => void
  /** Written: 1 in each evaluation in which the strip is on its way to another page. */
  pageTurning: Value
  valueY: Value
  top: Value
  zoomActive: () => boolean
  zoomToDragX: Value
  isRtl: boolean
  keyPanState: Value
  keyPanValue: Value
}

/** Where index and place disagree by more spreads than this, the strip goes to the neighbour on its own side. */
const LONGEST_SWIPE = 1.25

export function panXMgr(graph: ZoomGraph, inputs: PanXInputs): () => number {
  const { value, index, drag, velocityX, left, right, width, scale, valueY, top } = inputs
  const { pagesVisible, nPages, isRtl, isFitted, panActive, panEnd, panCancelled, whiteMargin } = inputs
  const constants = ZoomDevice.constants
  const areTwoPagesVisible = pagesVisible === 2
  const swipeVelocity = areTwoPagesVisible
    ? constants.VIEW_PAGER_VELOCITY_2PAGES
    : constants.VIEW_PAGER_VELOCITY_1PAGE
  const glideFactor = areTwoPagesVisible
    ? constants.MAGNETIC_PAN_X_FACTOR_2PAGES
    : constants.MAGNETIC_PAN_X_FACTOR_1PAGE

  const clockSwipe = graph.clock()
  const clockMagnetic = graph.clock()
  const clockAlign = graph.clock()
  const keyPanClock = graph.clock()
  const zoomClock = graph.clock()
  /** The last speed of the fingers, until what follows from it is done. */
  let maxVelocityX = 0
  let panBeforeKey = 0
  let lastScroll = inputs.scrollCount.value
  /**
   * The slot with which the view began when it was last at its smallest scale: at both ends of an edition a page can be
   * seen with either of its neighbours.
   */
  let lastView = Number.NaN
  const diffOfDrag = dragDiff()
  const diffOfZoom = dragDiff()
  const diffOfScale = scaleDiff()
  const hasStarted = graph.onceWhen(inputs.panStart)

  const limited = (x: number) => panRest(left.value, right.value, x)
  // Fitted pages that give way below their smallest scale keep their places.
  const scaleOfPlaces = () => Math.max(inputs.minScale.value, scale.value)
  const indexAt = (x: number) => getIndex(x, width.value, scaleOfPlaces(), left.value)
  const rest = graph.once(() => limited(value.value))
  const isLeftSwipe = () => maxVelocityX > 0
  const isScrolling = graph.once(() => inputs.scrollState.value === GestureState.ACTIVE)

  const pageScaledWidth = () => width.value * scaleOfPlaces()
  const pagesScaledWidth = () => pageScaledWidth() * pagesVisible
  const visibleAreaWidth = () => width.value * pagesVisible + 2 * whiteMargin()
  const scaledSnapSize = () => Math.max(0, inputs.snapSize * scale.value - constants.SNAP_PADDING)

  /** The places at which the left edge of the view is the left or the right edge of what is printed there. */
  const paperPageBorders = () => {
    const [page, pages] = [pageScaledWidth(), pagesScaledWidth()]
    const leftOf = (slot: number) => left.value - page * slot - whiteMargin()
    const visibleLeft = leftOf(fixStartupIndex(index.value, nPages, pagesVisible, isRtl))
    const visible = { left: visibleLeft, right: visibleLeft - pages }
    if (!areTwoPagesVisible) return visible
    if (index.value === 0) return { left: leftOf(0), right: leftOf(0) - (isFitted() ? page : pages) }
    if (index.value === nPages - 1) return { left: leftOf(index.value), right: visible.right }
    if (index.value === nPages - 2) {
      const start = leftOf(isFitted() ? index.value - 1 : index.value)
      return { left: start, right: start - pages }
    }
    return visible
  }

  const swipeDestination = () => {
    const isForward = !isLeftSwipe()
    const step = slotsToStep({ index: index.value, nPages, pagesVisible, isRtl, isForward })
    const newIndex = isScrolling() ? index.value : index.value + (isForward ? step : -step)
    const distance = pageScaledWidth() * newIndex + whiteMargin()
    const start = -left.value + value.value - (isScrolling() ? 0 : drag.value)
    if (isScrolling() || Math.abs(Math.abs(start) - distance) <= LONGEST_SWIPE * pagesScaledWidth()) {
      return limited(left.value - distance)
    }
    const neighbour = value.value > left.value - distance ? newIndex - 1 : newIndex + 1
    return limited(left.value - (pageScaledWidth() * neighbour + whiteMargin()))
  }

  /** A glide doesn't carry the edge of a page into the view, and ends with the neighbouring page exactly in it. */
  const magneticDestination = () => {
    const length = width.value * pagesVisible * glideFactor
    const borders = paperPageBorders()
    const area = visibleAreaWidth()
    const isNear = (x: number, border: number) => Math.abs(x - border) < scaledSnapSize()
    if (isLeftSwipe()) {
      const end = rest() + length
      if (end > borders.left && rest() < borders.left) return limited(borders.left)
      return limited(isNear(end, borders.left + area) ? borders.left + area : end)
    }
    const end = rest() - length
    const rightEdge = borders.right + area
    if (end < rightEdge && rest() > rightEdge) return limited(rightEdge)
    return limited(isNear(end, borders.right) ? borders.right : end)
  }

  /** Where the strip snaps to, when it has come close to an edge in the direction of its movement. */
  const snapDestination = graph.once(() => {
    const borders = paperPageBorders()
    const rightEdge = borders.right + visibleAreaWidth()
    const isNearLeft = Math.abs(borders.left - rest()) < scaledSnapSize()
    const isNearRight = Math.abs(rightEdge - rest()) < scaledSnapSize()
    const isSnapping = maxVelocityX !== 0 && (isLeftSwipe() ? isNearLeft : isNearRight)
    return isSnapping ? (isNearLeft ? borders.left : rightEdge) : undefined
  })

  const swipe = runTiming(clockSwipe, rest, swipeDestination, {
    duration: constants.VIEW_PAGER_SWIPE_DURATION,
  })
  const glide = runTiming(clockMagnetic, rest, magneticDestination)
  const snap = runTiming(clockAlign, rest, () => snapDestination() ?? rest(), {
    duration: constants.SNAP_VELOCITY,
  })
  const keyPan = runTiming(
    keyPanClock,
    () => 0,
    () => inputs.keyPanValue.value,
    { duration: constants.ZOOM_TO_DURATION },
  )
  const zoomDrag = runTiming(
    zoomClock,
    () => 0,
    () => inputs.zoomToDragX.value,
    { duration: constants.ZOOM_TO_DURATION },
  )

  const stopGliding = () => {
    clockMagnetic.stop()
    clockAlign.stop()
  }

  const panByKey = () => {
    if (!keyPanClock.isRunning) panBeforeKey = value.value
    value.value = limited(panBeforeKey + keyPan())
    index.value = indexAt(value.value)
    if (!keyPanClock.isRunning) {
      inputs.keyPanState.value = GestureState.UNDETERMINED
      inputs.keyPanValue.value = 0
      inputs.onEnd(value.value, index.value)
    }
    return value.value
  }

  const zoom = (isScalingDown: boolean) => {
    let pan = value.value + diffOfZoom(zoomDrag(), inputs.zoomActive())
    if (isScalingDown) {
      // Zooming out ends on the pages that are in view.
      const isSameView = index.value >= lastView && index.value < lastView + pagesVisible
      const slot = isSameView ? lastView : fixStartupIndex(index.value, nPages, pagesVisible, isRtl)
      const start = left.value - pageScaledWidth() * slot - whiteMargin()
      pan = panRest(start, start - pagesScaledWidth() + width.value * pagesVisible, pan)
    }
    index.value = indexAt(pan)
    if (!zoomClock.isRunning) inputs.onEnd(pan, index.value)
    return pan
  }

  /** A page that comes into view shows from its top. */
  const alignTop = () => {
    const isTurning = inputs.enableAnimation() || inputs.scrollAnimated.value === 1
    if (valueY.value !== top.value && isTurning && clockSwipe.isRunning) valueY.value = 0
  }

  const turnPage = () => {
    if (!clockSwipe.isRunning) inputs.onScrollStart(indexAt(swipeDestination()))
    alignTop()
    return swipe()
  }

  const scroll = () => {
    stopGliding()
    maxVelocityX = 0
    // From wherever the strip is by now.
    if (inputs.scrollCount.value !== lastScroll) clockSwipe.stop()
    lastScroll = inputs.scrollCount.value
    let next: number
    if (inputs.scrollAnimated.value === 1) next = turnPage()
    else {
      clockSwipe.stop()
      next = swipeDestination()
      inputs.onScrollStart(indexAt(next))
      valueY.value = top.value
    }
    if (clockSwipe.isRunning) return next
    index.value = indexAt(next)
    inputs.scrollState.value = GestureState.END
    inputs.onScrollEnd(next, index.value)
    return next
  }

  const swipeOn = () => {
    const next = turnPage()
    if (clockSwipe.isRunning) return next
    maxVelocityX = 0
    // Fingers that are down again go on from where they are.
    if (!panActive()) drag.value = 0
    index.value = indexAt(next)
    inputs.onScrollEnd(next, index.value)
    return next
  }

  const endPan = () => {
    const isFast = Math.abs(maxVelocityX) > constants.MAGNETIC_PAN_VELOCITY_X
    if (clockMagnetic.isRunning || (inputs.enableAnimation() && isFast && isFitted())) {
      const next = glide()
      if (clockMagnetic.isRunning) return next
      maxVelocityX = 0
      index.value = indexAt(next)
      inputs.onEnd(next, index.value)
      return next
    }
    index.value = indexAt(rest())
    if (clockAlign.isRunning || snapDestination() !== undefined) {
      const next = snap()
      if (clockAlign.isRunning) return next
      // Or it would snap to the same edge for ever.
      maxVelocityX = 0
      inputs.onEnd(next, index.value)
      return next
    }
    maxVelocityX = 0
    inputs.onEnd(rest(), index.value)
    return rest()
  }

  return () => {
    inputs.lock()
    const starts = hasStarted()
    const scaleFactor = diffOfScale(scale.value)
    const diffX = diffOfDrag(drag.value, panActive())
    const isFast = Math.abs(maxVelocityX) > swipeVelocity
    if (scale.value === inputs.minScale.value && scaleFactor === 1) {
      const isWhole = Math.abs(left.value - pageScaledWidth() * index.value - value.value) < 1
      lastView = isWhole ? index.value : Number.NaN
    }

    if (inputs.keyPanState.value === GestureState.ACTIVE || keyPanClock.isRunning) return panByKey()
    if (inputs.zoomActive() || zoomClock.isRunning) return zoom(scaleFactor < 1)
    const isSwiping = clockSwipe.isRunning || (isFast && panEnd() && inputs.enableAnimation() && !isFitted())
    inputs.pageTurning.value = isScrolling() || isSwiping ? 1 : 0
    if (isScrolling()) return scroll()
    if (isSwiping) return swipeOn()
    if (panActive()) {
      stopGliding()
      // No page turns after a pinch.
      if (scaleFactor !== 1) maxVelocityX = 0
      else if (velocityX.value !== 0) maxVelocityX = velocityX.value
      velocityX.value = 0
      return limited(value.value + diffX)
    }
    if (panEnd() && !panCancelled()) return endPan()

    if (starts) inputs.onStart()
    index.value = indexAt(rest())
    if (panCancelled()) {
      stopGliding()
      inputs.onEnd(rest(), index.value)
      maxVelocityX = 0
    }
    return rest()
  }
}
