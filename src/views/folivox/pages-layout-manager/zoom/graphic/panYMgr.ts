/** Moves a single picture up and down. Pulled down beyond its top, it shows a spinner and asks for a newer one. */
import { runTiming } from '../../../../../lib/store/geometry/timing'
import { panRest } from '../pans'
import { ZoomDevice } from '../ZoomDevice'
import type { Value, ZoomGraph } from '../ZoomGraph'
import { type PanInputs, panParts } from './panParts'

type PanYInputs = PanInputs & {
  /** Since the drag began. */
  drag: Value
  bottom: () => number
  top: () => number
  viewHeight: number
  zoomToDragY: Value
  callbackStart: (panY: number) => void
  spinnerEnabled: () => boolean
  spinnerHeight: Value
  /** 1: it can be pulled down beyond its top. */
  refreshEnabled: Value
  callbackRefresh: () => void
  /** `hidden` is 1 when the spinner has just gone, 0 when it has just come. */
  callbackSpinner: (hidden: number) => void
}

export function panYMgr(graph: ZoomGraph, inputs: PanYInputs): () => number {
  const { value, drag, top, bottom, spinnerHeight, gestureActive } = inputs
  const { MAGNETIC_PAN_Y_FACTOR_PORTRAIT, ENABLE_REFRESH, REFRESH_DURATION } = ZoomDevice.constants
  const refreshClock = graph.clock()
  let wasSpinnerShown = false
  const pan = panParts(graph, inputs, {
    lowest: bottom,
    highest: top,
    zoomToDrag: inputs.zoomToDragY,
    flingVelocity: ZoomDevice.constants.MAGNETIC_PAN_VELOCITY_Y,
    length: () => inputs.viewHeight * MAGNETIC_PAN_Y_FACTOR_PORTRAIT,
  })
  const retreat = runTiming(
    refreshClock,
    () => spinnerHeight.value,
    () => 0,
    { duration: REFRESH_DURATION },
  )
  const isSpinnerShown = () => spinnerHeight.value > 0

  const pullDown = (isBeyondTop: boolean) => {
    if (isBeyondTop && spinnerHeight.value >= ENABLE_REFRESH) inputs.callbackRefresh()
    if (refreshClock.isRunning || (!gestureActive() && isSpinnerShown())) spinnerHeight.value = retreat()
    else if ((gestureActive() && isBeyondTop && inputs.spinnerEnabled()) || isSpinnerShown())
      spinnerHeight.value = panRest(ENABLE_REFRESH, 0, drag.value)
    pan.stop()
    pan.forget()
    return top()
  }

  return () => {
    if (pan.isZooming()) return pan.zoom()
    if (isSpinnerShown() !== wasSpinnerShown) {
      wasSpinnerShown = isSpinnerShown()
      inputs.callbackSpinner(wasSpinnerShown ? 0 : 1)
    }
    const next = value.value + inputs.gestureDiv()
    if (inputs.refreshEnabled.value === 1 && (next > top() || isSpinnerShown())) return pullDown(next > top())
    if (gestureActive()) {
      pan.follow()
      return pan.limited(next)
    }
    if (inputs.gestureEnd()) return pan.release()
    // A touch ends what still glides.
    pan.stop()
    inputs.callbackStart(pan.rest())
    pan.forget()
    return pan.rest()
  }
}
