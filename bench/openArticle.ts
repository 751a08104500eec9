/** Opens an article again and again, in turns with the same text as a plain page. */
import { createElement, createRef } from 'react'
import { createRoot } from 'react-dom/client'
import { getEpaperLayoutConfig } from '../src/lib/buttons/EpaperLayoutConfig.ts'
import { GlobalConfig } from '../src/lib/core/GlobalConfig.ts'
import { getActivePSetup, getFolivoxConfig } from '../src/lib/core/Services.ts'
import { DeviceUtils } from '../src/lib/utils/DeviceUtils.ts'
import { FolivoxArticle } from '../src/views/folivox/article/FolivoxArticle.ts'
import { FolivoxLayoutManager } from '../src/views/folivox/layout/FolivoxLayoutManager.tsx'
import { median } from './median.ts'
import { openPager } from './openPager.ts'
import { nextPainting } from './painting.ts'
import { showPlainPage } from './plainPage.ts'

const ROUNDS = 9
/** Milliseconds in which everything comes to rest. */
const PAUSE = 1500

/**
 * While an issue is open, the app keeps a frame ready for the next article. The plain page is measured without an open issue:
 * its frame starts from nothing, and doesn't profit from what the app has prepared. How long it takes when it does is told
 * beside that.
 */
export async function openArticles(
  paper: string,
  screen: { width: number; height: number },
): Promise<{ ratio: number; details: string }> {
  const { manager, page } = await openPager(paper)
  await getFolivoxConfig().init()
  // On tablets it could stand beside the pages.
  getFolivoxConfig().setFullscreen(true, true)
  await getEpaperLayoutConfig().init(getActivePSetup(), 0, false)
  DeviceUtils.screenDimensions = { ...screen, isPortrait: screen.height > screen.width }
  DeviceUtils.setSafeAreaFromScreenDimensions()
  await GlobalConfig.initCustomFonts()
  await FolivoxArticle.initArticleTextCss()
  const article = page.getArticles().find(article => article.isText())
  if (!article) throw new Error('The page has no article')

  const place = document.body.appendChild(document.createElement('div'))
  place.style.cssText = `position: fixed; inset: 0; display: flex; width: ${screen.width}px; height: ${screen.height}px`
  const navigation = { navigate: () => {} }
  const times = { article: [] as number[], plain: [] as number[], prepared: [] as number[] }
  // In turns, so that what else the machine does slows down all of them.
  for (let round = 0; round < ROUNDS; round++) {
    const reader = createRef<FolivoxLayoutManager>()
    const root = createRoot(place)
    root.render(
      createElement(FolivoxLayoutManager, { ref: reader, navigation, currentNewspaperManager: manager }),
    )
    await pause()
    const start = performance.now()
    const painted = nextPainting()
    reader.current?.articles.onIndexOpenArticle(article)
    await painted
    times.article.push(performance.now() - start)
    await pause()
    reader.current?.onItemPress({ action: 'closeArticle' }, { fromFooter: false })
    await pause()
    times.prepared.push(await showPlainPage(article.getHtml()))
    root.unmount()
    await pause()
    times.plain.push(await showPlainPage(article.getHtml()))
  }
  const ours = median(times.article)
  const plain = median(times.plain)
  const details = [ours, plain, median(times.prepared)].map(time => `${Math.round(time)} ms`)
  return {
    ratio: ours / plain,
    details: `${details[0]} against ${details[1]}, or ${details[2]} beside an open issue`,
  }
}

const pause = () => new Promise(resolve => setTimeout(resolve, PAUSE))
