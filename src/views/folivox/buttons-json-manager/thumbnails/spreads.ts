/** The pages of an edition by sections, and in them side by side as they were printed. */
import type { Edition } from '../../../../lib/store/model/Edition'
import type { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { Size } from '../../pages-layout-manager/pageTypes'
import {
  getGridPageSize,
  getSpreadWidth,
  getThumbnailWidth,
  THUMBNAIL_HEIGHT,
  THUMBNAIL_MARGIN,
} from './thumbnailSizes'

export type Thumbnail = { page: Page; size: Size }

/** One page or two. */
export type Spread = readonly Thumbnail[]

export type ThumbnailSection = {
  title: string
  rows: readonly (readonly Spread[])[]
  /** Of every row. Without it the section is one row that scrolls. */
  width?: number
}

/** The place of a spread. */
export type SpreadPlace = { section: number; row: number; spread: number }

/** The paper's setting `scrollTiles`. */
const SCROLL_TILES = { ROWS: 1, ROWS_FROM_THREE_SECTIONS: 2 }

export function getSections(edition: Edition, area: Size, scrollTiles?: number): ThumbnailSection[] {
  const sections = [...groupPages(edition)]
  const hasGrid =
    scrollTiles !== SCROLL_TILES.ROWS &&
    (scrollTiles !== SCROLL_TILES.ROWS_FROM_THREE_SECTIONS || sections.length < 3)
  return sections.map(([title, spreads]) =>
    hasGrid ? packGrid(edition, title, spreads, area) : { title, rows: [spreads] },
  )
}

/** Groups go by the letters before the page number, sections by their names: one name can stand for several groups. */
function groupPages(edition: Edition): Map<string, Spread[]> {
  const groups = new Map<string, Page[]>()
  for (const page of edition.getPages()) {
    const letters = PageUtils.getSectionLetterFromPage(page.getPage())
    groups.set(letters, [...(groups.get(letters) ?? []), page])
  }
  const sections = new Map<string, Spread[]>()
  for (const pages of groups.values()) {
    const title = StringUtils.decodeHTML(pages[0]?.getSection() ?? '')
    const thumbnails = pages.map(page => ({
      page,
      size: { width: getThumbnailWidth(edition, page), height: THUMBNAIL_HEIGHT },
    }))
    sections.set(title, [...(sections.get(title) ?? []), ...pairUp(thumbnails)])
  }
  return sections
}

/** A front page, a back page and what lies beside a double truck stand alone. */
function pairUp(thumbnails: readonly Thumbnail[]): Spread[] {
  const spreads: Spread[] = []
  for (let place = 0; place < thumbnails.length; place += spreads.at(-1)?.length ?? 1) {
    const pair = thumbnails.slice(place, place + 2)
    const isAlone = place === 0 || pair.length < 2 || pair.some(({ page }) => page.isDoubleTruck())
    spreads.push(isAlone ? pair.slice(0, 1) : pair)
  }
  return spreads
}

/** As many spreads side by side as there is room for, each as wide as two pages. */
function packGrid(edition: Edition, title: string, spreads: Spread[], area: Size): ThumbnailSection {
  const { width, height } = getGridPageSize(edition, spreads.flat(), area)
  const sized = spreads.map(spread =>
    spread.map(({ page }) => ({ page, size: { width: page.isDoubleTruck() ? 2 * width : width, height } })),
  )
  const spreadWidth = 2 * (width + THUMBNAIL_MARGIN)
  const perRow = Math.max(1, Math.floor(area.width / spreadWidth))
  const rows = Array.from({ length: Math.ceil(sized.length / perRow) }, (_, row) =>
    sized.slice(row * perRow, (row + 1) * perRow),
  )
  return { title, rows, width: Math.ceil(perRow * spreadWidth) }
}

export function findSpread(sections: readonly ThumbnailSection[], pageId?: number): SpreadPlace | undefined {
  for (const [section, { rows }] of sections.entries()) {
    for (const [row, spreads] of rows.entries()) {
      const spread = spreads.findIndex(pages => pages.some(({ page }) => page.getPageId() === pageId))
      if (spread >= 0) return { section, row, spread }
    }
  }
  return undefined
}

/** Where each spread of a scrolling row begins, and the row's end. */
export function getSpreadLayout(spreads: readonly Spread[], index: number) {
  const offset = spreads.slice(0, index).reduce((sum, spread) => sum + getSpreadWidth(spread), 0)
  const spread = spreads[index]
  return { index, offset, length: spread ? getSpreadWidth(spread) : 0 }
}
