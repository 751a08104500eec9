/*
 * Opens the news side once, then switches between two of its entries and times each switch until
 * the pictures in view have loaded. The same pictures then go into a plain page, which is timed
 * until its load event. Every round first changes all picture addresses in the database, so
 * neither side can draw on what an earlier round has loaded.
 */
import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { LiveConfig } from '../src/lib/core/LiveConfig.ts'
import { getUserSettings } from '../src/lib/core/Services.ts'
import { RssContentManager } from '../src/lib/news/content/RssContentManager.ts'
import { DeviceUtils } from '../src/lib/utils/DeviceUtils.ts'
import type { Benchmark } from './Benchmark.ts'
import { median } from './median.ts'
import { NewsSide } from './NewsTiles.tsx'
import { openPicturedNews } from './newsContent.ts'
import { VIEW } from './openPager.ts'
import { showPlainPage } from './plainPage.ts'

const ROUNDS = 9
/** Milliseconds in which everything comes to rest. */
const PAUSE = 1500
const PATIENCE = 20_000
const CATEGORIES = ['News', 'Football'] as const
/**
 * Pressed in turns, even rounds the first and odd rounds the second, so that each press leaves the
 * entry opened the round before.
 */
const ENTRIES = ['Sport', 'Front page']

export default {
  name: 'From the tap on a category to its first tiles with pictures, beside a plain page with these pictures',
  limit: 3.5,
  async run(servers) {
    await openPicturedNews(servers, 60, CATEGORIES)
    LiveConfig.init()
    LiveConfig.setRssStartingUp(false)
    await getUserSettings().init()
    getUserSettings().tutorialAlreadyShowTrue()
    DeviceUtils.screenDimensions = { ...VIEW, isPortrait: true }
    DeviceUtils.setSafeAreaFromScreenDimensions()
    const place = document.body.appendChild(document.createElement('div'))
    place.style.cssText = `position: fixed; inset: 0; display: flex; width: ${VIEW.width}px; height: ${VIEW.height}px`
    createRoot(place).render(createElement(NewsSide))
    await pause()

    const times = { news: [] as number[], plain: [] as number[] }
    for (let round = 0; round < ROUNDS; round++) {
      // No browser has seen them yet.
      await RssContentManager.openTransaction(`UPDATE article SET ar_image = ar_image || '_${round}'`)
      // The way to the entries is opened and comes to rest before the clock starts; only the press
      // on the entry itself is timed.
      press(place, 'Categories')
      await pause()
      const start = performance.now()
      press(place, ENTRIES[round % ENTRIES.length] ?? '')
      let pictures: string[] = []
      // None of the entry that was open, nor what this one showed the last time.
      while (pictures.length === 0 || pictures.some(picture => !picture.endsWith(`_${round}`))) {
        if (performance.now() - start > PATIENCE) throw new Error('The pictures do not come')
        // Looks once a frame, so a time is exact to about one frame.
        await new Promise(requestAnimationFrame)
        pictures = shownPictures(place)
      }
      times.news.push(performance.now() - start)
      await pause()
      times.plain.push(await showPlainPage(pictures.map(asPlain).join(''), 'pictures'))
    }
    const [ours, plain] = [median(times.news), median(times.plain)]
    return { ratio: ours / plain, details: `${Math.round(ours)} ms against ${Math.round(plain)} ms` }
  },
} satisfies Benchmark

const pause = () => new Promise(resolve => setTimeout(resolve, PAUSE))

function press(place: HTMLElement, name: string): void {
  const button = place.querySelector<HTMLElement>(`[aria-label="${name}"]`)
  if (!button) throw new Error(`There is no button "${name}"`)
  button.click()
}

/** Addresses of the pictures in view; none as long as one of them is missing. */
function shownPictures(place: HTMLElement): string[] {
  // Only the pictures made by `openPicturedNews` have `?n=` in their address. Of these, the ones
  // without height or wholly above or below the view don't count.
  const pictures = [...place.querySelectorAll<HTMLImageElement>('img[src*="?n="]')].filter(picture => {
    const { top, bottom, height } = picture.getBoundingClientRect()
    return height > 0 && bottom > 0 && top < VIEW.height
  })
  // With no picture in view `every` holds too, and the list is just as empty: the caller goes on
  // waiting in both cases. `complete` also holds for a picture that failed to load.
  return pictures.every(picture => picture.complete) ? pictures.map(({ src }) => src) : []
}

/**
 * The suffix makes it another address, so the plain page has to fetch the picture itself:
 * `…?n=7_0` becomes `…?n=7_0&plain`. Half the view's width is 206 pixels.
 */
const asPlain = (picture: string) => `<img src="${picture}&plain" width="${VIEW.width / 2}">`
