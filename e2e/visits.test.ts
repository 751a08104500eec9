/** A link opens the paper of another server: what its pages try, and what stays the reader's own. */
import type { Page } from 'playwright-core'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { type SamplePaper, startSamplePaper } from '../sample-paper/server.ts'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

/**
 * Two papers and several starts of the app go into one test, with single waits of up to 45
 * seconds.
 */
const PATIENCE = { timeout: 120_000 }

let device: ReaderDevice
let stranger: SamplePaper

beforeEach(async () => {
  device = await ReaderDevice.start()
  stranger = await startSamplePaper({ port: 0, pagesPort: 0 })
  // Registered for each test, so the second server is closed after a failure as well.
  onTestFinished(() => stranger.close())
})

/**
 * Sets the switches of the other server's paper, follows a link to it and agrees to the question.
 * Before the OK nothing may have been asked of that server. The returned list stays alive: the
 * listener goes on adding to it, so callers can empty it and look again later.
 */
async function visit(page: Page, pSetup: string, switches: string): Promise<string[]> {
  await fetch(`${stranger.origin}/switches/${pSetup}`, { method: 'POST', body: switches })
  const asked: string[] = []
  page.on('request', request => asked.push(decodeURIComponent(request.url())))
  await page.goto(`${device.paper.origin}/load/?pSetup=${pSetup}&machine=${stranger.origin}`)
  await page.getByText(`a paper from ${new URL(stranger.origin).host}?`).waitFor({ timeout: 45_000 })
  expect(asked.filter(url => url.startsWith(stranger.origin))).toEqual([])
  await page.getByRole('button', { name: 'OK' }).tap()
  return asked
}

test('the page of a stranger’s paper neither gets the reader’s login nor replaces it', PATIENCE, async () => {
  await device.changePaper('protectSite=1')
  const page = await device.open('/load/?token=tk-1001')
  await readerIsOpen(page)
  // It has the name of an extra paper of the reader's own.
  const asked = await visit(page, 'north', 'members fallback')
  // Searches the frames anew at each call, as the frame comes only after a while and may be
  // replaced.
  const isHis = () => page.frames().find(frame => frame.url().startsWith(stranger.pagesOrigin))
  await expect.poll(isHis, { timeout: 45_000 }).toBeDefined()
  // Runs inside the stranger's page, with the address of the reader's own server handed in. It
  // sends the messages such a page can send and returns every script that came back as an answer.
  const told = await isHis()?.evaluate(async machine => {
    const told: string[] = []
    const take = (script: string) => told.push(decodeURIComponent(script))
    Object.assign(window, { VmOptionsPage: { iframeInjection: take } })
    const { ReactNativeWebView: app } = window as unknown as Record<
      string,
      { postMessage(text: string): void }
    >
    // Without the app's object the call does nothing, so the list stays empty then, too.
    const ask = (type: string, content: object) => app?.postMessage(JSON.stringify({ type, content }))
    const login = { username: 'family@example.com', password: 'morning' }
    // Tries a login under the stranger's paper and under the reader's, both times naming the
    // reader's own server.
    for (const pSetup of ['north', 'sample']) ask('returnFromLogin', { pSetup, machine, ...login })
    // Ten questions, half a second apart: about five seconds in which an answer could come.
    for (let time = 0; time < 10; time++) {
      ask('getFromKey', { key: 'smpdb_universalLinkToken' })
      await new Promise(resolve => setTimeout(resolve, 500))
    }
    return told
  }, device.paper.origin)
  // Had the frame gone in the meantime, this would be undefined instead of an empty list, and
  // fail.
  expect(told).toEqual([])
  // The addresses were decoded when they were written down, so an escaped @ is found as well.
  expect(asked.filter(url => url.includes('family@'))).toEqual([])

  await page.goto(device.paper.origin)
  await readerIsOpen(page)
  await expect.poll(() => asked.filter(url => url.includes('VMUID=1001'))).not.toEqual([])
})

test('with his own news the reader leaves a stranger’s paper', PATIENCE, async () => {
  await device.changePaper('')
  const page = await device.open()
  await readerIsOpen(page)
  const asked = await visit(page, 'visited', 'no-news ads')
  await readerIsOpen(page)
  await page.getByRole('button', { name: 'More' }).tap()
  await page.getByText('News', { exact: true }).last().tap()
  await page.getByRole('button', { name: 'The bridge that would not come down' }).waitFor({ timeout: 45_000 })
  // From here on only requests made after leaving the visit count.
  asked.length = 0
  await page.getByText('The printed paper', { exact: true }).tap()
  await readerIsOpen(page)
  // Waits until the reader's own server is asked again. Only then does the check for the other one
  // mean anything.
  await expect.poll(() => asked.filter(url => url.startsWith(device.paper.origin))).not.toEqual([])
  // What he has read in the stranger's own issue is the stranger's to hear.
  const isOfVisit = (url: string) => url.includes('action=uploadSessionReport')
  expect(asked.filter(url => url.startsWith(stranger.origin) && !isOfVisit(url))).toEqual([])
})
