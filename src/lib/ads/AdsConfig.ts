/** The paper's advertising: what its news say about it, its notices, and how each advertisement becomes a view. */
import { once } from 'es-toolkit'
import { createElement, type ReactElement, type ReactNode } from 'react'
import { getActivePSetup, getPSetupInView, type PSetup } from '../config/loadedSetups'
import { getAppServer } from '../core/AppValues'
import { APP_SIDE, type AppSide, LiveConfig } from '../core/LiveConfig'
import { getRssIndex } from '../news/index/RssIndexManager'
import { Theme } from '../style/Theme'
import { parseJson, recordOf } from '../utils/json'
import { Logger } from '../utils/Logger'
import type { AdLook, AdModel } from './adModels'
import { hasAdsOf, providersThatAsk } from './adProviders'
import { adViews } from './adViews'
import { InStoryAd, InStoryAdType } from './InStoryAd'
import { type AdProvider, types, values } from './NoticeValues'
import { NoticeHelper } from './notices/NoticeHelper'
import type { PagesInView } from './notices/NoticeInterstitialModel'
import type { NoticeKind, NoticeOf, NoticesManager } from './notices/NoticesManager'

const { unset, admob, dfp, prebid, nativo } = values.provider

/** Of a page that names none, in points. */
export const WEB_AD_HEIGHT = 150

/** In the answer of the paper's server. */
const NOTICES = 'noticeconfig.cfg'

export class AdsConfig {
  // What the menu of the news says

  adProvider?: string
  adPrebidAccountId?: string
  adPrebidServerHost?: string
  adPrebidConfigurationId?: string
  adPrebidShareGeolocation?: boolean
  adUnitId?: string
  adTargeting?: Record<string, unknown>
  topAd?: string
  bottomAd?: string
  adDefaultFallback?: string
  adsBackgroundColor?: string

  /** Only while the paper has notices. */
  noticesManager?: NoticesManager
  /** Whether the paper has said since the start which ones it has. */
  #isAnswered?: Promise<boolean>

  async init(): Promise<void> {
    const index = getRssIndex()
    this.adProvider = index.adProvider
    this.adPrebidAccountId = index.adPrebidAccountId
    this.adPrebidServerHost = index.adPrebidServerHost
    this.adPrebidConfigurationId = index.adPrebidConfigurationId
    this.adPrebidShareGeolocation = index.adPrebidShareGeolocation
    this.adUnitId = index.adUnitId
    this.adTargeting = index.adTargeting
    this.topAd = index.topAd
    this.bottomAd = index.bottomAd
    this.adDefaultFallback = index.adDefaultFallback
    this.adsBackgroundColor = index.adsBackgroundColor
    await this.initNotices()
  }

  /** What can't be had changes nothing. Tells whether there was an answer. */
  initNotices(): Promise<boolean> {
    this.#isAnswered = this.#askForNotices(getActivePSetup())
    return this.#isAnswered
  }

