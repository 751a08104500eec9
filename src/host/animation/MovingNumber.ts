/** A number that is set, or moves along a curve from where it is to where it shall be. */
import type { AnimatedNumber, Timing } from './Clock.ts'
import { afterSteps, reportChange, runEachFrame, watchChanges } from './frames.ts'

type Animation = { end: () => void; onEnd: Timing['onEnd'] }

export class MovingNumber implements AnimatedNumber {
  #value: number
  #running?: Animation

  constructor(initial: number) {
    this.#value = initial
  }

  get value(): number {
    return this.#value
  }

  /**
   * The value moves before the animation is broken off, so an `onEnd` that reads the number finds
   * the new one.
   */
  set(value: number): void {
    this.#move(value)
    this.stop()
  }

  animate({ to, duration, easing = progress => progress, onEnd }: Timing): void {
    const from = this.#value
    const start = performance.now()
    const replaced = this.#running
    const end = runEachFrame(time => {
      // The frame may have begun before the call.
      const progress = Math.max(0, time - start) / duration
      // With a duration of 0 the quotient is NaN or Infinity. Neither is below 1, so the number
      // lands on its target in the next frame.
      if (progress < 1) {
        this.#move(from + (to - from) * easing(progress))
        return true
      }
      this.#running = undefined
      this.#move(to)
      if (onEnd) afterSteps(() => onEnd(true))
      return false
    })
    // The new animation is in place before the replaced one is told, so a `stop` from that `onEnd`
    // ends the new one.
    this.#running = { end, onEnd }
    breakOff(replaced)
  }

  stop(): void {
    const stopped = this.#running
    this.#running = undefined
    breakOff(stopped)
  }

  listen(listener: (value: number) => void): () => void {
    return watchChanges([this], () => listener(this.#value))
  }

  /**
   * An equal value reports nothing, so it causes no computation and no frame.
   */
  #move(value: number) {
    if (value === this.#value) return
    this.#value = value
    reportChange(this)
  }
}

function breakOff(animation: Animation | undefined) {
  animation?.end()
  animation?.onEnd?.(false)
}
