/*
 * Checks how a stored issue follows what the paper's server offers later. A test stores an issue,
 * lets `switchPaper` change the server's answer, and then runs `loadPages` or `updateIndex` on a
 * second manager. What comes of it is read from the model in memory, from the shared list
 * `reports` and, in many tests, from one more manager that has to read the device afresh. The
 * waits look for entries in `reports`, so entries left from the first download must be gone before
 * the update begins.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { issueDate } from '../../../../../sample-paper/issueDates'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { DownloadType } from '../../../../lib/store/DownloadType'
import { DBStatus, type NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { DownloadManager } from '../queues/DownloadManager'
import type { NewspaperManager } from './NewspaperManager'
import { alerts, emptyDevice, endManager, reports, reportsOf, startManager, switchPaper } from './testManager'

const [today, yesterday] = [issueDate(0), issueDate(1)]

beforeEach(async () => {
  await emptyDevice()
  getFolivoxConfig().network = DownloadType.MID_AND_LOW
})

// Two tests count the calls of a spied `downloadArticles`; without the restore, calls from the
// first could count in the second.
afterEach(async () => {
  vi.restoreAllMocks()
  await endManager()
})

/** An issue with all its pages, in an app that has just been opened. */
async function openStored(pSetup: string, issue = today): Promise<[NewspaperManager, NewspaperIssue]> {
  await switchPaper(pSetup, '')
  const first = await startManager(pSetup)
  await first.downloadNewspaper(issue, 'Main')
  first.loadPages(true)
  await untilDownloaded()
  // The second manager has to find the issue on the device, which `downloadedDB: false` confirms.
  // The wait before this makes sure that the pages are there too.
  const manager = await startManager(pSetup)
  expect(await manager.downloadNewspaper(issue, 'Main')).toEqual({ success: true, downloadedDB: false })
  // Emptied in place, as the list is shared with the helpers. The finish of the first download
  // would otherwise end the next `untilDownloaded` at once.
  reports.splice(0)
  return [manager, manager.getCurrentNewspaper() ?? expect.fail('No issue is open')]
}

async function untilDownloaded(): Promise<void> {
  await vi.waitFor(() => expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')).not.toEqual([]), {
    timeout: 20_000,
  })
}

/**
 * One line for a page, such as "name 3, 3 images, corrected", so that two states compare as plain
 * lists. The mark depends on the first article alone; a page without articles gets none, and no
 * issue gives an empty list.
 */
function describePages(newspaper: NewspaperIssue | undefined): string[] {
  return (newspaper?.getPages() ?? []).map(page => {
    const [article] = page.getArticles()
    const corrected = article?.getTitle().startsWith('Corrected') ? ', corrected' : ''
    return `${page.getFilename()} ${page.getShownPage()}, ${page.getImages().length} images${corrected}`
  })
}

