/**
 * The pane of the printed pages, between the paper's advertisements. Each view of these is paid for once, so they stay for
 * another size, for which the pages are built anew, and out of sight while the reader is elsewhere in the issue.
 */
import { type ReactNode, useDeferredValue } from 'react'
import { StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { PaneAd } from '../../shared/ads/PaneAd'
import { Css } from '../../shared/css/Css'
import { HEADER_BG_COLOR } from '../../shared/css/layout'
import { ProgressBar } from '../loading/ProgressBar'
import { BackgroundPages } from '../pages-layout-manager/BackgroundPages'
import { PagesLayoutManager } from '../pages-layout-manager/PagesLayoutManager'
import type { ClickPosition } from '../pages-layout-manager/pageTypes'
import { getCurrentOrientationFitModeKey, getPagesAvailableArea } from './FitMode'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import type { PaneProps } from './ReadingSurface'

type PagesPaneProps = PaneProps & { size: string }

/**
 * The outer views and both PaneAds are rendered whether or not browseStyle is set, and `size` is
 * no key of theirs, so React keeps their instances through a change of size and while the pane is
 * hidden. An ad moved into a keyed or conditional part would be mounted anew.
 */
export function PagesPane({ reader, size }: PagesPaneProps) {
  const { browseStyle } = reader.state
  // One value serves both layers: the pager opens enlarged at this point, and the still pages are
  // told to stay hidden whenever there is one.
  const initialEvent = getInitialEvent(reader)
  const area = reader.layoutFlexManager.getBrowseSize()
  const ads = getAdsConfig()
  const paneStyle = [browseStyle, Css.getStyleByCssClasses(['folivox-pages-container'])]
  return (
    <View style={browseStyle ? paneStyle : styles.gone}>
      <View style={[styles.pages, area]}>
        <PaneAd ad={ads.getEpaperTopAd()} width={area.width} />
        <GoingLast>
          {browseStyle && <Pages reader={reader} size={size} initialEvent={initialEvent} />}
        </GoingLast>
        <PaneAd ad={ads.getEpaperBottomAd()} width={area.width} />
        {browseStyle && !reader.isTablet && (
          <ProgressBar
            startProgress={reader.props.currentNewspaperManager?.getDownloadProgress() ?? 0}
            style={[styles.download, { width: area.width }]}
            cssClasses={['folivox-phone-download-bar']}
          />
        )}
      </View>
      <GoingLast>
        {browseStyle && !PlatformUtils.isEInk() && (
          <StillPages key={size} reader={reader} hidden={!!initialEvent} />
        )}
      </GoingLast>
    </View>
  )
}

/** To take the pages down is much work on a slow phone: first the reader sees what comes in their place. */
function GoingLast({ children }: { children: ReactNode }) {
  // On an update React first renders with the former value here, then again, at lower priority,
  // with the new one.
  const before = useDeferredValue(children)
  // New children show at once. When browseStyle goes missing, `children` is undefined and the
  // first pass still returns the old elements, while styles.gone already hides the pane; in the
  // second pass `before` is undefined too, and the pages are unmounted.
  return children || before
}

/** The pages open enlarged where they were tapped. */
function getInitialEvent({ place, modes, state }: FolivoxLayoutManager) {
  if (modes.isTextModeOpen()) return undefined
  // The tap that opened the article counts only if the flag of the present orientation is set; the
  // one that closed it counts either way. Reading them doesn't clear them: that is left to
  // forgetTaps.
  return place.getTap(!!state[getCurrentOrientationFitModeKey()])
}

/**
 * `size` is renamed because the pager has a `size` prop of its own, the measured width and height.
 * A change of `builtFor`, its key, mounts a new pager.
 */
function Pages({ reader, size: builtFor, initialEvent }: PagesPaneProps & { initialEvent?: ClickPosition }) {
  const { layoutFlexManager, state, modes, fit, pages, articles, callbacks } = reader
  const { mainFooter, navigationModel } = getEpaperLayoutConfig()
  const { width, height } = getPagesAvailableArea(layoutFlexManager.getBrowseSize())
  // An empty view of the same size holds the place while the orientation changes; a pager that was
  // mounted is taken down.
  if (layoutFlexManager.isChangingOrientation()) return <View style={{ width, height }} />
  const hasTextPane = !!state.articleStyle || !!state.indexStyle
  return (
    <PagesLayoutManager
      key={builtFor}
      {...reader.props}
      ref={manager => {
        // This function is new in each render, so React calls the former one with null and then
        // this one with the instance. After unmounting the field is null, which its users must
        // allow for.
        reader.pageLayoutManager = manager
      }}
      shortcutEnabled={!hasTextPane}
      shortcutPriority={2}
      newspaper={reader.getCurrentNewspaper()}
      currentPageId={reader.getCurrentPageId()}
      isInSecondHalf={reader.place.isInSecondHalf}
      numberOfShowedPages={fit.getNumberOfPagesToShow()}
      fitPageHorizontally={fit.getFitMode()}
      isLandscape={state.isLandscape}
      size={{ width, height }}
      textSize={
        layoutFlexManager.isIndex() ? layoutFlexManager.getIndexSize() : layoutFlexManager.getArticleSize()
      }
      initialEvent={initialEvent}
      isSpecialSection={modes.isSpecialSection()}
      highlightEnabled={reader.highlightEnabled}
      bgColor={HEADER_BG_COLOR}
      textColor={mainFooter.textColor}
      navigationModel={navigationModel}
      animateButtons={modes.animateLayoutButtons}
      isTextModeOpen={modes.isTextModeOpen}
      isReadMode={modes.isReadModeEnabled}
      isSingleTapToZoomEnabled={modes.isSingleTapToZoomEnabled}
      getCurrentArticle={reader.place.getCurrentArticle}
      onArticlePress={articles.onArticlePress}
      onPageLongPress={articles.onPageLongPress}
      onPageChange={pages.onPageChange}
      onPageRangeChange={pages.onPageRangeChange}
      onScaleChange={pages.onScaleChange}
      onPanChange={pages.onPanChange}
      onUnFit={callbacks.onUnFit}
      articleClose={callbacks.onArticleClose}
      onLoaded={callbacks.onPagesLoaded}
      onUnmounted={callbacks.onPagesUnmounted}
    />
  )
}

/** The page is there at once, as a picture, while the pager gets ready. */
function StillPages({ reader, hidden }: PaneProps & { hidden: boolean }) {
  const newspaper = reader.getCurrentNewspaper()
  if (!newspaper) return null
  const { width, height, top } = reader.fit.getBackgroundArea()
  return (
    <BackgroundPages
      ref={pages => {
        // Unset or null while no still pages are mounted, as on E-Ink screens, so PaneCallbacks
        // reaches it with `?.`.
        reader.backgroundRef = pages
      }}
      newspaper={newspaper}
      currentPageId={reader.getCurrentPageId()}
      isInSecondHalf={reader.place.isInSecondHalf}
      numberOfShowedPages={reader.fit.getNumberOfPagesToShow()}
      fit={reader.fit.getFitMode()}
      style={{ width, height, top }}
      size={{ width, height }}
      isLandscape={reader.state.isLandscape}
      getCurrentArticle={reader.place.getCurrentArticle}
      hidden={hidden}
    />
  )
}

/**
 * `gone` hides the pane without unmounting what is in it. `download` is absolute, so the bar lies
 * over the bottom of the area and takes no height from the pages.
 */
const styles = StyleSheet.create({
  pages: { position: 'absolute', top: 0, start: 0, overflow: 'hidden' },
  download: { position: 'absolute', bottom: 0 },
  gone: { display: 'none' },
})
