/**
 * A reader's device for the tests: the built app on localhost, its paper, and a browser with a profile on disk, so that
 * the app can be closed, reopened, and cut off from its server.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, type BrowserContextOptions, chromium, type Page } from 'playwright-core'
import { type SamplePaper, startSamplePaper } from '../sample-paper/server.ts'
import { findChromium } from '../tools/chromium.mjs'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'

export const PHONE = {
  viewport: { width: 412, height: 915 },
  hasTouch: true,
  isMobile: true,
  deviceScaleFactor: 2,
}
export const TABLET = { ...PHONE, viewport: { width: 1180, height: 820 } }

export class ReaderDevice {
  paper!: SamplePaper
  /** What the server answers for the app itself from its next start on. */
  app = serveBuiltApp('dist')
  private browser!: BrowserContext
  private readonly profile = mkdtempSync(join(tmpdir(), 'reader-'))

  static async start(options: BrowserContextOptions = PHONE): Promise<ReaderDevice> {
    const device = new ReaderDevice(options)
    await device.startServer()
    await device.openBrowser()
    return device
  }

  private constructor(private readonly options: BrowserContextOptions) {}

  /** Takes the ports of the first start again, so that the app finds its server where it was. */
  async startServer(): Promise<void> {
    const port = this.paper ? Number(new URL(this.paper.origin).port) : 0
    const pagesPort = this.paper ? Number(new URL(this.paper.pagesOrigin).port) : 0
    this.paper = await startSamplePaper({ port, pagesPort, app: this.app })
  }

  async stopServer(): Promise<void> {
    await this.paper.close()
  }

  async openBrowser(): Promise<void> {
    this.browser = await chromium.launchPersistentContext(this.profile, {
      executablePath: findChromium(),
      ...this.options,
    })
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

  /** How the sample paper differs from now on: its README lists the switches. */
  async changePaper(switches: string): Promise<void> {
    await fetch(`${this.paper.origin}/switches/sample`, { method: 'POST', body: switches })
  }

  async end(): Promise<void> {
    await this.closeBrowser()
    await this.stopServer()
    rmSync(this.profile, { recursive: true, force: true })
  }
}

/** The first page of an issue is on the screen. */
export async function readerIsOpen(page: Page): Promise<void> {
  await page.locator('[role=img] img').first().waitFor({ timeout: 45_000 })
}
