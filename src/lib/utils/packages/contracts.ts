/**
 * The optional packages, by their install names, and what the app uses of each. `default` is a package's main export. A
 * test can put any object of these types in a package's place.
 */
import type { ComponentType, ReactNode, Ref } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

type Size = { width: number; height: number }
type Values = Record<string, unknown>
type Done = () => void
type Failed = (error: Error) => void
/** Ends the listening. */
type Unsubscribe = () => void

/** Brings messages, and the token under which they are sent to this device. Huawei's wants its own app id for that. */
export type PushTransport = {
  getToken(appId?: string): Promise<string>
  deleteToken(appId?: string): Promise<unknown>
  /** The message whose notice has started the app. */
  getInitialNotification(): Promise<PushMessage | null | undefined>
  clearOldStoredNotifications(): Promise<unknown>
  onNotificationOpenedApp(listener: (message: PushMessage) => void): Unsubscribe
  onTokenRefresh(listener: (token: string) => void): Unsubscribe
  /** While the app is in the foreground. */
  onMessage(listener: (message: PushMessage) => void): Unsubscribe
}
/** Each service has a form of its own. */
export type PushMessage = Values

export type CloudMessaging = PushTransport & {
  /** 1 when the reader has allowed notices. */
  hasPermission(): Promise<number>
  requestPermission(): Promise<unknown>
  /** The number at the app's icon. */
  getBadge(): Promise<number>
  setBadge(count: number): Promise<unknown>
}

export type OneSignalNotification = { notificationId?: string; additionalData?: Values }
export type OneSignalClick = { notification: OneSignalNotification }
type OneSignalListening = (event: 'click', listener: (click: OneSignalClick) => void) => void

export interface Packages {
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
    /** Has them fill the screen. */
    Container?: ComponentType<{ CloseButton: ComponentType<{ onClose(): void }> }>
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
      startup(settings: Values): unknown
      onEnterForeground(): void
      onExitForeground(): void
    }
  }
  FirebaseAnalytics: {
    default(): {
      setAnalyticsCollectionEnabled(on: boolean): Promise<void>
      setUserId(id?: string): Promise<void>
      logScreenView(view: Values): Promise<void>
      logEvent(name: string, params?: Values): Promise<void>
    }
  }
  FirebaseCrashlytics: {
    default(): { setJSCallback(logEvent: (...values: unknown[]) => void): void; crash(): void }
  }
  Matomo: {
    initTracker(baseURL: string, siteId: string): unknown
    setDispatchInterval(seconds: number): void
    removeAllDimensions(): Promise<void>
    setCustomDimension(id: number, value: string): void
    trackScreen(path: string, title: string, dimensions: Record<string, string>): void
    trackEvent(category: unknown, action: unknown, label?: unknown): void
    dispatch(): void
    /** The reader doesn't want to be known again: what still waits under his number isn't sent. */
    forgetVisitor(): Promise<void>
  }
  MatomoTracker: {
    default: new (site: {
      urlBase: string
      trackerUrl: string
      siteId: string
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
    Osano: {
      init(config: Record<'customerId' | 'projectId' | 'baseActionUrl', string>): Promise<unknown>
      /** Laws apply to the reader as these two say. */
      askTcData(): Promise<OsanoTcData>
      askUspData(): Promise<OsanoUspData>
      /** Forgets an answer that is older than the date, "YYYYMMDD". */
      resetIfNecessary(since: { resetConsentDate: string }): Promise<unknown>
      ask(): Promise<OsanoAnswer>
      change(): Promise<unknown>
      destroy(): Promise<unknown>
      clear(): Promise<unknown>
    }
    default: ComponentType<{ onLoadUrl?: (url: string) => void; children?: ReactNode }>
  }
  OneSignal: {
    OneSignal: {
      initialize(appId: string): void
      setConsentRequired(required: boolean): void
      Debug: Record<'setLogLevel' | 'setAlertLevel', (level: number) => void>
      Notifications: Record<'addEventListener' | 'removeEventListener', OneSignalListening>
      User: {
        addTag(key: string, value: string): void
        removeTags(keys: string[]): void
        pushSubscription: {
          getTokenAsync(): Promise<string | null>
          getIdAsync(): Promise<string | null>
          optIn(): void
          optOut(): void
        }
      }
    }
  }
  Push: {
    FirebaseCloudMessaging?: CloudMessaging
    AmazonDeviceMessaging?: PushTransport & { register(): Promise<unknown> }
    HcmDeviceMessaging?: PushTransport
  }
  PushNotification: {
    configure(options: { onNotification(notification: ReportedNotification): void }): void
  }
  PushNotificationIOS: {
    default: {
      addNotificationRequest(request: {
        id: string
        title?: string
        body?: string
        badge: number
        userInfo?: Values
      }): void
      FetchResult: { NoData: string }
    }
  }

  // Content

  /** The place as the news feed's index has it. */
  Baronweather: {
    default: { openWeather(place: { server: string; latitude: string; longitude: string }): void }
  }
  DailyMotionPlayer: { default: ComponentType<{ progressColor?: string; playerData: Values }> }
  HTMLtoPDF: {
    default: { convert(page: Size & { html: string; fileName: string }): Promise<{ filePath: string }> }
  }
  Maps: {
    default: ComponentType<{ region: MapRegion; style?: StyleProp<ViewStyle>; children?: ReactNode }>
    Marker: ComponentType<{ coordinate: MapPlace; title: string; image?: string; children?: ReactNode }>
    Callout: ComponentType<{ onPress?: Done; children?: ReactNode }>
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

export type DfpBannerHandle = {
  /** Asks for another advertisement in the same place. */
  reload(): void
}

export type DfpBannerProps = {
  ref?: Ref<DfpBannerHandle>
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
  /** Loads the page anew; the projects are added afterwards. */
  initializeWebMode(): Promise<void>
  /** Gives the page up. */
  endWebMode(): void
  addInstance(project: unknown): Promise<void>
  removeInstance(name: string): Promise<void>
  isFirebaseInstance(project: unknown): boolean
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

/** In degrees. */
type MapPlace = { latitude: number; longitude: number }
/** The place is its middle. */
export type MapRegion = MapPlace & { latitudeDelta: number; longitudeDelta: number }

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
  /** By the reader or for him. False when the page can't be had, says nothing or was closed: he then allows nothing. */
  isAnswered: boolean
  consentNotNeeded: boolean
  /** By the purpose's id. */
  perPurposeConsents: Record<string, boolean>
  perTCFPurposeConsents: Record<string, boolean>
  usprPurposesConsents: Record<string, boolean>
  consentStrings: { tc: string; usp: string }
}

/** A notice that iOS tells the app of. */
export type ReportedNotification = {
  foreground?: boolean
  title?: string
  message?: string
  data?: Values
  finish(result: string): void
}

export type OsanoTcData = { gdprApplies?: boolean; tcString?: string }
export type OsanoUspData = { uspString?: string }
/** "ACCEPT" for what the reader allows. */
export type OsanoAnswer = Partial<Record<'ANALYTICS' | 'MARKETING', string>>

export type Iubenda = {
  init(config: IubendaConfig): Promise<void>
  /** Whoever goes on without an answer hears of the one that a silent page brings after all. */
  askConsent(onLateAnswer?: (answer: IubendaConsent) => void): Promise<IubendaConsent>
  /** Without asking; nothing when there is none. */
  getStoredAnswer(): Promise<IubendaConsent | undefined>
  editPreferences(): Promise<IubendaConsent>
  clearData(): Promise<void>
}
