/*
 * Checks which stored issues give way to others, and that their rows in the database and their
 * files on the disk go together. A test lays out editions with store, which writes files, rows and
 * times of arrival, then runs a purge, makeWay or clearLeftovers, and compares what storedIssues
 * and storedFiles still find. The tests share one database, one directory and one configuration,
 * which are set back before each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { getActivePSetup, getFolivoxConfig } from '../../core/Services'
import { Database } from '../../store/Database'
import { FolivoxDatabasesManager as issues } from '../../store/FolivoxDatabasesManager'
import { setSettings } from '../../store/testSettings'
import { VelmoraFileUtils as files } from '../../store/VelmoraFileUtils'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { LoadedIssues } from '../newspaper/LoadedIssues'
import { clearLeftovers } from './leftovers'
import { makeWay, noteRoom } from './makeRoom'
import { PurgeTask } from './PurgeTask'

const HOUR = 3_600_000
const papers = files.getNewspaperBaseDirectory()
const [today, yesterday] = [issueDate(0), issueDate(1)]
const paper = { xpaper: 'smp', pSetup: 'sample' }

// The limit is set here each time because some tests change it, and restoring the mocks wouldn't
// bring it back. Rows and files are cleared separately, since resetting the database leaves the
// files where they are.
beforeEach(async () => {
  setSettings({ pSetup: 'sample' })
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(true)
  getFolivoxConfig().limit = 1
  await issues.resetDatabase()
  await issues.deleteNewspaperDirectory()
})

afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Editions in the order in which they came: "20240305 Main A1 A2" has two pages. They are of the paper "smp", unless
 * another one is named before the date.
 */
async function store(...editions: string[]): Promise<void> {
  for (const [time, description] of editions.entries()) {
    const [name = '', edition = '', ...pages] = description.split(' ')
    // Reversed, so that the date comes first whether or not a paper is named: "other/20200101"
    // gives the issue 20200101 of "other", and "20200101" alone falls back to "smp".
    const [issue = '', paper = 'smp'] = name.split('/').reverse()
    const folder = `${papers}${paper}/${issue}`
    const path = `${folder}/${edition}.db`
    await files.write(`${folder}/secret.pdf`, 'x')
    // Without pages there would be no SELECT to make the table from, so the database is just an
    // empty file.
    if (pages.length > 0) await writeDatabase(path, pages)
    else await files.write(path, '')
    for (const page of pages) await files.write(`${folder}/${page}/low.jpg`, 'x')
    await issues.insertIssue(path, paper, issue, edition)
    // The place in the list becomes the time of arrival: 0 for the first, which is therefore the
    // oldest. Each call counts from 0 again, so a test that stores twice has to set the times
    // itself if their order matters.
    const row = [time, paper, issue, edition]
    await issues.openTransaction(
      'UPDATE databases SET db_downtime = ? WHERE db_paper = ? AND db_issue = ? AND db_edition = ?',
      row,
    )
  }
}

async function writeDatabase(path: string, pages: string[]): Promise<void> {
  const database = new Database(path)
  // Pages A1 and A2 become "SELECT 'A1' AS filename UNION SELECT 'A2' AS filename", a table with
  // one column and a row for each different name.
  const rows = pages.map(page => `SELECT '${page}' AS filename`)
  await database.transaction(`CREATE TABLE pages AS ${rows.join(' UNION ')}`)
  await database.close()
}

/**
 * The paper isn't part of the text, so the same date and edition of two papers appear as two equal
 * entries.
 */
async function storedIssues(): Promise<string[]> {
  return (await issues.getAllIssues()).map(issue => `${issue.getIssue()} ${issue.getEdition()}`).sort()
}

