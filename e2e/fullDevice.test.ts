/*
 * Lets a reader store the first pages of an issue, fills the device, and checks that these pages
 * still open, that the app names the lack of space, and that a retry works once there is room.
 */
import { expect, test } from 'vitest'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

test('a reader whose device is full reads what is on it, and gets the rest as soon as there is room', async () => {
  const device = await ReaderDevice.start()
  // Only the first pages come.
  await device.changePaper('multizippedimages=down base64image=down')
  await readerIsOpen(await device.open())
  await device.changePaper('')
  await device.closeBrowser()
  await device.openBrowser()

  // Only now, since the first pages had to be stored before.
  const makeRoom = await device.fillUp()
  // The first start must not spoil the next one.
  await readerIsOpen(await device.open())
  const page = await device.open()
  await readerIsOpen(page)
  await page.getByText('There is no space left on this device').waitFor({ timeout: 30_000 })
  await makeRoom()
  await page.getByText('Retry', { exact: true }).click()
  // The button goes away only after the retry has got somewhere, so this is polled.
  await expect.poll(() => page.getByText('Retry', { exact: true }).count()).toBe(0)
  await readerIsOpen(page)
}, 120_000)
