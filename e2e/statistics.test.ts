/** What a publisher learns of a morning with his paper. */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { issueDate } from '../sample-paper/issueDates.ts'
import { ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

/** Without web tags, which would call their makers. */
const TRACKERS = 'trackers otherFirebaseProjects=[]'

test('the pages that were read are told at once, the whole session after the next start', async () => {
  const device = await ReaderDevice.start()
  await device.changePaper(TRACKERS)
  const page = await device.open()
  await readerIsOpen(page)
  // Asked by the test's own process, so this request isn't one of the page's.
  const seen = async () => (await fetch(`${device.paper.pagesOrigin}/trackers/seen.json`)).text()
  await expect.poll(seen).toContain(`${issueDate(0)}%2FMain%2Fscrolled%2FA1`)
  // What is counted is stored a little later.
  await expect.poll(() => page.evaluate(storedSessions)).toMatch('browse')

  // Called before the reload and awaited after it: waitForRequest sees only requests that come
  // later, and this one may be sent early in the new start.
  const report = reportOf(page)
  await page.reload()
  // toMatchObject lets the report have further fields; only those named here must fit.
  expect(await report).toMatchObject({
    issue: issueDate(0),
    edition: 'Main',
    actions: { download_db: 1, epaper_scroll: expect.any(Number) },
    routes: { browse: { times: 1 } },
  })
})

test('who has refused is told to nobody but the one service that doesn’t know him', async () => {
  const device = await ReaderDevice.start()
  await device.changePaper(`${TRACKERS} consent`)
  // The server's list goes on from test to test. Its length now marks where this test begins: with
  // five entries before, slice(5) leaves only the new ones.
  const earlier = await reportsTo(device)
  const told = async () => (await reportsTo(device)).slice(earlier.length)
  const page = await device.open()
  await page.frameLocator('iframe').getByText('Refuse').tap()
  await readerIsOpen(page)
  // It waits for a while before it tells, the others don't.
  await expect.poll(told).toContain('matomo.php, site 1')
  // The set folds repeated calls into one. A second service, or another site number, would add an
  // entry and fail the comparison.
  expect(new Set(await told())).toEqual(new Set(['matomo.php, site 1']))
})

/** Of all tests so far. */
async function reportsTo({ paper }: ReaderDevice): Promise<string[]> {
  const seen: { to: string; body: string }[] = await (
    await fetch(`${paper.pagesOrigin}/trackers/seen.json`)
  ).json()
  // A body with idsite=1 sent to matomo.php becomes "matomo.php, site 1". One without that field
  // reads "site undefined", so it still shows up in the list.
  return seen.map(({ to, body }) => `${to}, site ${body.match(/idsite=(\d+)/)?.[1]}`)
}

/**
 * The action stands in the address, the report itself as JSON in a form field of the body. Without
 * that field JSON.parse gets an empty text and throws, which fails the test.
 */
async function reportOf(page: Page): Promise<unknown> {
  const isReport = (url: string) => url.includes('action=uploadSessionReport')
  const request = await page.waitForRequest(request => isReport(request.url()), { timeout: 30_000 })
  return JSON.parse(new URLSearchParams(request.postData() ?? '').get('report') ?? '')
}

/**
 * Playwright sends this function to the page as source text, so it can use nothing from this
 * module, only what the browser offers.
 */
async function storedSessions(): Promise<string> {
  const opened = indexedDB.open('key-value-store')
  // The listener is added in time, as a request reports its success in a later task at the
  // earliest.
  const done = (request: IDBRequest) => new Promise(resolve => request.addEventListener('success', resolve))
  await done(opened)
  const texts = opened.result.transaction('texts').objectStore('texts')
  const sessions = texts.getAll(IDBKeyRange.bound('@sessions:', '@sessions;'))
  await done(sessions)
  opened.result.close()
  // One text for all sessions, in which the caller can search. Without sessions it is empty and
  // the poll goes on.
  return sessions.result.join()
}
