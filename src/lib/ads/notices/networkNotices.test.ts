/** The networks that only come with packages of their own, which stand-ins play here. */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { LoginStatus } from '../../config/LoginStatus'
import { openPaper } from '../../core/testPaper'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { getAdsConfig } from '../AdsConfig'
import { adViews } from '../adViews'
import type { AdProvider } from '../NoticeValues'
import { NoticePrestitialModel } from './NoticePrestitialModel'
import { showNetworkNotice } from './networkNotices'

/** What the network is asked for and what it shows, in order. */
let log: string[]
let hasAd: boolean
/**
 * Filled in when a listener is registered: it closes the advertisement that was asked for last,
 * and can't be called before one was.
 */
let closeAdMob: () => void

beforeEach(() => {
  log = []
  hasAd = true
  OptionalPackages.modules.AdMob = {
    BannerAd: () => null,
    BannerAdSize: { BANNER: '', MEDIUM_RECTANGLE: '' },
    AdEventType: { LOADED: 'loaded', ERROR: 'error', CLOSED: 'closed' },
    TestIds: { BANNER: '', INTERSTITIAL: '' },
    InterstitialAd: {
      createForAdRequest(unitId) {
        // Silent until a listener is there. A load that came before `onAdEvent` would go unheard,
        // and `onLoaded` would not be called.
        let tell = (_type: string) => {}
        return {
          load() {
            log.push(`load ${unitId}`)
            // Answers within `load()` itself. `loadFromAdMob` doesn't wait for the event, so a
            // later answer could miss the expectations that follow the await.
            tell(hasAd ? 'loaded' : 'error')
          },
          onAdEvent(callback) {
            tell = callback
            closeAdMob = () => callback('closed')
            return () => {}
          },
          show: () => log.push('show'),
        }
      },
    },
  }
  OptionalPackages.modules.Prebid = {
    PrebidBanner: () => null,
    PrebidInterstitial: {
      async initPrebid({ serverAccountId }) {
        log.push(`account ${serverAccountId}`)
        return { initialized: true }
      },
      async loadAdFromConfig({ adUnitId, configurationId }) {
        log.push(`load ${adUnitId} ${configurationId}`)
        if (!hasAd) throw new Error('There is none')
      },
      showAd: () => log.push('show'),
    },
  }
  // Goes into the same log as `show`, so that the order of the two can be checked.
  vi.spyOn(PlatformUtils, 'setStatusBarHidden').mockImplementation(
    isHidden => void log.push(`bar ${isHidden ? 'hidden' : 'back'}`),
  )
})
afterEach(() => {
  OptionalPackages.modules.AdMob = undefined
  OptionalPackages.modules.Prebid = undefined
  vi.restoreAllMocks()
})

const noticeOf = (ad_provider: AdProvider) =>
  new NoticePrestitialModel('1', {
    ad_provider,
    unit_id: '/1/a;/1/b;/1/c',
    prebid_account_id: 'tidings',
    prebid_configuration_id: 'morning',
  })

test('AdMob’s advertisement hides the system’s bar while it shows, and the next unit follows', async () => {
  const notice = noticeOf('admob')
  await showNetworkNotice(notice, show => show())
  expect(log).toEqual(['load /1/a', 'bar hidden', 'show'])
  // Closing does two things: it brings the bar back and moves the notice from its first unit to
  // its second.
  closeAdMob()
  expect(log.at(-1)).toBe('bar back')
  expect(notice.getAdUnitId()).toBe('/1/b')
})

// Readiness is kept by the module and outlives a test. A test placed before this one that got
// Prebid ready would leave no "account" line here. Both loads name /1/a because a Prebid
// advertisement that loads doesn't move the index.
test('Prebid hears of the paper’s account once', async () => {
  const notice = noticeOf('prebid')
  await showNetworkNotice(notice, show => show())
  await showNetworkNotice(notice, show => show())
  expect(log).toEqual(['account tidings', 'load /1/a morning', 'show', 'load /1/a morning', 'show'])
})

// The two get to the next unit by different ways: AdMob's listener counts on the error event,
// while Prebid's rejected load is counted in the `catch` of `showNetworkNotice`.
test.each(['admob', 'prebid'] as const)(
  'when %s has none, nothing shows and the next unit is due',
  async provider => {
    hasAd = false
    const notice = noticeOf(provider)
    const onLoaded = vi.fn()
    await showNetworkNotice(notice, onLoaded)
    expect(onLoaded).not.toHaveBeenCalled()
    expect(notice.getAdUnitId()).toBe('/1/b')
  },
)

test.each(['admob', 'prebid'] as const)('a reader without advertisements gets none of %s', async provider => {
  const ads = getAdsConfig()
  // This manager has a notice for whoever asks, so a missing one at the end can't come from the
  // rules of a notice.
  Object.assign(ads, { noticesManager: { getNoticeByType: () => noticeOf(provider) } })
  const drawn = () => ads.getAdComponent({ unitId: '/1/a', provider, width: 320, height: 50 })
  adViews.NativeAd = () => null
  expect([ads.getPrestitial(), drawn()]).toEqual([expect.anything(), expect.anything()])
  await openPaper(inject('paper'), 'sample')
  vi.spyOn(LoginStatus.prototype, 'isAdFree').mockReturnValue(true)
  expect([ads.getPrestitial(), drawn()]).toEqual([undefined, null])
})
