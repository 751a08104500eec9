/*
 * Runs the downloads of `FolivoxAJAX` against the server of a sample paper and checks the files
 * that they leave on the device. Before each test the paper "sample" is opened without timeouts. A
 * test that needs a server with other habits opens another code, such as "sample.cdn" or
 * "sample.cut.editions", or replaces a single `FileUtils.fetch` with an archive of its own. The
 * downloads take the setup from `getActivePSetup`, so `openPaper` has to be finished before they
 * start. File names and times of pages come from the server's index, through `pagesOf`.
 */
import { strToU8, zipSync } from 'fflate'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../sample-paper/issueDates'
import { files } from '../../host/files/Files'
import { ApplicationManager } from '../store/ApplicationManager'
import { FolivoxDatabasesManager } from '../store/FolivoxDatabasesManager'
import { Page } from '../store/model/Page'
import { NewspaperIssue } from '../store/NewspaperIssue'
import { FileUtils } from '../utils/FileUtils'
import { takeLogs } from '../utils/testLogs'
import { API } from './API'
import { DOWNLOAD_ERROR_CODES } from './DownloadError'
import { patience } from './downloads/line'
import { FolivoxAJAX } from './FolivoxAJAX'
import { getActivePSetup } from './Services'
import { openPaper } from './testPaper'

const paper = inject('paper')
/**
 * Today's issue has a secret and encrypted names, yesterday's has neither, so the choice of the
 * date decides which way of naming is tested.
 */
const [today, yesterday] = [issueDate(0), issueDate(1)]
/**
 * Sorted, so that the order in which files arrive doesn't matter. A missing list counts as empty.
 */
const namesOf = (images: { name: string }[] = []) => images.map(({ name }) => name).sort()

// This changes the imported object itself, so it holds for all tests below.
Object.assign(patience, { limit: 1500, firstPause: 10 })

beforeEach(async () => {
  // A test below sets a timeout of 500, which must not reach the tests after it.
  API.setReadAndNetworkTimeouts(0, 0)
  await openPaper(paper, 'sample')
})

test.each([
  ['encrypted', 'the server', 'sample', today, `headline-${today}|deadline-${today}`],
  ['encrypted', 'the CDN', 'sample.cdn', today, `headline-${today}|deadline-${today}`],
  ['legible', 'the server', 'sample', yesterday, undefined],
  ['legible', 'the CDN', 'sample.cdn', yesterday, undefined],
])('all files of an issue with %s names come from %s', async (_names, _from, pSetup, issue, secret) => {
  await openPaper(paper, pSetup)
  const edition = await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', issue, 'Main', false)
  // The edition "Main" appears in lower case in the name of its database.
  expect(edition.db).toMatch(`/folivoxvol/smp/${issue}/${issue}_main_pages.db`)
  // An SQLite database begins with the text "SQLite format 3", so six characters show that it has
  // been unpacked.
  expect((await files.read(edition.db ?? '')).slice(0, 6)).toBe('SQLite')
  expect(edition.secret).toBe(secret)
  expect(edition.pages).toBeUndefined()
  expect(edition.speed).toBeGreaterThan(0)

  const [first, second] = await pagesOf(issue)
  const page = ['smp', issue, first.filename, first.mtime] as const
  const picture = await FolivoxAJAX.downloadImage(
    getActivePSetup(),
    'smp',
    issue,
    'low.jpg',
    first.filename,
    first.mtime,
    secret,
  )
  expect(picture).toMatchObject({ name: 'low.jpg', width: expect.any(Number), height: expect.any(Number) })
  expect(await files.exists(picture.path)).toBe(true)
  const whole = ['graph.jpg', 'low.jpg', 'pagetext.pdf']
  expect(namesOf(await FolivoxAJAX.downloadPageZip(getActivePSetup(), ...page, secret))).toEqual(whole)
  const box = await FolivoxAJAX.downloadHRImage(getActivePSetup(), ...page, 1, 1, true, secret)
  // The path is computed apart from the download, and both must agree. `getHrPath` takes the flag
  // before the two numbers, the download after them.
  expect(box.path).toBe(FolivoxAJAX.getHrPath('smp', issue, first.filename, true, 1, 1))
  expect(box.width).toBeGreaterThan(0)
  const tiles = await FolivoxAJAX.downloadHRImagesZip(getActivePSetup(), ...page, secret)
  expect(tiles).toBe(`${FolivoxAJAX.getPagePath('smp', issue, first.filename)}archive.zipgraph`)

  // The second page is asked for first, to show that the results follow the request and not the
  // order of the issue. A name and its time share the same index.
  const [names, times] = [
    [second.filename, first.filename],
    [second.mtime, first.mtime],
  ]
  const several = await FolivoxAJAX.downloadMultiplePagesZips(
    getActivePSetup(),
    'smp',
    issue,
    names,
    times,
    secret,
  )
  expect(several.map(namesOf)).toEqual([whole, whole])
  expect(several[0]?.[0]?.path).toContain(second.filename)
})

