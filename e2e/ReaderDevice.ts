/**
 * A reader's device for the tests: the built app on localhost, its paper, and a browser with a profile on disk, so that
 * the app can be closed, reopened, and cut off from its server. When a test fails, it says what the reader saw.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, type BrowserContextOptions, chromium, type Page } from 'playwright-core'
import { expect, onTestFinished } from 'vitest'
import { Line } from '../sample-paper/line.ts'
import { type SamplePaper, startSamplePaper } from '../sample-paper/server.ts'
import { browserArgs, findChromium } from '../tools/chromium.mjs'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'

export const PHONE = {
  viewport: { width: 412, height: 915 },
  hasTouch: true,
  isMobile: true,
  deviceScaleFactor: 2,
}
export const TABLET = { ...PHONE, viewport: { width: 1180, height: 820 } }

/** Players and posts in frames may keep things, as in most readers' browsers. Some builds of Chromium begin otherwise. */
const PREFERENCES = { profile: { block_third_party_cookies: false, cookie_controls_mode: 0 } }

const SCREENSHOTS = join(tmpdir(), 'reader-screenshots')

/** Lines of the app's log that a failure shows. */
const LAST_LINES = 40

export class ReaderDevice {
  paper!: SamplePaper
  /** What the server answers for the app itself from its next start on. */
  app = serveBuiltApp('dist')
  /** Between the browser and both ports of the paper. */
  readonly line = new Line('4g')
  private browser!: BrowserContext
  private readonly profile = mkdtempSync(join(tmpdir(), 'reader-'))
  private readonly log: string[] = []

  /** Until the end of the test. */
  static async start(options: BrowserContextOptions = PHONE): Promise<ReaderDevice> {
    const device = new ReaderDevice(options)
    onTestFinished(async ({ task }) => {
      if (task.result?.state === 'fail') await device.report(task.name).catch(console.error)
      await device.end()
    })
    await device.startServer()
    await device.openBrowser()
    return device
  }

  private constructor(private readonly options: BrowserContextOptions) {
    mkdirSync(join(this.profile, 'Default'))
    writeFileSync(join(this.profile, 'Default', 'Preferences'), JSON.stringify(PREFERENCES))
  }

  /** Takes the ports of the first start again, so that the app finds its server where it was. */
  async startServer(): Promise<void> {
    const port = this.paper ? Number(new URL(this.paper.origin).port) : 0
    const pagesPort = this.paper ? Number(new URL(this.paper.pagesOrigin).port) : 0
    this.paper = await startSamplePaper({ port, pagesPort, app: this.app, line: this.line })
  }

  async stopServer(): Promise<void> {
    await this.paper.close()
  }

  /** As it is on a publisher's server that keeps the app neither out of frames nor away from sites that open it. */
  async allowFrames(): Promise<void> {
    const files = this.app
    this.app = (request, response) => {
      const setHeader = response.setHeader.bind(response)
      response.setHeader = (name, value) =>
        /^(Content-Security|Cross-Origin-Opener)-Policy$/.test(name) ? response : setHeader(name, value)
      files?.(request, response)
    }
    await this.stopServer()
    await this.startServer()
  }

  async openBrowser(): Promise<void> {
    this.browser = await chromium.launchPersistentContext(this.profile, {
      executablePath: findChromium(),
      args: browserArgs,
      ...this.options,
    })
    this.browser.on('console', message => this.log.push(`${message.type()}: ${message.text()}`))
    this.browser.on('weberror', event => this.log.push(String(event.error())))
  }

  async closeBrowser(): Promise<void> {
    await this.browser.close()
  }

  /** At once, as a system does that needs the memory. */
  async killBrowser(): Promise<void> {
    const page = this.browser.pages()[0] ?? (await this.browser.newPage())
    const session = await this.browser.newCDPSession(page)
    const end = this.browser.waitForEvent('close')
    session.send('Browser.crash').catch(() => {})
    await end
  }

  /** Opens the app in a new tab. */
  async open(address = '/'): Promise<Page> {
    const page = await this.browser.newPage()
    await page.goto(new URL(address, this.paper.origin).href)
    return page
  }

  /** From now on the browser stores nothing more for the app. Gives what makes room again. */
  async fillUp(): Promise<() => Promise<void>> {
    const page = this.browser.pages()[0] ?? (await this.browser.newPage())
    const session = await this.browser.newCDPSession(page)
    const setQuota = async (quotaSize?: number) => {
      await session.send('Storage.overrideQuotaForOrigin', { origin: this.paper.origin, quotaSize })
    }
    await setQuota(1)
    return () => setQuota()
  }

  /** How the sample paper differs from now on: its README lists the switches. */
  async changePaper(switches: string): Promise<void> {
    await fetch(`${this.paper.origin}/switches/sample`, { method: 'POST', body: switches })
  }

  /** The text on each screen, a picture of it, and what the app logged. */
  private async report(test: string): Promise<void> {
    mkdirSync(SCREENSHOTS, { recursive: true })
    const screens = this.browser.pages().map(async (page, index) => {
      const path = join(SCREENSHOTS, `${test.replace(/\W+/g, '-')}-${index}.png`)
      await page.screenshot({ path, timeout: 10_000 })
      return `On the screen (${path}):\n${await page.locator('body').innerText()}`
    })
    const seen = await Promise.all(screens.map(screen => screen.catch(String)))
    console.error([...seen, 'The app logged:', ...this.log.slice(-LAST_LINES)].join('\n'))
  }

  private async end(): Promise<void> {
    await this.closeBrowser()
    await this.stopServer()
    rmSync(this.profile, { recursive: true, force: true })
  }
}

/** The first page of an issue is on the screen. */
export async function readerIsOpen(page: Page): Promise<void> {
  await page.locator('[role=img] img').first().waitFor({ timeout: 45_000 })
}

/** From then on it starts without a network. Its first issue comes before. */
export async function appIsKept(page: Page): Promise<void> {
  const isKept = async () => Boolean(await (await caches.open('app')).match('/app-files.json'))
  await expect.poll(() => page.evaluate(isKept), { timeout: 45_000 }).toBe(true)
}
