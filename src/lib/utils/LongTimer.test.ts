/*
 * Runs LongTimer on vitest's fake clock, so that minutes pass at once. The tests share one
 * callback mock, emptied before each of them, whose calls count the ends. Time is moved with the
 * async calls because the timer awaits a promise between steps: its next setTimeout exists only
 * after the pending promise callbacks have run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { LongTimer } from './LongTimer'

const SECOND = 1000
const onFinish = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  onFinish.mockReset()
})
afterEach(() => vi.useRealTimers())

test.each([30, 90, 120])(
  '%i seconds end after exactly that time, in steps of a minute at most',
  async seconds => {
    const steps = vi.spyOn(globalThis, 'setTimeout')
    new LongTimer(seconds * SECOND, onFinish).start()
    await vi.advanceTimersByTimeAsync(seconds * SECOND - 1)
    expect(onFinish).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(onFinish).toHaveBeenCalledOnce()
    // For 90 seconds the durations asked for are 60,000 and 30,000, so the largest equals the
    // limit.
    expect(Math.max(...steps.mock.calls.map(([, duration]) => duration ?? 0))).toBeLessThanOrEqual(
      60 * SECOND,
    )
  },
)

test('without a delay it ends before start returns', () => {
  // With no time left the loop never awaits, so the callback runs within this call.
  new LongTimer(0, onFinish).start()
  expect(onFinish).toHaveBeenCalledOnce()
  expect(vi.getTimerCount()).toBe(0)
})

test('a stopped timer never ends and leaves no timer behind', async () => {
  const timer = new LongTimer(180 * SECOND, onFinish).start()
  await vi.advanceTimersByTimeAsync(70 * SECOND)
  timer.stop()
  expect(vi.getTimerCount()).toBe(0)
  await vi.advanceTimersByTimeAsync(180 * SECOND)
  expect(onFinish).not.toHaveBeenCalled()
})

test('a second start counts the whole delay anew, also from within the end', async () => {
  const timer = new LongTimer(180 * SECOND, onFinish).start()
  // Only the first end starts the timer again; the second finds the mock without an
  // implementation, and the run is over.
  onFinish.mockImplementationOnce(() => timer.start())
  await vi.advanceTimersByTimeAsync(70 * SECOND)
  timer.start()
  // This is 249 seconds after the first start, but only 179 after the second, which dropped the 70
  // already passed.
  await vi.advanceTimersByTimeAsync(179 * SECOND)
  expect(onFinish).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(SECOND)
  expect(onFinish).toHaveBeenCalledOnce()
  expect(timer._running).toBe(true)
  await vi.advanceTimersByTimeAsync(180 * SECOND)
  expect(onFinish).toHaveBeenCalledTimes(2)
  expect(timer._running).toBe(false)
})