test('the first pages come with the edition when they are wanted', async () => {
  const { pages } = await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', today, 'Main', true)
  const index = await pagesOf(today)
  // More pages than the first two may come, and in any order.
  expect(pages?.map(({ name }) => name)).toEqual(
    expect.arrayContaining(index.slice(0, 2).map(({ filename }) => filename)),
  )
  expect(namesOf(pages?.[0]?.images)).toEqual(['graph.jpg', 'low.jpg', 'pagetext.pdf'])
})

test('a whole paper brings the folders of all its pages', async () => {
  // The folder "whole" is used by no other test here, so pages that these have fetched into "smp"
  // can't make this one pass.
  await FolivoxAJAX.downloadFullPaper(getActivePSetup(), 'whole', today, 'Main')
  for (const { filename } of await pagesOf(today))
    expect(await files.exists(`${FolivoxAJAX.getPagePath('whole', today, filename)}low.jpg`)).toBe(true)
})

// The age of the issue selects the server's refusal, and each has its own code and message.
test.each([
  [14, DOWNLOAD_ERROR_CODES.NO_GRANTS, 'No grants'],
  [15, DOWNLOAD_ERROR_CODES.INVALID_ZIP, 'The zip is not valid'],
  [16, DOWNLOAD_ERROR_CODES.NO_ZIP, 'No zip present'],
])('the issue of %i days ago is refused, with the reason', async (age, code, message) => {
  const issue = issueDate(age)
  const retryCallback = vi.fn()
  const edition = FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', issue, 'Main', false, {
    retryCallback,
  })
  await expect(edition).rejects.toMatchObject({ code, message, params: { issue, edition: 'Main' } })
  // A refusal is final: asking again wouldn't change it, so no further attempt is announced.
  expect(retryCallback).not.toHaveBeenCalled()
})

test.each([
  ['is busy at first', 'sample.busy.editions', 0, true],
  ['breaks off twice', 'sample.cut.editions', 0, true],
  ['answers too late', 'sample.late.editions', 500, false],
])('a server that %s is asked again, and the reader sees how often', async (_, pSetup, timeout, succeeds) => {
  // The failed attempts are expected to be logged.
  takeLogs(/Attempt \d to download .* has failed/)
  await openPaper(paper, pSetup)
  API.setReadAndNetworkTimeouts(0, timeout)
  // It gets the number of the coming attempt and how many there are in all. The first attempt
  // isn't announced, so three attempts make two calls, with 2 and 3.
  const retryCallback = vi.fn()
  const edition = await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', today, 'Main', false, {
    retryCallback,
  })
  // Over a line that comes and goes there are more, of which nobody knows how many.
  expect(retryCallback.mock.calls).toEqual([
    [2, 3],
    [3, 3],
  ])
  // Even after three late answers the promise resolves, but with an object that has no `db`.
  expect('db' in edition).toBe(succeeds)
})

