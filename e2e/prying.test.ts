/** What strangers' scripts do beside showing an advertisement or a player, where no reader wants them to. */
import { expect, test } from 'vitest'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

/**
 * Vitest takes this as the options of a test. The waits for advertisements below may last 45
 * seconds each, so the limit has to lie well above that.
 */
const PATIENTLY = { timeout: 120_000 }

test('an advertisement hears, asks and stores nothing while the reader searches', PATIENTLY, async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('news-only prying-ads')
  const page = await device.open()
  // All three listeners write into this one list, so a single comparison at the end covers
  // requests, downloads and dialogs.
  const taken: string[] = []
  page.on('request', request => request.url().includes('/ads/heard') && taken.push(request.url()))
  page.on('download', file => taken.push(file.suggestedFilename()))
  // With a listener in place Playwright no longer closes dialogs itself. One left open would block
  // the page and every step after it.
  page.on('dialog', dialog => {
    taken.push(dialog.message())
    dialog.dismiss()
  })
  // Without the advertisement's page the empty list at the end would prove nothing.
  await page.waitForResponse(/creative\.html/, { timeout: 45_000 })
  await page.getByRole('button', { name: 'Search' }).tap()
  const field = page.getByRole('textbox')
  const { x = 0, y = 0 } = (await field.boundingBox()) ?? {}
  // The driver's questions count as touches, which let the advertisement have the focus. This way it asks none.
  await page.touchscreen.tap(x + 20, y + 20)
  await page.keyboard.type('bridge', { delay: 60 })
  // A key that went to another frame would be missing here: the field has to hold all six letters.
  expect(await field.inputValue()).toBe('bridge')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'The bridge that would not come down' }).waitFor()
  expect(taken).toEqual([])
})

test('who has touched an advertisement and goes on to a story gets the story', PATIENTLY, async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('news-only late-ads')
  const page = await device.open()
  await page.frameLocator('iframe[src*="/ads/top.html"]').getByText('Holroyd stoves').tap({ timeout: 45_000 })
  await page.getByRole('button', { name: 'The bridge that would not come down' }).tap()
  const story = page.frameLocator('iframe[title="The bridge that would not come down"]')
  await story.getByText('Port Ellory has learned to row').waitFor()
  // Leaves time for a late move to the advertiser, which would come after the story is already
  // shown.
  await page.waitForTimeout(1000)
  expect(page.frames().map(frame => frame.url())).not.toContainEqual(
    expect.stringContaining('advertisement.html'),
  )
})

test('an article in which the app hung doesn’t open by itself at the next start', PATIENTLY, async () => {
  const device = await ReaderDevice.start()
  await device.changePaper('')
  const page = await device.open()
  await readerIsOpen(page)
  const { width = 0, height = 0 } = page.viewportSize() ?? {}
  await page.touchscreen.tap(width / 2, height * 0.7)
  const next = { name: 'Next article' }
  await page.getByRole('button', next).first().waitFor()
  await page.waitForTimeout(5000)
  // Not awaited, because the loop never ends. The empty catch takes the rejection that comes when
  // the browser dies under the call.
  page
    .evaluate(() => {
      for (;;);
    })
    .catch(() => {})
  // This timer runs in the test's own process, which the blocked page can't hold up.
  await new Promise(resolve => setTimeout(resolve, 8000))
  await device.killBrowser()
  await device.openBrowser()
  const later = await device.open()
  await readerIsOpen(later)
  await later.waitForTimeout(1000)
  // count() doesn't wait, hence the second before it: an article that opened a little late would
  // otherwise be missed.
  expect(await later.getByRole('button', next).count()).toBe(0)
})
