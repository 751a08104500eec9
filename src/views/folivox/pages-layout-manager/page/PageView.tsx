/**
 * One page in its place in the pager. The pager moves it between four forms: hidden, low (the small picture alone), mid
 * (all of the page's own pictures) and high (besides, what is sharper or lies on top, as far as the zoom asks for it).
 */
import { Component, createRef } from 'react'
import { View } from 'react-native'
import { networkReturn } from '../../../../host/network/networkReturn'
import { Kept } from '../../../../host/webview/Kept'
import { InterstitialsHelper } from '../../../../lib/ads/InterstitialsHelper'
import { ARTICLE_TITLE_BOX_MODE } from '../../../../lib/config/paperSetupConstants'
import { app } from '../../../../lib/core/AppValues'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'
import { PageExtra } from '../../article/extras/PageExtra'
import type { PagePoint, PageViewHandle, PageViewProps, VisibleArea } from '../pageTypes'
import { AdOverPage, placeOverPage } from './layers/AdOverPage'
import { PageBorderView } from './layers/PageBorderView'
import { PageHighlight } from './layers/PageHighlight'
import type { PageArea } from './layers/Pdf'
import { pageViewStyles } from './layers/pageViewStyles'
import { TitleBoxFrames } from './layers/TitleBoxFrames'
import { forgetFailures, getMissing, getReady, newDownloadStatus, requestMissing } from './missingImages'
import { PagePictures } from './PagePictures'
import { getPageFit, type PageFit } from './pageFit'

/**
 * The three flags make up the form and are replaced together. Where more than one is set, as by
 * the first props, hidePage goes before showOnlyLow, and that before showHR.
 */
type State = {
  hidePage: boolean
  showOnlyLow: boolean
  showHR: boolean
  /** The pager's, when the reader last came to rest on this page. */
  zoom: number
  /** What he saw of it then, in the units of the page that is not zoomed. */
  visibleArea: PageArea
  downloadIfMissing: boolean
  titleBoxDebug: boolean
}

/**
 * Each form sets all three flags, so spreading one over the state leaves nothing of the form
 * before.
 */
const MID = { hidePage: false, showOnlyLow: false, showHR: false }
const LOW = { ...MID, showOnlyLow: true }
const HIGH = { ...MID, showHR: true }
const HIDDEN = { ...MID, hidePage: true }

export class PageView extends Component<PageViewProps, State> implements PageViewHandle {
  /**
   * The props give only the first state. Later changes of form come through the methods below, and
   * a changed hidePage or zoom prop does not reach the state. Until showHr tells more, the whole
   * view counts as seen.
   */
  override state: State = {
    hidePage: this.props.hidePage ?? false,
    showOnlyLow: this.props.showOnlyLow ?? false,
    showHR: this.props.showHR ?? false,
    zoom: this.props.zoom ?? 1,
    visibleArea: { top: 0, left: 0, ...this.props.size },
    downloadIfMissing: this.props.downloadIfMissing ?? true,
    titleBoxDebug:
      (app.isLayoutDebug || getFolivoxConfig().titleBoxDebug) &&
      getActivePSetup().showOpenArticleExtraOnTitleBox !== ARTICLE_TITLE_BOX_MODE.NEVER,
  }

  /** While the pages that it opens with are on their way, the pager shows that itself. */
  readonly #isOpenedWith = !this.props.hidePage
  /**
   * This is changed in place and is no part of the state, so a change in it draws nothing by
   * itself. Whoever changes it outside an update has to call forceUpdate.
   */
  readonly #downloadStatus = newDownloadStatus()
  readonly #border = createRef<PageBorderView>()
  readonly #extras = createRef<PageExtra>()
  /**
   * Filled while the page is mounted and empty otherwise, which is also how a late answer to a
   * request finds out whether it may still redraw.
   */
  #listeners: ListenerId[] = []
  /** While something can't be had. */
  #endWait?: () => void

  // What the pager asks of it. Calls that follow each other may come before the next drawing.

  show(downloadIfMissing?: boolean): void {
    // Null leaves the page undrawn when nothing would change. Without an argument the permission
    // stays as it was, and in the mid form a false is ignored.
    this.setState(state => {
      const isOther = state.hidePage || state.showOnlyLow || state.showHR
      return isOther || isAllowedNow(state, downloadIfMissing)
        ? { ...state, ...MID, downloadIfMissing: downloadIfMissing ?? state.downloadIfMissing }
        : null
    })
  }

  /** A page that is drawn better than that stays as it is. */
  showLow(downloadIfMissing?: boolean): void {
    // A hidden page and one in high both go to low; only mid holds out, and then a new permission
    // is not taken over either.
    this.setState(state => {
      const isOther = state.hidePage || state.showHR
      return isOther || (state.showOnlyLow && isAllowedNow(state, downloadIfMissing))
        ? { ...state, ...LOW, downloadIfMissing: downloadIfMissing ?? state.downloadIfMissing }
        : null
    })
  }

