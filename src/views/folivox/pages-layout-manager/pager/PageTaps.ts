/** What a tap on the pages means: an extra, an article, the footer, or nothing, so that the pager may zoom. */
import { sendFolivoxDoubleTapToZoomEvent } from '../../../../lib/analytics/FolivoxAnalytics'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, strings } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { getFrameSize } from '../../../../lib/store/geometry/pageSizes'
import type { Box } from '../../../../lib/store/model/Box'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { PageExtraType } from '../../../../lib/store/model/ExtraLink'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { JSUtils, type Rect } from '../../../../lib/utils/JSUtils'
import { Toast } from '../../../shared/toast/Toast'
import type { ClickPosition, PageViewHandle } from '../pageTypes'
import { getScaledCoordinates, type ScaledCoordinates, type ZoomClickEvent } from './ZoomClickEvent'

/** What the reader's layout makes of taps. */
export type TapHandlers = {
  /**
   * With `open` false the article is just selected, as after a long press.
   */
  onArticlePress: (article: EPaperArticle, position: ClickPosition, open: boolean) => void
  /** True when the press was used up. */
  onPageLongPress?: (event: ZoomClickEvent) => boolean
  articleClose?: (position: ClickPosition | undefined, page: Page | undefined) => void
  isTextModeOpen?: () => boolean
  isReadMode?: () => boolean
  isSingleTapToZoomEnabled: () => boolean
}

type TappedStrip = {
  readonly props: TapHandlers & { newspaper?: NewspaperIssue }
  getCurrentPage(): Page | undefined
  getPageIndex(slot: number): number | undefined
  getPage(slot: number): Page | undefined
  getPageView(slot: number): PageViewHandle | undefined
  /** The slot shows what lies right on a double truck. */
  isRightHalf(slot: number): boolean
}

/**
 * `clickedPage` is missing when the slot has no page. The coordinates are then those of the slot,
 * without margins taken off.
 */
type PageCoordinates = {
  scale: number
  scaledCoordinates: ScaledCoordinates
  clickedPage?: Page
  index: number
  viewIndex?: number
}

const HINT_DURATION = 8000

/**
 * Keeps nothing between taps: pages, views and handlers are asked of the strip each time, so they
 * are those of the moment. The handlers are arrow functions in fields because the strip passes
 * them to the pager one by one, without their object.
 */
export class PageTaps {
  constructor(private readonly strip: TappedStrip) {}

  readonly _onExtraPress = (event: ZoomClickEvent): boolean => {
    const tap = this._getScaledCoordinates(event)
    if (!tap) return false
    const { x, y } = tap.scaledCoordinates
    const view = this.strip.getPageView(tap.index)
    // False lets the pager treat the tap as an ordinary one. An extra may call back later with its
    // type, and the same event is then pressed as an article, past the zoom check if the extra is
    // one that opens an article.
    return (
      view?.hasExtraForEvent({ x, y, scale: tap.scale }, type =>
        this._onPagePress(event, true, type === PageExtraType.OPEN_ARTICLE),
      ) ?? false
    )
  }

