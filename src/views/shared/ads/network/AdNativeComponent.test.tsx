/*
 * Checks what the component asks of each network and how it passes on the outcome. The networks'
 * packages are replaced by fakes that store their props in `asked`; a test then calls the
 * callbacks found there, as the network would. `open` renders the component and returns its props
 * with shortcuts for the ad manager's reports. The packages, the ads config and the settings are
 * shared by the whole app, so they are set before each test, and the packages are removed after
 * it.
 */
import type { ComponentProps } from 'react'
import { Text } from 'react-native'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { setSettings } from '../../../../lib/store/testSettings'
import { OptionalPackages } from '../../../../lib/utils/OptionalPackages'
import type { Packages } from '../../../../lib/utils/packages/contracts'
import { AdNativeComponent } from './AdNativeComponent'

type Props = ComponentProps<typeof AdNativeComponent>

/**
 * Being a data URI it needs no request, and the tests can search the page's HTML for it.
 */
const INSTEAD = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA='

let asked: Record<string, unknown> = {}
/**
 * One function for all tests, so its calls are cleared before each of them.
 */
const reload = vi.fn()

beforeEach(() => {
  asked = {}
  reload.mockClear()
  OptionalPackages.modules.Dfp = {
    Banner({ ref, ...props }) {
      // The component passes a function as ref. Calling it supplies the handle through which a
      // failed banner is asked to reload.
      if (typeof ref === 'function') ref({ reload })
      asked = props
      return <Text>{props.adUnitID}</Text>
    },
    Interstitial: {} as Packages['Dfp']['Interstitial'],
  }
  // Draws nothing, so its test can look at the props only.
  OptionalPackages.modules.Nativo = {
    NativoAd(props) {
      asked = props
      return null
    },
  } as Packages['Nativo']
  OptionalPackages.modules.AdMob = {
    BannerAd(props) {
      asked = props
      return <Text>{props.unitId}</Text>
    },
    BannerAdSize: { BANNER: 'BANNER', MEDIUM_RECTANGLE: 'MEDIUM_RECTANGLE' },
    AdEventType: {},
    TestIds: {},
    InterstitialAd: {},
  } as Packages['AdMob']
  OptionalPackages.modules.Prebid = {
    PrebidBanner(props) {
      asked = props
      return <Text>{props.adUnitID}</Text>
    },
  } as Packages['Prebid']
  Object.assign(getAdsConfig(), { adProvider: undefined })
  // In milliseconds, short enough for a retry to happen while a test polls for it.
  setSettings({ dfpReloadTime: 50 })
})
afterEach(() => {
  OptionalPackages.modules.AdMob = undefined
  OptionalPackages.modules.Prebid = undefined
  OptionalPackages.modules.Dfp = undefined
  OptionalPackages.modules.Nativo = undefined
  vi.restoreAllMocks()
})

async function open(changes: Partial<Props> = {}) {
  // The changes replace whole props. A test that passes a `model` has to give all the fields it
  // needs, its size included.
  const props: Props = {
    model: { unitId: '/1/a', provider: 'dfp', width: 320, height: 50 },
    nativo: { grid: false, card: false },
    tag: 'grid_top_0',
    fallback: INSTEAD,
    onAdLoaded: vi.fn(),
    onAdFailed: vi.fn(),
    ...changes,
  }
  const screen = await render(<AdNativeComponent {...props} />)
  return {
    ...props,
    // The copied model is a new object with equal fields, which is what an owner creates when it
    // draws again.
    redraw: () => screen.rerender(<AdNativeComponent {...props} model={{ ...props.model }} />),
    // `asked` is read when the function is called, so the report goes to the callbacks of the
    // latest drawing.
    fail: (error?: unknown) => (asked.onDidFailToReceiveAdWithError as (error: unknown) => void)(error),
    load: () => (asked.onAdViewDidReceiveAd as () => void)(),
  }
}

// Two sizes are asked for by name. 728x90 has none, so it goes out as dimensions, with the name
// undefined. The targeting is given as JSON text and must arrive as an object.
test.each([
  [{ width: 320, height: 50 }, 'banner', undefined],
  [{ width: 300, height: 250 }, 'mediumRectangle', undefined],
  [{ width: 728, height: 90 }, undefined, { width: 728, height: 90 }],
])('the ad manager is asked for %j', async (size, bannerSize, dimensions) => {
  await open({ model: { unitId: '/1/a', provider: 'none', targeting: '{"a":"b"}', ...size } })
  expect(asked).toMatchObject({ adUnitID: '/1/a', bannerSize, dimensions, targeting: { a: 'b' } })
})

