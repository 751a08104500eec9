/**
 * The optional packages, by their install names, and what the app uses of each. `default` is a package's main export. A
 * test can put any object of these types in a package's place.
 */
import type { ComponentType } from 'react'

type Size = { width: number; height: number }
type Values = Record<string, unknown>
type Done = () => void
type Failed = (error: Error) => void
/** Transports whose operations the push side knows. */
type PushTransport = Record<string, (...values: unknown[]) => unknown>

export type Packages = {
  // Ads

  /** Google Mobile Ads. */
  AdMob: {
    BannerAd: ComponentType<{
      unitId: string
      /** One of the sizes by name, or such as "300x600". */
      size: string
      onAdLoaded?: Done
      onAdFailedToLoad?: Failed
    }>
    BannerAdSize: Record<'BANNER' | 'MEDIUM_RECTANGLE', string>
    InterstitialAd: {
      createForAdRequest(unitId: string): {
        load(): void
        onAdEvent(callback: (type: string, error?: Error) => void): Done
        show(): void
      }
    }
    AdEventType: Record<'LOADED' | 'ERROR' | 'CLOSED', string>
    /** Stand in for the unit ids in development builds. */
    TestIds: Record<'BANNER' | 'INTERSTITIAL', string>
    RewardedAd?: unknown
    RewardedAdEventType?: unknown
  }
  /** Google Ad Manager. */
  Dfp: {
    Banner: ComponentType<DfpBannerProps>
    Interstitial: {
      /** Rejects when there is no ad. */
      loadAdFromAdUnitId(request: DfpRequest): Promise<void>
      showAd(onClose?: Done): void
    }
  }
  Nativo: {
    NativoSDK: {
      placeAdInWebView(sectionUrl: string): void
      enableDevLogs(): void
      enableTestAdvertisementsWithType(type: string): void
      AdTypes: { NATIVE: string }
    }
    NativoAd: ComponentType<Values>
    NativoVideo: ComponentType<Values>
    NativoWebContent: ComponentType<Values>
  }
  Prebid: {
    PrebidBanner: ComponentType<{
      tag?: string
      serverAccountId: string
      serverHost: string
      shareGeolocation: boolean
      refreshMills: number
      configurationId: string
      adUnitID: string
      bannerSize: 'MEDIUM_RECTANGLE' | 'BANNER'
      onGoogleAdLoaded?: Done
      onGoogleAdError?: Failed
    }>
    PrebidInterstitial: {
      initPrebid(
        server: Record<'serverAccountId' | 'serverHost', string> & { shareGeolocation: boolean },
      ): Promise<{ initialized: boolean }>
      loadAdFromConfig(ad: Record<'adUnitId' | 'configurationId', string>): Promise<void>
      showAd(): void
    }
  }

  // Analytics

  AdobeAnalytics: {
    Analytics: Record<'trackState' | 'trackAction', (name: string, data: Values) => void>
    Config: {
      setDebugLogging(on: boolean): void
      collectLifecycleData(data?: Values): void
      pauseCollectingLifecycleData(): void
    }
  }
  BlueConic: {
    default: {
      registerPageView(...values: unknown[]): void
      registerAdvancedEvent(category: string, values: unknown): void
      setProfileValue(key: string, value: unknown): void
    }
  }
  ChartBeat: {
    default: {
      setupTracker(accountId: string, domain: string): void
      userInteracted(): void
      trackView(viewId: string, title: string): void
      setCustomData(data: Values): void
      setSections(sections: string[]): void
      setAuthors(authors: string[]): void
      userLeftView(viewId: string): void
    }
  }
  Comscore: {
    default: {
      startup(settings: Values): void
      onEnterForeground(): void
      onExitForeground(): void
    }
  }
  FirebaseAnalytics: {
    default(): {
      setAnalyticsCollectionEnabled(on: boolean): Promise<void>
      setUserId(id: string | null): Promise<void>
      logScreenView(view: Values): Promise<void>
      logEvent(name: string, params?: Values): Promise<void>
    }
  }
  FirebaseCrashlytics: {
    default(): { setJSCallback(logEvent: (...values: unknown[]) => void): void; crash(): void }
  }
  Matomo: {
    initTracker(baseURL: string, siteId: number): Promise<void>
    setDispatchInterval(seconds: number): void
    removeAllDimensions(): void
    setCustomDimension(id: number, value: string): void
    trackScreen(...values: unknown[]): void
    trackEvent(category: string, action: string, label?: string): void
    dispatch(): void
  }
  MatomoTracker: {
    default: new (site: {
      urlBase: string
      trackerUrl: string
      siteId: number
    }) => { trackScreenView(view: { name: string; userInfo?: Values }): void }
  }
  MatherAnalytics: {
    MatherAnalytics: new (
      customerId: string,
      siteId: string,
    ) => Record<'trackPageView' | 'trackAction', (...values: unknown[]) => void>
  }
  /** Firebase and Google tags of further projects, in a page that nobody sees. */
  WebAnalytics: { default(): WebAnalytics }

  // Login, consent, push

  FacebookSDK: {
    Settings?: {
      setAppID(id: string): void
      setAutoLogAppEventsEnabled?(on: boolean): void
      setAdvertiserTrackingEnabled(on: boolean): void
      initializeSDK(): void
    }
    AppEventsLogger?: { logEvent(name: string, params?: Values): void }
    LoginManager?: {
      logInWithPermissions(
        permissions: string[],
      ): Promise<{ isCancelled: boolean; grantedPermissions?: string[] }>
      logOut(): void
    }
    Profile?: { getCurrentProfile(): Promise<{ email?: string | null } | null> }
    AccessToken?: { getCurrentAccessToken(): Promise<{ accessToken: string } | null> }
    GraphRequest?: new (
      path: string,
      config: { accessToken?: string; parameters?: { fields: { string: string } } },
      callback: (error?: object | null, result?: Values) => void,
    ) => object
    GraphRequestManager?: new () => { addRequest(request: object): { start(): void }; start(): void }
  }
  /** The notice that leads to an account page outside the app. */
  IOSExternalLinkAccount: {
    default: {
      isExternalLinkAccountAllowed(url: string, notice: Values): Promise<boolean>
      isExternalLinkAccountAllowedSync(url: string, notice: Values): boolean
    }
  }
  /** A host app that holds the reader. */
  IOSFolivoxSDK: { default: HostSDK }
  IOSTrackingTransparency: Record<
    'getTrackingStatus' | 'requestTrackingPermission',
    () => Promise<'unavailable' | 'not-determined' | 'authorized' | 'denied'>
  >
  IubendaCMP: { default: Iubenda; Container: ComponentType<{ considerSafeArea?: boolean }> }
  Osano: {
    Osano: Record<
      'init' | 'ask' | 'change' | 'destroy' | 'resetIfNecessary' | 'askTcData' | 'askUspData' | 'clear',
      (...values: unknown[]) => unknown
    >
    default: ComponentType<{ onLoadUrl?: (url: string) => void }>
  }
  OneSignal: {
    OneSignal: {
      initialize(appId: string): void
      setConsentRequired(required: boolean): void
      Debug: Values
      Notifications: Values
      User: Values
    }
  }
  Push: Record<'FirebaseCloudMessaging' | 'AmazonDeviceMessaging' | 'HcmDeviceMessaging', PushTransport>
  PushNotification: { configure(options: Values): void }
  PushNotificationIOS: {
    default: { addNotificationRequest(request: Values): void; FetchResult: { NoData: string } }
  }

  // Content

  Baronweather: { default: { openWeather(server: string, latitude: number, longitude: number): void } }
  DailyMotionPlayer: { default: ComponentType<{ progressColor?: string; playerData: Values }> }
  HTMLtoPDF: {
    default: { convert(page: Size & { html: string; fileName: string }): Promise<{ filePath: string }> }
  }
  Maps: { default: ComponentType<Values>; Marker: ComponentType<Values>; Callout: ComponentType<Values> }
  NativeOptionsPage: {
    default: ComponentType<Values>
    Methods: {
      getVersion?(): string
      setFavoriteEdition(edition?: string): void
      Navigation: { navigateToHome(): void; navigateToLogin(): void }
    }
    Models: { Message: new () => PageMessage; RouteEdition: new () => PackageRoute }
  }
  ViafouraWebView: { default: ComponentType<Values> }
  Voice: {
    default: {
      isAvailable(): Promise<boolean>
      isRecognizing(): Promise<boolean>
      start(locale: string, options?: Values): Promise<void>
      stop(): Promise<void>
      getSpeechRecognitionServices(): Promise<string[]>
    } & Partial<Record<`onSpeech${VoiceEvent}`, (event: Values) => void>>
  }
}

