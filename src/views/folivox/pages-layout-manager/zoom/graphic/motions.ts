/** How a single picture moves: softer than pages do, and on by itself once it is let go. */
import { type AnimationClock, runTiming as runLinearTiming } from '../../../../../lib/store/geometry/timing'
import { PlatformUtils } from '../../../../../lib/utils/PlatformUtils'
import type { Value } from '../ZoomGraph'

/** Of the speed, what is left after a millisecond. */
const DECELERATION = { android: 0.99, other: 0.9975 }
/** In layout units a second: slower is standing still. */
export const STILL = 5

const easeInOutCubic = (progress: number) =>
  progress < 0.5 ? 4 * progress ** 3 : 1 - (2 - 2 * progress) ** 3 / 2

export const runTiming: typeof runLinearTiming = (clock, value, dest, options) =>
  runLinearTiming(clock, value, dest, { easing: easeInOutCubic, ...options })

/** Units a second since the last evaluation. Those that follow each other within a millisecond are one moment. */
export function speed(): (value: number) => number {
  let last = { value: 0, time: performance.now() }
  let current = 0
  return value => {
    const time = performance.now()
    const elapsed = time - last.time
    if (elapsed < 1) return current
    current = ((value - last.value) * 1000) / elapsed
    last = { value, time }
    return current
  }
}

/** Goes on with the speed that it starts with, ever slower, from wherever `value` has been held. */
export function runDecay(clock: AnimationClock, value: Value, velocity: () => number): () => number {
  const deceleration = PlatformUtils.isAndroid() ? DECELERATION.android : DECELERATION.other
  let current = 0
  let lastTime = 0
  return () => {
    if (!clock.isRunning) {
      current = velocity()
      lastTime = 0
      clock.start()
    }
    const left = deceleration ** (clock.elapsed - lastTime)
    lastTime = clock.elapsed
    const way = ((current / 1000) * deceleration * (1 - left)) / (1 - deceleration)
    current *= left
    if (Math.abs(current) < STILL) clock.stop()
    return value.value + way
  }
}
