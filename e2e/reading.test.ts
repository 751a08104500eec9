/*
 * Starts the built app on a fresh device and checks that reading goes on when the server vanishes
 * or a second window opens. Each test gets its own device from the hook and steers server and
 * browser through it. A page counts as shown only when its picture has been decoded, which the
 * shared helper at the end polls for. The order of steps matters: what is to be read without the
 * server must have arrived before it is stopped.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { appIsKept, PHONE, ReaderDevice } from './ReaderDevice.ts'

let device: ReaderDevice

beforeEach(async () => {
  device = await ReaderDevice.start()
})

test('the morning’s issue opens at the first start, and stays readable without a network', async () => {
  const page = await device.open()
  await firstPageIsShown(page)
  // Has to come before the browser closes: the next start finds no server to fetch the rest from.
  await appIsKept(page)

  await device.closeBrowser()
  await device.stopServer()
  await device.openBrowser()
  await firstPageIsShown(await device.open())
})

test('who meets a tunnel as soon as the first page is there reads on, from one article to the next', async () => {
  // The former handler is kept, and the new one passes everything to it but the list of files,
  // which it answers with 404.
  const files = device.app
  // The rest of the app is still on its way.
  device.app = (request, response) => {
    if (request.url === '/app-files.json') response.writeHead(404).end()
    else files?.(request, response)
  }
  await device.stopServer()
  await device.startServer()
  const page = await device.open()
  await firstPageIsShown(page)
  await device.stopServer()

  await page.touchscreen.tap(PHONE.viewport.width / 2, PHONE.viewport.height * 0.45)
  await page.getByRole('button', { name: 'Next article' }).first().click()
  // The title is matched by its beginning only. The text inside must come too, though the server
  // is already gone.
  const next = page.frameLocator('iframe[title^="After thirty-one years"]')
  await next.getByText('The lamp at Gull Point').waitFor()
})

test('the window that is opened last has the app', async () => {
  const first = await device.open()
  // Waits until the first window has drawn something, so that it is surely the earlier of the two.
  await first.locator('#root > *').waitFor()
  const second = await device.open()
  await first.getByText('The newspaper is open in another window.').waitFor()

  // The link takes the app back, and now the second window has to give way: the rule holds in both
  // directions.
  await first.getByRole('link').click()
  await second.getByText('The newspaper is open in another window.').waitFor()
  await firstPageIsShown(first)
})

/** Its picture lies on the device and can be decoded. */
async function firstPageIsShown(page: Page): Promise<void> {
  const picture = page.locator('[role=img] img').first()
  // Attached only means that the element exists. Whether it has a picture is asked below, since
  // naturalWidth stays 0 while nothing could be loaded.
  await picture.waitFor({ state: 'attached', timeout: 45_000 })
  const isDecoded = () => picture.evaluate((image: HTMLImageElement) => image.naturalWidth > 0)
  await expect.poll(isDecoded).toBe(true)
}
