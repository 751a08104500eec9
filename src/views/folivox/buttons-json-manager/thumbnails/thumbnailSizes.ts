/** How large the small pages are. Lengths in points. */
import { sumBy } from 'es-toolkit'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { Page } from '../../../../lib/store/model/Page'
import { HEADER_HEIGHT, HEADER_HR_SIZE } from '../../../shared/css/layout'
import type { Size } from '../../pages-layout-manager/pageTypes'
import type { Spread, Thumbnail } from './spreads'

export const THUMBNAIL_HEIGHT = 210
/** On every side of a spread. */
export const THUMBNAIL_MARGIN = 20
export const THUMBNAIL_BORDER_WIDTH = 1
const MINIMUM_THUMBNAIL_WIDTH = 100
const HIGHEST_GROWTH = 1.5

export const SECTION_HEIGHT = HEADER_HEIGHT + HEADER_HR_SIZE

/** Two printed pages in one are twice as wide. `maxWidth` is the room for a spread. */
export function getThumbnailWidth(
  edition: Edition,
  page: Page,
  maxWidth = Number.POSITIVE_INFINITY,
  height = THUMBNAIL_HEIGHT,
): number {
  const { pageWidth, pageHeight } = FolivoxUtils.getPageSizeFixed(edition, page)
  const printedPages = page.isDoubleTruck() ? 2 : 1
  const width = Math.max((height * pageWidth) / printedPages / pageHeight, MINIMUM_THUMBNAIL_WIDTH)
  return Math.min(width, maxWidth / 2) * printedPages
}

export function getSpreadWidth(spread: Spread): number {
  return sumBy(spread, ({ size }) => size.width) + 2 * THUMBNAIL_MARGIN
}

export function getRowHeight([spread]: readonly Spread[]): number {
  return (spread?.[0]?.size.height ?? THUMBNAIL_HEIGHT) + 2 * THUMBNAIL_MARGIN
}

/** Of one page in a section's grid: all of them take the room of the widest. */
export function getGridPageSize(edition: Edition, thumbnails: readonly Thumbnail[], area: Size): Size {
  const tallest = THUMBNAIL_HEIGHT * HIGHEST_GROWTH
  const height = Math.min(Math.max(THUMBNAIL_HEIGHT, Math.max(area.width, area.height) / 5), tallest)
  const widths = thumbnails.map(({ page }) => {
    const width = getThumbnailWidth(edition, page, area.width - 2 * THUMBNAIL_MARGIN, height)
    return page.isDoubleTruck() ? width / 2 : width
  })
  return { width: Math.max(...widths), height }
}
