import { wrap } from 'comlink'
import { beforeEach, expect, test, vi } from 'vitest'
import { pause } from '../../../tools/pause.ts'
import type { FileWorker } from '../files/fileWorker.ts'

beforeEach(() => vi.resetModules())

/** Each run of the app has modules and a worker of its own. */
const nextRun = async () => (await import('./lastRun.ts')).hasLastRunHung()

const earlierRun = () =>
  wrap<FileWorker>(new Worker(new URL('../files/fileWorker.ts', import.meta.url), { type: 'module' }))

test.each([
  ['stopped answering knows so at its next start, once', 10, true],
  ['slept where nobody saw it did not', undefined, false],
])('an app that %s', async (_, silence, expected) => {
  const worker = earlierRun()
  await worker.hearApp(10)
  await worker.hearApp(silence)
  await pause(1000)
  expect(await nextRun()).toBe(expected)
  expect(await nextRun()).toBe(false)
})
