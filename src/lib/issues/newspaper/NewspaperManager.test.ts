/*
 * Tries the manager on yesterday's issue of the sample paper: what it queues and at which
 * priority, what it stores, how it sizes its pools and what it lets go. Each test opens the issue
 * with openYesterday and then either calls the manager or emits the events that the screens send.
 * Answers come through callback mocks, some within emit and some only after a wait. Whatever has
 * to survive a restart is looked up through a second startManager.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup } from '../../core/Services'
import { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import { DBStatus, NewspaperIssue } from '../../store/NewspaperIssue'
import { FileUtils } from '../../utils/FileUtils'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import type { NewspaperManager } from './NewspaperManager'
import { emptyDevice, endManager, reports, startManager } from './testManager'

const yesterday = issueDate(1)

/** No pages come with an issue. */
const PAPER = 'sample.appendFirstPages=0'

beforeEach(emptyDevice)

// The spies go first, so that the manager ends with the real functions and not with a test's false
// network.
afterEach(async () => {
  vi.restoreAllMocks()
  await endManager()
})

/**
 * Stops short of loadPages, so that the pages' own loading doesn't mix with what a test asks for.
 * The list is empty when no issue is open.
 */
async function openYesterday(): Promise<{ manager: NewspaperManager; pages: Page[] }> {
  const manager = await startManager(PAPER)
  await manager.downloadNewspaper(yesterday, 'Main')
  return { manager, pages: manager.getCurrentNewspaper()?.getPages() ?? [] }
}

/**
 * Answers with the mock at once, and the image may come later. Passing undefined for pageFileName
 * brings back the default, the page's own name. Another name makes a request that doesn't fit its
 * page.
 */
function requestImage(
  page: Page | undefined,
  type = 'LL',
  pageFileName = page?.getFilename() ?? '',
  isSeen = false,
) {
  const callback = vi.fn<(image?: EPaperImage) => void>()
  const pageId = page?.getPageId() ?? 0
  EventRegister.emit('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', { pageId, pageFileName, type, isSeen, callback })
  return callback
}

test('what the reader looks at is fetched before its neighbours, and these before all others', async () => {
  const { manager, pages } = await openYesterday()
  const load = vi.spyOn(manager.downloadManager ?? expect.fail(), 'loadImageInQueue')
  // The expected priorities are counted from lastHighQueuePriorityValue, so it is read after the
  // current page is set and before the first request.
  manager.setCurrentPage(pages[4]?.getPageId())
  const highest = manager.lastHighQueuePriorityValue
  const callbacks = [4, 6, 7].map(place => requestImage(pages[place]))
  // Beside the current one.
  callbacks.push(requestImage(pages[5], 'LL', undefined, true))
  // The priority is the last argument. With place 4 current, place 4 itself gets highest + 1,
  // place 6 gets highest and place 7 gets 0. Place 5 would be a neighbour, but isSeen lifts it to
  // highest + 1.
  expect(load.mock.calls.map(call => call.at(-1))).toEqual([highest + 1, highest, 0, highest + 1])
  for (const callback of callbacks)
    await vi.waitFor(() => expect(callback).toHaveBeenCalledWith(expect.any(EPaperImage)))

  // The picture is there by now: the callback gets that very object before emit returns, and
  // nothing is queued.
  const again = requestImage(pages[4])
  expect(again).toHaveBeenCalledWith(pages[4]?.getLowImage())
  // A file name that doesn't belong to the page id gets no answer, not even undefined.
  expect(requestImage(pages[4], 'LG', 'another')).not.toHaveBeenCalled()
  // After this a request for a picture that isn't there is answered with undefined at once, so a
  // caller doesn't wait in vain.
  manager.setCurrentPage(-1)
  expect(requestImage(pages[8])).toHaveBeenCalledWith(undefined)
  // Still the four from the beginning: none of the last three requests has reached the queue.
  expect(load).toHaveBeenCalledTimes(4)
})

