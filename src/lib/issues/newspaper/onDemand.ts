/** Single pictures that the screen asks for while the reader turns the pages. None of these fails. */
import type { AppEvents } from '../../core/AppEvents'
import { measurePicture } from '../../core/downloads/pageFolders'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { imageOf } from '../queues/pageImages'
import type { NewspaperManager } from './NewspaperManager'

/** Pages whose ids are at most so far from that of the open one count as its neighbours. */
const NEIGHBOURS = 2

/** Successes after a failure are reported when there have been so many. */
const REPORTED_SUCCESSES = 10

/**
 * Counts how the pictures in high resolution fare. Each failure is reported at once, successes
 * only in tens and only after something has failed.
 */
export class HrCounters {
  downloadHrOperations = 0
  completedHrDownloadOperations = 0
  failedHrDownloadOperations = 0
  /** Since the last report. */
  partialCompletedHrDownloadOperations = 0

  count(hasImage: boolean): void {
    if (!hasImage) {
      this.failedHrDownloadOperations += 1
      EventRegister.emit('FOLIVOX_HR_DOWNLOAD_ERROR')
      return
    }
    this.completedHrDownloadOperations += 1
    // Without a failure successes stay silent. After one, the tenth success is reported, then the
    // twentieth, as the number of failures is not reset here. A further failure in between does
    // not start the ten anew.
    if (this.failedHrDownloadOperations === 0) return
    this.partialCompletedHrDownloadOperations += 1
    if (this.partialCompletedHrDownloadOperations < REPORTED_SUCCESSES) return
    this.partialCompletedHrDownloadOperations = 0
    EventRegister.emit('FOLIVOX_HR_DOWNLOAD_SUCCESS')
  }
}

export async function downloadResource(
  manager: NewspaperManager,
  { pageId, pageFileName, type, isSeen, callback }: AppEvents['FOLIVOX_REQUEST_DOWNLOAD_IMAGE'],
): Promise<void> {
  const newspaper = manager.getCurrentNewspaper()
  const page = findPage(newspaper, pageId, pageFileName)
  // A request for a page that the open issue does not have ends without a callback.
  if (!newspaper || !page) return
  const present = page.hasPresentImage(type) ? page.getImageByType(type) : undefined
  const currentPage = manager.getCurrentPage()
  if (present || !currentPage) return callback(present)

  const image = new EPaperImage()
  image.setPageId(pageId)
  image.setType(type)
  const highest = manager.lastHighQueuePriorityValue
  // What the reader is looking at goes ahead of everything queued at the highest value so far.
  const priority = isSeen ? highest + 1 : priorityOf(pageId, currentPage, highest)
  // A failed download, or no download manager, ends as undefined, so the callback still comes.
  const stored = await manager.downloadManager
    ?.loadImageInQueue(newspaper, page, image, true, priority)
    .catch(() => undefined)
  callback(stored)
}

export async function downloadResourceHR(
  manager: NewspaperManager,
  request: AppEvents['FOLIVOX_REQUEST_DOWNLOAD_HR'],
): Promise<void> {
  const { issue, edition, pageId, xmlId, boxId, graph, callback } = request
  const { downloadManager, hrCounters } = manager
  const newspaper = findIssue(manager, issue, edition)
  const page = findPage(newspaper, pageId)
  if (!newspaper || !page || !downloadManager) return
  hrCounters.downloadHrOperations += 1
  const currentPage = manager.getCurrentPage()
  if (!currentPage) return
  // The open page goes first. These are fixed values, apart from the growing ones used for
  // ordinary pictures.
  const priority = pageId === currentPage.getPageId() ? 2 : 1
  const image = await downloadManager.loadHRImageInQueue(newspaper, page, xmlId, boxId, priority, graph)
  // Without a network a missing picture is not counted, so it raises no error event.
  if (NetworkUtils.isOnline()) manager.hrCounters.count(image !== undefined)
  callback(image)
}

/** The view has fetched the file itself. */
export async function saveDownloadHR(
  manager: NewspaperManager,
  { newspaper, page, xmlId, boxId, graph, callback }: AppEvents['FOLIVOX_SAVE_HR'],
): Promise<void> {
  if (!newspaper || !page) return
  try {
    const [paper, issue] = [newspaper.getPaper(), newspaper.getIssue()]
    // Has to be the very path to which the view has written, since the file is measured there.
    const path = FolivoxAJAX.getHrPath(paper, issue, page.getFilename(), graph, xmlId, boxId)
    const image = imageOf(page, await measurePicture(path))
    page.addImage(image)
    // The page has the picture before the view hears of it, and storing comes last. If measuring
    // fails, neither callback nor storing happens.
    callback()
    manager.saveImages([image], newspaper)
  } catch {
    // The view shows the file all the same.
  }
}

export async function generatePNG(
  manager: NewspaperManager,
  { issue, edition, pageId, pageFileName, callback }: AppEvents['FOLIVOX_GENERATE_PNG'],
): Promise<void> {
  const newspaper = findIssue(manager, issue, edition)
  const page = findPage(newspaper, pageId, pageFileName)
  if (!newspaper || !page) return
  // Made only once for a page. The result is read from the page afterwards, so the callback also
  // comes when none could be made.
  if (!page.getPNGImage())
    await manager.downloadManager?.generateTextPngFromImages(newspaper, page, page.getImages())
  callback(page.getPNGImage())
}

/**
 * The reader may have opened another issue since the request was sent; that request then finds
 * nothing.
 */
function findIssue(manager: NewspaperManager, issue: string, edition: string): NewspaperIssue | undefined {
  const newspaper = manager.getCurrentNewspaper()
  return newspaper?.getIssue() === issue && newspaper.getEdition() === edition ? newspaper : undefined
}

function findPage(
  newspaper: NewspaperIssue | undefined,
  pageId: number,
  filename?: string,
): Page | undefined {
  const page = newspaper?.getEditionModel()?.getPageById(pageId)
  // An id alone can belong to a different page in another version of the issue, so a file name,
  // when given, has to match too.
  return filename === undefined || page?.getFilename() === filename ? page : undefined
}

/**
 * With a highest value of 5 and page 7 open, page 7 gets 6, pages 5, 6, 8 and 9 get 5, and page 10
 * gets 0.
 */
function priorityOf(pageId: number, currentPage: Page, highest: number): number {
  const distance = Math.abs(pageId - currentPage.getPageId())
  if (distance === 0) return highest + 1
  return distance <= NEIGHBOURS ? highest : 0
}
