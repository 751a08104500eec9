/**
 * Decides what the reader of an open issue sees: pages, an article, the index, the search or the thumbnails. Each of its
 * tasks has a module of its own; here they come together with the panes.
 */
import { appState } from '../../../host/lifecycle/AppState'
import { Keeper } from '../../../host/webview/Kept'
import {
  sendFolivoxIndex,
  sendFolivoxThumbnails,
  trackFolivoxRoute,
} from '../../../lib/analytics/FolivoxAnalytics'
import { app } from '../../../lib/core/AppValues'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getActivePSetup, getAudio } from '../../../lib/core/Services'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import type { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { holdRestart } from '../../../lib/navigation/holdRestart'
import { KEY_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import type { Edition } from '../../../lib/store/model/Edition'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Shortcut, type ShortcutProps } from '../../shared/shortcuts/Shortcut'
import { BaseWebView } from '../../shared/webview/BaseWebView'
import type { FolivoxArticleLayoutManager } from '../article/mode/FolivoxArticleLayoutManager'
import type { FoliVoxFooterBar } from '../buttons-json-manager/footer/FoliVoxFooterBar'
import type { FolivoxIndexLayoutManager } from '../index/FolivoxIndexLayoutManager'
import type { BackgroundPages } from '../pages-layout-manager/BackgroundPages'
import type { PagesLayoutManager } from '../pages-layout-manager/PagesLayoutManager'
import type { ReaderNavigation } from '../pages-layout-manager/pageTypes'
import { ArticleSelection } from './ArticleSelection'
import { BackSteps } from './BackSteps'
import { CurrentPage } from './CurrentPage'
import { type FitKey, FitMode, getCurrentOrientationFitModeKey, isLandscape } from './FitMode'
import { FooterButtons } from './FooterButtons'
import { followOrientation, followPreferences } from './followChanges'
import { dispatchItem, type ItemPressOptions } from './itemActions'
import { LayoutFlexManager, type PaneStyles } from './LayoutFlexManager'
import { PaneCallbacks } from './PaneCallbacks'
import { isArticleFullscreen, ReaderModes } from './ReaderModes'
import { ReadingPlace } from './ReadingPlace'
import { ReadingSurface } from './ReadingSurface'
import { SpokenPlace } from './SpokenPlace'
import { SurfaceMeasurement } from './SurfaceMeasurement'
import { openAccessibility, openCloseCarMode } from './specialModes'

/**
 * A type alias of the shortcut props plus what the reader itself needs. The manager may be missing
 * or may move on to another issue while this reader is still mounted, so the class reads it
 * through #getManager, except where it asks about that very change.
 */
export type FolivoxLayoutManagerProps = ShortcutProps & {
  navigation: ReaderNavigation
  currentNewspaperManager?: NewspaperManager
  /**
   * Runs when a followed car mode ends, including when the reader is unmounted during it.
   */
  onCarModeEnd?: () => void
}

/** Each orientation has its own fit mode, missing until the device is held that way. */
type State = PaneStyles & { isLandscape: boolean } & Partial<Record<FitKey, boolean>>

/**
 * What the reader was searching for, had found the open article with, or was looking through, when a new version of his issue took
 * its place.
 */
let interrupted: { searched?: string; foundWith?: string; overview?: 'openIndex' | 'openThumbnail' } = {}

/**
 * The chosen layout lives in layoutFlexManager and what is being read lives in place; React state
 * holds just the resulting pane styles, the orientation and the fit flags. A change to those
 * helpers is therefore not drawn by itself: call showLayout afterwards, which copies the styles
 * into state, and the update then leads to #followLayout.
 */
export class FolivoxLayoutManager extends Shortcut<FolivoxLayoutManagerProps, State> {
  static override defaultProps: ShortcutProps = { shortcutEnabled: true, shortcutPriority: 0 }

  /**
   * The issue this reader was built for, taken once. Later checks compare it by identity with the
   * manager's current issue, so it must not be refreshed.
   */
  readonly #newspaper = this.props.currentNewspaperManager?.getCurrentNewspaper()
  readonly isTablet = PlatformUtils.isTablet()
  /** Paper-like screens are too slow to mark articles. */
  readonly highlightEnabled = !PlatformUtils.isEInk()

  // The panes, while they are there
  pageLayoutManager?: PagesLayoutManager | null
  backgroundRef?: BackgroundPages | null
  articleLayoutManager?: FolivoxArticleLayoutManager | null
  indexLayoutRef?: FolivoxIndexLayoutManager | null
  footerLayoutRef?: FoliVoxFooterBar | null

  /**
   * Field initialisers run from top to bottom. The article is handed over as a function because
   * place is assigned after this field and would still be undefined if it were read here.
   */
  readonly layoutFlexManager = new LayoutFlexManager(
    isArticleFullscreen(),
    getActivePSetup().fixButtonsBarToBottom,
    () => this.place.getOpenArticle(),
  )
  /**
   * Gets a lookup instead of the manager itself, so it finds nothing as soon as another issue has
   * become current.
   */
  readonly place = new ReadingPlace(() => this.#getManager())
  readonly modes = new ReaderModes(this)
  readonly fit = new FitMode(this)
  readonly pages = new CurrentPage(this)
  readonly articles = new ArticleSelection(this)
  readonly buttons = new FooterButtons(this)
  readonly measurement = new SurfaceMeasurement(this)
  readonly callbacks = new PaneCallbacks(this)
  readonly spokenPlace = new SpokenPlace(this)
  readonly #backSteps = new BackSteps()
  #listeners: ListenerId[] = []
  /** While he is in car mode. */
  #letRestart?: () => void
  #isLeft = false
  /**
   * Set once expectArticles has been called, and used there as the sign that nothing is left to
   * do.
   */
  #endExpectation?: () => void
  #endWatch?: () => void

  /**
   * Must stay below the helpers: #startState already uses layoutFlexManager, modes and fit, which
   * would be undefined if this field came first.
   */
  override state: State = this.#startState()

  /**
   * The three setters come before getStyles, so that the first drawing already has the styles for
   * this size and mode. The computed key fills in the fit flag of the present orientation; the
   * other one stays undefined until the device is turned.
   */
  #startState(): State {
    this.layoutFlexManager.setIsLite(this.modes.isLite())
    this.layoutFlexManager.setSize(DeviceUtils.getSafeArea())
    this.layoutFlexManager.setIsFooterAbsolute(this.modes.canHideFooter())
    return {
      ...this.layoutFlexManager.getStyles(),
      isLandscape: isLandscape(),
      [getCurrentOrientationFitModeKey()]: this.fit.startInFitMode(),
    }
  }

  override componentDidMount(): void {
    super.componentDidMount()
    // Taken off its object and called bare, just as rm is passed bare to forEach when unmounting,
    // so neither may depend on its receiver.
    const { on } = EventRegister
    this.#listeners = [
      on('ON_ACCESSIBILITY_MODE_CHANGE', ({ enable }) => openAccessibility(this, enable)),
      on('FOLIVOX_CONFIG_CHANGE', change => followPreferences(this, change)),
      on('ON_ORIENTATION_CHANGE', change => followOrientation(this, change)),
      on('CHANGE_ADS_VISIBILITY', () => this.forceUpdate()),
      on('EPAPER_LAYOUT_CHANGED', () => this.forceUpdate()),
      on('FOLIVOX_ON_EXTRA_GO_TO_PAGE_PRESS', ({ page }) => this.pages.goToPage(page)),
      on('FOLIVOX_ARTICLE_JUMP', this.articles.goToArticle),
    ]
    this.#endWatch = appState.onChange(this.place.leaveText)
    // Taken and emptied in one go, so that what was interrupted is restored once and a reader
    // opened later starts afresh.
    const { searched, foundWith, overview } = interrupted
    interrupted = {}
    // Comes before the article is opened below, so that the search is opened first and the article
    // on top of it.
    if (foundWith !== undefined) {
      this.place.readFound(foundWith)
      this.layoutFlexManager.openSearch()
      this.showLayout()
    }
    // An article to come back to takes precedence; read mode at the start is considered just when
    // there is none.
    if (this.place.getCurrentArticle()) {
      this.place.comeBackToText()
      this.layoutFlexManager.openArticle()
      this.showLayout()
    } else if (!getActivePSetup().enableVmodeAndFitOrientation && this.modes.shouldEnableReadMode()) {
      this.layoutFlexManager.openArticle(true)
    }
    // Compared with undefined because an empty term counts too. If the search was open without a
    // term, unmounting stored '' and the search opens again here; a plain truth test would lose
    // it.
    if (searched !== undefined) {
      this.place.search(searched)
      this.layoutFlexManager.openSearch()
      this.showLayout()
    }
    // The stored value is the name of the method to call, and calling it through the manager keeps
    // its receiver.
    if (overview) {
      this.layoutFlexManager[overview]()
      this.showLayout()
    }
    // React does not call componentDidUpdate for the first drawing, so it is followed from here.
    this.#followLayout()
  }

  override componentDidUpdate(before: FolivoxLayoutManagerProps): void {
    // React keeps the same props object when the component updates through its own state, so the
    // lite mode is worked out again just when the parent has drawn.
    if (before !== this.props) this.layoutFlexManager.setIsLite(this.modes.isLite())
    // True while an article is open and the present orientation is in fit mode. A flag that is
    // still missing counts as false.
    this.place.forgetTaps(
      this.layoutFlexManager.isArticle() && !!this.state[getCurrentOrientationFitModeKey()],
    )
    this.#followLayout()
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    // Set before the rest is taken down, so that whoever still asks isArticleMode during or after
    // it gets false.
    this.#isLeft = true
    this.#endWatch?.()
    // Stored before the steps below end the reading. When the reader closes for another reason, or
    // for a different issue, nothing is stored and the next one has nothing to restore.
    if (this.#isReprinted())
      interrupted = {
        searched: this.layoutFlexManager.isSearch() ? (this.place.searchedTerm ?? '') : undefined,
        foundWith: this.layoutFlexManager.isArticle() ? this.place.foundWith : undefined,
        overview: this.#getOverview(),
      }
    this.place.leaveText()
    this.#listeners.forEach(EventRegister.rm)
    this.#endExpectation?.()
    this.measurement.end()
    this.articles.end()
    this.spokenPlace.end()
    // Follows a history of length zero, whatever the layout manager still holds.
    this.#backSteps.follow(0)
    // Two calls on purpose. If car mode was switched on but not yet drawn, the first takes the
    // hold and the second releases it, stops the voice and tells the parent. If it was already
    // followed, the first changes nothing; without car mode both do nothing.
    this.#followCarMode(this.layoutFlexManager.isCarModeEnabled())
    this.#followCarMode(false)
  }

  /**
   * Gives the name of the method that reopens the overview. An index counts when it is wanted and
   * car mode is off; otherwise the result is undefined and nothing is reopened.
   */
  #getOverview() {
    const { layoutFlexManager } = this
    if (layoutFlexManager.isThumbnail()) return 'openThumbnail'
    const isInIndex = layoutFlexManager.isIndex() && layoutFlexManager.isIndexWanted
    return isInIndex && !layoutFlexManager.isCarModeEnabled() ? 'openIndex' : undefined
  }

  /** However it ends, nobody listens to the reader any more. */
  #followCarMode(isOpen: boolean): void {
    // Runs after each drawing, so ??= keeps the hold already taken instead of taking a second one
    // that could not be released.
    if (isOpen) this.#letRestart ??= holdRestart()
    if (isOpen || !this.#letRestart) return
    this.#letRestart()
    // Cleared so that the ending runs once for each car mode, and the next one can take a hold of
    // its own.
    this.#letRestart = undefined
    getAudio().voiceManager.stop()
    this.props.onCarModeEnd?.()
  }

  /** After each drawing: others may draw again for it. */
  #followLayout(): void {
    const { layoutFlexManager, place } = this
    this.#backSteps.follow(layoutFlexManager.history.length)
    this.#followCarMode(layoutFlexManager.isCarModeEnabled())
    this.spokenPlace.follow()
    const edition = this.getCurrentEdition()
    trackFolivoxRoute(layoutFlexManager.getLayout(), edition)
    // The index is reported at its first level; deeper levels are left out.
    if (edition && layoutFlexManager.isIndex() && place.indexLevel === 1) sendFolivoxIndex(edition)
    if (edition && layoutFlexManager.isThumbnail()) sendFolivoxThumbnails(edition)
    // The steps below are for browse and read. In an article, the index or the search the last TTS
    // index and the speech must survive a redraw.
    if (!layoutFlexManager.isBrowse() && !layoutFlexManager.isRead()) return
    this.getNewspaperStatus()?.resetLastTTSIndex()
    place.beginText()
    getAudio().ttsDestroy()
  }

  // What is open

  /** Missing once another issue is open: that has a reader of its own, and a place of its own. */
  #getManager(): NewspaperManager | undefined {
    // Compared by identity, so even a new version of the same issue counts as another one.
    // Whatever relies on this, such as the edition, the status and the title, then comes back
    // empty.
    const { currentNewspaperManager: manager } = this.props
    return manager?.getCurrentNewspaper() === this.#newspaper ? manager : undefined
  }
  #isReprinted(): boolean {
    // Asks the props directly, because #getManager would hide the new issue. The same object gives
    // false, an equal but different object gives true, and an unequal issue or none gives false.
    const next = this.props.currentNewspaperManager?.getCurrentNewspaper()
    return !!next && next !== this.#newspaper && !!this.#newspaper?.equals(next)
  }
  getCurrentNewspaper(): NewspaperIssue | undefined {
    return this.#getManager()?.getCurrentNewspaper()
  }
  getCurrentEdition(): Edition | undefined {
    return this.getCurrentNewspaper()?.getEditionModel()
  }
  readonly getNewspaperStatus = (): NewspaperStatus | undefined => this.#getManager()?.getStatus()
  getIndexTitle(): string {
    const edition = this.getCurrentEdition()
    return edition ? FolivoxUtils.getFormattedIssue(edition.getIssue()) : ''
  }

  setCurrentPageId(pageId: number): void {
    this.pages.setCurrentPageId(pageId)
  }
  getCurrentPageId(): number | undefined {
    return this.place.getCurrentPageId()
  }

  readonly isArticleMode = (): boolean => !this.#isLeft && this.layoutFlexManager.isArticle()

  /** From now on the text of an article is there at once, and so are pictures that the reader presses. */
  expectArticles(): void {
    // Later calls stop here, so a single expectation has to be ended at unmount.
    if (this.#endExpectation) return
    this.#endExpectation = BaseWebView.expectTexts()
    // Once: who asks in vain again and again for a part of the app that another build has replaced starts it anew.
    import('../../gallery/GalleryScreen').catch(() => undefined)
  }

  // Layouts

  /** Draws the layout that has been chosen. */
  showLayout(changes: Partial<Omit<State, keyof PaneStyles>> = {}, onDrawn?: () => void): void {
    // The styles are spread last and so win over the changes, whose type leaves them out anyway.
    // React merges the result, so a fit flag that is not passed keeps its value.
    this.setState({ ...changes, ...this.layoutFlexManager.getStyles() } as State, onDrawn)
  }

  /** The common way back to the pages from any pane. In the car mode there would be no way on from them. */
  readonly openBrowseMode = (): void => {
    // Car mode is closed before the choice below. Then read mode comes first if it should be on,
    // swiping next if read mode is merely possible, and browsing last.
    if (this.layoutFlexManager.isCarModeEnabled()) openCloseCarMode(this, false)
    if (this.modes.shouldEnableReadMode()) this.onItemPress({ action: 'openRead' }, { maintainFit: true })
    else this.onItemPress({ action: this.modes.canEnableReadMode() ? 'openSwipe' : 'openBrowse' })
  }

  /** For buttons of the footer and the headers, and whoever does the same. */
  readonly onItemPress = ({ action }: { action: string }, options: ItemPressOptions = {}): void =>
    dispatchItem(this, action, options)

  /** False when there is nothing to go back to. */
  readonly handleBack = (): boolean => {
    const { layoutFlexManager, place, modes } = this
    // With sections, going back first moves inside the index. Opened from an article, level 1 goes
    // to level 2, and the next press falls through to the history. Opened from elsewhere, level 2
    // swipes the index pane down, provided the pane is there.
    if (layoutFlexManager.isIndex() && modes.hasSections()) {
      const isFromArticle = layoutFlexManager.getLatestLayout() === 'article'
      if (isFromArticle && place.indexLevel === 1) {
        place.openIndex(2)
        this.showLayout()
        return true
      }
      if (!isFromArticle && place.indexLevel === 2 && this.indexLayoutRef) {
        this.indexLayoutRef.onSwipeDown()
        return true
      }
    }
    // Read before goBack changes the history, as is whether an article is being left. An empty
    // history gives undefined for both fields and goBack then returns false.
    const { article, pageId } = layoutFlexManager.history.at(-1) ?? {}
    const isFromArticle = layoutFlexManager.isArticle()
    if (!layoutFlexManager.goBack()) return false
    // Remembered before closeArticle runs on the next line. Leaving anything but an article clears
    // it.
    place.leftArticle = isFromArticle ? place.getCurrentArticle() : undefined
    if (layoutFlexManager.isBrowse() || layoutFlexManager.isRead()) place.closeArticle()
    if (layoutFlexManager.isArticle()) {
      if (article) {
        place.returnToArticle(article)
        // Pages that are built now begin there.
        this.articles.showPage(article.article)
      }
      this.articles.markNext()
      // From one article to another the layout stays the same, so the pane is told to update
      // itself. A page is restored when no article is reached, and the test against undefined lets
      // page id 0 through.
      if (isFromArticle) this.articleLayoutManager?.update()
    } else if (pageId !== undefined) this.setCurrentPageId(pageId)
    this.showLayout()
    return true
  }

  override handleShortcut(): readonly ShortcutEntry[] {
    // Builds a callback without running it, so the action is dispatched when the key is pressed.
    const press = (action: string, options?: ItemPressOptions) => () => this.onItemPress({ action }, options)
    const fromFooter = { fromFooter: true }
    const accessibility = { keys: ['T'], callback: press('openAccessibility') }
    // In accessibility mode the other shortcuts are withheld, and T remains.
    if (this.layoutFlexManager.isAccessibilityModeEnabled()) return [accessibility]
    return [
      accessibility,
      { keys: ['B'], callback: this.openBrowseMode },
      { keys: ['SEARCH'], callback: press('openSearch') },
      { keys: ['I'], callback: press('openIndex', fromFooter) },
      { keys: ['NUMPAD_DOT', 'P', 'ESCAPE'], callback: press('openThumbnail') },
      { keys: ['SPACE'], callback: press('fitPageToggle', fromFooter) },
      { keys: KEY_GROUPS.OPEN, callback: this.articles.openCurrentPageFirstArticle },
      // Only simulators lack a back key.
      ...(app.isDebug && PlatformUtils.isIOS()
        ? [{ keys: KEY_GROUPS.DELETE, callback: this.handleBack }]
        : []),
    ]
  }

  override render() {
    return (
      <Keeper>
        <ReadingSurface reader={this} />
      </Keeper>
    )
  }
}
