/**
 * Fetches all that an issue consists of. Images of pages go through queues; each that has arrived is put on its page in
 * memory, and reported to whoever writes it into the issue's database.
 */
import type { PSetup } from '../../core/Services'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { Logger } from '../../utils/Logger'
import { getCurrentVersionOfPage } from '../newspaper/indexChanges'
import { DownloadQueues } from './DownloadQueues'
import {
  type DatabaseDownload,
  downloadArticles,
  downloadEditionDB,
  downloadIndex,
  updateCDNStatus,
} from './issueData'
import {
  checkPageComponentsToDownload,
  checkPageHRImagesToDownload,
  downloadHRImage,
  downloadHRImages,
  downloadImages,
  downloadMultiZip,
  downloadZip,
} from './pageImages'
import { drawTextLayer } from './textLayers'

export type ImageListener = (images: EPaperImage[], newspaper?: NewspaperIssue) => unknown

export class DownloadManager extends DownloadQueues {
  /** Nobody uses the server of the high-resolution pictures: they come from where all others do. */
  constructor(
    readonly paper: string,
    _machineForHR?: string,
    readonly onDownloadImageListener?: ImageListener,
  ) {
    super()
  }

  static downloadArticles(
    newspaper: NewspaperIssue,
    pageFileName: string,
  ): Promise<EPaperArticle[] | undefined> {
    return downloadArticles(newspaper, pageFileName)
  }

  downloadEditionDB(
    setup: PSetup,
    issue: string,
    edition: string,
    appendFirstPages = false,
    options?: DatabaseDownload,
  ) {
    return downloadEditionDB(setup, this.paper, issue, edition, appendFirstPages, options)
  }

  readonly downloadIndex = downloadIndex
  readonly updateCDNStatus = updateCDNStatus
  readonly checkPageComponentsToDownload = checkPageComponentsToDownload
  readonly checkPageHRImagesToDownload = checkPageHRImagesToDownload

  // Through the queues. All give what was stored, which can be nothing; nothing also comes of what is dropped.

  loadResource<Parameters extends unknown[], Result>(
    usePriorityQueue: boolean,
    priority: number,
    load: (...parameters: Parameters) => Promise<Result>,
    ...parameters: Parameters
  ): Promise<Result | undefined> {
    const queue = usePriorityQueue ? this.priorityDownloadQueue : this.standardDownloadQueue
    return queue.add(() => load(...parameters), priority)
  }

  /** Does nothing before the queue is started for the first time. */
  async loadHighResResource<Parameters extends unknown[], Result>(
    priority: number,
    load: (...parameters: Parameters) => Promise<Result>,
    ...parameters: Parameters
  ): Promise<Result | undefined> {
    return this.highResDownloadQueue?.add(() => load(...parameters), priority)
  }

  loadImageInQueue(
    newspaper: NewspaperIssue,
    page: Page,
    image: EPaperImage,
    usePriorityQueue: boolean,
    priority: number,
  ) {
    if (!usePriorityQueue) return this.loadResource(false, priority, this.loadImage, newspaper, page, image)
    // Pages ask again when the reader comes to them.
    const issue = [newspaper.getIssue(), newspaper.getEdition()]
    const name = [...issue, page.getFilename(), page.getModifyTime(), image.getType()].join(' ')
    return this.priorityDownloadQueue.addOnce(name, () => this.loadImage(newspaper, page, image), priority)
  }

  loadThumbnailInQueue(newspaper: NewspaperIssue, page: Page, image: EPaperImage) {
    return this.thumbnailDownloadQueue.add(() => this.loadImage(newspaper, page, image))
  }

  loadHRImageInQueue(
    newspaper: NewspaperIssue,
    page: Page,
    xmlId: number,
    boxId: number,
    priority: number,
    graph?: boolean,
  ) {
    return this.loadHighResResource(priority, this.loadHrImage, newspaper, page, xmlId, boxId, graph)
  }

  loadHRImagesInQueue(newspaper: NewspaperIssue, page: Page, usePriorityQueue: boolean, priority: number) {
    return this.loadResource(usePriorityQueue, priority, this.loadHRImages, newspaper, page)
  }

