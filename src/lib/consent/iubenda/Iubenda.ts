/**
 * Asks the reader for consent with the page of the consent service Iubenda, and keeps his answer. A page that closes itself,
 * fails or stays silent leaves him without one: he then allows nothing, and the app goes on. The silent one stays, unseen: it
 * can still bring its question over the app.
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

/** Milliseconds in which a page has to show its question or to answer it, also for who needed no consent last time. */
const PATIENCE = 8000
const PATIENCE_WHEN_KNOWN = 1500
/**
 * Where something on the device stops the page's script, it is silent at each start. Nobody waits for it again so soon: not who
 * reads each morning either, and a day is over by then.
 */
const WEEK = 7 * 86_400_000

export class Iubenda {
  static config?: IubendaConfig
  /** Of the one who waits for an answer. */
  static listeners: Listeners = {}
  /** The page has shown its question: from then on the reader has all the time that he wants. */
  static #hasSpoken = false

  /** Forgets an answer that is older than the paper wants. */
  static async init(config: IubendaConfig): Promise<void> {
    Iubenda.config = config
    const { timestamp } = await IubendaStorage.init()
    if (!config.resetConsentDate || !timestamp) return
    const date = DateUtils.unixToString(Date.parse(textOf(timestamp)) / 1000, 'YYYYMMDD')
    if (date < config.resetConsentDate) await Iubenda.clearData()
  }

  /** A page that is still silent has nothing more to ask. */
  static clearData(): Promise<void> {
    setShowConsentUI()
    return IubendaStorage.clearAll()
  }

  /** Nothing when the reader has none, or needed none. */
  static async getStoredAnswer(): Promise<IubendaConsent | undefined> {
    const preference = await IubendaStorage.getPreference()
    if (JSUtils.isEmpty(preference) || preference.consentNotNeeded === true) return undefined
    const [tcData, uspData] = [await IubendaStorage.getTCData(), await IubendaStorage.getUSPData()]
    return Iubenda.getConsent({ ...preference, tcData, uspData })
  }

  /** The stored answer. Who has none, or needed none last time, is asked. */
  static async askConsent(onLateAnswer?: (answer: IubendaConsent) => void): Promise<IubendaConsent> {
    const stored = await Iubenda.getStoredAnswer()
    if (stored) return stored
    const preference = await IubendaStorage.getPreference()
    // It holds until a page has a question: the reader may have gone to another country.
    const notNeeded = JSUtils.isEmpty(preference) ? undefined : preference
    const wasSilent = await IubendaStorage.wasSilentSince(Date.now() - WEEK)
    const patience = notNeeded ? PATIENCE_WHEN_KNOWN : PATIENCE
    const answered = askOnPage('ask').then(consent => {
      if (consent || Iubenda.#hasSpoken) IubendaStorage.setSilence()
      return Iubenda.getConsent(consent ?? (Iubenda.#hasSpoken ? undefined : notNeeded))
    })
    const first = await Promise.race([answered, Iubenda.#silence(wasSilent ? 0 : patience)])
    if (first) return first
    if (!wasSilent) IubendaStorage.setSilence(Date.now())
    answered.then(onLateAnswer)
    return Iubenda.getConsent(notNeeded)
  }

  /** Ends when the page has said nothing for too long. */
  static #silence(patience: number): Promise<undefined> {
    return new Promise(resolve => {
      const end = () => !Iubenda.#hasSpoken && resolve(undefined)
      setTimeout(end, patience)
    })
  }

  static async editPreferences(): Promise<IubendaConsent> {
    const preference = await IubendaStorage.getPreference()
    return Iubenda.getConsent(await askOnPage(JSUtils.isEmpty(preference) ? 'ask' : 'edit', true))
  }

  /** One waits at a time. */
  static getConsentPromise(): Promise<Consent | undefined> {
    return new Promise(resolve => {
      Iubenda.listeners = { onConsentChange: resolve, onDismiss: resolve }
    })
  }

  /** What the app asks for, out of all that the page tells. */
  static getConsent(answer?: Consent): IubendaConsent {
    const consent = answer ?? {}
    const [tcData, uspData] = [recordOf(consent.tcData), recordOf(consent.uspData)]
    return {
      isAnswered: answer !== undefined,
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

  /** Each page begins without a question. */
  static onShown(hasQuestion: boolean): void {
    Iubenda.#hasSpoken = hasQuestion
  }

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
async function askOnPage(mode: ConsentPageMode, isWanted = false): Promise<Consent | undefined> {
  if (!Iubenda.config) return undefined
  setShowConsentUI(mode, isWanted)
  return Iubenda.getConsentPromise()
}

const isFilled = (data?: ConsentData): data is ConsentData => !JSUtils.isEmpty(data)

function flagsOf(value: unknown): Record<string, boolean> {
  const flags = Object.entries(recordOf(value)).filter(entry => typeof entry[1] === 'boolean')
  return Object.fromEntries(flags) as Record<string, boolean>
}
