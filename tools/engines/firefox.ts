/** Firefox, over WebDriver BiDi. The driver's own touches never scroll: the browser's window is told of fingers as by a screen. */
import { setTimeout as pause } from 'node:timers/promises'
import puppeteer, { type Browser } from 'puppeteer-core'
import { type EngineBrowser, PHONE, pathTo, TYPING_PAUSE } from './EngineBrowser.ts'

/**
 * In the page's own points, counted from its upper left corner; `tell` turns them into places on
 * the screen.
 */
type Point = { x: number; y: number }

/**
 * Milliseconds between two touches. With ten steps a swipe has eleven points, so the finger is
 * down for at least 176 milliseconds.
 */
const FRAME = 16
const STEPS = 10

export async function startFirefox(program: string): Promise<EngineBrowser> {
  const browser = await puppeteer.launch({
    browser: 'firefox',
    executablePath: program,
    args: ['--remote-allow-system-access'],
    // With room for a phone and the browser's bars.
    env: {
      ...process.env,
      MOZ_HEADLESS_WIDTH: `${2 * PHONE.width}`,
      MOZ_HEADLESS_HEIGHT: `${PHONE.height + 200}`,
    },
    extraPrefsFirefox: { 'dom.w3c_touch_events.enabled': 1, 'ui.useOverlayScrollbars': 1 },
  })
  const page = await browser.newPage()
  await page.setViewport(PHONE)
  const touch = await fingerIn(browser)
  return {
    open: async address => void (await page.goto(address, { waitUntil: 'domcontentloaded' })),
    ask: expression => page.evaluate(expression) as Promise<never>,
    async framedText() {
      // The page's own frame comes first in the list and is left out. A frame that goes away while
      // it is asked counts as an empty text.
      const [, ...frames] = page.frames()
      const texts = frames.map(frame => frame.evaluate('document.documentElement.innerText').catch(() => ''))
      return (await Promise.all(texts)).join('\n')
    },
    tap: (x, y) => touch([{ x, y }]),
    async tapText(text) {
      // The first frame in which the text has a box gets the tap. The element is scrolled into
      // view before it is measured, since the finger needs the place where it lies afterwards. One
      // that isn't drawn has no box, and the search goes on.
      for (const frame of page.frames()) {
        const found = await frame.$(`::-p-xpath(${pathTo(text)})`).catch(() => null)
        await found?.scrollIntoView()
        const box = await found?.boundingBox()
        if (box) return touch([{ x: box.x + box.width / 2, y: box.y + box.height / 2 }])
      }
      throw new Error(`Nothing says "${text}"`)
    },
    async askNewWindow(expression) {
      const opened = (await browser.pages()).at(-1)
      // The newest page is the reader's own as long as nothing has opened; throwing then lets a
      // caller that polls ask again.
      if (!opened || opened === page) throw new Error('There is no new window')
      return opened.evaluate(expression) as Promise<never>
    },
    type: text => page.keyboard.type(text, { delay: TYPING_PAUSE }),
    // Evenly spaced points, both ends included: from x 300 to x 50 they are 300, 275, 250 and so
    // on down to 50.
    swipe: (from, to) =>
      touch(
        Array.from({ length: STEPS + 1 }, (_, step) => ({
          x: from.x + ((to.x - from.x) * step) / STEPS,
          y: from.y + ((to.y - from.y) * step) / STEPS,
        })),
      ),
    saveScreenshot: async path => void (await page.screenshot({ path: path as `${string}.png` })),
    end: () => browser.close(),
  }
}

/** Goes from the first point to the last one, and is lifted there. */
async function fingerIn(browser: Browser): Promise<(way: Point[]) => Promise<void>> {
  // The driver has no name for what it can't do itself.
  const { connection } = browser as unknown as {
    connection: { send(method: string, parameters: object): Promise<{ result: Record<string, unknown> }> }
  }
  // The scope asks for the browser's own windows in place of web pages. Scripts run in the first
  // of them can reach `gBrowser` and `windowUtils`, which no page has.
  const { result } = await connection.send('browsingContext.getTree', { 'moz:scope': 'chrome' })
  const [window] = result.contexts as { context: string }[]
  const tell = async (state: 'TOUCH_CONTACT' | 'TOUCH_REMOVE', { x, y }: Point) => {
    // A native touch wants device pixels of the screen. So the page's corner within the window and
    // the window's place on the screen are added first, and the sum is multiplied by the pixel
    // ratio: 206 points at a ratio of 2, with both offsets zero, become 412.
    const expression = `{
      const { left, top } = gBrowser.selectedBrowser.getBoundingClientRect()
      const place = [mozInnerScreenX + left + ${x}, mozInnerScreenY + top + ${y}]
      const [right, down] = place.map(way => Math.round(way * devicePixelRatio))
      windowUtils.sendNativeTouchPoint(1, windowUtils.${state}, right, down, 1, 90, null)
    }`
    const target = { context: window?.context }
    // A script that throws still gets a regular answer, with the exception inside, so it has to be
    // looked for here.
    const answer = await connection.send('script.evaluate', { expression, target, awaitPromise: false })
    if (answer.result.exceptionDetails) throw new Error(JSON.stringify(answer.result.exceptionDetails))
  }
  // A way of one point is a tap: contact and lifting happen at the same place. It needs at least
  // one point, as the last one is where the finger is lifted.
  return async way => {
    for (const point of way) {
      await tell('TOUCH_CONTACT', point)
      await pause(FRAME)
    }
    await tell('TOUCH_REMOVE', way.at(-1) as Point)
  }
}
