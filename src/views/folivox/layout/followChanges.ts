/** What the layout makes of a turned device and of other preferences. */
import { sendFolivoxRotateEvent } from '../../../lib/analytics/FolivoxAnalytics'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { getCurrentOrientationFitModeKey, getFitModeKey, isLandscape } from './FitMode'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { LAYOUTS } from './layouts'
import { isArticleFullscreen } from './ReaderModes'

/**
 * The flags go into layoutFlexManager before followTurn, which may measure and draw at once and
 * would otherwise use those of the old orientation. The state gets the new orientation last, with
 * showLayout.
 */
export function followOrientation(
  reader: FolivoxLayoutManager,
  { orientation }: Pick<AppEvents['ON_ORIENTATION_CHANGE'], 'orientation'>,
): void {
  const { layoutFlexManager, modes, fit, state } = reader
  const isLandscape = !DeviceUtils.isPortrait(orientation)
  layoutFlexManager.setIsArticleFullscreen(isArticleFullscreen())
  layoutFlexManager.setIsLandscape(isLandscape)
  layoutFlexManager.setIsFooterAbsolute(modes.canHideFooter())
  // state still holds the orientation from before, so a turn from one landscape position to the
  // other doesn't make the panes wait for a new size.
  if (isLandscape !== state.isLandscape) reader.measurement.followTurn()

  const followsOrientation = getActivePSetup().enableVmodeAndFitOrientation && !modes.canEnableReadMode()
  if (reader.isTablet && followsOrientation && !modes.isLite()) changePanes(reader, isLandscape)

  if (reader.getCurrentNewspaper()) sendFolivoxRotateEvent(orientation, reader.getCurrentEdition())
  const key = getFitModeKey(isLandscape)
  // Only a missing value is replaced, because ?? lets false stand. Who has switched the fit off
  // upright, turns the device and turns it back finds it still off.
  reader.showLayout({ isLandscape, [key]: state[key] ?? fit.startInFitMode() })
}

/** On its side a tablet has room for the index beside the pages. What the reader has opened himself stays. */
function changePanes(reader: FolivoxLayoutManager, isLandscape: boolean): void {
  // Only sets the layout; drawing is left to the showLayout at the end of followOrientation.
  const { layoutFlexManager } = reader
  const hasArticle = !!reader.getNewspaperStatus()?.lastArticleId
  if (isLandscape) {
    const isWithoutText = layoutFlexManager.isBrowse() || layoutFlexManager.isRead()
    // An article layout without a last article counts as having no text, so it gives way to the
    // index too. A search or the thumbnails stay open.
    if (isWithoutText || (layoutFlexManager.isArticle() && !hasArticle)) {
      layoutFlexManager.setLayout(LAYOUTS.INDEX)
    }
    return
  }
  const isIndexBeside = layoutFlexManager.isIndex() && !layoutFlexManager.isIndexWanted
  const isWithoutArticle = layoutFlexManager.isRead() || (layoutFlexManager.isArticle() && !hasArticle)
  if (isIndexBeside || isWithoutArticle) layoutFlexManager.setLayout(LAYOUTS.BROWSE)
  // Runs with every turn to portrait, even if the layout stays, and only after isIndexWanted has
  // been read above.
  layoutFlexManager.forgetOwnIndex()
}

export function followPreferences(
  reader: FolivoxLayoutManager,
  { previousConfig }: AppEvents['FOLIVOX_CONFIG_CHANGE'],
): void {
  const { layoutFlexManager, modes } = reader
  // Has to be read before the setter below overwrites it, or no change of the footer would be
  // noticed.
  const wasFooterAbsolute = layoutFlexManager.isFooterAbsolute
  layoutFlexManager.setIsArticleFullscreen(isArticleFullscreen())
  layoutFlexManager.setIsFooterAbsolute(modes.canHideFooter())
  const hasFooterChanged = layoutFlexManager.isFooterAbsolute !== wasFooterAbsolute

  const { twoFingersTapToArticle, readModeEnabled, enableTabIndexMode } = getFolivoxConfig()
  const hasTapChanged = twoFingersTapToArticle !== previousConfig.twoFingersTapToArticle
  const hasReadModeChanged = readModeEnabled !== previousConfig.readModeEnabled
  // Kept for the comparison at the end: if one of the actions in between has changed the layout,
  // it has drawn it as well, and a second drawing is spared.
  const { layout } = layoutFlexManager
  if (modes.canEnableReadMode()) {
    if (hasTapChanged && readModeEnabled && layoutFlexManager.isBrowse()) {
      // maintainFit keeps openRead from setting the fit anew, so a changed tap preference leaves
      // the pages as they were fitted.
      reader.onItemPress({ action: 'openRead' }, { maintainFit: true })
    }
    if (hasReadModeChanged) followReadMode(reader, readModeEnabled)
  } else if (hasTapChanged && previousConfig.readModeEnabled && layoutFlexManager.isRead()) {
    reader.onItemPress({ action: 'openBrowse' })
  }
  // The footer has to be drawn where it now belongs, and an open index with or without its tabs.
  const hasIndexChanged =
    layoutFlexManager.isIndex() && enableTabIndexMode !== previousConfig.enableTabIndexMode
  if (layoutFlexManager.layout === layout && (hasFooterChanged || hasIndexChanged)) reader.showLayout()
}

/**
 * Turned off, it leads to the pages. Turned on, it leads to reading when the device is upright,
 * and on its side to the first level of the index with the fit switched off. Where the wanted
 * layout is already open nothing happens.
 */
function followReadMode(reader: FolivoxLayoutManager, isOn: boolean): void {
  const { layoutFlexManager } = reader
  if (!isOn) {
    if (!layoutFlexManager.isBrowse()) reader.onItemPress({ action: 'openSwipe' })
  } else if (!isLandscape()) {
    if (!layoutFlexManager.isRead()) reader.onItemPress({ action: 'openRead' })
  } else if (!layoutFlexManager.isIndex()) {
    reader.place.openIndex(1)
    layoutFlexManager.setLayout(LAYOUTS.INDEX)
    reader.showLayout({ [getCurrentOrientationFitModeKey()]: false })
  }
}
