/** A part of a page, in pixels of the page's medium picture. */
export class Rectangle {
  constructor(
    readonly left: number,
    readonly top: number,
    readonly width: number,
    readonly height: number,
  ) {}

  getTop(): number {
    return this.top
  }
  getLeft(): number {
    return this.left
  }
  getWidth(): number {
    return this.width
  }
  getHeight(): number {
    return this.height
  }

  isEmpty(): boolean {
    return this.width === 0 && this.height === 0
  }

  /** Points on the edge lie outside. */
  contains(x: number, y: number): boolean {
    const { left, top, width, height } = this
    return left < x && x < left + width && top < y && y < top + height
  }
}
