/** The road that a reader walks every morning, with his fingers. */
import type { Page, Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { issueDate } from '../sample-paper/issueDates.ts'
import { appIsKept, PHONE, ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

const { width, height } = PHONE.viewport

/**
 * Ten hours in milliseconds.
 */
const NIGHT = 10 * 3_600_000

test('a swipe turns the page, a tap opens the article under the finger, and the way back leads to its page', async () => {
  const device = await ReaderDevice.start()
  const page = await device.open()
  await readerIsOpen(page)
  // The first match, since the same label may stand on the screen more than once.
  const pageNumber = (label: string) => page.getByText(label, { exact: true }).first()
  await pageNumber('A1').waitFor()

  await expect
    .poll(
      async () => {
        // On a busy machine a finger can be too slow, and a page late.
        if (await pageNumber('A1').isVisible()) await fling(page)
        // Read anew on each poll. A swipe is made only while A1 is visible, so that a late page is
        // not swiped past.
        return pageNumber('A2').isVisible()
      },
      { timeout: 30_000 },
    )
    .toBe(true)

  await page.touchscreen.tap(width / 2, height / 2)
  // Its neighbours come right after it, in frames of their own.
  const article = page.frameLocator('iframe[title^="On the last bus home"]')
  await article.locator('.maintitle, h1').first().waitFor({ timeout: 30_000 })
  await page.getByRole('button', { name: 'Close' }).first().click()
  // Closing must lead back to the page of the article, not to the first one.
  await pageNumber('A2').waitFor()
})

test('two fingers enlarge the page, never the app around it', async () => {
  const device = await ReaderDevice.start()
  const page = await device.open()
  await readerIsOpen(page)
  // Hidden images count too, and the last of that name is measured.
  const printed = page.getByRole('img', { name: 'A01', includeHidden: true }).last()
  const widthOnScreen = async () => (await printed.boundingBox())?.width ?? 0
  const before = await widthOnScreen()
  // The bar belongs to the app and not to the page, so spreading there must change nothing.
  const bar = await page.getByRole('button', { name: 'Index' }).boundingBox()
  await spread(page, (bar?.y ?? 0) + 10)
  // The browser's own zoom would raise this scale above 1.
  expect(await page.evaluate(() => [visualViewport?.scale])).toEqual([1])
  await spread(page, height / 2)
  // The fingers go from 80 to 300 pixels apart, 3.75 times as far. Half as wide again is enough to
  // show that the page follows.
  await expect.poll(widthOnScreen).toBeGreaterThan(before * 1.5)
  expect(await page.evaluate(() => [visualViewport?.scale])).toEqual([1])
})

test('after a night the issue of the day opens by itself, however late the server names it', {
  timeout: 180_000,
}, async () => {
  const device = await ReaderDevice.start()
  // The server names yesterday's issue as its last, so that this one is stored in the evening.
  await device.changePaper(`lastIssue=${issueDate(1)}`)
  const evening = await device.open()
  await issueIsOpen(evening, issueDate(1))
  // The morning starts without answers from the server, so the app's own files must be on the
  // device before the browser closes.
  await appIsKept(evening)
  await device.closeBrowser()

  await device.changePaper('')
  await device.openBrowser()
  // An absolute address ignores the paper's origin. The blank tab gives time to set the clock and
  // the listener before the app loads.
  const morning = await device.open('about:blank')
  await morning.clock.setSystemTime(Date.now() + NIGHT)
  // The line falls silent when the app asks for its config, so that this question stays open while
  // the app starts.
  const enterTunnel = (request: Request) => {
    if (request.url().includes('action=config')) device.line.become('silent')
  }
  morning.on('request', enterTunnel)
  await morning.goto(device.paper.origin)
  // Comes from the device, as the line is silent.
  await issueIsOpen(morning, issueDate(1))
  // Has to go before the line returns, or the next request for the config would silence it again.
  morning.off('request', enterTunnel)
  device.line.become('train')
  const question = morning.getByText(/is now available/)
  // Whichever comes first ends the wait: today's issue or the question about it. The count after
  // it then tells which it was, and a question fails at once instead of running into a timeout.
  await Promise.race([issueIsOpen(morning, issueDate(0)), question.waitFor({ timeout: 60_000 })])
  expect(await question.count()).toBe(0)
})

test('who left the app open overnight is offered the new issue', async () => {
  const device = await ReaderDevice.start()
  await device.changePaper(`lastIssue=${issueDate(1)}`)
  const page = await device.open(`/load/?issue=${issueDate(1)}`)
  await readerIsOpen(page)
  await device.changePaper('')

  // The app learns of the new issue only by coming back into view; the page is never loaded again.
  await hide(page, true)
  await hide(page, false)
  await page.getByText(/edition.* is now available/).waitFor()
  await page.getByRole('button', { name: 'OK' }).click()
  // The question has to be gone first, as the old issue would satisfy readerIsOpen too.
  await page.getByText(/is now available/).waitFor({ state: 'detached' })
  await readerIsOpen(page)
  await page.getByRole('button', { name: 'Index' }).click()
  const day = new Date().toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric' })
  await page.getByText(day).first().waitFor()
})

/**
 * The pictures carry the issue's date in their address, which tells this issue from another that
 * is open.
 */
async function issueIsOpen(page: Page, date: string): Promise<void> {
  await page.locator(`[role=img] img[src*="${date}"]`).first().waitFor({ timeout: 60_000 })
}

/** As when the reader turns to another app, and comes back. */
async function hide(page: Page, isHidden: boolean): Promise<void> {
  // The function runs in the page, where variables of the test don't exist, so the value is handed
  // over as an argument.
  await page.evaluate(isHidden => {
    // A property on the document itself hides the browser's own. It is configurable because the
    // second call defines it again.
    Object.defineProperty(document, 'visibilityState', {
      configurable: true,
      value: isHidden ? 'hidden' : 'visible',
    })
    // Changing the value raises no event, so the app would not notice without this one.
    document.dispatchEvent(new Event('visibilitychange'))
  }, isHidden)
}

/** Two fingers, from the middle to the sides. */
async function spread(page: Page, y: number): Promise<void> {
  const session = await page.context().newCDPSession(page)
  // Each distance gives two points around the middle: 40 on a screen 412 wide puts them at 166 and
  // 246. The left finger keeps id 0 and the right one id 1, so each move continues the same touch.
  // Without a distance the list is empty, which lifts both.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...distance: number[]) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: distance.flatMap(x => [-x, x]).map((x, id) => ({ id, x: width / 2 + x, y })),
    })
  await touch('touchStart', 40)
  for (const distance of [60, 90, 120, 150]) {
    // About one frame at 60 Hz, so that the moves arrive one by one as from a real finger.
    await page.waitForTimeout(16)
    await touch('touchMove', distance)
  }
  await touch('touchEnd')
}

/** From the right side to the left one, above the arrows, in a tenth of a second. */
async function fling(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page)
  // The finger stays at a third of the height; without an x it is lifted.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: height / 3 }],
    })
  // On 412 pixels it goes from about 330 to 41.
  await touch('touchStart', width * 0.8)
  for (const place of [0.65, 0.45, 0.25, 0.1]) {
    await page.waitForTimeout(16)
    await touch('touchMove', width * place)
  }
  await touch('touchEnd')
  // Gives the page time to turn before the caller looks at it or swipes again.
  await page.waitForTimeout(1000)
}
