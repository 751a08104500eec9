/*
 * Follows the loading of an issue's pages from the opening to the closing report, on good, slow,
 * mobile and lost connections and with servers that refuse files. openToday starts the loading
 * without waiting for it, and untilEnd waits for the report that ends it. The results are then
 * read from the open issue or, with readStored, from the device. The list of reports is shared and
 * keeps growing, so a test that waits for a second end has to empty it first.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getFolivoxConfig, loadPSetup } from '../../core/Services'
import { DownloadType } from '../../store/DownloadType'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { DBStatus, type NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { createPendingOperationPromise } from '../../user/pendingOperations'
import { FileUtils } from '../../utils/FileUtils'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { takeLogs } from '../../utils/testLogs'
import { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import type { NewspaperManager } from './NewspaperManager'
import { alerts, emptyDevice, endManager, reports, reportsOf, startManager, switchPaper } from './testManager'

const today = issueDate(0)

// The configuration outlives a test, and several tests set it to whole issues, so each begins
// again with pages only.
beforeEach(async () => {
  await emptyDevice()
  getFolivoxConfig().network = DownloadType.MID_AND_LOW
})

afterEach(async () => {
  vi.restoreAllMocks()
  await endManager()
})

/**
 * The issue's database may have come just now, and then loadPages needn't bring the index up to
 * date. Its promise is left alone: the pages come in the background while the test goes on.
 */
async function openToday(manager: NewspaperManager): Promise<NewspaperIssue> {
  const { success, downloadedDB } = await manager.downloadNewspaper(today, 'Main')
  expect(success).toBe(true)
  manager.loadPages(downloadedDB)
  return manager.getCurrentNewspaper() ?? expect.fail('No issue is open')
}

/**
 * A report of an earlier download fulfils this at once, hence the reports.splice(0) before a
 * second wait.
 */
async function untilEnd(name: 'FOLIVOX_INITIAL_DOWNLOAD_FINISHED' | 'FOLIVOX_FULL_DOWNLOAD_FINISHED') {
  await vi.waitFor(() => expect(reportsOf(name)).not.toEqual([]))
}

/** What a new start of the app finds. */
async function readStored(): Promise<{ status: number; typesOfPages: string[] }> {
  // The status comes from the device's index and the images from the issue's own database. The two
  // are written separately and could disagree.
  const issue = await FolivoxDatabasesManager.getIssue('smp', today, 'Main')
  const database = new FolivoxEditionsManager(issue.dbFilename, 'smp')
  const edition = await database.getEdition(today, 'Main')
  // A row without its file would be shown as an empty page. What getBase64 gives is used here as a
  // path below the base directory. The path is also the message when the check fails.
  for (const image of edition.getPages().flatMap(page => page.getImages())) {
    const path = VelmoraFileUtils.getFolivoxBaseDirectory() + image.getBase64()
    expect(await VelmoraFileUtils.exists(path), path).toBe(true)
  }
  // One string for each page, such as "LG LL LT". Sorting makes it independent of the order in
  // which the images came.
  const typesOfPages = edition.getPages().map(page =>
    page
      .getImages()
      .map(image => image.getType())
      .sort()
      .join(' '),
  )
  return { status: issue.getStatus(), typesOfPages }
}