test('a banner that failed stays for another try, until the paper wants none', async () => {
  const { fail, onAdFailed } = await open()
  // The owner hears of the failure at once, though the banner stays and is reloaded 50 ms later.
  fail(new Error('empty'))
  expect(onAdFailed).toHaveBeenCalledOnce()
  await expect.poll(() => reload.mock.calls.length).toBe(1)
  await expect.element(page.getByText('/1/a')).toBeVisible()

  // The setting is read at each failure, so the change counts from the next one on without a new
  // drawing. A negative time means no retry, and the fallback image takes the place.
  setSettings({ dfpReloadTime: -1 })
  fail(new Error('empty'))
  await expect.element(page.getByText('/1/a')).not.toBeInTheDocument()
  await expect.poll(() => document.body.innerHTML).toContain(INSTEAD)
})

test.each([
  ['admob', { unitId: '/1/a', size: 'MEDIUM_RECTANGLE' }, 'onAdLoaded', 'onAdFailedToLoad'],
  ['prebid', { adUnitID: '/1/paper', bannerSize: 'MEDIUM_RECTANGLE' }, 'onGoogleAdLoaded', 'onGoogleAdError'],
] as const)(
  'a banner of %s tells how it went, and a failed one makes way',
  async (provider, request, loaded, failed) => {
    // Prebid must ask for this unit and ignore the '/1/a' of the model, while AdMob does the
    // reverse.
    Object.assign(getAdsConfig(), { adUnitId: '/1/paper' })
    const model = { unitId: '/1/a', provider, width: 300, height: 250 }
    const { onAdLoaded, onAdFailed } = await open({ model })
    expect(asked).toMatchObject(request)
    const tell = asked as Record<string, (error?: Error) => void>
    tell[loaded]?.()
    expect(onAdLoaded).toHaveBeenCalledOnce()
    tell[failed]?.(new Error('empty'))
    expect(onAdFailed).toHaveBeenCalledOnce()
    await expect.poll(() => document.body.innerHTML).toContain(INSTEAD)
  },
)

test('an owner who draws it again at each report hears of it once', async () => {
  const ad = await open()
  // The owner answers the report with a redraw. If equal models were drawn again, a report could
  // lead to a redraw and that to another report.
  vi.mocked(ad.onAdLoaded).mockImplementation(() => ad.redraw())
  ad.load()
  // Leaves time for a second report, which a check made at once would miss.
  await pause(100)
  expect(ad.onAdLoaded).toHaveBeenCalledOnce()
})

test('the app can hide it, which makes its place free, and asks for another one afterwards', async () => {
  const { onAdFailed } = await open()
  EventRegister.emit('CHANGE_ADS_VISIBILITY', { hideAds: true })
  // Hiding takes the banner out of the tree, so showing it later mounts a new one.
  await expect.element(page.getByText('/1/a')).not.toBeInTheDocument()
  expect(onAdFailed).toHaveBeenCalledOnce()
  EventRegister.emit('CHANGE_ADS_VISIBILITY', { hideAds: false })
  await expect.element(page.getByText('/1/a')).toBeVisible()
})

// All three have index 3. The grid adds 1000 and goes before the card, which adds 2000 on its own.
test.each([
  [{ grid: false, card: false }, 3],
  [{ grid: true, card: true }, 1003],
  [{ grid: false, card: true }, 2003],
])('the network that imitates the news knows its places with %j', async (nativo, place) => {
  await open({ nativo, model: { index: 3, provider: 'nativo', unitId: '/a', width: 9, height: 9 } })
  // The template still gets the plain index, without the offset.
  expect(asked).toMatchObject({ index: place, sectionUrl: '/a', extraTemplateProps: { index: 3 } })
})

// No provider matches a network, so nothing is drawn. That is not reported as a failure either.
test('without a network there is nothing', async () => {
  const { onAdFailed } = await open({ model: { unitId: '/1/a', width: 320, height: 50 } })
  expect(document.body.textContent).not.toContain('/1/a')
  expect(onAdFailed).not.toHaveBeenCalled()
})
