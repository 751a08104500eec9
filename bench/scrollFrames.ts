/** The frames of a list that a finger scrolls. */
import { type ComponentType, createElement } from 'react'
import { createRoot } from 'react-dom/client'
import type { BenchmarkContext } from './Benchmark.ts'

/** Milliseconds. */
const LATE = 20

/** The time that each frame took. */
export async function scrollFrames(
  List: ComponentType,
  swipeUp: BenchmarkContext['swipeUp'],
  swipes: number,
): Promise<number[]> {
  const place = document.body.appendChild(document.createElement('div'))
  place.style.cssText = 'display: flex; height: 100vh'
  const root = createRoot(place)
  root.render(createElement(List))
  await new Promise(resolve => setTimeout(resolve, 1000))

  const frames: number[] = []
  let last = performance.now()
  let isScrolling = true
  const measure = (time: number) => {
    frames.push(time - last)
    last = time
    if (isScrolling) requestAnimationFrame(measure)
  }
  requestAnimationFrame(measure)
  for (let swipe = 0; swipe < swipes; swipe++) await swipeUp()
  isScrolling = false
  if (![...place.querySelectorAll('*')].some(element => element.scrollTop > 0))
    throw new Error('The list was not scrolled')
  root.unmount()
  place.remove()
  return frames
}

/** So many frames in a hundred nobody sees: a single late one doesn't decide, and a perfect run can be divided by. */
const UNSEEN = 1

export const lateRatio = (ours: number[], theirs: number[]) =>
  (percentLate(ours) + UNSEEN) / (percentLate(theirs) + UNSEEN)

export const lateShare = (frames: number[]) => `${percentLate(frames).toFixed(1)} % of ${frames.length}`

const percentLate = (frames: number[]) => (100 * frames.filter(time => time > LATE).length) / frames.length
