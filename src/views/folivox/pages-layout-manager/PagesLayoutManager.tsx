/** The pages of the open issue, and over them their numbers and the buttons that lead from page to page. */
import { StyleSheet, View } from 'react-native'
import { InterstitialsHelper } from '../../../lib/ads/InterstitialsHelper'
import { sendFolivoxGoToLastPageEvent } from '../../../lib/analytics/FolivoxAnalytics'
import type { Navigation } from '../../../lib/buttons/models/Navigation'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import { KEY_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { type Page, SYMBOL_PAGE_STOP } from '../../../lib/store/model/Page'
import { PageUtils } from '../../../lib/store/model/PageUtils'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { Shortcut } from '../../shared/shortcuts/Shortcut'
import { type NavigationState, PagesNavigation } from './navigation/PagesNavigation'
import { HorizontalPagesManager, type HorizontalPagesManagerProps } from './pager/HorizontalPagesManager'
import type { ClickPosition, VisiblePagesInfo } from './pageTypes'

/**
 * Draws the pager with the navigation over it and keeps the two in step. Commands run from the
 * buttons, keys and public methods through `horizontalPagesManagerRef` to the pager. Its answers
 * come back through `_updateViews`, which stores `currentIndex` and `infos`; the labels,
 * visibility tests and section jumps all read these two. Turning a page therefore needs no redraw
 * here, as the navigation is updated through its ref. A redraw happens for a few props only, and
 * it sets `currentIndex` again from `currentPageId`.
 */
type PagesLayoutManagerProps = Omit<
  HorizontalPagesManagerProps,
  'data' | 'newspaper' | 'firstPage' | 'renderedPagesOffset' | 'renderedLowPagesOffset' | 'onPageChange'
> & {
  /**
   * Without it `getPages` is empty, and neither pager nor navigation is drawn.
   */
  newspaper?: NewspaperIssue
  /**
   * Read in the constructor and on each render. A new value alone causes no redraw, so moving a
   * mounted pager takes `navigateToPage`.
   */
  currentPageId?: number
  /** The pager has come to rest on these: the ids of all pages that it keeps ready, the current one first. */
  onPageRangeChange: (range: number[], infos: VisiblePagesInfo) => void
  /** Without `isInSecondHalf` both halves of a double truck are in view. */
  onPageChange?: (pageId: number, isZoomed: boolean, isInSecondHalf?: boolean) => void
  /** Whether the buttons slide away. */
  animateButtons: () => boolean
  bgColor?: string
  textColor?: string
  /**
   * Counts as true when left out.
   */
  pageNumberTop?: boolean
  isSpecialSection?: boolean
  navigationModel?: Navigation
}

export class PagesLayoutManager extends Shortcut<PagesLayoutManagerProps> {
  /**
   * An id that is missing or unknown starts at index 0.
   */
  currentIndex = this.getPageIndexById(this.props.currentPageId)
  /**
   * Undefined until the pager's first report. Until then both labels are undefined and no page
   * counts as visible.
   */
  infos?: VisiblePagesInfo
  /**
   * Both refs are filled by `_onRef`. While they are null, commands to the pager and updates of
   * the navigation do nothing.
   */
  horizontalPagesManagerRef: HorizontalPagesManager | null = null
  pagesNavigationRef: PagesNavigation | null = null
  /** The paper can correct them while they are read. */
  #drawnPages: readonly Page[] = []
  #listeners: ListenerId[] = []

  // Commands

  navigateToPage(pageId: number, isInSecondHalf?: boolean): void {
    // The index moves at once, ahead of the pager's report, so code that reads it in between
    // already sees the target. An unknown id leads to the first page.
    this.currentIndex = this.getPageIndexById(pageId)
    this.goToPage(this.currentIndex, isInSecondHalf)
  }
  goToPage(index: number, isInSecondHalf?: boolean): void {
    this.horizontalPagesManagerRef?.scrollTo(index, isInSecondHalf)
  }
  goToPrevPage(): void {
    this.horizontalPagesManagerRef?.scrollToPrev()
  }
  goToNextPage(): void {
    this.horizontalPagesManagerRef?.scrollToNext()
  }

  /** The labels as the reader sees them. */
  getLeftPage(): string | undefined {
    return getLabel(this.infos?.left)
  }
  getRightPage(): string | undefined {
    return getLabel(this.infos?.right)
  }

  getPages(): Page[] {
    return this.props.newspaper?.getPages() ?? []
  }
  /**
   * `findIndex` gives -1 for an unknown id, which is raised to 0. An empty list gives 0 as well,
   * so index 0 does not prove that there is a page.
   */
  getPageIndexById(id: number | undefined): number {
    return Math.max(
      0,
      this.getPages().findIndex(page => page.getPageId() === id),
    )
  }

  // The buttons

  readonly _onGoToLeftPagePress = (): void => this.goToPrevPage()
  readonly _onGoToRightPagePress = (): void => this.goToNextPage()
  readonly _onGoToFirstPage = (): void => this.goToPage(0)
  /**
   * Also the fallback of `_goToNextSection`, so the event is sent in that case too. It needs both
   * the edition and a last page.
   */
  readonly _onGoToLastPage = (): void => {
    const pages = this.getPages()
    this.goToPage(pages.length - 1)
    const [edition, last] = [this.props.newspaper?.getEditionModel(), pages.at(-1)]
    if (edition && last) sendFolivoxGoToLastPageEvent(edition, last)
  }
  readonly _onGoToMainEdition = (): void => EventRegister.emit('FOLIVOX_ON_LOAD_MAIN_EDITION_FROM_SPECIAL')

  readonly _goToNextSection = (): void => {
    const pages = this.getPages()
    // The right side lies furthest ahead, so its section counts; the left one stands in when the
    // right side has no label.
    const section = sectionOf(this.getRightPage() || this.getLeftPage())
    // A section that begins on the right is in view already.
    const isAhead = (page: Page, index: number) => index > this.currentIndex && !this.#isVisible(page)
    // Takes the first page ahead that is a stop or belongs to another section. With indexes 4 and
    // 5 in view, both in section A, index 6 in A and 7 in B, it passes over 6 and returns 7.
    const next = pages.findIndex(
      (page, index) => isAhead(page, index) && (isStop(page) || sectionOf(page.getPage()) !== section),
    )
    // Nothing but the same section follows, so the jump ends at the last page.
    if (next < 0) this._onGoToLastPage()
    else this.goToPage(next)
  }

  /** To the beginning of this section or, from there, of the one before. */
  readonly _goToPreviousSection = (): void => {
    const pages = this.getPages()
    // Undefined when the issue has no pages; there is nowhere to go then.
    const current = pages[this.currentIndex]
    if (!current) return
    const section = sectionOf(current.getPage())
    // A page begins a section if it is a stop, is numbered 1, or is in the current section while
    // its predecessor is not. Index 0 has no predecessor, so the last test fails there, and the
    // fallback to 0 below covers it.
    const isBeginning = (page: Page, index: number) => {
      const { section: own, number } = FolivoxUtils.parsePageInfo(page.getPage())
      const before = pages[index - 1]
      return (
        isStop(page) ||
        number === 1 ||
        // Its numbers may begin higher.
        (own === section && !!before && sectionOf(before.getPage()) !== section)
      )
    }
    // The current page is left out of the search, which is why a second press moves on to an
    // earlier section. With A at indexes 0 to 3 and B at 4 to 7, index 6 leads to 4; from 4 the
    // search covers 0 to 3 and finds A's page 1 at 0. A page without a section leads straight to
    // the first page.
    const target = section ? pages.slice(0, this.currentIndex).findLastIndex(isBeginning) : 0
    // No beginning found gives -1, which becomes the first page.
    this.goToPage(Math.max(0, target))
  }

  override handleShortcut(): readonly ShortcutEntry[] {
    return this._handleShortcut()
  }

  /**
   * The HOME and END keys step by section here, not to the ends of the issue.
   */
  _handleShortcut(): readonly ShortcutEntry[] {
    // The jump comes first; the promise is then returned to the shortcut code as the callback's
    // result.
    const repeating = (go: () => void) => () => {
      go()
      return this.getCallbackRepeatPromise()
    }
    return [
      { keys: KEY_GROUPS.HOME, callbackRepeat: repeating(this._goToPreviousSection) },
      { keys: KEY_GROUPS.END, callbackRepeat: repeating(this._goToNextSection) },
    ]
  }

  // What the pager reports

  readonly _updateViews = (
    index: number,
    range: number[],
    isScrolling: boolean,
    isZoomed: boolean,
    infos: VisiblePagesInfo,
  ): void => {
    // Both fields must be set before the calls below, which read them instead of taking them as
    // arguments.
    this.currentIndex = index
    this.infos = infos
    // During a scroll only the navigation follows. The owner and the interstitials hear of a page
    // once the pager reports that it is no longer scrolling.
    if (!isScrolling) this.#tellPage(range, isZoomed, infos)
    this.pagesNavigationRef?.updateNavigationLayout(this._getPagesNavigationState())
  }

  #tellPage(range: number[], isZoomed: boolean, infos: VisiblePagesInfo) {
    // Two pages are assumed when the prop is left out, as elsewhere in this class.
    const { onPageRangeChange, onPageChange, numberOfShowedPages = 2 } = this.props
    const pages = this.getPages()
    const index = this.currentIndex
    onPageRangeChange?.(range, infos)
    const page = pages[index]
    // A double truck is one page object that can fill both sides. Two matches mean that it is
    // wholly in view, so `half` stays undefined and no half is reported. With a single match, that
    // side's `isDTRightSide` is passed on.
    const halves = [infos.left, infos.right].filter(side => side?.page === page)
    const half = halves.length === 1 ? halves[0] : undefined
    if (page) onPageChange?.(page.getPageId(), isZoomed, half?.isDTRightSide)
    // A double truck that fills both sides is listed twice.
    const visible = [infos.left.page, infos.right?.page].filter(page => page !== undefined)
    // The pages just before the current one: two in a two-page view, otherwise one. At index 6
    // these are 4 and 5, or only 5; at index 1 the lower bound is held at 0, and at index 0 the
    // list is empty.
    const previous = pages.slice(Math.max(0, index - (numberOfShowedPages === 2 ? 2 : 1)), index)
    InterstitialsHelper.getInterstitialEpaper(visible, previous, this._isLastPageVisible())
  }

  _isFirstPageVisible(): boolean {
    return this.#isVisible(this.getPages()[0])
  }
  _isLastPageVisible(): boolean {
    return this.#isVisible(this.getPages().at(-1))
  }
  /**
   * Compares ids and not objects, so a page object that was replaced by another with the same id
   * still matches. False for no page and before the first report.
   */
  #isVisible(page: Page | undefined): boolean {
    const { left, right } = this.infos ?? {}
    return !!page && [left, right].some(side => side?.page?.getPageId() === page.getPageId())
  }
  /** Of enlarged pages only a part is in view. */
  isWhollyVisible(page: Page): boolean {
    // With no pager mounted nothing counts as enlarged, and the answer rests on the last report
    // alone.
    return !this.horizontalPagesManagerRef?.pagesViewPager?.isScaled() && this.#isVisible(page)
  }

  _getPagesNavigationState(): NavigationState {
    // The setting hides the buttons in both directions; otherwise each direction loses its buttons
    // once the issue's first or last page is in view. The page numbers do not depend on it.
    const isHidden = getFolivoxConfig().pagesNavigationButtonsHidden()
    return {
      leftPageNumber: this.getLeftPage(),
      leftPageNumberIsHidden: false,
      rightPageNumber: this.getRightPage(),
      rightPageNumberIsHidden: (this.props.numberOfShowedPages ?? 2) < 2,
      leftNavigationIsHidden: isHidden || this._isFirstPageVisible(),
      rightNavigationIsHidden: isHidden || this._isLastPageVisible(),
      animateButtons: this.props.animateButtons(),
    }
  }

  // Life

  override componentDidMount(): void {
    super.componentDidMount()
    // The ids are kept so that unmounting can remove exactly these handlers.
    this.#listeners = [
      EventRegister.on('FOLIVOX_SHOW_NAVIGATION_BUTTONS', ({ visible }) =>
        this.pagesNavigationRef?.updateVisibility(visible),
      ),
      EventRegister.on('FOLIVOX_CONFIG_CHANGE', this.#takeConfig),
    ]
  }

  /**
   * Only a change of the button layout matters here; other changes of the configuration leave the
   * navigation as it is.
   */
  readonly #takeConfig = ({ previousConfig }: AppEvents['FOLIVOX_CONFIG_CHANGE']) => {
    if (previousConfig.pagesNavigationButtonsLayout === getFolivoxConfig().pagesNavigationButtonsLayout)
      return
    this.pagesNavigationRef?.updateNavigationLayout(this._getPagesNavigationState())
  }

  /** The pager turns its pages by itself. */
  override shouldComponentUpdate(next: PagesLayoutManagerProps): boolean {
    // Props that are not compared, such as callbacks, colours and `currentPageId`, do not cause a
    // redraw. Methods here still read their latest values from `this.props`, but the children keep
    // what the last render gave them. The pages are compared with `#drawnPages`, because a list
    // changed in place would be equal to itself.
    const { props } = this
    return (
      next.isLandscape !== props.isLandscape ||
      next.fitPageHorizontally !== props.fitPageHorizontally ||
      next.numberOfShowedPages !== props.numberOfShowedPages ||
      !JSUtils.areEqualShallow(next.newspaper, props.newspaper) ||
      !JSUtils.areEqualShallow(next.newspaper?.getPages() ?? [], this.#drawnPages) ||
      !JSUtils.equals(next.size, props.size) ||
      !JSUtils.equals(next.initialEvent, props.initialEvent)
    )
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.emit('FOLIVOX_CLEAR_HIGH_RES_QUEUE')
    // Handlers left registered would go on being called for a component that is gone.
    this.#listeners.forEach(EventRegister.rm)
  }

  // Drawing

  #getInitialEvent(): ClickPosition | undefined {
    const { initialEvent, fitPageHorizontally, size } = this.props
    if (!initialEvent) return undefined
    // The factor from the event's page size to the present one, along the side that is fitted. A
    // width of 400 in the event and 800 now gives 2.
    const scale = fitPageHorizontally ? size.width / initialEvent.width : size.height / initialEvent.height
    // The event is spread last, so a `scale` or `disableZoomFactor` of its own wins over these
    // defaults.
    return { scale, disableZoomFactor: false, ...initialEvent }
  }

  /** How many pages are kept ready on each side, and how many more as small pictures. */
  #getOffsets() {
    const { newspaper, numberOfShowedPages = 2, isTextModeOpen } = this.props
    const { midPagesToRender, lowPagesToRender } = getActivePSetup()
    // Two pages in view need at least one more on each side: 0 becomes 1, 1 becomes 2, and 2 or
    // more stay. In any other view the setting is used unchanged.
    const widened = (pages: number) => (pages < 2 && numberOfShowedPages === 2 ? pages + 1 : pages)
    // In low mode no further pages are kept ready in the middle quality, while the small pictures
    // stay. An open text mode drops the small ones instead.
    const isLow = FolivoxUtils.isModeLow(newspaper?.getDbNetwork() || undefined)
    return {
      renderedPagesOffset: isLow ? 0 : widened(midPagesToRender),
      renderedLowPagesOffset: isTextModeOpen?.() ? 0 : widened(lowPagesToRender),
    }
  }

  override render() {
    // The key of the outer view contains the number of pages, the fit and the orientation, so a
    // change of one of them mounts pager and navigation anew.
    const { newspaper, currentPageId, numberOfShowedPages = 2, fitPageHorizontally, isLandscape } = this.props
    // A redraw trusts the owner's id over the pager's last report. The owner has to follow
    // `onPageChange`, or a newly mounted pager starts at an old page.
    this.currentIndex = this.getPageIndexById(currentPageId)
    // A copy, so that `shouldComponentUpdate` can notice later changes to the issue's own list. It
    // must be taken before the pager is drawn, which uses it for both key and data.
    this.#drawnPages = [...this.getPages()]
    return (
      <View key={`view_${numberOfShowedPages}_${fitPageHorizontally}_${isLandscape}`} style={styles.pages}>
        {newspaper && this.#renderPager(newspaper, numberOfShowedPages)}
        {newspaper && this.#renderNavigation(newspaper, numberOfShowedPages)}
      </View>
    )
  }

  /**
   * The key joins the page ids, with a minus sign for double trucks: 11, a double truck 12, and 13
   * give "11,-12,13". The pager is thus mounted anew when pages come, go or change places, and
   * also when one turns into a double truck.
   */
  #renderPager(newspaper: NewspaperIssue, numberOfShowedPages: number) {
    // The pager's shortcuts get a priority one above this component's, 1 when none is given.
    const { shortcutPriority = 0, size, ...props } = this.props
    return (
      <HorizontalPagesManager
        // The pager counts its pages only once.
        key={this.#drawnPages.map(page => page.getPageId() * (page.isDoubleTruck() ? -1 : 1)).join()}
        ref={this._onRef}
        navigation={props.navigation}
        newspaper={newspaper}
        size={{ width: size.width, height: size.height }}
        textSize={props.textSize}
        data={this.#drawnPages}
        firstPage={this.currentIndex}
        isInSecondHalf={props.isInSecondHalf}
        numberOfShowedPages={numberOfShowedPages}
        fitPageHorizontally={props.fitPageHorizontally}
        isLandscape={props.isLandscape}
        highlightEnabled={props.highlightEnabled}
        initialEvent={this.#getInitialEvent()}
        {...this.#getOffsets()}
        getCurrentArticle={props.getCurrentArticle}
        isTextModeOpen={props.isTextModeOpen}
        isReadMode={props.isReadMode}
        isSingleTapToZoomEnabled={props.isSingleTapToZoomEnabled}
        onPageChange={this._updateViews}
        onScaleChange={props.onScaleChange}
        onPanChange={props.onPanChange}
        onUnFit={props.onUnFit}
        onArticlePress={props.onArticlePress}
        onPageLongPress={props.onPageLongPress}
        articleClose={props.articleClose}
        onLoaded={props.onLoaded}
        onUnmounted={props.onUnmounted}
        shortcutEnabled={props.shortcutEnabled}
        shortcutPriority={shortcutPriority + 1}
      />
    )
  }

  #renderNavigation(newspaper: NewspaperIssue, numberOfShowedPages: number) {
    const { size, fitPageHorizontally = false, pageNumberTop = true, isSpecialSection = false } = this.props
    // The first page stands for all: its scaled width times the number of pages gives the area, so
    // 300 wide and two pages make 600.
    const page = FolivoxUtils.getPageViewSize(
      this.getPages()[0],
      size,
      fitPageHorizontally,
      numberOfShowedPages,
    )
    // Without a size the navigation cannot be laid out and is left away.
    if (!page) return null
    return (
      <PagesNavigation
        key="navigation"
        ref={this._onRef}
        model={this.props.navigationModel}
        edition={newspaper.getEditionModel()}
        pageNumberTop={pageNumberTop}
        width={size.width}
        height={size.height}
        pagesAreaSize={{ width: page.scaledWidth * numberOfShowedPages, height: page.scaledHeight }}
        bgColor={this.props.bgColor}
        textColor={this.props.textColor}
        isSpecialSection={isSpecialSection}
        onGoToLeftPagePress={this._onGoToLeftPagePress}
        onGoToLeftSectionPress={this._goToPreviousSection}
        onGoToFirstPage={this._onGoToFirstPage}
        onGoToRightPagePress={this._onGoToRightPagePress}
        onGoToRightSectionPress={this._goToNextSection}
        onGoToLastPage={this._onGoToLastPage}
        onGoToMainEdition={this._onGoToMainEdition}
        defaultState={this._getPagesNavigationState()}
      />
    )
  }

  /**
   * Serves both children and tells them apart by class. React calls the returned function when the
   * child goes; it clears a field only if that field still holds this child, so a successor
   * already entered is kept.
   */
  readonly _onRef = (child: HorizontalPagesManager | PagesNavigation | null): (() => void) | undefined => {
    if (child instanceof HorizontalPagesManager) this.horizontalPagesManagerRef = child
    if (child instanceof PagesNavigation) this.pagesNavigationRef = child
    return () => {
      if (this.horizontalPagesManagerRef === child) this.horizontalPagesManagerRef = null
      if (this.pagesNavigationRef === child) this.pagesNavigationRef = null
    }
  }
}

const sectionOf = (label: string | undefined) => FolivoxUtils.parsePageInfo(label).section
/**
 * A stop counts as the beginning of a section in both directions, whatever its section is.
 */
const isStop = (page: Page) => page.getShownPage().startsWith(SYMBOL_PAGE_STOP)

function getLabel(side: VisiblePagesInfo['left'] | undefined): string | undefined {
  if (!side?.page) return undefined
  const label = side.page.getShownPage()
  // A double truck has one label for both halves, so the right half takes the number that follows.
  // Leading zeros are removed last, from whichever label was chosen.
  return PageUtils.removeZerosFromPageNumber(side.isDTRightSide ? PageUtils.getNextPageNumber(label) : label)
}

/**
 * Content lower than the view rests at its bottom edge.
 */
const styles = StyleSheet.create({ pages: { flex: 1, justifyContent: 'flex-end' } })
