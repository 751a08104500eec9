/*
 * Follows links and opens windows that try to take the reader's login, his paper or the running
 * app from him, and checks that he keeps them. Each test has a fresh device, and the first also a
 * second sample paper that plays another server. Requests of the page are written down decoded and
 * searched by server and word. Checks that something did not happen come after a wait for
 * something that did, or after a fixed pause.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { startSamplePaper } from '../sample-paper/server.ts'
import { appIsKept, ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

/**
 * Set before the login, and again after each link, so that the switches of one link don't reach
 * into the next start.
 */
const MEMBERS = 'protectSite=1'

let device: ReaderDevice

beforeEach(async () => {
  device = await ReaderDevice.start()
})

test('whatever a link carries, the reader keeps his login, no other server learns it, and the next start shows the issue', async () => {
  const stranger = await startSamplePaper({ port: 0, pagesPort: 0 })
  onTestFinished(() => stranger.close())
  await device.changePaper(MEMBERS)
  const page = await device.open('/load/?token=tk-1001')
  await readerIsOpen(page)
  // The token has to be gone from the address once the reader is open.
  expect(page.url()).toBe(`${device.paper.origin}/`)
  // From then on the device opens addresses that no server would take.
  await page.evaluate(() => navigator.serviceWorker.ready)

  // Decoded, so that a word is also found where the address has it escaped.
  const asked: string[] = []
  page.on('request', request => asked.push(decodeURIComponent(request.url())))
  const askedOf = (server: string, word: string) =>
    asked.filter(url => url.startsWith(server) && url.includes(word))
  // Encoded twice: reading the query undoes the outer layer, and the server's address within the
  // name is still escaped after that.
  const name = encodeURIComponent(`@publications:x,${encodeURIComponent(stranger.origin)}`)
  const endless = 'x'.repeat(20_000)
  // Each entry is a link and, if need be, the paper's switches while it is followed. After each
  // one the app starts again without the link and must still ask its own server as reader 1001.
  for (const [link, switches = ''] of [
    ['token=x'],
    [`onetimetoken=${endless}&edition=${endless}`],
    [`pSetup=${name}&machine=${stranger.origin}`],
    ['preview=1', `rssIsEnable=none pSetupTime=9999999999 previewToken=${endless}`],
  ]) {
    await device.changePaper(`${MEMBERS} ${switches}`)
    await page.goto(`${device.paper.origin}/load/?${link}`)
    // Only links that name another server bring up the question.
    if (link?.includes(stranger.origin)) await page.getByRole('button', { name: 'OK' }).tap()
    await readerIsOpen(page)
    await device.changePaper(MEMBERS)
    // Emptied between the link and the plain start, so that the poll below can't be satisfied by
    // requests from before.
    asked.length = 0
    await page.goto(device.paper.origin)
    await readerIsOpen(page)
    await expect
      .poll(() => askedOf(device.paper.origin, 'VMUID=1001'), { message: link?.slice(0, 80) })
      .not.toEqual([])
  }
  await page.goto(`${device.paper.origin}/load/?pSetup=other&machine=${stranger.origin}`)
  await page.getByRole('button', { name: 'OK' }).tap()
  // First the other server must have been asked for something. Otherwise the next line would hold
  // merely because nothing had been sent yet.
  await expect.poll(() => askedOf(stranger.origin, 'action=cdn'), { timeout: 30_000 }).not.toEqual([])
  expect(askedOf(stranger.origin, '1001')).toEqual([])
}, 240_000)

test('a link to the paper of another server asks before it takes the app from the window where it is open', async () => {
  await device.changePaper('')
  const page = await device.open()
  await readerIsOpen(page)
  const other = await device.open('/closed.html')
  let question = ''
  // Dismissing means no. The text is kept, and stays empty if no dialog comes, which fails the
  // check below.
  other.once('dialog', dialog => {
    question = dialog.message()
    return dialog.dismiss()
  })
  await other.goto(`${device.paper.origin}/load/?pSetup=other&machine=https://stranger.example`)
  await other.getByText('The newspaper is open in another window').waitFor()
  expect(question).toContain('stranger.example')
  await readerIsOpen(page)
}, 120_000)

test('a site that has opened the app can’t hold it up with messages, once the app is on the device', async () => {
  await device.changePaper('')
  await device.allowFrames()
  const page = await device.open()
  await readerIsOpen(page)
  await appIsKept(page)
  await page.close()
  const site = await device.open(`${device.paper.pagesOrigin}/advertisement.html`)
  const opening = site.waitForEvent('popup')
  // The window is kept as a global of the page for the later question. void keeps evaluate from
  // trying to hand it back to the test.
  await site.evaluate(app => void Object.assign(window, { app: open(app) }), `${device.paper.origin}/`)
  await readerIsOpen(await opening)
  // The reader has just been seen open in that window, yet its opener is told that it is closed:
  // the tie between the two has been cut, and no message gets through.
  expect(await site.evaluate('app.closed')).toBe(true)
}, 120_000)

test('an advertisement that opens the app in another window can’t lead that on to another paper', async () => {
  await device.changePaper('')
  const shop = await device.open(`${device.paper.pagesOrigin}/advertisement.html`)
  const opening = shop.waitForEvent('popup')
  await shop.evaluate(app => void Object.assign(window, { app: open(app) }), `${device.paper.origin}/`)
  const page = await opening
  await readerIsOpen(page)
  // The browser may refuse the assignment with an exception, which is as good a result as ignoring
  // it. What counts is the address after a second.
  await shop.evaluate(`try { app.location = '${device.paper.origin}/closed.html' } catch {}`)
  await page.waitForTimeout(1000)
  expect(page.url()).toBe(`${device.paper.origin}/`)
}, 120_000)