test.each([
  ['pages', DownloadType.MID_AND_LOW, DBStatus.LOW_MID_PDF_DOWNLOADED, 'LG LL LT'],
  ['pages and their high resolution', DownloadType.FULL, DBStatus.HIGH_RES_DOWNLOADED, 'HR_ZIP LG LL LT'],
])("today's issue comes with all %s, and reports how far it is", async (_, network, status, types) => {
  const manager = await startManager()
  getFolivoxConfig().network = network
  const newspaper = await openToday(manager)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  // Progress is left out because the number of its reports varies. The order of the others is
  // fixed: screens hear of the new issue before its pages begin to load.
  expect(reports.map(({ name }) => name).filter(name => name !== 'FOLIVOX_DOWNLOAD_PROGRESS')).toEqual([
    'FOLIVOX_NEWSPAPER_LOADING',
    'FOLIVOX_DB_DOWNLOAD_STARTED',
    'FOLIVOX_DB_DOWNLOAD_FINISHED',
    'FOLIVOX_NEWSPAPER_CHANGED',
    'FOLIVOX_NEWSPAPER_LOADED',
    'FOLIVOX_INITIAL_DOWNLOAD_STARTED',
    'FOLIVOX_INITIAL_DOWNLOAD_FINISHED',
  ])
  const progress = reportsOf('FOLIVOX_DOWNLOAD_PROGRESS').map(payload => Object(payload).progress)
  // Sorts a copy, because sort works in place and the list would otherwise be compared with
  // itself. Progress may stand still, but it never goes back.
  expect(progress).toEqual([...progress].sort((a, b) => a - b))
  expect(progress.at(-1)).toBe(1)
  expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')).toEqual([{ status }])
  // The counters are reset at the end, so the next download doesn't begin at 1.
  expect(manager.getDownloadProgress()).toBe(0)
  const typesOfPages = newspaper.getPages().map(() => types)
  // Ending the manager writes out the rows that still wait, so the device is read only afterwards.
  await endManager()
  expect(await readStored()).toEqual({ status, typesOfPages })
})

test('a reader who comes back in the middle of a full download does not have a complete issue', async () => {
  const manager = await startManager('sample.slow')
  const newspaper = await openToday(manager)
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  // The first progress report shows that the download is under way, so the next opening falls into
  // the middle of it.
  await vi.waitFor(() => expect(reportsOf('FOLIVOX_DOWNLOAD_PROGRESS')).not.toEqual([]))
  // As at a return to the foreground.
  await manager.downloadNewspaper(today, 'Main')
  expect(manager.downloadManager?.standardDownloadQueue.isPaused).toBe(true)
  // Files that are already being fetched still arrive. Only when they are through does it mean
  // anything that no end was reported and that the status hasn't moved.
  await manager.downloadManager?.standardDownloadQueue.onIdle()
  expect(reportsOf('FOLIVOX_FULL_DOWNLOAD_FINISHED')).toEqual([])
  expect(newspaper.getStatus()).toBe(DBStatus.DB_DOWNLOADED)
  expect((await readStored()).status).toBe(DBStatus.DB_DOWNLOADED)

  // The download goes on.
  reports.splice(0)
  // Nothing is ordered again here. High resolution still comes, because the issue itself remembers
  // the order.
  manager.loadPages()
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  expect(newspaper.getStatus()).toBe(DBStatus.HIGH_RES_DOWNLOADED)
  expect(alerts()).toEqual([])
}, 60_000)

test('an issue that was ordered whole comes so after others and after a restart, and they don’t', async () => {
  const manager = await startManager()
  await openToday(manager)
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  // Opening another issue breaks off the download that has just been ordered. The order belongs to
  // today's issue and must not pass to this one.
  await manager.downloadNewspaper(issueDate(1), 'Main')
  reports.splice(0)
  manager.loadPages(true)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  expect(manager.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)

  const next = await startManager()
  await next.downloadNewspaper(today, 'Main')
  next.loadPages()
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  // The setting asks for pages only, so high resolution can come only from what was stored with
  // the issue before the restart.
  expect(next.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.HIGH_RES_DOWNLOADED)
})

