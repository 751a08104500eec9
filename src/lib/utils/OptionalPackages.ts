/**
 * The only way to packages that a build can contain or lack. Features ask at the point of use and do without what is
 * missing: there, records have none of their parts, and single objects are undefined.
 */
import { Iubenda } from '../consent/iubenda/Iubenda'
import { PlatformUtils } from './PlatformUtils'
import type { Packages } from './packages/contracts'
import { drawnPackages } from './packages/drawnPackages'
import { FolivoxSDK } from './packages/FolivoxSDK'
import { Matomo, MatomoTracker } from './packages/Matomo'
import { loadPush } from './packages/Push'
import { loadVoice } from './packages/Voice'
import { WebAnalytics } from './packages/WebAnalytics'

/**
 * Keys of the contracts, so a name without a declared shape doesn't compile.
 */
type PackageName = keyof Packages

/** The packages in this build. */
const LOAD_STEPS: { [Name in PackageName]?: () => Packages[Name] | undefined } = {
  // Read when first asked for, not when this module loads. The component must be in drawnPackages
  // by then, as a lacking package is remembered as null.
  Dfp: () => drawnPackages.Dfp,
  // Wrapped to have the shape of a module with a default export, which the getter unwraps again.
  IOSFolivoxSDK: () => ({ default: FolivoxSDK }),
  // Iubenda counts as available even when no container has been drawn; the stand-by component then
  // renders nothing.
  IubendaCMP: () => ({ default: Iubenda, Container: drawnPackages.IubendaContainer ?? (() => null) }),
  Maps: () => drawnPackages.Maps,
  Matomo: () => Matomo,
  MatomoTracker: () => MatomoTracker,
  NativeOptionsPage: () => drawnPackages.NativeOptionsPage,
  Push: loadPush,
  Voice: loadVoice,
  WebAnalytics: () => WebAnalytics,
}

/**
 * Refused on other systems even if a load step exists, as for IOSFolivoxSDK. The other four have
 * no load step here, so they are lacking on iOS as well.
 */
const IOS_ONLY: readonly PackageName[] = [
  'IOSExternalLinkAccount',
  'IOSFolivoxSDK',
  'IOSTrackingTransparency',
  'PushNotification',
  'PushNotificationIOS',
]

/** What has been asked for: null for what this build lacks. */
const modules: { [Name in PackageName]?: Packages[Name] | null } = {}

/**
 * The tests and getters below meet in isAvailable, which checks the system and then has the
 * package loaded. The modules record is exposed as the same object that the functions use, so an
 * entry set from outside takes effect at the next question.
 */
