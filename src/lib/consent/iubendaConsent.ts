/** Asks the consent service Iubenda, as the paper's setup says. */
import { FolivoxAJAX } from '../core/FolivoxAJAX'
import { getMainPSetup, getUserSettings } from '../core/Services'
import { OptionalPackages } from '../utils/OptionalPackages'
import type { IubendaConsent, IubendaConfig as ServiceConfig } from '../utils/packages/contracts'
import { isGDPRComplianceRequired } from './consentState'

type Request = Omit<ServiceConfig, 'laws' | 'lang' | 'perPurposeConsent'> & {
  laws: readonly string[]
  language: string
}

/** False when the setup names no site: then nobody can be asked. */
export async function setupIubenda(): Promise<boolean> {
  const { iubendaEnabled, iubendaConfig } = getMainPSetup()
  if (!iubendaEnabled || !iubendaConfig?.siteId || !iubendaConfig.cookiePolicyId) return false
  const { siteId, cookiePolicyId, googleAdsPresent, adsRequireConsent, language } = iubendaConfig
  await initIubendaCMP({
    baseUrl: FolivoxAJAX.getCMPBaseURL(),
    siteId,
    cookiePolicyId,
    googleAds: googleAdsPresent,
    enableTcf: isGDPRComplianceRequired() && adsRequireConsent,
    resetConsentDate: await takeResetDate(iubendaConfig.resetConsentDate),
    laws: iubendaConfig.referencePrivacyLaws,
    language,
  })
  return true
}

/** The later of the paper's date and the reader's own, which serves once. */
async function takeResetDate(ofPaper: string): Promise<string> {
  const ofReader = getUserSettings().resetConsentDate
  if (!ofReader || ofReader <= ofPaper) return ofPaper
  await getUserSettings().deleteResetConsentDate()
  return ofReader
}

export async function initIubendaCMP({ laws, language, ...config }: Request): Promise<void> {
  const service = { ...config, laws: laws.join(','), lang: language, perPurposeConsent: true }
  await OptionalPackages.getIubenda().Iubenda?.init(service)
}

/** The reader's answer, stored or new. Who closes the page allows nothing. */
export async function askIubendaConsent(
  onLateAnswer?: (answer: IubendaConsent) => void,
): Promise<IubendaConsent | undefined> {
  return OptionalPackages.getIubenda().Iubenda?.askConsent(onLateAnswer)
}
