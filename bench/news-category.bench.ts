/*
 * Fills the news with many items, then times how long the app takes to get one category's articles
 * against merely reading that category's rows.
 */
import { RssContentHelper } from '../src/lib/news/content/RssContentHelper.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'
import { CATEGORIES, ITEMS, openLargeNews, readRows } from './newsContent.ts'

export default {
  name: `The items of one category of the news out of ${ITEMS} in ${CATEGORIES}, against its rows`,
  limit: 3,
  async run({ paper }) {
    // Awaited before the comparison, so that filling the news is not measured.
    await openLargeNews(paper)
    return compare(
      () => RssContentHelper.getArticlesByCategory('Category 1'),
      () => readRows('Category 1'),
      15,
    )
  },
} satisfies Benchmark
