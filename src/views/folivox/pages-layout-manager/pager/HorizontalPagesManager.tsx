/**
 * The strip of an edition's pages. The pager moves it; here is what needs the newspaper: which pages are drawn and how
 * well, what is asked of the download engine, and what the reader's layout hears.
 */
import { startTransition } from 'react'
import { stillness } from '../../../../host/animation/stillness'
import { InterstitialsHelper } from '../../../../lib/ads/InterstitialsHelper'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { KEY_GROUPS } from '../../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../../lib/shortcuts/ShortcutManager'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { PageVisibleArea } from '../../../../lib/store/geometry/pager'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Shortcut, type ShortcutProps } from '../../../shared/shortcuts/Shortcut'
import { PageView } from '../page/PageView'
import type { ClickPosition, PageViewHandle, ReaderNavigation, Size, VisiblePagesInfo } from '../pageTypes'
import { ZoomDevice } from '../zoom/ZoomDevice'
import { PageTaps, type TapHandlers } from './PageTaps'
import { getRenderWindows } from './renderWindows'
import { getMarginDividers, getPagesIndexMapping, getVisiblePagesInfo } from './slots'
import { getSnapSize } from './snapSize'
import { joinAreas } from './visibleAreas'
import { type GestureEnd, type PageChange, ZoomViewPager } from './ZoomViewPager'

/**
 * `data` is indexed by page, and so are `firstPage` and the `index` of `onPageChange`. The ids in
 * `range` are a different number, from `getPageId()`, and must not be used to index `data`.
 */
export type HorizontalPagesManagerProps = ShortcutProps &
  TapHandlers & {
    data: readonly Page[]
    newspaper: NewspaperIssue
    size: Size
    textSize?: Size
    firstPage?: number
    /** Of the first page, a double truck. */
    isInSecondHalf?: boolean
    numberOfShowedPages?: number
    fitPageHorizontally?: boolean
    /** How many pages beyond the view are drawn well, and how many more as small pictures. */
    renderedPagesOffset?: number
    renderedLowPagesOffset?: number
    initialEvent?: ClickPosition
    isLandscape?: boolean
    highlightEnabled?: boolean
    navigation: ReaderNavigation
    getCurrentArticle: () => EPaperArticle | undefined
    /** `range` holds the ids of the pages that are drawn well, the current one first. */
    onPageChange: (
      index: number,
      range: number[],
      isScrolling: boolean,
      isZoomed: boolean,
      infos: VisiblePagesInfo,
    ) => void
    /** `isPinch` is absent when the pager has just opened, and false after a zoom by tap or key. */
    onScaleChange: (isZoomed: boolean, scale: number, isPinch?: boolean) => void
    onPanChange: (isZoomed: boolean, visibleAreas: PageVisibleArea[]) => void
    /** The reader wants whole pages again. */
    onUnFit?: () => void
    onLoaded?: () => void
    onUnmounted?: () => void
  }

const MIN_ZOOM = 1
/**
 * Added to the scale by a key for more and taken from it by a key for less.
 */
const KEY_ZOOM_STEP = 0.5
/** Milliseconds in which a new pager comes to rest before it zooms to where the reader was. */
const ZOOM_DELAY = 300

/**
 * Two numberings run through this class. A slot is a place in the strip, a page index a place in
 * `data`, and a double truck has one page index but two neighbouring slots. With a mapping of [0,
 * 1, 1, 2], slots 1 and 2 both show page 1, and page 2 lies in slot 3. The pager speaks in slots,
 * while the page views and the render windows go by page index, so numbers have to pass through
 * `getPageIndex` or `#slotOf` on their way.
 */