test('who no longer wants whole issues gets none over a slow line, not even one that has begun so', async () => {
  getFolivoxConfig().network = DownloadType.FULL
  // Both issues are stored as whole ones, but none of their pages is loaded yet.
  for (const issue of [issueDate(1), today]) await (await startManager()).downloadNewspaper(issue, 'Main')
  // A copy, since the configuration is changed in place and the listener compares the old values
  // with the new.
  const previousConfig = { ...getFolivoxConfig() }
  // Counts as the reader's own choice: the listener looks for a new networkTimestamp. The next
  // test assigns the value directly, which leaves the timestamp as it was.
  getFolivoxConfig().setValue('network', DownloadType.MID_AND_LOW)
  EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })

  vi.spyOn(NetworkUtils, 'isHighSpeedNetwork').mockReturnValue(false)
  // The last manager had opened only today's issue. The other one had to be changed in the
  // device's index, so both are tried.
  for (const issue of [today, issueDate(1)]) {
    reports.splice(0)
    const manager = await startManager()
    getFolivoxConfig().network = DownloadType.MID_AND_LOW
    await manager.downloadNewspaper(issue, 'Main')
    manager.loadPages()
    await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
    // An issue still marked as whole would keep that mark and fetch high resolution over the slow
    // line.
    expect(manager.getCurrentNewspaper()?.getDbNetwork()).toBe(DownloadType.LOW_ONLY)
  }
})

test('issues stay whole when another paper wants less, and the reader has chosen nothing', async () => {
  const manager = await startManager()
  getFolivoxConfig().network = DownloadType.FULL
  await manager.downloadNewspaper(today, 'Main')
  const previousConfig = { ...getFolivoxConfig() }
  // The same change of value as in the test before, but without a new timestamp, as when another
  // paper brings its setting along.
  getFolivoxConfig().network = DownloadType.MID_AND_LOW
  EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })
  const issue = await FolivoxDatabasesManager.getIssue('smp', today, 'Main')
  expect(issue.getDbNetwork()).toBe(DownloadType.FULL)
})

test('who has looked into another issue isn’t told again what the first one lacks', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: Server service/)
  await switchPaper('sample.told', '')
  const manager = await startManager('sample.told')
  const open = async (issue: string) => {
    // The alerts go with the reports, so afterwards alerts() shows only what this opening has
    // brought.
    reports.splice(0)
    await manager.downloadNewspaper(issue, 'Main')
    manager.loadPages(true)
  }
  // The first issue has to be complete while the server still answers, or it would raise an alert
  // of its own later.
  await open(issueDate(1))
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  await switchPaper('sample.told', 'base64image=down zippedimages=down multizippedimages=down')
  await open(today)
  await vi.waitFor(() => expect(alerts()).toHaveLength(1))
  // A short look is enough, its pages needn't load. Today's issue then fails a second time, but
  // the reader has been told already.
  await open(issueDate(1))
  await open(today)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  expect(alerts()).toEqual([])
})

test('an issue whose files can not be had stays incomplete until a retry brings them', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: Server service/)
  // Pictures can come in several ways, and one that is left out here could still bring them.
  await switchPaper('sample.retried', 'base64image=down zippedimages=down multizippedimages=down')
  const manager = await startManager('sample.retried')
  const newspaper = await openToday(manager)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  // The end is reported after a failure too, so that screens stop waiting. Only the status tells
  // that the pages are missing.
  expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')).toEqual([{ status: DBStatus.DB_DOWNLOADED }])
  expect((await readStored()).status).toBe(DBStatus.DB_DOWNLOADED)
  const [alert, ...others] = alerts()
  // Many files fail, but the reader is asked once.
  expect(others).toEqual([])
  expect(alert?.message).toBe('An error occurred during the download of the edition')

  await switchPaper('sample.retried', '')
  reports.splice(0)
  // Runs what the button does. It has to continue with the open issue, in which the reader may
  // already be on some page.
  alert?.buttons.find(({ text }) => text === 'Retry')?.onPress?.()
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  expect(newspaper.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
  expect(alerts()).toEqual([])
  // Or the issue would open anew.
  expect(reportsOf('FOLIVOX_NEWSPAPER_LOADED')).toEqual([])
})

