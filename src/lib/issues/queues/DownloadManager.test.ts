/*
 * Runs the loaders of the download manager on issues from `openIssue` and checks what a call
 * gives, what lies on the page in memory afterwards, and what the listener is told. Faults come
 * from the name of the setup, as in `sample.down`, or from spies on `FileUtils` that break, alter
 * or count requests. One manager and one listener serve all tests, so whatever a test changes in
 * them reaches the next one unless it is reset.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { files } from '../../../host/files/Files'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../core/DownloadError'
import { patience, trustLine } from '../../core/downloads/line'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { DownloadType } from '../../store/DownloadType'
import { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { FileUtils } from '../../utils/FileUtils'
import { Logger } from '../../utils/Logger'
import { takeLogs } from '../../utils/testLogs'
import { DownloadManager } from './DownloadManager'
import { checkPageImagesToDownload, downloadResourceWithRetry } from './pageImages'
import { openIssue } from './testIssue'

const listener = vi.fn()
const manager = new DownloadManager('smp', '', listener)

// The listener is made once for the whole module, so its calls and a rejection set by one test
// would otherwise reach the next. What is known of the line is shared as well: after a lost
// connection, downloads give up without a request.
afterEach(() => {
  trustLine()
  vi.restoreAllMocks()
  listener.mockReset()
})

const typesOf = (images: EPaperImage[]) => images.map(image => image.getType()).sort()
const [LOW, GRAPH, TEXT] = ['LL', 'LG', 'LT']
/**
 * Takes the image from the page's own list of what it lacks, so it fails the test when the page
 * already has that type.
 */
const missing = (page: Page, type = LOW) => {
  const [image] = checkPageImagesToDownload(page, [type])
  return image ?? expect.fail(`The page has ${type}`)
}

test.each([
  ['encrypted', 'the server', 'sample', 0],
  ['encrypted', 'the CDN', 'sample.cdn', 0],
  ['legible', 'the server', 'sample', 1],
  ['legible', 'the CDN', 'sample.cdn', 1],
])('pages of an issue with %s names get their images from %s', async (_, _from, pSetup, daysAgo) => {
  const { newspaper, first, second, third } = await openIssue(pSetup, daysAgo)
  const low = await manager.loadImageInQueue(newspaper, first, missing(first), true, 1)
  expect(first.getImages()).toEqual([low])
  await manager.loadZipInQueue(newspaper, first, true, 0)
  // The pages are given in reverse: images of an archive find their page by its id, not by their
  // place in the list.
  await manager.loadMultiZipInQueue(newspaper, [third, second], true, 0)
  for (const page of [first, second, third]) {
    expect(typesOf(page.getImages())).toEqual([GRAPH, LOW, TEXT])
    expect(manager.checkPageComponentsToDownload(page)).toEqual([])
    expect(new Set(page.getImages().map(image => image.getPageId()))).toEqual(new Set([page.getPageId()]))
  }
  expect(manager.checkPageHRImagesToDownload(first)).toMatchObject([{ type: 'HR' }])
  await manager.loadHRImagesInQueue(newspaper, first, true, 0)
  expect(manager.checkPageHRImagesToDownload(first)).toEqual([])
  // Until this queue is started for the first time, `loadHRImageInQueue` gives undefined and
  // downloads nothing.
  manager.startHighResDownloadQueue(false)
  const box = await manager.loadHRImageInQueue(newspaper, second, 1, 1, 2)
  expect(box).toMatchObject({ type: 'HR_pag_1_1.jpg', name: 'pag_1_1.jpg' })
  // The one box is enough for the check, though `loadHRImages` never ran for this page.
  expect(manager.checkPageHRImagesToDownload(second)).toEqual([])

  const folder = `./folivoxvol/smp/${newspaper.getIssue()}/`
  for (const page of [first, second, third])
    for (const image of page.getImages()) {
      // Despite its name, `getBase64` gives a path here, relative to the base directory, with a
      // folder for each page.
      expect(image.getBase64()).toContain(`${folder}${page.getFilename()}/`)
      expect(await files.exists(VelmoraFileUtils.getFolivoxBaseDirectory() + image.getBase64())).toBe(true)
    }
  // One report for each load, not for each image: 1 low image, 3 from the archive of the first
  // page, 2 × 3 = 6 from the archive of two pages, then the high-resolution picture and the box.
  const reports = listener.mock.calls.map(([images]) => images.length)
  expect(reports).toEqual([1, 3, 6, 1, 1])
  expect(listener.mock.calls.every(([, issue]) => issue === newspaper)).toBe(true)
})

