/*
 * Plays an earlier run by giving signs of life straight to a worker, then asks a freshly loaded
 * `lastRun.ts` what it finds. The mark outlives the modules, which are reset before each test.
 */
import { wrap } from 'comlink'
import { beforeEach, expect, test, vi } from 'vitest'
import { pause } from '../../../tools/pause.ts'
import type { FileWorker } from '../files/fileWorker.ts'

beforeEach(() => vi.resetModules())

/** Each run of the app has modules and a worker of its own. */
const nextRun = async () => (await import('./lastRun.ts')).hasLastRunHung()

const earlierRun = () =>
  wrap<FileWorker>(new Worker(new URL('../files/fileWorker.ts', import.meta.url), { type: 'module' }))

// With a sign due every 10 ms, five are missing after about 50 ms, so a mark is there long before
// the pause of 1000 ms ends. The next sign removes it: another 10 lets it come again, `undefined`
// stops the clock, and 10,000 would need 50 seconds.
test.each<[string, (number | undefined)[], boolean]>([
  ['stopped answering knows so at its next start, once', [10, 10], true],
  ['slept where nobody saw it did not', [10, undefined], false],
  ['was busy for long, and went on, did not either', [10, 10_000], false],
])('an app that %s', async (_, signs, expected) => {
  const worker = earlierRun()
  for (const next of signs) {
    await worker.hearApp(next)
    await pause(1000)
  }
  expect(await nextRun()).toBe(expected)
  // The same module answers here, and its `isWatched` is already true.
  expect(await nextRun()).toBe(false)
})