test('over a line that breaks off the edition comes without its first pages', async () => {
  takeLogs(/Attempt \d to download .* has failed/)
  for (const [pSetup, count] of [
    ['sample.busy.large', 4],
    ['sample.cut.large', undefined],
  ] as const) {
    await openPaper(paper, pSetup)
    const edition = await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', today, 'Main', true)
    // The database must come in both cases. The busy server still delivers four pages, while the
    // line that is cut leaves `pages` undefined.
    expect([edition.db !== undefined, edition.pages?.length]).toEqual([true, count])
  }
})

test('editions of which the server’s names keep no letter do not take each other’s place', async () => {
  const download = async (edition: string) => {
    // Nothing stands between the two underscores, where "main" would be for the edition "Main".
    // Both editions therefore get the same name from the server.
    const name = `${today}__pages`
    const database = zipSync({ [`${name}.db`]: strToU8(edition) })
    // The database is zipped twice, as an archive within the edition's archive.
    await files.write('/cache/edition.zip', zipSync({ [`${name}.zip`]: database }))
    // Only the next fetch is replaced, so each call of `download` sets up its own answer.
    vi.spyOn(FileUtils, 'fetch').mockResolvedValueOnce({
      respInfo: { status: 200, headers: new Headers() },
      path: () => '/cache/edition.zip',
    })
    const { db = '' } = await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', today, edition, false)
    return db
  }
  // As earlier versions of the app have stored it.
  const old = `${FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', today)}${today}__pages.db`
  await files.write(old, 'old')
  const editions = ['الطبعة', 'Αθήνα']
  // One after the other, because both write the same archive in the cache before they fetch it.
  const paths = [await download(editions[0] ?? ''), await download(editions[1] ?? '')]
  // Three different contents prove three different files: neither edition has overwritten the
  // other or the old database.
  expect(await Promise.all([old, ...paths].map(path => files.read(path)))).toEqual(['old', ...editions])
})

test('an archive of pages replaces nothing but these pages', async () => {
  await openPaper(paper, 'sample')
  const { db = '' } = await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', yesterday, 'Main', false)
  // Read as base64, since a database isn't text.
  const before = await files.read(db, 'base64')
  const [first] = await pagesOf(yesterday)
  // Three entries: one named like the issue's database, one in the folder of a page that wasn't
  // asked for, and one for the requested page, written with a leading "./". Only the last may
  // arrive.
  const evil = zipSync({
    [`${yesterday}_main_pages.db`]: strToU8('view'),
    'other/low.jpg': strToU8('other'),
    [`./${first.filename}/note.txt`]: strToU8('new'),
  })
  await files.write('/cache/evil.zip', evil)
  vi.spyOn(FileUtils, 'fetch').mockResolvedValueOnce({
    respInfo: { status: 200, headers: new Headers() },
    path: () => '/cache/evil.zip',
  })
  await FolivoxAJAX.downloadMultiplePagesZips(
    getActivePSetup(),
    'smp',
    yesterday,
    [first.filename],
    [first.mtime],
  )
  expect(await files.read(db, 'base64')).toBe(before)
  expect(await files.exists(FolivoxAJAX.getPagePath('smp', yesterday, 'other'))).toBe(false)
  expect(await files.read(`${FolivoxAJAX.getPagePath('smp', yesterday, first.filename)}note.txt`)).toBe('new')
})

test('a text layer may come as a picture', async () => {
  await openPaper(paper, 'sample.gif-text')
  const [{ filename, mtime }] = await pagesOf(yesterday)
  const text = await FolivoxAJAX.downloadImage(
    getActivePSetup(),
    'smp',
    yesterday,
    'pagetext.pdf',
    filename,
    mtime,
  )
  // The PDF was asked for, but the result bears the name and path of the picture that came
  // instead.
  expect(text).toMatchObject({ name: 'text.gif', path: expect.stringMatching(/\/text\.gif$/) })
  expect(text.width).toBeGreaterThan(100)
})

