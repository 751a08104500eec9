/*
 * Checks which downloads are queued for pages that lack images, and how the counters follow them.
 * One group of tests builds pages with openPages and replaces the manager's loading methods
 * through watchQueue, so that only the requests and the counters right after queueing are seen.
 * The other opens a sample issue and lets the downloads run to their end, where progress and
 * failures can be read. Both work on one owner object, whose settings a test changes before it
 * calls downloads.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { EventRegister } from '../../core/EventRegister'
import { Edition } from '../../store/model/Edition'
import { EPaperImage } from '../../store/model/EPaperImage'
import { Page } from '../../store/model/Page'
import { NewspaperIssue } from '../../store/NewspaperIssue'
import { takeLogs } from '../../utils/testLogs'
import { DownloadManager } from './DownloadManager'
import { PageDownloads } from './PageDownloads'
import { openIssue } from './testIssue'

const LOW = 'LL'
const ALL = [LOW, 'LG', 'LT']

let newspaper: NewspaperIssue
/**
 * PageDownloads keeps a reference to this object and reads it anew with each call, so changed
 * settings take effect without a new instance. The reference number stays 7, so operations of an
 * earlier run still carry the current one.
 */
const owner = {
  downloadManager: new DownloadManager('smp'),
  downloadMultiZips: true,
  maxZipsToDownloadEachRequest: 10,
  currentDownloadRef: 7,
}
let downloads: PageDownloads

beforeEach(() => {
  vi.restoreAllMocks()
  Object.assign(owner, {
    downloadManager: new DownloadManager('smp'),
    downloadMultiZips: true,
    maxZipsToDownloadEachRequest: 10,
  })
  downloads = new PageDownloads(owner)
})

/** Each page with the images that it has. */
function openPages(...stored: string[][]): void {
  // Page ids count from 1, so the numbers in the expected texts are places in the list plus one.
  const pages = stored.map((types, place) => {
    const page = new Page()
    page.setPageId(place + 1)
    for (const type of types) {
      const image = new EPaperImage()
      image.setType(type)
      page.addImage(image)
    }
    return page
  })
  const edition = new Edition('20240305')
  edition.setPages(pages)
  newspaper = new NewspaperIssue({ db_issue: '20240305' })
  newspaper.setEditionModel(edition)
}

/** What goes into the standard queue, as "kind pages priority". */
function watchQueue(): string[] {
  const queued: string[] = []
  const { downloadManager: manager } = owner
  // No download ends, so the counters keep the state that queueing gave them. The promise of the
  // whole run does not settle either, unless nothing was queued; tests that use this must not
  // await it.
  const never = () => new Promise<never>(() => {})
  const note = (kind: string, pages: readonly Page[], usesPriorityQueue: boolean, priority: number) => {
    // The exclamation mark would show a request that went to the priority queue. None of the
    // expected texts has one.
    queued.push(`${kind} ${pages.map(page => page.getPageId())} ${priority}${usesPriorityQueue ? '!' : ''}`)
    return never()
  }
  vi.spyOn(manager, 'loadMultiZipInQueue').mockImplementation((_, pages, ...rest) =>
    note('group', pages, ...rest),
  )
  vi.spyOn(manager, 'loadZipInQueue').mockImplementation((_, page, ...rest) => note('zip', [page], ...rest))
  vi.spyOn(manager, 'loadHRImagesInQueue').mockImplementation((_, page, ...rest) =>
    note('tiles', [page], ...rest),
  )
  vi.spyOn(manager, 'loadImageInQueue').mockImplementation((_, page, image, ...rest) =>
    note(image.getType(), [page], ...rest),
  )
  return queued
}

const counted = () => [
  downloads.downloadOperations,
  downloads.downloadOperationsWeight,
  downloads.completedDownloadOperations,
  downloads.completedDownloadOperationsWeight,
]

