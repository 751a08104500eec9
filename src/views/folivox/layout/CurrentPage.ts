/** On which page the reader is. The issue opens there again. */
import {
  sendFolivoxPinchToZoomEvent,
  sendFolivoxScroll,
  sendFolivoxScrollZoomedEvent,
  sendFolivoxZoom,
} from '../../../lib/analytics/FolivoxAnalytics'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import type { Edition } from '../../../lib/store/model/Edition'
import type { Page } from '../../../lib/store/model/Page'
import { PageUtils } from '../../../lib/store/model/PageUtils'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

export class CurrentPage {
  /** Missing until the reader does something: the issue then shows the page that it was left on. */
  currentPageId?: number
  /** Pages that are drawn sharply. */
  midPagesRendered?: number[]
  lastScale?: number
  lastScrollZoomedPage?: Page

  constructor(private readonly reader: FolivoxLayoutManager) {}

  setCurrentPageId(pageId: number): void {
    getFolivoxConfig().setLastOperationTimestamp()
    if (pageId === this.currentPageId) return
    if (this.reader.layoutFlexManager.isBrowseVisible()) this.reader.pageLayoutManager?.navigateToPage(pageId)
    this.currentPageId = pageId
    this.reader.props.currentNewspaperManager?.setCurrentPage(pageId)
  }

  getCurrentPageId(): number | undefined {
    const edition = this.reader.getCurrentEdition()
    if (!edition || this.currentPageId !== undefined) return this.currentPageId
    const { lastPageNumber } = this.reader.getNewspaperStatus() ?? {}
    const lastPage = lastPageNumber ? this.getPageByNumber(lastPageNumber) : undefined
    return (lastPage ?? edition.getFirstPage())?.getPageId()
  }

  readonly getCurrentPage = (): Page | undefined =>
    this.reader.getCurrentEdition()?.getPageById(this.currentPageId)

  /** By its label. */
  getPageByNumber(label: string): Page | undefined {
    return PageUtils.getPageByPageNumber(this.reader.getCurrentEdition()?.getPages() ?? [], label)
  }

  /** A link on a page or in an article leads to another page. */
  readonly goToPage = (label: string): void => {
    const pageId = this.getPageByNumber(label)?.getPageId()
    if (pageId === undefined) return
    const { pageLayoutManager, modes } = this.reader
    if (pageLayoutManager && !modes.isTextModeOpen()) {
      pageLayoutManager.navigateToPage(pageId)
      return
    }
    this.setCurrentPageId(pageId)
    this.reader.openBrowseMode()
  }

  // Reports of the pager

  readonly onPageChange = (pageId: number, isZoomed = false): void => {
    const manager = this.reader.props.currentNewspaperManager
    if (!manager) return
    this.currentPageId = pageId
    manager.setCurrentPage(pageId)
    getFolivoxConfig().setLastOperationTimestamp()
    this.#report((edition, page) => {
      if (getActivePSetup().previewHighlightEnabled) EventRegister.emit('FOLIVOX_SHOW_EXTRA', { page })
      sendFolivoxScroll(edition, page, isZoomed)
    })
  }

  readonly onScaleChange = (isScaled: boolean, scale: number, isPinch = false): void => {
    if (isScaled) {
      EventRegister.emit('FOLIVOX_REMOVE_HIGHLIGHT')
      this.#report((edition, page) => {
        sendFolivoxZoom(edition, page, scale)
        const isLarger = !this.lastScale || this.lastScale < scale
        if (isPinch && isLarger) sendFolivoxPinchToZoomEvent(edition, page, scale)
      })
    }
    if (!this.reader.isTablet && !NetworkUtils.isOnline()) this.#warnOfMissingPictures(isScaled)
    this.lastScale = scale
  }

  /** Enlarged pages stay soft when their sharp pictures can't be fetched. */
  #warnOfMissingPictures(isScaled: boolean): void {
    const isComplete = this.reader.getCurrentNewspaper()?.hasHighResolutionDownloaded() ?? false
    EventRegister.emit(
      isScaled && !isComplete ? 'FOLIVOX_MISSING_HR_WARNING_SHOW' : 'FOLIVOX_MISSING_HR_WARNING_HIDE',
    )
  }

  readonly onPanChange = (isScaled: boolean, visibleAreas: unknown): void => {
    if (!isScaled) return
    this.#report((edition, page) => {
      const isSamePage = !this.lastScrollZoomedPage || this.lastScrollZoomedPage === page
      if (isSamePage) sendFolivoxScrollZoomedEvent(edition, page, visibleAreas)
    })
    this.lastScrollZoomedPage = this.getCurrentPage()
  }

  /** An article whose page is far away is no longer the chosen one. */
  readonly onPageRangeChange = (midPages: number[]): void => {
    this.midPagesRendered = midPages
    const { currentArticle } = this.reader.articles
    if (currentArticle && midPages.includes(currentArticle.getPageId())) return
    this.reader.resetCurrentArticle()
    EventRegister.emit('FOLIVOX_REMOVE_HIGHLIGHT')
  }

  #report(send: (edition: Edition, page: Page) => void): void {
    const edition = this.reader.getCurrentEdition()
    const page = this.getCurrentPage()
    if (edition && page) send(edition, page)
  }
}
