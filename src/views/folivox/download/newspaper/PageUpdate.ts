/** Brings single pages of a stored issue to the version that the paper's server has now: rows, files and the model alike. */
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { DownloadManager } from '../queues/DownloadManager'
import type { PageChange } from './indexChanges'
import type { NewspaperManager } from './NewspaperManager'

export class PageUpdate {
  /** The issue can have been left for another one meanwhile. */
  constructor(
    private readonly manager: NewspaperManager,
    private readonly newspaper: NewspaperIssue,
  ) {}

  /** The files and articles stay. */
  async updatePageMetadata({ oldPage, newPage }: PageChange): Promise<void> {
    newPage.setPageId(oldPage.getPageId())
    newPage.setIssueId(oldPage.getIssueId())
    newPage.setImages(oldPage.getImages())
    newPage.setArticles(oldPage.getArticles())
    this.newspaper.updatePage(newPage)
    await this.manager.pageRows.savePages(this.newspaper, [newPage])
  }

  /** The old version stays when the articles of the new one can't be had. */
  async replacePage({ oldPage, newPage }: PageChange): Promise<void> {
    const articles = await this.retrieveArticlesForPages(newPage.getFilename())
    if (articles.length === 0) return
    await this.removePage(oldPage)
    const page = await this.#insert(newPage)
    if (page) await this.#setArticles(page, articles)
  }

  async addPage(newPage: Page): Promise<void> {
    const page = await this.#insert(newPage)
    if (page) await this.#setArticles(page, await this.retrieveArticlesForPages(page.getFilename()))
  }

  async removePage(page: Page): Promise<void> {
    await this.manager.pageRows.removePages(this.newspaper, [page])
  }

  retrieveArticlesForPages(pageFileName: string): Promise<EPaperArticle[]> {
    const { newspaper } = this
    return DownloadManager.downloadArticles(
      newspaper.getIssue(),
      newspaper.getEdition(),
      pageFileName,
      newspaper.getSecret(),
    )
  }

  /** The database gives the page its id. */
  async #insert(newPage: Page): Promise<Page | undefined> {
    const { newspaper } = this
    const { pageRows } = this.manager
    newPage.setIssueId(newspaper.getEditionModel()?.getIssueId() ?? Number.NaN)
    await pageRows.insertPages(newspaper, [newPage])
    const page = await pageRows.getPageByFilename(newspaper.dbFilename, newPage.getFilename())
    if (page) newspaper.updatePage(page)
    return page
  }

  async #setArticles(page: Page, articles: EPaperArticle[]): Promise<void> {
    for (const article of articles) article.setPageId(page.getPageId())
    page.setArticles(articles)
    await this.manager.selectDatabase(this.newspaper)?.saveArticles(articles)
  }
}
