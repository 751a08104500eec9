/*
 * Runs the download of news against a served sample paper and checks what readers then find, what
 * the caller is told and which events go out. openNews() gives a test an empty start,
 * RssContentHelper.download() fills or updates the database, and titles() reads it back. Answers
 * are steered by switches posted to the server, or by answerUpdates(), which stands in for
 * API.ajax. The open paper, the database and the event listeners are shared state, so each test
 * opens its own paper before it asks for news.
 */
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import { API } from '../../core/API'
import type { AppEvents } from '../../core/AppEvents'
import { DownloadUtils } from '../../core/DownloadUtils'
import { EventRegister } from '../../core/EventRegister'
import { getPaperSetupManager, getRssIndexManager } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { Database } from '../../store/Database'
import { FileUtils } from '../../utils/FileUtils'
import { takeLogs } from '../../utils/testLogs'
import * as queries from './contentQueries'
import { DbDownloadPriority } from './downloadResults'
import { newsUpdates } from './newsUpdates'
import { RssContentHelper } from './RssContentHelper'

const paper = inject('paper')
const { HIGH, MEDIUM, LOW } = DbDownloadPriority

/** Each test has a paper of its own, whose switches it can change. */
async function openNews(name: string, switches = '') {
  const pSetup = `sample.${name}`
  const change = (body: string) => fetch(`${paper}/switches/${pSetup}`, { method: 'POST', body })
  // The switches go first, so that the paper, its index and its database are already served under
  // them.
  await change(switches)
  await openPaper(paper, pSetup)
  // A reload takes the address of the database from the index, so the index has to be there before
  // any download.
  await getRssIndexManager().init()
  // With no database left, the first unforced download takes the path of a reload and not that of
  // an update.
  await RssContentHelper.deleteDatabase()
  await RssContentHelper.initDatabase()
  return change
}

const titles = async (category = 'News') =>
  (await RssContentHelper.getArticlesByCategory(category)).map(({ title }) => title)

test('the first download brings the news, and an update what has come since', async () => {
  const change = await openNews('news-updates')
  // Somebody asks before there is anything.
  expect(await titles()).toEqual([])
  // The question above must not leave an empty database behind: download() would take it for news
  // that are there, and ask for an update.
  expect(await RssContentHelper.databaseExists()).toBe(false)

  const progress: AppEvents['ON_RSS_DB_DOWNLOAD'][] = []
  const listener = EventRegister.on('ON_RSS_DB_DOWNLOAD', event => progress.push(event))
  onTestFinished(() => EventRegister.rm(listener))
  const calls: string[] = []
  const all = await RssContentHelper.download(
    'News',
    false,
    () => calls.push('readable'),
    () => calls.push('answered'),
  )
  expect(all).toEqual({ msg: 'New database downloaded', code: 1, priority: HIGH })
  expect(calls).toEqual(['answered', 'readable'])
  // Steps on the way are fractions, received / total, while the end is a fixed 100. That is why
  // the last event is checked apart from the others.
  expect(progress.at(-1)).toEqual({ progress: 100, downloading: false })
  expect(progress.slice(0, -1).every(event => event.progress > 0 && event.progress <= 1)).toBe(true)
  const before = await titles()
  const football = await titles('Football')
  expect([before.length > 5, football.length > 1]).toEqual([true, true])

  // The database is there now and the paper has an address for updates, so this goes through
  // update(), where a count of 0 gives LOW.
  expect(await RssContentHelper.download('News')).toEqual({
    msg: 'You are up-to-date',
    code: 0,
    priority: LOW,
  })
  await change('news-flash')
  expect(await RssContentHelper.download('News')).toEqual({
    msg: '1 new article is available',
    code: 1,
    priority: MEDIUM,
  })
  const after = await titles()
  expect(after).toHaveLength(before.length + 1)
  expect(after).toEqual(expect.arrayContaining(before))
  // The lists of the others stay as they were.
  expect(await titles('Football')).toEqual(football)

  await change('news-anew')
  // Here update() turns to reload(). The fresh database replaces the old one whole, so the flash
  // story that was added above is gone again.
  expect(await RssContentHelper.download()).toMatchObject({ msg: 'New database downloaded' })
  expect(await titles()).toEqual(before)
})

