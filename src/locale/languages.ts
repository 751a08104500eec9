import { english } from './english'
import type { Texts } from './translations'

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

/** The built-in texts. What a language lacks is shown in English. */
export const tables: Partial<Record<Language, Texts>> = { en: english }