test.each([
  ['saves data', DownloadType.LOW_ONLY, 'sample', 'text.gif'],
  [
    'saves data, but the paper wants sharp texts',
    DownloadType.LOW_ONLY,
    'sample.forcePdfInRoamingMode=1',
    'pagetext.pdf',
  ],
  ['has time', DownloadType.MID_AND_LOW, 'sample', 'pagetext.pdf'],
])('the text of a page is as large as a reader likes who %s', async (_, network, pSetup, name) => {
  const { newspaper, first } = await openIssue(pSetup, 1)
  newspaper.setDbNetwork(network)
  await manager.loadImage(newspaper, first, missing(first, TEXT))
  expect(first.getTextImage()?.getBase64()).toMatch(`/${name}`)
})

test('who saves data reads the text of a paper, too, that has only one form of it', async () => {
  takeLogs(/A file of the issue can not be had: Error: Invalid size/)
  // An issue of yesterday has legible file names. The replacement below needs them, as it looks
  // for `text.gif` in the address.
  const { newspaper, first } = await openIssue('sample', 1)
  newspaper.setDbNetwork(DownloadType.LOW_ONLY)
  // The real function is taken before the spy replaces it; called through `FileUtils` inside the
  // spy, it would call itself without end.
  const { fetch } = FileUtils
  vi.spyOn(FileUtils, 'fetch').mockImplementation((url, options) =>
    fetch(url.replace('text.gif', 'unknown.gif'), options),
  )
  await manager.loadImage(newspaper, first, missing(first, TEXT))
  expect(first.getTextImage()?.isTextPDF()).toBe(true)
})

// The numbers count the first attempt, too: a busy server is asked 3 more times, a picture of no
// size is fetched once more, and the other two errors are final at once.
test.each([
  ['a busy server', new DownloadError(DOWNLOAD_ERROR_CODES.SERVICE_ERROR, ''), 4],
  ['a picture of no size', new Error('Invalid size'), 2],
  ['a refusal', new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS, ''), 1],
  ['an error of the server', new DownloadError(DOWNLOAD_ERROR_CODES.GENERIC_ERROR, ''), 1],
])('after %s nothing comes of a download, and the log says why', async (_, error, attempts) => {
  takeLogs(/A file of the issue can not be had/)
  const download = vi.fn(() => Promise.reject(error))
  const log = vi.spyOn(Logger, 'warn')
  expect(await downloadResourceWithRetry(download)).toBeUndefined()
  expect(download).toHaveBeenCalledTimes(attempts)
  // One warning for the whole download, however many attempts it took.
  expect(log).toHaveBeenCalledExactlyOnceWith(expect.any(String), error)
})

test('a line that breaks off after every second page brings the whole issue all the same', async () => {
  const { newspaper, pages } = await openIssue()
  const { fetch } = FileUtils
  const asked: number[] = []
  vi.spyOn(FileUtils, 'fetch').mockImplementation(async (url, options) => {
    const files = new URL(url).searchParams.get('mtime')?.split(',') ?? []
    asked.push(files.length)
    // Request 1 asks for 7 pages and fails, as does every archive of more than one. After that
    // each third request fails: of requests 2 to 11 those are 3, 6 and 9, which leaves 7
    // successes, one for each page.
    if (files.length > 1 || asked.length % 3 === 0) throw new Error('The connection is lost')
    return fetch(url, options)
  })
  const stored = await manager.loadMultiZip(newspaper, pages.slice(0, 7))
  // 7 pages with 3 images each, gathered from the calls for single pages.
  expect(stored).toHaveLength(21)
  expect(pages.filter(page => page.getImages().length === 3)).toHaveLength(7)
  // Nothing that was there is asked for again.
  expect(asked).toEqual([7, ...Array.from({ length: 10 }, () => 1)])
})

test('when the line is gone, one download finds that out for all', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: The connection is lost/)
  const { newspaper, pages } = await openIssue()
  const fetch = vi.spyOn(FileUtils, 'fetch').mockRejectedValue(new Error('The connection is lost'))
  const start = Date.now()
  // Called directly and not through the queues, so that all pages meet the dead line at the same
  // time.
  const images = await Promise.all(pages.map(page => manager.loadZip(newspaper, page)))
  expect(images.flat()).toEqual([])
  // Waiting for one page after the other would take far longer; the downloads have to share one
  // wait.
  expect(Date.now() - start).toBeLessThan(2 * patience.limit)
  const attempts = fetch.mock.calls.length
  // Once the line is known to be gone, a further download gives up before it sends anything, so
  // the count of requests stays the same.
  await manager.loadZip(newspaper, pages[0] ?? expect.fail())
  expect(fetch).toHaveBeenCalledTimes(attempts)
})

