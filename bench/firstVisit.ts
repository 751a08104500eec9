/** Opens the built app on a device that has never seen it, over a real line. */
import type { BrowserContext } from 'playwright-core'
import { Line } from '../sample-paper/line.ts'
import { startSamplePaper } from '../sample-paper/server.ts'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import type { FirstVisitTimes } from './Benchmark.ts'
import { markFirstPage } from './firstPage.ts'

/** `app` is the folder of the built app. */
export async function visitFirst(browser: BrowserContext, app: string): Promise<FirstVisitTimes> {
  const line = new Line('4g')
  // Browsers keep nothing from one port for another one.
  const server = await startSamplePaper({ port: 0, pagesPort: 0, app: serveBuiltApp(app), line })
  try {
    const page = await browser.newPage()
    await page.addInitScript(markFirstPage)
    await page.goto(server.origin)
    const pageMark = await page.waitForFunction(
      () => performance.getEntriesByName('first page')[0]?.startTime,
    )
    const [firstPage, bytes] = [Number(await pageMark.jsonValue()), line.carried]
    await page.close()

    const start = performance.now()
    await (await fetch(`${server.origin}/test/bytes?length=${bytes}`)).arrayBuffer()
    return { firstPage, bytes, alone: performance.now() - start }
  } finally {
    await server.close()
  }
}
