/** The consent service Iubenda for one paper. */
import { getLocaleConfig } from '../../locale/LocaleConfig'
import { getAdsConfig } from '../ads/AdsConfig'
import { keys } from '../config/settings/keys'
import { flag, type SettingsTable, text } from '../config/settings/rules'
import { subConfig } from '../config/subConfig'
import { app } from '../core/AppValues'
import { OptionalPackages } from '../utils/OptionalPackages'

export const PRIVACY_LAWS = {
  NONE: 'none',
  GDPR: 'gdpr',
  CCPA: 'ccpa',
  CPRA: 'cpra',
  VCDPA: 'vcdpa',
  LGPD: 'lgpd',
  US: 'us',
} as const

const group = keys.iubenda

const Settings = subConfig(group, {
  siteId: texts => texts(group.site_id) || testId(import.meta.env.VITE_CONSENT_TEST_SITE),
  cookiePolicyId: texts =>
    (!texts(group.site_id) && testId(import.meta.env.VITE_CONSENT_TEST_POLICY)) ||
    texts(group.cookie_policy_id),
  /** "YYYYMMDD": older answers don't count. */
  resetConsentDate: text(group.reset_consent_date),
  forceConsentPopup: flag(group.force_consent_popup),
  referencePrivacyLaws: texts => {
    const laws = texts(group.ref_privacy_laws).toLowerCase().split(',')
    const named = laws.map(law => law.trim()).filter(Boolean)
    return named.length > 0 ? named : [PRIVACY_LAWS.NONE as string]
  },
  /** As the paper says. What the app finds out by itself comes later than the setup, and is no change of it. */
  ownLanguage: text(group.lang),
  hasOwnGoogleAds: flag(group.google_ads_present),
  ownAdsRequireConsent: flag(group.ads_require_consent),
} satisfies SettingsTable)

export class IubendaConfig extends Settings {
  get language(): string {
    return this.ownLanguage || getLocaleConfig().getCurrentLocale()
  }

  get googleAdsPresent(): boolean {
    return this.hasOwnGoogleAds || getAdsConfig().hasGoogleAds()
  }

  get adsRequireConsent(): boolean {
    return this.googleAdsPresent || this.ownAdsRequireConsent || hasTrackingAds()
  }

  isGDPR(): boolean {
    return this.#hasLaw(PRIVACY_LAWS.GDPR)
  }
  isUS(): boolean {
    return this.#hasLaw(PRIVACY_LAWS.US)
  }
  isLGPD(): boolean {
    return this.#hasLaw(PRIVACY_LAWS.LGPD)
  }

  #hasLaw(law: string): boolean {
    return this.referencePrivacyLaws.includes(law)
  }
}

/** Something that the app shows wants the advertising identifier. */
export const hasTrackingAds = (): boolean =>
  getAdsConfig().hasAdsRequiringIDFAPermissions() || OptionalPackages.isDailymotionVideoPlayerAvailable()

/** Of the publisher's own account, to try out papers that have none. */
const testId = (id: string | undefined) => (app.isDebug && id) || ''
