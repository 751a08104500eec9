/**
 * Values that the whole app reads: how it was launched, and a few facts that other parts set while it runs. Nothing
 * here is stored.
 */
import { Logger } from '../utils/Logger'
import { NetworkUtils } from '../utils/NetworkUtils'
import { parseNotificationEmail } from '../utils/strings/serverDomains'
import type { DebugOperation } from './debugOperations'
import { updateFolivoxStartupParams } from './StartupParams'

/** What the device starts the app with. */
export type LaunchProperties = {
  /** Missing when the launch settings can't be read: the app then opens no paper. */
  pSetup?: string
  /** The paper server's base address. */
  machine: string
  language?: string
  splashBgColor?: string
  loadingColor?: string
  appName?: string
  appVersionName?: string
  appVersionCode?: string
  androidVersionName?: string
  pushService?: string
  pushChannel?: string
  pushChannelSilent?: string
  masAppId?: string
  hcmAppId?: string
  oneSignalAppId?: string
  facebookAppId?: string
  isAddon?: boolean
  addonNeedsCloseButton?: boolean
  addonNeedsSafeArea?: boolean
  isVelmoraHelperApp?: boolean
  debugMode?: boolean
  isHuawei?: boolean
  isKindle?: boolean
  initialOrientation?: string
  developerName?: string
  externalLinkAccountURL?: string
  apiKey?: string
  /** Of a fetched logic that starts the packaged one. */
  bundleVersion?: string
  enableDebugger?: boolean
  token?: string
  densityDPI?: number
  url?: string
  /** The reader has agreed to open the paper of the other server that the link names. */
  isLinkAgreed?: boolean
  lockedOrientationDevice?: 'phone' | 'tablet'
  lockedOrientation?: LockedOrientation
}

export type LockedOrientation =
  | 'default'
  | 'all'
  | 'portrait'
  | 'portrait_up'
  | 'portrait_down'
  | 'landscape'
  | 'landscape_left'
  | 'landscape_right'

/** Launch properties that are taken over as they are, absent ones included. */
const COPIED = [
  'splashBgColor',
  'loadingColor',
  'appName',
  'appVersionName',
  'androidVersionName',
  'appVersionCode',
  'pushService',
  'pushChannel',
  'pushChannelSilent',
  'masAppId',
  'hcmAppId',
  'oneSignalAppId',
  'facebookAppId',
  'initialOrientation',
  'externalLinkAccountURL',
  'apiKey',
  'bundleVersion',
] as const satisfies readonly (keyof LaunchProperties)[]

const DEVELOPER_NAME = 'Velmora'

export type AppValues = Pick<LaunchProperties, (typeof COPIED)[number]> & {
  /** `npm run dev`: trackers report nothing, and advertisements are test ones. What else developers need comes with `debugMode`. */
  isDevelopmentBuild: boolean
  pSetup: string
  server: string
  /** The device's language. */
  locale: string
  isDebug: boolean
  showSendLog: boolean
  isApiDebug: boolean
  cssDebug: boolean
  isLayoutDebug: boolean
  /** Sent with debug requests. */
  developer: string
  developerName: string
  isHuawei: boolean
  isKindle: boolean
  isAddon: boolean
  addonNeedsCloseButton: boolean
  addonNeedsSafeArea: boolean
  isVelmoraHelperApp: boolean
  enableDebugger: boolean
  adsTestDevices: string[]
  /** The launch properties are in place. */
  initialized: boolean
  /** The first configuration pass of this run has not finished. */
  startup: boolean
  /** The server refused the app itself: every navigation goes to "UnauthorizedScreen". */
  unauthorized: boolean
  /** "pSetup@server", from the reader's preferences: opens another paper in the place of the app's own. */
  notificationEmail?: string
  machineId?: string
  lastAppSide?: string
  lastRssCategory?: string
  startupTime?: number
  /** What the root of the screens reports of its start. */
  debugOperations: DebugOperation[]
}

export const app: AppValues = {
  isDevelopmentBuild: import.meta.env.MODE === 'development',
  initialized: false,
  startup: true,
  pSetup: '',
  server: '',
  locale: '',
  isDebug: false,
  showSendLog: false,
  isAddon: false,
  addonNeedsCloseButton: false,
  addonNeedsSafeArea: false,
  isVelmoraHelperApp: false,
  isHuawei: false,
  isKindle: false,
  developer: import.meta.env.VITE_DEVELOPER ?? 'reader',
  isApiDebug: false,
  cssDebug: false,
  adsTestDevices: [import.meta.env.VITE_ADS_TEST_DEVICE ?? ''],
  isLayoutDebug: false,
  developerName: DEVELOPER_NAME,
  unauthorized: false,
  enableDebugger: false,
  debugOperations: [],
}

export function initBaseValues(launch: LaunchProperties): void {
  for (const name of COPIED) app[name] = launch[name]

  app.isDebug = launch.debugMode ?? false
  app.showSendLog = app.isDebug
  app.isApiDebug = app.isDebug
  app.cssDebug = app.isDebug

  app.isHuawei = launch.isHuawei ?? false
  app.isKindle = launch.isKindle ?? false
  app.locale = launch.language ?? ''
  app.pSetup = launch.pSetup ?? ''
  app.server = launch.machine
  app.isVelmoraHelperApp = launch.isVelmoraHelperApp ?? false
  app.isAddon = launch.isAddon ?? false
  app.addonNeedsCloseButton = app.isAddon && (launch.addonNeedsCloseButton ?? false)
  app.addonNeedsSafeArea = app.isAddon && (launch.addonNeedsSafeArea ?? false)
  app.enableDebugger = launch.enableDebugger === true
  app.developerName = launch.developerName || DEVELOPER_NAME

  if (launch.token) updateFolivoxStartupParams({ token: launch.token })
  NetworkUtils.isHTTPS = isHTTPS()
  Logger.enableLog = app.isDebug
  app.initialized = true
}

/** The reader runs inside a host app. The maker's own helper app counts as one. */
export function isVmAddon(): boolean {
  return app.isAddon || app.isVelmoraHelperApp
}

export function VmAddonNeedsCloseButton(): boolean {
  return app.addonNeedsCloseButton
}

export function appNeedsSafeArea(): boolean {
  return !isVmAddon() || app.addonNeedsSafeArea
}

/** The app's own paper setup, unless a valid notification e-mail replaces it. */
export function getAppPSetup(): string {
  return (getForcedPSetup() ?? app.pSetup).trim()
}

/** That of a valid notification e-mail. */
export function getForcedPSetup(): string | undefined {
  return notificationOverride()?.pSetup
}

/** The app's paper server; the host of a valid notification e-mail, which has no protocol, replaces it. */
export function getAppServer(): string {
  return (notificationOverride()?.server ?? app.server).trim()
}

export function isHTTPS(): boolean {
  return getAppServer().startsWith('https://')
}

function notificationOverride() {
  const { notificationEmail, server } = app
  return notificationEmail ? parseNotificationEmail(notificationEmail, server) : undefined
}
