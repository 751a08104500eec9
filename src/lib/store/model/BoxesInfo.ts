/**
 * The measures of a page that its articles' boxes lie on: the paper's in points, the medium picture's and its offsets in
 * pixels. They come as a list of texts, whose places have fixed meanings. A missing one is not a number.
 */
import { JSUtils } from '../../utils/JSUtils'

const POINTS_PER_INCH = 72

export class BoxesInfo {
  constructor(readonly infos: readonly string[]) {}

  getPDFPageWidth(): number {
    return this.#integer(0)
  }
  getPDFPageHeight(): number {
    return this.#integer(1)
  }
  getPageWidthMedium(): number {
    return this.#integer(2)
  }
  getPageHeightMedium(): number {
    return this.#integer(3)
  }
  /** Of the high resolution. */
  getDpi(): number {
    return this.#integer(4)
  }
  getCustomXOffset(): number {
    return this.#integer(5)
  }
  getCustomYOffset(): number {
    return this.#integer(6)
  }
  getXOffset(): number {
    return this.#integer(7)
  }
  getYOffset(): number {
    return this.#integer(8)
  }
  getXOffsetC(): number {
    return this.#integer(11)
  }
  getYOffsetC(): number {
    return this.#integer(12)
  }
  getWidthOffsetC(): number {
    return this.#integer(13)
  }
  getHeightOffsetC(): number {
    return this.#integer(14)
  }

  // What was cut off the page at each side

  getBboxLeft(): number {
    return this.#integer(15)
  }
  getBboxTop(): number {
    return this.#integer(16)
  }
  getBboxRight(): number {
    return this.#integer(17)
  }
  getBboxBottom(): number {
    return this.#integer(18)
  }

  /** 0 when it is that of the PDF. */
  getOriginalPDFPageWidth(): number {
    return Number.parseFloat(this.infos[19] || '0')
  }
  getOriginalPDFPageHeight(): number {
    return Number.parseFloat(this.infos[20] || '0')
  }

  getPageWidth(): number {
    return this.getOriginalPDFPageWidth() || this.getPDFPageWidth()
  }
  getPageHeight(): number {
    return this.getOriginalPDFPageHeight() || this.getPDFPageHeight()
  }

  getTotalOffsetX(): number {
    return this.getXOffset() + this.getXOffsetC() + this.getCustomXOffset()
  }
  getTotalOffsetY(): number {
    return this.getYOffset() + this.getYOffsetC() + this.getCustomYOffset()
  }

  /** Pixels of the high resolution to a point. */
  getPercentile(): number {
    return JSUtils.truncateFloat(this.getDpi() / POINTS_PER_INCH)
  }

  /** Pixels of the high resolution to one of the medium picture. */
  getZoomX(): number {
    return this.#highResWidth() / this.getPageWidthMedium()
  }
  getZoomY(): number {
    return this.#highResHeight() / this.getPageHeightMedium()
  }

  getMedDpi(): number {
    return (this.getPageWidth() / this.getPageWidthMedium()) * this.getDpi()
  }

  getOriginalPageMediumWidth(): number {
    return this.getPageWidthMedium() + this.getBboxLeft() + this.getBboxRight()
  }
  getOriginalPageMediumHeight(): number {
    return this.getPageHeightMedium() + this.getBboxTop() + this.getBboxBottom()
  }

  /** The same as the zoom, for the medium picture with what was cut off. */
  getScaleX(): number {
    return this.#highResWidth() / this.getOriginalPageMediumWidth()
  }
  getScaleY(): number {
    return this.#highResHeight() / this.getOriginalPageMediumHeight()
  }

  /** As articles are stored. */
  toString(): string {
    return this.infos.join()
  }

  #highResWidth(): number {
    return Math.ceil(this.getPageWidth() * this.getPercentile())
  }
  #highResHeight(): number {
    return Math.ceil(this.getPageHeight() * this.getPercentile())
  }

  #integer(place: number): number {
    return Number.parseInt(this.infos[place] ?? '', 10)
  }
}
