/** What the pager, its pages and the reader's layout say to each other. */
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'

export type Size = { width: number; height: number }

export type ReaderNavigation = { navigate: (route: string, params?: object) => void }

/** One side of what the reader sees. A double truck lies on both. */
type VisibleSide = { page?: Page; isDTRightSide: boolean }

export type VisiblePagesInfo = { left: VisibleSide; right?: VisibleSide }

/** In the units of a page at scale 1. */
export type VisibleArea = {
  x: number
  y: number
  width: number
  height: number
  scale: number
  downloadIfMissing?: boolean
}

/** A point on a page as it is drawn at this scale. */
export type PagePoint = { x: number; y: number; scale: number }

export type PageViewProps = {
  newspaper: NewspaperIssue
  page: Page
  /** The pager's view. */
  size: Size
  /** The pager's place for one printed page. */
  slotSize: Size
  /** The text pane beside the pages. */
  textSize?: Size
  isLandscape?: boolean
  hidePage?: boolean
  showOnlyLow?: boolean
  showHR?: boolean
  zoom?: number
  downloadIfMissing?: boolean
  showOnlyMid?: boolean
  forceHighlight?: boolean
  highlightEnabled?: boolean
  showBorder?: boolean
  pdfThumbnailRatio?: number
  navigation?: ReaderNavigation
  getCurrentArticle?: () => EPaperArticle | undefined
  onMounted?: () => void
}

/** The pager moves its pages by these and never through React's properties. */
export interface PageViewHandle {
  readonly margins: { start: number; end: number; top: number; bottom: number }
  show(downloadIfMissing?: boolean): void
  showLow(downloadIfMissing?: boolean): void
  showHr(area: VisibleArea): void
  hide(): void
  showBorder(): void
  hideBorder(): void
  hasExtraForEvent(event: PagePoint, defaultCallback: (type: string) => void): boolean
}

/** Where the reader tapped, on a page of that size as it was drawn then. */
export type ClickPosition = {
  x: number
  y: number
  width: number
  height: number
  /** The slot. */
  index?: number
  scale?: number
  /** The place comes into view as large as it was, not enlarged for reading. */
  disableZoomFactor?: boolean
}
