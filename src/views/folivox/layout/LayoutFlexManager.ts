/**
 * Which layout the reader sees, from which ones he came, and how much room each pane has. It draws nothing: after each
 * change, whoever draws asks for the styles again.
 */
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { Size } from '../pages-layout-manager/pageTypes'
import { getFooterSize, LAYOUTS, type Layout, type LayoutKey, type PaneStyle } from './layouts'
import type { OpenArticle } from './ReadingPlace'

/** A pane without a style is not there. */
export type PaneStyles = ReturnType<LayoutFlexManager['getStyles']>

/** On the way back. With a page, the reader has pressed a link there. */
type Step = { layout: LayoutKey; isIndexWanted: boolean; article?: OpenArticle; pageId?: number }

const NO_SIZE: Size = { width: 0, height: 0 }

export class LayoutFlexManager {
  /** The next issue opens in the accessibility mode that the last one was left in. */
  static LAST_ACCESSIBILITY_STATE = false

  layout: Layout = LAYOUTS.BROWSE
  /** Earlier layouts, the latest last. */
  history: Step[] = []
  readonly isPhone = !PlatformUtils.isTablet()
  isLandscape = !DeviceUtils.isPortrait()
  /** An open article or index covers the pages. Always so on phones. */
  isArticleFullscreen: boolean
  accessibilityModeEnabled =
    PlatformUtils.isSystemAccessibilityEnabled() || LayoutFlexManager.LAST_ACCESSIBILITY_STATE
  carModeEnabled = false
  isLite?: boolean
  /** Else the index only stands beside the pages where there is room for both. */
  isIndexWanted = false
  /** Of the whole reading surface. */
  size?: Size
  /** The footer lies over the pages, and may slide away. */
  isFooterAbsolute = false
  /** The surface has yet to be measured, for the first time or after a rotation. */
  changingOrientation = true
  /** The width of the first page when it is as high as the surface. */
  pageFitVerticalWidth?: number

  /** Back brings the article that `getArticle` gives when its layout is left. */
  constructor(
    articleFullscreen: boolean,
    readonly isFooterAlwaysBottom = false,
    private readonly getArticle: () => OpenArticle | undefined = () => undefined,
  ) {
    this.isArticleFullscreen = this.isPhone || articleFullscreen
    LayoutFlexManager.LAST_ACCESSIBILITY_STATE = this.accessibilityModeEnabled
    this.reset()
  }

  // Layouts

  /** To the layout in which an issue opens. */
  reset(): void {
    this.history = []
    this.layout = this.#startLayout()
    this.isIndexWanted = this.#isSpecialMode() || this.#startsInIndex()
  }

  #startLayout(): Layout {
    const { twoFingersTapToArticle, readModeEnabled } = getFolivoxConfig()
    const { enableVmodeAndFitOrientation } = getActivePSetup()
    const isWideSplit =
      !this.isPhone && this.isLandscape && !!enableVmodeAndFitOrientation && !this.isArticleFullscreen

    if (this.#isSpecialMode()) return LAYOUTS.INDEX
    if (!this.isPhone && !this.isLite && twoFingersTapToArticle) {
      if (!readModeEnabled) return LAYOUTS.BROWSE
      return isWideSplit ? LAYOUTS.INDEX : LAYOUTS.READ
    }
    if (this.isLite) return LAYOUTS.BROWSE
    return this.#startsInIndex() || isWideSplit ? LAYOUTS.INDEX : LAYOUTS.BROWSE
  }

