/** Opens built pages as a reader does and tells how long they take until something shows, and until their start is over. */
import { join } from 'node:path'
import type { BrowserContext } from 'playwright-core'
import { build } from 'vite'
import { startSamplePaper } from '../sample-paper/server.ts'
import { appResolution } from '../tools/appResolution.ts'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import type { BenchmarkContext, DrawingTimes } from './Benchmark.ts'

/** `app` is the folder of the built app; the empty page is built into the other one. */
export async function openPages(browser: BrowserContext, app: string, empty: string) {
  await build({
    ...appResolution(false),
    configFile: false,
    root: join(import.meta.dirname, 'empty-page'),
    logLevel: 'error',
    build: { outDir: empty },
  })
  const servers = {
    app: await startSamplePaper({ port: 0, pagesPort: 0, app: serveBuiltApp(app) }),
    'empty page': await startSamplePaper({ port: 0, pagesPort: 0, app: serveBuiltApp(empty) }),
  }

  const firstDrawing: BenchmarkContext['firstDrawing'] = async name => {
    const page = await browser.newPage()
    await page.goto(servers[name].origin)
    await page.waitForFunction(() => document.getElementById('root')?.textContent)
    const times = await page.evaluate(
      () =>
        new Promise<DrawingTimes>(resolve => {
          const started = performance.now()
          new PerformanceObserver(list => {
            const [drawing] = list.getEntriesByName('first-contentful-paint')
            if (drawing) resolve({ drawing: drawing.startTime, started })
          }).observe({ type: 'paint', buffered: true })
        }),
    )
    await page.close()
    return times
  }
  return { firstDrawing, close: () => Promise.all(Object.values(servers).map(server => server.close())) }
}