type VoiceEvent = 'Start' | 'Error' | 'PartialResults' | 'Results' | 'Recognized' | 'VolumeChanged' | 'End'

export type DfpBannerProps = {
  adUnitID: string
  testDeviceID?: string
  /** "banner" is 320 x 50, "mediumRectangle" 300 x 250. */
  bannerSize?: 'banner' | 'mediumRectangle'
  dimensions?: Size
  targeting?: Values
  onAdViewDidReceiveAd?: Done
  onDidFailToReceiveAdWithError?: Failed
}

export type DfpRequest = { adUnitId: string; testDevice?: string; targeting?: Values }

export type WebAnalytics = {
  debugMode(on?: boolean): void
  /** Loads the page; the projects are added afterwards. */
  initializeWebMode(): Promise<void>
  addInstance(project: Values): Promise<void>
  setUserId(id?: string): Promise<void>
  logScreenView(view: Values): Promise<void>
  logPageView(page: Values): Promise<void>
  logEvent(name: string, params?: Values): Promise<void>
}

export type HostSDK = {
  close(): Promise<void>
  willOpenURL(url: string): Promise<boolean>
  onTrackAction(action: unknown): Promise<boolean>
  onReload(): Promise<boolean>
  onTokenExpired(): Promise<boolean>
}

export type IubendaConfig = {
  baseUrl: string
  siteId: string
  cookiePolicyId: string
  googleAds: boolean
  enableTcf: boolean
  /** "YYYYMMDD": older answers don't count. */
  resetConsentDate: string
  laws: string
  lang: string
  perPurposeConsent: boolean
}

export type IubendaConsent = {
  consentNotNeeded: boolean
  /** By the purpose's id. */
  perPurposeConsents: Record<string, boolean>
  perTCFPurposeConsents: Record<string, boolean>
  usprPurposesConsents: Record<string, boolean>
  consentStrings: { tc: string; usp: string }
}

export type Iubenda = {
  init(config: IubendaConfig): Promise<void>
  askConsent(): Promise<IubendaConsent>
  editPreferences(): Promise<IubendaConsent>
  clearData(): Promise<void>
}

export type PageMessage = { setData(data: string): void; getData(): string | undefined }

/** What the options page's package tells of its screens and pages, with the way back to the page that speaks. */
export type PackageRoute = { getRoute(): string }
export type PackageIssue = {
  getMachine(): string
  getPSetup(): string
  getIssue(): string
  getEdition(): string
}
type WithPage = { jsInjection(script: { js: string }): void }
export type PackageMessage = WithPage & { message: PageMessage }
export type PackageLocal = WithPage & {
  uri: { getDomain(): string; getProtocol(): string; getPort(): string; getParams(): Record<string, string> }
}
