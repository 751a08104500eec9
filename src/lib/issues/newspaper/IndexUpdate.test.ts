/*
 * Runs the update of a stored issue against the sample paper's server, from the comparison of the
 * index to the new pages, pictures and articles on the device. Most tests follow one path:
 * openStored leaves a complete issue in a freshly started manager, switchPaper changes what the
 * server answers, and updateIndex or loadPages is called. They then look at the open issue, at the
 * reports and alerts to the screen, and often at what another manager reads from the device.
 * Answers are held back by promises where the order of events matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../core/DownloadError'
import { needingRoom } from '../../core/downloads/room'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup, getFolivoxConfig } from '../../core/Services'
import { DownloadType } from '../../store/DownloadType'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { decodeArticleId, getArticleId } from '../../store/model/articleIds'
import type { Page } from '../../store/model/Page'
import { DBStatus, type NewspaperIssue } from '../../store/NewspaperIssue'
import { FileUtils } from '../../utils/FileUtils'
import { takeLogs } from '../../utils/testLogs'
import { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import { DownloadManager } from '../queues/DownloadManager'
import type { NewspaperManager } from './NewspaperManager'
import {
  alerts,
  beginNewLogin,
  emptyDevice,
  endManager,
  reports,
  reportsOf,
  startManager,
  switchPaper,
} from './testManager'

const [today, yesterday] = [issueDate(0), issueDate(1)]

beforeEach(async () => {
  await emptyDevice()
  getFolivoxConfig().network = DownloadType.MID_AND_LOW
})

afterEach(async () => {
  vi.restoreAllMocks()
  await endManager()
})

/** An issue with all its pages, in an app that has just been opened. */
async function openStored(pSetup: string, issue = today): Promise<[NewspaperManager, NewspaperIssue]> {
  // The empty change stands for the paper as it was first printed. The first manager downloads it,
  // and the second has to find it on the device, which downloadedDB: false confirms. The reports
  // of all this are removed at the end, so that a test sees only those of its own update.
  await switchPaper(pSetup, '')
  const first = await startManager(pSetup)
  await first.downloadNewspaper(issue, 'Main')
  first.loadPages(true)
  await untilDownloaded()
  const manager = await startManager(pSetup)
  expect(await manager.downloadNewspaper(issue, 'Main')).toEqual({ success: true, downloadedDB: false })
  reports.splice(0)
  return [manager, manager.getCurrentNewspaper() ?? expect.fail('No issue is open')]
}