test('however often the app is closed in the middle, the download goes on, and the issue is complete only at its end', async () => {
  let stored = { status: -1, typesOfPages: [''] }
  let starts = 0
  // Each round is one life of the app. The status -1 belongs to no issue and only lets the first
  // round begin.
  for (; stored.status !== DBStatus.LOW_MID_PDF_DOWNLOADED; starts++) {
    // Each life has to get further than the one before. If downloads began from nothing every
    // time, the loop would never end.
    expect(starts).toBeLessThan(20)
    await openToday(await startManager('sample.slow.downloadMultiZips=0'))
    const before = reports.length
    const since = () => reports.slice(before)
    const hasEnded = () => since().some(({ name }) => name === 'FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
    // More than six reports after the opening is somewhere in the middle. A round with little left
    // to fetch may reach the end before that.
    await vi.waitFor(() => expect(since().length > 6 || hasEnded()).toBe(true))
    await endManager()
    stored = await readStored()
    const isComplete = stored.typesOfPages.every(types => types === 'LG LL LT')
    // Holds in one direction only: a higher status demands all pages, while complete pages may
    // still have the low status. Images are written before the status, so a stop between the two
    // costs a check and not a page.
    if (stored.status !== DBStatus.DB_DOWNLOADED) expect(isComplete).toBe(true)
  }
  // If a single life had sufficed, nothing would have been interrupted and the test would prove
  // nothing.
  expect(starts).toBeGreaterThan(1)
}, 60_000)

test('high resolution that can not be had does not spoil the pages, nor count as there', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: Server service/)
  // Only high resolution is refused. The ordinary pictures of the pages come as usual.
  await switchPaper('sample.blurred', 'zippedhrimages=down')
  const manager = await startManager('sample.blurred')
  const newspaper = await openToday(manager)
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  // Two ends are told apart: the pages are through, the whole edition is not.
  expect(reportsOf('FOLIVOX_FULL_DOWNLOAD_FINISHED')).toEqual([])
  expect(newspaper.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
  const [alert, ...others] = alerts()
  expect(others).toEqual([])

  await switchPaper('sample.blurred', '')
  // The retry has to remember that the whole edition was ordered, and not just look after the
  // pages.
  alert?.buttons.find(({ text }) => text === 'Retry')?.onPress?.()
  await untilEnd('FOLIVOX_FULL_DOWNLOAD_FINISHED')
  expect(newspaper.getStatus()).toBe(DBStatus.HIGH_RES_DOWNLOADED)
})

test('a restart of the app waits for the whole edition', async () => {
  const newspaper = await openToday(await startManager())
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  // This promise is the only thing waited for. If the order were not among the pending operations,
  // it would resolve before the pages had their high resolution.
  await createPendingOperationPromise()
  const lacking = newspaper.getPages().filter(page => !page.getImages().some(image => image.isHighResZip()))
  expect(lacking).toEqual([])
})

test('a whole edition that is ordered again while it comes is fetched once', async () => {
  const hr = vi.spyOn(FolivoxAJAX, 'downloadHRImagesZip')
  const manager = await startManager()
  getFolivoxConfig().network = DownloadType.FULL
  const newspaper = await openToday(manager)
  // With the one from the setting these make three requests for the same files. They have to share
  // one download, which gives one call for each page.
  for (let order = 0; order < 2; order++) EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  await untilEnd('FOLIVOX_FULL_DOWNLOAD_FINISHED')
  expect(newspaper.getStatus()).toBe(DBStatus.HIGH_RES_DOWNLOADED)
  expect(hr).toHaveBeenCalledTimes(newspaper.getPages().length)
})

