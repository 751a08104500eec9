/**
 * The articles of the open edition, one after the other, under a header of buttons. Each task has a module of its own:
 * which articles there are, what a turned page changes, reading aloud, and what the buttons and keys do.
 */
import { createRef, type ReactNode } from 'react'
import { View } from 'react-native'
import type { FolivoxArticleMode } from '../../../../lib/analytics/analyticsNames'
import type { Header } from '../../../../lib/buttons/models/Header'
import type { Hr } from '../../../../lib/buttons/models/Hr'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getAudio, getFolivoxConfig } from '../../../../lib/core/Services'
import type { NewspaperStatus } from '../../../../lib/issues/purge/NewspaperStatus'
import type { ShortcutEntry } from '../../../../lib/shortcuts/ShortcutManager'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { Player } from '../../../shared/audio/Player'
import type { ViewPager } from '../../../shared/pager/ViewPager'
import { Shortcut, type ShortcutProps } from '../../../shared/shortcuts/Shortcut'
import type { ReaderNavigation, Size } from '../../pages-layout-manager/pageTypes'
import type { FooterItem } from '../frame/footer'
import { ArticleHeader } from '../header/ArticleHeader'
import { ArticleZoomLevelText } from '../header/ArticleZoomLevelText'
import { showButtons } from '../header/buttonRules'
import type { ArticlePane } from '../pane/ArticlePane'
import type { SharedArticle } from '../share/shareRecord'
import { ArticleList, type ArticleListProps } from './ArticleList'
import { ArticlePager } from './ArticlePager'
import { ArticleReading } from './ArticleReading'
import { articleActions } from './articleActions'
import { articleShortcuts } from './articleShortcuts'
import { PageChanges } from './PageChanges'

export type FolivoxArticleLayoutManagerProps = ShortcutProps &
  ArticleListProps & {
    model: Header
    navigation: ReaderNavigation
    getNewspaperStatus: () => NewspaperStatus | undefined
    /** Also while this pager makes way for one of another size. */
    isArticleMode: () => boolean
    carModeEnabled: boolean
    isLandscape: boolean
    /** The pane covers the pages. */
    fullscreen: boolean
    /** Of the pane. */
    size: Size
    formattedIssue: string
    /** The paper's credits, and how they are drawn under each article. */
    footer?: readonly FooterItem[]
    FooterComponent?: ReactNode
    renderHr: (line?: Hr) => ReactNode

    /** The pager has come to rest on the article. */
    onArticleSelected: (article: EPaperArticle, mode: FolivoxArticleMode) => void
    onArticleLoaded?: (article: EPaperArticle) => void
    onArticleLongPress?: () => void
    onToggleFullscreen?: (fullscreen: boolean) => void
    onOpenIndex?: () => void
    onOpenSearch?: (searchText?: string) => void
    onClearSearch?: () => void
    onCloseAccessibility?: () => void
    onCloseCarMode?: () => void
    onClose?: () => void
  }

/** Where an article stands, for the header. */
export type NavigationInfo = {
  counter: number
  index: number
  /** As readers write it. */
  page: string
  section: string
  article: EPaperArticle
}

/** Milliseconds in which the chosen article has the device to itself, once it is there. */
const REVEAL_DELAY = 1000

/** A change of these draws the pager anew. Callbacks are asked for at each use. */
const DRAWN = [
  'model',
  'newspaper',
  'searchText',
  'accessibilityEnabled',
  'carModeEnabled',
  'isLandscape',
  'fullscreen',
  'size',
  'formattedIssue',
  'footer',
] as const satisfies (keyof FolivoxArticleLayoutManagerProps)[]

export class FolivoxArticleLayoutManager extends Shortcut<FolivoxArticleLayoutManagerProps> {
  readonly articleViewPager = createRef<ViewPager<EPaperArticle>>()
  /** Those that are drawn, by their places. */
  readonly articleRefs = new Map<number, ArticlePane>()
  readonly list = new ArticleList(this.props)
  readonly changes = new PageChanges(this)
  readonly reading = new ArticleReading(this)
  /** The others wait until the chosen article has loaded. */
  loadSelectedOnly = true
  #beginsAnew = false
  #timer?: ReturnType<typeof setTimeout>
  #configChangeListener?: ListenerId

  override componentDidMount(): void {
    super.componentDidMount()
    this.#configChangeListener = EventRegister.on('FOLIVOX_CONFIG_CHANGE', this.configUpdate)
    this.changes.reportFirst()
  }

