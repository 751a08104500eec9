/** Where on which page the reader has tapped. Nothing is known of a tap that came before the pager was ready. */
export class ZoomClickEvent {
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

  getX(): number | undefined {
    return this.x
  }
  setX(x: number): void {
    this.x = x
  }
  getY(): number | undefined {
    return this.y
  }
  setY(y: number): void {
    this.y = y
  }
  getOffsetX(): number | undefined {
    return this.offsetX
  }
  setOffsetX(offsetX: number): void {
    this.offsetX = offsetX
  }
  getOffsetY(): number | undefined {
    return this.offsetY
  }
  setOffsetY(offsetY: number): void {
    this.offsetY = offsetY
  }
  getScale(): number | undefined {
    return this.scale
  }
  setScale(scale: number): void {
    this.scale = scale
  }
  getContentWidth(): number | undefined {
    return this.contentWidth
  }
  setContentWidth(contentWidth: number): void {
    this.contentWidth = contentWidth
  }
  getContentHeight(): number | undefined {
    return this.contentHeight
  }
  setContentHeight(contentHeight: number): void {
    this.contentHeight = contentHeight
  }
  getIndex(): number | undefined {
    return this.index
  }
  setIndex(index: number): void {
    this.index = index
  }
  isGreaterThanFit(): boolean | undefined {
    return this.greaterThanFit
  }
  setGreaterThanFit(greaterThanFit: boolean): void {
    this.greaterThanFit = greaterThanFit
  }

  /** The point, and the size of the slot that it lies in. */
  getScaledCoordinates(): ScaledCoordinates {
    const { x = 0, y = 0, contentWidth = 0, contentHeight = 0, scale = 1, index } = this
    return { x, y, width: contentWidth * scale, height: contentHeight * scale, index }
  }

  toString(): string {
    const { x, y, offsetX, offsetY, contentWidth: width, contentHeight: height, scale, index } = this
    const fields = Object.entries({ x, y, offsetX, offsetY, width, height, scale, index })
    return `ZOOM_VIEW_CLICK -> { ${fields.map(([name, value]) => `${name}: ${value}`).join(', ')} }`
  }
}

export type ScaledCoordinates = { x: number; y: number; width: number; height: number; index?: number }
