/** Values computed once a frame, outside React, and written straight to the elements. */

export type Easing = (progress: number) => number
export type Timing = { to: number; duration: number; easing?: Easing; onEnd?: (finished: boolean) => void }

export interface AnimatedNumber {
  readonly value: number
  set(value: number): void
  /** Ends a running animation of this value, whose `onEnd` gets false. */
  animate(timing: Timing): void
  stop(): void
  /** Called at most once a frame, after all values of the frame are computed. */
  listen(listener: (value: number) => void): () => void
}

export interface Clock {
  number(initial: number): AnimatedNumber
  /** `step` runs each frame until it returns false. */
  run(step: (time: number) => boolean): () => void
}
