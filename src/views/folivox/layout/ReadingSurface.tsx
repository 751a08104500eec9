/**
 * The reading surface: the panes of the layout, and the footer. Which panes there are depends only on their styles in the
 * layout manager's state.
 */
import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { getActivePSetup, strings } from '../../../lib/core/Services'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../../shared/css/Css'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import { ScreenHeading } from '../../shared/screen/ScreenHeading'
import { tellScreen } from '../../shared/screen/tellScreen'
import { FoliVoxFooterBar } from '../buttons-json-manager/footer/FoliVoxFooterBar'
import { FolivoxSearch } from '../buttons-json-manager/search/FolivoxSearch'
import { FolivoxThumbnail } from '../buttons-json-manager/thumbnails/FolivoxThumbnail'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { PagesPane } from './PagesPane'
import { specialSections } from './specialSections'
import { TextPane } from './TextPane'

/**
 * Panes get the layout manager itself, not copies of its values, so each render reads the state,
 * place and callbacks as they are at that moment.
 */
export type PaneProps = { reader: FolivoxLayoutManager }

/**
 * PagesPane is rendered whatever the state holds, while the other panes exist only as long as
 * their style is set. The size becomes a text such as "800,600", or an empty one before the first
 * measurement. As part of the key of ThumbnailPane it has the small pages mounted anew whenever it
 * changes.
 */
export function ReadingSurface({ reader }: PaneProps) {
  const { layoutFlexManager, measurement, state } = reader
  // For another size pages are built anew. Texts, searches and advertisements stay: films play on, and a view counts once.
  const size = Object.values(layoutFlexManager.getSize() ?? {}).join()
  // Stands before the state's styles in both arrays, where a later style wins: parentStyle and
  // mainStyle may replace the colour. styles.surface comes last for the same reason, so no width
  // or height in parentStyle can fix the size that onLayout is to report.
  const ground = { backgroundColor: Css.getDefaultBackgroundColor() }
  return (
    <Css classes={['folivox-parent-container']}>
      <View style={[styles.area, ground, state.parentStyle, styles.surface]} onLayout={measurement.onLayout}>
        <IssueHeading reader={reader} />
        <Css classes={['folivox-main-container']}>
          <View style={[styles.area, ground, state.mainStyle]}>
            <PagesPane reader={reader} size={size} />
            {(state.articleStyle || state.indexStyle) && <TextPane reader={reader} />}
            {state.thumbnailStyle && <ThumbnailPane key={`small pages ${size}`} reader={reader} />}
            {state.searchStyle && <SearchPane reader={reader} />}
          </View>
        </Css>
        {state.footerStyle && <FooterPane reader={reader} />}
      </View>
    </Css>
  )
}

/** Each issue opens as a screen of its own. */
function IssueHeading({ reader }: PaneProps) {
  const name = [reader.getCurrentNewspaper()?.setup.paperName, reader.getIndexTitle()].join(', ')
  // Runs on mounting and when the name changes, not with every redraw of the layout. The arrow
  // hands on what tellScreen returns, and if that is a function React calls it as the cleanup.
  useEffect(() => tellScreen(name), [name])
  return <ScreenHeading name={name} />
}

/**
 * During a turn the circle replaces the thumbnails, which are thereby unmounted.
 * SurfaceMeasurement sets the new size before it ends the turn, so they are mounted again with a
 * thumbnail size that fits.
 */
function ThumbnailPane({ reader }: PaneProps) {
  const { layoutFlexManager, callbacks } = reader
  // The reader's own props are spread first here and in the panes below, so a prop that is named
  // after them wins over one of the same name.
  return (
    <View style={reader.state.thumbnailStyle}>
      <ScreenHeading name={strings('btn_thumbnail')} />
      {layoutFlexManager.isChangingOrientation() ? (
        <ProgressCircle />
      ) : (
        <FolivoxThumbnail
          {...reader.props}
          shortcutEnabled
          shortcutPriority={2}
          newspaper={reader.getCurrentNewspaper()}
          currentPageId={reader.getCurrentPageId()}
          size={layoutFlexManager.getThumbnailSize()}
          view={reader.place.smallPages}
          SpecialComponent={specialSections(reader, false)}
          downloadImageMethod={callbacks.downloadThumbnail}
          onItemClick={callbacks.onThumbnailPress}
        />
      )}
    </View>
  )
}

