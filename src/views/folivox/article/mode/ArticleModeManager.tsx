/** The pane of texts: an article, or the index. What both need comes from here. */
import { type ReactNode, useEffect } from 'react'
import type { ViewStyle } from 'react-native'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import type { FolivoxArticleMode } from '../../../../lib/analytics/analyticsNames'
import type { Header } from '../../../../lib/buttons/models/Header'
import { Hr } from '../../../../lib/buttons/models/Hr'
import type { NewspaperManager } from '../../../../lib/issues/newspaper/NewspaperManager'
import type { NewspaperStatus } from '../../../../lib/issues/purge/NewspaperStatus'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { EPaperImage } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { Css } from '../../../shared/css/Css'
import type { ShortcutProps } from '../../../shared/shortcuts/Shortcut'
import { FolivoxIndexLayoutManager } from '../../index/FolivoxIndexLayoutManager'
import type { ClickPosition, ReaderNavigation, Size } from '../../pages-layout-manager/pageTypes'
import { footer } from '../frame/footer'
import { HeaderParent } from '../frame/HeaderParent'
import { hr } from '../frame/hr'
import { getCopyright } from './credits'
import { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'
import { followIndexRequest, openEditions } from './indexRequests'

/** 1: the sections. 2: the pages and articles of one. */
export type IndexLevel = 1 | 2

export type ArticleModeManagerProps = ShortcutProps & {
  navigation: ReaderNavigation
  currentNewspaperManager?: NewspaperManager
  newspaper?: NewspaperIssue
  /** The index rather than an article. */
  indexMode: boolean
  indexLevel: IndexLevel
  isLandscape: boolean
  /** It covers the pages. */
  fullscreen: boolean
  size: Size
  title: string
  header: boolean
  headerTopLine: boolean
  model: Header
  firstLevelModel: Header
  secondLevelModel: Header
  searchText?: string
  accessibilityEnabled: boolean
  carModeEnabled: boolean
  /** The paper's other sections. */
  SpecialComponent?: ReactNode
  getCurrentArticle: () => EPaperArticle | undefined
  getCurrentPage: () => Page | undefined
  /** That from which the reader comes back to the index. */
  startArticle?: EPaperArticle
  /** The first page of the section to which the reader has turned in the index. */
  getIndexSection: () => Page | undefined
  getNewspaperStatus: () => NewspaperStatus | undefined
  /** Asked by a pane that goes away: another one may take its place. */
  isArticleMode: () => boolean
  /** Fetches a page's small picture. */
  downloadImageMethod: (page: Page, image: EPaperImage) => Promise<EPaperImage | undefined>
  onLogoPress: (action: string) => void
  onToggleFullscreen: (fullscreen: boolean) => void
  onCloseAccessibility: () => void
  onCloseCarMode: () => void

  onArticleRef: (pane: FolivoxArticleLayoutManager | null) => void
  onArticleOpenIndex: () => void
  onArticleOpenSearch: (term?: string) => void
  onArticleClearSearch: () => void
  /** It has come to rest on an article. */
  onArticleSelected: (article: EPaperArticle, mode: FolivoxArticleMode) => void
  onArticleLongPress: () => boolean
  /** The pages can open enlarged at a point. */
  onArticleClose: (event?: ClickPosition, page?: Page) => void

  onIndexRef: (pane: FolivoxIndexLayoutManager | null) => void
  onIndexGoToPage: (page: Page) => void
  onIndexOpenSection: (page: Page) => void
  onIndexTurnToTab: (firstPage: Page) => void
  onIndexOpenArticle: (article: EPaperArticle) => void
  onIndexScrollToPage: (page?: Page) => void
  onIndexLevelChange: (level: IndexLevel) => void
  onIndexClose: () => void

  /** Once, when the pane is there. */
  onLoaded?: (indexMode: boolean) => void
}

export function ArticleModeManager(props: ArticleModeManagerProps) {
  const { newspaper, indexMode, indexLevel, model, accessibilityEnabled, onLoaded, ...others } = props
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => onLoaded?.(indexMode), [])
  if (!newspaper) return null

  const edition = newspaper.getEditionModel()
  const footerItems = getCopyright(edition)
  const shared = {
    ...others,
    newspaper,
    model,
    accessibilityEnabled,
    footer: footerItems,
    FooterComponent: footer(footerItems, model.getHrBottom()),
    renderHr,
  }
  const wrap = (child: ReactNode, header: Header) => (
    <HeaderParent
      {...{
        edition,
        header: props.header,
        headerTopLine: props.headerTopLine,
        onLogoPress: props.onLogoPress,
      }}
      model={header}
    >
      {child}
    </HeaderParent>
  )

  if (!indexMode) {
    const articles = (
      <FolivoxArticleLayoutManager
        {...shared}
        ref={props.onArticleRef}
        formattedIssue={props.title}
        onOpenIndex={props.onArticleOpenIndex}
        onOpenSearch={props.onArticleOpenSearch}
        onClearSearch={props.onArticleClearSearch}
        onClose={() => props.onArticleClose()}
      />
    )
    return wrap(articles, model)
  }

  const html = edition?.getCustomIndexHtml()
  const customIndexHtml = html && !FolivoxUtils.isCustomIndexDisabled(html) ? html : undefined
  const section = props.getIndexSection()
  const index = (
    <FolivoxIndexLayoutManager
      {...shared}
      ref={props.onIndexRef}
      edition={edition}
      indexLevel={indexLevel}
      customIndexHtml={customIndexHtml}
      topAd={getAdsConfig().getEpaperTopIndexAd()}
      currentArticle={section ? undefined : props.getCurrentArticle()}
      currentPage={section ?? props.getCurrentPage()}
      onOpenSection={props.onIndexOpenSection}
      onTurnToTab={props.onIndexTurnToTab}
      onGoToPage={props.onIndexGoToPage}
      onOpenArticle={props.onIndexOpenArticle}
      onIndexFirstLevelClose={() => openEditions(accessibilityEnabled)}
      onClose={props.onIndexClose}
      onLocal={command => followIndexRequest(command, { ...props, edition })}
    />
  )
  // A paper's own index has a header of its own.
  return customIndexHtml
    ? index
    : wrap(index, indexLevel === 2 ? props.secondLevelModel : props.firstLevelModel)
}

/** Black unless the paper has a line of its own. */
function renderHr(line = new Hr()): ReactNode {
  const style = Css.getStyleByCssClasses(['folivox-article-mode-sub-header-hr'])
  return hr(
    [{ backgroundColor: line.getColor(), height: line.getHeight() }, style as ViewStyle],
    'folivox-article-header-separator',
  )
}