export const OptionalPackages = {
  modules,
  // Tells only whether the build has the package, whatever the system; the named tests below check
  // both. Once loadModule has run, the entry is either the package or null, so comparing with null
  // is enough.
  isModuleAvailable(name: PackageName): boolean {
    loadModule(name)
    return modules[name] !== null
  },
  loadModule,

  // A name without a load step, like this one, ends as null and gives false.
  isAdMobAvailable: () => isAvailable('AdMob'),
  isAdobeAnalyticsAvailable: () => isAvailable('AdobeAnalytics'),
  isBaronAvailable: () => isAvailable('Baronweather'),
  isBlueConicAvailable: () => isAvailable('BlueConic'),
  isChartBeatAvailable: () => isAvailable('ChartBeat'),
  isComScoreAvailable: () => isAvailable('Comscore'),
  isCrashlyticsAvailable: () => isAvailable('FirebaseCrashlytics'),
  isDailymotionVideoPlayerAvailable: () => isAvailable('DailyMotionPlayer'),
  isDFPAvailable: () => isAvailable('Dfp'),
  isFacebookSDKAvailable: () => isAvailable('FacebookSDK'),
  isFirebaseAnalyticsAvailable: () => isAvailable('FirebaseAnalytics'),
  isHtmlToPdfAvailable: () => isAvailable('HTMLtoPDF'),
  isIOSExternalLinkAccountAPIAvailable: () => isAvailable('IOSExternalLinkAccount'),
  isIOSFolivoxSDKAvailable: () => isAvailable('IOSFolivoxSDK'),
  isIubendaCMPAvailable: () => isAvailable('IubendaCMP'),
  isMapsAvailable: () => isAvailable('Maps'),
  isMatherAnalyticsAvailable: () => isAvailable('MatherAnalytics'),
  isMatomoAvailable: () => isAvailable('Matomo'),
  isMatomoTrackerAvailable: () => isAvailable('MatomoTracker'),
  isNativeOptionsPageAvailable: () => isAvailable('NativeOptionsPage'),
  isNativoSDKAvailable: () => isAvailable('Nativo'),
  isOneSignalAvailable: () => isAvailable('OneSignal'),
  isOsanoAvailable: () => isAvailable('Osano'),
  isPrebidAvailable: () => isAvailable('Prebid'),
  isPushAvailable: () => isAvailable('Push'),
  isPushNotificationAvailable: () => isAvailable('PushNotification'),
  isPushNotificationIOSAvailable: () => isAvailable('PushNotificationIOS'),
  isTrackingTransparencyAvailable: () => isAvailable('IOSTrackingTransparency'),
  isViafouraAvailable: () => isAvailable('ViafouraWebView'),
  isVoiceAvailable: () => isAvailable('Voice'),
  isWebAnalyticsAvailable: () => isAvailable('WebAnalytics'),

  // Records

  getAdMob: () => record('AdMob', parts => parts),
  // The getters may rename parts: callers know Config as ADBMobileConfig.
  getAdobeAnalytics: () =>
    record('AdobeAnalytics', ({ Analytics, Config }) => ({ Analytics, ADBMobileConfig: Config })),
  getDailymotionVideoPlayer: () => record('DailyMotionPlayer', main => ({ Player: main.default })),
  // Only Banner gets a new name; the remaining parts pass through under their own, so a part added
  // to the package reaches callers without a change here.
  getDFP: () => record('Dfp', ({ Banner, ...parts }) => ({ DFPBanner: Banner, ...parts })),
  getFacebookSDK: () => record('FacebookSDK', parts => parts),
  getIubenda: () => record('IubendaCMP', ({ default: Iubenda, Container }) => ({ Iubenda, Container })),
  getMaps: () => record('Maps', ({ default: MapView, Marker, Callout }) => ({ MapView, Marker, Callout })),
  getNativeOptionsPage: () =>
    record('NativeOptionsPage', ({ default: OptionsPage, ...parts }) => ({ OptionsPage, ...parts })),
  getNativoAds: () => record('Nativo', parts => parts),
  getOsano: () => record('Osano', ({ Osano, default: Container }) => ({ Osano, Container })),
  getPrebid: () => record('Prebid', parts => parts),
  // Joined from three packages that can be lacking independently. Without Push its parts are
  // absent as keys, whereas the two PushNotification keys are there in any case and may hold
  // undefined. PushNotification is handed out whole, PushNotificationIOS as its default export.
  getPushLibraries: () => ({
    ...record('Push', ({ FirebaseCloudMessaging, ...others }) => ({
      CloudMessaging: FirebaseCloudMessaging,
      ...others,
    })),
    PushNotification: found('PushNotification'),
    PushNotificationIOS: found('PushNotificationIOS')?.default,
  }),
  getTrackingTransparency: () => record('IOSTrackingTransparency', parts => parts),
  getVoice: () => record('Voice', main => ({ Voice: main.default })),

  // Single objects

  getBaronWeather: () => found('Baronweather')?.default,
  getBlueConic: () => found('BlueConic')?.default,
  getChartBeat: () => found('ChartBeat')?.default,
  getComscore: () => found('Comscore')?.default,
  getCrashlytics: () => found('FirebaseCrashlytics')?.default,
  getFirebaseAnalytics: () => found('FirebaseAnalytics')?.default,
  getHtmlToPdf: () => found('HTMLtoPDF')?.default,
  getIOSExternalLinkAccountAPI: () => found('IOSExternalLinkAccount')?.default,
  getIOSFolivoxSDK: () => found('IOSFolivoxSDK')?.default,
  getMatherAnalytics: () => found('MatherAnalytics')?.MatherAnalytics,
  // The whole loaded object, unlike the tracker below, which is a default export.
  getMatomo: () => found('Matomo'),
  getMatomoTracker: () => found('MatomoTracker')?.default,
  getOneSignal: () => found('OneSignal')?.OneSignal,
  getViafouraWebView: () => found('ViafouraWebView')?.default,
  getWebAnalytics: () => found('WebAnalytics')?.default,
}

/**
 * The system comes first, so that a package for iOS is neither loaded nor recorded elsewhere. On
 * Android, IOSFolivoxSDK is refused although its load step would succeed.
 */
function isAvailable(name: PackageName): boolean {
  return (PlatformUtils.isIOS() || !IOS_ONLY.includes(name)) && OptionalPackages.isModuleAvailable(name)
}

/** A package is loaded when somebody first asks for it, and never tried again. */
function loadModule<Name extends PackageName>(name: Name): void {
  // Undefined means not asked for yet, null means asked for and lacking; both differ from a loaded
  // package.
  if (modules[name] !== undefined) return
  try {
    // A missing load step and one that returns undefined both become null. Left as undefined, the
    // entry would be tried again at the next question.
    modules[name] = LOAD_STEPS[name]?.() ?? null
  } catch {
    // A load step that throws counts as a lacking package, and the caller doesn't learn of the
    // error.
    modules[name] = null
  }
}

/**
 * Turns the null of a lacking package into undefined, so that getters can go on with optional
 * chaining.
 */
function found<Name extends PackageName>(name: Name): Packages[Name] | undefined {
  return isAvailable(name) ? (modules[name] ?? undefined) : undefined
}

/**
 * Calls `read` only with a loaded package, so it can take the parts without checks. The result is
 * Partial because a lacking package gives an empty record: callers must test a part before using
 * it. With `parts => parts` they receive the stored package itself, not a copy.
 */
function record<Name extends PackageName, Parts>(
  name: Name,
  read: (loaded: Packages[Name]) => Parts,
): Partial<Parts> {
  const loaded = found(name)
  return loaded ? read(loaded) : {}
}
