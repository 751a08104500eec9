/**
 * Numbers that are computed together: when one of them was changed from outside, and in each frame while a clock runs.
 * What the app must hear of leaves after the frame.
 */
import { clock as frames } from '../../../../host/animation/Clock'
import { AnimationClock } from '../../../../lib/store/geometry/timing'

export type Value = { value: number }

/** In one frame. */
const MOST_EVALUATIONS = 10

export class ZoomGraph {
  /** Told when the numbers begin to move by themselves, and when they have come to rest. */
  onMove?: (isMoving: boolean) => void

  readonly #values: (Value & { before: number })[] = []
  readonly #clocks: AnimationClock[] = []
  readonly #changes = frames.number(0)
  readonly #stopWatching = frames.watch([this.#changes], () => this.evaluate())
  #hasEnded = false
  #reports: (() => void)[] = []
  #evaluation = 0
  #isDue = false
  #isMoving = false

  /** `compute` runs for the first time in the next frame. */
  constructor(private readonly compute: () => void) {
    this.change()
  }

  end(): void {
    this.#stopWatching()
    for (const clock of this.#clocks) clock.stop()
    this.#hasEnded = true
  }

  value(initial: number): Value {
    const value = { value: initial, before: initial }
    this.#values.push(value)
    return value
  }

  clock(): AnimationClock {
    const clock = new AnimationClock(() => this.change())
    this.#clocks.push(clock)
    return clock
  }

  /** Asked as often as one likes, the answer is found once in each evaluation. */
  once<Answer>(find: () => Answer): () => Answer {
    let evaluation = -1
    let answer: Answer
    return () => {
      if (evaluation !== this.#evaluation) {
        evaluation = this.#evaluation
        answer = find()
      }
      return answer
    }
  }

  /** True only in the first of the evaluations in which the condition holds. To be asked in each. */
  onceWhen(condition: () => boolean): () => boolean {
    let held = false
    return () => {
      const begins = condition() && !held
      held = condition()
      return begins
    }
  }

  /** A value was set from outside: all are computed in the next frame. */
  change(): void {
    this.#isDue = true
    this.#changes.set(this.#changes.value + 1)
  }

  /** Computes what is still to be computed, before the values of another moment take its place. */
  flush(): void {
    if (this.#isDue) this.evaluate()
  }

  /** Until nothing changes any more, or only with time. */
  evaluate(): void {
    this.#isDue = false
    let isMoving = this.#computeOnce()
    for (let time = 1; isMoving && !this.#isRunning(); time++) {
      if (time === MOST_EVALUATIONS) {
        this.change()
        return
      }
      isMoving = this.#computeOnce()
    }
    if (isMoving === this.#isMoving) return
    this.#isMoving = isMoving
    this.onMove?.(isMoving)
  }

  #computeOnce(): boolean {
    this.#evaluation++
    const wasRunning = this.#isRunning()
    for (const value of this.#values) value.before = value.value
    this.compute()
    return (
      wasRunning || this.#isRunning() || this.#values.some(({ value, before }) => !Object.is(value, before))
    )
  }

  /** A call into the app, in one task with all others of the frame: it takes no time from that. */
  report(call: () => void): void {
    this.#reports.push(call)
    if (this.#reports.length === 1) setTimeout(() => this.#deliver())
  }

  #deliver(): void {
    for (const call of this.#reports.splice(0)) {
      try {
        if (!this.#hasEnded) call()
      } catch (error) {
        reportError(error)
      }
    }
  }

  #isRunning(): boolean {
    return this.#clocks.some(({ isRunning }) => isRunning)
  }
}