test('failures in high resolution are reported, and after them every tenth success', async () => {
  const { manager, pages } = await openYesterday()
  const image = new EPaperImage()
  const load = vi
    .spyOn(manager.downloadManager ?? expect.fail(), 'loadHRImageInQueue')
    .mockResolvedValue(image)
  const names = ['FOLIVOX_HR_DOWNLOAD_ERROR', 'FOLIVOX_HR_DOWNLOAD_SUCCESS'] as const
  const heard: string[] = []
  const listeners = names.map(name => EventRegister.on(name, () => heard.push(name)))
  const callback = vi.fn()
  const request = async (edition = 'Main') => {
    const pageId = pages[0]?.getPageId() ?? 0
    const box = { issue: yesterday, edition, pageId, xmlId: 1, boxId: 1, graph: true, callback }
    EventRegister.emit('FOLIVOX_REQUEST_DOWNLOAD_HR', box)
    // One request is settled before the next begins, which keeps the counting in order. A request
    // that never reaches the queue raises neither number, so the wait ends at once.
    await vi.waitFor(() => expect(callback).toHaveBeenCalledTimes(load.mock.calls.length))
  }
  for (let count = 0; count < 10; count++) await request()
  // Ten successes make no report as long as no failure has come before them.
  expect(heard).toEqual([])
  load.mockResolvedValueOnce(undefined)
  await request()
  // Twenty successes after the failure give two reports, at the tenth and the twentieth.
  for (let count = 0; count < 20; count++) await request()
  const [error, success] = names
  expect(heard).toEqual([error, success, success])

  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  load.mockResolvedValueOnce(undefined)
  // A failure without a connection says nothing about the server and is not counted among the
  // errors.
  await request()
  // This edition isn't the open one, so its request is dropped without a callback. That leaves 10
  // + 1 + 20 + 1 = 32 calls for 33 requests.
  await request('North')
  expect(heard).toHaveLength(3)
  expect(callback).toHaveBeenCalledTimes(32)
  for (const listener of listeners) EventRegister.rm(listener)
})

test('a picture that a view has fetched itself is there at the next start', async () => {
  const { manager, pages } = await openYesterday()
  const [page] = pages
  if (!page) expect.fail('The issue is empty')
  // Goes past the queue to get a real picture on the device. Its copy takes the name that xmlId 1
  // and boxId 2 lead to, as if a view had put it there.
  const low = await manager.downloadManager?.loadImage(
    manager.getCurrentNewspaper() ?? expect.fail(),
    page,
    Object.assign(new EPaperImage(), { type: 'LL', pageId: page.getPageId() }),
  )
  const folder = FolivoxAJAX.getPagePath('smp', yesterday, page.getFilename())
  await FileUtils.copyFile(`${folder}low.jpg`, `${folder}pag_1_2.jpg`)
  const callback = vi.fn()
  const newspaper = manager.getCurrentNewspaper()
  EventRegister.emit('FOLIVOX_SAVE_HR', { newspaper, page, xmlId: 1, boxId: 2, graph: true, callback })
  await vi.waitFor(() => expect(callback).toHaveBeenCalledOnce())

  const next = await startManager(PAPER)
  const stored = await next.getNewspaper(yesterday, 'Main')
  const image = stored?.getPages()[0]?.getImageByType('HR_pag_1_2.jpg')
  // The stored image describes a copy of the low picture, so both must have the same width.
  expect(image?.getWidth()).toBe(low?.getWidth())
})

test('what has come is kept as soon as the reader leaves the app, which may end then', async () => {
  const { pages } = await openYesterday()
  // The spy sits on the prototype because the manager makes its database objects itself.
  const save = vi.spyOn(FolivoxEditionsManager.prototype, 'saveImages')
  const callback = requestImage(pages[8])
  await vi.waitFor(() => expect(callback).toHaveBeenCalledOnce())
  // The reader has his picture, but its row still waits in memory to be written together with
  // others.
  expect(save).not.toHaveBeenCalled()
  const change = { currentAppState: 'active', nextAppState: 'background' }
  EventRegister.emit('ON_STATE_CHANGE_GOING_BACKGROUND', change)
  // There is no wait here on purpose: the write must have begun before emit returns, since the app
  // may not live any longer.
  expect(save).toHaveBeenCalledExactlyOnceWith([pages[8]?.getLowImage()])
})

test('pools follow the connection until the manager ends', async () => {
  const { manager } = await openYesterday()
  // Taken out now, because the manager drops its downloadManager when it ends and the pools could
  // not be read afterwards.
  const { downloadManager } = manager
  const pools = () => [downloadManager?.priorityDownloadQueue, downloadManager?.standardDownloadQueue]
  const sizes = () => pools().map(queue => queue?.concurrency)
  const connect = (isFast: boolean) => {
    vi.spyOn(NetworkUtils, 'isHighSpeedNetwork').mockReturnValue(isFast)
    const { connectionInfo } = NetworkUtils
    EventRegister.emit('ON_CONNECTIVITY_CHANGE', { ...connectionInfo, online: true })
    return sizes()
  }
  // The first number is the priority pool, the second the standard one. A slow line gives 1 and 1,
  // a fast one 2 and 4.
  expect([connect(false), connect(true)]).toEqual([
    [1, 1],
    [2, 4],
  ])
  await endManager()
  // Had the listener stayed, the slow line would have brought both pools down to 1.
  expect(connect(false)).toEqual([2, 4])
  expect(reports).toEqual([])
})

