/** An advertisement that one of the ad networks chooses, drawn by the network's own package. Without that there is nothing. */
import { Component, type ReactNode } from 'react'
import { Image } from 'react-native'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import type { AdModel } from '../../../../lib/ads/adModels'
import { adViews, type NativeAdProps } from '../../../../lib/ads/adViews'
import { sendAdFailedError, sendAdSuccess } from '../../../../lib/analytics/Analytics'
import { app } from '../../../../lib/core/AppValues'
import { addDebugOperation } from '../../../../lib/core/debugOperations'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, strings } from '../../../../lib/core/Services'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { isRecord, parseJson } from '../../../../lib/utils/json'
import { OptionalPackages } from '../../../../lib/utils/OptionalPackages'
import type { DfpBannerHandle } from '../../../../lib/utils/packages/contracts'

type State = {
  error: boolean
  /** The app wants no advertisements at the moment. */
  hidden: boolean
}

type Size = 'banner' | 'rectangle' | 'other'

/**
 * Only these exact sizes have a name: 320x50 is a banner, but 320x51 is 'other'.
 */
const SIZES: Record<string, Size> = { '320x50': 'banner', '300x250': 'rectangle' }

/** The network that serves an advertisement draws it. */
const BANNERS = [
  ['useDFP', 'getDFPBanner'],
  ['useAdMob', 'getAdMobBanner'],
  ['usePrebid', 'getPrebidBanner'],
  ['useNativo', 'getNativoBanner'],
] as const

/** One network tells its advertisements apart by their place, in each kind of list. */
const NATIVO_OFFSET = { grid: 1000, card: 2000 }

/**
 * The callbacks of the networks end in `onAdLoaded` or `onAdError`, which keep the state, tell the
 * owner and send the analytics. The ad manager's pass through their own handlers first, because
 * its failed banners may stay for a retry.
 */
export class AdNativeComponent extends Component<NativeAdProps, State> {
  override state: State = { error: false, hidden: false }
  /**
   * True until the first outcome, good or bad.
   */
  #loading = true
  #startAdTime = 0
  #banner: DfpBannerHandle | null = null
  #reloadTimer?: ReturnType<typeof setTimeout>
  #listener?: ListenerId

