import { expect, inject, onTestFinished, test, vi } from 'vitest'
import type { AppEvents } from '../../core/AppEvents'
import { EventRegister } from '../../core/EventRegister'
import { getRssIndexManager } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { Database } from '../../store/Database'
import { FileUtils } from '../../utils/FileUtils'
import { DbDownloadPriority } from './downloadResults'
import { RssContentHelper } from './RssContentHelper'

const paper = inject('paper')
const { HIGH, MEDIUM, LOW } = DbDownloadPriority

/** Each test has a paper of its own, whose switches it can change. */
async function openNews(name: string, switches = '') {
  const pSetup = `sample.${name}`
  const change = (body: string) => fetch(`${paper}/switches/${pSetup}`, { method: 'POST', body })
  await change(switches)
  await openPaper(paper, pSetup)
  await getRssIndexManager().init()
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
  expect(progress.at(-1)).toEqual({ progress: 100, downloading: false })
  expect(progress.slice(0, -1).every(event => event.progress > 0 && event.progress <= 1)).toBe(true)
  const before = await titles()
  expect(before.length).toBeGreaterThan(5)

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
  expect(await titles('Football')).not.toEqual([])

  await change('news-anew')
  expect(await RssContentHelper.download()).toMatchObject({ msg: 'New database downloaded' })
  expect(await titles()).toEqual(before)
})

test.each([
  ['damaged', 'newsArchive=nonsense', true],
  ['refusing', 'newsArchive=down', true],
  ['silent', 'newsUpdate=down', false],
  ['confused', 'newsUpdate=nonsense', false],
])('the news stay when the server is %s', async (name, fault, isForced) => {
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
  expect(done).toHaveBeenCalledTimes(2)
  expect(await titles()).toEqual(before)
  expect(before).not.toEqual([])
})

test('the news stay when the device has no room for others, which come once it has', async () => {
  const change = await openNews('news-full')
  await RssContentHelper.download()
  const before = await titles()
  const full = new DOMException('No room', 'QuotaExceededError')
  vi.spyOn(FileUtils, 'moveFile').mockRejectedValue(full)
  expect(await RssContentHelper.download('', true)).toMatchObject({ code: -1 })
  await change('news-flash')
  vi.spyOn(Database.prototype, 'change').mockRejectedValue(full)
  expect(await RssContentHelper.download()).toMatchObject({ code: -1 })
  vi.restoreAllMocks()
  expect(await titles()).toEqual(before)
  expect(await RssContentHelper.download()).toMatchObject({ msg: '1 new article is available' })
  expect(await titles()).toHaveLength(before.length + 1)
})
