/** The newsstand's texts, in the language that the paper's setup names: the paper's own ones before the built-in ones. */

import { DateUtils } from '../../lib/utils/DateUtils'
import type { TextName } from '../../locale/english'
import { LocaleHelper, parseTexts } from '../../locale/LocaleHelper'
import { DEFAULT_LANGUAGE, supportedLanguages } from '../../locale/languageFiles'
import { renewPack } from '../../locale/languagePack'
import { fillOnce, type TextParams, type Texts, translations } from '../../locale/translations'
import { getLanguagePack } from '../api/API'
import type { PaperSetupConfig } from '../settings/PaperSetupConfig'
import { log } from '../utils/log'
import { Network } from '../utils/Network'
import { builtInTexts, type NewsstandText } from './builtInTexts'

type Setup = Pick<PaperSetupConfig, 'language' | 'paper' | 'customLanguagePackFileTime'>

export class LocaleConfig {
  private language?: string
  private localePack: Texts = {}

  async init(pSetup: Setup, languagePackOverride: Texts = {}): Promise<void> {
    const { language, paper, customLanguagePackFileTime } = pSetup
    log.log(`Initializing locale: ${language}, fileTime: ${customLanguagePackFileTime}`)
    this.initI18n(pSetup)
    LocaleHelper.setStorageName(paper)
    const { name } = LocaleHelper.SP
    await renewPack(customLanguagePackFileTime, name, fetchPack)
    this.localePack = { ...(await LocaleHelper.getLanguagePack(name)), ...languagePackOverride }
  }

  /** The whole app speaks this language until its own texts are set up again. */
  initI18n({ language }: Pick<Setup, 'language'>): void {
    this.language = language
    this.speak()
  }

  private speak(): void {
    const locale = this.getCurrentLocale()
    if (translations.tables === tablesInForce && translations.locale === locale) return
    tablesInForce = withBuiltInTexts(translations.tables)
    translations.tables = tablesInForce
    translations.locale = locale
    DateUtils.initMomentLocale(locale)
  }

  strings(name: TextName | NewsstandText, params: TextParams = {}): string {
    // New texts of the paper take the place of these at any time.
    if (this.language !== undefined) this.speak()
    return fillOnce(this.localePack[name] ?? '', params) || translations.translate(name, params)
  }

  /** The device's language plays no part. */
  private getCurrentLocale(): string {
    const chosen = supportedLanguages.find((_, index) => String(index) === this.language)
    return chosen ?? DEFAULT_LANGUAGE
  }
}

async function fetchPack(): Promise<Texts | undefined> {
  if (!Network.isOnline()) return undefined
  log.log('Downloading new language pack')
  return parseTexts(await getLanguagePack())
}

/** Until the app sets up its own language again. */
let tablesInForce: typeof translations.tables | undefined

/** The app's own texts stay beneath them. */
function withBuiltInTexts(tables: typeof translations.tables): typeof translations.tables {
  const merged = supportedLanguages.map(tag => [tag, { ...tables[tag], ...builtInTexts[tag] }])
  return { ...tables, ...Object.fromEntries(merged) }
}
