/*
 * Throws a pager of text-heavy pages to the left again and again on a slowed processor and counts
 * the throws that did not turn exactly one page. Each lost throw is added as one more that a
 * reader would need: 2 lost of 10 give 1.2, just within the limit, and 3 give 1.3.
 */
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
  name: 'Quick throws on a slow phone, with one more for each that has not turned one page, beside the throws alone',
  limit: 1.2,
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
    let lost = 0
    for (let count = 0; count < THROWS; count++) {
      const before = page
      await throwLeft()
      await pause()
      // A throw that turns two pages is lost as well.
      if (page !== before + 1) lost++
    }
    return { ratio: (THROWS + lost) / THROWS, details: `${lost} of ${THROWS} lost` }
  },
} satisfies Benchmark

const pause = () => new Promise(resolve => setTimeout(resolve, PAUSE))
