import { createElement, createRef } from 'react'
import { createRoot } from 'react-dom/client'
import { getEpaperLayoutConfig, getFolivoxConfig } from '../src/lib/core/Services.ts'
import { DeviceUtils } from '../src/lib/utils/DeviceUtils.ts'
import { FolivoxArticle } from '../src/views/folivox/article/FolivoxArticle.ts'
import { ArticleText } from '../src/views/folivox/article/textview/ArticleText.tsx'
import { FolivoxLayoutManager } from '../src/views/folivox/layout/FolivoxLayoutManager.tsx'
import type { Benchmark } from './Benchmark.ts'
import { openPager, VIEW } from './openPager.ts'

const ROUNDS = 9
/** Milliseconds in which everything comes to rest. */
const PAUSE = 1500

export default {
  name: 'From the tap on an article to its text, beside the same text as a plain page in a frame',
  limit: 2,
  async run({ paper }) {
    const { manager, page } = await openPager(paper)
    await getFolivoxConfig().init()
    await getEpaperLayoutConfig().init('sample', 0, false)
    DeviceUtils.screenDimensions = { ...VIEW, isPortrait: true }
    DeviceUtils.setSafeAreaFromScreenDimensions()
    await FolivoxArticle.initArticleTextCss()
    const article = page.getArticles().find(article => article.isText())
    if (!article) throw new Error('The page has no article')

    const place = document.body.appendChild(document.createElement('div'))
    place.style.cssText = `position: fixed; inset: 0; display: flex; width: ${VIEW.width}px; height: ${VIEW.height}px`
    const reader = createRef<FolivoxLayoutManager>()
    const navigation = { navigate: () => {} }
    createRoot(place).render(
      createElement(FolivoxLayoutManager, { ref: reader, navigation, currentNewspaperManager: manager }),
    )
    await pause()

    const times = { article: [] as number[], plain: [] as number[] }
    // In turns, so that what else the machine does slows down both.
    for (let round = 0; round < ROUNDS; round++) {
      const start = performance.now()
      const shown = nextText()
      reader.current?.articles.onIndexOpenArticle(article)
      await shown
      times.article.push(performance.now() - start)
      await pause()
      reader.current?.onItemPress({ action: 'closeArticle' }, { fromFooter: false })
      await pause()
      times.plain.push(await showPlainPage(article.getHtml()))
    }
    const [ours, plain] = [median(times.article), median(times.plain)]
    return { ratio: ours / plain, details: `${Math.round(ours)} ms against ${Math.round(plain)} ms` }
  },
} satisfies Benchmark

const pause = () => new Promise(resolve => setTimeout(resolve, PAUSE))

const median = (times: readonly number[]) => times.toSorted((a, b) => a - b)[times.length >> 1] ?? Number.NaN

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

/** In milliseconds. */
async function showPlainPage(text: string): Promise<number> {
  const start = performance.now()
  const frame = document.createElement('iframe')
  frame.sandbox.add('allow-scripts')
  frame.style.cssText = `position: fixed; inset: 0; width: ${VIEW.width}px; height: ${VIEW.height}px`
  frame.srcdoc = `<!doctype html><body>${text}<script>parent.postMessage(document.body.innerText, '*')</script>`
  const shown = new Promise<void>(resolve => {
    const listen = ({ source }: MessageEvent) => {
      if (source !== frame.contentWindow) return
      removeEventListener('message', listen)
      resolve()
    }
    addEventListener('message', listen)
  })
  document.body.append(frame)
  await shown
  const time = performance.now() - start
  frame.remove()
  return time
}
