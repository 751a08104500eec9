/** Pages of the paper's server that stand before the printed edition, and what readers open from them. */
import type { FrameLocator, Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

/** Each test starts the app twice, with an issue to download: on a busy machine that takes its time. */
const PATIENCE = { timeout: 120_000 }

let device: ReaderDevice

beforeEach(async () => {
  device = await ReaderDevice.start()
})

test(
  'a story opens from the landing page, back leads to it, and it stays away when told to',
  PATIENCE,
  async () => {
    const page = await start('landing')
    await inPage(page).getByRole('link', { name: 'The bridge' }).tap()
    await inPage(page).getByText('Both leaves of the Halfpenny Bridge').waitFor()

    const opened = page.context().waitForEvent('page')
    await page.getByRole('button', { name: 'Open in browser' }).tap()
    const outside = await opened
    await outside.getByText('Both leaves of the Halfpenny Bridge').waitFor()
    await outside.close()

    await page.goBack()
    await inPage(page).getByText("Don't show").tap()
    await inPage(page).getByText('Read it').tap()
    await readerIsOpen(page)
    await page.close()
    await readerOpensAtOnce()
  },
)

test('an app of several papers opens on the one that was chosen', PATIENCE, async () => {
  const page = await start('publications')
  await inPage(page).getByText('The Ellory Tidings from afar').tap()
  await readerIsOpen(page)
  await page.close()
  await readerOpensAtOnce()
})

test('a page that leads itself to the app’s own address gets no hold of it', PATIENCE, async () => {
  await device.allowFrames()
  const page = await start('landing')
  const shown = inPage(page).getByText("Today's paper is ready")
  await shown.waitFor()
  const frame = await (await shown.elementHandle())?.ownerFrame()
  await frame?.goto(device.paper.origin)
  expect(await frame?.evaluate(() => self.origin)).toBe('null')
  // Time for the app to close, had the page taken it over.
  await page.waitForTimeout(3000)
  expect(new URL(page.url()).pathname).toBe('/')
})

async function start(switches: string): Promise<Page> {
  await device.changePaper(switches)
  return device.open()
}

/** The one on top. */
const inPage = (page: Page): FrameLocator => page.frameLocator('iframe >> nth=-1')

async function readerOpensAtOnce(): Promise<void> {
  const page = await device.open()
  await readerIsOpen(page)
  expect(await page.locator('iframe').count()).toBe(0)
}
