/*
 * Measures with openArticles how long an article takes to open at the size of a tablet, and passes
 * on its result unchanged.
 */
import { setLaunchSettings } from '../src/host/launch/LaunchSettings.ts'
import type { Benchmark } from './Benchmark.ts'
import { openArticles } from './openArticle.ts'

const TABLET = { width: 1180, height: 820 }

export default {
  name: 'From the tap on an article to its painted columns on a tablet, beside the same text as a plain page in a frame',
  limit: 3,
  async run({ paper }) {
    // Comes first, so that the setting is in place before any article opens.
    setLaunchSettings({ tablet: true })
    return openArticles(paper, TABLET)
  },
} satisfies Benchmark
