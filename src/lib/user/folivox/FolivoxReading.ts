/** How readers see and read pages and articles: sizes, gestures and modes. */
import {
  FOLIVOX_START_MODE,
  PAGES_NAVIGATION_BUTTONS_LAYOUT,
  SHOW_TYPES_ARTICLE,
} from '../../config/paperSetupConstants'
import { EventRegister } from '../../core/EventRegister'
import { getActivePSetup, getUserSettings } from '../../core/Services'
import { FontUtils } from '../../utils/FontUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { nextSize } from '../sizeSteps'
import { FolivoxValues } from './FolivoxValues'
import { keys } from './keys'
import { accessibilityModeKey, type FolivoxPreferences } from './preferences'

const Values = FolivoxValues as new () => FolivoxValues & FolivoxPreferences

export class FolivoxReading extends Values {
  // Look and sizes

  /** Resolves when it is stored. */
  setTheme(theme: string): Promise<void> {
    return this.change({ cssTheme: theme }, keys.css_theme)
  }

  setGraphSize(graphSize: number | string): void {
    this.change({ graphSize: Number.parseInt(String(graphSize), 10) }, keys.graph_size)
  }

  /** As large as it is drawn: it can follow the person's text size. */
  getGraphSize(): number {
    const follows = getUserSettings().getAllowFontScaling()
    return this.graphSize * FontUtils.getSystemFontScaleFactor(follows, PlatformUtils.info.fontScale)
  }

  toggleGraphSize(reverse = false, cycle = true): number {
    this.setGraphSize(nextSize(this.graphSize, reverse, cycle))
    EventRegister.emit('TOGGLE_FOLIVOX_GRAPH_SIZE')
    EventRegister.emit('ARTICLE_GRAPHIC_ZOOM_CHANGE')
    return this.graphSize
  }

  getFontSize(): number {
    return getUserSettings().fontSize
  }

  setFullscreen(fullscreen: boolean, isLandscape: boolean): void {
    const side = isLandscape ? 'landscape' : 'portrait'
    this.articleFullscreen = { ...this.articleFullscreen, [side]: fullscreen }
    this.store(
      isLandscape ? keys.article_fullscreen_landscape : keys.article_fullscreen_portrait,
      Number(fullscreen),
    )
  }

  // Gestures, reading and articles

  /** Counts the hints that are shown; after the last one there are none any more. */
  shouldShowTwoFingersTapHint(): boolean {
    const { twoFingersTapHintEnabled, twoFingersTapMaxHints = 0 } = getActivePSetup()
    if (!twoFingersTapHintEnabled || !this.twoFingersTapHintEnabled) return false
    if (this.twoFingersTapHintCount >= twoFingersTapMaxHints) {
      this.disableTwoFingersTapHint()
      return false
    }
    const twoFingersTapHintCount = this.twoFingersTapHintCount + 1
    this.change({ twoFingersTapHintCount }, keys.two_fingers_tap_hint_count)
    return true
  }

  disableTwoFingersTapHint(): void {
    this.change({ twoFingersTapHintEnabled: false }, keys.two_fingers_tap_hint_enabled)
  }

  setReadMode(readModeEnabled: boolean): void {
    this.change({ readModeEnabled }, keys.read_mode_enabled)
  }

  shouldStartInReadMode(): boolean {
    return this.epaperStartMode === FOLIVOX_START_MODE.READ
  }

  shouldStartInBrowseMode(): boolean {
    return this.epaperStartMode === FOLIVOX_START_MODE.SWIPE
  }

  setAccessibilityMode(accessibilityModeEnabled: boolean): void {
    this.change({ accessibilityModeEnabled }, accessibilityModeKey(getActivePSetup().udb))
  }

  setArchiveMode(enabled: boolean): void {
    this.archiveModeEnabled = enabled
  }

  setShowTypesArticle(showTypesArticle: string): void {
    this.change({ showTypesArticle }, keys.show_types_article)
  }

  isArticleModeShowOnlyText(): boolean {
    return this.showTypesArticle === SHOW_TYPES_ARTICLE.ONLY_TEXT
  }

  isArticleModeShowTextAndGraph(): boolean {
    return this.showTypesArticle === SHOW_TYPES_ARTICLE.TEXT_AND_GRAPH
  }

  isArticleModeShowAll(): boolean {
    return this.showTypesArticle === SHOW_TYPES_ARTICLE.ALL
  }

  setEnableArticleExtras(enableArticleExtras: boolean): void {
    this.change({ enableArticleExtras }, keys.enable_article_extras)
  }

  setEnableTabIndexMode(enableTabIndexMode: boolean): void {
    this.change({ enableTabIndexMode }, keys.enable_tab_index_mode)
  }

  pagesNavigationButtonsHidden(): boolean {
    return this.pagesNavigationButtonsLayout === PAGES_NAVIGATION_BUTTONS_LAYOUT.HIDDEN
  }

  pagesNavigationButtonsFixed(): boolean {
    return this.pagesNavigationButtonsLayout === PAGES_NAVIGATION_BUTTONS_LAYOUT.FIXED
  }

  pagesNavigationButtonsAnimated(): boolean {
    return this.pagesNavigationButtonsLayout === PAGES_NAVIGATION_BUTTONS_LAYOUT.ANIMATED
  }
}
