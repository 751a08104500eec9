/*
 * Measures the opening of an article with openArticles, in the same view that the pager's
 * benchmark uses.
 */
import type { Benchmark } from './Benchmark.ts'
import { openArticles } from './openArticle.ts'
import { VIEW } from './openPager.ts'

export default {
  name: 'From the tap on an article to its painted text, beside the same text as a plain page in a frame',
  limit: 3,
  run: ({ paper }) => openArticles(paper, VIEW),
} satisfies Benchmark
