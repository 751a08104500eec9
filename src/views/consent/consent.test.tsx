/** What a start asks the reader about his data, and what comes of his answer. */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { CmpUtils } from '../../lib/consent/CmpUtils'
import { ATT_VALUES, consent, forgetAnswers } from '../../lib/consent/consentState'
import { CmpStorage } from '../../lib/consent/iab/CmpStorage'
import { Iubenda } from '../../lib/consent/iubenda/Iubenda'
import { getUserSettings } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { IubendaContainer } from './IubendaContainer'
import { IubendaWebView } from './IubendaWebView'

const paper = inject('paper')
/**
 * The tracker by whose permission the tests judge whether analytics are allowed.
 */
const ADOBE = 'adobe'

/**
 * Null as long as no page is loaded, which is how the tests see that nothing is asked, or that a
 * page has gone.
 */
const frame = () => document.querySelector('iframe')
/**
 * Without a frame `about:blank` stands in. It has no query, so the answer is null and the poll
 * goes on instead of failing on a bad address.
 */
const askedFor = () => new URL(frame()?.src ?? 'about:blank').searchParams.get('action')

/** On a quick machine a page has something to show, or has failed, almost at once. */
function watchFrame<T>(look: () => T): T[] {
  // Gathers what `look` finds at every change to the tree while a frame is there, so that a state
  // too short for a poll is still on record. Attributes aren't watched: a change of `inert` alone
  // adds no entry.
  const seen: T[] = []
  const watch = new MutationObserver(() => frame() && seen.push(look()))
  watch.observe(document, { childList: true, subtree: true })
  onTestFinished(() => watch.disconnect())
  return seen
}

/**
 * Purpose 4 carries the reader's yes or no, and the permission of `ADOBE` follows it in these
 * tests; 5 is refused throughout. The fixed time matters to the test that sets reset dates around
 * it.
 */
const answer = (count: boolean) => ({
  timestamp: '2024-03-05T08:00:00.000Z',
  purposes: { 4: count, 5: false },
})

/** With all of an earlier run gone but what the device stores. */
async function start(pSetup: string, navigation?: Parameters<typeof CmpUtils.init>[0], isUpgraded = false) {
  // The state in memory outlives a start within the same test, so it is emptied before the paper
  // opens. What is stored stays, since the tests are about just that.
  consent.attUserChoice = ATT_VALUES.UNAVAILABLE
  forgetAnswers()
  await openPaper(paper, pSetup)
  // Wrapped in an object on purpose. An async function that returned the promise itself would make
  // `await start()` wait for the reader's answer, and no test could get at the page in between.
  return { settled: CmpUtils.init(navigation, isUpgraded) }
}

// Stored answers go before the container is rendered, so each test begins as a reader who was
// never asked.
beforeEach(async () => {
  setLaunchSettings()
  getUserSettings().resetConsentDate = undefined
  await Iubenda.clearData()
  await render(
    <View style={{ height: 800 }}>
      <IubendaContainer considerSafeArea={false} />
    </View>,
  )
})
afterEach(async () => {
  // The real clock comes back first, so that what is awaited below doesn't hang on a fake one.
  vi.useRealTimers()
  OptionalPackages.modules.IOSTrackingTransparency = undefined
  await CmpStorage.init()
})

test.each([false, true])('an answer (%s) holds at the next start, which asks no more', async mayCount => {
  const { settled } = await start('sample.consent')
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
  await expect.poll(askedFor).toBe('cmp')
  // Not awaited yet: the page is dismissed while the answer may still be on its way to storage,
  // and the start has to settle with that answer all the same.
  const stored = Iubenda.onPreferenceExpressed(answer(mayCount))
  // Pages close themselves when they have the answer.
  Iubenda.onDismiss()
  await stored
  await settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(mayCount)
  await expect.poll(frame).toBeNull()

  // Nobody answers or dismisses anything this time, so the start has to settle by what is stored.
  await (await start('sample.consent')).settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(mayCount)
})