test('a small paper that sends no updates sends its whole database, whenever that is newer', async () => {
  const withoutUpdates = 'baseRssUpdateUrl='
  const change = await openNews('news-whole', withoutUpdates)
  await RssContentHelper.download()
  const before = await titles()
  // The reload noted when the database was made. The menu names no later time, so
  // menuOfNewerDatabase() gives nothing and no file is fetched.
  expect(await RssContentHelper.download()).toMatchObject({ msg: 'You are up-to-date' })
  const shown = vi.fn()
  const listener = EventRegister.on('RSS_MENU_HAS_COME', shown)
  onTestFinished(() => EventRegister.rm(listener))
  await change(`news-flash ${withoutUpdates}`)
  expect(await RssContentHelper.download('News')).toMatchObject({ msg: 'New database downloaded' })
  expect(await titles()).toHaveLength(before.length + 1)
  // takeMenu() tells of a new menu only when the drawer items differ, and here only the stories
  // have changed.
  expect(shown).not.toHaveBeenCalled()
})

test('the menu that names the lists of a new database comes with it', async () => {
  const withoutUpdates = 'baseRssUpdateUrl='
  const change = await openNews('news-menu', withoutUpdates)
  await RssContentHelper.download()
  const shown = vi.fn()
  const listener = EventRegister.on('RSS_MENU_HAS_COME', shown)
  onTestFinished(() => EventRegister.rm(listener))
  await change(`news-renamed ${withoutUpdates}`)
  await RssContentHelper.download()
  // Read after the download, because takeMenu() has filled the index anew and the home category
  // has another name by now.
  const { homeCategory } = getRssIndexManager().getIndex()
  expect(await titles(homeCategory)).not.toEqual([])
  expect(await titles()).toEqual([])
  expect(shown).toHaveBeenCalledOnce()
})

// The last value is isForced. Faults of the archive need a forced download, which skips the
// update; faults of the update need an unforced one, which asks for it.
test.each([
  ['damaged', 'newsArchive=nonsense', true],
  ['refusing', 'newsArchive=down', true],
  ['silent', 'newsUpdate=down', false],
  ['confused', 'newsUpdate=nonsense', false],
])('the news stay when the server is %s', async (name, fault, isForced) => {
  takeLogs(/The news can’t be updated/, /Attempt \d to unpack a database has failed/)
  const change = await openNews(`news-${name}`)
  await RssContentHelper.download()
  const before = await titles()
  await change(fault)
  const done = vi.fn()
  expect(await RssContentHelper.download('', isForced, done, done)).toEqual({
    error: 'Error during update, check your internet connection and try again',
    code: -1,
    priority: HIGH,
  })
  // One spy serves as both callbacks. These faults strike before update() or bring() has called
  // either, so the two calls come from the handler in download().
  expect(done).toHaveBeenCalledTimes(2)
  expect(await titles()).toEqual(before)
  // Without this the line above would also hold for two empty lists.
  expect(before).not.toEqual([])
})

test('the news stay when the device has no room for others, which come once it has', async () => {
  takeLogs(/The news can’t be updated: QuotaExceededError/)
  const change = await openNews('news-full')
  await RssContentHelper.download()
  const before = await titles()
  const full = new DOMException('No room', 'QuotaExceededError')
  // Fails the forced download at the point where the new file is to be put in place of the old
  // one.
  vi.spyOn(FileUtils, 'moveFile').mockRejectedValue(full)
  expect(await RssContentHelper.download('', true)).toMatchObject({ code: -1 })
  await change('news-flash')
  // Fails the other path: the update has been answered, but its rows can’t be written.
  vi.spyOn(Database.prototype, 'change').mockRejectedValue(full)
  expect(await RssContentHelper.download()).toMatchObject({ code: -1 })
  vi.restoreAllMocks()
  expect(await titles()).toEqual(before)
  // The failed update must not have moved the mark from which news are asked for, or this story
  // would not be offered a second time.
  expect(await RssContentHelper.download()).toMatchObject({ msg: '1 new article is available' })
  expect(await titles()).toHaveLength(before.length + 1)
})

/** What the server answers to the next updates, in place of the sample's; gives the questions. */
function answerUpdates(...replies: object[]): string[] {
  const asked: string[] = []
  // Once the replies are used up, an empty record answers, which readReply() takes as 0 new
  // articles. Whole databases don’t come this way, so a reload still gets the sample’s.
  vi.spyOn(API, 'ajax').mockImplementation(async url => {
    asked.push(url)
    return { data: replies.shift() ?? {}, status: 200, headers: {}, url }
  })
  onTestFinished(() => {
    vi.restoreAllMocks()
  })
  return asked
}
const newestIn = (url = '') => Number(new URL(url).searchParams.get('newestEntry'))
/**
 * There is no ar_updatedate, so timeOf() falls back on ar_insertdate, and the second argument
 * decides how far the mark moves.
 */