/** All files, by their paths below the papers' directory. */
async function storedFiles(directory = papers): Promise<string[]> {
  // A directory that doesn't exist counts as empty, so a test can ask after everything has been
  // deleted.
  const entries = await files.readDir(directory).catch(() => [])
  const paths = entries.map(({ path, isDirectory }) =>
    isDirectory ? storedFiles(path) : [path.replace(papers, '')],
  )
  return (await Promise.all(paths)).flat().sort()
}

// The limit leaves room for three editions.
test.each([
  [
    'the last ones that came',
    '',
    undefined,
    '20200103 20200101 20200105 20200102',
    '20200101 20200102 20200105',
  ],
  [
    'the open one, however old',
    '20200103',
    undefined,
    '20200103 20200101 20200105 20200102',
    '20200102 20200103 20200105',
  ],
  ['one fewer on a full device', '', '20200106', '20200103 20200101 20200105', '20200101 20200105'],
  ['the newest, if an older one needs room', '', '20200102', '20200103', '20200103'],
  ['today’s, also if a later one needs room', '', '29991231', today, today],
  [
    'those of today and yesterday first',
    '',
    undefined,
    `${yesterday} ${today} 20200101 20200102`,
    `20200102 ${yesterday} ${today}`,
  ],
  [
    'all that are within the limit',
    '',
    undefined,
    '20200101 20200102 20200103',
    '20200101 20200102 20200103',
  ],
])('there stay %s', async (_, open, wanted, came, left) => {
  // The order in this list is the order of arrival, not of dates. In the first case 20200103 came
  // first and goes, though 20200101 is older by date; when 20200103 is open, 20200101 goes in its
  // place. Today's and yesterday's issues stay even if they came first, so there 20200101 has to
  // go.
  const stored = came.split(' ')
  await store(...stored.map(issue => `${issue} Main A1`))
  const task = new PurgeTask((await issues.getIssuesByDates([open]))[0])
  await task.purge(wanted)
  const names = left.split(' ')
  expect(await storedIssues()).toEqual(names.map(issue => `${issue} Main`))
  expect(await storedFiles()).toEqual(
    names.flatMap(issue => ['A1/low.jpg', 'Main.db', 'secret.pdf'].map(file => `smp/${issue}/${file}`)),
  )
  // storedFiles sees only files, so an empty folder left behind by a purged issue would show up
  // only here.
  expect(await files.getFiles(`${papers}smp`)).toHaveLength(names.length)
  // Whoever holds loaded issues drops those that the task reports. Together with those that stay
  // they must give the stored ones exactly, with none missing and none named twice.
  const deleted = task.getDeletedNewspapers().map(issue => issue.getIssue())
  expect([...deleted, ...names].sort()).toEqual(stored.toSorted())
})

test('on a full device the oldest issue goes, however many there may be, and the open one never', async () => {
  getFolivoxConfig().limit = 4
  await store('20200103 Main', '20200102 Main')
  const [open] = await issues.getIssuesByDates(['20200103'])
  // Two editions are below the limit, yet naming a wanted issue takes one away. 20200103 came
  // first but is open, so 20200102 goes; the second purge finds only the open one and leaves it.
  await new PurgeTask(open).purge('20200104')
  expect(await storedIssues()).toEqual(['20200103 Main'])
  await new PurgeTask(open).purge('20200104')
  expect(await storedIssues()).toEqual(['20200103 Main'])
})

test('on a full device one issue makes way, and the next only for a newer one, or after one has come whole', async () => {
  getFolivoxConfig().limit = 4
  await store('20200103 Main', '20200102 Main', '20200101 Main', '20200104 Main')
  const manager = new LoadedIssues(getActivePSetup() as PaperSetupConfig)
  // The issues go in the order in which they came: 20200103 for yesterday's, 20200102 for today's,
  // which is newer, and 20200101 only after noteRoom. Asking again for the same issue in between
  // gets false and deletes nothing.
  expect(await makeWay(manager, yesterday)).toBe(true)
  expect(await makeWay(manager, yesterday)).toBe(false)
  expect(await storedIssues()).toEqual(['20200101 Main', '20200102 Main', '20200104 Main'])
  expect(await makeWay(manager, today)).toBe(true)
  expect(await makeWay(manager, today)).toBe(false)
  await noteRoom()
  expect(await makeWay(manager, today)).toBe(true)
  expect(await storedIssues()).toEqual(['20200104 Main'])
})

