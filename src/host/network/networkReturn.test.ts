/*
 * Counts on a fake clock how often networkReturn tries by itself while no server answers.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { networkReturn } from './networkReturn.ts'

afterEach(() => vi.useRealTimers())

test('what is missing is tried by itself, more and more rarely, until it is there', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const tryAgain = vi.fn()
  const end = networkReturn.wait(tryAgain)
  const triesWithin = async (minutes: number) => {
    tryAgain.mockClear()
    await vi.advanceTimersByTimeAsync(minutes * 60_000)
    return tryAgain.mock.calls.length
  }
  // The rests double from 15 seconds up to 600: tries at 15, 45 and 105 seconds, then at 225, 465
  // and 945, then every ten minutes from 1545 on.
  expect(await triesWithin(2)).toBe(3)
  expect(await triesWithin(20)).toBe(3)
  expect(await triesWithin(60)).toBe(6)
  end()
  expect(await triesWithin(60)).toBe(0)
})