test('an issue that is removed is no longer open, and its page is', async () => {
  const { manager, pages } = await openYesterday()
  manager.setCurrentPage(pages[1]?.getPageId())
  manager.removeNewspaper(manager.getCurrentNewspaper())
  expect(manager.getCurrentNewspaper()).toBeUndefined()
  expect(manager.getCurrentPage()).toBe(pages[1])
  // With no issue open there is nothing to delete, and that counts as success. The issue that was
  // removed from memory is still on the device, as the next line shows.
  expect(await manager.deleteCurrentEditionDatabase()).toBe(true)
  expect(await manager.getNewspaper(yesterday, 'Main')).toBeDefined()
})

test('when another paper’s issue of the same day is deleted, the open one goes on', async () => {
  const { manager } = await openYesterday()
  // Day and edition are those of the open issue and only the paper differs, so a comparison
  // without the paper would remove the wrong one.
  const other = new NewspaperIssue({ db_paper: 'north', db_issue: yesterday, db_edition: 'Main' })
  manager.removeNewspaper(other)
  expect(manager.newspapers).toEqual([manager.getCurrentNewspaper()])
})

test('the database of the open issue is deleted, and no other', async () => {
  const { manager, pages } = await openYesterday()
  await manager.downloadNewspaper(issueDate(2), 'Main')
  // Opened again to make it the current one, while the issue of the day before stays on the device
  // beside it.
  await manager.downloadNewspaper(yesterday, 'Main')
  const newspaper = manager.getCurrentNewspaper() ?? expect.fail()
  // What waits must not bring it back.
  const image = Object.assign(new EPaperImage(), { type: 'LL', pageId: pages[0]?.getPageId() })
  await manager.saveImages([image], newspaper)
  expect(await manager.deleteCurrentEditionDatabase()).toBe(true)
  // Ending writes out the rows that still wait. If the deletion had not dropped the image first,
  // this would create the file again.
  await endManager()
  expect(await FileUtils.exists(newspaper.dbFilename)).toBe(false)
  const next = await startManager(PAPER)
  expect(await next.getNewspaper(yesterday, 'Main')).toBeUndefined()
  expect(await next.getNewspaper(issueDate(2), 'Main')).toBeDefined()
})

test('boxes in high resolution wait for the pages of an issue that is not complete', async () => {
  const { manager } = await openYesterday()
  const size = () => manager.downloadManager?.highResDownloadQueue?.concurrency
  // The issue has its database but not its pages, so boxes get a single place.
  expect(size()).toBe(1)
  manager.getCurrentNewspaper()?.setStatus(DBStatus.HIGH_RES_DOWNLOADED)
  const callback = vi.fn()
  EventRegister.emit('FOLIVOX_CLEAR_HIGH_RES_QUEUE', { callback })
  // Now the issue counts as complete and four boxes may come at a time. The callback has run
  // within emit.
  expect([size(), callback.mock.calls.length]).toEqual([4, 1])
  // A slow line outweighs a complete issue: the pool goes back to 1. The event also works without
  // a payload.
  manager.lowSpeedDownload = true
  EventRegister.emit('FOLIVOX_CLEAR_HIGH_RES_QUEUE')
  expect(size()).toBe(1)
})

test('special sections are asked for where the issue lies', async () => {
  const { manager } = await openYesterday()
  expect(manager.hasSpecialSection()).toContain(`action=specialsections&issue=${yesterday}`)
  // An empty address as long as the edition's model knows of no special sections.
  expect(manager.getSpecialSectionPage(true)).toBe('')
  manager.getCurrentNewspaper()?.getEditionModel()?.setHasSpecialSections(true)
  expect(manager.getSpecialSectionPage(true)).toMatch(/action=indexspecial&.*showSections=1/)
  // Changes the active setup in place, which the manager sees because it works with the same
  // object.
  const isSpecial = (pSetup: string) => {
    Object.assign(getActivePSetup(), { pSetup, specials: 'SPORT,TRAVEL' })
    return manager.isCurrentNewspaperASpecialSection()
  }
  // SPORT is on the list of specials and FOOD is not. The last name has no section at its end at
  // all.
  expect(['MAIN-xp-SPORT', 'MAIN-xp-FOOD', 'MAIN'].map(isSpecial)).toEqual([true, false, false])
})
