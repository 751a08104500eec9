/** Where on which page the reader has tapped. Nothing is known of a tap that came before the pager was ready. */
export type ZoomClickEvent = {
  /** From the left edge of the page and from the top of the strip, in layout units as drawn. */
  x?: number
  y?: number
  /** The corner of the view on the strip. */
  offsetX?: number
  offsetY?: number
  scale?: number
  /** Of a slot at scale 1. */
  contentWidth?: number
  contentHeight?: number
  /** The slot. */
  index?: number
  /** One page is wider than the view. */
  greaterThanFit?: boolean
}

export type ScaledCoordinates = { x: number; y: number; width: number; height: number; index?: number }

/** The point, and the size of the slot that it lies in. */
export function getScaledCoordinates(event: ZoomClickEvent): ScaledCoordinates {
  const { x = 0, y = 0, contentWidth = 0, contentHeight = 0, scale = 1, index } = event
  return { x, y, width: contentWidth * scale, height: contentHeight * scale, index }
}
