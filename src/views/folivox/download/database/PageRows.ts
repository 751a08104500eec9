/**
 * All that the newspaper manager writes into the databases of issues. Each operation names its database: the manager works
 * on the open issue, on one that has just come, and on those that downloads are late for, in any order.
 */
import { groupBy } from 'es-toolkit'
import type { EPaperImage } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { TranslationManager } from '../../article/TranslationManager'
import { deletePageFolders, getPageFolder } from './editionFiles'
import type { FolivoxEditionsManager } from './FolivoxEditionsManager'

/** Downloads come in bursts: their images are written together after so many milliseconds without another one. */
const BULK_INSERT_TIMEOUT = 3000

/**
 * A long burst is not waited for to its end: what no database lists is fetched again after the app was closed in the middle
 * of a download.
 */
const LONGEST_WAIT = 5000

type IssueFile = { readonly dbFilename: string }

/** The newspaper manager. It has no editions manager any more once it has ended. */
type Owner = {
  readonly editionsManager?: FolivoxEditionsManager
  getCurrentNewspaper(): NewspaperIssue | undefined
}

export class PageRows {
  private imageToStoreList: { dbFilename: string; image: EPaperImage }[] = []
  private insertTimeout?: ReturnType<typeof setTimeout>
  private latestInsert = 0
  private written: Promise<unknown> = Promise.resolve()

  constructor(private readonly owner: Owner) {}

  async savePages(issue: IssueFile, pages: readonly Page[]): Promise<boolean> {
    return this.#select(issue.dbFilename).savePages(pages)
  }

  async savePage(page: Page): Promise<boolean> {
    return this.savePages(this.#getCurrent(), [page])
  }

  async insertPages(issue: IssueFile, pages: readonly Page[]): Promise<boolean> {
    return this.#select(issue.dbFilename).insertPages(pages)
  }

  async insertPage(page: Page): Promise<boolean> {
    return this.insertPages(this.#getCurrent(), [page])
  }

  /** With all that belongs to them, in the model and on the device. Never fails. */
  async removePages(issue: NewspaperIssue, pages: readonly Page[]): Promise<void> {
    try {
      this.forgetImages(issue, pages)
      await this.removeImagesForPages(issue, pages)
      await this.removeArticlesForPages(issue, pages)
      // Last of all: a new page can get the id of one that has gone, and with it whatever is left of that.
      await this.#select(issue.dbFilename).removePages(pages)
      for (const page of pages) {
        issue.getEditionModel()?.removePage(page)
        TranslationManager.resetTranslationsForPage(issue, page)
      }
      const folders = pages.flatMap(page => getPageFolder(issue.dbFilename, page) ?? [])
      await deletePageFolders(issue, folders)
    } catch {
      // The pages that are left stay as they are.
    }
  }

  async removePage(page: Page): Promise<void> {
    const issue = this.owner.getCurrentNewspaper()
    if (issue) await this.removePages(issue, [page])
  }

  async removeImagesForPages(issue: IssueFile, pages: readonly Page[]): Promise<void> {
    await this.#select(issue.dbFilename).removeImagesForPages(pages)
  }

  async removeImagesForPage(page: Page): Promise<void> {
    await this.removeImagesForPages(this.#getCurrent(), [page])
  }

  async removeArticlesForPages(issue: IssueFile, pages: readonly Page[]): Promise<void> {
    await this.#select(issue.dbFilename).removeArticlesForPages(pages)
  }

  async removeArticlesForPage(page: Page): Promise<void> {
    await this.removeArticlesForPages(this.#getCurrent(), [page])
  }

  async getPageByFilename(dbFilename: string, filename: string): Promise<Page | undefined> {
    try {
      return await this.#select(dbFilename).getPageByFilename(filename)
    } catch {
      return undefined
    }
  }

  /** For whatever downloads images. They belong to the given issue, or else to the open one. */
  readonly saveImages = async (images: readonly EPaperImage[], issue?: IssueFile): Promise<void> => {
    const dbFilename = (issue ?? this.owner.getCurrentNewspaper())?.dbFilename
    if (dbFilename) await this.saveImagesInDB(dbFilename, images)
  }

  /** Resolves at once, with nothing, unless the images are to be written immediately. */
  async saveImagesInDB(
    dbFilename: string,
    images: readonly EPaperImage[],
    immediate = false,
  ): Promise<boolean | undefined> {
    if (immediate) return this.#select(dbFilename).saveImages(images)
    if (this.imageToStoreList.length === 0) this.latestInsert = Date.now() + LONGEST_WAIT
    this.imageToStoreList.push(...images.map(image => ({ dbFilename, image })))
    this.resetBulkInsertTimeout()
    const wait = Math.min(BULK_INSERT_TIMEOUT, this.latestInsert - Date.now())
    this.insertTimeout = setTimeout(() => this.storeIntoDb(), wait)
    return undefined
  }

  /** Images that wait are written now, or else go on waiting for the next timer. */
  async resetBulkInsertTimeout(writeFirst = false): Promise<void> {
    clearTimeout(this.insertTimeout)
    if (!writeFirst) return
    this.storeIntoDb()
    // Also what the timer has begun to write.
    await this.written
  }

  /** One write for each database. */
  async storeIntoDb(): Promise<boolean[]> {
    const groups = groupBy(this.imageToStoreList, ({ dbFilename }) => dbFilename)
    this.imageToStoreList = []
    if (!this.owner.editionsManager) return []
    const writes = Promise.all(
      Object.entries(groups).map(([dbFilename, entries]) =>
        this.#select(dbFilename).saveImages(entries.map(({ image }) => image)),
      ),
    )
    this.written = Promise.all([this.written, writes])
    return writes
  }

  /**
   * Drops what waits for a database that is deleted, or for some of its pages. A new database under the same path, or a
   * new page in it, can have the same ids.
   */
  forgetImages(issue: IssueFile, pages?: readonly Page[]): void {
    const isOf = (image: EPaperImage) => (page: Page) => page.getPageId() === image.getPageId()
    this.imageToStoreList = this.imageToStoreList.filter(
      ({ dbFilename, image }) => dbFilename !== issue.dbFilename || (pages && !pages.some(isOf(image))),
    )
  }

  #getCurrent(): NewspaperIssue {
    const issue = this.owner.getCurrentNewspaper()
    if (!issue) throw new Error('No issue is open')
    return issue
  }

  #select(dbFilename: string): FolivoxEditionsManager {
    const { editionsManager } = this.owner
    if (!editionsManager) throw new Error('No editionsManager found')
    editionsManager.initDatabase(dbFilename)
    return editionsManager
  }
}
