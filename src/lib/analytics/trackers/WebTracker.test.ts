/*
 * Tells a tracker of screens and events, then asks the test server what arrived there. Before each
 * test the sample paper is opened and the app gets a random name, which travels in the reports, so
 * that a test counts its own alone. Reports arrive in their own time, so the tests poll for a
 * number of them. Consent, setup and hidden page outlive a tracker and are put back afterwards.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../../tools/pause'
import { consent } from '../../consent/consentState'
import { app } from '../../core/AppValues'
import { getMainPSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { WebTracker } from './WebTracker'

type Command = [command: string, ...values: unknown[]]

/** What came at the services of the sample paper from this test's projects. */
async function reports(): Promise<{ to: string; command: Command }[]> {
  const seen: { to: string; body: string }[] = await (
    await fetch(`${inject('pages')}/trackers/seen.json`)
  ).json()
  return seen
    .filter(({ to, body }) => ['tag', 'firebase'].includes(to) && body.includes(app.appName ?? ''))
    .map(({ to, body }) => ({ to, command: JSON.parse(body) }))
}

let tracker: WebTracker

beforeEach(async () => {
  vi.stubEnv('VITE_TAG_HOST', `${inject('pages')}/trackers`)
  vi.stubEnv('VITE_FIREBASE_HOST', `${inject('pages')}/trackers`)
  await openPaper(inject('paper'), 'sample.trackers')
  app.appName = `Paper ${Math.random()}`
  tracker = new WebTracker()
})
afterEach(() => {
  vi.unstubAllEnvs()
  consent.trackingConsent = undefined
  Object.assign(getMainPSetup(), { iubendaEnabled: false })
  OptionalPackages.getWebAnalytics()?.().endWebMode()
})

test('screens and events reach all projects, also those that came before the page was there', async () => {
  // This is the setup's own list, so it has to change before `init` reads the projects from it.
  const projects = getMainPSetup().otherFirebaseProjects
  // One that can't be served doesn't keep the others from it.
  projects.unshift({ name: 'broken', projectId: 'broken' })
  await tracker.init()
  tracker.trackScreen('ePaper index', { pageLocation: 'https://paper.example/index', page: '</script>' })
  tracker.trackEvent('epaper_index', { issue: '20260105' })
  // Still false: `init` doesn't wait for the page, so both calls above went into the caches and
  // came out after the load.
  expect(tracker.initialized).toBe(false)
  // The screen becomes a `screen_view` at one service and a `page_view` at the other, and the
  // event goes to both: 2 + 2. The broken project adds nothing.
  await expect.poll(reports).toHaveLength(4)

  const told = await reports()
  // Each goes its own way: the second can be there first.
  const expectAt = (to: string, ...commands: Command[]) =>
    expect(told.filter(report => report.to === to).map(({ command }) => command)).toEqual(
      expect.arrayContaining(commands),
    )
  const screen = { page: '</script>', vm_app_name: app.appName }
  expectAt(
    'firebase',
    [
      'tidings',
      'event',
      'screen_view',
      expect.objectContaining({ ...screen, firebase_screen: 'ePaper index' }),
    ],
    ['tidings', 'event', 'epaper_index', expect.objectContaining({ issue: '20260105' })],
  )
  const page = { page_title: 'ePaper index', page_location: 'https://paper.example/index', ...screen }
  expectAt(
    'tag',
    ['event', 'page_view', expect.objectContaining({ ...page, send_to: ['G-SAMPLE2'] })],
    ['event', 'epaper_index', expect.objectContaining({ issue: '20260105' })],
  )
})

test('the tags come when there is a network again, and with them what was told before', async () => {
  // Offline, the load gives up before it marks itself as the latest one. That is what lets
  // `onNetwork` begin a new load.
  const network = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  await tracker.init()
  tracker.trackEvent('epaper_index', {})
  await pause(500)
  expect(await reports()).toEqual([])
  network.mockReturnValue(true)
  tracker.onNetwork()
  await expect.poll(reports).toHaveLength(2)
  // A tunnel.
  network.mockReturnValue(false)
  // Now the page is there, but the event is kept all the same. This time `onNetwork` has only to
  // send what waits: one more event for two projects makes four.
  tracker.trackEvent('epaper_index', {})
  await pause(200)
  expect(await reports()).toHaveLength(2)
  network.mockReturnValue(true)
  tracker.onNetwork()
  await expect.poll(reports).toHaveLength(4)
})

test.each([true, false])(
  'a reader who says no is rid of the page, be it there (%s) or on its way',
  async isThere => {
    const frame = () => document.querySelector('iframe')
    await tracker.init()
    // Without this wait `end` comes while the load is still under way.
    if (isThere) await expect.poll(frame).not.toBeNull()
    tracker.trackEvent('epaper_index', {})
    const iubendaConfig = { isGDPR: () => true, isUS: () => false, isLGPD: () => false }
    Object.assign(getMainPSetup(), { iubendaEnabled: true, iubendaConfig })
    consent.trackingConsent = false
    tracker.end()
    // Time for an overtaken load to go on, if it would: `end` has cleared its mark, so it must
    // stop before it adds projects.
    await pause(200)
    expect([tracker.isValid(), tracker.cachedEvents, frame()]).toEqual([false, [], null])
  },
)
