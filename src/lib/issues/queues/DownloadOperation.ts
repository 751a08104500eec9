/** What is to be fetched for one page or several: one request, and one entry of a queue. */
import type { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import type { DownloadManager } from './DownloadManager'

export const DownloadOperationTypes = {
  SINGLE_IMAGE: 'singleimage',
  SINGLE_ZIP: 'singlezip',
  MULTI_ZIP: 'multizip',
  SINGLE_HR_ZIP: 'singlehrzip',
} as const

export type DownloadOperationType = (typeof DownloadOperationTypes)[keyof typeof DownloadOperationTypes]

export abstract class DownloadOperation<Resource = unknown> {
  /** Its share of the progress. */
  protected weight = 1

  constructor(
    readonly type: DownloadOperationType,
    readonly resource: Resource,
    readonly priority = 0,
    /** Of the issue's download; an operation of an earlier one no longer counts. */
    readonly downloadRef = -1,
  ) {}

  /** Through the standard queue. Gives what was stored; an operation of which nothing comes has failed. */
  abstract download(manager: DownloadManager, newspaper: NewspaperIssue): Promise<EPaperImage[] | undefined>

  getDownloadRef(): number {
    return this.downloadRef
  }
  getWeight(): number {
    return this.weight
  }
}

export class SingleImageDownloadOperation extends DownloadOperation<{ page: Page; image: EPaperImage }> {
  constructor(resource: { page: Page; image: EPaperImage }, priority?: number, downloadRef?: number) {
    super(DownloadOperationTypes.SINGLE_IMAGE, resource, priority, downloadRef)
  }

  async download(manager: DownloadManager, newspaper: NewspaperIssue): Promise<EPaperImage[] | undefined> {
    const { page, image } = this.resource
    const stored = await manager.loadImageInQueue(newspaper, page, image, false, this.priority)
    return stored && [stored]
  }
}

/** All components of a page. */
export class SingleZipDownloadOperation extends DownloadOperation<Page> {
  constructor(page: Page, priority?: number, downloadRef?: number) {
    super(DownloadOperationTypes.SINGLE_ZIP, page, priority, downloadRef)
  }

  download(manager: DownloadManager, newspaper: NewspaperIssue): Promise<EPaperImage[] | undefined> {
    return manager.loadZipInQueue(newspaper, this.resource, false, this.priority)
  }
}

/** The same of several pages. */
export class MultiZipDownloadOperation extends DownloadOperation<Page[]> {
  constructor(pages: Page[] = [], priority?: number, downloadRef?: number) {
    super(DownloadOperationTypes.MULTI_ZIP, pages, priority, downloadRef)
    this.weight = pages.length
  }

  getNumberOfPages(): number {
    return this.resource.length
  }
  addPage(page: Page): void {
    this.resource.push(page)
    this.weight = this.resource.length
  }

  download(manager: DownloadManager, newspaper: NewspaperIssue): Promise<EPaperImage[] | undefined> {
    return manager.loadMultiZipInQueue(newspaper, this.resource, false, this.priority)
  }
}

/** A page's high resolution. */
export class SingleHRZipDownloadOperation extends DownloadOperation<Page> {
  constructor(page: Page, priority?: number, downloadRef?: number) {
    super(DownloadOperationTypes.SINGLE_HR_ZIP, page, priority, downloadRef)
  }

  download(manager: DownloadManager, newspaper: NewspaperIssue): Promise<EPaperImage[] | undefined> {
    return manager.loadHRImagesInQueue(newspaper, this.resource, false, this.priority)
  }
}
