/**
 * Where an article's boxes lie on a page that is shown. Boxes are measured in pixels of the medium picture, and cut out
 * by the server in the high resolution: the rounding here is the server's, so that the pieces meet.
 */
import type { Size } from '../../../host/screen/Screen'
import type { Box } from '../model/Box'
import type { BoxesInfo } from '../model/BoxesInfo'
import type { EPaperArticle } from '../model/EPaperArticle'

/** A rectangle on a page; `start` counts from the left side. */
export type BoxStyle = { top: number; start: number; width: number; height: number }

/** What the server needs to cut an article out of its page as one picture. */
export type ChildArtPrintImageInfo = {
  boxesString: string
  /** The picture's size. */
  maxX: number
  maxY: number
  medDpi: number
}

const { ceil, floor, max, min, trunc } = Math

/** Layout units to a pixel of the high resolution, when the page fills the size in one direction. */
export function getHrScale(info: BoxesInfo, size: Size, fitWidth: boolean): number {
  const percentile = info.getPercentile()
  const [scaleX, scaleY] = [info.getScaleX(), info.getScaleY()]
  const width =
    floor(info.getPageWidth() * percentile) - floor((info.getBboxLeft() + info.getBboxRight()) * scaleX)
  const height =
    floor(info.getPageHeight() * percentile) - floor((info.getBboxTop() + info.getBboxBottom()) * scaleY)
  return fitWidth ? size.width / width : size.height / height
}

/** The place of a box's picture; without a size in pixels of the high resolution. */
export function getHrStyle(box: Box, info: BoxesInfo, size?: Size, fitWidth = false): BoxStyle {
  const horizontal = getSpan({
    start: box.getLeft(),
    length: box.getWidth(),
    scale: info.getScaleX(),
    cutBefore: info.getBboxLeft(),
    cutAfter: info.getBboxRight(),
    offset: info.getTotalOffsetX(),
    lengthOffset: info.getWidthOffsetC(),
    lengthOffsetAtEdge: info.getXOffsetC(),
    pageLength: info.getPageWidthMedium(),
  })
  const vertical = getSpan({
    start: box.getTop(),
    length: box.getHeight(),
    scale: info.getScaleY(),
    cutBefore: info.getBboxTop(),
    cutAfter: info.getBboxBottom(),
    offset: info.getTotalOffsetY(),
    lengthOffset: info.getHeightOffsetC(),
    lengthOffsetAtEdge: info.getYOffsetC(),
    pageLength: info.getPageHeightMedium(),
  })
  const scale = size ? getHrScale(info, size, fitWidth) : 1
  return {
    top: vertical.start * scale,
    start: horizontal.start * scale,
    width: horizontal.length * scale,
    height: vertical.length * scale,
  }
}

/** The place of a box that is marked on the page. */
export function getHighlightStyle(box: Box, info: BoxesInfo, size: Size, fitWidth: boolean): BoxStyle {
  const percentile = info.getPercentile()
  const [scaleX, scaleY] = [info.getScaleX(), info.getScaleY()]
  const width = info.getPageWidth() * percentile - (info.getBboxLeft() + info.getBboxRight()) * scaleX
  const height = info.getPageHeight() * percentile - (info.getBboxTop() + info.getBboxBottom()) * scaleY
  const scale = fitWidth ? size.width / width : size.height / height
  return {
    top: (box.getTop() - info.getTotalOffsetY()) * scaleY * scale,
    start: (box.getLeft() - info.getTotalOffsetX()) * scaleX * scale,
    width: box.getWidth() * scaleX * scale,
    height: box.getHeight() * scaleY * scale,
  }
}

/** At the right and the lower edge the picture of a box has its own size. */
export function isBorderBoxToFix(box: Box, info: BoxesInfo): boolean {
  return (
    box.getLeft() + box.getWidth() - info.getXOffset() === info.getPageWidthMedium() ||
    box.getTop() + box.getHeight() - info.getYOffset() === info.getPageHeightMedium()
  )
}

export function getChildArtPrintImageInfo(childArticle: EPaperArticle): ChildArtPrintImageInfo {
  const boxes = childArticle.getBoxes()
  const info = childArticle.getBoxesInfo()
  const entries = boxes.map(box => {
    const place = [box.getLeft(), box.getTop(), box.getWidth(), box.getHeight()]
    // The server expects its last value right behind the height.
    return `pag_${childArticle.getXmlId()}_${box.getId()},${place}0-0`
  })
  const right = max(0, ...boxes.map(box => box.getLeft() + box.getWidth()))
  const bottom = max(0, ...boxes.map(box => box.getTop() + box.getHeight()))
  const left = min(right, ...boxes.map(box => box.getLeft()))
  const top = min(bottom, ...boxes.map(box => box.getTop()))
  return {
    boxesString: entries.join(' '),
    maxX: trunc((right - left) * (info?.getZoomX() ?? 1)),
    maxY: trunc((bottom - top) * (info?.getZoomY() ?? 1)),
    medDpi: ceil(info?.getMedDpi() ?? 0),
  }
}

/** One direction of a box and its page, in pixels of the medium picture. */
type Extent = {
  start: number
  length: number
  scale: number
  /** What was cut off the page. */
  cutBefore: number
  cutAfter: number
  offset: number
  lengthOffset: number
  /** In its place where the box reaches over the edge of the page. */
  lengthOffsetAtEdge: number
  pageLength: number
}

function getSpan(extent: Extent): { start: number; length: number } {
  const { start, length, scale, cutBefore, cutAfter, offset, lengthOffset, pageLength } = extent
  const startOnPage = start + cutBefore - offset
  const isOver = startOnPage < 0 || startOnPage + length + lengthOffset + cutAfter > pageLength
  return {
    start: startOnPage < 0 ? 0 : floor(startOnPage * scale) - floor(cutBefore * scale),
    length: floor((length + (isOver ? extent.lengthOffsetAtEdge : lengthOffset)) * scale),
  }
}

export function scaleBox({ top, start, width, height }: BoxStyle, scale: number): BoxStyle {
  return { top: top * scale, start: start * scale, width: width * scale, height: height * scale }
}
