/**
 * Settles in which language the app speaks, and brings the texts for `strings`. The paper's server sends its own ones as a
 * language pack, which stays on the device.
 */
import { isEqual, once } from 'es-toolkit'
import { appPage } from '../host/launch/appPage'
import { AudioManager } from '../lib/audio/AudioManager'
import { getActivePSetup, getMainPSetup, type PSetup } from '../lib/config/loadedSetups'
import { API } from '../lib/core/API'
import { app } from '../lib/core/AppValues'
import { EventRegister } from '../lib/core/EventRegister'
import { DateUtils } from '../lib/utils/DateUtils'
import { NetworkUtils } from '../lib/utils/NetworkUtils'
import { PromiseTimeout } from '../lib/utils/PromiseTimeout'
import { LocaleHelper, parseTexts } from './LocaleHelper'
import { DEFAULT_LANGUAGE, supportedLanguages } from './languageFiles'
import { renewPack } from './languagePack'
import { loadLanguage, tables } from './languages'
import { paperTexts, strings } from './strings'
import { type Texts, translations } from './translations'

/** Milliseconds. */
const PATIENCE = 1000

export class LocaleConfig {
  /** The texts of the paper's language pack, over those of the app's main paper where it speaks the same language. */
  get locale(): Texts {
    return paperTexts.get().current
  }
  set locale(texts) {
    if (!isEqual(texts, this.locale)) paperTexts.set({ current: texts })
  }

  readonly audioMgr = new AudioManager()
  private language?: string
  private lastInit = Promise.resolve()

  constructor() {
    this.speak()
  }

  /** Overlapping calls run one after the other. */
  init(pSetupConfig: PSetup = getActivePSetup()): Promise<void> {
    const init = this.lastInit.then(() => this.open(pSetupConfig))
    this.lastInit = init.catch(() => {})
    return init
  }

  /** The main paper's texts also serve its other papers in the same language. */
  async getMainLanguagePack({ paper, language }: PSetup = getActivePSetup()): Promise<Texts> {
    const main = getMainPSetup()
    if (paper === main.paper || language !== main.language) return {}
    LocaleHelper.setStorageName(main.paper)
    return LocaleHelper.getLanguagePack()
  }

  strings = strings

  /** The paper's language, else the device's. */
  getCurrentLocale(): string {
    const chosen = supportedLanguages.find((_, index) => String(index) === this.language)
    return chosen ?? (app.locale || DEFAULT_LANGUAGE)
  }

  /** Until the texts are there, the app speaks as before. */
  async initLocale(): Promise<void> {
    await loadLanguage(this.getCurrentLocale())
    this.speak()
  }

  private speak(): void {
    translations.locale = this.getCurrentLocale()
    translations.tables = tables
    DateUtils.initMomentLocale(translations.locale)
    appPage.setLanguage(translations.locale)
  }

  private async open(pSetupConfig: PSetup): Promise<void> {
    this.language = pSetupConfig.language
    const spoken = this.initLocale().then(() => this.audioMgr.init(translations.locale))
    const packOfMain = this.getMainLanguagePack(pSetupConfig)
    LocaleHelper.setStorageName(pSetupConfig.paper)
    const { name } = LocaleHelper.SP
    const [mainPack] = await Promise.all([packOfMain, renewSoon(pSetupConfig, name), spoken])
    this.locale = { ...mainPack, ...(await LocaleHelper.getLanguagePack(name)) }
  }
}

export const getLocaleConfig = once(() => new LocaleConfig())
export const getAudio = () => getLocaleConfig().audioMgr

/** Nobody waits long for it: all texts change once it is there. */
async function renewSoon(setup: PSetup, name: string): Promise<void> {
  const renewed = renewPack(setup.customLanguagePackFileTime, name, () => fetchPack(setup))
  await PromiseTimeout(renewed, PATIENCE).catch(async () => {
    renewed.then(isNew => isNew && EventRegister.emit('PAPER_PART_HAS_COME', 'texts'))
  })
}

/** Nothing when the server gives no pack. An answer without a body is an empty one. */
async function fetchPack({ pSetup, machine }: PSetup): Promise<Texts | undefined> {
  if (!NetworkUtils.isOnline()) return undefined
  try {
    const { data } = await API.customLanguagePack({ pSetup, machine })
    return parseTexts(data || {})
  } catch {
    return undefined
  }
}