test('a whole edition ends with a report whether it came or not, and is then no longer asked for', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: Internal server error/)
  const manager = await startManager('sample.whole')
  const newspaper = await openToday(manager)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  await switchPaper('sample.whole', 'zippedhrimages=broken')
  reports.splice(0)
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  const status = DBStatus.LOW_MID_PDF_DOWNLOADED
  // The pages were complete before the order, and its failure doesn't take that from them.
  expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')).toEqual([{ status }])
  // A failed order must not block the next one. This one fails as well, which makes the second
  // alert.
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  await vi.waitFor(() => expect(alerts()).toHaveLength(2))

  await switchPaper('sample.whole', '')
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  await untilEnd('FOLIVOX_FULL_DOWNLOAD_FINISHED')
  expect(newspaper.getStatus()).toBe(DBStatus.HIGH_RES_DOWNLOADED)
  reports.splice(0)
  await manager.loadPages()
  // Only the index is checked. A start of the download would show up here if the fulfilled order
  // were still open.
  expect(reports.map(({ name }) => name)).toEqual(['FOLIVOX_UPDATE_STARTED', 'FOLIVOX_UPDATE_FINISHED'])
})

test('what the loss of the network breaks off goes on by itself when that is back', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: The connection is lost/)
  const manager = await startManager()
  await manager.downloadNewspaper(today, 'Main')
  const fetch = vi.spyOn(FileUtils, 'fetch').mockRejectedValue(new Error('The connection is lost'))
  manager.loadPages(true)
  // Set after loadPages has begun: the loading starts with a connection and loses it. Set earlier,
  // it would take the way of a reader who is offline from the start.
  const online = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  // Without a connection a retry is of no use, so the reader isn't asked.
  expect(alerts()).toEqual([])

  reports.splice(0)
  fetch.mockRestore()
  online.mockReturnValue(true)
  // Nobody calls loadPages again. The event alone makes the manager go on with what is missing.
  EventRegister.emit('ON_CONNECTIVITY_CHANGE', { ...NetworkUtils.connectionInfo, online: true })
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  expect(manager.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test('after a tunnel that the device has not noticed the pages come by themselves, the one in view first', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError: The connection is lost/)
  const manager = await startManager('sample.appendFirstPages=0')
  await manager.downloadNewspaper(today, 'Main')
  const fetch = vi.spyOn(FileUtils, 'fetch').mockRejectedValue(new Error('The connection is lost'))
  manager.loadPages(true)
  // isOnline still says yes, so the failure looks like the server's and the reader is asked.
  await vi.waitFor(() => expect(alerts()).toHaveLength(1))
  alerts()[0]
    ?.buttons.find(({ text }) => text === 'Cancel')
    ?.onPress?.()
  const newspaper = manager.getCurrentNewspaper()
  const inView = newspaper?.getPages()[6]
  // Chosen before the next attempt begins, which has to put this page at the front.
  manager.setCurrentPage(inView?.getPageId())
  // No await stands between the answer above and the return of the real fetch. The first call seen
  // here therefore belongs to the new attempt.
  const load = vi.spyOn(manager.downloadManager ?? expect.fail(), 'loadImageInQueue')
  const withdrawn = vi.fn()
  const listener = EventRegister.on('WITHDRAW_ALERT', withdrawn)
  fetch.mockRestore()
  await vi.waitFor(() => expect(newspaper?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED))
  // Who hasn't answered yet isn't told any longer that it has failed.
  const { subject } = alerts()[0]?.options ?? {}
  expect(subject).toBeDefined()
  expect(withdrawn).toHaveBeenCalledWith({ subject })
  EventRegister.rm(listener)
  // The second argument is the page. Without regard to the view the first missing page would come
  // first.
  expect(load.mock.calls[0]?.[1]).toBe(inView)
  // The attempts in the background raise no further alert.
  expect(alerts()).toHaveLength(1)
})