test('issues of a paper that was only visited go first, and push out none of the reader’s own', async () => {
  const isVisited = 'UPDATE databases SET db_machine = ? WHERE db_paper = ?'
  const visits = ['v/20990101 Main', 'v/20990102 Main', 'v/20990103 Main']
  await store('20200101 Main', '20200102 Main', ...visits)
  // The machine in the row marks an issue as one from a visit. The visited ones came last and have
  // the latest dates, so by arrival alone the reader's own would have gone first.
  await issues.openTransaction(isVisited, ['https://stranger.example', 'v'])
  const [open] = await issues.getIssuesByDates(['20990102'])
  // The limit leaves room for three.
  await new PurgeTask(open).purge()
  expect(await storedIssues()).toEqual(['20200101 Main', '20200102 Main', '20990102 Main'])

  // Ends the round of any way made before, so that the calls below start afresh.
  await noteRoom()
  const own = new LoadedIssues(getActivePSetup() as PaperSetupConfig)
  const originalMachine = 'https://stranger.example'
  const visitor = new LoadedIssues({ ...getActivePSetup(), originalMachine } as PaperSetupConfig)
  // Only the open visited issue and the reader's own are left, and a visitor may take neither. The
  // reader's own paper then takes the visited one first, no longer named as open; that doesn't use
  // up its turn, so the second call for the same day still removes 20200101.
  expect(await makeWay(visitor, '20990104', open)).toBe(false)
  expect(await makeWay(own, today)).toBe(true)
  expect(await storedIssues()).toEqual(['20200101 Main', '20200102 Main'])
  expect(await makeWay(own, today)).toBe(true)
  expect(await storedIssues()).toEqual(['20200102 Main'])
})

test('an issue stays while its special section is open', async () => {
  await store('20200101 Main', '20200102 Main', '20200103 Main', '20200104 Main')
  setSettings({ pSetup: 'sample-xp-north' })
  await store('north/20200101 Main')
  const [section] = await issues.getIssuesByPaper('north')
  // Five editions are stored and three may stay. The section is open and belongs to the date
  // 20200101, so the main paper's issue of that date is kept too, although it came first; 20200102
  // and 20200103 go instead.
  await new PurgeTask(section).purge()
  expect(await storedIssues()).toEqual(['20200101 Main', '20200101 Main', '20200104 Main'])
})

test('nothing goes without a network, which could not bring it back', async () => {
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  const dates = ['20200101', '20200102', '20200103', '20200104']
  await store(...dates.map(date => `${date} Main`))
  await new PurgeTask().purge()
  expect(await storedIssues()).toEqual(dates.map(date => `${date} Main`))
})

test('issues that came while the clock was ahead do not outlive those that come after', async () => {
  const dates = ['20200101', '20200102', '20200103', '20200104']
  const setTime = (date: string, time: number) =>
    issues.openTransaction('UPDATE databases SET db_downtime = ? WHERE db_issue = ?', [time, date])
  const now = Math.floor(Date.now() / 1000)
  await store(...dates.slice(0, 3).map(date => `${date} Main`))
  // A year ahead of the clock. If these times were left as they are, 20200104, which comes at now
  // + 60, would look like the oldest of the four and be the one to go.
  for (const date of dates.slice(0, 3)) await setTime(date, now + 365 * 24 * 3600)
  // Three editions are within the limit, so this purge deletes none of them.
  await new PurgeTask().purge()
  await store('20200104 Main')
  await setTime('20200104', now + 60)
  // The clock moves past the arrival of 20200104, whose time then no longer lies in the future.
  // The column counts seconds and Date.now milliseconds.
  vi.spyOn(Date, 'now').mockReturnValue((now + 120) * 1000)
  await new PurgeTask().purge()
  expect(await storedIssues()).toEqual(dates.slice(1).map(date => `${date} Main`))
})

