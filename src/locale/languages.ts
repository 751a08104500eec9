import { Logger } from '../lib/utils/Logger'
import { english } from './english'
import { closest, type Texts } from './translations'

/** A paper setup names its language by its place in this list. */
export const supportedLanguages = [
  'en',
  'it',
  'de',
  'fr-FR',
  'nl-NL',
  'es-ES',
  'ro-RO',
  'sv',
  'da',
  'pt-PT',
  'pt-BR',
  'nl-BE',
  'nn-NO',
  'nb-NO',
  'ar',
  'sl',
] as const

export type Language = (typeof supportedLanguages)[number]

export const DEFAULT_LANGUAGE = 'en' satisfies Language

/** The built-in texts of the languages in use. What a language lacks is shown in English. */
export const tables: Partial<Record<Language, Texts>> = { en: english }

/** A file for each language, which a start loads only when it is spoken. */
const files = import.meta.glob<Texts>('./languages/*.ts', { import: 'texts' })

/** The texts for a tag such as "de-AT". Those that can't be had are in English until they are asked for again. */
export async function loadTexts(tag: string): Promise<void> {
  const language = closest(tag, supportedLanguages)
  const load = language && !tables[language] && files[`./languages/${language}.ts`]
  if (!load) return
  try {
    tables[language] = await load()
  } catch (error) {
    Logger.warn(`The texts in ${language} can’t be loaded:`, error)
  }
}