test('a file that the server hasn’t is asked for less and less often', async () => {
  takeLogs(/A file of the issue can not be had: Error: (Invalid size|.* status 404)/)
  await switchPaper('sample.gap', 'base64image=unknown zippedimages=unknown multizippedimages=unknown')
  const manager = await startManager('sample.gap')
  const pauses: number[] = []
  // The real function is kept before the spy takes its place, since the replacement would
  // otherwise call itself without end.
  const { setTimeout } = window
  vi.spyOn(window, 'setTimeout').mockImplementation(((act: () => void, time = 0) => {
    pauses.push(time)
    // Notes the pause that was asked for but waits at most 100 milliseconds: one of 5000 is
    // recorded as 5000 and over after 100. Minutes of waiting thus pass within the test.
    return setTimeout(act, Math.min(time, 100))
  }) as typeof setTimeout)
  await openToday(manager)
  // Looks at the longest pause alone, more than 200 seconds. Equal short pauses would never get
  // there.
  await vi.waitFor(() => expect(Math.max(...pauses)).toBeGreaterThan(200_000))
})

test.each([
  ['phone', ['This edition is not fully downloaded. Some parts of the pages may appear blurry.']],
  ['tablet', []],
])('without a connection a %s shows what is there', async (device, messages) => {
  const manager = await startManager()
  await manager.downloadNewspaper(today, 'Main')
  // Only now, after the database has come: the issue can be opened, but its pages are missing.
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  vi.spyOn(PlatformUtils, 'isTablet').mockReturnValue(device === 'tablet')
  await manager.loadPages()
  expect(reportsOf('FOLIVOX_UPDATE_FINISHED')).toEqual([{ success: false }])
  // The loading ends at once with the status it found, so that no screen waits for pages that
  // can't come.
  expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')).toEqual([{ status: DBStatus.DB_DOWNLOADED }])
  expect(alerts().map(({ message }) => message)).toEqual(messages)
})

test.each([
  ['Cancel', DownloadType.MID_AND_LOW],
  ['OK', DownloadType.FULL],
])("high resolution over a mobile network is the reader's choice: %s", async (answer, network) => {
  const manager = await startManager()
  getFolivoxConfig().network = DownloadType.FULL
  // Opened before the network counts as mobile, so the question can only come from loadPages.
  await manager.downloadNewspaper(today, 'Main')
  vi.spyOn(NetworkUtils, 'isCellular').mockReturnValue(true)
  await manager.loadPages(true)
  // Nothing is fetched while the question is open, not even the small pictures.
  expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_STARTED')).toEqual([])
  alerts()[0]
    ?.buttons.find(({ text }) => text === answer)
    ?.onPress?.()
  // Either answer starts the download before onPress returns. Cancel refuses high resolution, not
  // the issue.
  expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_STARTED')).toHaveLength(1)
  expect(manager.getCurrentNewspaper()?.getDbNetwork()).toBe(network)
})

test('a mobile network that changes while the reader is asked brings no high resolution', async () => {
  const manager = await startManager()
  getFolivoxConfig().network = DownloadType.FULL
  vi.spyOn(NetworkUtils, 'isCellular').mockReturnValue(true)
  await manager.downloadNewspaper(today, 'Main')
  await manager.loadPages(true)
  // The line is still a mobile one, and the reader hasn't answered. The download goes on without
  // high resolution, since silence is no consent, and he isn't asked twice.
  EventRegister.emit('ON_CONNECTIVITY_CHANGE', { ...NetworkUtils.connectionInfo, online: true })
  expect(alerts()).toHaveLength(1)
  expect(manager.getCurrentNewspaper()?.getDbNetwork()).toBe(DownloadType.MID_AND_LOW)
})

test('who leaves the paper is no longer asked whether he wants the whole issue', async () => {
  const manager = await startManager()
  getFolivoxConfig().network = DownloadType.FULL
  vi.spyOn(NetworkUtils, 'isCellular').mockReturnValue(true)
  await manager.downloadNewspaper(today, 'Main')
  await manager.loadPages(true)
  // An alert is withdrawn by its subject. One without it would stay on the screen after the paper
  // has gone.
  const question = alerts()[0]?.options.subject ?? expect.fail('He can be asked for ever')
  const withdrawn: string[] = []
  const listener = EventRegister.on('WITHDRAW_ALERT', ({ subject }) => withdrawn.push(subject))
  await endManager()
  // Removed after the end of the manager, because the withdrawal comes during it.
  EventRegister.rm(listener)
  expect(withdrawn).toContain(question)
})

