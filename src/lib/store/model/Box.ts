/** One of the rectangles that an article takes up on its page. */
import { Rectangle } from './Rectangle'

export class Box extends Rectangle {
  constructor(
    /** Counts within the article; the box's picture in high resolution is named after it. */
    readonly id: number,
    top: number,
    left: number,
    width: number,
    height: number,
  ) {
    super(left, top, width, height)
  }

  getId(): number {
    return this.id
  }

  /** As articles are stored. */
  override toString(): string {
    return [this.id, this.left, this.top, this.width, this.height].join()
  }
}
