/** How a page lies in its place in the pager. */
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { PageViewProps, Size } from '../pageTypes'

export type PageFit = {
  /** Of its place, two slots for a double truck. */
  box: Size
  /** Of the page in it. */
  page: Size
  /** From the page's own units, pixels of the medium picture, to those of the screen. */
  scale: number
  /** What is left beside the page, and above it within the pager's view. */
  horizontalGap: number
  verticalGap: number
}

export function getPageFit({ newspaper, page, size, slotSize }: PageViewProps): PageFit {
  const { pageWidth, pageHeight } = FolivoxUtils.getPageSizeFixed(newspaper.getEditionModel(), page)
  const box = { width: slotSize.width * (page.isDoubleTruck() ? 2 : 1), height: slotSize.height }
  const scaleX = pageWidth > 0 ? box.width / pageWidth : 1
  const scaleY = pageHeight > 0 ? box.height / pageHeight : 1
  const scale = Math.min(scaleX, scaleY)
  const fitted = { width: pageWidth * scale, height: pageHeight * scale }
  return {
    box,
    page: fitted,
    scale,
    horizontalGap: Math.max(box.width - fitted.width, 0),
    verticalGap: Math.max(size.height - fitted.height, 0),
  }
}
