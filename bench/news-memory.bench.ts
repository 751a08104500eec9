/*
 * Mounts a long grid of pictured news tiles and scrolls through it twice, reading memory and
 * element count after each stretch. Both readings come from one mounted root, so the second holds
 * whatever the first stretch left behind. The larger of the two growth ratios counts: near 1,
 * tiles that have gone by give back what they took.
 */
import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { RssContentHelper } from '../src/lib/news/content/RssContentHelper.ts'
import type { Benchmark } from './Benchmark.ts'
import { gridOf } from './NewsTiles.tsx'
import { openPicturedNews } from './newsContent.ts'

const [FIRST, ALL] = [200, 2000]
/** A view's height each time, and milliseconds to draw what has come. */
const [STEP, PAUSE] = [800, 60]
/** Milliseconds in which what has gone out of sight makes way. */
const REST = 2000

export default {
  name: `Memory and elements after ${ALL} tiles of the news have gone by, beside those after the first ${FIRST}`,
  limit: 1.5,
  async run({ usedMemory, ...servers }) {
    await openPicturedNews(servers, ALL + FIRST)
    const items = await RssContentHelper.getArticlesByCategory('News')
    const place = document.body.appendChild(document.createElement('div'))
    place.style.cssText = 'display: flex; height: 100vh'
    const root = createRoot(place)
    root.render(createElement(gridOf(items)))
    await pause(REST)
    // Known by its computed style alone, so it can be looked for only once React has drawn, which
    // `render` itself does not wait for.
    const list = [...place.querySelectorAll('*')].find(view => getComputedStyle(view).overflowY === 'auto')
    if (!list) throw new Error('The list does not scroll')

    const scrollPast = async (tiles: number) => {
      // The tiles' share of the whole height: 200 of 2,200 items end at an eleventh of it. The
      // second call goes on from where the first stopped.
      const end = (list.scrollHeight * tiles) / items.length
      for (let offset = list.scrollTop; offset < end; offset += STEP) {
        list.scrollTop = offset
        await pause(PAUSE)
      }
      await pause(REST)
      return usedMemory()
    }
    const [first, last] = [await scrollPast(FIRST), await scrollPast(ALL)]
    root.unmount()
    return {
      ratio: Math.max(last.bytes / first.bytes, last.elements / first.elements),
      details: `${describe(last)} against ${describe(first)}`,
    }
  },
} satisfies Benchmark

const pause = (time: number) => new Promise(resolve => setTimeout(resolve, time))

const describe = ({ bytes, elements }: { bytes: number; elements: number }) =>
  `${(bytes / 2 ** 20).toFixed(1)} MB, ${elements} elements`
