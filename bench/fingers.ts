/** Real touches on a page of the benchmarks, one step a frame. */
import type { CDPSession } from 'playwright-core'
import type { BenchmarkContext } from './Benchmark.ts'

type Place = { x: number; y: number }

/** Milliseconds. */
const FRAME = 16
const REST = 50

/** In layout units; one step a frame. */
const SWIPE = { from: 800, to: 200, step: 40 }
const THROW = { from: 390, to: 20, steps: 4 }

/** Two fingers around this place, each so far from it to both sides; and one that begins there. */
const PINCH = { x: 206, y: 400, near: 40, far: 150, steps: 45 }
const DRAG = { width: 120, height: 160, steps: 45 }

export function fingersOn(
  devtools: CDPSession,
): Pick<BenchmarkContext, 'swipeUp' | 'throwLeft' | 'pinch' | 'drag'> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: Place[]) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: places.map((place, id) => ({ ...place, id })),
    })
  const nextFrame = () => new Promise(resolve => setTimeout(resolve, FRAME))
  const pairAt = (distance: number): [Place, Place] => [
    { x: PINCH.x - distance, y: PINCH.y - distance },
    { x: PINCH.x + distance, y: PINCH.y + distance },
  ]

  return {
    async swipeUp() {
      await touch('touchStart', { x: 200, y: SWIPE.from })
      for (let y = SWIPE.from; y > SWIPE.to; y -= SWIPE.step) {
        await touch('touchMove', { x: 200, y })
        await nextFrame()
      }
      await touch('touchEnd')
    },
    async throwLeft() {
      const { from, to, steps } = THROW
      // Nobody waits for a page that is slow to take them.
      const moves = [touch('touchStart', { x: from, y: 200 })]
      for (let step = 1; step <= steps; step++) {
        await nextFrame()
        moves.push(touch('touchMove', { x: from + ((to - from) * step) / steps, y: 200 }))
      }
      await Promise.all([...moves, touch('touchEnd')])
    },
    async pinch() {
      await touch('touchStart', ...pairAt(PINCH.near))
      for (let step = 1; step <= PINCH.steps; step++) {
        await nextFrame()
        await touch('touchMove', ...pairAt(PINCH.near + ((PINCH.far - PINCH.near) * step) / PINCH.steps))
      }
      // Or the browser would keep the lift back until the frame that the last move waits for.
      await new Promise(resolve => setTimeout(resolve, REST))
      await touch('touchEnd')
    },
    async drag() {
      await touch('touchStart', PINCH)
      for (let step = 1; step <= DRAG.steps; step++) {
        await nextFrame()
        const turn = (2 * Math.PI * step) / DRAG.steps
        // Back to its beginning, slowly at the end, so that nothing glides on.
        const x = PINCH.x + (DRAG.width * (1 - Math.cos(turn))) / 2
        await touch('touchMove', { x, y: PINCH.y - DRAG.height * Math.sin(turn / 2) ** 2 })
      }
      await touch('touchEnd')
    },
  }
}
