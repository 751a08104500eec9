/** The pane of the open article or of the index, beside the pages or in their place. */
import { Component, type ReactNode } from 'react'
import { View } from 'react-native'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { Css } from '../../shared/css/Css'
import { ArticleModeManager } from '../article/mode/ArticleModeManager'
import { isArticleFullscreen } from './ReaderModes'
import type { PaneProps } from './ReadingSurface'
import { openAccessibility, openCloseCarMode } from './specialModes'
import { specialSections } from './specialSections'

/**
 * One ArticleModeManager serves both the article and the index; indexMode tells it which, by
 * whether the state has an index style. Going from one to the other therefore gives the same
 * component other props and doesn't mount a new one.
 */
export function TextPane({ reader }: PaneProps) {
  const { layoutFlexManager, state, isTablet, place, articles, callbacks } = reader
  const { articleHeader, firstLevelIndexHeader, secondLevelIndexHeader } = getEpaperLayoutConfig()
  const { isLandscape } = state
  const fullscreen = isArticleFullscreen()
  // The state's style only decides whose size is taken; the numbers come from layoutFlexManager.
  // If both styles were set, the size of the article would win.
  const size = state.articleStyle ? layoutFlexManager.getArticleSize() : layoutFlexManager.getIndexSize()
  // Used twice, and both must agree: as the last style of the View, where it overrides the size,
  // and to work out the size that the content is given. That call receives a copy, so the style on
  // the View keeps its own values.
  const paneStyle = Css.getStyleByCssClasses([
    'folivox-article-container',
    `folivox-article-container-${fullscreen ? 'fullscreen' : 'splitscreen'}`,
  ])
  // Header and top line follow from device and orientation. A phone has the line and no header. A
  // tablet on its side has the header and no line. Held upright it has the line, and the header
  // only in fullscreen.
  return (
    <Measured isMeasured={!layoutFlexManager.isChangingOrientation()}>
      <View style={[{ backgroundColor: Css.getDefaultBackgroundColor() }, size, paneStyle]}>
        <ArticleModeManager
          {...reader.props}
          shortcutEnabled
          shortcutPriority={3}
          newspaper={reader.getCurrentNewspaper()}
          indexMode={!!state.indexStyle}
          indexLevel={place.indexLevel}
          isLandscape={isLandscape}
          fullscreen={fullscreen}
          size={CssUtils.updateSizeByApplingStyle(size, { ...paneStyle })}
          title={reader.getIndexTitle()}
          header={isTablet && (isLandscape || fullscreen)}
          headerTopLine={!isTablet || !isLandscape}
          model={articleHeader}
          firstLevelModel={firstLevelIndexHeader}
          secondLevelModel={secondLevelIndexHeader}
          searchText={place.foundWith}
          accessibilityEnabled={layoutFlexManager.isAccessibilityModeEnabled()}
          carModeEnabled={layoutFlexManager.isCarModeEnabled()}
          SpecialComponent={specialSections(reader, true)}
          getCurrentArticle={place.getCurrentArticle}
          getCurrentPage={place.getCurrentPage}
          startArticle={place.leftArticle}
          getIndexSection={place.getSection}
          getNewspaperStatus={reader.getNewspaperStatus}
          isArticleMode={reader.isArticleMode}
          downloadImageMethod={callbacks.downloadThumbnail}
          onLogoPress={callbacks.onLogoPress}
          onToggleFullscreen={callbacks.onToggleFullscreen}
          onCloseAccessibility={() => openAccessibility(reader, false)}
          onCloseCarMode={() => openCloseCarMode(reader, false)}
          onArticleRef={pane => {
            // dispatchItem offers each press to this pane first while an article is open, and
            // nextArticle, previousArticle and shareAlt reach the article through it.
            reader.articleLayoutManager = pane
          }}
          onArticleOpenIndex={callbacks.onArticleOpenIndex}
          onArticleOpenSearch={callbacks.onArticleOpenSearch}
          onArticleClearSearch={callbacks.onArticleClearSearch}
          onArticleSelected={articles.onArticleSelected}
          onArticleLongPress={articles.onPageLongPress}
          onArticleClose={callbacks.onArticleClose}
          onIndexRef={pane => {
            // openIndexAlt scrolls the index to its top through this, and the article arrows turn
            // its sections.
            reader.indexLayoutRef = pane
          }}
          onIndexGoToPage={callbacks.onIndexGoToPage}
          onIndexOpenSection={callbacks.onIndexOpenSection}
          onIndexTurnToTab={place.turnToSection}
          onIndexOpenArticle={articles.onIndexOpenArticle}
          onIndexScrollToPage={callbacks.onIndexScrollToPage}
          onIndexLevelChange={callbacks.onIndexLevelChange}
          onIndexClose={reader.openBrowseMode}
        />
      </View>
    </Measured>
  )
}

/** Waits for the size of the surface: until then, what is there stays as it is. */
class Measured extends Component<{ isMeasured: boolean; children: ReactNode }> {
  /**
   * Looks at the coming props, not the present ones. During a turn new props are held back, though
   * children can still redraw from their own state; the first update after it passes everything
   * on.
   */
  override shouldComponentUpdate({ isMeasured }: { isMeasured: boolean }): boolean {
    return isMeasured
  }

  /**
   * The check is needed again here because React doesn't ask shouldComponentUpdate before the
   * first render. A pane mounted in the middle of a turn gives false, which draws nothing, until
   * an update with isMeasured brings the children.
   */
  override render() {
    return this.props.isMeasured && this.props.children
  }
}