test.each(['down', 'broken', 'forbidden', 'nonsense', 'empty', 'no-grants'])(
  'a server that is %s leaves the page as it was, and nobody hears of it',
  async fault => {
    takeLogs(/A file of the issue can not be had/)
    const { newspaper, first, second } = await openIssue(`sample.${fault}`)
    expect(await manager.loadImage(newspaper, first, missing(first))).toBeUndefined()
    expect(await manager.loadZip(newspaper, first)).toEqual([])
    expect(await manager.loadMultiZip(newspaper, [first, second])).toEqual([])
    expect(await manager.loadHRImages(newspaper, first)).toEqual([])
    expect(await manager.loadHrImage(newspaper, first, 1, 1)).toBeUndefined()
    expect([...first.getImages(), ...second.getImages()]).toEqual([])
    // Empty results end in `callDownloadListener` before the listener is reached, so the database
    // is never asked to write nothing.
    expect(listener).not.toHaveBeenCalled()
  },
)

test('an archive of pages that was refused is not asked for again', async () => {
  const { newspaper, first, second } = await openIssue('sample.no-grants')
  const download = vi.spyOn(FolivoxAJAX, 'downloadMultiplePagesZips')
  expect(await manager.loadMultiZip(newspaper, [first, second])).toEqual([])
  // A refusal has to come back as an empty list. Undefined would mean a broken line, and
  // `loadMultiZip` would then ask for the two pages one by one.
  expect(download).toHaveBeenCalledOnce()
  download.mockRestore()
})

test('a server that is busy twice answers in the end', async () => {
  const { newspaper, first } = await openIssue('sample.busy.pages')
  expect(typesOf(await manager.loadZip(newspaper, first))).toEqual([GRAPH, LOW, TEXT])
})

test('pages of which nothing came do not keep the others from theirs', async () => {
  const { newspaper, first, second } = await openIssue()
  const { unzip } = FileUtils
  vi.spyOn(FileUtils, 'unzip').mockImplementation(async (archive, folder) => {
    const names = await unzip(archive, folder)
    // Names that end in a slash are folders, which stay; only the files of the first page are
    // deleted.
    for (const name of names.filter(
      name => name.startsWith(`${first.getFilename()}/`) && !name.endsWith('/'),
    ))
      await files.unlink(`${folder}/${name}`)
    // The list still names the deleted files, so an image can't be taken for stored just because
    // the archive named it.
    return names
  })
  await manager.loadMultiZip(newspaper, [first, second])
  expect(first.getImages()).toEqual([])
  expect(second.getImages()).toHaveLength(3)
  // Both pages share one report, and it holds only the second page's images.
  expect(listener.mock.calls).toEqual([[second.getImages(), newspaper]])
})

test('an image that could not be recorded is there all the same', async () => {
  const { newspaper, first } = await openIssue()
  // The image is put on its page before the listener is called, and `callDownloadListener` catches
  // the rejection, so neither the page nor the caller loses it.
  listener.mockRejectedValue(new Error('The database is gone'))
  expect(await manager.loadImage(newspaper, first, missing(first))).toBeInstanceOf(EPaperImage)
})

test('when the queues are cleared in the middle, downloads under way still reach their pages', async () => {
  const { newspaper, pages } = await openIssue('sample')
  manager.setStandardQueuePoolSize(true)
  const { fetch } = FileUtils
  // The request is already on its way when the queues are cleared, so the clearing hits only the
  // pages that still wait.
  const begun = vi.spyOn(FileUtils, 'fetch').mockImplementation((...request) => {
    const answer = fetch(...request)
    manager.clearQueues()
    return answer
  })
  const answered = vi.fn()
  for (const page of pages)
    manager.loadImageInQueue(newspaper, page, missing(page, GRAPH), false, 0).then(answered)
  manager.startStandardPriorityQueue()
  await manager.standardDownloadQueue.onIdle()
  // Only the page whose request had begun gets its image.
  expect(pages.map(page => page.getImages().length)).toEqual(pages.map((_, place) => (place === 0 ? 1 : 0)))
  // Dropped downloads settle as well, with undefined. If they stayed pending, whoever awaits a
  // page would hang.
  expect(answered).toHaveBeenCalledTimes(pages.length)
  expect(begun).toHaveBeenCalledOnce()
  expect(listener).toHaveBeenCalledOnce()
})
