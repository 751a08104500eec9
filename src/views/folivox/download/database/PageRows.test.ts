/*
 * Tests how rows of pages and images reach the databases of stored issues, and how pages and whole
 * editions are removed again. Real editions are downloaded and registered, while a small owner
 * object stands in for the newspaper manager. Images are queued per issue and written after a
 * pause, so the timing tests move a fake clock by hand. The removal tests keep two editions of one
 * issue side by side, because these share a directory and may share page folders.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../../../sample-paper/issueDates'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { openPaper } from '../../../../lib/core/testPaper'
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import { EPaperImage } from '../../../../lib/store/model/EPaperImage'
import { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { FileUtils } from '../../../../lib/utils/FileUtils'
import { deleteEditionFiles } from './editionFiles'
import { FolivoxEditionsManager } from './FolivoxEditionsManager'
import { PageRows } from './PageRows'

const [today, yesterday] = [issueDate(0), issueDate(1)]

/** As the newspaper manager has them. */
const owner: { editionsManager?: FolivoxEditionsManager; current?: NewspaperIssue } = {}
/**
 * One instance serves all tests. The getter looks up the owner's manager at each access; a plain
 * property would keep the undefined from the time of creation.
 */
const rows = new PageRows({
  get editionsManager() {
    return owner.editionsManager
  },
  getCurrentNewspaper: () => owner.current,
})

beforeEach(async () => {
  owner.editionsManager = new FolivoxEditionsManager('smp')
  owner.current = undefined
  await openPaper(inject('paper'), 'sample')
  await FolivoxDatabasesManager.resetDatabase()
})

afterEach(() => {
  vi.useRealTimers()
})

/** Downloads an edition and reads it. */
async function store(issue: string, edition = 'Main'): Promise<NewspaperIssue> {
  const { db = '', secret } = await FolivoxAJAX.downloadEditionDB('smp', issue, edition, false)
  await FolivoxDatabasesManager.insertIssue(db, 'smp', issue, edition, secret)
  const stored = await FolivoxDatabasesManager.getIssue('smp', issue, edition)
  // A manager of its own reads the model, so that the owner's manager keeps whatever file it has
  // selected.
  const manager = new FolivoxEditionsManager('smp')
  manager.initDatabase(db)
  stored.setEditionModel(await manager.getEdition(issue, edition, secret))
  return stored
}

function imageOf(pageId: number, type: string): EPaperImage {
  const image = new EPaperImage()
  image.setPageId(pageId)
  image.setType(type)
  return image
}

async function storedImages({ dbFilename }: NewspaperIssue): Promise<string[]> {
  const manager = new FolivoxEditionsManager()
  manager.initDatabase(dbFilename)
  // Sorted because the query sets no order; an entry reads "1 LL", the page's id and the image's
  // type.
  return (await manager.getAllImages()).map(image => `${image.getPageId()} ${image.getType()}`).sort()
}

test('images are written together once downloads are quiet, each into the database of its issue', async () => {
  const [first, second] = [await store(today), await store(yesterday)]
  // Only the timers are faked, so that the clock moves by hand while everything else runs as
  // usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Set on the prototype, the spy counts the calls of every manager, whichever one does the
  // writing.
  const saveImages = vi.spyOn(FolivoxEditionsManager.prototype, 'saveImages')
  // No issue is given and none is current, so there is no database to write to; the call must
  // still resolve.
  await rows.saveImages([imageOf(1, 'LL')])
  owner.current = first
  await rows.saveImages([imageOf(1, 'LL'), imageOf(1, 'LG')])
  vi.advanceTimersByTime(1000)
  await rows.saveImages([imageOf(2, 'LL')], second)
  vi.advanceTimersByTime(1000)
  await rows.saveImages([imageOf(2, 'LL')])
  // The last argument has this image written at once, which is the single call counted before the
  // pause ends.
  expect(await rows.saveImagesInDB(second.dbFilename, [imageOf(3, 'LL')], true)).toBe(true)
  // The last queued images came at 2000 ms, so the pause of 3000 ms ends at 5000. Each save
  // restarts it, or the first images would have been written at 3000. Then one call for each issue
  // makes three in all.
  vi.advanceTimersByTime(2999)
  expect(saveImages).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1)
  expect(saveImages).toHaveBeenCalledTimes(3)
  expect(await storedImages(first)).toEqual(['1 LG', '1 LL', '2 LL'])
  expect(await storedImages(second)).toEqual(['2 LL', '3 LL'])
})

