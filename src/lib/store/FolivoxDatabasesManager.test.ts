/*
 * Tests the index of stored issues: how rows are added, replaced, found and deleted, and how its
 * table is made, completed or made again after a failure. Each test starts from a fresh index for
 * the setup sample. The manager keeps its database and the promise of a ready table in module
 * state, which resetDatabase() renews. Calls that read or change issues wait for that promise,
 * while openTransaction() goes straight to the file, which lets a test lay in a table by hand.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getFolivoxConfig } from '../core/Services'
import { FileUtils } from '../utils/FileUtils'
import { takeLogs } from '../utils/testLogs'
import { DownloadType } from './DownloadType'
import { FolivoxDatabasesManager as issues } from './FolivoxDatabasesManager'
import { DBStatus, type NewspaperIssue } from './NewspaperIssue'
import { setSettings } from './testSettings'

const papers = issues.getNewspaperDirectory()

beforeEach(async () => {
  setSettings({ pSetup: 'sample' })
  await issues.resetDatabase()
})

const insert = (issue: string, edition = 'Main', secret?: string, pSetup?: string) =>
  issues.insertIssue(`${papers}smp/${issue}/${edition}.db`, 'smp', issue, edition, secret, pSetup)

const namesOf = (list: NewspaperIssue[]) => list.map(issue => `${issue.getIssue()} ${issue.getEdition()}`)

test('an issue is found as it was stored, and begins anew when it is stored again', async () => {
  await insert('20240305', 'Main', 'key|iv')
  await issues.updateStatus('smp', '20240305', 'Main', DBStatus.HIGH_RES_DOWNLOADED)
  await issues.updateNetwork('smp', '20240305', 'Main', DownloadType.FULL)
  // There is no row for Sports: the update changes nothing, adds none and leaves Main alone.
  await issues.updateStatus('smp', '20240305', 'Sports', DBStatus.LOW_MID_PDF_DOWNLOADED)
  const stored = await issues.getIssue('smp', '20240305', 'Main')
  expect(stored).toMatchObject({
    dbFilename: `${papers}smp/20240305/Main.db`,
    dbPSetup: 'sample',
    dbStatus: DBStatus.HIGH_RES_DOWNLOADED,
    dbNetwork: DownloadType.FULL,
    dbSecret: 'key|iv',
  })
  expect(Math.abs(stored.getDownloadTime() - Date.now() / 1000)).toBeLessThan(60)

  // The unique key is paper, issue and edition without the setup, so this row replaces the first
  // one, and its status and secret start over. getIssue() also asks for the setup, which is why
  // sample no longer finds it.
  await insert('20240305', 'Main', undefined, 'other')
  const [again, ...others] = await issues.getAllIssues()
  expect(others).toEqual([])
  expect(again).toMatchObject({ dbPSetup: 'other', dbStatus: DBStatus.DB_DOWNLOADED, dbSecret: '' })
  await expect(issues.getIssue('smp', '20240305', 'Main')).rejects.toThrow('Issue not found')
})

test('issues are listed by date, edition and paper', async () => {
  await insert('20240304')
  await insert('20240305')
  await insert('20240305', 'Sports')
  await insert('20240303')
  // Rows hold the path below the base directory, as insertIssue() cuts it, so the whole path would
  // match nothing here.
  await issues.deleteIssueByFilename('folivoxvol/smp/20240303/Main.db')
  // Only the dates are compared, because the query sorts by issue alone and leaves the order of
  // two editions of one day open.
  expect(namesOf(await issues.getAllIssues()).map(name => name.slice(0, 8))).toEqual([
    '20240305',
    '20240305',
    '20240304',
  ])
  expect(namesOf(await issues.getIssuesByDates(['20240304', '20240301']))).toEqual(['20240304 Main'])
  expect(await issues.getIssuesByDates()).toEqual([])
  expect(await issues.getIssuesByPaper('smp')).toHaveLength(3)
  await issues.deleteIssue('smp', '20240304', 'Main')
  expect(await issues.getIssuesByPaper('smp')).toHaveLength(2)
})

test('a check that fails gives no issue to another paper', async () => {
  takeLogs(/The index of issues has no column/)
  await insert('20240305', 'Main', undefined, 'other')
  // Every column now seems to be missing. Adding one that exists fails, and the UPDATE in the same
  // transaction, which would give the row to sample, is not run.
  vi.spyOn(issues, 'checkIfColumnExists').mockResolvedValue(false)
  await issues.createDatabasesTable()
  vi.restoreAllMocks()
  expect((await issues.getAllIssues()).map(issue => issue.getPSetup())).toEqual(['other'])
})

test('an index that an earlier version of the app has left is completed', async () => {
  await issues.deleteDatabase()
  await issues.openTransaction(
    'CREATE TABLE databases (db_filename, db_paper, db_issue, db_edition, db_downtime)',
  )
  await issues.openTransaction("INSERT INTO databases VALUES ('a.db', 'smp', '20240305', 'Main', 5)")
  getFolivoxConfig().network = DownloadType.FULL
  await issues.createDatabasesTable()
  // The column is there by now, so the second run must not write the new setting over the FULL
  // that the row was given.
  getFolivoxConfig().network = DownloadType.LOW_ONLY
  await issues.createDatabasesTable()
  expect(await issues.getIssue('smp', '20240305', 'Main')).toMatchObject({
    ...{ dbStatus: 0, dbNetwork: DownloadType.FULL, dbPSetup: 'sample', dbSecret: '', dbDowntime: 5 },
  })
})

test('a reset is not taken for failed because somebody asks for issues meanwhile', async () => {
  await insert('20240305')
  const { database } = issues
  vi.spyOn(issues, 'deleteDatabase').mockImplementation(async () => {
    // The result is taken before getAllIssues() opens the file and so makes it again.
    // resetDatabase() has to trust this answer, not look whether a file is there.
    const isGone = await database.delete()
    await issues.getAllIssues()
    return isGone
  })
  await issues.resetDatabase()
  vi.restoreAllMocks()
  await insert('20240306')
  expect(await issues.getAllIssues()).toHaveLength(1)
})

test('names from links lead into the folder of the papers only', async () => {
  expect(issues.getNewspaperIssueDirectory('smp', '20240305')).toBe(`${papers}smp/20240305/`)
  // The slashes become underscores, so the name stays a single folder below the paper's.
  expect(issues.getNewspaperIssueDirectory('smp', '../../other')).toBe(`${papers}smp/.._.._other/`)
  for (const name of ['', '.', '..']) {
    expect(() => issues.getNewspaperIssueDirectory('smp', name)).toThrow()
    expect(() => issues.getNewspaperIssueDirectory(name, '20240305')).toThrow()
  }

  await FileUtils.write(`${papers}smp/20240305/page/low.jpg`, '')
  await issues.deleteNewspaperDirectory()
  // The second call finds no folder and must not fail.
  await issues.deleteNewspaperDirectory()
  await issues.makeNewspaperDirectory()
  expect(await FileUtils.getFiles(papers)).toEqual([])
})

test('an index that can’t be made is made when it is next asked for, and a full one stays', async () => {
  takeLogs(/The index of issues can’t be opened: Error: busy/)
  await issues.resetDatabase()
  await issues.insertIssue('a.db', 'smp', '20240305', 'Main')
  // As at a start of the app, while the file is still in somebody else's hands.
  await issues.database.close()
  // The first change() is the look for the table. Its failure is logged, not thrown, and clears
  // the promise, so getAllIssues() tries again, finds the table and keeps the issue.
  const change = vi.spyOn(issues.database, 'change').mockRejectedValueOnce(new Error('busy'))
  await issues.createDatabasesTable()
  change.mockRestore()
  expect(namesOf(await issues.getAllIssues())).toEqual(['20240305 Main'])

  // Deleting clears the promise too, so insertIssue() makes the table before it writes.
  await issues.deleteDatabase()
  await issues.insertIssue('b.db', 'smp', '20240306', 'Main')
  expect(namesOf(await issues.getAllIssues())).toEqual(['20240306 Main'])
})
