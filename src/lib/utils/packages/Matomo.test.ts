/*
 * Runs the tracker against a page server that logs what it gets, and reads that log back to see
 * which reports arrived and under which visitor. A fetch that rejects plays the missing network,
 * so reports go back to waiting and into storage. A second import of the module plays the next
 * start: it has its own variables but shares the storage. Consent, setup and storage are shared by
 * the tests, so each takes a random site id and counts its own reports alone.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../../tools/pause'
import { consent } from '../../consent/consentState'
import { getMainPSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { StorageUtils } from '../StorageUtils'
import { StringUtils } from '../StringUtils'
import { Matomo, MatomoTracker } from './Matomo'

const address = `${inject('pages')}/trackers/matomo.php`

/** Each site is one test's. */
async function hitsOf(siteId: string) {
  const seen: { to: string; body: string }[] = await (
    await fetch(`${inject('pages')}/trackers/seen.json`)
  ).json()
  // One request can carry many reports. Each is a query with a leading question mark, as in
  // "?idsite=7&rec=1", which is cut off before parsing.
  return seen
    .filter(({ to }) => to === 'matomo.php')
    .flatMap(({ body }) => JSON.parse(body).requests as string[])
    .map(query => StringUtils.parseQuerystring(query.slice(1)))
    .filter(({ idsite }) => idsite === siteId)
}

/** As after an answer to the consent page. */
function answer(trackingConsent: boolean) {
  const iubendaConfig = { isGDPR: () => true, isUS: () => false, isLGPD: () => false }
  Object.assign(getMainPSetup(), { iubendaEnabled: true, iubendaConfig })
  consent.trackingConsent = trackingConsent
}

// Also brings fetch back when a test has failed before its own mockRestore.
afterEach(() => {
  vi.restoreAllMocks()
  consent.trackingConsent = undefined
  Object.assign(getMainPSetup(), { iubendaEnabled: false })
})

test('what can’t be sent without a network is sent later, all by one visitor', async () => {
  const siteId = StringUtils.getRandomIdentifier()
  Matomo.initTracker(address, siteId)
  Matomo.setCustomDimension(1, 'AndroidPhone')
  const offline = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  // The ampersand has to be escaped in the query, or the dimension would arrive as "Bread " alone.
  Matomo.trackScreen('/index', '', { 2: 'Bread & butter' })
  Matomo.trackEvent('login', 'logged')
  // Reports join the waiting ones only after the visitor's id has been fetched. A dispatch before
  // that could miss them.
  await pause(100)
  Matomo.dispatch()
  // Two reports for one address are below the 40 that fit in a request, so fetch is called once.
  await expect.poll(() => offline.mock.calls.length).toBe(1)
  offline.mockRestore()

  // This tracker shares the waiting list with Matomo and dispatches at once, so its report takes
  // the two failed ones along, oldest first.
  new MatomoTracker.default({ urlBase: address, trackerUrl: address, siteId }).trackScreenView({
    name: 'Town',
  })
  await expect.poll(() => hitsOf(siteId)).toHaveLength(3)
  const hits = await hitsOf(siteId)
  expect(hits).toMatchObject([
    { url: 'http://newspaper.reader/index', dimension1: 'AndroidPhone', dimension2: 'Bread & butter' },
    { e_c: 'login', e_a: 'logged' },
    { action_name: 'Town' },
  ])
  expect(new Set(hits.map(hit => hit._id)).size).toBe(1)
  expect(hits[0]?._id).toMatch(/^[\da-f]{16}$/)
})

test('what was read without a network is counted after the next start', async () => {
  const siteId = StringUtils.getRandomIdentifier()
  const offline = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  Matomo.initTracker(address, siteId)
  Matomo.trackScreen('/underground', '', {})
  await pause(100)
  Matomo.dispatch()
  // The failed dispatch writes its reports to storage at its end. The second import must not read
  // before that.
  await expect.poll(() => StorageUtils.getItem('matomo', 'waiting')).toContain('underground')
  offline.mockRestore()

  // The query makes it another module for the browser, with an empty waiting list and no site.
  const file = '/src/lib/utils/packages/Matomo.ts?next-start'
  const next: typeof import('./Matomo') = await import(/* @vite-ignore */ file)
  // The app is left before it has anything to tell.
  next.Matomo.dispatch()
  // Not the run before, which is still here and tries again later.
  await expect.poll(() => hitsOf(siteId)).toHaveLength(1)
  // Needed for new reports only: the recalled one carries its own address and has gone out without
  // a site.
  next.Matomo.initTracker(address, siteId)
  next.Matomo.trackScreen('/index', '', {})
  await pause(100)
  next.Matomo.dispatch()
  await expect.poll(() => hitsOf(siteId)).toHaveLength(2)
  await expect.poll(() => StorageUtils.getItem('matomo', 'waiting')).toBeUndefined()
  Matomo.forgetVisitor()
})

test('a refusal deletes what waits under the reader’s number, and nothing else', async () => {
  await openPaper(inject('paper'), 'sample')
  const siteId = StringUtils.getRandomIdentifier()
  const offline = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  Matomo.initTracker(address, siteId)
  // The first report gets the kept id, the second one made for this run alone. Both then wait side
  // by side.
  for (const isKnown of [true, false]) {
    answer(isKnown)
    Matomo.trackScreen('/index', isKnown ? 'Known' : 'Nobody', {})
    await pause(100)
  }
  Matomo.dispatch()
  await expect.poll(() => StorageUtils.getItem('matomo', 'waiting')).toContain('Nobody')
  offline.mockRestore()

  const file = '/src/lib/utils/packages/Matomo.ts?after-refusal'
  const next: typeof import('./Matomo') = await import(/* @vite-ignore */ file)
  // This run has told nothing yet, so it takes the id from storage, recalls both reports and drops
  // the one that carries it.
  await next.Matomo.forgetVisitor()
  next.Matomo.dispatch()
  await expect.poll(() => hitsOf(siteId)).toHaveLength(1)
  expect(await hitsOf(siteId)).toMatchObject([{ action_name: 'Nobody' }])
  await Matomo.forgetVisitor()
})

test('who doesn’t want to be known again is another visitor from then on, also when he agrees later', async () => {
  await openPaper(inject('paper'), 'sample')
  const siteId = StringUtils.getRandomIdentifier()
  const site = { urlBase: address, trackerUrl: address, siteId }
  const visit = (name: string) => new MatomoTracker.default(site).trackScreenView({ name })
  const told = async () => (await hitsOf(siteId)).map(hit => hit.action_name)
  answer(true)
  visit('Town')
  await expect.poll(told).toEqual(['Town'])
  const offline = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  visit('Under his number')
  await expect.poll(() => offline.mock.calls.length).toBe(1)
  offline.mockRestore()

  // The refusal comes first, so that the next report asks for an id that isn't kept.
  answer(false)
  Matomo.forgetVisitor()
  Matomo.initTracker(address, siteId)
  Matomo.trackScreen('/index', 'Nobody', {})
  Matomo.dispatch()
  // The report "Nobody" already has its id, as trackScreen asks for it before it returns. Agreeing
  // here affects only what follows.
  answer(true)
  visit('Sport')
  await expect.poll(told).toEqual(['Town', 'Nobody', 'Sport'])
  // Town has the first kept id, Nobody one for the run, and Sport a newly kept one, since the
  // refusal deleted the first.
  expect(new Set((await hitsOf(siteId)).map(hit => hit._id)).size).toBe(3)
})
