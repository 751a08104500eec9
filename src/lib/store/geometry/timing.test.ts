/*
 * Runs animations on the real frame clock and records what they answer. Asking for a position is
 * what starts the clock, and the answer that reaches the target stops it, so the order of the
 * questions matters.
 */
import { expect, test } from 'vitest'
import { AnimationClock, runTiming } from './timing'

test('a position moves to its target, and another one on the same clock keeps step', async () => {
  const places: [number, number][] = []
  await new Promise<void>(resolve => {
    // The position that doesn't drive the clock is asked first. After the other one, it would miss
    // its start and target in the first round, and in the last it would find the clock stopped and
    // begin again at 0.
    const place = () => places.push([second(), first()])
    const clock = new AnimationClock(place)
    const first = runTiming(
      clock,
      () => 10,
      () => 20,
      { duration: 80, onEnd: resolve },
    )
    const second = runTiming(
      clock,
      () => 0,
      () => 100,
      { duration: 80, startStopClock: false, easing: progress => progress ** 2 },
    )
    place()
  })
  expect(places[0]).toEqual([0, 10])
  expect(places.at(-1)).toEqual([100, 20])
  expect(places.length).toBeGreaterThan(2)
  // Halfway, for example, the positions are 25 and 15, and (15 - 10) ** 2 = 25.
  for (const [squared, linear] of places) expect(squared).toBeCloseTo((linear - 10) ** 2)
})

test('the clock stops at the end, and the next answer begins anew from where things are by then', async () => {
  let start = 0
  let position = () => 0
  const clock = new AnimationClock(() => position())
  await new Promise<void>(onEnd => {
    position = runTiming(
      clock,
      () => start,
      () => 50,
      { duration: 30, onEnd },
    )
    position()
    expect(clock.isRunning).toBe(true)
  })
  expect(clock.isRunning).toBe(false)
  start = 50
  expect(position()).toBe(50)
  // The answer above has started the clock again.
  clock.stop()
})
