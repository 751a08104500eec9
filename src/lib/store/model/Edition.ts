/** One edition of an issue as the reader has it open: its pages in their order, and the stories that run over them. */
import type { EPaperArticle } from './EPaperArticle'
import type { Page } from './Page'
import type { ArticleId } from './PageJump'
import { PageUtils } from './PageUtils'

export class Edition {
  private issueId = Number.NaN
  private pages: Page[] = []
  isLite = false
  /** Other sections of the paper can be opened from here. */
  hasSpecialSections = false
  private downloadTime = Number.NaN
  private updated = false
  private paper = ''
  /** Seconds since 1970. */
  private modifyTime = Number.NaN
  /** Of the paper's own table of contents; not a number without one. */
  private customIndexModifyTime = Number.NaN
  private customIndexHtml?: string

  constructor(
    /** A date such as "20240305". */
    private issue = '',
    private edition = '',
  ) {}

  getIssue(): string {
    return this.issue
  }
  getIssueId(): number {
    return this.issueId
  }
  setIssueId(issueId: number): void {
    this.issueId = issueId
  }
  getEdition(): string {
    return this.edition
  }
  setEdition(edition: string): void {
    this.edition = edition
  }

  getPages(): Page[] {
    return this.pages
  }
  setPages(pages: Page[]): void {
    this.pages = pages
  }
  getFirstPage(): Page | undefined {
    return this.pages[0]
  }
  getPageById(pageId: number | undefined): Page | undefined {
    return this.pages.find(page => page.getPageId() === pageId)
  }
  getPageByArticle(article: EPaperArticle | undefined): Page | undefined {
    return this.getPageById(article?.getPageId())
  }
  /** Takes the place of its older version. A new page comes where its label belongs. */
  updatePage(page: Page): void {
    const place = this.#placeOf(page)
    if (place >= 0) {
      this.pages[place] = page
      return
    }
    this.pages.push(page)
    this.pages.sort((a, b) => PageUtils.compareLabels(a.getPage(), b.getPage()))
  }
  removePage(page: Page): void {
    const place = this.#placeOf(page)
    if (place >= 0) this.pages.splice(place, 1)
  }
  isEmpty(): boolean {
    return this.pages.length === 0
  }
  isFirstPageDoubleTruck(): boolean {
    return this.getFirstPage()?.isDoubleTruck() ?? false
  }

  setIsLite(isLite: boolean): void {
    this.isLite = isLite
  }
  setHasSpecialSections(has: boolean): void {
    this.hasSpecialSections = has
  }

  getDownloadTime(): number {
    return this.downloadTime
  }
  setDownloadTime(downloadTime: number): void {
    this.downloadTime = downloadTime
  }
  isUpdated(): boolean {
    return this.updated
  }
  setUpdated(updated: boolean): void {
    this.updated = updated
  }
  getPaper(): string {
    return this.paper
  }
  setPaper(paper: string): void {
    this.paper = paper
  }
  getModifyTime(): number {
    return this.modifyTime
  }
  setModifyTime(modifyTime: number): void {
    this.modifyTime = modifyTime
  }
  getCustomIndexModifyTime(): number {
    return this.customIndexModifyTime
  }
  setCustomIndexModifyTime(modifyTime: number): void {
    this.customIndexModifyTime = modifyTime
  }
  getCustomIndexHtml(): string | undefined {
    return this.customIndexHtml
  }
  setCustomIndexHtml(html: string | undefined): void {
    this.customIndexHtml = html
  }

  /** Goes back to where a story begins, and counts the steps on top of `index`. */
  getFirstArticleInChain(
    article: EPaperArticle | undefined,
    index = 0,
  ): { firstArticle?: EPaperArticle; currentArticleIndex: number } {
    if (!article) return { currentArticleIndex: index }
    const way = follow(article, part => this.#getPreviousArticleInChain(part))
    return { firstArticle: way.at(-1), currentArticleIndex: index + way.length - 1 }
  }
  /** All parts of a story. */
  getChainOfArticle(article: EPaperArticle | undefined): EPaperArticle[] {
    const { firstArticle } = this.getFirstArticleInChain(article)
    return firstArticle ? follow(firstArticle, part => this.getNextArticleInChain(part)) : []
  }
  getNextArticleInChain(article: EPaperArticle | undefined): EPaperArticle | undefined {
    const jump = article?.getPageJumps().find(jump => jump.hasTo())
    return jump && this.getArticleFromPageJump(jump.getTo(), jump.getArticleId())
  }
  #getPreviousArticleInChain(article: EPaperArticle): EPaperArticle | undefined {
    const jump = article.getPageJumps().find(jump => jump.hasFrom())
    return jump && this.getArticleFromPageJump(jump.getFrom(), jump.getArticleFrom())
  }
  /** The label must be the page's own, with its zeros. */
  getArticleFromPageJump(label: string, articleId: ArticleId): EPaperArticle | undefined {
    const xmlId = Number.parseInt(String(articleId), 10)
    const page = this.pages.find(page => page.getPage() === label)
    return page?.getArticles().find(article => article.getXmlId() === xmlId)
  }

  /** What belongs to an article on its page: its pictures and boxes. */
  getChildArts(article: EPaperArticle | undefined): { page?: Page; articles: EPaperArticle[] } {
    const page = this.getPageByArticle(article)
    const articles = page?.getArticles().filter(other => other.getChildart() === article?.getXmlId())
    return { page, articles: articles ?? [] }
  }

  #placeOf(page: Page): number {
    return this.pages.findIndex(
      other => other.getPageId() === page.getPageId() && other.getIssueId() === page.getIssueId(),
    )
  }
}

/** Papers can link articles in a circle: it ends before the first one that comes again. */
function follow(
  start: EPaperArticle,
  step: (article: EPaperArticle) => EPaperArticle | undefined,
): EPaperArticle[] {
  const met = [start]
  for (let next = step(start); next && !met.some(article => article.equals(next)); next = step(next)) {
    met.push(next)
  }
  return met
}