  async #askForNotices(setup: PSetup): Promise<boolean> {
    try {
      const answer = setup.ads ? recordOf(parseJson(setup.ads)) : await NoticeHelper.download(setup)
      await this.#take(setup, answer ?? (await NoticeHelper.getNotices(setup)))
      return answer !== undefined
    } catch (error) {
      Logger.warn('The paper’s notices can’t be had:', error)
      return false
    }
  }

  /**
   * Whether the paper still has it. Where a page has gone its server can answer with nothing, which would lie over the app
   * unseen, and browsers don't tell.
   */
  async hasNotice(id: number): Promise<boolean> {
    const isAnswered = (await this.#isAnswered) || (await this.initNotices())
    return isAnswered && this.noticesManager?.getNoticeById(id) !== undefined
  }

  /**
   * The notices of the last start serve until the server has answered, so that nobody waits for it. False for a paper that
   * opens for the first time.
   */
  async recallNotices(): Promise<boolean> {
    const setup = getActivePSetup()
    if (this.noticesManager?.setup.storageKey !== setup.storageKey) this.noticesManager = undefined
    if (setup.ads) return false
    const known = await NoticeHelper.getNotices(setup)
    if (!known) NoticeHelper.setNotices(setup, {})
    else if (!this.noticesManager) await this.#take(setup, known)
    return known !== undefined
  }

  /** Those that are there serve until the new ones are read: no page changes its size in between. */
  async #take(setup: PSetup, answer: unknown): Promise<void> {
    // The server may answer for a paper when the reader has opened another one.
    const isOpen = () => getActivePSetup().storageKey === setup.storageKey
    const notices = recordOf(recordOf(answer)[NOTICES])
    if (Object.keys(notices).length === 0) {
      if (isOpen()) this.noticesManager = undefined
      return
    }
    const { NoticesManager } = await import('./notices/NoticesManager')
    const manager = new NoticesManager(setup, notices)
    const read = manager.parse()
    if (!isOpen()) return
    const before = this.noticesManager
    this.noticesManager ??= manager
    await read
    if (!isOpen()) return
    if (before) manager.continueFrom(before)
    this.noticesManager = manager
  }

  /** The reader has paid for it. */
  isUserAdDisabled(): boolean {
    return getPSetupInView().loginStatus?.isAdFree() ?? false
  }

  // Notices

  /** It shows now, in milliseconds since 1970. */
  setNoticeCoolDown(id: number, time: number): void {
    this.noticesManager?.setCoolDown(id, time)
  }

  getPrestitial() {
    return this.getNoticeByType(types.prestitial, {})
  }
  getInterstitial() {
    return this.getNoticeByType(types.interstitial, {})
  }
  getAdOverPage(config: { page?: string }) {
    return this.getNoticeByType(types.adOverPage, config)
  }
  getInterstitialEpaper(config: PagesInView) {
    return this.getNoticeByType(types.interstitial, config)
  }

  /** The one that is due; none for a reader without advertisements. */
  getNoticeByType<Kind extends NoticeKind>(
    type: Kind,
    config: object,
    appSide: AppSide | undefined = LiveConfig.getAppSide(),
  ): NoticeOf[Kind] | undefined {
    return this.isUserAdDisabled() ? undefined : this.noticesManager?.getNoticeByType(type, config, appSide)
  }

  /** For a place that takes these types. Each call gives a new one. */
  getInStoryAd(positions: readonly string[], appSide: AppSide): InStoryAd | undefined {
    const notice = this.getNoticeByType(types.instoryAd, { positions }, appSide)
    if (!notice) return undefined
    const ad = new InStoryAd()
    const { width, height } = notice.getSize()
    ad.setAlignment(notice.getAlignment())
    ad.setHeight(height)
    ad.setWidth(width)
    ad.setType(notice.getType() ?? '')
    ad.setUrl(notice.getUri())
    ad.setUnitId(notice.getAdUnitId())
    ad.setProvider(notice.getAdProvider())
    ad.setTargeting(notice.getTargeting())
    return ad
  }

  /** Among the events. */
  getAdEvent(): AdModel | undefined {
    const ad = this.getInStoryAd(InStoryAdType.EPAPER_NORMAL, APP_SIDE.rss)
    return ad && { ...sizeOf(ad), url: ad.getUrl(), isWeb: true, useAutoHeight: true }
  }

  // In the text of an article
  getInStoryAdTop = () => this.getInStoryAd(InStoryAdType.TOP, APP_SIDE.ePaper)
  getInStoryAdMiddle = () => this.getInStoryAd(InStoryAdType.MIDDLE, APP_SIDE.ePaper)
  getInStoryAdBottom = () => this.getInStoryAd(InStoryAdType.BOTTOM, APP_SIDE.ePaper)

  // Above and below the printed pages and above the index, which keep room of its height for it
  getEpaperBottomAd = () => withHeight(this.getInStoryAd(InStoryAdType.EPAPER_BOTTOM, APP_SIDE.ePaper))
  getEpaperTopAd = () => withHeight(this.getInStoryAd(InStoryAdType.EPAPER_TOP, APP_SIDE.ePaper))
  getEpaperTopIndexAd = () => withHeight(this.getInStoryAd(InStoryAdType.TOP_INDEX, APP_SIDE.ePaper))

  // Networks

  useAdMob = (provider?: string) => this.useProvider(provider, [admob])
  /** It also has all advertisements that name no network. */
  useDFP = (provider?: string) => this.useProvider(provider, [dfp, unset])
  usePrebid = (provider?: string) => this.useProvider(provider, [prebid])
  /** Its advertisements look like the items around them. */
  useNativo = (provider?: string) => this.useProvider(provider, [nativo])

  useProvider(provider: string | undefined, requested: readonly string[] = []): boolean {
    return requested.includes(provider || this.adProvider || '')
  }

  /** Also where they are switched off at the moment. */
  hasAdsForProviders(providers: readonly AdProvider[] = []): boolean {
    const { adProvider, noticesManager } = this
    return hasAdsOf(providers, {
      adProvider,
      drawerItems: getRssIndex().drawerItemsFlat,
      notices: noticesManager?.json,
    })
  }
  hasAdsRequiringIDFAPermissions(): boolean {
    return this.hasAdsForProviders(providersThatAsk('identifier'))
  }
  hasGoogleAds(): boolean {
    return this.hasAdsForProviders(providersThatAsk('google'))
  }

  getPrebidAccountId = () => this.adPrebidAccountId
  getPrebidConfigurationId = () => this.adPrebidConfigurationId
  getPrebidServerHost = () => this.adPrebidServerHost
  getPrebidShareGeolocation = () => this.adPrebidShareGeolocation
  /** Milliseconds; 0 = never. */
  getRefreshTime = () => 0

  // Where a category of the news has none of its own

  getDefaultAdUnitId = () => this.adUnitId
  getDefaultAdTargeting = () => this.adTargeting
  getDefaultAdFallback = () => this.adDefaultFallback
  getBackgroundColor = (): string => this.adsBackgroundColor || Theme.getDefaultBackgroundColor()
  isDefaultTopAdEnabled = () => this.topAd === 'atf'
  isDefaultBottomAdEnabled = () => this.bottomAd === 'btf'

  // Views

  /** Nothing for a reader without advertisements. */
  getAdComponent(model: AdModel | undefined, look: AdLook = {}): ReactNode {
    if (!model || this.isUserAdDisabled()) return null
    const ad = model.isWeb ? webAd(model, look) : nativeAd(model, look)
    return ad && model.marked && adViews.MarkedAd ? createElement(adViews.MarkedAd, null, ad) : ad
  }

  /** Around the printed pages. */
  getAdView(ad: InStoryAd | undefined, viewWidth: number): ReactNode {
    if (!ad) return null
    const { width, height } = sizeOf(ad)
    const isWeb = !ad.getUnitId()
    const model: AdModel = {
      isWeb,
      width: isWeb ? viewWidth : width,
      height,
      unitId: ad.getUnitId(),
      url: ad.getUrl(),
      targeting: ad.getTargeting(),
    }
    return this.getAdComponent(model, {
      screen: 'epaper',
      position: ad.getType(),
      caller: 'LAYOUT_MANAGER',
    })
  }
}