test('an issue that has not changed stays as it is', async () => {
  const [manager, newspaper] = await openStored('sample.unchanged')
  await manager.loadPages()
  // The whole list is compared, so a recorded report of a new download would fail here as well.
  expect(reports).toEqual([
    { name: 'FOLIVOX_UPDATE_STARTED', payload: { needUpdate: false } },
    { name: 'FOLIVOX_UPDATE_FINISHED', payload: { success: true } },
  ])
  expect(newspaper.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test.each([
  ['encrypted', today],
  ['legible', yesterday],
])('single pages of an issue with %s names get their new versions', async (_, issue) => {
  const [manager, newspaper] = await openStored('sample.correcting', issue)
  const before = describePages(newspaper)
  // Makes the last page the one being read before the update removes it; `#apply` resets the place
  // only when the removed page has this number.
  await manager.status?.setLastPageNumber(newspaper.getPages().at(-1)?.getPage() ?? '')
  await switchPaper('sample.correcting', 'corrected')
  manager.loadPages()
  await untilDownloaded()
  expect(reportsOf('FOLIVOX_UPDATE_STARTED')).toEqual([{ needUpdate: true }])
  const after = describePages(newspaper)
  // Compared place by place: a page that pushed the later ones along would make those count as
  // changes too.
  const changes = after.filter((page, place) => page !== before[place])
  expect(changes).toEqual([
    expect.stringMatching(/, 3 images, corrected$/),
    expect.stringMatching(/ \(late edition\), 3 images$/),
    expect.stringMatching(/_1 .*, 3 images$/),
  ])
  expect(after).toHaveLength(before.length)
  // The reader's page has gone.
  expect(manager.status?.lastPageNumber).toBeUndefined()
  // `#apply` lowers the status before it touches changed or added pages, so it must have risen
  // again once the files are there.
  expect(newspaper.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)

  // Read from the device by a new manager, which shows whether the stored rows agree with the
  // model that was updated in memory.
  const next = await startManager('sample.correcting')
  const stored = await next.getNewspaper(issue, 'Main')
  expect(describePages(stored)).toEqual(after)
  expect(stored?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test('an issue that is printed anew is fetched anew', async () => {
  const [manager, newspaper] = await openStored('sample.reprinting')
  await switchPaper('sample.reprinting', 'reprinted')
  manager.loadPages()
  await untilDownloaded()
  const current = manager.getCurrentNewspaper()
  expect(current).not.toBe(newspaper)
  expect(describePages(current)).toEqual(
    newspaper.getPages().map(() => expect.stringMatching(/, 3 images, corrected$/)),
  )
  // `updateIndex` answers false once it hands over to `refreshEdition`, so this is no failed
  // download.
  expect(reportsOf('FOLIVOX_UPDATE_FINISHED')).toEqual([{ success: false }])
  const next = await startManager('sample.reprinting')
  expect(describePages(await next.getNewspaper(today, 'Main'))).toEqual(describePages(current))
})

test('an issue can become a lite one, and a whole one again', async () => {
  const [manager, newspaper] = await openStored('sample.lighter')
  for (const isLite of [true, false]) {
    await switchPaper('sample.lighter', isLite ? 'lite' : '')
    expect(await manager.updateIndex()).toBe(true)
    expect(newspaper.getEditionModel()?.isLite).toBe(isLite)
    // The flag is kept twice, in the model and in the database, and both must follow in both
    // directions.
    const database = manager.selectDatabase(newspaper)
    expect((await database?.getEdition(today, 'Main'))?.isLite).toBe(isLite)
  }
  expect(reportsOf('FOLIVOX_UPDATE_STARTED')).toEqual([{ needUpdate: true }, { needUpdate: true }])
})

test('a new table of contents comes with the whole issue', async () => {
  const [manager] = await openStored('sample.contents')
  await switchPaper('sample.contents', 'own-index')
  // The first run finds a new time and fetches the issue anew, hence false. The second must find
  // that time stored, or the issue would be fetched again at every update. Times are compared
  // without their lowest bit: 1001 and 1000 count as equal, 1002 does not.
  for (const expected of [false, true]) {
    expect(await manager.updateIndex()).toBe(expected)
    // A function, because the open issue is replaced by another object during the wait.
    const contents = () => manager.getCurrentNewspaper()?.getEditionModel()?.getCustomIndexHtml()
    await vi.waitFor(() => expect(contents()).toContain('In this issue'), { timeout: 10_000 })
  }
})

test('an issue that can not be fetched anew stays on the device', async () => {
  const [manager, newspaper] = await openStored('sample.failing')
  const before = describePages(newspaper)
  await switchPaper('sample.failing', 'reprinted adfile=down')
  manager.loadPages()
  await vi.waitFor(() => expect(alerts()).toHaveLength(1), { timeout: 20_000 })
  expect(alerts()[0]?.buttons.map(({ text }) => text)).toEqual(['Cancel', 'Retry', 'Reset'])

  const next = await startManager('sample.failing')
  const stored = await next.getNewspaper(today, 'Main')
  // `#replace` writes a lower status before the download and puts the old one back when no
  // database comes. A new manager sees whether both the pages and that status survived.
  expect(describePages(stored)).toEqual(before)
  expect(stored?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)

  await switchPaper('sample.failing', 'reprinted')
  await next.downloadNewspaper(today, 'Main')
  next.loadPages()
  await untilDownloaded()
  expect(next.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
}, 30_000)

test('an update ends with the issue that it is for, and touches no other', async () => {
  const [manager, newspaper] = await openStored('sample.leaving', yesterday)
  await switchPaper('sample.leaving', 'corrected')
  const before = describePages(newspaper)
  let answer = (): void => {}
  // The first download of articles hangs until `answer` is called, which holds the update in the
  // middle of a page. `answer` is set as soon as the promise is created.
  const articles = vi
    .spyOn(DownloadManager, 'downloadArticles')
    .mockReturnValueOnce(new Promise(resolve => (answer = () => resolve([]))))
  const update = manager.updateIndex()
  await vi.waitFor(() => expect(articles).toHaveBeenCalledOnce(), { timeout: 10_000 })
  // The issue is still among those being updated, so a second call returns at once.
  expect(await manager.updateIndex()).toBe(false)

  await manager.downloadNewspaper(today, 'Main')
  const opened = describePages(manager.getCurrentNewspaper())
  answer()
  expect(await update).toBe(false)
  // The step under way may end, but the next ones are skipped because another issue is open; a
  // second call would mean that the update went on.
  expect(articles).toHaveBeenCalledOnce()
  expect(describePages(manager.getCurrentNewspaper())).toEqual(opened)

  const next = await startManager('sample.leaving')
  const [left, other] = [await next.getNewspaper(yesterday, 'Main'), await next.getNewspaper(today, 'Main')]
  expect(describePages(other)).toEqual(opened)
  // Names alone are compared, since the interrupted update may have changed what the pages
  // contain.
  expect(describePages(left).map(page => page.split(' ')[0])).toEqual(before.map(page => page.split(' ')[0]))
  // The rest of the update is still to come.
  expect(left?.getStatus()).toBe(DBStatus.DB_DOWNLOADED)
})

test('an issue that the reader leaves and opens again is updated once', async () => {
  const [manager, newspaper] = await openStored('sample.returning', yesterday)
  await switchPaper('sample.returning', 'corrected')
  let answer = (): void => {}
  const articles = vi
    .spyOn(DownloadManager, 'downloadArticles')
    .mockReturnValueOnce(new Promise(resolve => (answer = () => resolve([]))))
  const update = manager.updateIndex()
  await vi.waitFor(() => expect(articles).toHaveBeenCalledOnce(), { timeout: 10_000 })
  await manager.downloadNewspaper(today, 'Main')
  // Updates exclude one another by issue, so this one runs while the other is held.
  expect(await manager.updateIndex()).toBe(true)
  await manager.downloadNewspaper(yesterday, 'Main')
  // Refused because the held update still has this issue, which works only if reopening gives the
  // same object.
  expect(await manager.updateIndex()).toBe(false)
  answer()
  expect(await update).toBe(true)
  const names = newspaper.getPages().map(page => page.getFilename())
  // A set drops repeated names, so the lists differ if a page was entered twice.
  expect(names).toEqual([...new Set(names)])
})

test('a reader who has lost his right to an issue loses it', async () => {
  const [manager] = await openStored('sample.refusing')
  await switchPaper('sample.refusing', 'index=no-grants')
  // The refusal is dealt with before `updateIndex` returns, so the results can be checked without
  // waiting.
  expect(await manager.updateIndex()).toBe(false)
  expect(reportsOf('OPEN_OPTIONSPAGE')).toMatchObject([{ tab: 'validation' }])
  expect(manager.getCurrentNewspaper()).toBeUndefined()
  expect(await manager.getNewspaper(today, 'Main')).toBeUndefined()
})