// In the third row pages 1, 2 and 4 lack several images and share a group; page 3 lacks nothing
// and does not end it. Page 5 lacks one image, goes alone and closes the group, so page 6 opens
// another. That makes three operations and one already complete, 4 in all, with the weight 3 + 1 +
// 1 + 1 = 6.
test.each([
  ['in groups', {}, [[], [], [], [], []], ['group 1,2,3,4 1', 'group 5 1'], [2, 5, 0, 0]],
  ['one by one', { downloadMultiZips: false }, [[], []], ['zip 1 0', 'zip 2 0'], [2, 2, 0, 0]],
  [
    'alone, when only one image is missing',
    {},
    [[], [LOW], ALL, [], [LOW, 'LG'], []],
    ['group 1,2,4 1', 'LT 5 0', 'group 6 1'],
    [4, 6, 1, 1],
  ],
  ['not at all, when nothing is missing', {}, [ALL, ALL], [], [2, 2, 2, 2]],
])('components of pages are fetched %s', (_, settings, stored, expected, counters) => {
  Object.assign(owner, { maxZipsToDownloadEachRequest: 4, ...settings })
  openPages(...stored)
  const queued = watchQueue()
  // Needs no await: everything up to the requests happens before the first pause of the async
  // methods.
  downloads.loadPagesComponents(newspaper)
  expect(queued).toEqual(expected)
  expect(counted()).toEqual(counters)
})

test('small pictures begin with the first page', () => {
  openPages([], [LOW], ['LG'])
  const queued = watchQueue()
  downloads.loadPagesLow(newspaper)
  expect(queued).toEqual(['LL 1 9', 'LL 3 3'])
  // Page 2 has its small picture and is not counted at all, whereas the methods for components and
  // high resolution count such a page as completed.
  expect(counted()).toEqual([2, 2, 0, 0])
})

test('pages that have anything in high resolution need no more of it', () => {
  openPages(['HR_ZIP'], ['HR_pag_1_2.jpg'], ALL)
  const queued = watchQueue()
  downloads.loadPagesHRComponents(newspaper)
  expect(queued).toEqual(['tiles 3 0'])
  expect(counted()).toEqual([3, 3, 2, 2])
})

test('all that pages lack arrives, and tells how far it is', async () => {
  const issue = await openIssue()
  newspaper = issue.newspaper
  const pages = issue.pages.slice(0, 5)
  newspaper.getEditionModel()?.setPages(pages)
  owner.maxZipsToDownloadEachRequest = 4
  // The next pages find it running.
  owner.downloadManager.startStandardPriorityQueue()
  const progress: number[] = []
  const listener = EventRegister.on('FOLIVOX_DOWNLOAD_PROGRESS', report => progress.push(report.progress))
  const runs = [downloads.loadPagesComponents(newspaper), downloads.loadPagesHRComponents(newspaper)]
  // Five pages in groups of at most four make two requests, and high resolution takes one for each
  // page.
  const operations = 2 + 5
  // Each run has paused the queue. By now both have added their weights, 5 and 5, so the total no
  // longer grows and progress can not fall back.
  owner.downloadManager.startStandardPriorityQueue()
  expect(await Promise.all(runs)).toEqual([0, 0])
  EventRegister.rm(listener)
  expect(progress).toHaveLength(operations)
  expect(progress).toEqual([...progress].sort())
  expect(progress.at(-1)).toBe(1)
  expect(pages.map(page => page.getImages().length)).toEqual([4, 4, 4, 4, 4])
})

test('downloads of which nothing comes are counted as failed', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: No grants/)
  const issue = await openIssue('sample.no-grants')
  newspaper = issue.newspaper
  // One operation for each page, so the number of failures can be compared with the number of
  // pages.
  owner.downloadMultiZips = false
  const run = downloads.loadPagesComponents(newspaper)
  owner.downloadManager.startStandardPriorityQueue()
  const all = issue.pages.length
  expect(await run).toBe(all)
  // A failed download counts as completed too, or progress would not reach 1.
  expect([downloads.failedDownloadOperations, downloads.completedDownloadOperations]).toEqual([all, all])
  expect(downloads.getDownloadProgress()).toBe(1)

  // Those of an earlier run are dropped, and count for nobody.
  const late = downloads.loadPagesLow(newspaper)
  // Begins a new run while the small pictures still wait. The operation added next gives the
  // counters a weight above zero, so only the run number keeps the late ones out.
  downloads.resetPageCounters()
  downloads.addCompletedOperation()
  owner.downloadManager.clearQueues()
  await late
  expect(downloads.failedDownloadOperations).toBe(0)
  // Just the one operation that was added by hand.
  expect(counted()).toEqual([1, 1, 1, 1])
})