test('who comes back before he could be asked gets no high resolution over a mobile network', async () => {
  const manager = await startManager()
  getFolivoxConfig().network = DownloadType.FULL
  vi.spyOn(NetworkUtils, 'isCellular').mockReturnValue(true)
  // The first opening gets no loadPages, so no question was put. The second finds the issue on the
  // device, still marked as a whole one.
  for (let opening = 0; opening < 2; opening++) await manager.downloadNewspaper(today, 'Main')
  await manager.loadPages()
  // No button is pressed here. If a question held up the download, this wait would fail.
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  expect(manager.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test('a slow connection gets small pictures, and the whole issue only when the reader asks for it', async () => {
  const manager = await startManager()
  vi.spyOn(NetworkUtils, 'isHighSpeedNetwork').mockReturnValue(false)
  const newspaper = await openToday(manager)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  const issue = await FolivoxDatabasesManager.getIssue('smp', today, 'Main')
  // What the slow line has led to is stored with the issue, not just kept for this run.
  expect(issue.getDbNetwork()).toBe(DownloadType.LOW_ONLY)
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  await untilEnd('FOLIVOX_FULL_DOWNLOAD_FINISHED')
  expect(newspaper.getStatus()).toBe(DBStatus.HIGH_RES_DOWNLOADED)
  // High resolution on top of the small pictures isn't enough: the order also has to bring the
  // graph image of every page.
  expect(newspaper.getPages().filter(page => !page.getGraphImage())).toEqual([])
})

test.each(['an issue that was opened without a network', 'an issue whose index could not be had'])(
  '%s gets the pages that it lacks',
  async reason => {
    takeLogs(/can not be brought up to date: DownloadError/)
    // Puts the issue on the device without its pages. The second start then finds a database that
    // is there but can't be brought up to date.
    await (await startManager()).downloadNewspaper(today, 'Main')
    const manager = await startManager()
    // The name of the case decides: only the first contains "network". In the second the device is
    // online and just the index fails.
    const isOffline = reason.includes('network')
    const online = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(!isOffline)
    const index = vi.spyOn(FolivoxAJAX, 'downloadPaperIndex').mockRejectedValue(new Error('No answer'))
    await manager.downloadNewspaper(today, 'Main')
    await manager.loadPages()
    reports.splice(0)
    // Offline, the pages wait for the connection's return. In the other case no event comes, and
    // they have to load in spite of the missing index.
    if (isOffline) {
      online.mockReturnValue(true)
      EventRegister.emit('ON_CONNECTIVITY_CHANGE', { ...NetworkUtils.connectionInfo, online: true })
    }
    // The index still fails at this point, so the pages can't depend on it.
    await vi.waitFor(() =>
      expect(manager.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED),
    )
    index.mockRestore()
    online.mockRestore()
  },
)

test('the pages of an issue come from its own paper, whatever the reader opens meanwhile', async () => {
  const manager = await startManager('sample.slow')
  // Set before the opening, so that every request of the issue is recorded.
  const fetch = vi.spyOn(FileUtils, 'fetch')
  const newspaper = await openToday(manager)
  // The same server under another host name. An address then shows which paper it was made for.
  const stranger = inject('paper').replace('127.0.0.1', 'localhost')
  await loadPSetup('sample.other', stranger, {}, true)
  await untilEnd('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')
  expect(newspaper.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
  // Without any request the loop below would pass and prove nothing.
  expect(fetch.mock.calls.length).toBeGreaterThan(1)
  for (const [address] of fetch.mock.calls) expect(address).toContain(`${inject('paper')}/`)
})
