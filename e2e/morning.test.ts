/** The road that a reader walks every morning, with his fingers. */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { PHONE, ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

const { width, height } = PHONE.viewport

test('a swipe turns the page, a tap opens the article under the finger, and the way back leads to its page', async () => {
  const device = await ReaderDevice.start()
  const page = await device.open()
  await readerIsOpen(page)
  const pageNumber = (label: string) => page.getByText(label, { exact: true }).first()
  await pageNumber('A1').waitFor()

  await expect
    .poll(
      async () => {
        await fling(page)
        return pageNumber('A2').isVisible()
      },
      { timeout: 20_000 },
    )
    .toBe(true)

  await page.touchscreen.tap(width / 2, height / 2)
  const title = page.frameLocator('iframe').locator('.maintitle, h1').first()
  await title.waitFor({ timeout: 30_000 })
  expect(await title.innerText()).toMatch(/\w+ \w+/)
  await page.getByRole('button', { name: 'Close' }).first().click()
  await pageNumber('A2').waitFor()
})

/** From the right side to the left one, above the arrows, in a tenth of a second. */
async function fling(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: height / 3 }],
    })
  await touch('touchStart', width * 0.8)
  for (const place of [0.65, 0.45, 0.25, 0.1]) {
    await page.waitForTimeout(16)
    await touch('touchMove', width * place)
  }
  await touch('touchEnd')
  await page.waitForTimeout(1000)
}
