/**
 * Animations as the pager computes them: in each frame it asks for all its positions again, and a position that moves by
 * itself answers with where it is by then.
 */
import { type Easing, clock as frames } from '../../../host/animation/Clock'

type TimingParams = {
  /** The target is reached. Called at each answer until the clock stops. */
  onEnd?: () => void
  /** False on a clock that another animation drives. */
  startStopClock?: boolean
  /** Milliseconds. */
  duration?: number
  easing?: Easing
}

export const TIMING_DURATION = 300

/** Several animations can share a clock: they begin when it starts. */
export class AnimationClock {
  #end?: () => void
  #elapsed = 0

  /** `onFrame` is called in each frame while the clock runs. */
  constructor(private readonly onFrame: () => void) {}

  get isRunning(): boolean {
    return this.#end !== undefined
  }

  /** Milliseconds since the start; 0 while it stands still. */
  get elapsed(): number {
    return this.#elapsed
  }

  start(): void {
    if (this.isRunning) return
    const start = performance.now()
    this.#end = frames.run(time => {
      // The first frame may have begun before the start.
      this.#elapsed = Math.max(0, time - start)
      this.onFrame()
      return true
    })
  }

  stop(): void {
    this.#end?.()
    this.#end = undefined
    this.#elapsed = 0
  }
}

/** Gives the position on the way from `value` to `dest`, which are read while the clock stands still. */
export function runTiming(
  clock: AnimationClock,
  value: () => number,
  dest: () => number,
  {
    onEnd,
    startStopClock = true,
    duration = TIMING_DURATION,
    easing = progress => progress,
  }: TimingParams = {},
): () => number {
  let from = 0
  let to = 0
  return () => {
    if (!clock.isRunning) {
      from = value()
      to = dest()
      if (startStopClock) clock.start()
    }
    if (clock.elapsed < duration) return from + (to - from) * easing(clock.elapsed / duration)
    onEnd?.()
    if (startStopClock) clock.stop()
    return to
  }
}
