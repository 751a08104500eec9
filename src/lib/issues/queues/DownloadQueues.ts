/** How many page downloads run at once, and which of those that wait begins next. */
import { DroppingQueue } from '../../../host/tiles/DroppingQueue'
import { HrUtility } from '../HrUtility'

// Downloads at once: over a slow connection the least, and otherwise the most.
const MIN_NUMBER_STANDARD_DOWNLOADS = 1
const MAX_NUMBER_STANDARD_DOWNLOADS = 4
const MIN_NUMBER_PRIORITY_DOWNLOADS = 1
const MAX_NUMBER_PRIORITY_DOWNLOADS = 2
const MIN_NUMBER_HIGH_RES_DOWNLOADS = 1
const MAX_NUMBER_HIGH_RES_DOWNLOADS = 4

/**
 * When a queue is cleared, what is under way goes on. What waits never begins, and those who wait for it get nothing: they may
 * ask again.
 */
export class DownloadQueues {
  /** What a page on the screen asks for. */
  readonly priorityDownloadQueue = new DroppingQueue(MAX_NUMBER_PRIORITY_DOWNLOADS)
  /** The rest of the issue. It stands still until all of that is in it, so that the most important begins. */
  readonly standardDownloadQueue = new DroppingQueue(MAX_NUMBER_STANDARD_DOWNLOADS, { autoStart: false })
  readonly thumbnailDownloadQueue = new DroppingQueue(1)
  /**
   * Single boxes of articles. Pages that ask for such pictures themselves have a pool for that, which is always as large
   * as this queue, and is stopped and cleared with it.
   */
  highResDownloadQueue?: DroppingQueue

  /** Also drops what waits. A queue that stands still goes on doing so. */
  startHighResDownloadQueue(limited: boolean): void {
    const concurrency = limited ? MIN_NUMBER_HIGH_RES_DOWNLOADS : MAX_NUMBER_HIGH_RES_DOWNLOADS
    this.highResDownloadQueue ??= new DroppingQueue(concurrency)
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
