/**
 * Fetches what the pages of an issue lack, all at once, and counts how far that has come. The downloads wait in the
 * standard queue until it is started.
 */
import { EventRegister } from '../../core/EventRegister'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import type { DownloadManager } from './DownloadManager'
import {
  type DownloadOperation,
  MultiZipDownloadOperation,
  SingleHRZipDownloadOperation,
  SingleImageDownloadOperation,
  SingleZipDownloadOperation,
} from './DownloadOperation'

const FIRST_LOW_IMAGE_PRIORITY = 9
const LOW_IMAGE_PRIORITY = 3
const MULTI_ZIP_PRIORITY = 1

/** The newspaper manager. It has no download manager any more once it has ended. */
type Owner = {
  readonly downloadManager?: DownloadManager
  /** Several pages may come in one request, and at most so many. */
  readonly downloadMultiZips: boolean
  readonly maxZipsToDownloadEachRequest: number
  /** Another one for each opening of an issue. */
  readonly currentDownloadRef: number
}

export class PageDownloads {
  downloadOperations = 0
  downloadOperationsWeight = 0
  /** Whether something came of them or not. */
  completedDownloadOperations = 0
  completedDownloadOperationsWeight = 0
  failedDownloadOperations = 0
  /** Pages that came together with the issue's database. */
  advancedPagesNumber = 0
  /** Another one each time the counters begin anew. */
  #run = 0

  constructor(private readonly owner: Owner) {}

  resetPageCounters(): void {
    this.#run += 1
    this.downloadOperations = 0
    this.downloadOperationsWeight = 0
    this.completedDownloadOperations = 0
    this.completedDownloadOperationsWeight = 0
    this.failedDownloadOperations = 0
    this.advancedPagesNumber = 0
  }

  /** From 0 to 1. */
  getDownloadProgress(): number {
    const { completedDownloadOperationsWeight: completed, downloadOperationsWeight: total } = this
    return total > 0 ? completed / total : 0
  }

  /** For what is there without a download. */
  addCompletedOperation(weight = 1): void {
    this.downloadOperations += 1
    this.downloadOperationsWeight += weight
    this.completedDownloadOperations += 1
    this.completedDownloadOperationsWeight += weight
  }

  updateCompletedDownloadOperations(operation?: DownloadOperation): void {
    // Of another issue, or of a run that has ended.
    if (operation?.getDownloadRef() !== this.owner.currentDownloadRef || this.downloadOperationsWeight <= 0)
      return
    this.completedDownloadOperations += 1
    this.completedDownloadOperationsWeight += operation.getWeight()
    EventRegister.emit('FOLIVOX_DOWNLOAD_PROGRESS', { progress: Math.min(1, this.getDownloadProgress()) })
  }

  // Each of these queues what is missing. Once all of that has ended, they give the number of downloads of which nothing
  // came.

  /** One small picture of each page, the first page's before all others. */
  async loadPagesLow(newspaper: NewspaperIssue): Promise<number> {
    const { downloadManager, currentDownloadRef } = this.owner
    if (!downloadManager) return 0
    const operations = newspaper.getPages().flatMap((page, place) => {
      const image = downloadManager.checkPageComponentsToDownload(page).find(image => image.isLow())
      const priority = place === 0 ? FIRST_LOW_IMAGE_PRIORITY : LOW_IMAGE_PRIORITY
      return image ? [new SingleImageDownloadOperation({ page, image }, priority, currentDownloadRef)] : []
    })
    return this.loadPagesOperations(newspaper, operations)
  }

  /** All components: a page that lacks several gets them in one archive, alone or together with other pages. */
  async loadPagesComponents(newspaper: NewspaperIssue): Promise<number> {
    const { downloadManager, currentDownloadRef, downloadMultiZips, maxZipsToDownloadEachRequest } =
      this.owner
    if (!downloadManager) return 0
    const operations: DownloadOperation[] = []
    let group: MultiZipDownloadOperation | undefined
    for (const page of newspaper.getPages()) {
      const [image, ...others] = downloadManager.checkPageComponentsToDownload(page)
      if (!image) {
        this.addCompletedOperation()
      } else if (others.length === 0) {
        operations.push(new SingleImageDownloadOperation({ page, image }, 0, currentDownloadRef))
        group = undefined
      } else if (!downloadMultiZips) {
        operations.push(new SingleZipDownloadOperation(page, 0, currentDownloadRef))
      } else {
        if (!group || group.getNumberOfPages() >= maxZipsToDownloadEachRequest) {
          group = new MultiZipDownloadOperation([], MULTI_ZIP_PRIORITY, currentDownloadRef)
          operations.push(group)
        }
        group.addPage(page)
      }
    }
    return this.loadPagesOperations(newspaper, operations)
  }

  async loadPagesHRComponents(newspaper: NewspaperIssue): Promise<number> {
    const { downloadManager, currentDownloadRef } = this.owner
    if (!downloadManager) return 0
    const operations: DownloadOperation[] = []
    for (const page of newspaper.getPages()) {
      if (downloadManager.checkPageHRImagesToDownload(page).length === 0) this.addCompletedOperation()
      else operations.push(new SingleHRZipDownloadOperation(page, 0, currentDownloadRef))
    }
    return this.loadPagesOperations(newspaper, operations)
  }

  async loadPagesOperations(
    newspaper: NewspaperIssue,
    operations: readonly DownloadOperation[],
  ): Promise<number> {
    // Else the first ones would begin before more important ones are in the queue.
    if (operations.length > 0) this.owner.downloadManager?.pauseStandardPriorityQueue()
    const failures = await Promise.all(operations.map(operation => this.#load(newspaper, operation)))
    return failures.filter(failed => failed).length
  }

  /** Tells whether the operation failed. */
  async #load(newspaper: NewspaperIssue, operation: DownloadOperation): Promise<boolean> {
    const run = this.#run
    this.downloadOperations += 1
    this.downloadOperationsWeight += operation.getWeight()
    const { downloadManager } = this.owner
    const images = downloadManager && (await operation.download(downloadManager, newspaper))
    const failed = !images?.length
    // Those that were dropped end with their run.
    if (run !== this.#run) return failed
    if (failed) this.failedDownloadOperations += 1
    this.updateCompletedDownloadOperations(operation)
    return failed
  }
}