function SearchPane({ reader }: PaneProps) {
  // These functions are taken off place and called without it, so they must not rely on the call
  // to supply "this". The current article is passed on only if it was found with the term now
  // searched for: after a search for another term startArticle is undefined.
  const { foundWith, searchedTerm, search, getCurrentArticle } = reader.place
  return (
    <View style={reader.state.searchStyle}>
      <FolivoxSearch
        {...reader.props}
        shortcutEnabled
        shortcutPriority={10}
        searchedTerm={searchedTerm}
        onSearch={search}
        startArticle={foundWith === searchedTerm ? getCurrentArticle() : undefined}
        edition={reader.getCurrentEdition()}
        issueText={reader.getIndexTitle()}
        model={getEpaperLayoutConfig().articleHeader}
        onClose={reader.openBrowseMode}
        onItemClick={reader.articles.onSearchPress}
      />
    </View>
  )
}

function FooterPane({ reader }: PaneProps) {
  const { layoutFlexManager, buttons, callbacks, state } = reader
  // Decides with the orientation about texts and movement. A ten-inch tablet held upright shows
  // the texts and animates "bottom". On its side it animates "end" and keeps the texts, unless the
  // bar is fixed to the bottom: then it hides them and animates "bottom". Smaller devices hide the
  // texts in every case.
  const { fixButtonsBarToBottom } = getActivePSetup()
  const { footerStyle, isLandscape } = state
  return (
    <View style={footerStyle}>
      <FoliVoxFooterBar
        {...reader.props}
        ref={footer => {
          // React calls this with null when the footer goes, so footerLayoutRef may be empty and
          // has to be checked before use. As the arrow is new in each render, it is also cleared
          // and set again each time.
          reader.footerLayoutRef = footer
        }}
        shortcutEnabled
        shortcutPriority={50}
        model={footerModel(reader)}
        hideText={!PlatformUtils.isTabletTenInches() || (isLandscape && !!fixButtonsBarToBottom)}
        animated={layoutFlexManager.isFooterAbsolute}
        stylePropToAnimate={isLandscape && !fixButtonsBarToBottom ? 'end' : 'bottom'}
        style={{ flexDirection: footerStyle?.flexDirection }}
        size={layoutFlexManager.getFooterConstraitSize()}
        issue={reader.getCurrentEdition()?.getIssue()}
        onItemPress={callbacks.onFooterItemPress}
        onLeave={reader.spokenPlace.goInto}
        isItemActive={buttons.isItemActive}
        isItemVisible={buttons.isItemVisible}
        isItemPresent={buttons.isItemPresent}
        replaceIconTextPlaceholder={callbacks.replaceIconTextPlaceholder}
      />
    </View>
  )
}

/** On phones an open text covers the pages, and has a footer of its own. */
function footerModel({ isTablet, layoutFlexManager, place }: FolivoxLayoutManager) {
  const { mainFooter, articleFooter, firstLevelIndexFooter, secondLevelIndexFooter } = getEpaperLayoutConfig()
  // Has to come first: a tablet keeps the main footer whatever is open, and a phone keeps it until
  // a text opens.
  if (isTablet || !layoutFlexManager.isTextOpen()) return mainFooter
  if (layoutFlexManager.isArticle()) return articleFooter
  // Any level other than 2 gets the footer of the first level.
  return place.indexLevel === 2 ? secondLevelIndexFooter : firstLevelIndexFooter
}

/**
 * The area is shared by the surface and the main container. Children that don't fill it are packed
 * against its end.
 */
const styles = StyleSheet.create({
  area: { flex: 1, justifyContent: 'flex-end' },
  // As large as its place: that is what is measured.
  surface: { width: 'auto', height: 'auto' },
})