async function untilDownloaded(): Promise<void> {
  // Any such report since the list was last emptied ends the wait. A test that waits for a second
  // download without emptying it would go on too early.
  await vi.waitFor(() => expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')).not.toEqual([]))
}

function describePages(newspaper: NewspaperIssue | undefined): string[] {
  return (newspaper?.getPages() ?? []).map(page => {
    const [article] = page.getArticles()
    // The server's changed versions have titles that begin with "Corrected". Only the first
    // article of a page is looked at, so the mark says nothing about the others.
    const corrected = article?.getTitle().startsWith('Corrected') ? ', corrected' : ''
    return `${page.getFilename()} ${page.getShownPage()}, ${page.getImages().length} images${corrected}`
  })
}

test('an issue that has not changed stays as it is', async () => {
  const [manager, newspaper] = await openStored('sample.unchanged')
  await manager.loadPages()
  // The whole list is compared, so a report of a finished download would make this fail too:
  // nothing may be fetched for an unchanged issue.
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
  await switchPaper('sample.correcting', 'corrected')
  manager.loadPages()
  await untilDownloaded()
  expect(reportsOf('FOLIVOX_UPDATE_STARTED')).toEqual([{ needUpdate: true }])
  const after = describePages(newspaper)
  // Pages are compared place by place. A page that has been replaced under another file name
  // therefore counts as one change in its old place, provided that the number of pages stays the
  // same, which is checked below.
  const changes = after.filter((page, place) => page !== before[place])
  expect(changes).toEqual([
    expect.stringMatching(/, 3 images, corrected$/),
    expect.stringMatching(/ \(late edition\), 3 images$/),
    expect.stringMatching(/_1\S* .*, 3 images$/),
  ])
  expect(after).toHaveLength(before.length)
  expect(newspaper.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)

  // Another manager reads the issue from the device: the changes must have reached the database
  // and not just the open model.
  const next = await startManager('sample.correcting')
  const stored = await next.getNewspaper(issue, 'Main')
  expect(describePages(stored)).toEqual(after)
  expect(stored?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test.each([
  ['another one takes the place of', 'corrected', true],
  ['the paper takes out', 'odd', false],
])('when %s his page, the reader keeps his place if it is still there', async (_, change, isThere) => {
  const [manager, newspaper] = await openStored(`sample.last-${change}-page`)
  const last = newspaper.getPages().at(-1) ?? expect.fail('It has no pages')
  // The id of an article holds its page's id times 1000 plus its number on the page: the first
  // article of page 12 has 12001.
  const lastArticleId = String(last.getPageId() * 1000 + 1)
  await manager.status?.setLastPageNumber(last.getPage())
  await manager.status?.setLastArticleId(lastArticleId)
  await switchPaper(`sample.last-${change}-page`, change)
  expect(await manager.updateIndex()).toBe(true)

  const present = newspaper.getEditionModel()?.getPageById(last.getPageId())
  // In both cases the old object is gone: either another page has its id now, or none has. The
  // place of the reader is kept in the first case and cleared in the second, the page as well as
  // the article.
  expect(present).not.toBe(last)
  expect(present?.getPage()).toBe(isThere ? last.getPage() : undefined)
  expect(manager.status?.lastPageNumber).toBe(present?.getPage())
  expect(manager.status?.lastArticleId).toBe(isThere ? lastArticleId : undefined)
})

// Articles are numbered within their page, so a new one at the top can shift the numbers of those
// below. The stored ids are therefore followed to their titles, which is what the reader would
// notice.
test('a story that comes in at the top of his page moves neither the reader nor the voice to another one', async () => {
  const [manager, newspaper] = await openStored('sample.late-story')
  const titleOf = (id: string | number = '') => {
    const { pageId, xmlId } = decodeArticleId(id)
    const articles = newspaper.getEditionModel()?.getPageById(pageId)?.getAllArticles()
    return articles?.find(article => article.getXmlId() === xmlId)?.getTitle()
  }
  // The second and the third story of the second page: one is open, the other is read aloud. Two
  // different ones show whether each place is moved by itself.
  const [open, read] = newspaper.getPages()[1]?.getArticles().slice(1) ?? []
  if (!open || !read) expect.fail('The page has too few stories')
  await manager.status?.setLastArticleId(getArticleId(open))
  manager.status?.setLastTTSIndex(getArticleId(read))
  await switchPaper('sample.late-story', 'corrected')
  expect(await manager.updateIndex()).toBe(true)
  expect(titleOf(manager.status?.lastArticleId)).toBe(`Corrected: ${open.getTitle()}`)
  expect(titleOf(manager.status?.getLastTTSIndex())).toBe(`Corrected: ${read.getTitle()}`)
})

test('an issue that is printed anew is fetched anew', async () => {
  const [manager, newspaper] = await openStored('sample.reprinting')
  await switchPaper('sample.reprinting', 'reprinted')
  manager.loadPages()
  await untilDownloaded()
  const current = manager.getCurrentNewspaper()
  // Unlike an update of single pages, which changes the open issue in place, this one puts another
  // object in its stead. The old one still has its pages, and so tells how many are expected.
  expect(current).not.toBe(newspaper)
  expect(describePages(current)).toEqual(
    newspaper.getPages().map(() => expect.stringMatching(/, 3 images, corrected$/)),
  )
  // The update of single pages ends without success because the download of the whole issue takes
  // over. That is no error for the reader.
  expect(reportsOf('FOLIVOX_UPDATE_FINISHED')).toEqual([{ success: false }])
  const next = await startManager('sample.reprinting')
  const stored = await next.getNewspaper(today, 'Main')
  expect(describePages(stored)).toEqual(describePages(current))
  expect(stored?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test.each([
  ['comes back to', false],
  ['has left the paper and come back to', true],
])('who %s an issue that is being fetched anew gets it without an error', async (_, hasLeft) => {
  const pSetup = `sample.reprinting-${hasLeft}`
  const [first, newspaper] = await openStored(pSetup)
  await switchPaper(pSetup, 'reprinted')
  let goOn = (): void => {}
  // Holds back the new database until goOn is called, so that the reader can come back while it is
  // still on its way.
  const line = new Promise<void>(resolve => (goOn = resolve))
  // Taken before the spy is set: the mock calls the real function through this name and would
  // otherwise call itself.
  const { downloadEditionDB } = FolivoxAJAX
  const download = vi
    .spyOn(FolivoxAJAX, 'downloadEditionDB')
    .mockImplementation(async (...asked) => line.then(() => downloadEditionDB(...asked)))
  // This has to return although the database is still held back. If it waited for the download,
  // the test would never get to goOn.
  await first.loadPages()
  await vi.waitFor(() => expect(download).toHaveBeenCalled())

  // A new manager stands for a reader who has left the paper, the same one for a reader who has
  // stayed in it.
  const manager = hasLeft ? await startManager(pSetup) : first
  await manager.downloadNewspaper(today, 'Main')
  await manager.loadPages()
  goOn()
  await untilDownloaded()
  expect(describePages(manager.getCurrentNewspaper())).toEqual(
    newspaper.getPages().map(() => expect.stringMatching(/, 3 images, corrected$/)),
  )
  // Coming back joins the download that is under way instead of starting a second one.
  expect(download).toHaveBeenCalledOnce()
  expect(alerts()).toEqual([])
})

test('an issue can become a lite one, and a whole one again', async () => {
  const [manager, newspaper] = await openStored('sample.lighter')
  // Goes there and back, since a flag that can only be set would pass the first round. The open
  // model and the database are both asked, as each keeps the flag.
  for (const isLite of [true, false]) {
    await switchPaper('sample.lighter', isLite ? 'lite' : '')
    expect(await manager.updateIndex()).toBe(true)
    expect(newspaper.getEditionModel()?.isLite).toBe(isLite)
    const database = manager.databaseOf(newspaper)
    expect((await database.getEdition(today, 'Main')).isLite).toBe(isLite)
  }
  expect(reportsOf('FOLIVOX_UPDATE_STARTED')).toEqual([{ needUpdate: true }, { needUpdate: true }])
})

test('a new table of contents comes with the whole issue', async () => {
  const [manager] = await openStored('sample.contents')
  await switchPaper('sample.contents', 'own-index')
  // The first update returns false because the whole issue is fetched instead. Once that has come,
  // the second has nothing more to fetch anew and returns true.
  for (const expected of [false, true]) {
    expect(await manager.updateIndex()).toBe(expected)
    const contents = () => manager.getCurrentNewspaper()?.getEditionModel()?.getCustomIndexHtml()
    await vi.waitFor(() => expect(contents()).toContain('In this issue'))
  }
})

/** What the reader sees of each page. */
function describePictures(newspaper: NewspaperIssue | undefined): string[] {
  return (newspaper?.getPages() ?? []).map(page =>
    page
      .getImages()
      .map(image => `${image.getBase64()} ${image.isOutdated() ? 'old' : ''}`)
      .sort()
      .join(),
  )
}

// Two ways to fail: the answer names no database, or it names a file that can't be opened as one.
// The second is noticed only after the file has been written, into the folder that the caller asks
// for.
test.each<[string, typeof FolivoxAJAX.downloadEditionDB]>([
  ['can not be had', async () => ({ responseHeaders: new Headers() })],
  [
    'holds no readable database',
    async (_, _paper, issue, _edition, _first, { folder = '' } = {}) => {
      const db = `${folder}${issue}_main_pages.db`
      await FileUtils.write(db, 'This is no database')
      return { db, responseHeaders: new Headers() }
    },
  ],
])('while a new version %s the old one stays, and stays open', async (_, answer) => {
  takeLogs(/new version of .* can not be had: (no database came|Error: Missing issue)/)
  const [manager, newspaper] = await openStored('sample.failing')
  const before = describePictures(newspaper)
  await switchPaper('sample.failing', 'reprinted')
  const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockImplementation(answer)
  // The spy only counts, and the real method still runs. A failed new version must not keep the
  // pages that the old one lacks from being loaded.
  const missingPages = vi.spyOn(manager.pageLoading, 'triggerInitialDownload')
  manager.loadPages()
  await vi.waitFor(() => expect(alerts()).toHaveLength(1))
  expect(missingPages).toHaveBeenCalledOnce()
  expect(manager.getCurrentNewspaper()).toBe(newspaper)
  expect(describePictures(newspaper)).toEqual(before)
  const stored = new FolivoxEditionsManager(newspaper.dbFilename, 'smp')
  expect((await stored.getEdition(today, 'Main')).getPages()).toHaveLength(before.length)
  // The screen has had no reason to take the pages away.
  const names = reports.map(({ name }) => name)
  expect(names).toEqual(['FOLIVOX_UPDATE_FINISHED', 'SHOW_ALERT'])
  // The directory of the paper holds the old issue and nothing else, so the folder of the failed
  // version has been removed.
  expect(await FileUtils.getFiles(`${FolivoxDatabasesManager.getNewspaperDirectory()}smp`)).toEqual([today])

  // Retry has to meet the real server again, which now has a readable version.
  download.mockRestore()
  alerts()[0]
    ?.buttons.find(({ text }) => text === 'Retry')
    ?.onPress?.()
  await untilDownloaded()
  expect(describePages(manager.getCurrentNewspaper())[0]).toMatch(/, 3 images, corrected$/)
  const next = await startManager('sample.failing')
  expect((await next.getNewspaper(today, 'Main'))?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

// The count is the number of pages that are left with old pictures: one if single pages are
// corrected, all 15 if the issue is printed anew.
test.each([
  ['single pages', 'corrected', 1],
  ['a whole issue', 'reprinted', 15],
])('the pictures of %s stay until the new ones have come', async (_, change, count) => {
  const paper = `sample.keeping.${change}=`
  const [manager, newspaper] = await openStored(paper)
  const before = describePictures(newspaper)
  const boxOf = (page: Page) => FolivoxAJAX.getHrPath('smp', today, page.getFilename(), true, 1, 1)
  // Each page gets a file with text that belongs to its old version, to see below which of them
  // are deleted.
  for (const page of newspaper.getPages()) await FileUtils.write(boxOf(page), 'The old text')
  // The new database and articles arrive, but all three ways to get pictures give broken ones.
  // That leaves the update halfway.
  await switchPaper(paper, `${change} base64image=broken zippedimages=broken multizippedimages=broken`)
  manager.loadPages()
  await vi.waitFor(() => expect(alerts()).toHaveLength(1))
  await endManager()

  // The update is broken off and the app opened again, so what follows is what the device has kept
  // and not what the old manager remembers.
  const next = await startManager(paper)
  await next.downloadNewspaper(today, 'Main')
  const current = next.getCurrentNewspaper()
  const outdated = describePictures(current).filter(page => page.includes(' old'))
  expect(outdated).toHaveLength(count)
  // Without their mark the outdated pictures must be the very ones from before the update.
  // Replacing " old" by a space gives the form that describePictures has for a current one.
  expect(before).toEqual(expect.arrayContaining(outdated.map(page => page.replaceAll(' old', ' '))))
  expect(current?.getStatus()).toBe(DBStatus.DB_DOWNLOADED)
  const changed = current?.getPages().filter(page => page.getLowImage()?.isOutdated()) ?? []
  // Pictures may be outdated for a while, but text of the old version would not fit the new
  // articles, so its file has to be gone already.
  for (const page of changed) expect(await FileUtils.exists(boxOf(page))).toBe(false)

  await switchPaper(paper, change)
  next.loadPages()
  await untilDownloaded()
  // A page without any picture gives an empty string, which counts as unfinished here just as an
  // old picture does.
  expect(describePictures(current).filter(page => !page || page.includes(' old'))).toEqual([])
  expect(current?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test('on a full device a new version has the place of the oldest issue', async () => {
  takeLogs(/can not be downloaded: DownloadError/)
  const oldest = issueDate(2)
  await openStored('sample.crowded', oldest)
  const manager = await startManager('sample.crowded')
  await manager.downloadNewspaper(today, 'Main')
  await switchPaper('sample.crowded', 'reprinted')
  const noRoom = () => Promise.reject(new DOMException('', 'QuotaExceededError'))
  const { downloadEditionDB } = FolivoxAJAX
  // The device is full for as long as the oldest issue is stored. The download can succeed only if
  // that issue has been deleted in between, and without an alert to the reader.
  vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockImplementation(async (...asked) =>
    (await manager.getNewspaper(oldest, 'Main')) ? needingRoom(noRoom) : downloadEditionDB(...asked),
  )
  manager.loadPages()
  await untilDownloaded()
  expect(describePages(manager.getCurrentNewspaper())[0]).toMatch(/, corrected$/)
  expect(alerts()).toEqual([])
})

test('a reader whose page gets another label finds it again at the next start', async () => {
  const [manager, newspaper] = await openStored('sample.relabelled')
  const [, page] = newspaper.getPages()
  await manager.status?.setLastPageNumber(page?.getPage() ?? '')
  const index = await FolivoxAJAX.downloadPaperIndex(getActivePSetup(), today, 'Main')
  const rows = index as Record<string, unknown>[]
  // Only the label changes, while the file name stays. The reader's place is stored by label, so
  // it has to be changed along with the page, or the next start would look for a label that no
  // longer exists.
  const changed = rows.map(row => (row.filename === page?.getFilename() ? { ...row, page: 'Z09' } : row))
  vi.spyOn(FolivoxAJAX, 'downloadPaperIndex').mockResolvedValue(changed)
  expect(await manager.updateIndex()).toBe(true)
  expect(manager.status?.lastPageNumber).toBe('Z09')
  const next = await startManager('sample.relabelled')
  await next.downloadNewspaper(today, 'Main')
  expect(next.getCurrentPage()?.getFilename()).toBe(page?.getFilename())
})

test('an index that is damaged deletes no page', async () => {
  takeLogs(/can not be brought up to date: DownloadError: Index is invalid/)
  const [manager, newspaper] = await openStored('sample.damaged')
  const before = describePages(newspaper)
  const whole = (await FolivoxAJAX.downloadPaperIndex(getActivePSetup(), today, 'Main')) as unknown[]
  const answer = vi.spyOn(FolivoxAJAX, 'downloadPaperIndex')
  // One index has nothing but an error, the other a good record before it. If the good record were
  // accepted by itself, all other pages would seem to have been taken out of the paper.
  for (const index of [[{ error: 'Database is locked' }], [whole[0], { error: 'Database is locked' }]]) {
    answer.mockResolvedValueOnce(index)
    await manager.updateIndex()
    expect(describePages(newspaper)).toEqual(before)
  }
})

test('pages without articles get them while the reader already sees the issue', async () => {
  const [, newspaper] = await openStored('sample.wordless')
  const [first, second] = newspaper.getPages()
  const texts = [first, second].map(page => page?.getArticles().map(article => article.getTitle()))
  const database = new FolivoxEditionsManager(newspaper.dbFilename)
  // The issue was complete, so the articles of its first two pages are taken out of the database
  // by hand. Their titles have been noted before.
  await database.openTransaction('DELETE FROM articles WHERE pageId IN (?, ?)', [
    first?.getPageId() ?? 0,
    second?.getPageId() ?? 0,
  ])
  let answer = (): void => {}
  // Both requests wait for this promise, which leaves time to look at the issue while it is open
  // without these articles.
  const answered = new Promise<void>(resolve => {
    answer = resolve
  })
  const { downloadArticles } = DownloadManager
  const articles = vi
    .spyOn(DownloadManager, 'downloadArticles')
    .mockImplementation((...request) => answered.then(() => downloadArticles(...request)))
  const manager = await startManager('sample.wordless')
  await manager.downloadNewspaper(today, 'Main')
  // Both at once.
  expect(articles).toHaveBeenCalledTimes(2)
  // These page objects are looked at again after the answer: the articles have to be put into the
  // pages that the reader already sees, not into new ones.
  const pages = manager.getCurrentNewspaper()?.getPages() ?? []
  expect(pages[0]?.getArticles()).toEqual([])
  answer()
  const titles = (pages: Page[] = []) =>
    pages.slice(0, 2).map(page => page.getArticles().map(article => article.getTitle()))
  await vi.waitFor(() => expect(titles(pages)).toEqual(texts))
  const stored = async () =>
    titles(
      (await new FolivoxEditionsManager(newspaper.dbFilename, 'smp').getEdition(today, 'Main')).getPages(),
    )
  // The database is written separately from the open pages, so it gets a wait of its own.
  await vi.waitFor(async () => expect(await stored()).toEqual(texts))
})

test('an issue whose new page comes without its articles is complete only when the next update has brought them', async () => {
  const [manager, newspaper] = await openStored('sample.speechless')
  const before = new Set(newspaper.getPages().map(page => page.getFilename()))
  const stored = async () => (await FolivoxDatabasesManager.getIssue('smp', today, 'Main')).getStatus()
  const articles = () => {
    // The added page is the one whose file name was not there before the update.
    const added = newspaper.getPages().find(page => !before.has(page.getFilename()))
    return added?.getArticles().length
  }
  await switchPaper('sample.speechless', 'corrected articles=nonsense')
  manager.loadPages()
  await untilDownloaded()
  await vi.waitFor(() => expect(newspaper.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED))
  // Even when the complete status is passed on explicitly, the device keeps the lower one.
  // Otherwise the next update would take the issue for finished, and the page would stay without
  // its articles.
  await manager.updateNewspaperStatus(newspaper.getStatus())
  expect([articles(), await stored()]).toEqual([0, DBStatus.DB_DOWNLOADED])

  await switchPaper('sample.speechless', 'corrected')
  manager.loadPages()
  await vi.waitFor(async () => expect(await stored()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED))
  expect(articles()).toBeGreaterThan(0)
})

test('an update ends with the issue that it is for, and touches no other', async () => {
  const [manager, newspaper] = await openStored('sample.leaving', yesterday)
  await switchPaper('sample.leaving', 'corrected')
  const before = describePages(newspaper)
  let answer = (): void => {}
  // Only the first request is held back, and it is answered without articles later. A further
  // request would reach the real function and be counted.
  const articles = vi
    .spyOn(DownloadManager, 'downloadArticles')
    .mockReturnValueOnce(new Promise(resolve => (answer = () => resolve([]))))
  const update = manager.updateIndex()
  await vi.waitFor(() => expect(articles).toHaveBeenCalledOnce())
  // One update of this issue is already under way, so a second call does nothing and returns
  // false.
  expect(await manager.updateIndex()).toBe(false)

  await manager.downloadNewspaper(today, 'Main')
  const opened = describePages(manager.getCurrentNewspaper())
  answer()
  // The reader has opened another issue in the meantime: the update stops at its next step, asks
  // for no more articles and leaves the open issue alone.
  expect(await update).toBe(false)
  expect(articles).toHaveBeenCalledOnce()
  expect(describePages(manager.getCurrentNewspaper())).toEqual(opened)

  const next = await startManager('sample.leaving')
  const [left, other] = [await next.getNewspaper(yesterday, 'Main'), await next.getNewspaper(today, 'Main')]
  expect(describePages(other)).toEqual(opened)
  // Only the file names are compared, as the articles of a page may already have changed. No page
  // may have been added or removed by the update that was broken off.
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
  await vi.waitFor(() => expect(articles).toHaveBeenCalledOnce())
  await manager.downloadNewspaper(today, 'Main')
  // An update that waits blocks only its own issue: today's goes through while yesterday's is held
  // back.
  expect(await manager.updateIndex()).toBe(true)
  await manager.downloadNewspaper(yesterday, 'Main')
  // Back in yesterday's issue, its first update is still under way, so no second one begins. The
  // first then finds its issue open again and finishes with true.
  expect(await manager.updateIndex()).toBe(false)
  answer()
  expect(await update).toBe(true)
  const names = newspaper.getPages().map(page => page.getFilename())
  // Two updates at once would both add the new page, and its name would appear twice.
  expect(names).toEqual([...new Set(names)])
})

test('who loses an issue that he has left keeps his place in the one that he reads', async () => {
  const [manager] = await openStored('sample.losing', yesterday)
  // The server has to know the reader. A refusal to one who is unknown or logged out deletes
  // nothing, as the tests with 9999 and -1 show.
  await login()
  let refuse = (): void => {}
  const refusal = new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS, 'refused')
  const download = vi
    .spyOn(FolivoxAJAX, 'downloadEditionDB')
    .mockReturnValueOnce(new Promise((_, reject) => (refuse = () => reject(refusal))))
  const refresh = manager.indexUpdate.refreshEdition()
  await vi.waitFor(() => expect(download).toHaveBeenCalledOnce())
  // The refusal comes only after the reader has gone on to today's issue. Yesterday's is deleted,
  // but the last issue in the status must remain the one that is open now.
  await manager.downloadNewspaper(today, 'Main')
  refuse()
  await refresh
  expect(await manager.getNewspaper(yesterday, 'Main')).toBeUndefined()
  expect(manager.status?.lastIssue).toBe(today)
})

/** The paper's server knows the reader 1001. */
async function login(userid = '1001'): Promise<void> {
  await getActivePSetup().loginStatus?.updateVMUID(userid)
}

test('a reader who has lost his right to an issue loses it, and none of the same day from other papers', async () => {
  takeLogs(/can not be brought up to date: DownloadError: No grants/)
  const [manager] = await openStored('sample.refusing')
  // The same date in another paper: a deletion that went by the date alone would take this entry
  // as well.
  await FolivoxDatabasesManager.insertIssue('other.db', 'other', today, 'Main')
  await login()
  await switchPaper('sample.refusing', 'index=no-grants')
  expect(await manager.updateIndex()).toBe(false)
  expect(reportsOf('OPEN_OPTIONSPAGE')).toMatchObject([{ tab: 'validation' }])
  expect(manager.getCurrentNewspaper()).toBeUndefined()
  expect(await manager.getNewspaper(today, 'Main')).toBeUndefined()
  expect(await FolivoxDatabasesManager.getIssuesByPaper('other')).toHaveLength(1)
})

test('who reads while a new login is on its way hears nothing of the end of the old one', async () => {
  const [manager] = await openStored('sample.renewed')
  await switchPaper('sample.renewed', 'strict')
  const answerLogin = await beginNewLogin()
  const index = vi.spyOn(FolivoxAJAX, 'downloadPaperIndex')
  const update = manager.updateIndex()
  await vi.waitFor(() => expect(index).toHaveBeenCalled())
  // The first answer has to arrive before the new login is complete. Only then does the update
  // meet the state in which the old login no longer counts and the new one does not yet.
  await index.mock.results[0]?.value
  answerLogin()
  // The update succeeds with the new login, and the reader is not sent to the login page in
  // between.
  expect(await update).toBe(true)
  expect(reportsOf('OPEN_OPTIONSPAGE')).toEqual([])
  await getActivePSetup().loginStatus?.clear()
})

// A refusal means something else here than for a reader who is logged in: it says nothing about
// his right to the issue. Both ways to ask the server, for the index and for the whole edition,
// have to tell the two apart.
test.each([
  ['is no longer known', 'updateIndex', '9999'],
  ['has been logged out', 'updateIndex', '-1'],
  ['is no longer known', 'refreshEdition', '9999'],
] as const)('who %s keeps what is stored, and can log in again (%s)', async (_, step, userid) => {
  takeLogs(/can not be (had|brought up to date): DownloadError: No grants/)
  // Each case has a setup of its own, so that neither login nor files carry over from the one
  // before.
  const pSetup = `sample.expired${userid}${step}`
  const [manager, newspaper] = await openStored(pSetup)
  await login(userid)
  await switchPaper(pSetup, 'members')
  await manager.indexUpdate[step]()
  expect(reportsOf('OPEN_OPTIONSPAGE')).toMatchObject([{ tab: 'validation', getParams: { valErrCode: 4 } }])
  // The same object is still open, and the reader's place is kept, so he can go on reading while
  // the login page is offered to him.
  expect(manager.getCurrentNewspaper()).toBe(newspaper)
  expect(manager.status?.lastIssue).toBe(today)
  const next = await startManager(pSetup)
  expect(describePages(await next.getNewspaper(today, 'Main'))).toEqual(describePages(newspaper))
})
