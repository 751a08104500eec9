/**
 * A view with a layer of its own is moved and scaled as the picture that the browser has of it: quick, but no sharper
 * than it was. Without one it is drawn anew at its size.
 */
import type { HostInstance } from 'react-native'
import { runEachFrame } from './frames.ts'

export function setOwnLayer(view: HostInstance | null, hasOwn: boolean): void {
  // In the browser a view's handle is its element.
  const element = view as unknown as HTMLElement | null
  if (element) element.style.willChange = hasOwn ? 'translate, scale' : ''
}

/** At less than this part of its size a picture has far more to it than can be seen, and all that comes into view is drawn as large. */
const TOO_LARGE = 0.6

/** The layer of a view while it moves. A view that shrinks on the way is drawn anew from time to time. */
export class MovingLayer {
  #isMoving = false
  /** The scale at which the picture was made. */
  #scale = 1
  #endRedrawing?: () => void

  constructor(private readonly view: HostInstance) {}

  start(scale: number): void {
    this.#isMoving = true
    this.#scale = scale
    setOwnLayer(this.view, true)
  }

  /** To be told of each new scale. */
  follow(scale: number): void {
    if (!this.#isMoving || scale > this.#scale * TOO_LARGE) return
    this.#scale = scale
    setOwnLayer(this.view, false)
    this.#endRedrawing?.()
    let frames = 0
    this.#endRedrawing = runEachFrame(() => {
      // The first frame draws it, the next one moves it again.
      if (++frames < 2) return true
      setOwnLayer(this.view, true)
      return false
    })
  }

  stop(): void {
    this.#isMoving = false
    this.#endRedrawing?.()
    setOwnLayer(this.view, false)
  }
}