  /**
   * Unlike show and showLow, this takes a lacking permission as a refusal, not as "unchanged". If
   * form, zoom and area are all the same, the call does nothing, even if the permission differs.
   */
  showHr({ x, y, width, height, scale, downloadIfMissing }: VisibleArea): void {
    // Only the top is turned into the page's own units here. The left still counts from the slot's
    // side, and both the waiting sign and the layers subtract the margin when they are drawn.
    const visibleArea = { top: y - this.margins.top, left: x, width, height }
    this.setState(state => {
      const isSame = state.showHR && !state.hidePage && !state.showOnlyLow && scale === state.zoom
      return isSame && JSUtils.equals(visibleArea, state.visibleArea)
        ? null
        : { ...state, ...HIGH, zoom: scale, visibleArea, downloadIfMissing: downloadIfMissing ?? false }
    })
  }

  hide(): void {
    // Zoom, area and permission outlast the hiding, so a later show() without an argument goes on
    // with the same permission.
    this.setState(state => (state.hidePage ? null : { ...state, ...HIDDEN }))
  }

  /**
   * The border exists only with the showBorder prop and once the small picture is ready; until
   * then this does nothing.
   */
  showBorder(): void {
    if (!this.state.hidePage) this.#border.current?.show()
  }

  hideBorder(): void {
    if (!this.state.hidePage) this.#border.current?.hide()
  }

  /**
   * Extras are drawn only in mid and high, and not under showOnlyMid. Without them the answer is
   * false, and the callback is not called from here.
   */
  hasExtraForEvent(event: PagePoint, defaultCallback: (type: string) => void): boolean {
    return this.#extras.current?.hasExtraForEvent(event, defaultCallback) ?? false
  }

  /**
   * Half of what the slot or view leaves free goes to each side. showHr, render and the layers all
   * take it from here, so that their coordinates agree.
   */
  get margins() {
    const { horizontalGap, verticalGap } = getPageFit(this.props)
    const [side, edge] = [horizontalGap / 2, verticalGap / 2]
    return { start: side, end: side, top: edge, bottom: edge }
  }