const story = (ar_feedId: number, ar_insertdate: number) => ({
  ar_id: ar_feedId,
  ar_feedId,
  ar_catId: 1,
  ar_title: `Story ${ar_feedId}`,
  ar_htmlbody: '',
  ar_insertdate,
})
const listing = (pl_feedId: number, pl_catListId: number) => ({ pl_id: pl_feedId, pl_feedId, pl_catListId })

test('a category that is updated alone takes no story away from the others', async () => {
  await openNews('news-live')
  await RssContentHelper.download()
  const before = await queries.newestEntry()
  // The first reply is for Town alone and has a later story than the second, which is for all
  // categories.
  const asked = answerUpdates(
    { newArticles: [story(9001, before + 900)], playlists: [listing(9001, 4)], resources: null },
    { newArticles: [story(9002, before + 300)], playlists: [listing(9002, 1)] },
    {},
  )
  await RssContentHelper.download('Town')
  expect(await titles('Town')).toEqual(['Story 9001'])
  await RssContentHelper.download()
  await RssContentHelper.download()
  // The update of Town leaves completeUntil at `before`. Had it moved to before + 900, the next
  // question would have passed over the story at before + 300. Only the update of all categories
  // moves the mark, to before + 300.
  expect(asked.map(newestIn).slice(1)).toEqual([before, before + 300])
  expect(await titles()).toEqual(['Story 9002'])
})

test('the lists of a new category bring the whole database, once for each that the server makes', async () => {
  await openNews('news-new-category')
  await RssContentHelper.download()
  const before = await titles()
  const reply = { newArticles: [story(9001, 5)], playlists: [listing(9001, 77)] }
  // No category has the id 77. The first reply brings a reload, which notes 77 with the time of
  // the database; the second finds it noted and is stored as an update. The third names a newer
  // database, so the note no longer holds and a reload follows; the fourth is stored again.
  answerUpdates(reply, reply, { ...reply, dbMTime: Date.now() }, reply)
  expect(await RssContentHelper.download()).toMatchObject({ msg: 'New database downloaded' })
  expect(await titles()).toEqual(before)
  expect(await RssContentHelper.download()).toMatchObject({ msg: '1 new article is available' })
  // That one may have the category.
  expect(await RssContentHelper.download()).toMatchObject({ msg: 'New database downloaded' })
  expect(await RssContentHelper.download()).toMatchObject({ msg: '1 new article is available' })
})

test('an advertisement that is dated ahead keeps no story back', async () => {
  await openNews('news-ahead')
  await RssContentHelper.download()
  const before = await queries.newestEntry()
  // The category is set after the spread, so that it replaces the 1 from story().
  const ad = { ...story(9001, before + 86_400), ar_catId: 7777 }
  const asked = answerUpdates(
    { newArticles: [ad, story(9002, before + 60)], playlists: [listing(9001, 1), listing(9002, 1)] },
    {},
  )
  await RssContentHelper.download()
  await RssContentHelper.download()
  // timeOf() counts the advertisement as 0, so the mark becomes before + 60 and not before + 86
  // 400.
  expect(asked.map(newestIn)).toEqual([before, before + 60])
})

test('an answer is read as it was meant', async () => {
  await openNews('news-old-form')
  await RssContentHelper.download()
  const before = await titles()
  // Lists can come as records with numbers for keys, and numbers and flags as text. The second
  // reply asks for a reload although it has no articles.
  answerUpdates(
    { newArticlesCount: '1', newArticles: { 1: story(9001, 5) }, playlists: { 0: listing(9001, 1) } },
    { reloadAll: '1', newArticles: [] },
  )
  expect(await RssContentHelper.download()).toMatchObject({ msg: '1 new article is available' })
  expect(await titles()).toEqual(['Story 9001'])
  expect(await RssContentHelper.download()).toMatchObject({ msg: 'New database downloaded' })
  expect(await titles()).toEqual(before)
})

