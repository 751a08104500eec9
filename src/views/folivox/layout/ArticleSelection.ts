/** How the reader comes to an article: on a page, in the index, in the search, or by turning to the next one. */
import {
  ARTICLE_READ_ANALYTICS_COOL_DOWN,
  type FolivoxArticleMode,
} from '../../../lib/analytics/analyticsNames'
import { sendFolivoxArticle } from '../../../lib/analytics/FolivoxAnalytics'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { EventRegister } from '../../../lib/core/EventRegister'
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import type { ClickPosition } from '../pages-layout-manager/pageTypes'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { isArticleFullscreen } from './ReaderModes'

export class ArticleSelection {
  /** The next choice brings its page and marks the article there, even if it is the same one. */
  #marksNext = false
  /** Ends in the report that the article has been read. */
  #readTimer?: ReturnType<typeof setTimeout>

  constructor(private readonly reader: FolivoxLayoutManager) {}

  // On the pages

  /** `open`: a tap that opens the article. Others only mark it. */
  readonly onArticlePress = (
    article: EPaperArticle,
    event: ClickPosition | undefined,
    open: boolean,
  ): void => {
    const { place, modes } = this.reader
    place.tapArticle(article, event)
    if (modes.isLite()) return
    place.beginText()
    place.forgetSearch()
    place.comeToPage(article.getPageId(), place.isOnSecondHalf(article))
    const openArticle = () => {
      place.chooseArticle(article)
      this.reader.onItemPress({ action: 'openArticle' })
    }
    // The reader sees what he has hit before the article covers it. Where its page isn't in view nothing opens.
    const callback = open ? openArticle : undefined
    if (this.reader.highlightEnabled) highlight({ article, toSelect: !open, callback })
    else callback?.()
  }

  readonly openCurrentPageFirstArticle = (): void => {
    const articles = this.reader.place.getCurrentPage()?.getArticles() ?? []
    const first = articles.find(article => article.isText()) ?? articles.find(article => !article.isLayout())
    if (first) this.onArticlePress(first, undefined, true)
  }

  /** Marks the open article. False: the pager marks what lies under the finger. */
  readonly onPageLongPress = (): boolean => {
    const { isTablet, modes, place } = this.reader
    const article = place.getCurrentArticle()
    if (!article || !isTablet || !modes.isTextModeOpen() || isArticleFullscreen()) return false
    if (this.reader.highlightEnabled) highlight({ article, toSelect: false })
    return true
  }

  // In the panes

  /** The article pane has come to rest on an article. */
  readonly onArticleSelected = (article: EPaperArticle, mode: FolivoxArticleMode): void => {
    const { place, modes } = this.reader
    if (modes.isLite()) return
    const isNew = !place.getChosenArticle()?.equals(article)
    place.turnToArticle(article)
    this.reader.spokenPlace.follow()
    // One that was only drawn anew leaves the pages where the reader has turned them.
    if (isNew || this.#marksNext) {
      this.showPage(article)
      if (this.reader.layoutFlexManager.isBrowseVisible()) {
        if (this.reader.highlightEnabled) highlight({ article, toSelect: false })
        this.#marksNext = false
      }
    }
    this.#reportLater(article, mode)
  }

  /** Beside the article. */
  showPage(article: EPaperArticle): void {
    const isInSecondHalf = this.reader.place.isOnSecondHalf(article) ?? false
    this.reader.pages.setCurrentPageId(article.getPageId(), isInSecondHalf)
  }

  /** The reader comes back to his article. */
  markNext(): void {
    this.#marksNext = true
  }

  /** The reader has left the issue. */
  end(): void {
    clearTimeout(this.#readTimer)
  }

  /** Articles that the reader only passes, or closes at once, don't count as read. */
  #reportLater(article: EPaperArticle, mode: FolivoxArticleMode): void {
    const edition = this.reader.getCurrentEdition()
    const page = edition?.getPageById(article.getPageId())
    if (!edition || !page) return
    clearTimeout(this.#readTimer)
    this.#readTimer = setTimeout(() => {
      if (this.reader.layoutFlexManager.isArticle()) sendFolivoxArticle(edition, page, article, mode)
    }, ARTICLE_READ_ANALYTICS_COOL_DOWN)
  }

  readonly onIndexOpenArticle = (article: EPaperArticle): void => {
    if (this.reader.modes.isLite()) return
    this.#marksNext = true
    this.reader.place.forgetSearch()
    this.reader.place.chooseArticle(article)
    this.reader.onItemPress({ action: 'openArticle' })
  }

  readonly onSearchPress = (
    keyword: string,
    clickedPosition: number,
    items: readonly { article: EPaperArticle }[],
  ): void => {
    const { place, modes } = this.reader
    const article = items[clickedPosition]?.article
    if (!article || modes.isLite()) return
    place.chooseResult(article, keyword)
    place.comeToPage(article.getPageId(), place.isOnSecondHalf(article) ?? false)
    this.reader.onItemPress({ action: 'openArticle' })
  }

  /** A link in an article leads to another one. */
  readonly goToArticle = ({ page: label = '', xmlId = '' }: AppEvents['FOLIVOX_ARTICLE_JUMP']): void => {
    const { place, layoutFlexManager } = this.reader
    const page = place.getPageByNumber(label)
    const article = page && place.findArticle(page.getPageId(), Number.parseInt(xmlId, 10))
    if (!article) return
    layoutFlexManager.followLink(place.getCurrentPageId(), () => this.onIndexOpenArticle(article))
    this.reader.showLayout()
  }
}

function highlight(mark: AppEvents['FOLIVOX_ARTICLE_HIGHLIGHT']): void {
  EventRegister.emit('FOLIVOX_ARTICLE_HIGHLIGHT', mark)
}
