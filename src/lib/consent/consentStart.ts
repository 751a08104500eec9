/**
 * Settles at each start what the reader allows: first the system asks him, where it does so, then the paper's consent service.
 * Whatever fails, the start goes on.
 */
import { clearRecently, initAnalytics } from '../analytics/Analytics'
import { ANALYTICS_SERVICES } from '../analytics/analyticsNames'
import { isTrackerWanted } from '../analytics/trackers/wantedTrackers'
import { addDebugOperation } from '../core/debugOperations'
import { getMainPSetup, getUserSettings } from '../core/Services'
import { NavigationService, type Navigator } from '../navigation/NavigationService'
import { DateUtils } from '../utils/DateUtils'
import { Logger } from '../utils/Logger'
import { NativeSettingsNavigation } from '../utils/NativeSettingsNavigation'
import { NetworkUtils } from '../utils/NetworkUtils'
import { OptionalPackages } from '../utils/OptionalPackages'
import { PlatformUtils } from '../utils/PlatformUtils'
import type { IubendaConsent } from '../utils/packages/contracts'
import { setConsentsIubenda } from './consentAnswers'
import {
  ATT_VALUES,
  type ATTValue,
  consent,
  forgetAnswers,
  isGDPRComplianceRequired,
  isLGPDComplianceRequired,
  isUSComplianceRequired,
} from './consentState'
import { hasTrackingAds } from './IubendaConfig'
import { CmpStorage } from './iab/CmpStorage'
import { askIubendaConsent, setupIubenda } from './iubendaConsent'
import { askOsanoConsent, initOsanoCMP, updateOsanoLawData, updateOsanoTcData } from './osanoConsent'
import { askTrackingPermission, getTrackingPermission } from './trackingPermission'

/** Resolves with the reader's answer to the system. */
export async function init(navigation?: Navigator, isAppUpgraded = false): Promise<ATTValue> {
  try {
    await askService(await askSystem(navigation, isAppUpgraded))
  } catch (error) {
    Logger.warn('The reader could not be asked what he allows:', error)
  }
  return consent.attUserChoice
}

// What the reader might be asked about

/** Firebase counts under the GDPR alone, and Matomo nowhere. */
const WITHOUT_QUESTION: readonly string[] = [ANALYTICS_SERVICES.FIREBASE_GA, ANALYTICS_SERVICES.MATOMO]

const hasOtherAnalytics = () =>
  Object.values(ANALYTICS_SERVICES).some(
    service => !WITHOUT_QUESTION.includes(service) && isTrackerWanted(service),
  )

const adsRequireConsent = () => getMainPSetup().iubendaConfig?.adsRequireConsent ?? hasTrackingAds()

// The system

/** Whether advertisements may track the reader; nothing when the system doesn't ask. */
async function askSystem(
  navigation: Navigator | undefined,
  isAppUpgraded: boolean,
): Promise<boolean | undefined> {
  const { attConfig } = getMainPSetup()
  if (!PlatformUtils.isIOS() || !OptionalPackages.isTrackingTransparencyAvailable()) return undefined
  if (!attConfig || attConfig.disableAppTrackingTransparencyMessage) return undefined
  const hasReason =
    attConfig.forceAppTrackingTransparencyMessage || hasOtherAnalytics() || adsRequireConsent()
  if (!hasReason) return undefined

  consent.attUserChoice = await getTrackingPermission()
  if (consent.attUserChoice === ATT_VALUES.UNAVAILABLE) return undefined
  const isOpen = consent.attUserChoice === ATT_VALUES.NOT_DETERMINED
  const isDenied = consent.attUserChoice === ATT_VALUES.DENIED
  const asksAgain = attConfig.forcePreAppTrackingTransparencyMessageOnAppUpdate && isAppUpgraded && isDenied
  if ((isOpen || asksAgain) && attConfig.showPreAppTrackingTransparencyMessage && NetworkUtils.isOnline()) {
    const wantsToGoOn = await explain(navigation, isDenied)
    // The system asks once: who has said no changes his mind in its settings.
    if (wantsToGoOn && isDenied) NativeSettingsNavigation.appNotificationSettings()
  }
  if (isOpen) consent.attUserChoice = await askTrackingPermission()
  consent.advertisingTrackingConsent = consent.attUserChoice === ATT_VALUES.AUTHORIZED
  return consent.advertisingTrackingConsent
}

