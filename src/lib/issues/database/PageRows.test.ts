/*
 * Checks when PageRows writes the images that it is given, and what becomes of them if writing
 * fails. The tests download real databases of the sample paper, queue images for them and read the
 * result back through a separate FolivoxEditionsManager. Faked timers let the waiting times pass
 * at once, and a spy on saveImages counts the writes or makes one fail.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { EPaperImage } from '../../store/model/EPaperImage'
import { takeLogs } from '../../utils/testLogs'
import { FolivoxEditionsManager } from './FolivoxEditionsManager'
import { PageRows } from './PageRows'

const [today, yesterday] = [issueDate(0), issueDate(1)]
let rows: PageRows

beforeEach(async () => {
  // Images that wait belong to the instance, so a new one keeps them from reaching the next test.
  rows = new PageRows()
  await openPaper(inject('paper'), 'sample')
})

afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

async function store(issue: string): Promise<string> {
  return (
    (await FolivoxAJAX.downloadEditionDB(getActivePSetup(), 'smp', issue, 'Main', false)).db ??
    expect.fail('There is none')
  )
}

function imageOf(pageId: number, type: string): EPaperImage {
  const image = new EPaperImage()
  image.setPageId(pageId)
  image.setType(type)
  return image
}

async function storedImages(path: string): Promise<string[]> {
  const images = await new FolivoxEditionsManager(path).getAllImages()
  // Sorted, so that the order of writing does not matter.
  return images.map(image => `${image.getPageId()} ${image.getType()}`).sort()
}

test('images are written together once downloads are quiet, each into the database of its issue', async () => {
  const [first, second] = [await store(today), await store(yesterday)]
  // Date stays real here: the faked time counts for the 3000 milliseconds of quiet, but not for
  // the longest wait of 5000.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const saveImages = vi.spyOn(FolivoxEditionsManager.prototype, 'saveImages')
  rows.saveImagesInDB(first, [imageOf(1, 'LL'), imageOf(1, 'LG')])
  vi.advanceTimersByTime(1000)
  rows.saveImagesInDB(second, [imageOf(2, 'LL')])
  vi.advanceTimersByTime(1000)
  rows.saveImagesInDB(first, [imageOf(2, 'LL')])
  // An immediate write passes the queue by and leaves the timer alone. It is the one call that is
  // counted after 2999 milliseconds; the next millisecond adds one for each of the two databases.
  await rows.saveImagesInDB(second, [imageOf(3, 'LL')], true)
  vi.advanceTimersByTime(2999)
  expect(saveImages).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1)
  expect(saveImages).toHaveBeenCalledTimes(3)
  await rows.flush()
  expect(await storedImages(first)).toEqual(['1 LG', '1 LL', '2 LL'])
  expect(await storedImages(second)).toEqual(['2 LL', '3 LL'])
})

test('a long download is written on its way, not only at its end', async () => {
  const path = await store(today)
  // With Date faked as well, the first image sets the limit to 5000. The fifth comes at 4000 and
  // may wait only 1000 instead of 3000, so all five are written at 5000, though there was never a
  // quiet spell.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  for (const pageId of [1, 2, 3, 4, 5]) {
    rows.saveImagesInDB(path, [imageOf(pageId, 'LL')])
    vi.advanceTimersByTime(1000)
  }
  expect(await storedImages(path)).toEqual(['1 LL', '2 LL', '3 LL', '4 LL', '5 LL'])
})

test('images that wait are lost with their database only', async () => {
  takeLogs(/can not be listed: Error: disk is full/)
  const [first, second] = [await store(today), await store(yesterday)]
  vi.spyOn(FolivoxEditionsManager.prototype, 'saveImages').mockRejectedValueOnce(new Error('disk is full'))
  rows.saveImagesInDB(first, [imageOf(1, 'LL')])
  // The failed image goes back into the queue, and the second flush writes it, since only one call
  // is made to fail.
  expect(await rows.flush()).toBe(false)
  rows.saveImagesInDB(second, [imageOf(1, 'LL')])
  rows.forgetImages({ dbFilename: second })
  expect(await rows.flush()).toBe(true)
  expect([await storedImages(first), await storedImages(second)]).toEqual([['1 LL'], []])
})

test('pictures that arrive while others are written count as neither written nor failed', async () => {
  const path = await store(today)
  const { saveImages } = FolivoxEditionsManager.prototype
  const save = vi.spyOn(FolivoxEditionsManager.prototype, 'saveImages')
  save.mockImplementationOnce(async function (this: FolivoxEditionsManager, images) {
    // This image arrives after flush has noted which writes it waits for, so it stays in the queue
    // until the next flush.
    rows.saveImagesInDB(path, [imageOf(2, 'LL')])
    await saveImages.call(this, images)
  })
  rows.saveImagesInDB(path, [imageOf(1, 'LL')])
  expect(await rows.flush()).toBe(true)
  expect(await storedImages(path)).toEqual(['1 LL'])
  await rows.flush()
  expect(await storedImages(path)).toEqual(['1 LL', '2 LL'])
})

test('what can not be written for one issue says nothing about another', async () => {
  takeLogs(/can not be listed: Error: disk is full/)
  const [first, second] = [await store(today), await store(yesterday)]
  const save = vi.spyOn(FolivoxEditionsManager.prototype, 'saveImages')
  save.mockRejectedValueOnce(new Error('disk is full'))
  rows.saveImagesInDB(first, [imageOf(1, 'LL')])
  rows.saveImagesInDB(second, [imageOf(1, 'LL')])
  // The first flush starts the writes of both databases, and the second finds them still under
  // way. Each waits for both, but judges only its own issue.
  const results = [rows.flush({ dbFilename: second }), rows.flush({ dbFilename: first })]
  expect(await Promise.all(results)).toEqual([true, false])
})
