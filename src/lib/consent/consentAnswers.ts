/** What a reader's answer to a consent service allows. */
import { getMainPSetup } from '../core/Services'
import type { IubendaConsent, OsanoAnswer } from '../utils/packages/contracts'
import {
  ATT_VALUES,
  consent,
  isGDPRComplianceRequired,
  isLGPDComplianceRequired,
  isUSComplianceRequired,
} from './consentState'

/** The service's numbers. */
const MEASUREMENT = '4'
const ADVERTISING = '5'

/** Of the IAB, in which Google needs consent. */
const FOR_ANY_GOOGLE_ADS = ['1', '2', '7', '9', '10']
const FOR_PERSONAL_GOOGLE_ADS = ['3', '4']

/**
 * Only an outright denial blocks advertising; a choice not made yet doesn't.
 */
const mayTrackAds = () => consent.attUserChoice !== ATT_VALUES.DENIED

/**
 * Writes the answer into the shared consent state. Advertising consent starts at false and is
 * raised only by a law that applies, and only if mayTrackAds agrees. Called without an answer,
 * every purpose counts as missing.
 */
export function setConsentsIubenda(answer: Partial<IubendaConsent> = {}): void {
  const { perPurposeConsents = {}, perTCFPurposeConsents = {}, usprPurposesConsents = {} } = answer
  consent.isAnswered = answer.isAnswered
  consent.consentNotNeeded = answer.consentNotNeeded ?? false
  consent.advertisingTrackingConsent = false
  consent.consentStrings = mayTrackAds() ? { ...answer.consentStrings } : {}

  const { s: sale, sh: sharing, adv } = usprPurposesConsents
  // Both sale and sharing must be allowed; one alone, or a missing one, gives false.
  const maySell = Boolean(sale && sharing)
  if (isUSComplianceRequired()) {
    consent.trackingConsent = maySell
    if (mayTrackAds()) consent.advertisingTrackingConsent = adv ?? false
  }
  // Brazil's law wants what Europe's does.
  if (isGDPRComplianceRequired() || isLGPDComplianceRequired()) {
    // Runs after the block for the United States, so its result wins where both apply. Only a
    // missing purpose falls back to maySell: with sale and sharing allowed, {} gives true, but {
    // '4': false } stays false.
    consent.trackingConsent = perPurposeConsents[MEASUREMENT] ?? maySell
    if (mayTrackAds()) consent.advertisingTrackingConsent = perPurposeConsents[ADVERTISING] ?? adv ?? false
    // Has to follow the line above, because setGoogleConsents reads the advertising consent just
    // set.
    if (getMainPSetup().iubendaConfig?.googleAdsPresent) setGoogleConsents(perTCFPurposeConsents)
  }
}

function setGoogleConsents(purposes: Record<string, boolean>): void {
  const allows = (needed: readonly string[]) => needed.every(purpose => purposes[purpose])
  const mayTrack = consent.advertisingTrackingConsent
  // Advertising consent is enough for both kinds; otherwise each listed purpose must be true. With
  // 1, 2, 7, 9 and 10 granted but 3 missing, only non-personalized ads are allowed.
  consent.googleNonPersonalizedAdsConsent = mayTrack || allows(FOR_ANY_GOOGLE_ADS)
  consent.googlePersonalizedAdsConsent =
    mayTrack || allows([...FOR_ANY_GOOGLE_ADS, ...FOR_PERSONAL_GOOGLE_ADS])
}

const ACCEPTED = 'ACCEPT'

export function setConsentsOsano({ ANALYTICS, MARKETING }: OsanoAnswer): void {
  consent.isAnswered = true
  consent.consentNotNeeded = false
  consent.advertisingTrackingConsent = false
  consent.trackingConsent = ANALYTICS === ACCEPTED
  // Analytics is already decided here, so a denial holds back only what concerns advertising.
  if (!mayTrackAds()) return
  const { tcData, uspData } = getMainPSetup().osanoConfig ?? {}
  consent.advertisingTrackingConsent = MARKETING === ACCEPTED
  consent.consentStrings = { tc: tcData?.tcString, usp: uspData?.uspString }
}
