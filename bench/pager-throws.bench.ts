import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { ViewPager } from '../src/views/shared/pager/ViewPager.tsx'
import type { Benchmark } from './Benchmark.ts'
import { VIEW } from './openPager.ts'

const THROWS = 10
/** Of the processor, as on a phone of five years ago. */
const SLOWNESS = 6
/** Milliseconds in which a page comes to rest. */
const PAUSE = 1500
const LINES = Array.from({ length: 500 }, (_, line) => line)

export default {
  name: `Pages that a slow phone turns for each of ${THROWS} quick throws`,
  limit: 1,
  async run({ throwLeft, slowDown }) {
    const place = document.body.appendChild(document.createElement('div'))
    place.style.cssText = `position: fixed; inset: 0; display: flex; width: ${VIEW.width}px; height: ${VIEW.height}px`
    let page = 0
    createRoot(place).render(
      createElement(ViewPager<number>, {
        data: Array.from({ length: 3 * THROWS }, (_, index) => index),
        renderPage: index => LINES.map(line => createElement('p', { key: line }, `${index}: ${line}`)),
        onPageChange: index => {
          page = index
        },
      }),
    )
    await slowDown(SLOWNESS)
    await pause()
    for (let count = 0; count < THROWS; count++) {
      await throwLeft()
      await pause()
    }
    if (page < THROWS) throw new Error(`Only ${page} throws have turned a page`)
    return { ratio: page / THROWS, details: `${page} pages` }
  },
} satisfies Benchmark

const pause = () => new Promise(resolve => setTimeout(resolve, PAUSE))
