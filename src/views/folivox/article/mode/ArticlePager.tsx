/** The articles side by side. The next one is there before the finger lifts. */
import { FolivoxArticleModes } from '../../../../lib/analytics/analyticsNames'
import { getActivePSetup } from '../../../../lib/core/Services'
import { getArticleId } from '../../../../lib/store/model/articleIds'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { ViewPager } from '../../../shared/pager/ViewPager'
import { COLUMN_WIDTH } from '../../../shared/webview/articleScripts'
import {
  type AccessibilityListItem,
  getAccessibilityItemsArticle,
} from '../../buttons-json-manager/AccessibilityListItem'
import { ArticlePane } from '../pane/ArticlePane'
import { copyrightHTML, getDisclaimerHTML, getHeaderHtml } from '../share/printFrame'
import type {
  FolivoxArticleLayoutManager,
  FolivoxArticleLayoutManagerProps,
} from './FolivoxArticleLayoutManager'

/** How many articles on each side of the current one are drawn. */
const ARTICLE_WINDOW_SIZE = 1

type Manager = { manager: FolivoxArticleLayoutManager }

export function ArticlePager({ manager }: Manager) {
  const { list, changes, articleViewPager, props } = manager
  // The key is the search text, so a new or cleared search mounts a new pager, which begins at the
  // list's current position instead of keeping the place it had in the old list.
  return (
    <ViewPager
      key={props.searchText}
      ref={articleViewPager}
      data={list.items}
      startPage={list.currentPosition}
      numberOfRenderPages={ARTICLE_WINDOW_SIZE}
      skipChildMemo
      hasTurnButtons
      onPageChange={changes.onSwipe}
      renderPage={(article, index) => (
        <Article key={getArticleId(article)} manager={manager} article={article} index={index} />
      )}
    />
  )
}

/**
 * Ties one pane to the manager under its place in the list, not under its article. The last mode
 * kept in the newspaper's status goes to the active pane alone; its neighbours, or an active pane
 * without such a mode, start in the one that fits their type.
 */
function Article({ manager, article, index }: Manager & { article: EPaperArticle; index: number }) {
  const { list, changes, articleRefs, props } = manager
  const { newspaper, size, accessibilityEnabled } = props
  const edition = manager.getEdition()
  const page = manager.getPageOf(article)
  // Reads the position when it is asked, so a pane that keeps this function gets the right answer
  // after a page turn even if it wasn't drawn again.
  const isActive = (place: number) => place === list.currentPosition
  return (
    <ArticlePane
      ref={pane => {
        // This ref is a new function at each drawing, so React calls the old one with null and the
        // new one with the same pane. Both calls are ignored here, otherwise show() would run
        // again at each drawing. The entry goes away through onUnmount instead.
        if (!pane || articleRefs.get(index) === pane) return
        articleRefs.set(index, pane)
        // With loadSelectedOnly the pane is registered but not shown from here.
        if (!manager.loadSelectedOnly) pane.show()
      }}
      {...{ article, index, page, edition, newspaper, accessibilityEnabled }}
      {...getTextLayout(props)}
      mode={(isActive(index) && props.getNewspaperStatus()?.getLastArticleMode()) || modeOf(article)}
      hidden={manager.loadSelectedOnly && !isActive(index)}
      formattedIssue={props.formattedIssue}
      searchText={props.searchText}
      carModeEnabled={props.carModeEnabled}
      navigation={props.navigation}
      defaultWidth={size.width}
      defaultHeight={size.height}
      FooterComponent={props.FooterComponent}
      headerHtml={getHeaderHtml(props.formattedIssue, manager.getNavigationInfo(list.currentPosition)?.page)}
      disclaimerHtml={getDisclaimerHTML()}
      copyrightHtml={copyrightHTML(props.footer)}
      accessibilityItems={
        accessibilityEnabled ? getAccessibilityItemsArticle(index, list.items.length, page?.getSection()) : []
      }
      getNewspaperStatus={() => manager.props.getNewspaperStatus()}
      isActive={isActive}
      hasAccessibilityFocus={() => isActive(index) && manager.isAccessibilitySimulated()}
      goNext={manager.goRight}
      goPrev={manager.goLeft}
      onSwipeDown={() => manager.props.onOpenIndex?.()}
      onLongPress={() => manager.props.onArticleLongPress?.()}
      onModeChange={changes.onModeChange}
      onLoadEnd={manager.onLoadEnd}
      onGraphLoadEnd={manager.onLoadEnd}
      onTextLoaded={changes.onTextLoaded}
      onOpenGallery={(gallery, place) => openGallery(manager, gallery, place)}
      onAccessibilityItemPress={item => pressAccessibilityItem(manager, item)}
      onUnmount={() => articleRefs.delete(index)}
    />
  )
}

const modeOf = (article: EPaperArticle) =>
  article.isText() ? FolivoxArticleModes.TEXT : FolivoxArticleModes.GRAPHIC

/** Wide panes have room for columns. Elsewhere the article's main picture stands above its text. */
function getTextLayout({ size, fullscreen, isLandscape }: FolivoxArticleLayoutManagerProps) {
  // The desktop layout goes before the other two: while it is on, the columns setting is left
  // undefined and the header is off, whatever the lines below work out.
  const setup = getActivePSetup()
  const enableDesktopLayout =
    PlatformUtils.isiPadPro12dot9() && isLandscape && setup.enableDesktopArticleLayoutOnIPadProInLandscape
  const isTablet = PlatformUtils.isTablet()
  // Rounding means that a landscape pane needs room for at least one and a half columns: 1.4
  // rounds to 1 and gets none, 1.5 rounds to 2 and does. A fullscreen tablet pane skips this
  // check.
  const hasColumns = isTablet && (fullscreen || (isLandscape && Math.round(size.width / COLUMN_WIDTH) > 1))
  // Phones have the picture regardless of the setup; a tablet needs the setting and must have no
  // columns.
  const hasPicture = !isTablet || (!hasColumns && setup.enablePhoneArticleLayoutOnTabletInLandscape)
  return {
    enableDesktopLayout,
    deviceSupportColumnizer: isTablet && !enableDesktopLayout ? hasColumns : undefined,
    header: !enableDesktopLayout && hasPicture,
  }
}

function openGallery(manager: FolivoxArticleLayoutManager, items: readonly unknown[], index: number): void {
  // Without pictures nothing is opened.
  if (items.length === 0) return
  // The article and page sent along are those of the current place, not of the pane that asked.
  const article = manager.list.current
  manager.props.navigation.navigate('GalleryScreen', {
    items,
    caller: 'epaper',
    index,
    edition: manager.getEdition(),
    article,
    page: manager.getPageOf(article),
  })
}

/** The rows are what buttons do elsewhere. */
function pressAccessibilityItem(manager: FolivoxArticleLayoutManager, item: AccessibilityListItem): void {
  // A row without a key is passed on as an empty string.
  manager.onItemPress(item.getKey() ?? '')
}
