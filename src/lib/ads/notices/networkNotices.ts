/** Full-screen advertisements of the ad networks, each by its own package. What fails moves on to the notice's next unit. */
import { app } from '../../core/AppValues'
import { Logger } from '../../utils/Logger'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { getAdsConfig } from '../AdsConfig'
import { adViews } from '../adViews'
import type { NoticeFullscreen } from './NoticeFullscreen'

/** Called once the advertisement is there, with what lets it fill the screen. Only those within the app tell when they are closed. */
type OnLoaded = (show: (onClosed?: () => void) => void) => void

/** The account of the first notice that got through serves for the whole run. */
let isPrebidReady = false

/**
 * Resolves without a word when no network serves the provider or its package is absent; the index
 * then stays. For AdMob it resolves as soon as the request is out, so the caller has to rely on
 * `onLoaded` and not on the promise.
 */
export async function showNetworkNotice(notice: NoticeFullscreen, onLoaded: OnLoaded): Promise<void> {
  const provider = notice.getAdProvider()
  // The first entry whose check accepts the provider wins, so the order of `NETWORKS` matters if
  // two checks accept the same one.
  const [, load] = NETWORKS.find(([isServedBy]) => getAdsConfig()[isServedBy](provider)) ?? []
  if (!load) return
  try {
    await load(notice, onLoaded)
  } catch (error) {
    Logger.debug('A network has no advertisement to fill the screen:', error)
    notice.incrementIndex()
  }
}

/**
 * AdMob tells of success and failure by events. A failed load therefore doesn't reach the `catch`
 * of `showNetworkNotice`, and the listener has to move the index itself.
 */
async function loadFromAdMob(notice: NoticeFullscreen, onLoaded: OnLoaded): Promise<void> {
  const { InterstitialAd, AdEventType, TestIds } = OptionalPackages.getAdMob()
  if (!InterstitialAd || !AdEventType || !TestIds) return
  const unitId = app.isDevelopmentBuild ? TestIds.INTERSTITIAL : (notice.getAdUnitId() ?? '')
  const ad = InterstitialAd.createForAdRequest(unitId)
  const show = () => {
    PlatformUtils.setStatusBarHidden(true)
    try {
      ad.show()
    } catch {}
  }
  // Registered before `load()`, so that no event is missed. With units a and b, loading a leaves
  // the index alone; closing it, or an error, makes b the next.
  ad.onAdEvent(type => {
    if (type === AdEventType.LOADED) return onLoaded(show)
    if (type === AdEventType.CLOSED) bringBarsBack()
    if (type === AdEventType.CLOSED || type === AdEventType.ERROR) notice.incrementIndex()
  })
  ad.load()
}

async function loadFromAdManager(notice: NoticeFullscreen, onLoaded: OnLoaded): Promise<void> {
  const { Interstitial } = OptionalPackages.getDFP()
  if (!Interstitial) return
  const targeting = notice.getTargeting()
  await Interstitial.loadAdFromAdUnitId({
    adUnitId: notice.getAdUnitId() ?? '',
    testDevice: app.adsTestDevices[0],
    ...(Object.keys(targeting).length > 0 && { targeting }),
  })
  // Elsewhere than on iOS the bar is neither hidden nor brought back here. Both steps hang on this
  // one value, so that they stay a pair.
  const coversBars = PlatformUtils.isIOS()
  onLoaded(onClosed => {
    if (coversBars) PlatformUtils.setStatusBarHidden(true)
    // The caller hears of the closing first, then the bars return. The index stays, so the same
    // unit is asked for next time.
    Interstitial.showAd(() => {
      onClosed?.()
      if (coversBars) bringBarsBack()
    })
  })
}

async function loadFromPrebid(notice: NoticeFullscreen, onLoaded: OnLoaded): Promise<void> {
  const { PrebidInterstitial } = OptionalPackages.getPrebid()
  if (!PrebidInterstitial) return
  // A failed start leaves this false, so the next notice tries again with its own account. The
  // load below is tried all the same, and if it throws, the notice moves on.
  if (!isPrebidReady) {
    const server = {
      serverAccountId: notice.getPrebidAccount() ?? '',
      serverHost: notice.getPrebidHost() ?? '',
      shareGeolocation: notice.isPrebidShareGeolocation(),
    }
    const answer = await PrebidInterstitial.initPrebid(server).catch(() => undefined)
    isPrebidReady = answer?.initialized ?? false
  }
  await PrebidInterstitial.loadAdFromConfig({
    adUnitId: notice.getAdUnitId() ?? '',
    configurationId: notice.getPrebidConfigurationId() ?? '',
  })
  onLoaded(() => PrebidInterstitial.showAd())
}

function bringBarsBack(): void {
  PlatformUtils.setStatusBarHidden(false)
  adViews.colorStatusBar?.()
}

/**
 * The names are methods of the ads configuration, looked up by `showNetworkNotice`; renaming one
 * there means renaming it here.
 */
const NETWORKS = [
  ['useAdMob', loadFromAdMob],
  ['useDFP', loadFromAdManager],
  ['usePrebid', loadFromPrebid],
] as const
