/** The way to a page, and what the pager tells of the one that the reader is on. */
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
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

export class CurrentPage {
  #lastScale?: number
  #lastScrollZoomedPage?: Page

  constructor(private readonly reader: FolivoxLayoutManager) {}

  /** The pages that are in view go there, too. */
  setCurrentPageId(pageId: number, isInSecondHalf?: boolean): void {
    const { place, layoutFlexManager, pageLayoutManager } = this.reader
    getFolivoxConfig().setLastOperationTimestamp()
    const { left, right } = pageLayoutManager?.infos ?? {}
    // A double truck that is in view with both halves stays as it is.
    const isWhole = [left, right].every(side => side?.page?.getPageId() === pageId)
    if (place.comeToPage(pageId, isInSecondHalf) && !isWhole && layoutFlexManager.isBrowseVisible())
      pageLayoutManager?.navigateToPage(pageId, isInSecondHalf)
  }

  /** A link on a page or in an article leads to another page. */
  readonly goToPage = (label: string): void => {
    const { place, pageLayoutManager, modes, layoutFlexManager } = this.reader
    const [page, from] = [place.getPageByNumber(label), place.getCurrentPageId()]
    const isOnPages = pageLayoutManager && !modes.isTextModeOpen()
    if (!page) return
    const pageId = page.getPageId()
    if (isOnPages && (pageId === from || pageLayoutManager.isWhollyVisible(page))) return
    layoutFlexManager.followLink(from, () => {
      if (isOnPages) return pageLayoutManager.navigateToPage(pageId)
      this.setCurrentPageId(pageId)
      this.reader.openBrowseMode()
    })
    this.reader.showLayout()
  }

  // Reports of the pager

  readonly onPageChange = (pageId: number, isZoomed = false, isInSecondHalf?: boolean): void => {
    if (!this.reader.props.currentNewspaperManager) return
    this.reader.place.comeToPage(pageId, isInSecondHalf)
    this.reader.spokenPlace.follow()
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
        const isLarger = !this.#lastScale || this.#lastScale < scale
        if (isPinch && isLarger) sendFolivoxPinchToZoomEvent(edition, page, scale)
      })
    }
    if (!this.reader.isTablet && !NetworkUtils.isOnline()) this.#warnOfMissingPictures(isScaled)
    this.#lastScale = scale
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
      const isSamePage = !this.#lastScrollZoomedPage || this.#lastScrollZoomedPage === page
      if (isSamePage) sendFolivoxScrollZoomedEvent(edition, page, visibleAreas)
    })
    this.#lastScrollZoomedPage = this.reader.place.getCurrentPage()
  }

  /** An article whose page is far away is no longer the chosen one, unless it is open or lies behind Back. */
  readonly onPageRangeChange = (midPages: number[]): void => {
    const { place, layoutFlexManager } = this.reader
    const article = place.getChosenArticle()
    if (article && midPages.includes(article.getPageId())) return
    if (!layoutFlexManager.leadsToArticle()) place.forgetArticle()
    EventRegister.emit('FOLIVOX_REMOVE_HIGHLIGHT')
  }

  #report(send: (edition: Edition, page: Page) => void): void {
    const edition = this.reader.getCurrentEdition()
    const page = this.reader.place.getCurrentPage()
    if (edition && page) send(edition, page)
  }
}
