/*
 * Checks in which order the download queues begin their tasks, how many run side by side, and what
 * is given to those who wait for a dropped one. Nothing is fetched: load takes the place of a
 * download, enters its name in running at the moment a queue calls it, and stays pending until end
 * resolves it. So names shows what is under way right now. The tests fill the queues of a fresh
 * manager, start, pause or clear them, and compare names with what should have begun.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tiles } from '../../../host/tiles/Tiles'
import { HrUtility } from '../HrUtility'
import { DownloadManager } from './DownloadManager'

let manager: DownloadManager
/** In the order in which they began, each with what ends it. */
let running: Map<string, () => void>

beforeEach(() => {
  manager = new DownloadManager('smp')
  running = new Map()
})
// Unlike the manager, tiles and HrUtility are shared by all tests here, so what one test leaves in
// them would reach the next.
afterEach(() => {
  tiles.clearQueue()
  vi.restoreAllMocks()
})

/**
 * A promise runs its function at once, so the name is in running as soon as a queue has called
 * load.
 */
const load = (name: string) =>
  new Promise<string>(resolve =>
    running.set(name, () => {
      running.delete(name)
      resolve(name)
    }),
  )
/**
 * A name that is not running is skipped. Without the wait, names would be read before the queue
 * has noticed the free place and filled it.
 */
const end = async (...names: string[]) => {
  for (const name of names) running.get(name)?.()
  await settle()
}
/**
 * A timer fires only after the promise callbacks that are already due, including those which these
 * set off in turn.
 */
const settle = () => new Promise(resolve => setTimeout(resolve))
const names = () => [...running.keys()]

test('of what waits the most important begins first, and of equals the earliest', async () => {
  manager.setStandardQueuePoolSize(true)
  for (const [name, priority] of Object.entries({ zip: 0, first: 9, low: 3, low2: 3, group: 1 }))
    manager.loadResource(false, priority, load, name)
  await settle()
  expect(names()).toEqual([])
  manager.startStandardPriorityQueue()
  const order: string[] = []
  // With a pool of one there is a single name at a time. Ending it lets the next one in, and the
  // loop stops when nothing follows.
  for (let [name] = names(); name; [name] = names()) {
    order.push(name)
    await end(name)
  }
  expect(order).toEqual(['first', 'low', 'low2', 'group', 'zip'])
})

test('what is asked for again comes once, and as early as who asks last needs it', async () => {
  const { priorityDownloadQueue: queue } = manager
  queue.concurrency = 1
  const ask = (name: string, priority: number) => queue.addOnce(name, () => load(name), priority)
  // 'open' begins at once and takes the only place. Its second request joins the running task.
  // 'neighbour' waits with 2, behind 'other' with 3, until its second request lifts it to 4 and so
  // to the front.
  const answers = [ask('open', 9), ask('neighbour', 2), ask('other', 3), ask('open', 1), ask('neighbour', 4)]
  const order: string[] = []
  for (let [name] = names(); name; [name] = names()) {
    order.push(name)
    await end(name)
  }
  expect(order).toEqual(['open', 'neighbour', 'other'])
  expect(await Promise.all(answers)).toEqual(['open', 'neighbour', 'other', 'open', 'neighbour'])

  // 'open' holds the only place again, so 'other' has to wait and can be dropped. Asking for it
  // after the clear must make a new entry, not join the dropped one.
  ask('open', 1)
  const dropped = ask('other', 1)
  queue.clear()
  const again = ask('other', 1)
  await end('open')
  await end('other')
  expect([await dropped, await again]).toEqual([undefined, 'other'])
})

test('a smaller pool lets go on what runs, a larger one begins more at once', async () => {
  for (const name of 'abcdefgh') manager.loadResource(false, 0, load, name)
  manager.startStandardPriorityQueue()
  expect(names()).toEqual(['a', 'b', 'c', 'd'])
  manager.setStandardQueuePoolSize(true)
  // The limit is now 1 and 'd' still runs, so three free places bring in nothing new.
  await end('a', 'b', 'c')
  expect(names()).toEqual(['d'])
  await end('d')
  expect(names()).toEqual(['e'])
  manager.setStandardQueuePoolSize(false)
  expect(names()).toEqual(['e', 'f', 'g', 'h'])
})

