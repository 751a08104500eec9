/**
 * What the reader has before him in the open issue: a page, an article, what he has searched for, a section of the
 * contents. It outlives the panes, which are built anew for each size of the screen, and partly the app.
 */
import type { FolivoxArticleMode } from '../../../lib/analytics/analyticsNames'
import { getFolivoxConfig } from '../../../lib/core/Services'
import { getCurrentVersionOfArticle } from '../../../lib/issues/newspaper/indexChanges'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import type { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { decodeArticleId, getArticleId } from '../../../lib/store/model/articleIds'
import type { Edition } from '../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../lib/store/model/Page'
import { PageUtils } from '../../../lib/store/model/PageUtils'
import { parseRecord } from '../../../lib/utils/json'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { IndexLevel } from '../article/mode/ArticleModeManager'
import { SmallPagesView } from '../buttons-json-manager/thumbnails/SmallPagesView'
import type { ClickPosition } from '../pages-layout-manager/pageTypes'

/** The article that was open when the reader left, if there was one, and how he had its text before him. */
type LeftText = {
  article?: string
  positionId?: string
  mode?: FolivoxArticleMode
}

/** The voice goes on where it was interrupted, as long as the app runs. */
let leftVoice = -1

/** With what he had searched for, if he came from there, and how he had its text before him. */
export type OpenArticle = {
  article: EPaperArticle
  searchedTerm?: string
  foundWith?: string
  positionId?: string
  mode?: FolivoxArticleMode
}

export class ReadingPlace {
  indexLevel: IndexLevel = 1
  smallPages = new SmallPagesView()
  /** From which he came back to the contents. */
  leftArticle?: EPaperArticle
  /** Missing until the reader does something: the issue then shows the page that it was left on. */
  #page?: Page
  /** Of a double truck, as long as that alone is in view. */
  isInSecondHalf = false
  /** Missing until the reader chooses one: the issue then has the one that it was left with. */
  #article?: EPaperArticle
  /** The neighbour that he had open before. */
  #turnedFrom?: OpenArticle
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
  comeToPage(pageId: number, isInSecondHalf?: boolean): boolean {
    const isHere = pageId === this.#page?.getPageId()
    const half = isInSecondHalf ?? (isHere && this.isInSecondHalf)
    if (isHere && half === this.isInSecondHalf) return false
    this.#page = this.#getEdition()?.getPageById(pageId)
    this.isInSecondHalf = half
    this.getManager()?.setCurrentPage(pageId)
    return true
  }

  /** Of a double truck. Missing when it stands on both halves. */
  isOnSecondHalf(article: EPaperArticle): boolean | undefined {
    if (!this.#getEdition()?.getPageById(article.getPageId())?.isDoubleTruck()) return false
    const middle = (article.getBoxesInfo()?.getPageWidthMedium() ?? Number.NaN) / 2
    const isOnLeft = article.getBoxes().some(box => box.getLeft() < middle)
    const isOnRight = article.getBoxes().some(box => box.getLeft() + box.getWidth() > middle)
    return isOnLeft === isOnRight ? undefined : isOnRight !== PlatformUtils.isRTL()
  }

  // Article

  readonly getCurrentArticle = (): EPaperArticle | undefined => {
    const { lastArticleId } = this.#getStatus() ?? {}
    const chosen = this.getChosenArticle()
    if (chosen || !lastArticleId) return chosen
    const { pageId, xmlId } = decodeArticleId(lastArticleId)
    return this.findArticle(pageId, xmlId)
  }
  /** The one that he has chosen since the issue was opened. */
  getChosenArticle(): EPaperArticle | undefined {
    if (this.#article) this.#article = this.#versionNow(this.#article)
    return this.#article
  }

  /** The paper can correct a page while it is read. */
  #versionNow(article: EPaperArticle): EPaperArticle {
    const page = this.#getEdition()?.getPageById(article.getPageId())
    const isPresent = !page || page.getAllArticles().includes(article)
    return isPresent ? article : (getCurrentVersionOfArticle(page, article) ?? article)
  }

  findArticle(pageId: number, xmlId: number): EPaperArticle | undefined {
    return FolivoxUtils.getAllArticles(this.#getEdition()).find(
      article => article.getPageId() === pageId && article.getXmlId() === xmlId,
    )
  }

  chooseArticle(chosen: EPaperArticle): void {
    const article = this.#versionNow(chosen)
    if (!article.equals(this.getCurrentArticle())) this.beginText()
    this.#article = article
    this.#turnedFrom = undefined
    this.#section = undefined
    this.#getStatus()?.setLastArticleId(getArticleId(article))
  }

  /** To a neighbour of the open one. Who only looks at it, and comes back, finds his own as he has left it. */
  turnToArticle(article: EPaperArticle): void {
    const [left, before] = [this.getOpenArticle(), this.#turnedFrom]
    this.chooseArticle(article)
    const isSame = article.equals(left?.article)
    this.#turnedFrom = isSame ? before : left
    if (!isSame && before?.article.equals(article)) this.#comeBackTo(before)
  }

  getOpenArticle(): OpenArticle | undefined {
    const article = this.getCurrentArticle()
    const status = this.#getStatus()
    return (
      article && {
        article,
        searchedTerm: this.#searchedTerm,
        foundWith: this.#foundWith,
        positionId: status?.getLastArticlePositionId(),
        mode: status?.getLastArticleMode(),
      }
    )
  }
  /** He has opened others since, or pages. */
  returnToArticle(open: OpenArticle): void {
    this.chooseArticle(open.article)
    this.#searchedTerm = open.searchedTerm
    this.#foundWith = open.foundWith
    this.#comeBackTo(open)
  }
  #comeBackTo({ positionId, mode }: OpenArticle): void {
    if (positionId) this.#getStatus()?.setLastArticlePositionId(positionId)
    if (mode) this.#getStatus()?.setLastArticleMode(mode)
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

  /** The status of an issue forgets it when another side of the app opens, and phones end apps that nobody sees. */
  readonly leaveText = (): void => {
    const status = this.#getStatus()
    const left: LeftText = {
      article: openArticle(status),
      positionId: status?.getLastArticlePositionId(),
      mode: status?.getLastArticleMode(),
    }
    getFolivoxConfig().set('leftText', JSON.stringify(left))
    leftVoice = status?.getLastTTSIndex() ?? -1
  }
  comeBackToText(): void {
    const status = this.#getStatus()
    const { article, positionId, mode } = parseRecord(getFolivoxConfig().leftText) as LeftText
    if (!status || !article || openArticle(status) !== article) return
    if (positionId) status.setLastArticlePositionId(positionId)
    if (mode) status.setLastArticleMode(mode)
    status.setLastTTSIndex(leftVoice)
  }

  // Contents

  openIndex(level: IndexLevel): void {
    this.indexLevel = level
    this.#section = undefined
    this.leftArticle = undefined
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
    this.readFound(term)
  }
  /** The open article is among the results for this. */
  readFound(term?: string): void {
    this.search(term)
    this.#foundWith = term
  }
  forgetSearch(): void {
    this.readFound()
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

/** Articles of other issues and papers can have the same number. */
function openArticle(status: NewspaperStatus | undefined): string | undefined {
  if (!status?.lastArticleId) return undefined
  const { lastIssue, lastEdition, lastArticleId } = status
  return [status.getStorageKey('lastArticleId'), lastIssue, lastEdition, lastArticleId].join()
}
