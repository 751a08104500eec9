/** The rectangle of an article's headline. */
import { Rectangle } from './Rectangle'

export class TitleBox extends Rectangle {
  constructor(left: string | number, top: string | number, width: string | number, height: string | number) {
    super(toInteger(left), toInteger(top), toInteger(width), toInteger(height))
  }

  /** As articles are stored. */
  override toString(): string {
    // Left comes before top, and the fractions are already gone.
    return ['title', this.left, this.top, this.width, this.height].join()
  }
}

/**
 * Cuts fractions off instead of rounding, so "12.7" gives 12. Text without a leading number gives
 * NaN, which isEmpty doesn't count as zero.
 */
function toInteger(value: string | number): number {
  return Number.parseInt(String(value), 10)
}