  override componentDidMount(): void {
    this.#listener = EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => {
      // Nothing is drawn while this is set, so the network's component is unmounted. It is mounted
      // anew, and asks again, once the app wants advertisements back.
      this.setState({ hidden: hideAds })
      // Its place is free.
      if (hideAds) this.props.onAdFailed(this.props.model)
    })
    const { key } = this.props.model
    if (key) addDebugOperation('AdNativeComponent', String(key), 'ads')
    this.#startAdTime = Date.now()
  }

  /**
   * Only the model's fields and the state cause a drawing. An owner that redraws at each report
   * with an equal model would otherwise make the network's component draw again each time. New
   * callbacks, `nativo`, `tag` or `fallback` alone do not show until the next drawing, but the
   * handlers read `this.props` when they run and so use the latest ones.
   */
  override shouldComponentUpdate({ model }: NativeAdProps, state: State): boolean {
    return !JSUtils.areEqualShallow(model, this.props.model) || !JSUtils.areEqualShallow(state, this.state)
  }

  override componentWillUnmount(): void {
    // A retry that is still waiting must not fire once the component is gone.
    clearTimeout(this.#reloadTimer)
    EventRegister.rm(this.#listener)
  }

  // What comes of it

  readonly onAdLoaded = (showError = true): void => {
    const { model } = this.props
    this.#end()
    // Skipped for the ad manager while it retries, since its failures do not set `error` then.
    if (showError) this.setState({ error: false })
    this.props.onAdLoaded(model)
    sendAdSuccess({ unitId: model.unitId, size: sizeText(model) })
  }

  readonly onAdError = (error?: unknown, showError = true): void => {
    const { model } = this.props
    // Comes before the owner is told, so that the model it receives already has its load time.
    this.#end()
    // Setting this replaces the banner with the fallback. A retry needs the banner to stay
    // mounted, so the ad manager's handler passes false while it retries.
    if (showError) this.setState({ error: true })
    this.props.onAdFailed(model, error)
    // The owner hears of each failure, the analytics only of those that carry a code.
    const code = isRecord(error) ? error.code : undefined
    if (code) sendAdFailedError({ unitId: model.unitId, error: code, size: sizeText(model) })
  }

  #end() {
    // Written into the owner's model itself, and only for the first outcome. Mounted at 1000 and
    // loaded at 1400 gives 400, and a reload later leaves it at that.
    if (this.#loading) this.props.model.firstLoadTime = Date.now() - this.#startAdTime
    this.#loading = false
  }

  // The ad manager's banners ask again after a while, and stay in place until then.

  readonly onDFPAdLoaded = (): void => this.onAdLoaded(!reloads())

  readonly onDFPAdError = (error?: unknown): void => {
    // Two failures in a row would otherwise leave two timers, and the banner would reload twice.
    clearTimeout(this.#reloadTimer)
    // With 30000 the banner is asked again after 30 seconds. With -1 no timer starts, and the
    // error state brings the fallback at once.
    if (reloads()) this.#reloadTimer = setTimeout(this.onDFPReload, getActivePSetup().dfpReloadTime)
    this.onAdError(error, !reloads())
  }

  /**
   * The handle is null while the banner is not mounted, for example when hidden, and the retry
   * then does nothing.
   */
  readonly onDFPReload = (): void => this.#banner?.reload()

  // Drawing

  override render(): ReactNode {
    const { model, fallback } = this.props
    const { provider, width, height } = model
    // Tested before the error, so a hidden advertisement does not show its fallback image either.
    if (this.state.hidden) return null
    if (this.state.error) {
      return fallback ? <Image source={{ uri: fallback }} style={{ width, height }} /> : null
    }
    // The first network in the order of `BANNERS` that claims the provider wins, and the name
    // beside it is the method to call. With no match nothing is drawn and nobody is told.
    const [, banner] = BANNERS.find(([isServedBy]) => getAdsConfig()[isServedBy](provider)) ?? []
    return banner ? this[banner]() : null
  }

  getDFPBanner(): ReactNode {
    const { DFPBanner } = OptionalPackages.getDFP()
    const { model } = this.props
    const { unitId = '', width = 0, height = 0, targeting } = model
    // Either the name or the dimensions are handed over, never both: 300x250 goes as
    // 'mediumRectangle', 728x90 as dimensions.
    const size = sizeOf(model)
    if (!DFPBanner) return null
    return (
      <DFPBanner
        ref={banner => {
          // React passes null here when the banner is unmounted, which keeps `onDFPReload` from
          // using a stale handle.
          this.#banner = banner
        }}
        adUnitID={unitId}
        testDeviceID={app.adsTestDevices[0]}
        bannerSize={size === 'other' ? undefined : size === 'banner' ? 'banner' : 'mediumRectangle'}
        dimensions={size === 'other' ? { width, height } : undefined}
        targeting={readTargeting(targeting)}
        onAdViewDidReceiveAd={this.onDFPAdLoaded}
        onDidFailToReceiveAdWithError={this.onDFPAdError}
      />
    )
  }

  getAdMobBanner(): ReactNode {
    const { BannerAd, BannerAdSize, TestIds } = OptionalPackages.getAdMob()
    const { model } = this.props
    if (!BannerAd || !BannerAdSize || !TestIds) return null
    // A size without a constant is handed over as text, such as '728x90'. Development builds ask
    // for the package's test unit instead of the model's.
    const sizes = { banner: BannerAdSize.BANNER, rectangle: BannerAdSize.MEDIUM_RECTANGLE }
    return (
      <BannerAd
        unitId={app.isDevelopmentBuild ? TestIds.BANNER : (model.unitId ?? '')}
        size={{ ...sizes, other: sizeText(model) }[sizeOf(model)]}
        onAdLoaded={() => this.onAdLoaded()}
        onAdFailedToLoad={error => this.onAdError(error)}
      />
    )
  }

  /** It always shows the paper's own unit. */
  getPrebidBanner(): ReactNode {
    // Only two sizes are asked for here: 300x250 is the rectangle, and anything else, even 728x90,
    // goes out as a banner.
    const { PrebidBanner } = OptionalPackages.getPrebid()
    const ads = getAdsConfig()
    if (!PrebidBanner) return null
    return (
      <PrebidBanner
        tag={this.props.tag}
        serverAccountId={ads.getPrebidAccountId() ?? ''}
        serverHost={ads.getPrebidServerHost() ?? ''}
        shareGeolocation={ads.getPrebidShareGeolocation() ?? false}
        refreshMills={ads.getRefreshTime()}
        configurationId={ads.getPrebidConfigurationId() ?? ''}
        adUnitID={ads.getDefaultAdUnitId() ?? ''}
        bannerSize={sizeOf(this.props.model) === 'rectangle' ? 'MEDIUM_RECTANGLE' : 'BANNER'}
        onGoogleAdLoaded={() => this.onAdLoaded()}
        onGoogleAdError={error => this.onAdError(error)}
      />
    )
  }

  getNativoBanner(): ReactNode {
    const { NativoAd } = OptionalPackages.getNativoAds()
    const { model, nativo } = this.props
    const { index, unitId, width, height } = model
    // Compared with undefined because 0 is a valid index, that of the first advertisement.
    if (!NativoAd || index === undefined) return null
    const { grid, card } = nativo
    // Index 12 becomes 1012 in a grid, 2012 in a card and stays 12 elsewhere; the grid goes first
    // if both are set. The ranges stay apart only while the index is below 1000.
    const place = index + (grid ? NATIVO_OFFSET.grid : card ? NATIVO_OFFSET.card : 0)
    // An empty heading falls back to the default text too, which `??` would not do.
    const headerText = nativo.headerText || strings('sponsored_content')
    // The place is also the key, so a changed place mounts a new component instead of reusing the
    // old one.
    return (
      <NativoAd
        key={`nativoAd_${place}`}
        style={{ width, height }}
        index={place}
        sectionUrl={unitId}
        {...adViews.nativoTemplates}
        extraTemplateProps={{ index, grid, card, dimensions: { width, height }, headerText }}
        onNativeAdClick={this.onNativoAdClick}
        onDisplayAdClick={this.onNativoDisplayAdClick}
        onAdRemoved={this.onNativoAdRemoved}
      />
    )
  }

  /**
   * The event itself becomes the parameters of the landing page.
   */
  readonly onNativoAdClick = (event: object): void =>
    NavigationService.main.navigate('NativoLandingPageScreen', event)

  readonly onNativoDisplayAdClick = ({ url }: { url?: string }): void => {
    if (url) NavigationService.main.navigate('WebScreen', { url })
  }

  /** That counts as a failure, told twice: the owner need not hide what is gone. */
  readonly onNativoAdRemoved = (): void => {
    // Called without an error, so there is no code and the analytics hear nothing. It also sets
    // the error state, which brings the fallback if there is one.
    this.onAdError()
    this.props.onAdFailed(this.props.model, '', true)
  }
}

/**
 * Zero counts as a retry, without a delay. Only negative times switch it off.
 */
const reloads = () => getActivePSetup().dfpReloadTime >= 0

const sizeText = ({ width, height }: AdModel) => `${width}x${height}`
const sizeOf = (model: AdModel): Size => SIZES[sizeText(model)] ?? 'other'

/**
 * Takes an object or its JSON text: '{"a":"b"}' becomes an object with one entry. An empty object
 * gives undefined, as if no targeting had been set.
 */
function readTargeting(targeting: AdModel['targeting']): Record<string, unknown> | undefined {
  const values = typeof targeting === 'string' ? parseJson(targeting) : targeting
  return isRecord(values) && Object.keys(values).length > 0 ? values : undefined
}