test.each([
  ['playlist', 'DROP TABLE playlist', 'no such table: playlist'],
  ['category', 'DROP TABLE category', 'no such table: category'],
  ['lists', 'DELETE FROM playlist', 'no list of a category has an item'],
])('a new database without %s never takes the place of a good one', async (_what, damage, reason) => {
  await openNews('news-incomplete')
  await RssContentHelper.download()
  const before = await titles()
  // Kept before the spy is set: the mock calls it, and would otherwise call itself without end.
  const getDatabase = DownloadUtils.getDatabase
  vi.spyOn(DownloadUtils, 'getDatabase').mockImplementation(async (...args) => {
    const path = await getDatabase(...args)
    // The damage is done after unpacking and before prepareFile() looks at the file, so the
    // download itself succeeds and the check has to find it.
    await new Database(path).executeSqlNoTx(damage)
    return path
  })
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  onTestFinished(() => {
    vi.restoreAllMocks()
  })
  expect(await RssContentHelper.download('', true)).toMatchObject({ code: -1 })
  expect(await titles()).toEqual(before)
  // The caller gets a general message only, so the reason has to be read from the log.
  expect(warn.mock.calls.join()).toContain(reason)
})

test('a paper has its own news only, also when those of another one were asked for', async () => {
  await openNews('news-north', 'news-flash')
  await RssContentHelper.download()
  const north = await titles()
  // As after a start by a link: nobody has cleared anything.
  await openPaper(paper, 'sample.news-south')
  await getRssIndexManager().init()
  expect(await RssContentHelper.databaseExists()).toBe(false)
  expect(await titles()).toEqual([])
  await openPaper(paper, 'sample.news-north')
  expect(await titles()).toEqual(north)

  const events: string[] = []
  const listeners = [
    EventRegister.on('ON_RSS_DB_DOWNLOAD', ({ downloading }) => downloading || events.push('done')),
    EventRegister.on('HIDE_HINT', () => events.push('hidden')),
  ]
  onTestFinished(() => listeners.forEach(EventRegister.rm))
  const told = vi.fn()
  // Not awaited, so that the paper changes while it runs. Being forced, it has entered the running
  // download before the call returns, and followPaper() finds one to leave.
  const late = RssContentHelper.download('', true, told, told)
  await openPaper(paper, 'sample.news-south')
  newsUpdates.followPaper()
  expect(await late).toEqual({ code: 0, priority: LOW })
  // The hint is hidden once, and neither the end of the download nor a callback reaches a reader
  // who has left.
  expect([events, told.mock.calls]).toEqual([['hidden'], []])
  await RssContentHelper.download()
  // The north had the flash story on top of what the south has.
  expect(await titles()).toHaveLength(north.length - 1)
})

test('an update that is answered after the reader has gone to another paper fetches nothing more', async () => {
  await openNews('news-left')
  await RssContentHelper.download()
  const hints = vi.fn()
  const listener = EventRegister.on('SHOW_HINT', hints)
  const getDatabase = vi.spyOn(DownloadUtils, 'getDatabase')
  onTestFinished(() => {
    EventRegister.rm(listener)
    vi.restoreAllMocks()
  })
  // The reader leaves before the answer is there. The other paper has no database, so update()
  // turns to reload(), which fails in mustBeOpen() before a hint is shown or a file fetched.
  vi.spyOn(API, 'ajax').mockImplementation(async url => {
    await openPaper(paper, 'sample.news-south')
    newsUpdates.followPaper()
    return { data: {}, status: 200, headers: {}, url }
  })
  expect(await RssContentHelper.download()).toEqual({ code: 0, priority: LOW })
  expect([hints.mock.calls, getDatabase.mock.calls]).toEqual([[], []])
})

test('who looks into other papers finds his own news again, and those of the last ones', async () => {
  await openNews('news-kept')
  const open = async (name: string) => {
    await getPaperSetupManager().load(`sample.${name}`, paper, { hasFullName: true })
    await getRssIndexManager().init()
    await RssContentHelper.initDatabase()
  }
  // It leaves the paper open that it asks about, and the download in the loop below counts on
  // that.
  const hasNews = async (name: string) => {
    await open(name)
    return (await titles()).length > 0
  }
  await RssContentHelper.download()
  for (const name of ['news-second', 'news-third', 'news-fourth']) {
    expect(await hasNews(name)).toBe(false)
    await RssContentHelper.download()
    expect(await hasNews(name)).toBe(true)
  }
  // Four papers have had news, and three keep them: the one opened first and the last two. The
  // second has lost its own.
  expect(await hasNews('news-kept')).toBe(true)
  expect(await hasNews('news-third')).toBe(true)
  expect(await hasNews('news-fourth')).toBe(true)
  expect(await hasNews('news-second')).toBe(false)

  // The paper that is open now has no news itself, yet the call clears those of the others too.
  expect(await RssContentHelper.deleteDatabase()).toBe(true)
  expect(await hasNews('news-fourth')).toBe(false)
  expect(await hasNews('news-kept')).toBe(false)
})
