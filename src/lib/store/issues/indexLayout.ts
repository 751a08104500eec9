/** How an edition's table of contents is laid out. */
import { getActivePSetup } from '../../config/loadedSetups'
import { getFolivoxConfig } from '../../user/FolivoxConfig'
import type { Edition } from '../model/Edition'

export const IndexLayout = {
  /** All articles in one list. */
  ALL_ART: 0,
  /** Sections, then their articles. */
  LIST: 1,
  LIST_WITH_THUMBNAIL: 2,
  /** A tab for each section. */
  TABS: 3,
} as const

export type IndexLayout = (typeof IndexLayout)[keyof typeof IndexLayout]

const ALL_ARTICLES = 'all_art'
const THUMBNAILS = 'list_main_thumbs'

const DISABLED = '<meta name="vm_indexdisable" content="1">'

/** All editions of a paper have the same. */
export function getTOCStyle(_edition?: Edition): string {
  return getActivePSetup().tocStyle
}

export function oneLevelIndex(edition?: Edition): boolean {
  return getTOCStyle(edition) === ALL_ARTICLES
}

/** Screen readers get neither tabs nor pictures. */
export function getIndexLayout(edition?: Edition, accessibilityEnabled = false): IndexLayout {
  if (getFolivoxConfig().enableTabIndexMode && !accessibilityEnabled) return IndexLayout.TABS
  if (oneLevelIndex(edition)) return IndexLayout.ALL_ART
  const hasThumbnails = getTOCStyle(edition) === THUMBNAILS && !accessibilityEnabled
  return hasThumbnails ? IndexLayout.LIST_WITH_THUMBNAIL : IndexLayout.LIST
}

/** A paper's own table of contents can say that it is not to be shown. */
export function isCustomIndexDisabled(indexHTML: string): boolean {
  return indexHTML.includes(DISABLED)
}