export class HorizontalPagesManager extends Shortcut<HorizontalPagesManagerProps> {
  /**
   * Must stay above `viewPagerPosition`, whose initial value is looked up in it. It is worked out
   * once for an instance, from the pages it was created with.
   */
  readonly pagesIndexMapping = getPagesIndexMapping(this.props.data)
  viewPagerPosition = this.#firstSlot()
  /** Of two enlarged pages the one that is looked at. */
  #currentSlot?: number
  /**
   * As the last report of the pager had it. `_onSwipe` compares the next report with it, so that
   * the start and the end of a movement count as changes even when the slot stays the same.
   */
  viewPagerScrolling = false
  /**
   * True until a pager has made its first report. Until then `_onSwipe` reports a page even if the
   * slot is the known one, `firstPage` may decide which page of a pair is reported, and
   * `#zoomToClick` may start its timer.
   */
  firstRender = true
  /**
   * By page index, so both halves of a double truck lead to one view. The ref callbacks in
   * `_renderItem` fill and empty it, and a page that isn't mounted has no entry.
   */
  readonly pageRefs = new Map<number, PageViewHandle>()
  /** How many of them the last report has reached: most are laid out after the first ones. */
  #reachedPages = 0
  pagesViewPager: ZoomViewPager | null = null
  /**
   * Where the pages lay when they last rested. It is undefined before the first rest, which
   * therefore counts as a pan unless a change of scale came with it.
   */
  lastPanCoordinates?: { x: number; y: number }

  readonly _isRtl = PlatformUtils.isRTL()
  readonly #taps = new PageTaps(this)
  #graphSize = getFolivoxConfig().getGraphSize()
  #configListener?: ListenerId
  #zoomTimer?: ReturnType<typeof setTimeout>
  /**
   * The newest end of a gesture, compared by identity: a `#rest` that wakes up with another one
   * gives up.
   */
  #lastEnd?: GestureEnd
  /** Since the pages last rested. */
  #hasScaled = false

  // Slots and pages

