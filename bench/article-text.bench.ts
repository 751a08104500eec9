import { ArticleText } from '../src/views/folivox/article/textview/ArticleText.tsx'
import type { Benchmark } from './Benchmark.ts'
import { openArticles } from './openArticle.ts'
import { VIEW } from './openPager.ts'

export default {
  name: 'From the tap on an article to its text, beside the same text as a plain page in a frame',
  limit: 2,
  run: ({ paper }) => openArticles(paper, VIEW, nextText),
} satisfies Benchmark

/** Documents tell their text as soon as it is there. */
function nextText(): Promise<void> {
  const { takeShownText } = ArticleText.prototype
  return new Promise(resolve => {
    ArticleText.prototype.takeShownText = function (text) {
      takeShownText.call(this, text)
      ArticleText.prototype.takeShownText = takeShownText
      resolve()
    }
  })
}
