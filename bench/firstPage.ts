/** Opens the built app as a reader does each morning, and tells how long he waits for the first page of a stored issue. */
import type { BrowserContext } from 'playwright-core'
import { startSamplePaper } from '../sample-paper/server.ts'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import type { FirstPageTimes } from './Benchmark.ts'

/** Milliseconds in which the first visit fetches the issue and enters its pages into the issue's database. */
const DOWNLOAD_TIME = 15_000

/** `app` is the folder of the built app. */
export async function openReader(browser: BrowserContext, app: string) {
  const server = await startSamplePaper({ port: 0, pagesPort: 0, app: serveBuiltApp(app) })

  const open = async () => {
    const page = await browser.newPage()
    await page.addInitScript(markFirstPage)
    await page.goto(server.origin)
    const times = await page.evaluate(observeFirstPage)
    if (!times) await page.waitForTimeout(DOWNLOAD_TIME)
    await page.close()
    return times
  }

  const firstPage = async (): Promise<FirstPageTimes> => (await open()) ?? firstPage()
  return { firstPage, close: server.close }
}

/** Runs in the app's page, before anything else. */
export function markFirstPage(): void {
  new MutationObserver((_, observer) => {
    if (!document.querySelector('#root > *')) return
    performance.mark('components')
    observer.disconnect()
  }).observe(document, { childList: true, subtree: true })
  // The browser itself tells only of drawings that are larger than the launch picture.
  const watch = setInterval(() => {
    const picture = [...document.images].find(
      ({ src, complete, naturalWidth }) => src.includes('/folivoxvol/') && complete && naturalWidth > 0,
    )
    if (!picture) return
    clearInterval(watch)
    requestAnimationFrame(() => performance.mark('first page', { detail: picture.src }))
  }, 5)
}

/** Runs in the app's page. Nothing when the issue's pages had to be fetched. */
async function observeFirstPage(): Promise<FirstPageTimes | undefined> {
  const { detail: url, startTime: end } = await new Promise<PerformanceMark>(resolve => {
    new PerformanceObserver(list => {
      const [page] = list.getEntriesByName('first page')
      if (page) resolve(page as PerformanceMark)
    }).observe({ type: 'mark', buffered: true })
  })
  const requests = performance.getEntriesByType('resource')
  if (requests.some(({ name }) => /action=(multi)?zippedimages/.test(name))) return undefined
  const [components] = performance.getEntriesByName('components')
  // With each opening of an issue the app asks where its files are.
  const opening = requests.find(({ name }) => name.includes('action=cdn'))
  const picture = requests.find(({ name }) => name === url)
  if (!components || !opening || !picture) throw new Error('The start can not be followed')

  const file = await (await fetch(url)).blob()
  const begin = performance.now()
  await createImageBitmap(file)
  return {
    decoding: performance.now() - begin,
    steps: {
      scripts: components.startTime,
      'start screen and settings': opening.startTime - components.startTime,
      issue: picture.startTime - opening.startTime,
      picture: end - picture.startTime,
    },
  }
}
