/** How scale, places and gestures hang together: the numbers of the strip, and what is computed of them in a frame. */
import { GestureState } from '../../../../host/touch/gestures'
import { panLockMgr } from './panLockMgr'
import { panXMgr } from './panXMgr'
import { panYMgr } from './panYMgr'
import { pinchMgr } from './pinchMgr'
import { ZoomDevice } from './ZoomDevice'
import type { Value, ZoomGraph } from './ZoomGraph'
import type { ZoomStatus } from './ZoomViewPagerMgr'

export type ZoomValues = ReturnType<typeof createValues>

/** Beginnings and ends, as they leave the graph. */
export type ZoomReports = {
  onPinchStart: () => void
  onPinchEnd: (scale: number, displacementX: number, displacementY: number, zoom: number) => void
  onLimitChange: (left: number, top: number, right: number, bottom: number) => void
  onFit: () => void
  onUnFit: () => void
  onToggleFit: () => void
  onPanStart: () => void
  onPanEndX: (panX: number, index: number) => void
  onPanEndY: (panY: number) => void
  onPanBottomReached: () => void
  onScrollStart: (index: number) => void
  onScrollEnd: (panX: number, index: number) => void
}

/** No event has come yet. */
const NO_STATE = -1

export function createValues(graph: ZoomGraph, status: ZoomStatus) {
  const value = (initial = 0) => graph.value(initial)
  return {
    starting: value(1),
    scale: value(status._scale),
    minScale: value(status._minScale),
    maxScale: value(status._maxScale),
    fit: value(),
    panX: value(status._panX),
    panY: value(status._panY),
    displacementX: value(),
    displacementY: value(),
    leftLimit: value(),
    topLimit: value(),
    rightLimit: value(),
    bottomLimit: value(),
    horizontalMargin: value(status._horizontalMargin),
    width: value(status._width),
    height: value(status._height),
    viewWidth: value(status._viewWidth),
    viewHeight: value(status._viewHeight),
    /** The slot at the left edge, or the one that the app wants there. */
    currentPage: value(status._index),

    pinchState: value(NO_STATE),
    pinchOldState: value(NO_STATE),
    pinchScale: value(1),
    focalX: value(),
    focalY: value(),
    /** What zooming had taken of the margin beside the pages when the focal point was measured. */
    focalMargin: value(),
    numPointers: value(),
    panState: value(NO_STATE),
    panOldState: value(NO_STATE),
    dragX: value(),
    dragY: value(),
    velocityX: value(),
    velocityY: value(),

    scrollToAnimated: value(),
    /** 1 while the strip goes to another page by itself. */
    pageTurning: value(),
    scrollState: value(GestureState.UNDETERMINED),
    /** How often the app has sent the strip to a page. */
    scrollCount: value(),
    zoomToState: value(GestureState.UNDETERMINED),
    zoomToValue: value(1),
    zoomToDragX: value(),
    zoomToDragY: value(),
    keyPanXState: value(NO_STATE),
    keyPanXValue: value(),
    keyPanYState: value(NO_STATE),
    keyPanYValue: value(),
  }
}