  override shouldComponentUpdate(props: FolivoxArticleLayoutManagerProps): boolean {
    const { items, current } = this.list
    const pane = this.getCurrentPane()
    this.list.build(props)
    if (this.#beginsAnew) {
      this.#beginsAnew = false
      this.changes.beginAnew()
      // An article that stays in its place has loaded already, and will not tell so again.
      const isThere = !!pane && this.getCurrentPane() === pane && !!current?.equals(this.list.current)
      if (!isThere) {
        this.loadSelectedOnly = true
        clearTimeout(this.#timer)
      }
      return true
    }
    const isSame = (name: (typeof DRAWN)[number]) => JSUtils.equals(props[name], this.props[name])
    const isSameArticle = this.list.current?.equals(current) ?? !current
    // A new pager or header knows nothing yet, nor does anybody of another article.
    if (!isSameArticle || !isSame('isLandscape') || !isSame('searchText')) this.changes.beginAnew()
    return !isSameArticle || !DRAWN.every(isSame) || items !== this.list.items
  }

  override componentDidUpdate(): void {
    this.changes.reportFirst()
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.rm(this.#configChangeListener)
    clearTimeout(this.#timer)
    this.reading.leave(this.props.isArticleMode())
    if (!getAudio().ttsIsSpeaking()) DeviceUtils.enableIdleTimer()
  }

  // For the layout around it

  /** Whether the button's action was for the article. */
  readonly onItemPress = (action: string): boolean => {
    const act = articleActions.get(action)
    act?.(this)
    return !!act
  }

  /** Begins anew with the article that is now the chosen one, among those that the next drawing asks for. */
  update(): void {
    this.#beginsAnew = true
    this.setState({})
  }

  readonly goNext = (): boolean => this.goToPage(this.list.currentPosition + 1)
  readonly goPrev = (): boolean => this.goToPage(this.list.currentPosition - 1)
  /** To what lies on that side: papers that are read from right to left go on to the left. */
  readonly goRight = (): boolean => (PlatformUtils.isRTL() ? this.goPrev() : this.goNext())
  readonly goLeft = (): boolean => (PlatformUtils.isRTL() ? this.goNext() : this.goPrev())
  /** Whether there is a pager. */
  readonly goToPage = (index: number): boolean => {
    this.articleViewPager.current?.scrollTo(index, true)
    return this.articleViewPager.current !== null
  }

  share(): void {
    this.onItemPress('share')
  }
  toggleGraphic(): void {
    this.onItemPress('toggleGraphic')
  }

  // What is open

  getEdition(): Edition | undefined {
    return this.props.newspaper.getEditionModel()
  }
  getPageOf(article: EPaperArticle | undefined): Page | undefined {
    return this.getEdition()?.getPageById(article?.getPageId())
  }
  getCurrentPane(): ArticlePane | undefined {
    return this.articleRefs.get(this.list.currentPosition)
  }

  /** For reports. */
  getEventParams(article = this.props.getCurrentArticle()): [Edition, Page, EPaperArticle] | undefined {
    const [edition, page] = [this.getEdition(), this.getPageOf(article)]
    return edition && page && article && [edition, page, article]
  }

  getSharedArticle(article: EPaperArticle | undefined): SharedArticle | undefined {
    const [editionModel, page, shared] = this.getEventParams(article) ?? []
    if (!editionModel || !page || !shared) return undefined
    return { editionModel, page, article: shared, articleType: this.getCurrentPane()?.getMode() }
  }

  /** Nothing for an article whose page is not in the edition. */
  getNavigationInfo(index: number): NavigationInfo | undefined {
    const article = this.list.items[index]
    const page = this.getPageOf(article)
    if (!article || !page) return undefined
    return {
      counter: this.list.items.length,
      index,
      page: PageUtils.removeZerosFromPageNumber(page.getShownPage()),
      section: StringUtils.decodeHTML(page.getSection()),
      article,
    }
  }

  /** The app itself speaks in the place of a screen reader. */
  isAccessibilitySimulated(): boolean {
    return this.props.accessibilityEnabled && !PlatformUtils.isSystemAccessibilityEnabled()
  }

  // Loading

  /** The neighbours follow when the chosen article is there. */
  readonly onLoadEnd = (index: number): void => {
    const isFirst = this.loadSelectedOnly
    if (isFirst) {
      clearTimeout(this.#timer)
      this.#timer = setTimeout(() => {
        for (const pane of this.articleRefs.values()) pane.show()
      }, REVEAL_DELAY)
    }
    const article = this.list.items[index]
    if (article && index === this.list.currentPosition) {
      this.props.onArticleLoaded?.(article)
      if (!isFirst) EventRegister.emit('FOLIVOX_ON_ARTICLE_GRAPH_LOADED', { loadedIndex: index })
    }
    this.loadSelectedOnly = false
  }

  readonly configUpdate = (): void => {
    const pane = this.getCurrentPane()
    showButtons(this)
    if (pane?.isTextMode() === false) {
      EventRegister.emit('ARTICLE_GRAPHIC_ZOOM_CHANGE', { level: getFolivoxConfig().getGraphSize() })
    }
    if (this.list.followPreferences()) this.update()
  }

  override handleShortcut(): readonly ShortcutEntry[] {
    return articleShortcuts(this)
  }

  override render() {
    const audio = getAudio()
    return (
      <>
        <ArticleHeader manager={this} />
        <View style={{ flex: 1 }}>
          <ArticlePager manager={this} />
          {audio && <Player {...audio.ttsPlayerProps()} />}
          <ArticleZoomLevelText />
        </View>
      </>
    )
  }
}
