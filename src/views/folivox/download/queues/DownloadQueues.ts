/** How many page downloads run at once, and which of those that wait begins next. */
import PQueue from 'p-queue'
import { HrUtility } from '../../pages-layout-manager/HrUtility'

// Downloads at once: over a slow connection the least, and otherwise the most.
const MIN_NUMBER_STANDARD_DOWNLOADS = 1
const MAX_NUMBER_STANDARD_DOWNLOADS = 4
const MIN_NUMBER_PRIORITY_DOWNLOADS = 1
const MAX_NUMBER_PRIORITY_DOWNLOADS = 2
const MIN_NUMBER_HIGH_RES_DOWNLOADS = 1
const MAX_NUMBER_HIGH_RES_DOWNLOADS = 4

/**
 * Of the downloads in a queue those with higher priorities begin earlier, and of equal ones those that came earlier. When
 * a queue is cleared, what is under way goes on; what waits never begins, and those who wait for it get no answer.
 */
export class DownloadQueues {
  /** What a page on the screen asks for. */
  readonly priorityDownloadQueue = new PQueue({ concurrency: MAX_NUMBER_PRIORITY_DOWNLOADS })
  /** The rest of the issue. It stands still until all of that is in it, so that the most important begins. */
  readonly standardDownloadQueue = new PQueue({
    concurrency: MAX_NUMBER_STANDARD_DOWNLOADS,
    autoStart: false,
  })
  readonly thumbnailDownloadQueue = new PQueue({ concurrency: 1 })
  /**
   * Single boxes of articles. Pages that ask for such pictures themselves have a pool for that, which is always as large
   * as this queue, and is stopped and cleared with it.
   */
  highResDownloadQueue?: PQueue

  /** Also drops what waits. A queue that stands still goes on doing so. */
  startHighResDownloadQueue(limited: boolean): void {
    const concurrency = limited ? MIN_NUMBER_HIGH_RES_DOWNLOADS : MAX_NUMBER_HIGH_RES_DOWNLOADS
    this.highResDownloadQueue ??= new PQueue()
    this.highResDownloadQueue.concurrency = concurrency
    this.highResDownloadQueue.clear()
    HrUtility.clearQueue()
    HrUtility.setPoolSize(concurrency)
  }

  increaseHighResDownloadQueueConcurrency(): void {
    if (this.highResDownloadQueue) this.highResDownloadQueue.concurrency = MAX_NUMBER_HIGH_RES_DOWNLOADS
    else this.startHighResDownloadQueue(false)
    HrUtility.setPoolSize(MAX_NUMBER_HIGH_RES_DOWNLOADS)
  }

  restartHighResQueue(): void {
    this.highResDownloadQueue?.clear()
    this.highResDownloadQueue?.start()
    HrUtility.clearQueue()
  }

  resumeHighResQueue(): void {
    this.highResDownloadQueue?.start()
    HrUtility.resumeQueue()
  }

  pauseHighResQueue(): void {
    this.highResDownloadQueue?.pause()
    HrUtility.pauseQueue()
  }

  startHighPriorityQueue(): void {
    this.priorityDownloadQueue.start()
  }
  pauseHighPriorityQueue(): void {
    this.priorityDownloadQueue.pause()
  }
  setHighPriorityQueuePoolSize(limited: boolean): void {
    this.priorityDownloadQueue.concurrency = limited
      ? MIN_NUMBER_PRIORITY_DOWNLOADS
      : MAX_NUMBER_PRIORITY_DOWNLOADS
  }

  startStandardPriorityQueue(): void {
    this.standardDownloadQueue.start()
  }
  pauseStandardPriorityQueue(): void {
    this.standardDownloadQueue.pause()
  }
  setStandardQueuePoolSize(limited: boolean): void {
    this.standardDownloadQueue.concurrency = limited
      ? MIN_NUMBER_STANDARD_DOWNLOADS
      : MAX_NUMBER_STANDARD_DOWNLOADS
  }

  /** Nothing waits or runs any more. */
  onHighPriorityQueueIdle(): Promise<void> {
    return this.priorityDownloadQueue.onIdle()
  }
  onStandardPriorityQueueIdle(): Promise<void> {
    return this.standardDownloadQueue.onIdle()
  }
  async onHighResQueueIdle(): Promise<void> {
    await this.highResDownloadQueue?.onIdle()
  }
  onThumbnailQueueIdle(): Promise<void> {
    return this.thumbnailDownloadQueue.onIdle()
  }

  /** Nothing waits any more. */
  onHighPriorityQueueEmpty(): Promise<void> {
    return this.priorityDownloadQueue.onEmpty()
  }
  onStandardPriorityQueueEmpty(): Promise<void> {
    return this.standardDownloadQueue.onEmpty()
  }
  async onHighResQueueEmpty(): Promise<void> {
    await this.highResDownloadQueue?.onEmpty()
  }
  onThumbnailQueueEmpty(): Promise<void> {
    return this.thumbnailDownloadQueue.onEmpty()
  }

  /** Those that wait. */
  getHighPriorityQueueLength(): number {
    return this.priorityDownloadQueue.size
  }
  getStandardPriorityQueueLength(): number {
    return this.standardDownloadQueue.size
  }
  getHighResQueueLength(): number {
    return this.highResDownloadQueue?.size ?? 0
  }
  getThumbnailQueueLength(): number {
    return this.thumbnailDownloadQueue.size
  }

  clearThumbnailQueue(): void {
    this.thumbnailDownloadQueue.clear()
  }

  /** The standard queue stands still again, as before the first download of an issue. */
  clearQueues(): void {
    this.standardDownloadQueue.pause()
    this.standardDownloadQueue.clear()
    this.priorityDownloadQueue.clear()
    this.highResDownloadQueue?.clear()
    this.thumbnailDownloadQueue.clear()
  }
}