test('pages on the screen, thumbnails and the rest of the issue do not wait for each other', async () => {
  for (const name of ['p1', 'p2', 'p3']) manager.loadResource(true, 0, load, name)
  manager.loadResource(false, 0, load, 's1')
  for (const name of ['t1', 't2']) manager.thumbnailDownloadQueue.add(() => load(name))
  // 'p3' waits for one of two places, 's1' for the start of its queue, and 't2' for the single
  // thumbnail place.
  expect(names()).toEqual(['p1', 'p2', 't1'])
  manager.clearThumbnailQueue()
  await end('t1')
  expect(names()).toEqual(['p1', 'p2'])
})

test('what is dropped never begins, which those hear who wait for it; the standard queue waits for its next start', async () => {
  const answered = vi.fn()
  for (const name of 'abcde') manager.loadResource(false, 0, load, name).then(answered)
  manager.startStandardPriorityQueue()
  manager.clearQueues()
  manager.loadResource(false, 0, load, 'next issue').then(answered)
  await end('a', 'b', 'c', 'd')
  // 'e' is answered first, because clearing settles it while the other four still run.
  expect(answered.mock.calls).toEqual([[undefined], ['a'], ['b'], ['c'], ['d']])
  expect(names()).toEqual([])
  manager.startStandardPriorityQueue()
  expect(names()).toEqual(['next issue'])
})

test('there is no high resolution before its queue is started', async () => {
  expect(await manager.loadHighResResource(1, load, 'box')).toBeUndefined()
  expect(names()).toEqual([])
})

test('a high-resolution queue that stands still is only started again by the reader', async () => {
  manager.startHighResDownloadQueue(true)
  manager.pauseHighResQueue()
  manager.loadHighResResource(1, load, 'left behind')
  // Drops 'left behind' and widens the pool from 1 to 4, but does not end the pause.
  manager.startHighResDownloadQueue(false)
  for (const name of 'abcde') manager.loadHighResResource(name === 'e' ? 2 : 1, load, name)
  expect(names()).toEqual([])
  manager.resumeHighResQueue()
  expect(names()).toEqual(['e', 'a', 'b', 'c'])

  manager.pauseHighResQueue()
  // 'd' was the one still waiting. The restart drops it and ends the pause, which is why 'f' can
  // begin at once afterwards.
  manager.restartHighResQueue()
  await end('a', 'b', 'c', 'e')
  expect(names()).toEqual([])
  manager.loadHighResResource(1, load, 'f')
  expect(names()).toEqual(['f'])
})

test("the pages' own downloads follow the high-resolution queue", () => {
  const calls: string[] = []
  for (const name of ['clearQueue', 'setPoolSize', 'pauseQueue', 'resumeQueue'] as const)
    vi.spyOn(HrUtility, name).mockImplementation((size?: number) => {
      calls.push(size ? `${name} ${size}` : name)
    })
  // Empties the record after each step, so every expectation sees the calls of its own step alone.
  const callsOf = (work: () => void) => {
    work()
    return calls.splice(0)
  }
  // The manager has no high-resolution queue yet, and HrUtility is told all the same.
  expect(callsOf(() => manager.pauseHighResQueue())).toEqual(['pauseQueue'])
  expect(callsOf(() => manager.resumeHighResQueue())).toEqual(['resumeQueue'])
  expect(callsOf(() => manager.restartHighResQueue())).toEqual(['clearQueue'])
  expect(callsOf(() => manager.startHighResDownloadQueue(true))).toEqual(['clearQueue', 'setPoolSize 1'])
  expect(callsOf(() => manager.increaseHighResDownloadQueueConcurrency())).toEqual(['setPoolSize 4'])
  expect(callsOf(() => manager.clearQueues())).toEqual([])
})
