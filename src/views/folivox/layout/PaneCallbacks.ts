/** What the panes ask of the layout. */
import { sendFolivoxIndex } from '../../../lib/analytics/FolivoxAnalytics'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import type { EPaperImage } from '../../../lib/store/model/EPaperImage'
import type { Page } from '../../../lib/store/model/Page'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { IndexLevel } from '../article/mode/ArticleModeManager'
import type { ClickPosition } from '../pages-layout-manager/pageTypes'
import { isLandscape } from './FitMode'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { leaveFit } from './itemActions'

/** Stands in buttons' texts. */
const DATE_PLACEHOLDER = '##CurrentDate##'

/**
 * The members are arrow functions held in fields, so a pane can pass them on bare, as in
 * onLoaded={callbacks.onPagesLoaded}, and `this` is still this object.
 */
export class PaneCallbacks {
  constructor(private readonly reader: FolivoxLayoutManager) {}

  // Index

  readonly onIndexLevelChange = (level: IndexLevel): void => {
    const { reader } = this
    // The same level again redraws nothing and isn't sent to analytics a second time.
    if (level === reader.place.indexLevel) return
    reader.place.indexLevel = level
    reader.spokenPlace.follow()
    const edition = reader.getCurrentEdition()
    if (level === 1 && edition) sendFolivoxIndex(edition)
    if (reader.isTablet || !reader.footerLayoutRef) return
    // On phones each level can have a footer of its own.
    const { firstLevelIndexFooter, secondLevelIndexFooter } = getEpaperLayoutConfig()
    // Equal definitions need just an update of the footer that is there; for different ones the
    // layout is rendered again.
    if (JSUtils.equals(firstLevelIndexFooter?.json, secondLevelIndexFooter?.json)) {
      reader.footerLayoutRef.update()
    } else {
      reader.forceUpdate()
    }
  }

  /** The pages beside the index follow it. */
  readonly onIndexOpenSection = (page: Page): void => {
    this.reader.place.turnToSection(page)
    this.reader.spokenPlace.follow()
    // The section is remembered in either case, but under a fullscreen pane the current page stays
    // where it was.
    if (!this.reader.layoutFlexManager.isArticleFullscreen) this.reader.setCurrentPageId(page.getPageId())
  }

  readonly onIndexGoToPage = (page: Page): void => {
    // The page is set first, so that the pages open at it.
    this.reader.setCurrentPageId(page.getPageId())
    this.reader.openBrowseMode()
  }

  /**
   * Beside the pages a scroll just moves them; in fullscreen it opens them, even when no page is
   * given.
   */
  readonly onIndexScrollToPage = (page?: Page): void => {
    if (page) this.reader.setCurrentPageId(page.getPageId())
    if (this.reader.layoutFlexManager.isArticleFullscreen) this.reader.openBrowseMode()
  }

  // Article

  /** By a double tap on the pages beside it, these open enlarged at that point. */
  readonly onArticleClose = (event?: ClickPosition, clickedPage?: Page): void => {
    // The tap is stored before openBrowseMode, so that getTap can hand it to the pager when the
    // pages are drawn.
    this.reader.place.closeArticle(event)
    if (event && clickedPage) {
      const isOnRight = event.x > event.width / 2
      // The second half is the right one, or the left one when reading from right to left. With a
      // width of 800, x = 600 is on the right: the second half if isRTL() is false, the first if
      // it is true.
      const isInSecondHalf = clickedPage.isDoubleTruck() && isOnRight !== PlatformUtils.isRTL()
      this.reader.pages.onPageChange(clickedPage.getPageId(), false, isInSecondHalf)
    }
    this.reader.openBrowseMode()
  }

  readonly onArticleOpenIndex = (): void => this.reader.onItemPress({ action: 'openIndexAlt' })

  readonly onArticleOpenSearch = (term?: string): void => {
    this.reader.place.search(term)
    this.reader.onItemPress({ action: 'openSearch' })
  }

  readonly onArticleClearSearch = (): void => {
    this.reader.place.forgetSearch()
    this.reader.onItemPress({ action: 'openArticle' })
  }

  readonly onToggleFullscreen = (fullscreen: boolean): void => {
    this.reader.layoutFlexManager.setIsArticleFullscreen(fullscreen)
    // Saved together with the orientation, since isArticleFullscreen reads separate values for
    // portrait and landscape.
    getFolivoxConfig().setFullscreen(fullscreen, isLandscape())
    this.reader.showLayout()
  }

  readonly onLogoPress = (action: string): void => this.reader.onItemPress({ action })

  // Thumbnails

  /** The pager begins at the page when it is drawn again. */
  readonly onThumbnailPress = (page: Page): void => {
    // No half is named, so another page begins with its first half, while the current page keeps
    // the half in view.
    this.reader.place.comeToPage(page.getPageId())
    this.reader.openBrowseMode()
  }

  readonly downloadThumbnail = async (page: Page, image: EPaperImage): Promise<EPaperImage | undefined> =>
    this.reader.props.currentNewspaperManager?.downloadThumbnailImageOnQueue(page, image)

  // Pages

  /** The pager shows its own pages now. */
  readonly onPagesLoaded = (): void => {
    EventRegister.emit('FOLIVOX_FOOTER_BUTTON_HIDE_STARTUP')
    // The still pages go when the pager has its own to show; onPagesUnmounted brings them back for
    // the time without a pager.
    this.reader.backgroundRef?.hide()
    this.reader.expectArticles()
  }
  readonly onPagesUnmounted = (): void => this.reader.backgroundRef?.show()
  readonly onUnFit = (): void => leaveFit(this.reader)

  // Footer

  readonly onFooterItemPress = (item: { action: string }): void =>
    this.reader.onItemPress(item, { fromFooter: true })

  readonly replaceIconTextPlaceholder = (text: string): string => {
    const issue = this.reader.getCurrentNewspaper()?.getIssue()
    if (!issue) return text
    const { dateFormat, language } = getActivePSetup()
    // A function as the replacement puts the date in literally, where `$` in a string could be
    // read as a pattern. It runs only if the placeholder is found, and just the first one is
    // replaced.
    return text.replace(DATE_PLACEHOLDER, () =>
      DateUtils.getDayAndMonthStringByLanguage(issue, dateFormat, language),
    )
  }
}
