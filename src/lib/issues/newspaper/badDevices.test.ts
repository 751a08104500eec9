/** What readers find after their device has got into a bad state: it is full, or something on it is not what it should be. */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { issueDate } from '../../../../sample-paper/issueDates'
import { pause } from '../../../../tools/pause'
import { patience } from '../../../host/sqlite/sqliteWorkerClient'
import { getFolivoxConfig } from '../../core/Services'
import { Database } from '../../store/Database'
import { DownloadType } from '../../store/DownloadType'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { DBStatus } from '../../store/NewspaperIssue'
import { createPendingOperationPromise } from '../../user/pendingOperations'
import { FileUtils } from '../../utils/FileUtils'
import { takeLogs } from '../../utils/testLogs'
import { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import { makeWay } from '../purge/makeRoom'
import type { NewspaperManager } from './NewspaperManager'
import { alerts, emptyDevice, endManager, reports, reportsOf, startManager, switchPaper } from './testManager'

const today = issueDate(0)
/**
 * Ends with a slash, so names are appended directly, and the case that puts a file in place of
 * this folder cuts off the last character.
 */
const papers = FolivoxDatabasesManager.getNewspaperDirectory()
const issue = `${papers}smp/${today}`
const database = `${issue}/${today}_main_pages.db`

beforeEach(async () => {
  await emptyDevice()
  getFolivoxConfig().network = DownloadType.MID_AND_LOW
})

// The mocks go first, so that the manager ends with the real functions. The spies sit on shared
// objects and would otherwise reach into the next test.
afterEach(async () => {
  vi.restoreAllMocks()
  await endManager()
})

/** As the printed edition's screen does. */
async function openToday(pSetup: string): Promise<NewspaperManager> {
  // The folder and the table of the index are made before the download. Success is checked here,
  // so each test that calls this also proves that today's issue could be opened.
  const manager = await startManager(pSetup)
  await FolivoxDatabasesManager.makeNewspaperDirectory()
  await FolivoxDatabasesManager.createDatabasesTable()
  const { success, downloadedDB } = await manager.downloadNewspaper(today, 'Main')
  expect(success).toBe(true)
  manager.loadPages(downloadedDB)
  return manager
}

async function untilDownloaded(): Promise<void> {
  // Tries again until a report is there. An older report satisfies it at once, so whoever waits
  // for a second download has to empty the reports first.
  const isOver = () => expect(reportsOf('FOLIVOX_INITIAL_DOWNLOAD_FINISHED')).not.toEqual([])
  await vi.waitFor(isOver)
}

/**
 * Called without a size, it lifts the override and gives the browser's own quota back.
 */
async function setQuota(quotaSize?: number): Promise<void> {
  await cdp().send('Storage.overrideQuotaForOrigin', { origin: location.origin, quotaSize })
}

async function replace(path: string, kind: 'file' | 'folder'): Promise<void> {
  // Manager and database let go of their files before these are removed and replaced. Writing
  // `inner` below the path is what makes a folder of it.
  await endManager()
  await FolivoxDatabasesManager.database.close()
  await FileUtils.clearUnusedDownloadedFiles(path)
  await FileUtils.write(kind === 'file' ? path : `${path}/inner`, 'x')
}

test.each<[string, () => Promise<unknown>]>([
  [
    'a table that never ends in the issue',
    async () => {
      const file = new Database(database)
      // Frees the name, so that a view can take the place of the table.
      await file.executeSqlNoTx('ALTER TABLE articles RENAME TO texts')
      // The counter starts at 1 and only grows, so `i < 0` never holds: a query on the view gives
      // no row and never comes to an end.
      await file.executeSqlNoTx(`
        CREATE VIEW articles AS WITH n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n)
        SELECT texts.* FROM texts, n WHERE i < 0`)
    },
  ],
  ['a folder in the place of the issue', () => replace(database, 'folder')],
  [
    'a folder in the place of the index',
    () => replace(FolivoxDatabasesManager.getDatabaseFilePath(), 'folder'),
  ],
  ['a file in the place of the papers', () => replace(papers.slice(0, -1), 'file')],
  ['a file in the place of a page', () => replace(`${issue}/A07_0.pdf.0`, 'file')],
])('after %s the next start shows the issue again', async (_, plant) => {
  takeLogs(/The issue \d+ can not be read/)
  const { seconds } = patience
  // The limit is shared by the whole module, so it is put back even when the test fails.
  onTestFinished(() => {
    patience.seconds = seconds
  })
  await openToday('sample.traps')
  await plant()
  // Lowered only now, so that the first opening and the planting still have the usual limit.
  patience.seconds = 3

  const manager = await openToday('sample.traps')
  await untilDownloaded()
  const pages = manager.getCurrentNewspaper()?.getPages() ?? []
  // Comparing whole lists shows which page lacks pictures. An empty list would pass here, which is
  // why the number of pages is checked as well.
  expect(pages.map(page => page.getImages().length)).toEqual(pages.map(() => 3))
  expect(pages).toHaveLength(15)
})

test.each([
  ['a full device', 0],
  ['a device with room for some pages', 1_000_000],
])('on %s the stored issue opens, and what it lacks comes as soon as there is room', async (_, room) => {
  await switchPaper('sample.full', '')
  const first = await startManager('sample.full')
  // The pages are not loaded here, so the issue is stored while the device still has room, but its
  // files remain to be fetched under the quota.
  await first.downloadNewspaper(today, 'Main')
  await endManager()
  onTestFinished(() => setQuota())
  const { usage = 0 } = await navigator.storage.estimate()
  // With 5,000,000 bytes in use, a room of 1,000,000 gives a quota of 6,000,000. No room gives a
  // quota of a single byte, far below what is already stored.
  await setQuota(room ? usage + room : 1)

  const manager = await openToday('sample.full')
  const newspaper = manager.getCurrentNewspaper()
  expect(newspaper?.getPages()[0]?.getImages()).toHaveLength(3)
  await untilDownloaded()
  await vi.waitFor(() => expect(alerts()).toHaveLength(1))
  const [alert] = alerts()
  expect(alert?.message).toBe('There is no space left on this device. Delete something, and try again.')

  // Room has to be there before Retry is pressed, and the old reports have to be gone, or the wait
  // below would end at once.
  await setQuota()
  reports.splice(0)
  alert?.buttons.find(({ text }) => text === 'Retry')?.onPress?.()
  await untilDownloaded()
  expect(newspaper?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
  // Another manager reads the issue from the device, which shows that the status and the pictures
  // were stored and not just held in memory.
  const next = await startManager('sample.full')
  const stored = await next.getNewspaper(today, 'Main')
  expect(stored?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
  expect(stored?.getPages().filter(page => page.getImages().length < 3)).toEqual([])
})

test('without a single free byte today’s issue comes whole all the same, in the place of the oldest ones', async () => {
  takeLogs(/the device is full/)
  const before = await startManager('sample.packed')
  // From the oldest to the newest, each one finished before the next begins.
  for (const age of [3, 2, 1]) {
    await before.downloadNewspaper(issueDate(age), 'Main')
    before.loadPages(true)
    await createPendingOperationPromise()
  }
  await endManager()
  onTestFinished(() => setQuota())
  // The quota equals the usage, so not one byte is free.
  await setQuota((await navigator.storage.estimate()).usage)

  const manager = await startManager('sample.packed')
  // The first try has to fail, or the test would not show that it is `makeWay` that lets the
  // second one succeed.
  expect(await manager.downloadNewspaper(today, 'Main')).toMatchObject({ success: false })
  expect(await makeWay(manager, today)).toBe(true)
  expect(await manager.downloadNewspaper(today, 'Main')).toMatchObject({ success: true })
  manager.loadPages(true)
  await vi.waitFor(() =>
    expect(manager.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED),
  )
  const stored = await FolivoxDatabasesManager.getAllIssues()
  // Of the three older issues those of three and two days ago have gone; yesterday's stays.
  expect(stored.map(issue => issue.getIssue())).toEqual([today, issueDate(1)])
})

test('an issue that has found room opens, though its first pictures can’t be listed any more', async () => {
  takeLogs(/full/)
  const full = new DOMException('The device is full', 'QuotaExceededError')
  // Only the first call fails; later ones reach the real method. The spy is on the prototype
  // because the test does not hold the instance that the manager uses.
  vi.spyOn(FolivoxEditionsManager.prototype, 'saveImages').mockRejectedValueOnce(full)
  const manager = await openToday('sample.tight')
  await untilDownloaded()
  expect(manager.getCurrentNewspaper()?.getStatus()).toBe(DBStatus.LOW_MID_PDF_DOWNLOADED)
})

test('however often the reader comes back on a full device, missing pages cost him one issue and one message until he tries again', async () => {
  takeLogs(/A file of the issue can not be had: DownloadError/)
  const manager = await startManager('sample.filled')
  for (const age of [3, 2, 1, 0]) await manager.downloadNewspaper(issueDate(age), 'Main')
  // From here on each file fails as on a full device, though the four issues themselves are
  // already stored.
  vi.spyOn(FileUtils, 'fetch').mockRejectedValue(new DOMException('', 'QuotaExceededError'))
  for (let returns = 0; returns < 3; returns++) {
    await manager.downloadNewspaper(today, 'Main')
    manager.loadPages(true)
    await vi.waitFor(() => expect(alerts()).toHaveLength(1))
    await createPendingOperationPromise()
  }
  // The wait above ends with the first message, so a second one that comes late needs time to show
  // up.
  await pause(100)
  expect(alerts()).toHaveLength(1)
  // Four were stored and three returns have cost one. Retry allows one more issue to go and one
  // more message, which leaves two of each.
  expect(await FolivoxDatabasesManager.getAllIssues()).toHaveLength(3)

  const [alert] = alerts()
  alert?.buttons.find(({ text }) => text === 'Retry')?.onPress?.()
  await vi.waitFor(() => expect(alerts()).toHaveLength(2))
  expect(await FolivoxDatabasesManager.getAllIssues()).toHaveLength(2)
})
