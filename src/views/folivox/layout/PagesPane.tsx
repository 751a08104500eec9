/** The pane of the printed pages, between the paper's advertisements. */
import { StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../../shared/css/Css'
import { HEADER_BG_COLOR } from '../../shared/css/layout'
import { ProgressBar } from '../loading/ProgressBar'
import { BackgroundPages } from '../pages-layout-manager/BackgroundPages'
import { PagesLayoutManager } from '../pages-layout-manager/PagesLayoutManager'
import type { ClickPosition } from '../pages-layout-manager/pageTypes'
import { getCurrentOrientationFitModeKey, getPagesAvailableArea } from './FitMode'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import type { PaneProps } from './ReadingSurface'

/** For another size the pages are built anew. The advertisements stay: each view of them is paid for once. */
type PagesPaneProps = PaneProps & { size: string }

export function PagesPane({ reader, size }: PagesPaneProps) {
  const initialEvent = getInitialEvent(reader)
  return (
    <View style={[reader.state.browseStyle, Css.getStyleByCssClasses(['folivox-pages-container'])]}>
      <Pages reader={reader} size={size} initialEvent={initialEvent} />
      {!PlatformUtils.isEInk() && <StillPages key={size} reader={reader} hidden={!!initialEvent} />}
    </View>
  )
}

/** The pages open enlarged where they were tapped. */
function getInitialEvent({ place, modes, state }: FolivoxLayoutManager) {
  if (modes.isTextModeOpen()) return undefined
  return place.getTap(!!state[getCurrentOrientationFitModeKey()])
}

function Pages({ reader, size: builtFor, initialEvent }: PagesPaneProps & { initialEvent?: ClickPosition }) {
  const { layoutFlexManager, state, modes, fit, pages, articles, callbacks } = reader
  const { mainFooter, navigationModel } = getEpaperLayoutConfig()
  const ads = getAdsConfig()
  const size = layoutFlexManager.getBrowseSize()
  const { width, height } = getPagesAvailableArea(size)
  const hasTextPane = !!state.articleStyle || !!state.indexStyle
  return (
    <View style={[styles.pages, size]}>
      {ads.getAdView(ads.getEpaperTopAd(), size.width)}
      {layoutFlexManager.isChangingOrientation() ? (
        <View style={{ width, height }} />
      ) : (
        <PagesLayoutManager
          key={builtFor}
          {...reader.props}
          ref={manager => {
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
            layoutFlexManager.isIndex()
              ? layoutFlexManager.getIndexSize()
              : layoutFlexManager.getArticleSize()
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
      )}
      {ads.getAdView(ads.getEpaperBottomAd(), size.width)}
      {!reader.isTablet && (
        <ProgressBar
          startProgress={reader.props.currentNewspaperManager?.getDownloadProgress() ?? 0}
          style={[styles.download, { width: size.width }]}
          cssClasses={['folivox-phone-download-bar']}
        />
      )}
    </View>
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

const styles = StyleSheet.create({
  pages: { position: 'absolute', top: 0, start: 0, overflow: 'hidden' },
  download: { position: 'absolute', bottom: 0 },
})
