/*
 * Disturbs the app in the middle of its work: the browser is killed at three points of a download,
 * and the screen changes its size under an open issue. The stored issues are read from the device
 * after each kill, and the profile on disk carries them from one browser to the next.
 */
import { beforeEach, expect, test } from 'vitest'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'
import { readStoredIssues } from './storedIssues.ts'

let device: ReaderDevice

beforeEach(async () => {
  device = await ReaderDevice.start()
})

test('a download goes on however often the app is killed, and no issue counts as complete before it is', async () => {
  // When the issue's database comes, when its pages do, and when it is compared with what the server has
  for (const answer of ['adfile', 'multizippedimages', 'index']) {
    const page = await device.open()
    // The kill follows as soon as the answer begins to arrive, so the app has hardly had time to
    // store it.
    await page.waitForResponse(response => response.url().includes(`action=${answer}`))
    await device.killBrowser()
    await device.openBrowser()
    // A status above 0 must not stand beside missing parts, even right after a kill.
    for (const issue of await readStoredIssues(device))
      if (issue.status > 0) expect(issue).toMatchObject({ incomplete: 0 })
  }
  await device.open()
  // Exactly one entry: the interrupted starts must not leave a second one.
  await expect
    .poll(() => readStoredIssues(device), { timeout: 30_000, interval: 1000 })
    .toEqual([{ status: 1, incomplete: 0 }])
}, 120_000)

test('a phone that is unfolded has the paper of a tablet, and goes on with the open issue', async () => {
  const page = await device.open()
  await readerIsOpen(page)
  // Listened for before the size changes, or a quick request would be missed.
  const asked = page.waitForRequest(request => request.url().includes('isPhone=0'), { timeout: 45_000 })
  const session = await page.context().newCDPSession(page)
  const display = { screenWidth: 720, screenHeight: 880 }
  const window = { width: 720, height: 880, deviceScaleFactor: 2, mobile: true }
  await session.send('Emulation.setDeviceMetricsOverride', { ...display, ...window })
  await asked
  await readerIsOpen(page)
}, 120_000)
