/*
 * Runs `FolivoxEditionsManager` against real database files fetched from the sample server. `open`
 * sets up the paper, downloads an issue's database and puts a manager for it into a shared
 * variable, which the tests and `pageNamed` then read. So a test has to call `open`, or set a
 * manager itself, before anything else. Changes are checked by reading the edition again from the
 * file, not by looking at the objects that were written.
 */
import { expect, inject, test } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { EPaperImage } from '../../store/model/EPaperImage'
import { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'
import { FileUtils } from '../../utils/FileUtils'
import { FolivoxEditionsManager } from './FolivoxEditionsManager'
import { FolivoxToDTO } from './FolivoxToDTO'

const paper = inject('paper')
const [today, yesterday] = [issueDate(0), issueDate(1)]

let manager: FolivoxEditionsManager

const labelsOf = (pages: Page[]) => pages.map(page => page.getPage())

/** Downloads the issue's database. */
async function open(issue: string, pSetup = 'sample'): Promise<void> {
  // Has to be finished before `getActivePSetup` is asked on the next line.
  await openPaper(paper, pSetup)
  const { db = '' } = await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', issue, 'Main', false)
  manager = new FolivoxEditionsManager(db, 'smp')
}

/**
 * The server's own list of the pages, a second source to hold the database against.
 */
async function indexOf(issue: string): Promise<Page[]> {
  return FolivoxToDTO.parseIndex(
    (await FolivoxAJAX.downloadPaperIndex(getActivePSetup(), issue, 'Main')) as unknown[],
  )
}

test('an issue is read with its pages, their articles and the stories that run over them', async () => {
  await open(today)
  const edition = await manager.getEdition(today, 'Main')
  expect(edition).toMatchObject({ issue: today, edition: 'Main', paper: 'smp', isLite: false })
  expect(edition.getCustomIndexHtml()).toBeUndefined()
  expect(edition.getCustomIndexModifyTime()).toBeNaN()

  const pages = edition.getPages()
  const index = await indexOf(today)
  // The edition is sorted by `compareLabels`, the index here as plain text, where "A10" comes
  // before "A2". The sample's labels have to come out alike in both orders.
  expect(labelsOf(pages)).toEqual(labelsOf(index).toSorted())
  for (const page of index) {
    const stored = pages.find(other => other.getFilename() === page.getFilename())
    // A page missing from the database gives undefined here, which fails as well.
    expect(stored && PageUtils.comparePages(stored, page)).toBe(true)
  }
  const stories = pages.flatMap(page => page.getArticles()).map(article => edition.getChainOfArticle(article))
  // At least one story has to link three articles or more.
  expect(Math.max(...stories.map(story => story.length))).toBeGreaterThan(2)
  await expect(manager.getEdition(yesterday, 'Main')).rejects.toThrow(
    `Missing issue inside database smp, ${yesterday}`,
  )
})

// Each row holds the paper with its switch, what the file itself says, and what the edition ends
// up with. In the second row the file says nothing, so the paper's setup decides.
test.each([
  ['sample', undefined, false],
  ['sample.folivoxLite=1', undefined, true],
  ['sample.lite', true, true],
])('in the paper %s the file says of a lite issue: %s', async (pSetup, told, isLite) => {
  await open(yesterday, pSetup)
  expect(await manager.isLite(yesterday)).toBe(told)
  expect((await manager.getEdition(yesterday, 'Main', getActivePSetup())).isLite).toBe(isLite)
  const { issueId } = (await manager.openTransaction('SELECT issueId FROM issues'))[0] ?? {}
  // The second round also shows that the earlier flag is gone: the query takes a single row, so
  // one left behind could answer in its place.
  for (const isLite of [true, false]) {
    await manager.addLite(Number(issueId), isLite)
    expect(await manager.isLite(yesterday)).toBe(isLite)
  }
  await manager.removeLite(Number(issueId))
  // Also in the third row, where the flag came with the downloaded file.
  expect(await manager.isLite(yesterday)).toBeUndefined()
})

test("the paper's own table of contents is part of the edition, not one of its pages", async () => {
  await open(yesterday, 'sample.own-index')
  const { pageId, mtime, html } = await manager.getCustomIndex(yesterday)
  const edition = await manager.getEdition(yesterday, 'Main')
  expect(edition.getCustomIndexHtml()).toBe(html)
  expect(html).toContain('In this issue')
  expect(edition.getCustomIndexModifyTime()).toBe(Number(mtime))
  // `getEdition` leaves out rows of type "IX", while `getPages` below reads every row.
  expect(edition.getPageById(pageId)).toBeUndefined()
  expect((await manager.getPages()).find(page => page.getPageId() === pageId)?.getFilename()).toBe('index')
  expect(await manager.getCustomIndex(today)).toEqual({ pageId: -1 })
})

/**
 * Reads the edition anew on each call, so it shows what is stored.
 */
const pageNamed = async (name: string) => {
  const edition = await manager.getEdition(yesterday, 'Main')
  return edition.getPages().find(page => page.getFilename() === name)
}

test('a page gives way to its new version with all that belongs to it, or stays whole', async () => {
  await open(yesterday)
  const before = await manager.getEdition(yesterday, 'Main')
  const [older = new Page(), next] = before.getPages()
  const name = older.getFilename()
  // Three pictures, so that the count after the failed insert can show that none was lost.
  await manager.saveImages([imageOf(older, 'LL'), imageOf(older, 'LG'), imageOf(older, 'HR_ZIP')])
  // A fresh object made from the row, without articles or pictures, so setting them leaves `older`
  // as it was.
  const newer = await manager.getPageByFilename(name)
  newer.setSection('Late news')
  newer.setArticles(older.getAllArticles().slice(0, 1))
  newer.setImages([imageOf(older, 'LL', true), imageOf(older, 'LG', true)])

  const failing = await manager.getPageByFilename(name)
  // `extralinksDTOtoDb` calls `join` on this and throws, which makes the whole insert fail.
  failing.setExtralinks(undefined as never)
  await expect(manager.insertPage(failing, older)).rejects.toThrow()
  expect((await pageNamed(name))?.getImages()).toHaveLength(3)

  await manager.insertPage(newer, older)
  const stored = await pageNamed(name)
  // `insertPage` has written the id of `older` into `newer` and its parts, so even the ids agree.
  expect(stored).toEqual(newer)
  expect(stored?.getSection()).toBe('Late news')
  // Only the two new pictures are left: "HR_ZIP" went away with the older page.
  expect(stored?.getImages().map(image => image.isOutdated())).toEqual([true, true])
  // The neighbouring page must come through the exchange untouched.
  expect(await pageNamed(next?.getFilename() ?? '')).toEqual(next)

  // The new pictures send away the old ones.
  await manager.saveImages([imageOf(newer, 'LL')])
  // One new "LL" is enough to remove both outdated pictures, so the types it replaces have to
  // include "LG".
  expect((await pageNamed(name))?.getImages()).toEqual([imageOf(newer, 'LL')])
  await manager.removePages([newer])
  expect(await pageNamed(name)).toBeUndefined()
  // Articles are looked up in their own table, since rows left without a page would not show in an
  // edition.
  expect((await manager.getAllArticles()).some(article => article.getPageId() === newer.getPageId())).toBe(
    false,
  )
  await expect(manager.getPageByFilename('A99_0')).rejects.toThrow('Missing page inside database A99_0')
})

/**
 * The same arguments give equal pictures, so a stored one can be compared with a newly made one.
 */
function imageOf(page: Page, type: string, isOutdated = false): EPaperImage {
  const image = new EPaperImage()
  image.setPageId(page.getPageId())
  image.setType(type)
  image.setOutdated(isOutdated)
  image.setBase64(`./${type}`)
  image.setWidth(400)
  image.setHeight(520)
  return image
}

test('a file that is missing stays so', async () => {
  const path = `${FileUtils.documentDirectory}/none.db`
  manager = new FolivoxEditionsManager(path, 'smp')
  // Reading a missing file gives no rows, while the changes below are refused.
  expect([await manager.getPages(), await manager.getAllImages()]).toEqual([[], []])
  await expect(manager.savePages([new Page()])).rejects.toThrow()
  await expect(manager.removePages([new Page()])).rejects.toThrow()
  await expect(manager.getIssue(today)).rejects.toThrow('Missing issue')
  // Comes last, to show that none of the calls above has created the file.
  expect(await FileUtils.exists(path)).toBe(false)
})
