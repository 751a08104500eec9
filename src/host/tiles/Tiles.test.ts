/*
 * Downloads pictures from the server whose address is injected and checks what lies on the disk
 * afterwards. The tests share the one `tiles` object, so a pool size set in one of them lasts into
 * the next. What waits or is paused does not: the hook after each test clears the queue, which
 * also ends a pause.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../sample-paper/issueDates.ts'
import { directories } from '../files/directories.ts'
import { files } from '../files/Files.ts'
import { localImages } from '../images/LocalImages.ts'
import { transfer } from '../transfer/Transfer.ts'
import { tiles } from './Tiles.ts'

const folder = `${directories.document}/page`
const address = (pSetup = 'sample', xmlId = 1) =>
  `${inject('paper')}/app/endpoint.php?pSetup=${pSetup}&action=hrimage&issue=${issueDate(1)}&filename=A01_0.pdf.0&xmlId=${xmlId}&boxId=1&type=jpg`

afterEach(() => {
  tiles.clearQueue()
  vi.restoreAllMocks()
})

test('a picture lies under its path once it is whole', async () => {
  const path = `${folder}/pag_1_1.jpg`
  expect(await tiles.download(address(), path)).toBe(true)
  expect((await localImages.size(`file://${path}`)).width).toBeGreaterThan(0)
})

test.each(['sample.broken', 'sample.nonsense', 'sample.no-grants'])('%s has none', async pSetup => {
  const path = `${folder}/${pSetup}.jpg`
  await expect(tiles.download(address(pSetup), path)).rejects.toThrow('no picture')
  expect(await files.exists(path)).toBe(false)
  // The answer was first written there under a random name, so the list is empty only once that
  // file is gone again.
  expect(await files.list(directories.temporary)).toEqual([])
})

test('only so many are under way as the pool has room for, and none begins in a pause', async () => {
  const begun = vi.spyOn(transfer, 'download')
  tiles.setPoolSize(2)
  tiles.pauseQueue()
  const all = Promise.all([1, 2, 3].map(name => tiles.download(address(), `${folder}/${name}.jpg`)))
  // A turn of the event loop, in which a queue that ignored the pause could begin.
  await new Promise(resolve => setTimeout(resolve))
  expect(begun).not.toHaveBeenCalled()
  tiles.resumeQueue()
  expect(begun).toHaveBeenCalledTimes(2)
  expect(await all).toEqual([true, true, true])
})

test('who waits hears that the queue was cleared, and the next ones begin even after a pause', async () => {
  tiles.setPoolSize(1)
  // With room for one, the first is under way at once and the second waits.
  const [running, waiting] = ['running', 'waiting'].map(name =>
    tiles.download(address(), `${folder}/${name}.jpg`),
  )
  tiles.pauseQueue()
  tiles.clearQueue()
  expect(await waiting).toBe(false)
  expect(await running).toBe(true)
  // This would wait forever if clearing left the queue paused.
  expect(await tiles.download(address(), `${folder}/next.jpg`)).toBe(true)
})