  loadZipInQueue(newspaper: NewspaperIssue, page: Page, usePriorityQueue: boolean, priority: number) {
    return this.loadResource(usePriorityQueue, priority, this.loadZip, newspaper, page)
  }

  loadMultiZipInQueue(
    newspaper: NewspaperIssue,
    pages: readonly Page[],
    usePriorityQueue: boolean,
    priority: number,
  ) {
    return this.loadResource(usePriorityQueue, priority, this.loadMultiZip, newspaper, pages)
  }

  // What the queues run. None of these fails.

  readonly loadImage = async (
    newspaper: NewspaperIssue,
    page: Page,
    image: EPaperImage,
  ): Promise<EPaperImage | undefined> => {
    const type = image.getType()
    // An archive of several pages can have brought it meanwhile.
    if (page.hasPresentImage(type)) return page.getImageByType(type)
    const [stored] = await this.loadImages(newspaper, page, [image])
    return stored
  }

  async loadImages(
    newspaper: NewspaperIssue,
    page: Page,
    images: readonly EPaperImage[],
  ): Promise<EPaperImage[]> {
    const stored = await downloadImages(newspaper, page, images)
    this.#keep(newspaper, page, stored)
    await this.generateTextPngFromImages(newspaper, page, stored)
    return stored
  }

  readonly loadHrImage = async (
    newspaper: NewspaperIssue,
    page: Page,
    xmlId: number,
    boxId: number,
    graph?: boolean,
  ): Promise<EPaperImage | undefined> => {
    const image = await downloadHRImage(newspaper, page, xmlId, boxId, graph)
    if (image) this.#keep(newspaper, page, [image])
    return image
  }

  readonly loadHRImages = async (newspaper: NewspaperIssue, page: Page): Promise<EPaperImage[]> => {
    const stored = await downloadHRImages(newspaper, page)
    this.#keep(newspaper, page, stored)
    return stored
  }

  readonly loadZip = async (newspaper: NewspaperIssue, page: Page): Promise<EPaperImage[]> => {
    const stored = await downloadZip(newspaper, page)
    this.#keep(newspaper, page, stored)
    await this.generateTextPngFromImages(newspaper, page, stored)
    return stored
  }

  /** Over a line that breaks off the pages come one by one: what is there is not asked for again. */
  readonly loadMultiZip = async (
    newspaper: NewspaperIssue,
    pages: readonly Page[],
  ): Promise<EPaperImage[]> => {
    const stored = await downloadMultiZip(newspaper, pages)
    if (!stored) {
      const images: EPaperImage[] = []
      for (const page of pages) images.push(...(await this.loadMultiZip(newspaper, [page])))
      return images
    }
    const wanted: EPaperImage[] = []
    for (const page of pages.filter(page => isCurrent(newspaper, page))) {
      const images = stored.filter(image => image.getPageId() === page.getPageId())
      for (const image of images) page.addImage(image)
      wanted.push(...images)
      await this.generateTextPngFromImages(newspaper, page, images)
    }
    this.callDownloadListener(wanted, newspaper)
    return stored
  }

  /** Makes a picture of the text layer that is among the images, on systems that need one. Never fails. */
  async generateTextPngFromImages(
    newspaper: NewspaperIssue,
    page: Page,
    images: readonly EPaperImage[],
  ): Promise<void> {
    const png = await drawTextLayer(newspaper, page, images)
    if (png) this.#keep(newspaper, page, [png])
  }

  /** Never fails. */
  async callDownloadListener(images: EPaperImage[], newspaper?: NewspaperIssue): Promise<void> {
    if (images.length === 0) return
    try {
      await this.onDownloadImageListener?.(images, newspaper)
    } catch (error) {
      // The images are there all the same.
      Logger.warn('Pictures of pages can not be listed:', error)
    }
  }

  #keep(newspaper: NewspaperIssue | undefined, page: Page, images: EPaperImage[]): void {
    if (!isCurrent(newspaper, page)) return
    for (const image of images) page.addImage(image)
    this.callDownloadListener(images, newspaper)
  }
}

/** A newer version of the page may have come while its pictures were on their way. */
function isCurrent(newspaper: NewspaperIssue | undefined, page: Page): boolean {
  const current = getCurrentVersionOfPage(newspaper?.getEditionModel(), page)
  return !current || current.getModifyTime() === page.getModifyTime()
}