/** Gives the computation of a frame. */
export function connectValues(
  graph: ZoomGraph,
  values: ZoomValues,
  status: ZoomStatus,
  lockDegrees: readonly [number, number],
  reports: ZoomReports,
): () => void {
  const report =
    <Details extends unknown[]>(call: (...details: Details) => void) =>
    (...details: Details) =>
      graph.report(() => call(...details))
  const { UNDETERMINED, BEGAN, ACTIVE, END, CANCELLED, FAILED } = GestureState
  const is = (value: Value, ...states: number[]) => states.includes(value.value)

  const initialMargin = status._horizontalMargin
  const { _nPages: nPages, _pagesVisible: pagesVisible } = status
  const { pinchState, pinchOldState, panState, panOldState, scale, panX, panY, dragX, dragY } = values
  const { displacementX, displacementY, focalX, focalY } = values
  const pinchActive = graph.once(() => is(pinchState, ACTIVE))
  const zoomActive = graph.once(() => is(values.zoomToState, ACTIVE))
  const isFitted = graph.once(() => values.fit.value === 1)
  const whiteMargin = () => initialMargin - values.horizontalMargin.value

  /** The fingers' middle, counted from where the pages begin when they are not zoomed. */
  const focus = graph.once(() => ({
    x: focalX.value - values.focalMargin.value,
    y: focalY.value,
  }))
  let lastFocus = focus()
  /** What lay between the fingers before they moved on: the drag then takes it along, and it stays between them. */
  const scaledAbout = () => (pinchActive() ? lastFocus : focus())

  const pinch = pinchMgr(graph, {
    ...values,
    pinchStart: graph.once(() => is(pinchOldState, UNDETERMINED) && is(pinchState, BEGAN)),
    pinchActive,
    pinchEnd: graph.once(() => is(pinchOldState, ACTIVE)),
    value: scale,
    relativeFocalX: graph.once(() => scaledAbout().x - (panX.value + displacementX.value)),
    relativeFocalY: graph.once(() => scaledAbout().y - (panY.value + displacementY.value)),
    nPages,
    pagesVisible,
    isFitMode: status._fitHorizontally,
    scrollNotAnimated: graph.once(
      () => values.scrollToAnimated.value === 0 && is(values.scrollState, ACTIVE),
    ),
    onStart: report(reports.onPinchStart),
    onEnd: report(reports.onPinchEnd),
    onFit: report(reports.onFit),
    onUnFit: report(reports.onUnFit),
    toggleFit: report(reports.onToggleFit),
    onUpdateLimit: report(reports.onLimitChange),
  })

  const panActive = graph.once(() => pinchActive() || zoomActive() || is(panState, ACTIVE))
  const panEnd = graph.once(() => is(panOldState, ACTIVE))
  /** From the horizontal, in degrees. Without a movement there is none, and nothing is true of it. */
  const angle = graph.once(() => (Math.abs(Math.atan(dragY.value / dragX.value)) * 180) / Math.PI)
  const { PAN_ANIMATION_DEGREES_THRESHOLD } = ZoomDevice.constants
  const pan = {
    ...values,
    lock: graph.once(panLockMgr({ ...values, panActive, panEnd, isFitted, degrees: lockDegrees })),
    panStart: graph.once(() => is(panOldState, UNDETERMINED) && is(panState, BEGAN)),
    panActive,
    panEnd,
    panCancelled: graph.once(() => is(panOldState, BEGAN) && is(panState, CANCELLED, END, FAILED)),
    zoomActive,
    pageTurning: values.pageTurning,
    top: values.topLimit,
    onStart: report(reports.onPanStart),
  }
  const x = panXMgr(graph, {
    ...pan,
    value: panX,
    drag: dragX,
    enableAnimation: graph.once(() => angle() < 90 - PAN_ANIMATION_DEGREES_THRESHOLD),
    scrollAnimated: values.scrollToAnimated,
    scrollCount: values.scrollCount,
    left: values.leftLimit,
    right: values.rightLimit,
    isFitted,
    snapSize: status._snapSize,
    whiteMargin,
    index: values.currentPage,
    pagesVisible,
    nPages,
    isRtl: status._isRtl,
    valueY: panY,
    keyPanState: values.keyPanXState,
    keyPanValue: values.keyPanXValue,
    onEnd: report(reports.onPanEndX),
    onScrollStart: report(reports.onScrollStart),
    onScrollEnd: report(reports.onScrollEnd),
  })
  const y = panYMgr(graph, {
    ...pan,
    value: panY,
    drag: dragY,
    enableAnimation: graph.once(() => angle() > PAN_ANIMATION_DEGREES_THRESHOLD),
    bottom: values.bottomLimit,
    isLandscape: status._viewIsLandscape,
    parentHeight: values.viewHeight,
    keyPanState: values.keyPanYState,
    keyPanValue: values.keyPanYValue,
    onEnd: report(reports.onPanEndY),
    onBottomReached: report(reports.onPanBottomReached),
  })

  return () => {
    const currentFocus = focus()
    scale.value = pinch()
    lastFocus = currentFocus
    panX.value = x()
    panY.value = y()
  }
}
