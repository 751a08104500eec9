/** How large a page is: on paper, as a picture, and as a slot of the pager. */
import type { Size } from '../../../host/screen/Screen'
import { getActivePSetup } from '../../config/loadedSetups'
import { getFolivoxConfig } from '../../user/FolivoxConfig'
import { DeviceUtils } from '../../utils/DeviceUtils'
import type { Edition } from '../model/Edition'
import type { Page } from '../model/Page'

export type PageSize = { pageWidth: number; pageHeight: number }

/** In layout units; `maxZoom` counts from this size on. */
export type PageViewSize = { scaledWidth: number; scaledHeight: number; maxZoom: number }

const POINTS_PER_INCH = 72

/** Of a page of which nothing is known. */
const COMMON_FRAME: Size = { width: 1000, height: 1400 }

/** In pixels of the medium picture. Where the paper's server doesn't tell, the page's pictures and articles do. */
export function getFrameSize(page: Page): Size {
  const info = page.getBoxesInfo()
  const pictures = [page.getGraphImage(), page.getLowImage()]
  const sizes: Size[] = [
    { width: page.getFrameWidth(), height: page.getFrameHeight() },
    ...(info ? [{ width: info.getPageWidthMedium(), height: info.getPageHeightMedium() }] : []),
    ...pictures.flatMap(image => (image ? [{ width: image.getWidth(), height: image.getHeight() }] : [])),
  ]
  return sizes.find(({ width, height }) => width > 0 && height > 0) ?? COMMON_FRAME
}

/** In pixels of the medium picture, or of what stands for it while it is not there. */
export function getPageSize(edition: Edition | undefined, page: Page | undefined): PageSize {
  const graph = page?.getGraphImage()
  if (graph) return { pageWidth: graph.getWidth(), pageHeight: graph.getHeight() }
  if (!page) return { pageWidth: 0, pageHeight: 0 }

  const low = page.getLowImage()
  const proportion = low && low.getWidth() > 0 ? low.getHeight() / low.getWidth() : undefined
  const frame = getFrameSize(page)
  // Where an edition begins with a double truck, single pages have its width too, and count half.
  const isHalf = edition?.isFirstPageDoubleTruck() && !page.isDoubleTruck()
  return {
    pageWidth: isHalf ? frame.width / 2 : frame.width,
    pageHeight: proportion ? proportion * frame.width : frame.height,
  }
}

/** A double truck without its medium picture takes the proportions of the first page. */
export function getPageSizeFixed(edition: Edition | undefined, page: Page | undefined): PageSize {
  const first = edition?.getFirstPage()
  if (!first || !page?.isDoubleTruck() || page.getGraphImage()) return getPageSize(edition, page)
  const { pageWidth, pageHeight } = getPageSize(edition, first)
  return { pageWidth: first.isDoubleTruck() ? pageWidth : pageWidth * 2, pageHeight }
}

/** Of a slot that fits into the view. An edition that begins with a double truck has slots of half its width. */
export function getPageViewSize(
  page: Page | undefined,
  size: Size,
  fitHorizontally: boolean,
  numberOfShowedPages: number,
  isFirstPage = true,
): PageViewSize | undefined {
  if (!page) return undefined
  const { maxZoom } = getActivePSetup()
  const frame = getFrameSize(page)
  const width = frame.width / (isFirstPage && page.isDoubleTruck() ? 2 : 1)
  const { height } = frame
  const scaleX = (width * numberOfShowedPages) / size.width
  const scale = fitHorizontally ? scaleX : Math.max(scaleX, height / size.height)
  return {
    scaledWidth: width / scale,
    scaledHeight: height / scale,
    maxZoom: maxZoom * (fitHorizontally ? Math.min(1, scale) : scale),
  }
}

/** The width, in layout units, at which a page is as large as on paper. */
export function getHorizontalPageDips(page: Page | undefined): number {
  if (!page) return 1
  const { width: frameWidth } = getFrameSize(page)
  const width = Math.max(page.getWidth() || 0, frameWidth)
  return toLayoutUnits(page.isDoubleTruck() ? width / 2 : width)
}

export function getVerticalPageDips(page: Page | undefined): number {
  return page ? toLayoutUnits(Math.max(page.getHeight() || 0, getFrameSize(page).height)) : 1
}

/** What the paper and the reader make of the largest zoom. */
export function getZoomingFactor(): number {
  const { zoomingFactor } = getActivePSetup()
  return ((getFolivoxConfig().getGraphSize() / 100) * zoomingFactor) / 100
}

function toLayoutUnits(points: number): number {
  return (points / POINTS_PER_INCH) * DeviceUtils.getReferenceDpi(getActivePSetup().deviceDpi)
}
