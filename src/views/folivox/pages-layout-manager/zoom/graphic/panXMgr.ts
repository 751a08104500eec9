/** Moves a single picture from side to side, and tells by how much a drag would have taken it too far. */
import { ZoomDevice } from '../ZoomDevice'
import type { Value, ZoomGraph } from '../ZoomGraph'
import { type PanInputs, panParts } from './panParts'

type PanXInputs = PanInputs & {
  right: () => number
  left: () => number
  viewWidth: number
  zoomToDragX: Value
  callbackStart: (panX: number, left: number, right: number) => void
  /** Positive beyond the right limit, negative beyond the left one. */
  callbackOutOfBound: (heldBack: number) => void
}

export function panXMgr(graph: ZoomGraph, inputs: PanXInputs): () => number {
  const { value, left, right, viewWidth } = inputs
  const { MAGNETIC_PAN_X_FACTOR_1PAGE } = ZoomDevice.constants
  const pan = panParts(graph, inputs, {
    lowest: right,
    highest: left,
    zoomToDrag: inputs.zoomToDragX,
    flingVelocity: ZoomDevice.constants.MAGNETIC_PAN_VELOCITY_X,
    length: () => viewWidth * MAGNETIC_PAN_X_FACTOR_1PAGE,
  })
  return () => {
    if (pan.isZooming()) return pan.zoom()
    const next = value.value + inputs.gestureDiv()
    if (next > left() || next < right()) {
      pan.stop()
      inputs.callbackOutOfBound(pan.rest() - next)
      return pan.limited(next)
    }
    if (inputs.gestureActive()) {
      pan.follow()
      return next
    }
    if (inputs.gestureEnd()) return pan.release()
    // A touch ends what still glides.
    pan.stop()
    inputs.callbackStart(pan.rest(), left(), right())
    pan.forget()
    return pan.rest()
  }
}
