/** Takes the pictures of the app that README.md shows: built anew, with the sample paper, on a phone and on a tablet. */
import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { chromium, type Page } from 'playwright-core'
import { build } from 'vite'
import { startSamplePaper } from '../sample-paper/server.ts'
import { findChromium } from './chromium.mjs'
import { serveBuiltApp } from './serveBuiltApp.ts'

const FOLDER = fileURLToPath(new URL('../docs/', import.meta.url))
const BUILT_APP = '.cache/sample-app'

/** Milliseconds: the paper's letters are there, and nothing moves any more. */
const REST = 4000
const QUALITY = 72

type Picture = {
  viewport: { width: number; height: number }
  /** Of the sample paper. */
  switches: string
  show(page: Page): Promise<unknown>
}

const pictures: Record<string, Picture> = {
  phone: {
    viewport: { width: 412, height: 846 },
    switches: 'news-only',
    show: page => page.getByRole('button', { name: 'The bridge that would not come down' }).waitFor(),
  },
  tablet: {
    viewport: { width: 1180, height: 820 },
    switches: '',
    async show(page) {
      await page.locator('[role=img] img').first().waitFor()
      await page.waitForTimeout(REST)
      // The front page lies on the left: this is the title of the story with the lighthouse.
      await page.touchscreen.tap(150, 475)
      await page.frameLocator('iframe[title^="After thirty-one years"]').locator('#slideArt').waitFor()
    },
  },
}

await build({ logLevel: 'warn', build: { outDir: BUILT_APP, emptyOutDir: true } })
await mkdir(FOLDER, { recursive: true })
const paper = await startSamplePaper({ port: 0, pagesPort: 0, app: serveBuiltApp(BUILT_APP) })
const browser = await chromium.launch({ executablePath: findChromium() })
try {
  for (const [name, { viewport, switches, show }] of Object.entries(pictures)) {
    await fetch(`${paper.origin}/switches/sample`, { method: 'POST', body: switches })
    const device = await browser.newContext({ viewport, hasTouch: true, isMobile: true })
    device.setDefaultTimeout(60_000)
    const page = await device.newPage()
    await page.goto(paper.origin)
    await show(page)
    await page.waitForTimeout(REST)
    await page.screenshot({ path: `${FOLDER}${name}.jpg`, type: 'jpeg', quality: QUALITY })
    await device.close()
  }
} finally {
  await browser.close()
  await paper.close()
}
