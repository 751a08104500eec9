import { RssContentHelper } from '../src/lib/news/content/RssContentHelper.ts'
import { RssContentManager } from '../src/lib/news/content/RssContentManager.ts'
import type { Benchmark } from './Benchmark.ts'
import { gridOf, picturesOf } from './NewsTiles.tsx'
import { openPicturedNews } from './newsContent.ts'
import { lateRatio, lateShare, scrollFrames } from './scrollFrames.ts'

const ITEMS = 500
const SWIPES = 12
const ROUNDS = 4
/** Milliseconds in which a list glides on. */
const GLIDE = 300

export default {
  name: `Frames later than 20 ms while a finger throws ${ITEMS} items of the news, beside their pictures in a plain page`,
  limit: 1.5,
  async run({ swipeUp, ...servers }) {
    await openPicturedNews(servers, ITEMS)
    const throwUp = async () => {
      await swipeUp()
      await new Promise(resolve => setTimeout(resolve, GLIDE))
    }
    const frames = { news: [] as number[], pictures: [] as number[] }
    // In turns, so that what else the machine does slows down both.
    for (let round = 0; round < ROUNDS; round++) {
      // The browser has seen no picture yet, or whoever comes second would find them decoded.
      await RssContentManager.openTransaction(`UPDATE article SET ar_image = ar_image || '_${round}'`)
      const items = await RssContentHelper.getArticlesByCategory('News')
      frames.news.push(...(await scrollFrames(gridOf(items), throwUp, SWIPES)))
      frames.pictures.push(...(await scrollFrames(picturesOf(items), throwUp, SWIPES)))
    }
    return {
      ratio: lateRatio(frames.news, frames.pictures),
      details: `${lateShare(frames.news)} against ${lateShare(frames.pictures)}`,
    }
  },
} satisfies Benchmark