  readonly _onSingleTap = (event: ZoomClickEvent): void => {
    // Where two fingers open articles, one finger does so only while text or the read mode is
    // open. Otherwise it toggles the footer, unless a single tap zooms: then nothing happens here.
    const { isSingleTapToZoomEnabled } = this.strip.props
    if (!getFolivoxConfig().twoFingersTapToArticle || this.#isTextWanted()) this._onPagePress(event, true)
    else if (!isSingleTapToZoomEnabled()) EventRegister.emit('FOLIVOX_FOOTER_TOGGLE_VISIBILITY')
  }

  /** True when the pages come back by themselves, enlarged where the tap was. */
  readonly _onDoubleTap = (event: ZoomClickEvent): boolean => {
    const { newspaper, articleClose, isTextModeOpen, isSingleTapToZoomEnabled } = this.strip.props
    const edition = newspaper?.getEditionModel()
    if (!edition) return false
    const tell = (page: Page | undefined) => page && sendFolivoxDoubleTapToZoomEvent(edition, page)
    const isTextOpen = isTextModeOpen?.() ?? false
    // The current page will do for the statistics, but with the text open the page under the
    // finger is needed, as the pages come back at that place.
    let page = this.strip.getCurrentPage()
    if (isTextOpen) {
      const tap = this._getScaledCoordinates(event)
      page = tap?.clickedPage
      tell(page)
      articleClose?.(tap?.scaledCoordinates, page)
    } else if (event.scale === 1 && isSingleTapToZoomEnabled()) this._showTwoFingersTapHintIfNeeded()
    if (event.scale === 1) tell(page)
    return isTextOpen
  }

  readonly _onTwoFingersTap = (event: ZoomClickEvent): void => {
    const config = getFolivoxConfig()
    // Whoever has used the gesture needs no hint for it.
    if (config.twoFingersTapToArticle) config.disableTwoFingersTapHint()
    if (config.twoFingersTapToArticle || this.#isTextWanted()) this._onPagePress(event, true, true)
  }

  readonly _onLongPress = (event: ZoomClickEvent): void => {
    // The layout is asked first, even where the setup has no highlighting. Its answer just
    // prevents the article from being selected; the page's extras are still announced.
    const isTaken = this.strip.props.onPageLongPress?.(event) ?? false
    const page = this.strip.getPage(event.index ?? -1)
    if (!getActivePSetup().previewHighlightEnabled || !page) return
    EventRegister.emit('FOLIVOX_SHOW_EXTRA', { page })
    if (!isTaken) this._onPagePress(event)
  }

  #isTextWanted(): boolean {
    const { isTextModeOpen, isReadMode } = this.strip.props
    return (isTextModeOpen?.() ?? false) || (isReadMode?.() ?? false)
  }

  /** The first article under the finger is selected, or opened. */
  _onPagePress(event: ZoomClickEvent | undefined, open = false, ignoresZoom = false): void {
    if (!event) return
    // On enlarged pages a press reaches no article unless the caller says so, as the tap with two
    // fingers does. The reader gets the hint instead.
    if (event.greaterThanFit && !ignoresZoom) {
      this._showTwoFingersTapHintIfNeeded()
      return
    }
    const tap = this._getScaledCoordinates(event)
    if (!tap?.clickedPage) return
    const { scaledCoordinates: position, clickedPage } = tap
    const placeOf = (box: Box, article: EPaperArticle): Rect | undefined => {
      const info = article.getBoxesInfo()
      return info && FolivoxUtils.getHrStyle(box, info, position, true)
    }
    // The first article with a box under the finger wins. If that one is hidden the press ends
    // below, and no other article at the same place is tried.
    const article = clickedPage.getArticles().find(article =>
      article.getBoxes().some(box => {
        const place = placeOf(box, article)
        return place && JSUtils.rectContainsPoint(place, position)
      }),
    )
    const top = article?.getTopCoordinate()
    if (!article || article.isHidden()) return
    // The position handed on points to the top of the article, not to the finger. A top of 0 is
    // kept, because `??` gives way just to null and undefined; without a top box the tap's own y
    // remains.
    const y = (top && placeOf(top, article)?.top) ?? position.y
    this.strip.props.onArticlePress(article, { ...position, y, disableZoomFactor: true }, open)
  }

  /** The tap as a place on its page, a double truck as a whole. */
  _getScaledCoordinates(event: ZoomClickEvent): PageCoordinates | undefined {
    const index = event.index
    if (index === undefined) return undefined
    const { strip } = this
    const position = getScaledCoordinates(event)
    const scale = event.scale ?? 1
    const viewIndex = strip.getPageIndex(index)
    const page = strip.getPage(index)
    if (!page) return { scale, scaledCoordinates: position, index, viewIndex }

    const isRightHalf = strip.isRightHalf(index)
    const { top = 0, start = 0 } = strip.getPageView(index)?.margins ?? {}
    // The margins are those of the page at scale 1, the tap is measured on the enlarged one: a
    // margin of 20 takes off 40 at scale 2.
    position.y -= top * scale
    // The right half begins in the middle of the truck, wherever its outer edges are.
    if (!isRightHalf) position.x -= start * scale
    const { pageWidth, pageHeight } = FolivoxUtils.getPageSize(strip.props.newspaper?.getEditionModel(), page)
    const slots = page.isDoubleTruck() ? 2 : 1
    // The place is wider than the page, so its size is replaced by that of the page. A place of
    // 800 by 1200 has the ratio 0.67, a page of 300 by 600 has 0.5. With a frame 600 high the
    // factor is 2, and the position gets 600 by 1200.
    if (round(position.width / position.height) > round(pageWidth / slots / pageHeight)) {
      const factor = position.height / getFrameSize(page).height
      position.width = (pageWidth / slots) * factor
      position.height = pageHeight * factor
    }
    // Needs the width of one half as fitted above, so it comes before the doubling. A tap at 50 on
    // a right half 400 wide becomes 450 on a truck of 800.
    if (isRightHalf) position.x += position.width
    position.width *= slots
    return { scale, scaledCoordinates: position, clickedPage: page, index, viewIndex }
  }

  _showTwoFingersTapHintIfNeeded(): void {
    const config = getFolivoxConfig()
    if (!config.twoFingersTapToArticle || !config.shouldShowTwoFingersTapHint()) return
    Toast.show(strings('hint_two_fingers_tap'), {}, HINT_DURATION)
  }
}

/**
 * Two decimals, so that tiny differences between the ratios don't count as a wider place.
 */
const round = (ratio: number) => Math.round(ratio * 100) / 100