test('a long download is written on its way, not only at its end', async () => {
  const issue = await store(today)
  // The date is faked too, so that time measured by the clock advances together with the timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  // The last image comes at 4000 ms and the loop ends at 5000, before a pause of 3000 ms could
  // have passed. Waiting for quiet alone would leave the database empty here.
  for (const pageId of [1, 2, 3, 4, 5]) {
    await rows.saveImages([imageOf(pageId, 'LL')], issue)
    vi.advanceTimersByTime(1000)
  }
  expect(await storedImages(issue)).toEqual(['1 LL', '2 LL', '3 LL', '4 LL', '5 LL'])
})

test('images that wait are not lost at the end, unless their database is', async () => {
  const [first, second] = [await store(today), await store(yesterday)]
  await rows.saveImages([imageOf(1, 'LL')], first)
  await rows.saveImages([imageOf(1, 'LL')], second)
  // Drops what waits for the second issue only; the flush that follows must still write the first
  // one's image.
  rows.forgetImages(second)
  await rows.resetBulkInsertTimeout(true)
  expect([await storedImages(first), await storedImages(second)]).toEqual([['1 LL'], []])

  // Writing and removing must now reject, while looking up a page just gives undefined.
  owner.editionsManager = undefined
  for (const work of [
    rows.savePages(first, []),
    rows.removeImagesForPages(first, []),
    rows.saveImagesInDB(first.dbFilename, [], true),
  ])
    await expect(work).rejects.toThrow('No editionsManager found')
  expect(await rows.getPageByFilename(first.dbFilename, 'A01_0')).toBeUndefined()
})

test('a page goes with all that belongs to it, and nothing else does', async () => {
  const [main, other] = [await store(yesterday), await store(yesterday, 'North')]
  const [first = new Page(), second = new Page()] = main.getPages()
  const [shared = new Page()] = other.getPages()
  // Gives the other edition a page with the same filename, so that both editions use one page
  // folder.
  shared.setFilename(second.getFilename())
  await rows.savePages(other, [shared])

  const folderOf = (page: Page) => FolivoxAJAX.getPagePath('smp', yesterday, page.getFilename())
  for (const page of [first, second]) await FileUtils.write(`${folderOf(page)}low.jpg`, 'x')
  const ids = [first, second].map(page => page.getPageId())
  // Written at once, with an image for id 9, which isn't removed and so must survive.
  await rows.saveImagesInDB(
    main.dbFilename,
    [...ids, 9].map(id => imageOf(id, 'LL')),
    true,
  )
  // These still wait when their pages are removed. They must leave the queue too, or the later
  // flush would write images for pages that are gone.
  await rows.saveImages(
    ids.map(id => imageOf(id, 'LG')),
    main,
  )

  owner.current = main
  await rows.removePages(main, [first, second])
  await rows.storeIntoDb()
  expect(await storedImages(main)).toEqual(['9 LL'])
  expect(main.getPages()).not.toContain(first)
  expect(await rows.getPageByFilename(main.dbFilename, first.getFilename())).toBeUndefined()
  expect(await owner.editionsManager?.getArticles(first.getPageId())).toEqual([])
  expect(await FileUtils.exists(folderOf(first))).toBe(false)
  // The other edition shows the same page.
  expect(await FileUtils.exists(folderOf(second))).toBe(true)

  // A page with nothing set must not take the issue's other files with it, such as the other
  // edition's database.
  await rows.removePage(new Page())
  expect(await FileUtils.exists(other.dbFilename)).toBe(true)
})

test('the files of an edition go but for what another edition needs', async () => {
  const [main, other] = [await store(yesterday), await store(yesterday, 'North')]
  // Both editions keep their files in this directory, so it can't simply be deleted as a whole.
  const directory = FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', yesterday)
  const [page = new Page()] = main.getPages()
  await FileUtils.write(`${directory}${page.getFilename()}/low.jpg`, 'x')
  await deleteEditionFiles(main)
  expect(await FileUtils.getFiles(directory)).toEqual([FileUtils.getFilename(other.dbFilename)])
})
