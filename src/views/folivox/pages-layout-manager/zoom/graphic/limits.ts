/** How far a single picture can be moved. Each limit is told with every evaluation. */
import type { Size } from '../../pageTypes'
import type { Value } from '../ZoomGraph'

type Told = (limit: number) => void

const told = (find: () => number, callback: Told) => () => {
  const limit = find()
  callback(limit)
  return limit
}

/**
 * Below minZoom the limit is 0, whatever the displacement.
 */
export const topLimit = (scale: Value, focalDisplacementY: Value, minZoom: number, callback: Told) =>
  told(() => (scale.value < minZoom ? 0 : -focalDisplacementY.value), callback)

export const leftLimit: typeof topLimit = (scale, focalDisplacementX, minZoom, callback) =>
  topLimit(scale, focalDisplacementX, minZoom, callback)

/**
 * The limit lies below panUpY() by what doesn't fit: a height of 300 at scale 2 in a view of 400
 * gives panUpY() - 200. Content that fits gives panUpY() itself, and a height of 0 gives 0.
 */
export const bottomLimit = (
  viewSize: Size,
  contentSize: Size,
  panUpY: () => number,
  scale: Value,
  _minZoom: number,
  callback: Told,
) =>
  told(
    () =>
      contentSize.height > 0 ? panUpY() - Math.max(0, contentSize.height * scale.value - viewSize.height) : 0,
    callback,
  )

/**
 * Works like bottomLimit, but a width of 0 gives panLeftX(), not 0.
 */
export const rightLimit = (
  viewSize: Size,
  contentSize: Size,
  panLeftX: () => number,
  scale: Value,
  _minZoom: number,
  callback: Told,
) => told(() => panLeftX() - Math.max(0, contentSize.width * scale.value - viewSize.width), callback)
