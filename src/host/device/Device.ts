/** Facts about the device that the paper's server and the diagnostics get. None is ever empty. */
import { version } from '../../../package.json'
import { launchSettings } from '../launch/LaunchSettings.ts'
import { facts } from './deviceFacts.ts'
import { keptId } from './keptId.ts'

export interface Device {
  isAndroid(): boolean
  isIOS(): boolean
  isTablet(): boolean
  isEInk(): boolean
  isRTL(): boolean
  /** A browser doesn't tell: only the launch setting does. */
  isScreenReaderOn(): boolean
  /** The person's text size, 1 for the standard one. */
  fontScale(): number
  /** Random, made once, kept for as long as the app's data. */
  uniqueId(): Promise<string>
  /** Without "/": it becomes part of file names. */
  model(): string
  brand(): string
  deviceId(): string
  systemName(): string
  systemVersion(): string
  /** The API level on Android; on iOS the system's main version. */
  systemSdk(): string
  webEngineVersion(): string
  userAgent(): string
  languages(): readonly string[]
  packageId(): string
  appVersion(): string
}

/** What the device claims where the browser runs on another system, or doesn't tell the version. */
const CLAIMED = {
  android: { name: 'Android', version: '15' },
  ios: { name: 'iOS', version: '18.0' },
} as const

/** Android's API level by its main version. */
const API_LEVELS: Record<string, number> = { 9: 28, 10: 29, 11: 30, 12: 31, 13: 33, 14: 34, 15: 35, 16: 36 }

/** The width of the shorter side from which Android counts a display as a tablet's. */
const TABLET_SIDE = 600

const claimed = () => CLAIMED[launchSettings.system]

const hasLargeDisplay = () => Math.min(screen.width, screen.height) >= TABLET_SIDE

/** Found out once: a device doesn't change its kind when its window does, only when it is folded or unfolded. */
const guess = {
  largeDisplay: hasLargeDisplay(),
  tablet: Math.min(window.innerWidth, window.innerHeight) >= TABLET_SIDE,
  eInk: matchMedia('(update: slow)').matches,
  rightToLeft: /^(ar|dv|fa|he|iw|ps|sd|ug|ur|yi)\b/i.test(navigator.language),
}

export const device: Device = {
  isAndroid: () => launchSettings.system === 'android',
  isIOS: () => launchSettings.system === 'ios',
  isTablet: () => launchSettings.tablet ?? (isFoldedOtherwise() ? hasLargeDisplay() : guess.tablet),
  isEInk: () => launchSettings.eInk ?? guess.eInk,
  isRTL: () => launchSettings.rightToLeft ?? guess.rightToLeft,
  isScreenReaderOn: () => launchSettings.screenReader ?? false,
  fontScale: () => launchSettings.fontScale ?? browserTextScale(),
  uniqueId: keptId,
  model: () => (facts.model || `${facts.brand} on ${facts.system}`).replaceAll('/', '-'),
  brand: () => facts.brand || 'Unknown',
  deviceId: () => device.model(),
  systemName: () => claimed().name,
  systemVersion: () =>
    facts.system === claimed().name && facts.systemVersion ? facts.systemVersion : claimed().version,
  systemSdk() {
    const main = device.systemVersion().split('.')[0] ?? ''
    return String((device.isAndroid() && API_LEVELS[main]) || main)
  },
  webEngineVersion: () => facts.engineVersion || '0',
  userAgent: () => navigator.userAgent,
  languages: () => navigator.languages,
  packageId: () => launchSettings.packageId,
  appVersion: () => version,
}

const isFoldedOtherwise = () => hasLargeDisplay() !== guess.largeDisplay

/** Browsers pass the person's text size on as the size of the page's root. */
function browserTextScale(): number {
  const rootSize = Number.parseFloat(getComputedStyle(document.documentElement).fontSize)
  return rootSize > 0 ? rootSize / 16 : 1
}
