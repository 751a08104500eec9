/*
 * Runs the manager against databases downloaded from a sample paper, so that queries, converters
 * and file handling are tested together. A test opens a paper setup and an issue, which selects
 * the issue's file on the shared manager, and then reads, changes and rereads it. The setup string
 * alters what the paper serves, and some tests switch it midway while the same file stays
 * selected. The last tests cover switching files during an operation, writing under old and new
 * ids, and a file that doesn't exist.
 */
import { beforeEach, expect, inject, test } from 'vitest'
import { issueDate } from '../../../../../sample-paper/issueDates'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { openPaper } from '../../../../lib/core/testPaper'
import { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { FileUtils } from '../../../../lib/utils/FileUtils'
import { FolivoxEditionsManager } from './FolivoxEditionsManager'
import { FolivoxToDTO } from './FolivoxToDTO'

const paper = inject('paper')
const [today, yesterday] = [issueDate(0), issueDate(1)]
const secret = `headline-${today}|deadline-${today}`

let manager: FolivoxEditionsManager

// A new manager has no file selected, which the last test needs for its first round.
beforeEach(() => {
  manager = new FolivoxEditionsManager('smp')
})

const labelsOf = (pages: Page[]) => pages.map(page => page.getPage())

/** Downloads the issue's database and selects it. */
async function open(issue: string, pSetup = 'sample'): Promise<string> {
  // The setup has to be in place before the download, and the path is returned so that a test can
  // select this file again later.
  await openPaper(paper, pSetup)
  const { db = '' } = await FolivoxAJAX.downloadEditionDB('smp', issue, 'Main', false)
  manager.initDatabase(db)
  return db
}

async function indexOf(issue: string): Promise<Page[]> {
  return FolivoxToDTO.parseIndex((await FolivoxAJAX.downloadPaperIndex(issue, 'Main')) as unknown[])
}

test('an issue is read with its pages, their articles and the stories that run over them', async () => {
  await open(today)
  const edition = await manager.getEdition(today, 'Main', secret)
  expect(edition).toMatchObject({ issue: today, edition: 'Main', paper: 'smp', isLite: false })
  expect(edition.getCustomIndexHtml()).toBeUndefined()
  // Without a table of contents the time falls back to an empty string, which parseInt turns into
  // NaN.
  expect(edition.getCustomIndexModifyTime()).toBeNaN()

  const pages = edition.getPages()
  const index = await indexOf(today)
  expect(labelsOf(pages)).toEqual(labelsOf(index).toSorted())
  for (const page of index) {
    // Pages are matched by filename, and a page that the database lacks gives undefined, which
    // fails the check for true.
    const stored = pages.find(other => other.getFilename() === page.getFilename())
    expect(stored && PageUtils.comparePages(stored, page)).toBe(true)
  }
  const stories = pages.flatMap(page => page.getArticles()).map(article => edition.getChainOfArticle(article))
  expect(Math.max(...stories.map(story => story.length))).toBeGreaterThan(2)
  await expect(manager.getEdition(yesterday, 'Main')).rejects.toThrow(
    `Missing issue inside database smp, ${yesterday}`,
  )
})

// A flag in the file wins over the paper's setting, and the setting counts only when the file says
// nothing, as in the second case.
test.each([
  ['sample', undefined, false],
  ['sample.folivoxLite=1', undefined, true],
  ['sample.lite', true, true],
])('in the paper %s the file says of a lite issue: %s', async (pSetup, told, isLite) => {
  await open(yesterday, pSetup)
  expect(await manager.isLite(yesterday)).toBe(told)
  expect((await manager.getEdition(yesterday, 'Main')).isLite).toBe(isLite)
  const { issueId } = (await manager.openTransaction('SELECT issueId FROM issues'))[0] ?? {}
  // The second round replaces true with false. A stored "0" must read as false, which is different
  // from undefined, the answer when there is no row.
  for (const isLite of [true, false]) {
    await manager.addLite(Number(issueId), isLite)
    expect(await manager.isLite(yesterday)).toBe(isLite)
  }
  await manager.removeLite(Number(issueId))
  expect(await manager.isLite(yesterday)).toBeUndefined()
})

test("the paper's own table of contents is part of the edition, not one of its pages", async () => {
  await open(yesterday, 'sample.own-index')
  const { pageId, mtime, html } = await manager.getCustomIndex(yesterday)
  const edition = await manager.getEdition(yesterday, 'Main')
  expect(edition.getCustomIndexHtml()).toBe(html)
  expect(html).toContain('In this issue')
  expect(edition.getCustomIndexModifyTime()).toBe(Number(mtime))
  expect(edition.getPageById(pageId)).toBeUndefined()
  // The row of type "IX" is left out by the query for an edition's pages, but getPages reads the
  // table unfiltered and still returns it.
  expect((await manager.getPages()).find(page => page.getPageId() === pageId)?.getFilename()).toBe('index')
  expect(await manager.getCustomIndex(today)).toEqual({ pageId: -1 })
})

test('articles that the file lacks are fetched once and kept', async () => {
  await open(today)
  const whole = await manager.getEdition(today, 'Main', secret)
  const [first, second] = whole.getPages()
  // With no rows for these two pages, the next reading has no group of articles for them and has
  // to ask the server.
  await manager.removeArticlesForPages(whole.getPages().slice(0, 2))
  expect(await manager.getArticles(first?.getPageId() ?? 0)).toEqual([])

  await openPaper(paper, 'sample.articles=down')
  // A failed fetch leaves the page without articles instead of failing the edition, and stores
  // nothing, so the next reading tries again.
  expect((await manager.getEdition(today, 'Main', secret)).getFirstPage()?.getArticles()).toEqual([])
  await openPaper(paper, 'sample')
  expect(await manager.getEdition(today, 'Main', secret)).toEqual(whole)
  // With the server's articles down once more, the two pages can only be complete if the fetch
  // before has written them to the file.
  await openPaper(paper, 'sample.articles=down')
  const again = await manager.getEdition(today, 'Main', secret)
  expect(again.getPages().slice(0, 2)).toEqual([first, second])
})

test('an operation stays with the file that was selected when it began', async () => {
  const file = await open(today)
  const other = await open(yesterday)
  manager.initDatabase(file)
  const undisturbed = await manager.getEdition(today, 'Main', secret)
  // Not awaited on purpose: the other file is selected while the reading is still under way. The
  // call has already taken hold of its database by then.
  const edition = manager.getEdition(today, 'Main', secret)
  manager.initDatabase(other)
  const [page] = await manager.getPages()
  expect(await edition).toEqual(undisturbed)

  manager.initDatabase(file)
  // The page comes from the other file. If the removal looked up the selected file only after the
  // switch, this page would be missing there at the end.
  const removal = manager.removePages(page ? [page] : [])
  manager.initDatabase(other)
  await removal
  expect((await manager.getPages())[0]).toEqual(page)
})

test('pages are written under their ids or under new ones, and deleted alone', async () => {
  await open(yesterday)
  const pages = await manager.getPages()
  const [page = new Page(), next = new Page()] = pages
  // Changes the object that the list holds as well, so the list already shows what should be
  // stored.
  page.setSection('Late news')
  expect(await manager.savePages([page])).toBe(true)
  expect(await manager.getPages()).toEqual(pages)

  // An empty list yields no condition, and without one nothing is deleted, rather than the whole
  // table.
  await manager.removePages([])
  await manager.removePages([page])
  expect(await manager.getPages()).toEqual(pages.slice(1))
  expect(await manager.getArticles(page.getPageId())).not.toEqual([])
  expect(await manager.insertPages([page])).toBe(true)
  const stored = await manager.getPageByFilename(page.getFilename())
  expect(stored.getPageId()).toBeGreaterThan(next.getPageId())
  // The inserted row has an id of its own, so the ids are made equal before the rest is compared.
  page.setPageId(stored.getPageId())
  expect(stored).toEqual(page)
  await expect(manager.getPageByFilename('A99_0')).rejects.toThrow('Missing page inside database A99_0')
})

test('a file that is missing stays so', async () => {
  const path = `${FileUtils.documentDirectory}/none.db`
  // First no file is selected, then one that doesn't exist. The order matters, as a selection
  // isn't undone between the rounds.
  for (const select of [() => {}, () => manager.initDatabase(path)]) {
    select()
    expect([await manager.databaseExists(), await manager.savePages([new Page()])]).toEqual([false, false])
    expect([await manager.getPages(), await manager.getAllImages()]).toEqual([[], []])
    await expect(manager.removePages([new Page()])).rejects.toThrow()
    await expect(manager.getIssue(today)).rejects.toThrow('Missing issue')
  }
  // Existence is checked before any statement runs, since a statement would create the file.
  expect(await FileUtils.exists(path)).toBe(false)
})
