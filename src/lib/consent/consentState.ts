/**
 * What the reader allows, for as long as the app runs. Whoever wants to track asks here, each time. A value that is missing
 * means that nobody has asked the reader yet, which is not the same as a refusal.
 */
import { getMainPSetup } from '../config/loadedSetups'
import { OptionalPackages } from '../utils/OptionalPackages'
import { PlatformUtils } from '../utils/PlatformUtils'
import type { IubendaConfig } from './IubendaConfig'
import type { OsanoConfig } from './OsanoConfig'
import { recognition } from './recognition'

/** The reader's answer to the system's own question about tracking. */
export const ATT_VALUES = {
  /** The system doesn't ask. */
  UNAVAILABLE: 'unavailable',
  NOT_DETERMINED: 'not-determined',
  AUTHORIZED: 'authorized',
  DENIED: 'denied',
} as const
export type ATTValue = (typeof ATT_VALUES)[keyof typeof ATT_VALUES]

type Consent = {
  attUserChoice: ATTValue
  /** The reader himself has decided, and wasn't only out of reach. */
  isAnswered?: boolean
  trackingConsent?: boolean
  /** With the advertising identifier. */
  advertisingTrackingConsent?: boolean
  /** For the networks, in the forms that the IAB has set. */
  consentStrings?: { tc?: string; usp?: string }
  googlePersonalizedAdsConsent?: boolean
  googleNonPersonalizedAdsConsent?: boolean
  /** The service has found that nobody needs to ask this reader. */
  consentNotNeeded: boolean
}

export const consent: Consent = { attUserChoice: ATT_VALUES.UNAVAILABLE, consentNotNeeded: false }

/** All but the answer to the system. */
export function forgetAnswers(): void {
  const { attUserChoice } = consent
  for (const name of Object.keys(consent)) Reflect.deleteProperty(consent, name)
  Object.assign(consent, { attUserChoice, consentNotNeeded: false })
}

// The law

/** The consent services that the paper has switched on. For one that is missing here nobody is asked, and everything may track. */
function getServices() {
  const { iubendaEnabled, iubendaConfig, osanoEnabled, osanoConfig } = getMainPSetup()
  return [
    { isOn: iubendaEnabled, config: iubendaConfig, canAsk: OptionalPackages.isIubendaCMPAvailable },
    { isOn: osanoEnabled, config: osanoConfig, canAsk: OptionalPackages.isOsanoAvailable },
  ].filter(({ isOn }) => isOn)
}

export function getCmpConfig(): IubendaConfig | OsanoConfig | undefined {
  return getServices().find(({ config }) => config)?.config
}

export function isGDPRComplianceRequired(): boolean {
  return getCmpConfig()?.isGDPR() ?? false
}
export function isUSComplianceRequired(): boolean {
  return getCmpConfig()?.isUS() ?? false
}
export function isLGPDComplianceRequired(): boolean {
  return getCmpConfig()?.isLGPD() ?? false
}

// What is allowed

/** The paper has a service that asks, and this reader may answer. */
export function isConsentNeeded(): boolean {
  return getServices().some(({ canAsk }) => canAsk()) && !consent.consentNotNeeded
}

/** Who couldn't be asked has refused nothing. */
export function isTrackingRefused(): boolean {
  return consent.isAnswered === true && consent.trackingConsent === false
}

export function isConsentExpressed(): boolean {
  return consent.trackingConsent !== undefined && !consent.consentNotNeeded
}

/** By their ids among the trackers. */
const MATOMO = 'matomo'
const WITHOUT_ADDRESS = [MATOMO, 'firebaseGoogleAnalytics']

/** It never stores the reader's whole network address. */
export function isAnalyticsServiceIPAnonymized(service: string): boolean {
  return WITHOUT_ADDRESS.includes(service)
}

export function isAnalyticsTrackingAllowed(service: string): boolean {
  return service === MATOMO || mayTrack(isAnalyticsServiceIPAnonymized(service))
}

/** The reader may be known again at his next start, also by a service that needs no consent for the rest. */
export function isRecognitionAllowed(): boolean {
  return mayTrack(false)
}
recognition.isAllowed = isRecognitionAllowed

function mayTrack(isAnonymous: boolean): boolean {
  if (!isConsentNeeded()) return true
  const isConcerned =
    isGDPRComplianceRequired() || ((isUSComplianceRequired() || isLGPDComplianceRequired()) && !isAnonymous)
  return !isConcerned || (consent.trackingConsent ?? !mustAskFirst())
}

export function isAdTrackingAllowed(): boolean {
  const hasLaw = isGDPRComplianceRequired() || isUSComplianceRequired() || isLGPDComplianceRequired()
  if (!PlatformUtils.isIOS() && !(isConsentNeeded() && hasLaw)) return true
  return consent.advertisingTrackingConsent ?? !mustAskFirst()
}

/** Elsewhere it is enough that the reader can object. */
const mustAskFirst = () => isGDPRComplianceRequired() || isLGPDComplianceRequired()

export function getTCConsentString(): string {
  return consent.consentStrings?.tc ?? ''
}
export function getUSPConsentString(): string {
  return consent.consentStrings?.usp ?? ''
}
