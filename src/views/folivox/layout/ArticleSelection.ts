/** Which article the reader has chosen, on a page, in the index or in the search. The issue opens on it again. */
import {
  ARTICLE_READ_ANALYTICS_COOL_DOWN,
  type FolivoxArticleMode,
  sendFolivoxArticle,
} from '../../../lib/analytics/FolivoxAnalytics'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { EventRegister } from '../../../lib/core/EventRegister'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import { decodeArticleId, getArticleId } from '../article/articleIds'
import type { ClickPosition } from '../pages-layout-manager/pageTypes'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { isArticleFullscreen } from './ReaderModes'

export class ArticleSelection {
  /** Missing until the reader chooses one: the issue then has the one that it was left with. */
  currentArticle?: EPaperArticle
  /** The next choice marks its article on the page, even if it is the same one. */
  updateArticleInterface = false
  /** Ends in the report that the article has been read. */
  articleSelectedTimer?: ReturnType<typeof setTimeout>

  constructor(private readonly reader: FolivoxLayoutManager) {}

  readonly getCurrentArticle = (): EPaperArticle | undefined => {
    const { lastArticleId } = this.reader.getNewspaperStatus() ?? {}
    if (this.currentArticle || !lastArticleId) return this.currentArticle
    const { pageId, xmlId } = decodeArticleId(lastArticleId)
    return this.#find(pageId, xmlId)
  }

  #find(pageId: number, xmlId: number): EPaperArticle | undefined {
    return FolivoxUtils.getAllArticles(this.reader.getCurrentEdition()).find(
      article => article.getPageId() === pageId && article.getXmlId() === xmlId,
    )
  }

  setCurrentArticle(article: EPaperArticle): void {
    this.currentArticle = article
    this.reader.getNewspaperStatus()?.setLastArticleId(getArticleId(article))
  }

  // On the pages

  /** `open`: a tap that opens the article. Others only mark it. */
  readonly onArticlePress = (
    article: EPaperArticle,
    event: ClickPosition | undefined,
    open: boolean,
  ): void => {
    this.reader.clickArticleEvent = event
    if (this.reader.modes.isLite()) return
    this.reader.getNewspaperStatus()?.resetLastArticlePositionId()
    this.#dropSearch()
    this.reader.pages.currentPageId = article.getPageId()
    if (open) this.setCurrentArticle(article)
    const openArticle = open ? () => this.reader.onItemPress({ action: 'openArticle' }) : undefined
    // The reader sees what he has hit before the article covers it.
    if (this.reader.highlightEnabled) highlight({ article, toSelect: !open, callback: openArticle })
    else openArticle?.()
  }

  readonly openCurrentPageFirstArticle = (): void => {
    const articles = this.reader.pages.getCurrentPage()?.getArticles() ?? []
    const first = articles.find(article => article.isText()) ?? articles.find(article => !article.isLayout())
    if (first) this.onArticlePress(first, undefined, true)
  }

  /** Marks the open article. False: the pager marks what lies under the finger. */
  readonly onPageLongPress = (): boolean => {
    const { isTablet, modes } = this.reader
    const article = this.getCurrentArticle()
    if (!article || !isTablet || !modes.isTextModeOpen() || isArticleFullscreen()) return false
    if (this.reader.highlightEnabled) highlight({ article, toSelect: false })
    return true
  }

  // In the panes

  /** The article pane has come to rest on an article. */
  readonly onArticleSelected = (article: EPaperArticle, mode: FolivoxArticleMode): void => {
    if (this.reader.modes.isLite()) return
    const isNew = !this.currentArticle?.equals(article)
    this.setCurrentArticle(article)
    this.reader.setCurrentPageId(article.getPageId())
    if ((isNew || this.updateArticleInterface) && this.reader.layoutFlexManager.isBrowseVisible()) {
      if (this.reader.highlightEnabled) highlight({ article, toSelect: false })
      this.updateArticleInterface = false
    }
    this.#reportLater(article, mode)
  }

  /** Articles that the reader only passes don't count as read. */
  #reportLater(article: EPaperArticle, mode: FolivoxArticleMode): void {
    const edition = this.reader.getCurrentEdition()
    const page = this.reader.pages.getCurrentPage()
    if (!edition || !page) return
    clearTimeout(this.articleSelectedTimer)
    this.articleSelectedTimer = setTimeout(() => {
      this.articleSelectedTimer = undefined
      sendFolivoxArticle(edition, page, article, mode)
    }, ARTICLE_READ_ANALYTICS_COOL_DOWN)
  }

  readonly onIndexOpenArticle = (article: EPaperArticle): void => {
    if (this.reader.modes.isLite()) return
    this.#dropSearch()
    this.updateArticleInterface = true
    this.setCurrentArticle(article)
    this.reader.onItemPress({ action: 'openArticle' })
  }

  readonly onSearchPress = (
    keyword: string,
    clickedPosition: number,
    items: readonly { article: EPaperArticle }[],
  ): void => {
    this.reader.searchedTerm = keyword
    const article = items[clickedPosition]?.article
    if (!article || this.reader.modes.isLite()) return
    this.setCurrentArticle(article)
    this.reader.pages.currentPageId = article.getPageId()
    this.reader.onItemPress({ action: 'openArticle' })
  }

  /** A link in an article leads to another one. */
  readonly goToArticle = ({ page: label = '', xmlId = '' }: AppEvents['FOLIVOX_ARTICLE_JUMP']): void => {
    const page = this.reader.pages.getPageByNumber(label)
    const article = page && this.#find(page.getPageId(), Number.parseInt(xmlId, 10))
    if (article) this.onIndexOpenArticle(article)
  }

  #dropSearch(): void {
    if (!this.reader.searchedTerm) return
    this.reader.searchedTerm = undefined
    this.reader.clearingSearch = true
  }
}

function highlight(mark: AppEvents['FOLIVOX_ARTICLE_HIGHLIGHT']): void {
  EventRegister.emit('FOLIVOX_ARTICLE_HIGHLIGHT', mark)
}
