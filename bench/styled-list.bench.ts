import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { Css } from '../src/views/shared/css/Css.tsx'
import type { Benchmark, BenchmarkContext } from './Benchmark.ts'
import { PlainList, StyledList } from './StyledList.tsx'

/** Milliseconds. */
const LATE = 20
const SWIPES = 12
/** Each list in turn, so that what else the machine does slows down both. */
const ROUNDS = 3

export default {
  name: 'Frames later than 20 ms while a finger scrolls 1,000 styled rows, beside the list without the kit',
  async run({ swipeUp }) {
    Css.applyCustomStyles({ themes: { darkTheme: { default: 1 } } })
    const styled: number[] = []
    const plain: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      styled.push(...(await scroll(StyledList, swipeUp)))
      plain.push(...(await scroll(PlainList, swipeUp)))
    }
    return { details: `${lateShare(styled)} against ${lateShare(plain)}` }
  },
} satisfies Benchmark

/** The time that each frame took. */
async function scroll(List: typeof PlainList, swipeUp: BenchmarkContext['swipeUp']): Promise<number[]> {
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
  for (let swipe = 0; swipe < SWIPES; swipe++) await swipeUp()
  isScrolling = false
  if (!place.firstElementChild?.scrollTop) throw new Error('The list was not scrolled')
  root.unmount()
  place.remove()
  return frames
}

function lateShare(frames: number[]): string {
  const late = frames.filter(time => time > LATE).length
  return `${((100 * late) / frames.length).toFixed(1)} % of ${frames.length}`
}
