/*
 * Renders the banner and the full-screen ad in a real browser and checks what their callers hear.
 * The launch setting `adPage` decides which page stands in the iframe, so a test that needs
 * another page, or none, sets it before it renders or asks. Answers arrive as messages from that
 * page, and most checks therefore poll. Full-screen requests go through state at module level,
 * which outlives a test, so each of them has to end in an answer or a closed ad.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { networkReturn } from '../../../host/network/networkReturn'
import { consent, forgetAnswers } from '../../../lib/consent/consentState'
import { getMainPSetup } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import type { DfpBannerHandle } from '../../../lib/utils/packages/contracts'
import { Dfp } from './Dfp'

beforeEach(() => setLaunchSettings({ adPage: `${inject('pages')}/ads/slot.html` }))
afterEach(() => setLaunchSettings())

const { Banner, Container, Interstitial } = Dfp

const CloseButton = ({ onClose }: { onClose(): void }) => (
  <button type="button" aria-label="Close" onClick={onClose} />
)

// The first `filled` message calls `onLoaded` once. As the page was reached, `reload` then runs
// `refreshAd` inside it instead of loading it again, and its next message makes the second call.
test('a banner shows what the service has for its unit, again and again', async () => {
  const [onLoaded, onFailed] = [vi.fn(), vi.fn()]
  const banner = createRef<DfpBannerHandle>()
  const { container } = await render(
    <Banner
      ref={banner}
      adUnitID="/1234/tidings"
      onAdViewDidReceiveAd={onLoaded}
      onDidFailToReceiveAdWithError={onFailed}
    />,
  )
  await expect.poll(() => onLoaded.mock.calls.length).toBe(1)
  // With neither `bannerSize` nor `dimensions` the size falls back to `banner`, 320 by 50, and the
  // iframe fills that box.
  expect(container.querySelector('iframe')?.getBoundingClientRect()).toMatchObject({ width: 320, height: 50 })
  banner.current?.reload()
  await expect.poll(() => onLoaded.mock.calls.length).toBe(2)
  expect(onFailed).not.toHaveBeenCalled()
})

test('the page of an advertisement learns what the reader allows', async () => {
  await openPaper(inject('paper'), 'sample')
  const iubendaConfig = { isGDPR: () => true, isUS: () => false, isLGPD: () => false }
  Object.assign(getMainPSetup(), { iubendaEnabled: true, iubendaConfig })
  Object.assign(consent, { advertisingTrackingConsent: false, consentStrings: { tc: 'CPsample' } })
  // The setup and the answers are shared by the whole module, so they are put back even if an
  // expectation below fails.
  onTestFinished(() => {
    forgetAnswers()
    Object.assign(getMainPSetup(), { iubendaEnabled: false })
  })
  const { container } = await render(<Banner adUnitID="/1234/tidings" />)
  // The answers are part of the address from the first render on, so nothing is polled here.
  // Without an iframe `new URL('')` throws and the test fails at this line.
  const asked = new URL(container.querySelector('iframe')?.src ?? '').searchParams
  expect([asked.get('npa'), asked.get('gdpr_consent')]).toEqual(['1', 'CPsample'])
})

test('a banner for whose unit there is nothing has failed', async () => {
  const onFailed = vi.fn()
  await render(<Banner adUnitID="/1234/nobody" onDidFailToReceiveAdWithError={onFailed} />)
  // The message comes from `noAd`, which names the unit that was asked for.
  await expect.poll(() => onFailed.mock.lastCall?.[0]?.message).toContain('/1234/nobody')
})

// Both ways must load the page anew while it is missing: `refreshAd` can't run in a page that
// never arrived.
test.each([
  ['its owner asks for another one', (banner: DfpBannerHandle | null) => banner?.reload()],
  ['the network is back', networkReturn.tell],
])(
  'a banner whose page was out of reach stays unseen, and asks for that page again when %s',
  async (_, ask) => {
    // A `TypeError` is what `fetch` rejects with when the network fails.
    const network = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
    setLaunchSettings({ adPage: `${inject('pages')}/ads/service.js` })
    const onFailed = vi.fn()
    const banner = createRef<DfpBannerHandle>()
    const { container } = await render(
      <Banner ref={banner} adUnitID="/1234/tidings" onDidFailToReceiveAdWithError={onFailed} />,
    )
    const frame = () => container.querySelector('iframe')
    // Without `opacityProperty` a frame with opacity 0 would count as visible. If there is no
    // frame the result is undefined, which is neither of the values expected below.
    const isSeen = () => frame()?.checkVisibility({ opacityProperty: true })
    await expect.poll(() => onFailed.mock.calls.length).toBe(1)
    await expect.poll(isSeen).toBe(false)
    network.mockRestore()
    // A new iframe element proves that the page was loaded again; `refreshAd` would have kept the
    // old one.
    const before = frame()
    ask(banner.current)
    await expect.poll(() => frame() !== before).toBe(true)
    await expect.poll(isSeen).toBe(true)
  },
)

test('a page that says nothing has no ad, and doesn’t stay', async () => {
  // Must come before the render, as the ad page starts its timeout when it mounts.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  setLaunchSettings({ adPage: `${inject('pages')}/ads/top.html` })
  const { container } = await render(<View>{Container && <Container CloseButton={CloseButton} />}</View>)
  // The expectation is attached before the time moves, so the rejection finds a handler when it
  // comes; it is awaited further down.
  const answer = expect(Interstitial.loadAdFromAdUnitId({ adUnitId: '/1234/tidings' })).rejects.toThrow(
    'no ad',
  )
  // Once the frame is there the page has been mounted. Moving the clock earlier would pass before
  // its timeout exists.
  await expect.poll(() => container.querySelector('iframe')).not.toBeNull()
  // Exactly `LONGEST_ANSWER`: the timeout answers with false, which rejects the request and takes
  // the ad out of the container.
  vi.advanceTimersByTime(20_000)
  await answer
  await expect.poll(() => container.querySelector('iframe')).toBeNull()
  vi.useRealTimers()
})

test('an ad that fills the screen is there before it is seen, and tells when it is closed', async () => {
  await render(
    <View style={{ width: 400, height: 600 }}>{Container && <Container CloseButton={CloseButton} />}</View>,
  )
  await expect(Interstitial.loadAdFromAdUnitId({ adUnitId: '/1234/nobody' })).rejects.toThrow('no ad')
  // The first one was there when the reader left the app for a while.
  for (const _ of [1, 2]) await Interstitial.loadAdFromAdUnitId({ adUnitId: '/1234/tidings' })
  const close = page.getByRole('button', { name: 'Close' })
  // The button is mounted already, but its parent has `visibility: hidden`, and a query by role
  // passes over hidden elements.
  await expect.element(close).not.toBeInTheDocument()
  const onClose = vi.fn()
  // Showing keeps the id of the ad, and so its key: the loaded page becomes visible without a
  // second load.
  Interstitial.showAd(onClose)
  await close.click()
  expect(onClose).toHaveBeenCalledOnce()
  await expect.element(close).not.toBeInTheDocument()
})

test('without a page for ads each request for one is answered', async () => {
  setLaunchSettings()
  // Rejected before any ad is stored, so no container has to be rendered for the answer.
  await expect(Interstitial.loadAdFromAdUnitId({ adUnitId: '/1/front' })).rejects.toThrow('/1/front')
})
