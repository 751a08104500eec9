/**
 * Runs the benchmarks, or those whose file name holds one of the given words, and prints ratios within this one run.
 * The browser gets a profile on disk: private ones keep files in memory, which is far slower.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { build } from 'vite'
import { startSamplePaper } from '../sample-paper/server.ts'
import { findChromium } from '../tools/chromium.mjs'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import type { BenchmarkContext } from './Benchmark.ts'
import { fingersOn } from './fingers.ts'
import { openPages } from './firstDrawing.ts'
import { openReader } from './firstPage.ts'
import { visitFirst } from './firstVisit.ts'
import type { BenchmarkPage } from './page.ts'
import { tellPainting } from './painting.ts'
import { readUsedMemory } from './usedMemory.ts'

/**
 * Part of a name is enough: `news` picks every file with it in its name, and several words add up.
 * Without words all files run.
 */
const words = process.argv.slice(2)
const files = readdirSync(import.meta.dirname)
  .filter(name => name.endsWith('.bench.ts'))
  .filter(name => words.length === 0 || words.some(word => name.includes(word)))

/**
 * Holds the browser's profile and the built files alike, so that removing this one folder at the
 * end clears up everything.
 */
const profile = mkdtempSync(join(tmpdir(), 'bench-'))
const [app, benchmarks] = [join(profile, 'app'), join(profile, 'benchmarks')]
// Readers have the app as it is built, so that is what is measured.
await build({
  logLevel: 'error',
  build: { outDir: benchmarks, rolldownOptions: { input: 'bench/page.html' } },
})
/**
 * Port 0 lets the system pick free ports; the real addresses are read from `paper` later.
 */
const paper = await startSamplePaper({ port: 0, pagesPort: 0, app: serveBuiltApp(benchmarks) })
const browser = await chromium.launchPersistentContext(profile, {
  executablePath: findChromium(),
  viewport: { width: 412, height: 915 },
})
/**
 * Only these three need the app itself as a build. The others run within the benchmark page, so
 * the second build is left out unless one of them was chosen.
 */
const [measuresStart, measuresPage, measuresVisit] = [
  'start.bench.ts',
  'first-page.bench.ts',
  'first-visit.bench.ts',
].map(name => files.includes(name))
if (measuresStart || measuresPage || measuresVisit) await build({ logLevel: 'error', build: { outDir: app } })
const pages = measuresStart ? await openPages(browser, app, join(profile, 'empty')) : undefined
const reader = measuresPage ? await openReader(browser, app) : undefined

let slow = 0
let failed = 0
try {
  for (const file of files) {
    // Each file gets a page of its own, so no mounted root, listener or slowed processor is
    // carried over. The profile is shared, however, and with it what earlier files have stored.
    const page = await browser.newPage()
    page.on('pageerror', error => console.error(error))
    // Set before the page is opened, as init scripts run only in documents that load afterwards.
    // They run in frames too, which is where `nextPainting` gets its messages from.
    await page.addInitScript(tellPainting)
    await page.goto(`${paper.origin}/bench/page.html`)
    const devtools = await browser.newCDPSession(page)
    const fingers = fingersOn(devtools)
    // Makes each gesture a global function in the page that returns a promise; the work itself is
    // done here in Node, through the devtools session.
    for (const [name, move] of Object.entries(fingers)) await page.exposeFunction(name, move)
    await page.exposeFunction('slowDown', (rate: number) =>
      devtools.send('Emulation.setCPUThrottlingRate', { rate }),
    )
    await page.exposeFunction('usedMemory', () => readUsedMemory(devtools))
    if (pages) await page.exposeFunction('firstDrawing', pages.firstDrawing)
    if (reader) await page.exposeFunction('firstPage', reader.firstPage)
    if (measuresVisit) await page.exposeFunction('firstVisit', () => visitFirst(browser, app))
    const context = { paper: paper.origin, pages: paper.pagesOrigin }
    // An error becomes the result instead of ending the loop, so the files after it still run and
    // the failure is counted below.
    const result = await page.evaluate(runBenchmark, { file, context }).catch((error: Error) => error)
    await page.close()
    if (result instanceof Error) {
      failed++
      console.error(`${file} has failed: ${result.message}\n`)
      continue
    }
    const { name, limit, ratio, details } = result
    // Empty when a benchmark gives no limit or no ratio. With a limit of 1.5, a ratio of exactly
    // 1.5 is still good.
    const verdict =
      limit && ratio ? (ratio <= limit ? `at most ${limit}: good` : `at most ${limit}: TOO SLOW`) : ''
    if (verdict.endsWith('SLOW')) slow++
    console.log(`${name}\n  ${ratio ? `${ratio.toFixed(2)} times  ` : ''}${verdict}\n  ${details}\n`)
  }
} finally {
  // The browser goes first, as it still uses the profile that is removed last. This happens as
  // well when something in the loop throws.
  await browser.close()
  await paper.close()
  await pages?.close()
  await reader?.close()
  rmSync(profile, { recursive: true, force: true })
}
if (slow > 0)
  console.log(
    `${slow} over the limit. That counts on a quiet machine only: run them again by their names. Over it once more, the app has become slower since the limit was set.`,
  )
// Both a broken limit and a failed file make the whole run fail.
process.exit(slow + failed > 0 ? 1 : 0)

type PageContext = Pick<BenchmarkContext, 'paper' | 'pages'>

/**
 * Playwright sends this function to the page as text, so it can't use anything else from this
 * module: what it needs comes as its argument or from the page's globals.
 */
async function runBenchmark({ file, context }: { file: string; context: PageContext }) {
  const page = globalThis as unknown as BenchmarkPage
  // Those that were not exposed for this run are undefined here, such as `firstPage` when its file
  // wasn't chosen.
  const { swipeUp, throwLeft, slowDown, pinch, drag, usedMemory, firstDrawing, firstPage, firstVisit } = page
  const { name, limit, run } = await page.loadBenchmark(file)
  const actions = {
    swipeUp,
    throwLeft,
    slowDown,
    pinch,
    drag,
    usedMemory,
    firstDrawing,
    firstPage,
    firstVisit,
  }
  // Goes back to Node as data, so the benchmark's `run` itself stays behind and only name, limit
  // and its results are handed over.
  return { name, limit, ...(await run({ ...context, ...actions })) }
}