  getPageIndex(slot: number): number | undefined {
    return this.pagesIndexMapping[slot]
  }
  getPage(slot: number): Page | undefined {
    // A slot without a page becomes -1, which no array has as an index, so the result is undefined
    // instead of a wrong page.
    return this.props.data[this.getPageIndex(slot) ?? -1]
  }
  getPageView(slot: number): PageViewHandle | undefined {
    return this.pageRefs.get(this.getPageIndex(slot) ?? -1)
  }
  getCurrentPage(): Page | undefined {
    return this.getPage(this.viewPagerPosition)
  }
  /** A page is printed from left to right, whichever way the paper is read. */
  isRightHalf(slot: number): boolean {
    // With a mapping of [0, 1, 1, 2] read from left to right, slot 2 is a right half, as slot 1
    // before it shows page 1, too. Read from right to left the slots run the other way: slot 1 is
    // the right half, because slot 2 lies on its left. The check for undefined keeps two empty
    // slots from passing as one page.
    const neighbour = this.getPageIndex(this._isRtl ? slot + 1 : slot - 1)
    return neighbour !== undefined && neighbour === this.getPageIndex(slot)
  }
  #slotOf(pageIndex: number, isInSecondHalf = false): number {
    // `indexOf` finds the first slot of a double truck, and the second half is the one after it.
    // With [0, 1, 1, 2], page 1 gives slot 1, or 2 for its second half. The second half of a
    // single page is ignored, and an index that isn't in the mapping gives -1.
    const slot = this.pagesIndexMapping.indexOf(pageIndex)
    return isInSecondHalf && this.getPageIndex(slot + 1) === pageIndex ? slot + 1 : slot
  }

  #firstSlot(): number {
    return this.#slotOf(this.props.firstPage ?? 0, this.props.isInSecondHalf)
  }

  // Commands

  scrollTo(pageIndex: number, isInSecondHalf?: boolean): void {
    if (!this.pagesViewPager) return
    const slot = this.#slotOf(pageIndex, isInSecondHalf)
    // Or it would be blank when the pager gets there.
    if (Math.abs(slot - this.viewPagerPosition) > 1) this.pageRefs.get(pageIndex)?.showLow(true)
    this.pagesViewPager.scrollTo(slot)
  }
  scrollToPrev(): void {
    this.pagesViewPager?.scrollToPrev()
  }
  scrollToNext(): void {
    this.pagesViewPager?.scrollToNext()
  }

  // Reports of the pager

  readonly _onSwipe = (change: PageChange): void => {
    // Runs at each report, also one that changes nothing: what was queued belongs to the place the
    // reader is leaving.
    EventRegister.emit('FOLIVOX_CLEAR_HIGH_RES_QUEUE')
    const { index, current, isScrolling } = change
    // A new slot, another page looked at, or a start or stop of the movement goes through
    // `#changePage`, which tells the layout and draws. Otherwise the pages around are drawn again
    // if the number of mounted views has changed since the last drawing, and the layout hears
    // nothing.
    const isOther =
      index !== this.viewPagerPosition ||
      current !== this.#currentSlot ||
      isScrolling !== this.viewPagerScrolling
    if (isOther || this.firstRender) {
      this.#changePage(change)
      // Cleared after `#changePage`, which still needs it to prefer the page the reader came from.
      this.firstRender = false
    } else if (this.pageRefs.size !== this.#reachedPages) this.#drawAround(change)
    // Set after drawing, because `#drawAround` compares the new slot with this old one to tell
    // which way the reader goes. Set earlier, no movement would ever count as forward.
    this.viewPagerPosition = index
    this.#currentSlot = current
    this.viewPagerScrolling = isScrolling
  }

  #changePage(change: PageChange) {
    const { index, current, isScrolling, scale } = change
    const { data, numberOfShowedPages = 1, getCurrentArticle, onPageChange } = this.props
    const page = this.getPageIndex(index) ?? 0
    const windows = this.#drawAround(change)

    // In the order in which they are read. The pager tells the one on the left.
    const isPair = numberOfShowedPages === 2
    // Read from right to left, a pair reported as slot 5 begins with slot 4, so `first` is 4 and
    // `second` 5. If there is no page in slot 4, slot 5 itself is the first and 6 the second. Read
    // from left to right, slot 4 gives 4 and 5.
    const first = isPair && this._isRtl && this.getPage(index - 1) ? index - 1 : index
    const second = first === index ? index + 1 : index
    const secondPage = isPair ? this.getPage(second) : undefined
    // A turned device must not lead the reader to the page beside his own.
    const wasThere = this.firstRender && this.getPageIndex(second) === this.props.firstPage
    // The second page of a pair is reported as the current one if the reader came in on it or the
    // current article is on it. Without a pair `secondPage` is undefined and this is never true.
    const isReaders = secondPage && (wasThere || getCurrentArticle()?.getPageId() === secondPage.getPageId())
    const isZoomed = scale > MIN_ZOOM
    const infos = getVisiblePagesInfo(data, this.pagesIndexMapping, index, numberOfShowedPages, this._isRtl)
    const dividers = getMarginDividers(infos)
    this.pagesViewPager?.reduceMargins(dividers.left, dividers.right)
    // The windows hold page indexes and the layout wants ids. The pages ahead come first, and an
    // index beyond the data is dropped. The `index` in here is a page, not the slot of the same
    // name above.
    const range = [...windows.midAhead, ...windows.midBehind].flatMap(index => data[index]?.getPageId() ?? [])
    // The reader's own page on the second side goes first, then on enlarged pages the one that is
    // looked at, else the first of the pair. `page` stands in when that slot has no page.
    const reported = this.getPageIndex(isReaders ? second : isZoomed ? current : first) ?? page
    onPageChange(reported, range, isScrolling, isZoomed, infos)
  }

  #drawAround({ index, visibleAreas, isScrolling }: PageChange) {
    const { data, numberOfShowedPages = 1 } = this.props
    const { renderedPagesOffset = 2, renderedLowPagesOffset = 3 } = this.props
    const windows = getRenderWindows({
      page: this.getPageIndex(index) ?? 0,
      pages: data.length,
      numberOfShowedPages,
      isRtl: this._isRtl,
      renderedPagesOffset,
      renderedLowPagesOffset,
      isForward: index > this.viewPagerPosition,
    })
    // Pages in view are passed over below: `#showSharp` has them drawn once the strip rests, and
    // drawing them here could replace that with a lesser picture.
    const visible = new Set(visibleAreas.map(area => this.getPageIndex(area.index)))
    // Remembered at each drawing, so that `_onSwipe` can tell whether views have been mounted or
    // removed since.
    this.#reachedPages = this.pageRefs.size
    const draw = (pages: number[], form: 'show' | 'showLow', downloadIfMissing: boolean) => {
      for (const page of pages) {
        if (!visible.has(page)) later(this.pageRefs.get(page), view => view[form](downloadIfMissing))
      }
    }
    // While the strip moves, pages ahead are drawn from what is there already, without downloads,
    // and in the better form only if the setup allows it. Pages behind wait until it rests. Then
    // everything in the windows is drawn and may be downloaded.
    if (!isScrolling || getActivePSetup().loadMidResOnScroll) draw(windows.midAhead, 'show', !isScrolling)
    draw(windows.lowAhead, 'showLow', !isScrolling)
    if (!isScrolling) {
      draw(windows.midBehind, 'show', true)
      draw(windows.lowBehind, 'showLow', true)
    }
    // Hiding is done during the movement, too. The first and the last page of the low window still
    // stay, since the comparison leaves the borders out.
    for (const [page, view] of this.pageRefs) {
      if (page < windows.startLow || page > windows.endLow) later(view, () => view.hide())
    }
    return windows
  }

  readonly _onGestureStart = (): void => {
    EventRegister.emit('FOLIVOX_VIEWPAGER_GESTURE_START')
    EventRegister.emit('FOLIVOX_PAUSE_HIGH_RES_QUEUE')
    for (const view of this.pageRefs.values()) view.showBorder()
  }

  /**
   * The queue that `_onGestureStart` paused is started again before anything else, also when there
   * is no end to look at or the strip still scrolls. Returning earlier would leave it paused.
   */
  readonly _onGestureEnd = (end?: GestureEnd): void => {
    EventRegister.emit('FOLIVOX_RESTART_HIGH_RES_QUEUE')
    if (!end || end.isScrolling) return
    const { scale, isPan, isPinch } = end
    if (!isPan) this.props.onScaleChange(scale > MIN_ZOOM, scale, isPinch)
    // Stays set through the later ends of the same gesture until `#tellPan` clears it. A pinch can
    // close with an end that is a pan, and the scale change before it would otherwise be
    // forgotten.
    this.#hasScaled ||= !isPan
    this.#rest(end)
  }

  /**
   * Pages get sharp where the reader sees them once all has come to rest. One gesture has several ends, for its scale and
   * both directions, and only the last one knows where the pages are.
   */
  async #rest(end: GestureEnd) {
    this.#lastEnd = end
    await stillness.wait()
    // A later end has replaced this one, or the unmounting has cleared the field. Of several ends
    // that wait together, the newest alone goes on to tell the pan and ask for sharp pages.
    if (end !== this.#lastEnd) return
    this.#tellPan(end)
    this.#showSharp(end.visibleAreas, end.scale, end.nativeEvent._width)
  }

  /** Two fingers that enlarge the pages move them, too: that is no pan. */
  #tellPan({ x, y, scale, visibleAreas }: GestureEnd) {
    const last = this.lastPanCoordinates
    // `last` is undefined at the first rest, so `x` differs from it and `last.y` isn't reached.
    // The new place is stored below even if the scale has changed, so that the next pan is
    // measured from where the pages came to lie.
    const isPan = !this.#hasScaled && (x !== last?.x || y !== last.y)
    this.#hasScaled = false
    this.lastPanCoordinates = { x, y }
    if (isPan) this.props.onPanChange(scale > MIN_ZOOM, visibleAreas)
  }

  #showSharp(visibleAreas: PageVisibleArea[], scale: number, slotWidth: number) {
    // Slots without a page drop out here, so that each area joined below has a page to go to.
    const areas = visibleAreas.flatMap(area => {
      const pageId = this.getPageIndex(area.index)
      return pageId === undefined ? [] : { ...area, pageId }
    })
    const joined = joinAreas(areas, slotWidth)
    for (const area of joined) {
      const view = this.pageRefs.get(area.pageId)
      // An area is measured within its slot, but a view draws the double truck as a whole. With
      // slots 400 wide, x = 50 on the right half is 450 on the truck.
      const x = this.isRightHalf(area.index) ? area.x + slotWidth : area.x
      view?.showHr({ ...area, x, scale, downloadIfMissing: true })
      if (area === joined.at(-1)) view?.hideBorder()
    }
  }

  readonly _onFit = (): void => {
    EventRegister.emit('FOLIVOX_FOOTER_BUTTON_HIDE')
    this.#showNavigation(false)
  }
  readonly _onUnFit = (): void => this.#showNavigation(true)
  readonly _onToggleFit = (): void => this.props.onUnFit?.()
  readonly _onPanBottomReached = (): void => EventRegister.emit('FOLIVOX_FOOTER_BUTTON_HIDE')
  readonly _onSwipeOnLastPage = (): void => {
    if (this.props.newspaper.getEditionModel()?.hasSpecialSections) {
      EventRegister.emit('FOLIVOX_OPEN_SPECIAL_SECTION')
    }
  }

  #showNavigation(visible: boolean) {
    // Compared with undefined below and not tested for truth, so that a page with the id 0 would
    // be told as well.
    const pageId = this.getCurrentPage()?.getPageId()
    if (pageId !== undefined) EventRegister.emit('FOLIVOX_SHOW_NAVIGATION_BUTTONS', { pageId, visible })
  }

  // Keys

  override handleShortcut(): readonly ShortcutEntry[] {
    return this._handleShortcut()
  }

  _handleShortcut(): readonly ShortcutEntry[] {
    const { ZOOM_TO_DURATION } = ZoomDevice.constants
    const { LEFT, RIGHT, UP, DOWN, PAGE_UP, PAGE_DOWN, MORE, LESS } = KEY_GROUPS
    // The pager is looked up when the key is pressed, not when the entries are made, as it may be
    // replaced in between. Without one the promise is rejected, else it comes from
    // `getCallbackRepeatPromise`, with the length of the movement where one is given.
    const entry = (keys: readonly string[], act: (pager: ZoomViewPager) => void, duration?: number) => ({
      keys,
      callbackRepeat: () => {
        if (!this.pagesViewPager) return Promise.reject(new Error('There are no pages'))
        act(this.pagesViewPager)
        return this.getCallbackRepeatPromise(duration)
      },
    })
    const goBack = (pager: ZoomViewPager) => pager.scrollToPrev()
    const goOn = (pager: ZoomViewPager) => pager.scrollToNext()
    // The arrows lead to what lies on their side.
    const [toLeft, toRight] = this._isRtl
      ? [
          { keys: PAGE_UP, turn: goOn },
          { keys: PAGE_DOWN, turn: goBack },
        ]
      : [
          { keys: PAGE_DOWN, turn: goBack },
          { keys: PAGE_UP, turn: goOn },
        ]
    // On enlarged pages the keys for left and right, and the page keys joined to them, move the
    // view within the strip. At rest size they turn the page. Up and down pan at either size.
    return [
      entry(
        [...LEFT, ...toLeft.keys],
        pager => (pager.isScaled() ? pager.panToLeft() : toLeft.turn(pager)),
        ZOOM_TO_DURATION,
      ),
      entry(
        [...RIGHT, ...toRight.keys],
        pager => (pager.isScaled() ? pager.panToRight() : toRight.turn(pager)),
        ZOOM_TO_DURATION,
      ),
      entry(UP, pager => pager.panToUp(), ZOOM_TO_DURATION),
      entry(DOWN, pager => pager.panToDown(), ZOOM_TO_DURATION),
      entry(MORE, pager => pager.zoomToCenter(KEY_ZOOM_STEP)),
      entry(LESS, pager => pager.zoomToCenter(-KEY_ZOOM_STEP)),
    ]
  }

  // Life

  override componentDidMount(): void {
    super.componentDidMount()
    this.#configListener = EventRegister.on('FOLIVOX_CONFIG_CHANGE', () => {
      const graphSize = getFolivoxConfig().getGraphSize()
      // Other changes of the configuration arrive here as well and need no drawing. The graph size
      // is neither a property nor state, so React has to be told by `forceUpdate`.
      if (graphSize === this.#graphSize) return
      this.#graphSize = graphSize
      this.forceUpdate()
    })
  }

  override componentDidUpdate({ firstPage }: HorizontalPagesManagerProps): void {
    // This asks for no scrolling. It sets the slot that the next rendering hands to the pager as
    // its initial page; to move an open pager, `scrollTo` is needed.
    if (firstPage !== this.props.firstPage) this.viewPagerPosition = this.#firstSlot()
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.rm(this.#configListener)
    clearTimeout(this.#zoomTimer)
    // A `#rest` that still waits now finds another value than its own end and stops, instead of
    // calling the handlers of a layout that has let go of the pages.
    this.#lastEnd = undefined
    this.props.onUnmounted?.()
  }

  // Drawing

  readonly _getPageDips = (): number => FolivoxUtils.getHorizontalPageDips(this.getCurrentPage())

  override render() {
    const { data, size, fitPageHorizontally = false, numberOfShowedPages = 1 } = this.props
    // The first page stands for all: its size gives the strip its slots, its largest zoom and its
    // snapping. Without a size for it, nothing is drawn.
    const first = FolivoxUtils.getPageViewSize(data[0], size, fitPageHorizontally, numberOfShowedPages)
    if (!first) return null
    const { scaledWidth, scaledHeight, maxZoom } = first
    const zoomingFactor = FolivoxUtils.getZoomingFactor()
    return (
      <ZoomViewPager
        // What the strip is measured by never changes under it.
        key={`${size.width}_${size.height}`}
        ref={this.#takePager}
        size={size}
        contentSize={{ width: scaledWidth, height: scaledHeight }}
        data={data}
        nPages={this.pagesIndexMapping.length}
        numberOfShowedPages={numberOfShowedPages}
        initialPage={this.viewPagerPosition}
        isRtl={this._isRtl}
        fitX={fitPageHorizontally}
        minScale={MIN_ZOOM}
        maxScale={maxZoom * zoomingFactor}
        zoomingFactor={zoomingFactor}
        dipsScale={this._getPageDips}
        snapSize={getSnapSize(data[0], scaledWidth, size)}
        lockPanIfNotZoomedByDegrees={getActivePSetup().lockPanIfNotZoomedByDegrees ?? [0, 90]}
        singleTapToZoom={this.props.isSingleTapToZoomEnabled}
        twoFingerTapEnabled={this._isTwoFingersTapEnabled}
        clickPosition={this.props.initialEvent}
        spinnerColor={FolivoxUtils.getSpinnerColor()}
        cssContainerClasses={CONTAINER_CLASSES}
        onLoaded={this.props.onLoaded}
        renderItem={this._renderItem}
        onPageChange={this._onSwipe}
        onGestureStart={this._onGestureStart}
        onGestureEnd={this._onGestureEnd}
        onFit={this._onFit}
        onUnFit={this._onUnFit}
        onToggleFit={this._onToggleFit}
        onPanBottomReached={this._onPanBottomReached}
        onSwipeOnLastPage={this._onSwipeOnLastPage}
        onExtraTap={this.#taps._onExtraPress}
        onSingleTap={this.#taps._onSingleTap}
        onDoubleTap={this.#taps._onDoubleTap}
        onTwoFingersTap={this.#taps._onTwoFingersTap}
        onLongPress={this.#taps._onLongPress}
      />
    )
  }

  /**
   * Kept in a field so that React sees the same ref at each rendering. A function made in `render`
   * would be called again every time and set `firstRender` back although the pager is the old one.
   */
  readonly #takePager = (pager: ZoomViewPager | null) => {
    this.pagesViewPager = pager
    // Its pages are new, too.
    if (pager) this.firstRender = true
  }

  readonly _isTwoFingersTapEnabled = (): boolean => getFolivoxConfig().twoFingersTapToArticle

  readonly _renderItem = ({ item, index, slotSize, viewSize }: PageItem) => {
    const { newspaper, navigation, getCurrentArticle, textSize, isLandscape, highlightEnabled } = this.props
    // Pages out of view start hidden and with the small picture. From then on `#drawAround` and
    // `#showSharp` decide through the views' handles.
    const isVisible = this.#isVisibleAtStart(index)
    const isCurrent = index === this.getPageIndex(this.viewPagerPosition)
    return (
      <PageView
        key={item.getPageId()}
        ref={view => {
          // This function is new at each rendering, so React calls the old one with null and then
          // this one with the view. The entry is gone for a moment and comes back within the same
          // commit.
          if (view) this.pageRefs.set(index, view)
          else this.pageRefs.delete(index)
        }}
        newspaper={newspaper}
        page={item}
        pdfThumbnailRatio={this.#getPdfThumbnailRatio(item, viewSize)}
        navigation={navigation}
        getCurrentArticle={getCurrentArticle}
        showOnlyLow={!isVisible}
        hidePage={!isVisible}
        showHR={InterstitialsHelper.hasAdOverPage(item)}
        slotSize={slotSize}
        size={viewSize}
        textSize={textSize}
        isLandscape={isLandscape}
        showBorder={this._needToShowBorderOnPage(item)}
        highlightEnabled={highlightEnabled}
        onMounted={isCurrent ? this.#zoomToClick : undefined}
      />
    )
  }

  readonly #zoomToClick = () => {
    if (!this.firstRender) return
    // The timer is kept for `componentWillUnmount` to clear. The pager is looked up when it fires,
    // since another may have taken its place by then.
    this.#zoomTimer = setTimeout(() => this.pagesViewPager?.zoomToClickedPosition(), ZOOM_DELAY)
  }

  /** With two pages in view the neighbour on the same spread is seen, too. */
  #isVisibleAtStart(pageIndex: number): boolean {
    const current = this.viewPagerPosition
    if (pageIndex === this.getPageIndex(current)) return true
    if (this.props.numberOfShowedPages !== 2) return false
    // Slot 0 goes with 1. After that an odd slot goes with the even one that follows: 3 looks to
    // 4, and 4 back to 3.
    const neighbour = current === 0 ? 1 : current % 2 === 0 ? current - 1 : current + 1
    return this.#slotOf(pageIndex) === neighbour
  }

  /** Text of a page that is drawn smaller or larger than its picture is rendered with more room. */
  #getPdfThumbnailRatio(page: Page, { width }: Size): number {
    const { pdfThumbnailRatio } = getActivePSetup()
    if (this.props.fitPageHorizontally) return pdfThumbnailRatio
    const { pageWidth } = FolivoxUtils.getPageSizeFixed(this.props.newspaper.getEditionModel(), page)
    // A page 400 wide in a view of 500 adds 0.25, and so does a view of 300, since the distance
    // from 1 counts. A double truck is measured by half its width, one printed page. Pages fitted
    // to the width keep the plain ratio.
    return pdfThumbnailRatio + Math.abs(width / (page.isDoubleTruck() ? pageWidth / 2 : pageWidth) - 1)
  }

  /** Where the paper is folded or a section ends. */
  _needToShowBorderOnPage(page: Page): boolean {
    const label = page.getPage()
    if (page.isDoubleTruck() || PageUtils.getPageNumberFromPage(label) % 2 === 1) return true
    const next = PageUtils.getNextPage(page, this.props.newspaper.getPages())
    // Called without its object below, so it must not rely on `this`. An even page with nothing
    // after it gets no border.
    const { getSectionLetterFromPage } = PageUtils
    return !!next && getSectionLetterFromPage(next.getPage()) !== getSectionLetterFromPage(label)
  }
}

/** Drawing a page gives way to the movement of the strip. */
function later(view: PageViewHandle | undefined, draw: (view: PageViewHandle) => void) {
  // `startTransition` runs the function at once, but state that is set in it is rendered with low
  // priority, and React may interrupt that for more urgent work. Pages that aren't mounted are
  // passed over.
  if (view) startTransition(() => draw(view))
}

type PageItem = { item: Page; index: number; slotSize: Size; viewSize: Size }

/**
 * Outside of `render`, so that the pager gets the same array each time.
 */
const CONTAINER_CLASSES = ['folivox-pages-container']
