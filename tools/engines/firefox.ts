/** Firefox, over WebDriver BiDi. */
import puppeteer from 'puppeteer-core'
import { type EngineBrowser, PHONE } from './EngineBrowser.ts'

export async function startFirefox(program: string): Promise<EngineBrowser> {
  const browser = await puppeteer.launch({
    browser: 'firefox',
    executablePath: program,
    extraPrefsFirefox: { 'dom.w3c_touch_events.enabled': 1 },
    defaultViewport: PHONE,
  })
  const [page = await browser.newPage()] = await browser.pages()
  return {
    open: async address => void (await page.goto(address, { waitUntil: 'domcontentloaded' })),
    ask: expression => page.evaluate(expression) as Promise<never>,
    async framedText() {
      const [, ...frames] = page.frames()
      const texts = frames.map(frame => frame.evaluate('document.body.innerText').catch(() => ''))
      return (await Promise.all(texts)).join('\n')
    },
    tap: (x, y) => page.touchscreen.tap(x, y),
    saveScreenshot: async path => void (await page.screenshot({ path: path as `${string}.png` })),
    end: () => browser.close(),
  }
}
