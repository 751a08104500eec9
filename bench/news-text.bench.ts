/*
 * Measures in turns how long an article of the news takes from a tap to its first painted content,
 * and how long the same HTML takes in a bare frame. Each round mounts the article screen anew and
 * takes it down before the plain page starts, so that the two never compete. The medians of both
 * series give the ratio.
 */
import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { GlobalConfig } from '../src/lib/core/GlobalConfig.ts'
import { getRssIndexManager } from '../src/lib/core/Services.ts'
import { openPaper } from '../src/lib/core/testPaper.ts'
import { RssContentHelper } from '../src/lib/news/content/RssContentHelper.ts'
import { DeviceUtils } from '../src/lib/utils/DeviceUtils.ts'
import { ArticleScreen } from '../src/views/rss/article/ArticleScreen.tsx'
import { BaseWebView } from '../src/views/shared/webview/BaseWebView.tsx'
import type { Benchmark } from './Benchmark.ts'
import { median } from './median.ts'
import { VIEW } from './openPager.ts'
import { nextPainting } from './painting.ts'
import { showPlainPage } from './plainPage.ts'

const ROUNDS = 9
/** Milliseconds in which everything comes to rest. */
const PAUSE = 1500

/** As with the printed edition's articles, the plain page doesn't profit from what the app has prepared. */
export default {
  name: 'From the tap on an item of the news to its painted text, beside the same text as a plain page in a frame',
  limit: 3,
  async run({ paper }) {
    await openPaper(paper, 'sample')
    await getRssIndexManager().init()
    await RssContentHelper.download('', true)
    await GlobalConfig.initCustomFonts()
    DeviceUtils.screenDimensions = { ...VIEW, isPortrait: true }
    DeviceUtils.setSafeAreaFromScreenDimensions()
    const items = (await RssContentHelper.getArticlesByCategory('News')).filter(item =>
      item.isVisibleOnFullscreen(),
    )
    // The longest text, so that the work on the content weighs most. `toSorted` leaves `items` in
    // its order, which the screen gets as well.
    const item = items.toSorted((a, b) => b.html.length - a.html.length)[0]
    if (!item) throw new Error('The news are empty')

    const place = document.body.appendChild(document.createElement('div'))
    place.style.cssText = `position: fixed; inset: 0; display: flex; width: ${VIEW.width}px; height: ${VIEW.height}px`
    // The screen gets no real navigator. `addListener` has to return a function, since callers use
    // it to unsubscribe.
    const navigation = { addListener: () => () => {} } as never
    const times = { item: [] as number[], plain: [] as number[] }
    for (let round = 0; round < ROUNDS; round++) {
      const endExpectation = BaseWebView.expectTexts()
      await pause()
      const start = performance.now()
      const root = createRoot(place)
      const props = { navigation, route: { params: { items, item } } }
      // Listens before the tap: the message of a painting that came earlier would be lost, and the
      // wait would never end.
      const painted = nextPainting()
      tap(() => root.render(createElement(ArticleScreen, props)))
      await painted
      times.item.push(performance.now() - start)
      await pause()
      // Unmounted before the plain page is shown, or a late painting in the article could be taken
      // for that of the plain frame.
      root.unmount()
      endExpectation()
      await pause()
      times.plain.push(await showPlainPage(item.html))
    }
    const [ours, plain] = [median(times.item), median(times.plain)]
    return { ratio: ours / plain, details: `${Math.round(ours)} ms against ${Math.round(plain)} ms` }
  },
} satisfies Benchmark

const pause = () => new Promise(resolve => setTimeout(resolve, PAUSE))

/** What a tap changes is drawn at once. */
function tap(onPress: () => void): void {
  // React draws updates from within a click event without delay, while others may wait for its
  // scheduler. The button need not be in the document for its handler to run.
  const tile = document.createElement('button')
  tile.onclick = onPress
  tile.click()
}
