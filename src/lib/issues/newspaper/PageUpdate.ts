/** Brings single pages of a stored issue to the version that the paper's server has now: rows, files and the model alike. */
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { deletePageFolders, getPageFolder } from '../database/editionFiles'
import type { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import { DownloadManager } from '../queues/DownloadManager'
import { TranslationManager } from '../translation/TranslationManager'
import type { PageChange } from './indexChanges'
import type { NewspaperManager } from './NewspaperManager'
import { deleteOthers, keepPictures } from './olderPictures'
import { keepArticleOfPage } from './readingPosition'

/** Each step fails when the device can't take it, and then the page stays as it was. */
export class PageUpdate {
  readonly #database: FolivoxEditionsManager

  /** The issue can have been left for another one meanwhile. */
  constructor(
    private readonly manager: NewspaperManager,
    private readonly newspaper: NewspaperIssue,
  ) {
    this.#database = manager.databaseOf(newspaper)
  }

  /** The files and articles stay. */
  async updatePageMetadata({ oldPage, newPage }: PageChange): Promise<void> {
    newPage.setPageId(oldPage.getPageId())
    newPage.setIssueId(oldPage.getIssueId())
    newPage.setImages(oldPage.getImages())
    newPage.setArticles(oldPage.getAllArticles())
    await this.#database.savePages([newPage])
    this.newspaper.updatePage(newPage)
  }

  /** The old version stays when the articles of the new one can't be had, and its pictures until the new ones have come. */
  async replacePage({ oldPage, newPage }: PageChange): Promise<void> {
    const articles = await this.retrieveArticlesForPages(newPage.getFilename())
    if (!articles?.length) return
    keepPictures(oldPage, newPage)
    await this.#insert(newPage, articles, oldPage)
    const folder = getPageFolder(this.newspaper.dbFilename, newPage)
    if (folder) await deleteOthers(folder)
  }

  /**
   * It is there without its articles when they can't be had: `fetchMissingArticles` brings them. Whoever reads the page that had
   * its place until now is on the new one.
   */
  async addPage(newPage: Page, replaced?: Page): Promise<void> {
    const articles = await this.retrieveArticlesForPages(newPage.getFilename())
    await this.#insert(newPage, articles ?? [], replaced)
    if (replaced) await this.#deleteFolder(replaced)
  }

  async removePage(page: Page): Promise<void> {
    await this.#database.removePages([page])
    this.#forget(page)
    await this.#deleteFolder(page)
  }

  async #deleteFolder(page: Page): Promise<void> {
    const folder = getPageFolder(this.newspaper.dbFilename, page)
    if (folder) await deletePageFolders(this.newspaper.dbFilename, [folder])
  }

  retrieveArticlesForPages(pageFileName: string): Promise<EPaperArticle[] | undefined> {
    return DownloadManager.downloadArticles(this.newspaper, pageFileName)
  }

  /** The database gives the page its id. */
  async #insert(newPage: Page, articles: EPaperArticle[], older?: Page): Promise<void> {
    newPage.setIssueId(this.newspaper.getEditionModel()?.getIssueId() ?? Number.NaN)
    newPage.setArticles(articles)
    await this.#database.insertPage(newPage, older)
    if (older) this.#forget(older)
    this.newspaper.updatePage(newPage)
    const isOpen = this.manager.getCurrentNewspaper() === this.newspaper
    if (older && isOpen) keepArticleOfPage(this.manager.status, older, newPage)
  }

  /** In memory: a new page can get the id of one that has gone. */
  #forget(page: Page): void {
    this.manager.pageRows.forgetImages(this.newspaper, [page])
    this.newspaper.getEditionModel()?.removePage(page)
    TranslationManager.resetTranslationsForPage(this.newspaper, page)
  }
}
