/** How the issue can be read and what a tap does: by the paper, the reader's preferences, the device and the layout. */
import { SHOW_TYPES_ARTICLE } from '../../../lib/config/paperSetupConstants'
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { IndexLayout } from '../../../lib/store/issues/indexLayout'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

export class ReaderModes {
  constructor(private readonly reader: FolivoxLayoutManager) {}

  readonly isLite = (): boolean => FolivoxUtils.isLite(this.reader.props.currentNewspaperManager)

  /** On tablets the reader chooses between reading, where a tap opens an article, and swiping, where it doesn't. */
  readonly canEnableReadMode = (): boolean =>
    FolivoxUtils.canEnableReadMode(this.reader.props.currentNewspaperManager)
  readonly shouldEnableReadMode = (): boolean =>
    this.canEnableReadMode() && getFolivoxConfig().readModeEnabled
  readonly shouldEnableBrowseMode = (): boolean =>
    this.canEnableReadMode() && !getFolivoxConfig().readModeEnabled

  readonly isTextModeOpen = (): boolean => this.reader.layoutFlexManager.isTextOpen()
  readonly isReadModeEnabled = (): boolean => this.reader.layoutFlexManager.isRead()

  readonly isSingleTapToZoomEnabled = (): boolean => {
    if (this.isLite()) return true
    return !this.isReadModeEnabled() && getFolivoxConfig().singleTapToZoom && !this.isTextModeOpen()
  }

  /** A tap is free to bring the footer back. */
  readonly canHideFooter = (): boolean =>
    !!getActivePSetup().animateLayoutFooter && this.canEnableReadMode() && !this.isSingleTapToZoomEnabled()

  /** The contents lead from the sections to what is in each. */
  readonly hasSections = (): boolean => {
    const edition = this.reader.getCurrentEdition()
    const isAccessible = this.reader.layoutFlexManager.isAccessibilityModeEnabled()
    const html = edition?.getCustomIndexHtml()
    if (html && !isAccessible && !FolivoxUtils.isCustomIndexDisabled(html)) return false
    const layout = FolivoxUtils.getIndexLayout(edition, isAccessible)
    return layout === IndexLayout.LIST || layout === IndexLayout.LIST_WITH_THUMBNAIL
  }

  /** The buttons that turn pages slide away. */
  readonly animateLayoutButtons = (): boolean => {
    const { readModeEnabled } = getFolivoxConfig()
    return (
      getFolivoxConfig().pagesNavigationButtonsAnimated() && (!this.canEnableReadMode() || readModeEnabled)
    )
  }

  readonly isSpecialSection = (): boolean =>
    this.reader.props.currentNewspaperManager?.isCurrentNewspaperASpecialSection() ?? false
}

/** An open article covers the pages: as the reader chose, else as the paper wants it or as there is room. */
export function isArticleFullscreen(): boolean {
  const { articleFullscreen, isPortraitFullscreenChosen, showTypesArticle } = getFolivoxConfig()
  const setup = getActivePSetup()
  if (!DeviceUtils.isPortrait()) return articleFullscreen.landscape
  const isPaperDefault = setup.articleModeDefaultFullscreenPortrait === '1'
  if (isPortraitFullscreenChosen || articleFullscreen.portrait !== isPaperDefault)
    return articleFullscreen.portrait
  if (showTypesArticle === setup.showTypesArticle) return isPaperDefault
  if (PlatformUtils.isAndroid() && !PlatformUtils.isTabletTenInches()) return true
  return showTypesArticle === SHOW_TYPES_ARTICLE.ALL
}
