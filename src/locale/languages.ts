/** The languages in use: their built-in texts, and how they write dates. What a language lacks is in English. */
import dayjs from 'dayjs'
import { Logger } from '../lib/utils/Logger'
import { english } from './english'
import { type Language, languageFiles, supportedLanguages } from './languageFiles'
import { closest, type Texts } from './translations'

export const tables: Partial<Record<Language, Texts>> = { en: english }

/** The one for a tag such as "de-AT". What can't be had is in English until it is asked for again. */
export async function loadLanguage(tag: string): Promise<void> {
  const language = closest(tag, supportedLanguages)
  if (!language || tables[language]) return
  try {
    const { texts, dates } = await languageFiles[language]()
    dayjs.locale(dates, undefined, true)
    tables[language] = texts
  } catch (error) {
    Logger.warn(`The texts in ${language} can’t be loaded:`, error)
  }
}