test('an error page in the place of a picture is deleted', async () => {
  await openPaper(paper, 'sample.nonsense')
  const picture = FolivoxAJAX.downloadImage(getActivePSetup(), 'smp', yesterday, 'graph.jpg', 'nonsense', '0')
  const path = `${FolivoxAJAX.getPagePath('smp', yesterday, 'nonsense')}graph.jpg`
  // The answer can't be read as a picture, so its size is 0x0. The download must reject and also
  // remove what it has written.
  await expect(picture).rejects.toThrow(`Invalid size 0x0 for image ${path}`)
  expect(await files.exists(path)).toBe(false)
})

// The name becomes a folder in the issue's directory. ".." would lead out of it, an empty name
// would mean the directory itself, and a slash would reach into other folders.
test.each(['..', '', 'a/b', '../../cache'])('%j is no page', async name => {
  await expect(FolivoxAJAX.downloadPageZip(getActivePSetup(), 'smp', today, name, '0')).rejects.toThrow(
    'no name of a file',
  )
})

test('a page is shared as a document, each edition with its own, and fetched only once', async () => {
  const [{ filename }] = await pagesOf(yesterday)
  const page = new Page()
  page.setFilename(filename)
  page.setPage('A01')
  // The issues differ only in their edition, so the shared file has the same name for both and
  // only the folder keeps them apart.
  const issue = (edition: string) => new NewspaperIssue({ db_issue: yesterday, db_edition: edition })
  const first = await FolivoxAJAX.downloadPDF(issue('Main'), page)
  expect(first.name).toBe(`TheElloryTidings_${yesterday}_A1.pdf`)
  expect(await files.read(first.path)).toMatch(/^%PDF/)

  // From here on the server has no proper document for a page, so "Main" can succeed only with the
  // file from before.
  await openPaper(paper, 'sample.page=nonsense')
  expect(await FolivoxAJAX.downloadPDF(issue('Main'), page)).toMatchObject({ path: first.path })
  // "North" is tried twice on purpose: if the first failure left a file behind, the second call
  // would find it and resolve.
  for (const edition of ['North', 'North'])
    await expect(FolivoxAJAX.downloadPDF(issue(edition), page)).rejects.toThrow('Unable to download')
})

test("the app's resources are replaced as a whole, or stay as they were", async () => {
  takeLogs(/icons and style sheets can’t be had/)
  const folder = ApplicationManager.getDirectory()
  // This file stands for the former resources: it must outlive the failed download and be gone
  // after the successful one.
  await files.write(`${folder}/old`, 'x')
  await openPaper(paper, 'sample.application=nonsense')
  await expect(FolivoxAJAX.getApplication(getActivePSetup())).rejects.toThrow(
    `Failed to download ${paper}/app/endpoint.php?`,
  )
  expect(await files.list(folder)).toMatchObject([{ name: 'old' }])

  await openPaper(paper, 'sample')
  // Settings that change at the start ask for them once more.
  const both = [1, 2].map(() => FolivoxAJAX.getApplication(getActivePSetup()))
  // Both calls run at the same time on the same folder, and neither may fail because of the other.
  expect(await Promise.all(both)).toEqual([true, true])
  expect(await files.exists(`${folder}/hybrid/version.txt`)).toBe(true)
  expect(await files.exists(`${folder}/old`)).toBe(false)
})

type IndexedPage = { filename: string; mtime: string }

/**
 * The return type promises at least two pages, so tests can take them without checking.
 * `expect.fail` throws, which ends the test with a clear message if the index is shorter.
 */
async function pagesOf(issue: string): Promise<[IndexedPage, IndexedPage, ...IndexedPage[]]> {
  const index = (await FolivoxAJAX.downloadPaperIndex(getActivePSetup(), issue, 'Main')) as IndexedPage[]
  const [first, second, ...others] = index
  return first && second ? [first, second, ...others] : expect.fail('There are too few pages')
}
