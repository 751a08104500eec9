/**
 * Whether one page fills the width and is read by scrolling down, or whole pages are shown; and then, how many side by
 * side. Each orientation remembers its own choice while the issue is open.
 */
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { getActivePSetup } from '../../../lib/core/Services'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { Size } from '../pages-layout-manager/pageTypes'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

/** What `fitPageType` adds up. */
export const FIT_PAGE = { AT_START: 1, PORTRAIT: 2, LANDSCAPE: 4 } as const

/** A first page that leaves more of the width empty is better read fitted. */
const NARROW_PAGE = 0.8

export type FitKey = 'fitPageHorizontallyPortrait' | 'fitPageHorizontallyLandscape'

export const isLandscape = (): boolean => !DeviceUtils.isPortrait()

export function getFitModeKey(isLandscape: boolean): FitKey {
  return isLandscape ? 'fitPageHorizontallyLandscape' : 'fitPageHorizontallyPortrait'
}

export const getCurrentOrientationFitModeKey = (): FitKey => getFitModeKey(isLandscape())

/** The paper offers the fit mode in the orientation of the moment. */
export function isFitOffered(): boolean {
  const { fitPageType } = getActivePSetup()
  return (fitPageType & (isLandscape() ? FIT_PAGE.LANDSCAPE : FIT_PAGE.PORTRAIT)) !== 0
}

export class FitMode {
  constructor(private readonly reader: FolivoxLayoutManager) {}

  /** Beside an open text the pages are never fitted; the choice applies again when it closes. */
  readonly getFitMode = (): boolean =>
    !this.reader.modes.isTextModeOpen() && !!this.reader.state[getCurrentOrientationFitModeKey()]

  startInFitMode(): boolean {
    const { modes } = this.reader
    if (modes.canEnableReadMode()) {
      if (!modes.shouldEnableReadMode()) return true
      const ratio = this.getFirstPageWidthScreenRatio()
      return !isLandscape() && this.getNumberOfPagesByOrientation() === 1 && ratio > 0 && ratio < NARROW_PAGE
    }
    const { enableVmodeAndFitOrientation, fitPageType } = getActivePSetup()
    if (enableVmodeAndFitOrientation && isLandscape()) return false
    return isFitOffered() && (fitPageType & FIT_PAGE.AT_START) !== 0
  }

  /** How much of the width the first page fills when it is shown whole; 0 when that is not known. */
  getFirstPageWidthScreenRatio(): number {
    const firstPage = this.reader.getCurrentEdition()?.getFirstPage()
    const size = this.reader.layoutFlexManager.getBrowseSize()
    if (!firstPage || size.width === 0 || size.height === 0) return 0
    const { scaledWidth = 0 } = FolivoxUtils.getPageViewSize(firstPage, size, false, 1) ?? {}
    return scaledWidth / size.width
  }

  /** On an upright tablet the text lies below the pages, which have the whole width; else it lies beside them. */
  getNumberOfPagesByOrientation(): 1 | 2 {
    const isTextOpen = this.reader.modes.isTextModeOpen()
    if (isLandscape()) return isTextOpen ? 1 : 2
    return this.reader.isTablet && isTextOpen ? 2 : 1
  }

  getNumberOfPagesToShow(): 1 | 2 {
    return this.getFitMode() ? 1 : this.getNumberOfPagesByOrientation()
  }

  /** Where the still pages lie that are seen until the pager has loaded. */
  getBackgroundArea(): Size & { top: number } {
    const { layoutFlexManager } = this.reader
    const { fixButtonsBarToBottom } = getActivePSetup()
    const safeArea = DeviceUtils.getSafeArea()
    const safeSize = layoutFlexManager.getBrowseSize(safeArea)
    const footer = layoutFlexManager.getFooterSize(safeArea, isLandscape() && !fixButtonsBarToBottom)
    const isOverFooter =
      PlatformUtils.isIOS() &&
      !this.getFitMode() &&
      (!isLandscape() || fixButtonsBarToBottom) &&
      footer.height > 0 &&
      JSUtils.areEqualShallow(safeSize, { width: safeArea.width, height: safeArea.height })
    return getPagesAvailableArea(
      isOverFooter
        ? { width: safeSize.width, height: safeSize.height - footer.height }
        : layoutFlexManager.getBrowseSize(),
    )
  }
}

/** What the advertisements above and below leave of the pages' pane. */
export function getPagesAvailableArea({ width, height }: Size): Size & { top: number } {
  const top = getAdsConfig().getEpaperTopAd()?.getHeight() ?? 0
  const bottom = getAdsConfig().getEpaperBottomAd()?.getHeight() ?? 0
  return { width, height: height - top - bottom, top }
}