test('the Tab key leads into the page that asks, and back to nothing beneath it', async () => {
  const { settled } = await start('sample.consent')
  await expect.poll(askedFor).toBe('cmp')
  // Each try of the poll presses the key once more, so it doesn't matter how many stops come
  // before the page. While the focus is inside a frame, the outer document names the frame itself
  // as its active element.
  const isInPage = async () => {
    await userEvent.keyboard('{Tab}')
    return document.activeElement === frame()
  }
  await expect.poll(isInPage).toBe(true)
  const isAtItsStart = async () => {
    await userEvent.keyboard('{Shift>}{Tab}{/Shift}')
    return document.activeElement?.role === 'dialog'
  }
  await expect.poll(isAtItsStart).toBe(true)
  // Closes the page without an answer, so that the start doesn't stay open beyond the test.
  Iubenda.onDismiss()
  await settled
})

test('an answer that is older than the paper wants is asked for again', async () => {
  await Iubenda.onPreferenceExpressed(answer(true))
  // The stored answer is from 5 March 2024. A reset date of that same day leaves it standing, and
  // the start settles with nobody at the page. With 6 March the answer is a day too old, and the
  // page asks again.
  await (await start('sample.consent.iubendaResetConsentDate=20240305')).settled
  const { settled } = await start('sample.consent.iubendaResetConsentDate=20240306')
  await expect.poll(askedFor).toBe('cmp')
  Iubenda.onDismiss()
  await settled
  // Closed without a new answer, the old yes no longer counts.
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
})

test.each(['cmp=forbidden', 'cmp=broken'])(
  'a page that can’t ask (%s) allows nothing, and the start goes on',
  async fault => {
    // The watch has to begin before the start: a page that fails can be gone before a poll would
    // look for it.
    const asked = watchFrame(askedFor)
    const { settled } = await start(`sample.consent.${fault}`)
    await expect.poll(() => asked).toContain('cmp')
    await settled
    expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
    await expect.poll(frame).toBeNull()
  },
)