/** Whether the reader wants to go on. The first answer counts. */
function explain(navigation: Navigator | undefined, userChoiceDenied: boolean): Promise<boolean> {
  return new Promise(onClose =>
    NavigationService.default.navigate(navigation, 'PreAppTrackingTransparencyMessageScreen', {
      userChoiceDenied,
      onClose,
    }),
  )
}

// The paper's service

async function askService(fromSystem: boolean | undefined): Promise<void> {
  const { Iubenda } = OptionalPackages.getIubenda()
  if (Iubenda && getMainPSetup().iubendaEnabled) {
    if (await refusedBySystem()) return
    if (await setupIubenda()) {
      if (isConsentRequired()) return takeIubendaAnswer()
      // In the settings readers can say what they allow though nobody has asked.
      const stored = await Iubenda.getStoredAnswer()
      if (stored) return setConsentsIubenda(stored)
      forgetConsent(fromSystem)
      return Iubenda.clearData()
    }
    consent.advertisingTrackingConsent = false
    if (isGDPRComplianceRequired()) consent.trackingConsent = false
    return
  }
  if (await initOsanoCMP()) {
    await updateOsanoTcData()
    if (await refusedBySystem()) return
    await askOsanoConsent()
    return updateOsanoLawData()
  }
  await clearConsent(fromSystem)
  addDebugOperation('CmpUtils', 'init CMP completed')
}

/** A refusal there is one for everybody: nothing is told to packages in the app, and under the GDPR nobody asks again. */
async function refusedBySystem(): Promise<boolean> {
  if (consent.attUserChoice !== ATT_VALUES.DENIED) return false
  await CmpStorage.init(true)
  if (!isGDPRComplianceRequired()) return false
  consent.isAnswered = true
  consent.trackingConsent = false
  return true
}

function isConsentRequired(): boolean {
  const { iubendaConfig, disableFirebaseAnalytics } = getMainPSetup()
  if (iubendaConfig?.forceConsentPopup) return true
  const hasReason = hasOtherAnalytics() || adsRequireConsent()
  if (isGDPRComplianceRequired()) return hasReason || !disableFirebaseAnalytics
  return hasReason && (isUSComplianceRequired() || isLGPDComplianceRequired())
}

async function takeIubendaAnswer(): Promise<void> {
  try {
    setConsentsIubenda(await askIubendaConsent(takeLateAnswer))
  } catch (error) {
    Logger.warn('The reader could not be asked for consent:', error)
  }
}

/** The trackers have begun without it. */
function takeLateAnswer(answer: IubendaConsent): void {
  setConsentsIubenda(answer)
  // Nobody was told of what has been read until now: who returns to it reads it for the first time.
  if (answer.isAnswered) initAnalytics().then(clearRecently)
}

/** What the reader has said to the system still holds. */
function forgetConsent(fromSystem: boolean | undefined): void {
  forgetAnswers()
  consent.advertisingTrackingConsent = fromSystem
}

async function clearConsent(fromSystem: boolean | undefined): Promise<void> {
  forgetConsent(fromSystem)
  const { Iubenda } = OptionalPackages.getIubenda()
  if (Iubenda) {
    await Iubenda.clearData()
    getUserSettings().setResetConsentDate(DateUtils.getTomorrowString('YYYYMMDD'))
  }
  await OptionalPackages.getOsano().Osano?.clear()
}

/** For readers who want to look at their answers again. The next start takes the new ones, if there are any. */
export async function changePreferences(): Promise<IubendaConsent | undefined> {
  const { iubendaEnabled, osanoEnabled } = getMainPSetup()
  const { Iubenda } = OptionalPackages.getIubenda()
  if (iubendaEnabled && Iubenda) return Iubenda.editPreferences()
  const { Osano } = OptionalPackages.getOsano()
  if (!osanoEnabled || !Osano) return undefined
  await Osano.change()
  await updateOsanoLawData()
  await Osano.destroy()
  return undefined
}