test('what a purge that was broken off has left is cleared at the next start', async () => {
  await store('20200101 Main A1 A2', '20200102 Main A1 A2', '20200102 North A1 N1', '20200103 Main A1')
  // The rows go first, then the files.
  for (const name of ['20200101/Main', '20200102/North'])
    await issues.deleteIssueByFilename(`folivoxvol/smp/${name}.db`)
  // Three different remains: 20200101 has files but no row, 20200103 has a row but no database,
  // and 20200102.new is a folder that no row knows.
  await files.unlink(`${papers}smp/20200101/A1`)
  await files.unlink(`${papers}smp/20200103/Main.db`)
  await files.write(`${papers}smp/20200102.new/new.db`, 'x')
  await clearLeftovers()
  // North has lost its row, so its page N1 goes, but A1 stays because Main has it as well.
  expect(await storedFiles()).toEqual(
    ['A1/low.jpg', 'A2/low.jpg', 'Main.db', 'secret.pdf'].map(file => `smp/20200102/${file}`),
  )
  expect(await storedIssues()).toEqual(['20200102 Main'])
})

test('a purge that was broken off leaves no issue without its pages, though its row has come back', async () => {
  await store('20200101 Main A1 A2', '20200102 Main A1')
  // For this one call nothing is deleted and false comes back, as if the database file could not
  // be removed. With the row put back below, the issue would look complete although its pages are
  // gone.
  vi.spyOn(Database.prototype, 'delete').mockResolvedValueOnce(false)
  await new PurgeTask().purgeIssue(paper, '20200101')
  // As a journal does that was still on the disk.
  await issues.insertIssue(`${papers}smp/20200101/Main.db`, 'smp', '20200101', 'Main')
  await clearLeftovers()
  expect(await storedIssues()).toEqual(['20200102 Main'])
  expect((await storedFiles()).filter(path => path.includes('20200101'))).toEqual([])
})

test('an issue that a full device has purged is no longer listed', async () => {
  await store('20200101 Main A1', '20200102 Main A1')
  const full = vi.spyOn(issues, 'deleteIssueByFilename').mockRejectedValueOnce(new Error('disk is full'))
  await new PurgeTask().purgeIssue(paper, '20200101')
  // The first call fails, the second reaches the real method and removes the row.
  expect(full).toHaveBeenCalledTimes(2)
  expect(await storedIssues()).toEqual(['20200102 Main'])
})

test('six editions stay when the limit is no number', async () => {
  getFolivoxConfig().limit = Number.NaN
  const dates = ['01', '02', '03', '04', '05', '06', '07'].map(day => `202001${day}`)
  await store(...dates.map(date => `${date} Main`))
  await new PurgeTask().purge()
  expect(await storedIssues()).toHaveLength(6)
})

test('pages that two editions share stay with the one that stays', async () => {
  await store('20200101 North A1 N1', '20200101 Main A1 A2', '20200102 Main', '20200103 Main')
  // Editions are counted, not issues: the two of 20200101 and the two later ones make four, one
  // too many. North came first and goes with N1, while A1 stays for Main. The secret.pdf of the
  // issue goes too.
  await new PurgeTask().purge()
  const left = (await storedFiles()).filter(path => path.startsWith('smp/20200101'))
  expect(left).toEqual(['smp/20200101/A1/low.jpg', 'smp/20200101/A2/low.jpg', 'smp/20200101/Main.db'])
})