test('a silent page holds up one start for a moment; what it asks later comes over the app', async () => {
  // The fake clock still moves along with the real one, or the polls would stand still.
  // `performance` is left out of the list, so that real time can be measured further down.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], shouldAdvanceTime: true })
  const { settled } = await start('sample.consent.cmp=late')
  await expect.poll(askedFor).toBe('cmp')
  vi.advanceTimersByTime(8000)
  await settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
  // Kept to compare the element itself later: a page loaded anew would be another frame.
  const page = frame()
  // Nobody waits for the same page again, nor loads it anew: not who comes a little later the next morning either.
  vi.setSystemTime(Date.now() + 25 * 3_600_000)
  // Measured with the clock that isn't faked, as the date has just jumped by 25 hours.
  const begin = performance.now()
  await CmpUtils.init()
  expect(performance.now() - begin).toBeLessThan(5000)
  expect(frame()).toBe(page)

  // Null means that no inert element encloses the page any more. Had the page gone, the result
  // would be undefined and the check would fail.
  await expect.poll(() => page?.closest('[inert]')).toBeNull()
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
  await Iubenda.onPreferenceExpressed(answer(true))
  await expect.poll(() => CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(true)
})

test('only the page that was asked is heard, not the one to which it leads', async () => {
  const told = { onShown: vi.fn(), onPreferenceExpressed: vi.fn(), onPreferenceNotNeeded: vi.fn() }
  const open = async (uri: string) => {
    // Forgets the calls of the page before, so that the last call belongs to this one. The new
    // `key` below mounts a fresh component for each address.
    told.onShown.mockClear()
    await render(<IubendaWebView key={uri} source={{ uri }} {...told} onOptOut={vi.fn()} onClose={vi.fn()} />)
    // The attribute keeps the address that was asked for, even when the server leads on to
    // another.
    const loaded = () => document.querySelector(`iframe[src="${uri}"]`)
    await expect.poll(loaded).not.toBeNull()
  }
  const isShown = () => told.onShown.mock.lastCall
  const asked = `${paper}/app/endpoint.php?pSetup=sample&action=cmp`
  await open(asked)
  await expect.poll(isShown).toEqual([true])
  // Leads to the very page that was heard above, so the only difference is the way there.
  await open(`${paper}/test/redirect?to=${encodeURIComponent(asked)}`)
  // That something doesn't happen can't be polled for, so the page gets a second in which it could
  // speak.
  await pause(1000)
  expect(isShown()).toEqual([false])
})

test('who needed no consent last time needs none without a network either', async () => {
  await Iubenda.onPreferenceNotNeeded()
  await (await start('sample.consent.cmp=broken')).settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(true)
})

test('who needed no consent last time needs none until a silent page asks for it', async () => {
  await Iubenda.onPreferenceNotNeeded()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  const { settled } = await start('sample.consent.cmp=late')
  await expect.poll(askedFor).toBe('cmp')
  // On the fake clock the start settles within 1500 milliseconds, and what was known last time
  // still holds.
  vi.advanceTimersByTime(1500)
  await settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(true)
  await expect.poll(() => frame()?.closest('[inert]')).toBeNull()
  await Iubenda.onPreferenceExpressed(answer(false))
  // Polled, because the start is long over and the answer takes effect on its own.
  await expect.poll(() => CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
})

// Each row has the words for the title, the part of the setup that differs, and the action the
// page is expected to ask with. Null means that the test doesn't wait for a page.
test.each([
  ['asks for each tracker that needs consent', 'rempAccount=1', 'cmp'],
  ['needs no consent', 'rempAccount=', null],
])('a paper that %s keeps what the reader has said in the settings', async (_, tracker, asked) => {
  const setup = `sample.consent.referencePrivacyLaws=us.${tracker}`
  const { settled } = await start(setup)
  if (asked) await expect.poll(askedFor).toBe(asked)
  Iubenda.onDismiss()
  await settled
  await Iubenda.onPreferenceExpressed(answer(false))
  // Twice, because the second start would show whether the first had overwritten the stored no.
  for (const _ of [1, 2]) await (await start(setup)).settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
})

test('a yes counts under Brazil’s law too', async () => {
  await Iubenda.onPreferenceExpressed(answer(true))
  await (await start('sample.consent.referencePrivacyLaws=lgpd.rempAccount=1')).settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(true)
})

test('the page stays unseen and out of the way until it has something to show', async () => {
  const covers = watchFrame(() => frame()?.closest('[inert]'))
  const { settled } = await start('sample.consent')
  // The first entry is from the moment the frame appeared; an element there means that the page
  // began its life inside something inert.
  await expect.poll(() => covers[0]).toBeInstanceOf(Element)
  await expect.poll(() => frame()?.closest('[inert]')).toBeNull()
  // Once the page is seen, the focus has to be within the modal element that holds it, and not in
  // what lies beneath.
  expect(document.activeElement?.closest('[aria-modal]')?.contains(frame())).toBe(true)
  Iubenda.onDismiss()
  await settled
})

test('an answer can be changed; without a page to ask, the settings don’t wait for one', async () => {
  await Iubenda.onPreferenceExpressed(answer(true))
  await (await start('sample.consent')).settled
  // Not awaited yet, as the promise waits for the answer that is given below.
  const changed = CmpUtils.changePreferences()
  await expect.poll(() => new URL(frame()?.src ?? '').searchParams.get('editPreferences')).toBe('1')
  await Iubenda.onPreferenceExpressed(answer(false))
  expect(await changed).toMatchObject({ perPurposeConsents: { 4: false } })

  // Without a configuration there is no page to load, so the promise has to resolve with no event
  // from one.
  Iubenda.config = undefined
  expect(await CmpUtils.changePreferences()).toMatchObject({ perPurposeConsents: {} })
})

test('the system is asked first, after the paper’s own page; its refusal ends all questions', async () => {
  setLaunchSettings({ system: 'ios' })
  const requestTrackingPermission = vi.fn(async () => ATT_VALUES.DENIED)
  OptionalPackages.modules.IOSTrackingTransparency = {
    getTrackingStatus: async () => ATT_VALUES.NOT_DETERMINED,
    requestTrackingPermission,
  }
  // Stands in for the navigation: it records the action that would open the screen, and the test
  // plays the reader through `onClose`.
  const dispatch = vi.fn()
  const { settled } = await start('sample.consent.showPreAppTrackingTransparencyMessage=1', { dispatch })
  await expect.poll(() => dispatch.mock.calls.length).toBe(1)
  // The system's question has to wait until the paper's own page is closed.
  expect(requestTrackingPermission).not.toHaveBeenCalled()
  const { name, params } = dispatch.mock.lastCall?.[0].payload ?? {}
  expect([name, params.userChoiceDenied]).toEqual(['PreAppTrackingTransparencyMessageScreen', false])
  params.onClose(false)
  expect(await settled).toBe(ATT_VALUES.DENIED)
  expect([CmpUtils.isAnalyticsTrackingAllowed(ADOBE), CmpUtils.isAdTrackingAllowed()]).toEqual([false, false])
  // After the system's refusal no consent page may be loaded either.
  expect(frame()).toBeNull()
})
