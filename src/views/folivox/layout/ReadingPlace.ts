/**
 * What the reader has before him in the open issue: a page, an article, what he has searched for, a section of the
 * contents. It outlives the panes, which are built anew for each size of the screen, and partly the app.
 */
import type { FolivoxArticleMode } from '../../../lib/analytics/analyticsNames'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import type { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { decodeArticleId, getArticleId } from '../../../lib/store/model/articleIds'
import type { Edition } from '../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../lib/store/model/Page'
import { PageUtils } from '../../../lib/store/model/PageUtils'
import type { IndexLevel } from '../article/mode/ArticleModeManager'
import { SmallPagesView } from '../buttons-json-manager/thumbnails/SmallPagesView'
import type { ClickPosition } from '../pages-layout-manager/pageTypes'

/** The article that was open when the reader left for the news, and how he had its text before him. */
type LeftText = {
  article: string
  positionId: string
  mode?: FolivoxArticleMode
  /** The voice goes on where it was interrupted. */
  readAloud: number
}

let leftText: LeftText | undefined

/** With what he had searched for, if he came from there. */
export type OpenArticle = { article: EPaperArticle; searchedTerm?: string; foundWith?: string }

export class ReadingPlace {
  indexLevel: IndexLevel = 1
  smallPages = new SmallPagesView()
  /** Missing until the reader does something: the issue then shows the page that it was left on. */
  #page?: Page
  /** Of a double truck, as long as that alone is in view. */
  isInSecondHalf = false
  /** Missing until the reader chooses one: the issue then has the one that it was left with. */
  #article?: EPaperArticle
  #searchedTerm?: string
  #foundWith?: string
  /** The first page of the section to which the reader has turned in the contents. */
  #section?: Page
  /** Where the pages were tapped to get to the article, and to close it. */
  #articleTap?: { article: EPaperArticle; position?: ClickPosition }
  #closingTap?: ClickPosition

  constructor(private readonly getManager: () => NewspaperManager | undefined) {}

  #getEdition(): Edition | undefined {
    return this.getManager()?.getCurrentNewspaper()?.getEditionModel()
  }
  #getStatus(): NewspaperStatus | undefined {
    return this.getManager()?.getStatus()
  }

  // Page

  getCurrentPageId(): number | undefined {
    if (this.#page) return this.getCurrentPage()?.getPageId()
    const { lastPageNumber } = this.#getStatus() ?? {}
    const lastPage = lastPageNumber ? this.getPageByNumber(lastPageNumber) : undefined
    return (lastPage ?? this.#getEdition()?.getFirstPage())?.getPageId()
  }
  /** When the paper has taken it out of the issue, the one that follows. */
  readonly getCurrentPage = (): Page | undefined => {
    const [edition, page] = [this.#getEdition(), this.#page]
    if (!edition || !page) return undefined
    const isBehind = (other: Page) => PageUtils.compareLabels(other.getPage(), page.getPage()) > 0
    return (
      edition.getPageById(page.getPageId()) ?? edition.getPages().find(isBehind) ?? edition.getPages().at(-1)
    )
  }

  /** By its label. */
  getPageByNumber(label: string): Page | undefined {
    return PageUtils.getPageByPageNumber(this.#getEdition()?.getPages() ?? [], label)
  }

  /** False when he is there already. */
  comeToPage(pageId: number): boolean {
    if (pageId === this.#page?.getPageId()) return false
    this.#page = this.#getEdition()?.getPageById(pageId)
    this.isInSecondHalf = false
    this.getManager()?.setCurrentPage(pageId)
    return true
  }

  // Article

  readonly getCurrentArticle = (): EPaperArticle | undefined => {
    const { lastArticleId } = this.#getStatus() ?? {}
    if (this.#article || !lastArticleId) return this.#article
    const { pageId, xmlId } = decodeArticleId(lastArticleId)
    return this.findArticle(pageId, xmlId)
  }
  /** The one that he has chosen since the issue was opened. */
  getChosenArticle(): EPaperArticle | undefined {
    return this.#article
  }

  findArticle(pageId: number, xmlId: number): EPaperArticle | undefined {
    return FolivoxUtils.getAllArticles(this.#getEdition()).find(
      article => article.getPageId() === pageId && article.getXmlId() === xmlId,
    )
  }

  chooseArticle(article: EPaperArticle): void {
    if (!article.equals(this.getCurrentArticle())) this.beginText()
    this.#article = article
    this.#section = undefined
    this.#getStatus()?.setLastArticleId(getArticleId(article))
  }

  getOpenArticle(): OpenArticle | undefined {
    const article = this.getCurrentArticle()
    return article && { article, searchedTerm: this.#searchedTerm, foundWith: this.#foundWith }
  }
  /** He has opened others since. */
  returnToArticle({ article, searchedTerm, foundWith }: OpenArticle): void {
    if (article.equals(this.getCurrentArticle())) return
    this.chooseArticle(article)
    this.#searchedTerm = searchedTerm
    this.#foundWith = foundWith
  }

  /** The article opens from its top, in the form that its kind has. */
  beginText(): void {
    this.#getStatus()?.resetLastArticlePositionId()
    this.#getStatus()?.resetLastArticleMode()
  }

  /** The issue will open with its pages. They still mark the article. */
  closeArticle(closingTap?: ClickPosition): void {
    if (closingTap) this.#closingTap = closingTap
    this.#getStatus()?.resetLastArticleId()
  }
  forgetArticle(): void {
    this.closeArticle()
    this.#article = undefined
    this.#articleTap = undefined
  }

  /** For as long as the app runs: the status of an issue forgets it when another side of the app opens. */
  leaveText(): void {
    const status = this.#getStatus()
    const article = openArticle(status)
    if (!status || !article) {
      leftText = undefined
      return
    }
    leftText = {
      article,
      positionId: status.getLastArticlePositionId(),
      mode: status.getLastArticleMode(),
      readAloud: status.getLastTTSIndex(),
    }
  }
  comeBackToText(): void {
    const status = this.#getStatus()
    if (!status || !leftText || openArticle(status) !== leftText.article) return
    status.setLastArticlePositionId(leftText.positionId)
    if (leftText.mode) status.setLastArticleMode(leftText.mode)
    status.setLastTTSIndex(leftText.readAloud)
  }

  // Contents

  openIndex(level: IndexLevel): void {
    this.indexLevel = level
    this.#section = undefined
  }
  readonly turnToSection = (firstPage: Page): void => {
    this.#section = firstPage
  }
  readonly getSection = (): Page | undefined => this.#section

  // Small pages

  /** Who opens them begins at the current page. */
  openSmallPages(): void {
    this.smallPages = new SmallPagesView()
  }

  // Search

  get searchedTerm(): string | undefined {
    return this.#searchedTerm
  }
  /** The results stay until he does something else. */
  readonly search = (term?: string): void => {
    this.#searchedTerm = term
  }
  /** He has chosen the open article among the results for this, and turns from one to the next. */
  get foundWith(): string | undefined {
    return this.#foundWith
  }
  chooseResult(article: EPaperArticle, term: string): void {
    this.chooseArticle(article)
    this.search(term)
    this.#foundWith = term
  }
  forgetSearch(): void {
    this.search()
    this.#foundWith = undefined
  }

  // Taps: the pages open enlarged there

  tapArticle(article: EPaperArticle, position?: ClickPosition): void {
    this.#articleTap = { article, position }
  }
  /** Pages that fill the width show what was tapped when the article is closed. */
  getTap(isFitted: boolean): ClickPosition | undefined {
    const { article, position } = this.#articleTap ?? {}
    const isStillHis = isFitted && !!article?.equals(this.#article)
    return this.#closingTap ?? (isStillHis ? position : undefined)
  }
  /** The pages have been drawn. */
  forgetTaps(isArticleOpen: boolean): void {
    this.#closingTap = undefined
    if (!isArticleOpen) this.#articleTap = undefined
  }
}

/** Articles of other issues can have the same number. */
function openArticle(status: NewspaperStatus | undefined): string | undefined {
  return status?.lastArticleId && [status.lastIssue, status.lastEdition, status.lastArticleId].join()
}
