/**
 * Asks the reader for consent with the page of the consent service Iubenda, and keeps his answer. A page that closes itself,
 * fails or stays silent leaves him without one: he then allows nothing, and the app goes on.
 */
import { DateUtils } from '../../utils/DateUtils'
import { JSUtils } from '../../utils/JSUtils'
import { recordOf, textOf } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import type { IubendaConfig, IubendaConsent, Iubenda as Service } from '../../utils/packages/contracts'
import { StringUtils } from '../../utils/StringUtils'
import type { ConsentData } from '../iab/CmpStorage'
import { type ConsentPageMode, setShowConsentUI } from './consentPage'
import { IubendaStorage, type Preference } from './IubendaStorage'

/** The preference, and beside it `tcData` and `uspData`. */
type Consent = Record<string, unknown>

type Listeners = { onConsentChange?: (consent?: Consent) => void; onDismiss?: (nothing?: undefined) => void }

export class Iubenda {
  static config?: IubendaConfig
  /** Of the one who waits for an answer. */
  static listeners: Listeners = {}

  /** Forgets an answer that is older than the paper wants. */
  static async init(config: IubendaConfig): Promise<void> {
    Iubenda.config = config
    const { timestamp } = await IubendaStorage.init()
    if (!config.resetConsentDate || !timestamp) return
    const date = DateUtils.unixToString(Date.parse(textOf(timestamp)) / 1000, 'YYYYMMDD')
    if (date < config.resetConsentDate) await Iubenda.clearData()
  }

  static clearData(): Promise<void> {
    return IubendaStorage.clearAll()
  }

  /** The stored answer. Who has none, or needed none last time, is asked. */
  static async askConsent(): Promise<IubendaConsent> {
    const preference = await IubendaStorage.getPreference()
    if (JSUtils.isEmpty(preference) || preference.consentNotNeeded === true) return askOnPage('ask')
    const [tcData, uspData] = [await IubendaStorage.getTCData(), await IubendaStorage.getUSPData()]
    return Iubenda.getConsent({ ...preference, tcData, uspData })
  }

  static async editPreferences(): Promise<IubendaConsent> {
    const preference = await IubendaStorage.getPreference()
    return askOnPage(JSUtils.isEmpty(preference) ? 'ask' : 'edit')
  }

  /** One waits at a time. */
  static getConsentPromise(): Promise<Consent | undefined> {
    return new Promise(resolve => {
      Iubenda.listeners = { onConsentChange: resolve, onDismiss: resolve }
    })
  }

  /** What the app asks for, out of all that the page tells. */
  static getConsent(consent: Consent = {}): IubendaConsent {
    const [tcData, uspData] = [recordOf(consent.tcData), recordOf(consent.uspData)]
    return {
      consentNotNeeded: consent.consentNotNeeded === true,
      perPurposeConsents: flagsOf(consent.purposes),
      perTCFPurposeConsents: flagsOf(recordOf(tcData.purpose).consents),
      usprPurposesConsents: flagsOf(consent.usprConsents),
      consentStrings: { tc: textOf(tcData.tcString), usp: textOf(uspData.uspString) },
    }
  }

  /** The address of the page. Missing before `init`. */
  static getPageAddress(mode: ConsentPageMode): string | undefined {
    if (!Iubenda.config) return undefined
    const { baseUrl, googleAds, enableTcf, perPurposeConsent, ...params } = Iubenda.config
    return StringUtils.appendParams(baseUrl, {
      ...params,
      perPurposeConsent: Number(perPurposeConsent),
      googleAds: Number(googleAds),
      enableTcf: Number(enableTcf),
      editPreferences: mode === 'edit' ? 1 : undefined,
    })
  }

  // What the page tells

  static async onPreferenceExpressed(
    preference: Preference,
    tcData?: ConsentData,
    vendorList?: ConsentData,
    uspData?: ConsentData,
  ): Promise<void> {
    setShowConsentUI()
    // Whatever the page says after it, this is the answer.
    const { onConsentChange } = Iubenda.listeners
    Iubenda.listeners = {}
    try {
      await IubendaStorage.setPreference(preference)
      await (isFilled(tcData) ? IubendaStorage.setTCData(tcData, vendorList) : IubendaStorage.clearTCData())
      await (isFilled(uspData) ? IubendaStorage.setUSPData(uspData) : IubendaStorage.clearUSData())
    } catch (error) {
      Logger.warn('The reader’s consent counts until the next start, since it can’t be stored:', error)
    }
    onConsentChange?.({ ...preference, tcData, uspData })
  }

  static onPreferenceNotNeeded(): Promise<void> {
    return Iubenda.onPreferenceExpressed({ consentNotNeeded: true, timestamp: new Date().toISOString() })
  }

  static onOptOut(): Promise<void> {
    return IubendaStorage.setCCPAOptOut(true)
  }

  /** The reader goes without an answer. */
  static onDismiss(): void {
    Iubenda.listeners.onDismiss?.()
    setShowConsentUI()
  }
}

Iubenda satisfies Service

/** The page is shown in the same turn in which somebody waits for it: no message can come in between. */
async function askOnPage(mode: ConsentPageMode): Promise<IubendaConsent> {
  if (!Iubenda.config) return Iubenda.getConsent()
  setShowConsentUI(mode)
  return Iubenda.getConsent(await Iubenda.getConsentPromise())
}

const isFilled = (data?: ConsentData): data is ConsentData => !JSUtils.isEmpty(data)

function flagsOf(value: unknown): Record<string, boolean> {
  const flags = Object.entries(recordOf(value)).filter(entry => typeof entry[1] === 'boolean')
  return Object.fromEntries(flags) as Record<string, boolean>
}