  override componentDidMount(): void {
    this.props.onMounted?.()
    this.#listeners = [
      EventRegister.on('FOLIVOX_CONFIG_CHANGE', () => {
        this.setState({ titleBoxDebug: getFolivoxConfig().titleBoxDebug })
      }),
      EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => online && this.#askAnew()),
    ]
    // This comes after the listeners are set: an answer may come at once, within the request, and
    // would cause no redraw while the list is empty.
    this.checkDownloadStatus()
  }

  /**
   * The pager may hand over new but equal objects, so both are compared by content. forceUpdate
   * passes this by, which is what lets new pictures appear though neither props nor state have
   * changed.
   */
  override shouldComponentUpdate(props: PageViewProps, state: State): boolean {
    return !JSUtils.equals(state, this.state) || !JSUtils.equals(props, this.props)
  }

  override componentDidUpdate({ page }: PageViewProps, { downloadIfMissing, showHR }: State): void {
    const isAllowedNow = this.state.downloadIfMissing && !downloadIfMissing
    // What was asked for while it was a neighbour of the open page comes first now.
    const isSeenNow = this.state.showHR && !showHR
    // This must come before the check, or types that were given up would not be asked for again.
    if (isAllowedNow || isSeenNow || page !== this.props.page) forgetFailures(this.#downloadStatus)
    // Every update ends in a check, and so retries come about: an answer redraws the page, and
    // what is still lacking is asked for again until it is given up.
    this.checkDownloadStatus()
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    // From here on, answers that are still to come are noted but redraw nothing.
    this.#listeners = []
    this.#endWait?.()
  }

  /** Asks for what the page lacks. */
  checkDownloadStatus(): void {
    const { page } = this.props
    // A hidden page asks for nothing. What it lacks is asked for in the update that shows it.
    if (this.state.hidePage) return
    this.#downloadStatus.ready = getReady(page, this.#downloadStatus)
    requestMissing(page, this.#downloadStatus, this._downloadMissingResource)
    const missing = getMissing(page, this.#downloadStatus)
    // However many checks find something given up, there is one wait. It lasts until nothing is
    // missing any more or the page is unmounted.
    if (missing.givenUp) this.#endWait ??= networkReturn.wait(this.#askAnew)
    if (missing.some) return
    this.#endWait?.()
    this.#endWait = undefined
  }

  /** An archive of several pages can have brought it meanwhile: what is there is drawn, and then the rest asked for. */
  readonly #askAnew = (): void => {
    // The redraw looks for pictures that have come by another way, and the check after it asks for
    // the rest.
    forgetFailures(this.#downloadStatus)
    this.forceUpdate()
  }

  readonly _downloadMissingResource = (type: string, onAnswer: () => void): boolean => {
    const { page } = this.props
    // False tells the caller that no request went out.
    if (!this.state.downloadIfMissing) return false
    EventRegister.emit('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', {
      pageId: page.getPageId(),
      pageFileName: page.getFilename(),
      type,
      isSeen: this.state.showHR,
      callback: () => {
        onAnswer()
        // The page may have left the pager between request and answer.
        if (this.#listeners.length > 0) this.forceUpdate()
      },
    })
    return true
  }

  /** Whether the page is shown so large that it needs a resolution which the paper gives from this factor on. */
  _showByFactor(fittedSize: { width: number }, factor: number): boolean {
    // In landscape the text beside the page counts as part of the view, and a double truck is
    // measured against two views.
    const { newspaper, page, size, textSize, isLandscape } = this.props
    const width = size.width + (isLandscape ? (textSize?.width ?? 0) : 0)
    const pages = page.isDoubleTruck() ? 2 : 1
    const exact = (Math.ceil(fittedSize.width) * this.state.zoom) / (width * pages)
    // Rounding to one decimal lets a page that nearly fills the view count as filling it: 0.96
    // becomes 1. On the other hand 1.04 becomes 1 too, which is not above a factor of 1.
    const resolution = Math.round(exact * 10) / 10
    // A tablet with an issue in full gets the sharper picture on reaching the factor, other cases
    // only beyond it.
    const isGenerous = PlatformUtils.isTablet() && !FolivoxUtils.isModeLow(newspaper.getDbNetwork())
    return this.state.showHR && (isGenerous ? resolution >= factor : resolution > factor)
  }

  _showHighResolution(fittedSize: { width: number }): boolean {
    return this._showByFactor(fittedSize, getActivePSetup().hrFactor)
  }

  _showPdf(fittedSize: { width: number }): boolean {
    const { pdfFactor, pdfFactorLandscape } = getActivePSetup()
    return this._showByFactor(fittedSize, this.props.isLandscape ? pdfFactorLandscape : pdfFactor)
  }

  _showEinkCompleteHighResolution(fittedSize: { width: number }): boolean {
    const { einkCompleteHrFactor } = getActivePSetup()
    // Anything but an e-ink device gets true here, whatever the form and zoom.
    return !PlatformUtils.isEInk() || this._showByFactor(fittedSize, einkCompleteHrFactor)
  }

  override render() {
    const fit = getPageFit(this.props)
    const { start, top } = this.margins
    const { hidePage, showHR, visibleArea } = this.state
    // Without the small picture no layer is drawn at all, even if sharper ones are there.
    const isReady = getReady(this.props.page, this.#downloadStatus).low
    const isAwaited = !isReady && showHR && !this.#isOpenedWith
    return (
      <View style={[pageViewStyles.parent, fit.box, { start, top }]}>
        {!hidePage && isReady && this.#drawLayers(fit)}
        {!hidePage && isAwaited && (
          <ProgressCircle
            spinnerColor={FolivoxUtils.getSpinnerColor()}
            spinnerStyle={{ position: 'absolute', ...visibleArea, left: visibleArea.left - start }}
          />
        )}
      </View>
    )
  }

  #drawLayers({ page: size, scale }: PageFit) {
    const { newspaper, page, navigation, getCurrentArticle, highlightEnabled = true } = this.props
    const { showOnlyMid = false, forceHighlight, showBorder } = this.props
    const { showOnlyLow, showHR, zoom, visibleArea, titleBoxDebug } = this.state
    const ready = getReady(page, this.#downloadStatus)
    const style = [pageViewStyles.page, size]
    // The pager counts from its slot's side, in which a narrower page stands in the middle.
    const seenArea = { ...visibleArea, left: visibleArea.left - this.margins.start }
    // showOnlyMid holds back what high would add and the extras, but not the page's own sharper
    // pictures. The highlight can be forced even over the small picture alone.
    const isFull = !showOnlyLow && !showOnlyMid
    return (
      <>
        <PagePictures
          newspaper={newspaper}
          page={page}
          size={size}
          style={style}
          zoom={zoom}
          visibleArea={seenArea}
          hasGraph={!showOnlyLow && ready.graph}
          hasText={!showOnlyLow && ready.text}
          showHr={!showOnlyMid && this._showHighResolution(size) && ready.hr}
          showPdf={!showOnlyMid && this._showPdf(size)}
          showEinkHr={this._showEinkCompleteHighResolution(size)}
        />
        {highlightEnabled && (forceHighlight || isFull) && (
          <PageHighlight page={page} size={size} style={style} getCurrentArticle={getCurrentArticle} />
        )}
        {isFull && (
          <PageExtra
            ref={this.#extras}
            navigation={navigation}
            edition={newspaper.getEditionModel()}
            page={page}
            size={size}
            pageSize={size}
            zoom={zoom}
            style={style}
            getCurrentArticle={getCurrentArticle}
          />
        )}
        {showHR && !showOnlyMid && (
          <Kept
            name={`over page ${page.getPageId()}`}
            isWanted={() => InterstitialsHelper.hasAdOverPage(page)}
          >
            <AdOverPage page={page} style={placeOverPage(size, zoom, seenArea)} />
          </Kept>
        )}
        {titleBoxDebug && <TitleBoxFrames page={page} scale={scale} />}
        {showBorder && <PageBorderView ref={this.#border} style={{ height: size.height }} />}
      </>
    )
  }
}

/** Downloads were not allowed before. */
function isAllowedNow(state: State, downloadIfMissing: boolean | undefined): boolean {
  // Only an explicit true counts; undefined means that the caller says nothing about it.
  return !state.downloadIfMissing && downloadIfMissing === true
}
