/** Values computed once a frame, outside React, and written straight to the elements. */
import type { HostInstance } from 'react-native'
import { runEachFrame, watchChanges } from './frames.ts'
import { MovingNumber } from './MovingNumber.ts'

export type Easing = (progress: number) => number
/** Milliseconds; linear without an easing. */
export type Timing = { to: number; duration: number; easing?: Easing; onEnd?: (finished: boolean) => void }

export interface AnimatedNumber {
  readonly value: number
  /** Ends a running animation, whose `onEnd` gets false. */
  set(value: number): void
  /** Takes the place of a running animation, whose `onEnd` gets false. */
  animate(timing: Timing): void
  stop(): void
  /** Called at most once a frame, after all values of the frame are computed. */
  listen(listener: (value: number) => void): () => void
}

/** Lengths in layout units, the rotation in degrees, about the middle. */
export type DrawnStyle = {
  translateX?: number
  translateY?: number
  scale?: number
  rotate?: number
  opacity?: number
  width?: number
  height?: number
  top?: number
  bottom?: number
  left?: number
  right?: number
  /** Where lines begin, and where they end. */
  start?: number
  end?: number
}

export interface Clock {
  number(initial: number): AnimatedNumber
  /** `step` runs each frame until it returns false. */
  run(step: (time: number) => boolean): () => void
  /**
   * Runs `compute` once in each frame in which one of the numbers changed. Computations run in the order of their
   * registration, so one may set numbers that a later one reads.
   */
  watch(numbers: readonly AnimatedNumber[], compute: () => void): () => void
  /** Draws a view by these numbers, now and at each change. React must not set the same parts of its style. */
  bind(
    view: HostInstance | HTMLElement,
    numbers: readonly AnimatedNumber[],
    style: () => DrawnStyle,
  ): () => void
}

export const clock: Clock = {
  number: initial => new MovingNumber(initial),
  run: runEachFrame,
  watch: watchChanges,
  bind(view, numbers, style) {
    // In the browser a view's handle is its element.
    const element = view as HTMLElement
    const drawView = () => draw(element, style())
    drawView()
    return watchChanges(numbers, drawView)
  },
}

function draw(
  { style }: HTMLElement,
  { translateX, translateY, scale, rotate, opacity, ...box }: DrawnStyle,
) {
  if (translateX !== undefined || translateY !== undefined)
    style.translate = `${translateX ?? 0}px ${translateY ?? 0}px`
  if (scale !== undefined) style.scale = String(scale)
  if (rotate !== undefined) style.rotate = `${rotate}deg`
  if (opacity !== undefined) {
    style.opacity = String(opacity)
    // A wheel would turn on in what nobody sees.
    style.display = opacity > 0 ? '' : 'none'
  }
  for (const [side, length] of Object.entries(box)) style.setProperty(cssName(side), `${length}px`)
}

function cssName(side: string): string {
  return side === 'start' || side === 'end' ? `inset-inline-${side}` : side
}