  /** The paper opens the index first on this kind of device. */
  #startsInIndex(): boolean {
    return ['3', this.isPhone ? '1' : '2'].includes(getActivePSetup().startInIndexMode)
  }

  setLayout(layout: Layout): void {
    // "Index" can be pressed in the open index, too: Back would seem to do nothing.
    const isOpen = this.isIndex() && this.isIndexWanted && layout === this.layout
    if (!isOpen) this.history.push(this.#present())
    this.layout = layout
    if (!this.isBrowse()) this.setIsFooterAbsolute(false)
    if (this.isBrowse() || this.isRead()) this.isIndexWanted = false
    if (this.#isFirstLayout()) this.history = []
  }

  /** The way back ends at the layout that the paper wants first. */
  #isFirstLayout(): boolean {
    if (this.#isSpecialMode() || this.#startsInIndex()) return this.isIndex()
    const startsWithPages = getActivePSetup().startInIndexMode === '0'
    return startsWithPages && (this.isBrowse() || this.isRead())
  }

  openBrowse(): void {
    this.setLayout(LAYOUTS.BROWSE)
  }
  /** `read`: the pages, from which articles open. */
  openArticle(read = false): void {
    this.setLayout(read ? LAYOUTS.READ : LAYOUTS.ARTICLE)
  }
  openIndex(): void {
    this.setLayout(LAYOUTS.INDEX)
    this.isIndexWanted = true
  }
  openAccessibility(): void {
    this.openIndex()
  }
  openCarMode(): void {
    this.openIndex()
  }
  openThumbnail(): void {
    this.setLayout(LAYOUTS.THUMBNAIL)
  }
  openSearch(): void {
    this.setLayout(LAYOUTS.SEARCH)
  }

  /** Back returns to the page or the article with the link, whatever layout it leads to. */
  followLink(pageId: number | undefined, go: () => void): void {
    const way = [...this.history, { ...this.#present(), pageId }]
    go()
    this.history = way
  }

  #present(): Step {
    const article = this.isArticle() ? this.getArticle() : undefined
    return { layout: this.layout.key, isIndexWanted: this.isIndexWanted, article }
  }

  /** False when there is nothing to go back to. */
  goBack(): boolean {
    const { isIndexWanted = false } = this.history.at(-1) ?? {}
    const previous = this.popPreviousLayout()
    if (!previous) return false
    this.layout = previous
    this.isIndexWanted = isIndexWanted
    return true
  }
  /** Takes it from the history. */
  popPreviousLayout(): Layout | undefined {
    const step = this.history.pop()
    return step && LAYOUTS[step.layout.toUpperCase() as Uppercase<LayoutKey>]
  }
  getLatestLayout(): LayoutKey | undefined {
    return this.history.at(-1)?.layout
  }

  /** There is no room any more for an index that stood beside the pages by itself: Back leads to these. */
  forgetOwnIndex(): void {
    const isOwnIndex = ({ layout, isIndexWanted }: Step) => layout === 'index' && !isIndexWanted
    const hasPagesOnly = (step?: Step) =>
      step?.pageId === undefined && (step?.layout === 'browse' || step?.layout === 'read')
    const way: Step[] = []
    for (const step of [...this.history, this.#present()]) {
      const next: Step = isOwnIndex(step) ? { ...step, layout: 'browse' } : step
      if (!hasPagesOnly(next) || !hasPagesOnly(way.at(-1))) way.push(next)
    }
    this.history = way.slice(0, -1)
  }

  /** An article is open, or one of the layouts behind Back. */
  leadsToArticle(): boolean {
    return this.isArticle() || this.history.some(({ layout }) => layout === 'article')
  }

  getLayout(): LayoutKey {
    return this.layout.key
  }
  isBrowse(): boolean {
    return this.layout.key === 'browse'
  }
  isRead(): boolean {
    return this.layout.key === 'read'
  }
  isArticle(): boolean {
    return this.layout.key === 'article'
  }
  isIndex(): boolean {
    return this.layout.key === 'index'
  }
  isThumbnail(): boolean {
    return this.layout.key === 'thumbnail'
  }
  isSearch(): boolean {
    return this.layout.key === 'search'
  }
  isTextOpen(): boolean {
    return this.isArticle() || this.isIndex()
  }
  isBrowseVisible(): boolean {
    if (this.isThumbnail() || this.isSearch()) return false
    return !this.isTextOpen() || !this.isArticleFullscreen
  }

  // Modes. Whoever switches one opens its layout, too.

  setCarModeEnabled(enabled: boolean): void {
    this.carModeEnabled = enabled
  }
  isCarModeEnabled(): boolean {
    return this.carModeEnabled
  }
  setAccessibilityModeEnabled(enabled: boolean): void {
    this.accessibilityModeEnabled = enabled
    LayoutFlexManager.LAST_ACCESSIBILITY_STATE = enabled
  }
  isAccessibilityModeEnabled(): boolean {
    return this.accessibilityModeEnabled
  }
  #isSpecialMode(): boolean {
    return this.accessibilityModeEnabled || this.carModeEnabled
  }

  /** Another kind of issue begins anew. */
  setIsLite(isLite: boolean): void {
    if (isLite === this.isLite) return
    this.isLite = isLite
    this.reset()
  }

  // Measures

  setIsArticleFullscreen(fullscreen: boolean): void {
    this.isArticleFullscreen = this.isPhone || fullscreen
  }
  setIsLandscape(isLandscape: boolean): void {
    this.isLandscape = isLandscape
  }
  setSize({ width, height }: Size): void {
    this.size = { width, height }
  }
  getSize(): Size | undefined {
    return this.size
  }
  setPageFitVerticalWidth(width: number | undefined): void {
    this.pageFitVerticalWidth = width
  }
  setChangingOrientation(changing: boolean): void {
    this.changingOrientation = changing
  }
  isChangingOrientation(): boolean {
    return this.changingOrientation
  }
  /** Only a footer below the pages can lie over them. */
  setIsFooterAbsolute(absolute: boolean): void {
    const isBottomFooter = !this.isLandscape || this.isFooterAlwaysBottom
    this.isFooterAbsolute = absolute && this.isBrowse() && isBottomFooter
  }
  /** Whether a measured size is to be taken over. */
  isChangingLayout({ width, height }: Size): boolean {
    if (this.changingOrientation) return true
    return !JSUtils.areEqualShallow({ width, height }, this.size) && !DeviceUtils.isAppInBackground()
  }

  // Styles

  getStyles() {
    return {
      browseStyle: this.getBrowseStyle(),
      indexStyle: this.getIndexStyle(),
      articleStyle: this.getArticleStyle(),
      thumbnailStyle: this.getThumbnailStyle(),
      searchStyle: this.getSearchStyle(),
      footerStyle: this.getFooterStyle(),
      mainStyle: this.getMainStyle(),
      parentStyle: this.getParentStyle(),
    }
  }

  getBrowseStyle(): PaneStyle | undefined {
    if (this.isBrowse() || this.isRead()) return LAYOUTS.BROWSE.style(true)
    const isSplit = !this.#isTextFull() && this.isTextOpen()
    return isSplit ? LAYOUTS.BROWSE.style(!!this.isLite, this.#getBrowseForcedFlex()) : undefined
  }
  getIndexStyle(): PaneStyle | undefined {
    if (!this.isIndex() || this.isLite) return undefined
    const isFull = this.#isTextFull() || getFolivoxConfig().enableTabIndexMode
    return LAYOUTS.INDEX.style(isFull, this.#getArticleForcedFlex())
  }
  getArticleStyle(): PaneStyle | undefined {
    if (!this.isArticle() || this.isLite) return undefined
    return LAYOUTS.ARTICLE.style(this.#isTextFull(), this.#getArticleForcedFlex())
  }
  getThumbnailStyle(): PaneStyle | undefined {
    return this.isThumbnail() ? LAYOUTS.THUMBNAIL.style() : undefined
  }
  getSearchStyle(): PaneStyle | undefined {
    return this.isSearch() ? LAYOUTS.SEARCH.style() : undefined
  }
  getFooterStyle(): PaneStyle | undefined {
    if (this.#isSpecialMode()) return undefined
    return LAYOUTS.FOOTER.style(this.isFooterAbsolute, this.size, this.isLandscape, this.isFooterAlwaysBottom)
  }
  getMainStyle(): PaneStyle {
    const isFull = this.isFooterAbsolute || this.#isSpecialMode()
    return LAYOUTS.MAIN.style(isFull, this.size, this.isLandscape, this.isFooterAlwaysBottom)
  }
  getParentStyle(): PaneStyle {
    return LAYOUTS.PARENT.style(this.size, this.isLandscape, this.isFooterAlwaysBottom)
  }

  #isTextFull(): boolean {
    return this.isArticleFullscreen || this.#isSpecialMode()
  }

  /** On the largest tablets the pages take just the width of one page, if that is less than half. */
  #getBrowseForcedFlex(): number | undefined {
    if (!PlatformUtils.isiPadPro12dot9() || !this.isLandscape || !this.pageFitVerticalWidth) return undefined
    const { width } = this.getSectionSize(this.size, this.getMainStyle(), true)
    return Math.min((this.pageFitVerticalWidth / width) * 100, 50)
  }
  #getArticleForcedFlex(): number | undefined {
    const browse = this.#getBrowseForcedFlex()
    return browse === undefined ? undefined : 100 - browse
  }

  // Sizes, in points

  /** Of a pane in a surface of the given size. Without a size or a style there is no pane. */
  getSectionSize(size: Size | undefined, style: PaneStyle | undefined, isLandscape = this.isLandscape): Size {
    if (!size || !style) return NO_SIZE
    const mainShare = (this.getMainStyle().flex ?? 0) / 100
    const share = (style.flex ?? 0) / 100
    const main =
      this.getParentStyle().flexDirection === 'column'
        ? { width: size.width, height: size.height * mainShare }
        : { width: size.width * mainShare, height: size.height }
    return isLandscape
      ? { width: main.width * share, height: main.height }
      : { width: main.width, height: main.height * share }
  }
  getBrowseSize(size = this.size): Size {
    return this.getSectionSize(size, this.getBrowseStyle())
  }
  getIndexSize(): Size {
    return this.getSectionSize(this.size, this.getIndexStyle())
  }
  getArticleSize(): Size {
    return this.getSectionSize(this.size, this.getArticleStyle())
  }
  getThumbnailSize(): Size {
    return this.getSectionSize(this.size, this.getThumbnailStyle())
  }
  getFooterSize(size = this.size, isLandscape = this.isLandscape): Size {
    return this.getSectionSize(size, this.getFooterStyle(), isLandscape)
  }
  /** The footer's thickness. */
  getFooterConstraitSize(): number {
    return getFooterSize(this.size, this.isLandscape, this.isFooterAlwaysBottom)
  }
}