test("names of pages that are none delete nothing but what is the issue's", async () => {
  await store('20200101 Main A1', '20200102 Main A1')
  const database = `${papers}smp/20200101/Main.db`
  await files.unlink(database)
  // Page names become paths below the issue's folder. Taken literally, an empty name or "." would
  // be that folder, ".." the whole paper, and "../20200102" the neighbouring issue. So only A1 may
  // count, and other.txt, which belongs to no page, shows that the folder wasn't deleted as a
  // whole.
  await writeDatabase(database, ['A1', '', '.', '..', '../20200102', '../../smp'])
  await files.write(`${papers}smp/20200101/other.txt`, 'x')
  await new PurgeTask().purgeIssue(paper, '20200101')
  expect(await storedFiles()).toEqual([
    'smp/20200101/other.txt',
    ...['A1/low.jpg', 'Main.db', 'secret.pdf'].map(file => `smp/20200102/${file}`),
  ])
})

test.each([
  ['the edition that is of no use', 'North', ['20200101 Main', '20200101 Main', '20200102 Main']],
  ['all editions of a refused issue', undefined, ['20200101 Main', '20200102 Main']],
])('%s can go, and nothing of other papers', async (_, edition, left) => {
  await store('20200101 Main', 'other/20200101 Main', '20200101 North', '20200102 Main')
  await new PurgeTask().purgeIssue(paper, '20200101', edition)
  expect(await storedIssues()).toEqual(left)
  // The list above names no papers, so this makes sure that the 20200101 that stayed is the other
  // paper's.
  expect(await issues.getIssuesByPaper('other')).toHaveLength(1)
})

test('a setup that is refused an issue leaves the one that another setup of the same paper has fetched', async () => {
  await store('20200101 Main A1')
  // Both setups have the same xpaper and so the same folder; only pSetup tells them apart.
  await new PurgeTask().purgeIssue({ ...paper, pSetup: 'sample.second' }, '20200101')
  expect(await storedIssues()).toEqual(['20200101 Main'])
  expect(await storedFiles()).toContain('smp/20200101/Main.db')
})

test('pages that were shared as documents stay for two days', async () => {
  const path = `${files.getDownloadedPdfDirectory()}/main/page.pdf`
  await files.write(path, '%PDF')
  const now = Date.now()
  // 47 hours come first, because the purge at 49 deletes the file. The time now is read before the
  // clock is replaced, so both steps count from the same moment.
  for (const [hours, stays] of [
    [47, true],
    [49, false],
  ] as const) {
    vi.spyOn(Date, 'now').mockReturnValue(now + hours * HOUR)
    await new PurgeTask().purge()
    expect(await files.exists(path)).toBe(stays)
  }
})

test('what belongs to no issue within the limit is found, unless no issue is known', async () => {
  await store('20200101 Main A1', '20200102 Main A10', '20200103 Main A1', '20200104 Main A1')
  await files.write(`${papers}smp/20200102/A1/low.jpg`, 'x')
  await files.write(`${papers}smp/20200102/A2/low.jpg`, 'x')
  await files.write(`${papers}smp/20200102/A10/more/low.jpg`, 'x')
  await files.write(`${papers}other/20200102/A1/low.jpg`, 'x')
  await files.write(`${papers}smp/20200102/Old.db`, '')
  // 20200101 is beyond the three that may stay and goes whole. Of 20200102 the page A2, the folder
  // inside A10 and Old.db, which has no row, go, as does the folder of the paper "other". A1
  // stays, though that issue's own database names only A10.
  await new PurgeTask().purgeZombie()
  const left = (await storedFiles()).filter(path => !path.startsWith('smp/20200103'))
  expect(left.filter(path => !path.startsWith('smp/20200104'))).toEqual(
    ['A1/low.jpg', 'A10/low.jpg', 'Main.db', 'secret.pdf'].map(file => `smp/20200102/${file}`),
  )

  // Without rows every file would seem to belong to no issue, and the purge would empty the
  // device; so it has to leave them all.
  await issues.resetDatabase()
  const all = await storedFiles()
  await new PurgeTask().purgeZombie()
  expect(await storedFiles()).toEqual(all)
})