export const getAdsConfig = once(() => new AdsConfig())

const sizeOf = (ad: InStoryAd) => ({ width: ad.getWidth(), height: ad.getHeight() })

function withHeight(ad: InStoryAd | undefined): InStoryAd | undefined {
  if (ad?.getUrl() && !ad.getHeight()) ad.setHeight(WEB_AD_HEIGHT)
  return ad
}

function webAd(model: AdModel, { caller, onShow, onHide }: AdLook): ReactElement | null {
  if (!adViews.WebAd) return null
  const { width, height, useAutoHeight = false, html, url, unitId } = model
  return createElement(adViews.WebAd, {
    model: { width, height, useAutoHeight },
    source: html ? { html, baseUrl: getAppServer() } : { uri: url || unitId },
    caller,
    onShow,
    onHide,
  })
}

function nativeAd(model: AdModel, look: AdLook): ReactElement | null {
  if (!adViews.NativeAd) return null
  const { key, index = 0, provider, unitId, width, height, targeting } = model
  const { screen = 'unknown_screen', position = 'unknown_position', grid = false, card = false } = look
  return createElement(adViews.NativeAd, {
    model: { key, index, provider, unitId, width, height, targeting },
    caller: look.caller,
    tag: [screen, position, index].join('_'),
    fallback: model.fallback || look.fallback,
    nativo: { grid, card, headerText: look.headerText },
    onAdLoaded(ad) {
      look.onAdLoaded?.(ad)
      look.onShow?.(height)
    },
    onAdFailed(ad, error) {
      look.onAdFailed?.(ad, error)
      look.onHide?.()
    },
  })
}
