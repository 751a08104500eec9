/**
 * Settles at each start what the reader allows: first the system asks him, where it does so, then the paper's consent service.
 * Whatever fails, the start goes on.
 */
import { NavigationService, type Navigator } from '../../navigation/NavigationService'
import { addDebugOperation } from '../../views/shared/debug/DebugContext'
import { getMainPSetup, getUserSettings } from '../core/Services'
import { DateUtils } from '../utils/DateUtils'
import { Logger } from '../utils/Logger'
import { NativeSettingsNavigation } from '../utils/NativeSettingsNavigation'
import { NetworkUtils } from '../utils/NetworkUtils'
import { OptionalPackages } from '../utils/OptionalPackages'
import { PlatformUtils } from '../utils/PlatformUtils'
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

function hasOtherAnalytics(): boolean {
  const setup = getMainPSetup()
  const trackers: [isOn: unknown, isInBuild: () => boolean][] = [
    [setup.matherAnalyticsEnabled, OptionalPackages.isMatherAnalyticsAvailable],
    [setup.comScoreId, OptionalPackages.isComScoreAvailable],
    [setup.adobeAnalyticsEnabled, OptionalPackages.isAdobeAnalyticsAvailable],
    [setup.facebookAnalyticsEnabled, OptionalPackages.isFacebookSDKAvailable],
    [setup.matomoTrackerEnabled, OptionalPackages.isMatomoTrackerAvailable],
  ]
  return trackers.some(([isOn, isInBuild]) => isOn && isInBuild())
}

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
    if (await setupIubenda()) return isConsentRequired() ? takeIubendaAnswer() : clearConsent(fromSystem)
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
    setConsentsIubenda(await askIubendaConsent())
  } catch (error) {
    Logger.warn('The reader could not be asked for consent:', error)
  }
}

/** What the reader has said to the system still holds. */
async function clearConsent(fromSystem: boolean | undefined): Promise<void> {
  forgetAnswers()
  consent.advertisingTrackingConsent = fromSystem
  const { Iubenda } = OptionalPackages.getIubenda()
  if (Iubenda) {
    await Iubenda.clearData()
    getUserSettings().setResetConsentDate(DateUtils.getTomorrowString('YYYYMMDD'))
  }
  await OptionalPackages.getOsano().Osano?.clear()
}

/** For readers who want to look at their answers again. The next start takes the new ones. */
export async function changePreferences(): Promise<unknown> {
  const { iubendaEnabled, osanoEnabled } = getMainPSetup()
  const { Iubenda } = OptionalPackages.getIubenda()
  if (iubendaEnabled && Iubenda) return Iubenda.editPreferences()
  const { Osano } = OptionalPackages.getOsano()
  if (!osanoEnabled || !Osano) return undefined
  await Osano.change()
  await updateOsanoLawData()
  await Osano.destroy()
}
