/** Writes the rows of images that downloads bring into the databases of their issues: many together. */
import { groupBy } from 'es-toolkit'
import type { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import { Logger } from '../../utils/Logger'
import { FolivoxEditionsManager } from './FolivoxEditionsManager'

/** Downloads come in bursts: their images are written together after so many milliseconds without another one. */
const BULK_INSERT_TIMEOUT = 3000

/**
 * A long burst is not waited for to its end: what no database lists is fetched again after the app was closed in the middle
 * of a download.
 */
const LONGEST_WAIT = 5000

type IssueFile = { readonly dbFilename: string }

/** Under way. Tells whether everything could be written. */
type Write = IssueFile & { done: Promise<boolean> }

export class PageRows {
  private imageToStoreList: { dbFilename: string; image: EPaperImage }[] = []
  private insertTimeout?: ReturnType<typeof setTimeout>
  private latestInsert = 0
  private readonly writes = new Set<Write>()

  /** Resolves at once, unless the images are to be written immediately: then it fails when they can't be. */
  async saveImagesInDB(dbFilename: string, images: readonly EPaperImage[], immediate = false): Promise<void> {
    if (immediate) return new FolivoxEditionsManager(dbFilename).saveImages(images)
    if (this.imageToStoreList.length === 0) this.latestInsert = Date.now() + LONGEST_WAIT
    this.imageToStoreList.push(...images.map(image => ({ dbFilename, image })))
    clearTimeout(this.insertTimeout)
    const wait = Math.min(BULK_INSERT_TIMEOUT, this.latestInsert - Date.now())
    this.insertTimeout = setTimeout(() => this.storeIntoDb(), wait)
  }

  /**
   * Writes what waits, now. False when some of it could not be written, as on a full device: that goes on waiting. Only the
   * pictures of `issue` count, if it is given, and none that arrive meanwhile.
   */
  async flush(issue?: IssueFile): Promise<boolean> {
    clearTimeout(this.insertTimeout)
    this.storeIntoDb()
    // Also what the timer has begun to write.
    const writes = [...this.writes]
    const results = await Promise.all(writes.map(({ done }) => done))
    return writes.every((write, place) => results[place] || (issue && write.dbFilename !== issue.dbFilename))
  }

  /** One write for each database. */
  private storeIntoDb(): void {
    const groups = Object.entries(groupBy(this.imageToStoreList, ({ dbFilename }) => dbFilename))
    this.imageToStoreList = []
    for (const [dbFilename, entries] of groups) {
      const images = entries.map(({ image }) => image)
      const save = new FolivoxEditionsManager(dbFilename).saveImages(images)
      const done = save.then(
        () => true,
        error => {
          Logger.warn('Pictures of pages are there, but can not be listed:', error)
          this.imageToStoreList.push(...entries)
          return false
        },
      )
      const write = { dbFilename, done }
      this.writes.add(write)
      done.then(() => this.writes.delete(write))
    }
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
}
