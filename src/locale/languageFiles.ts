/**
 * All languages of the app, each with a file that a start loads only when it is spoken. A paper setup names its language by its
 * place in this list: new ones go to the end.
 */
import en from 'dayjs/locale/en'
import { english, type Translation } from './english'

type LanguageFile = {
  texts: Translation
  /** The names of days and months, how dates are written, and how long ago something was. */
  dates: ILocale
}

export const languageFiles = {
  en: async () => ({ texts: english, dates: en }),
  it: () => import('./languages/it'),
  de: () => import('./languages/de'),
  'fr-FR': () => import('./languages/fr-FR'),
  'nl-NL': () => import('./languages/nl-NL'),
  'es-ES': () => import('./languages/es-ES'),
  'ro-RO': () => import('./languages/ro-RO'),
  sv: () => import('./languages/sv'),
  da: () => import('./languages/da'),
  'pt-PT': () => import('./languages/pt-PT'),
  'pt-BR': () => import('./languages/pt-BR'),
  'nl-BE': () => import('./languages/nl-BE'),
  'nn-NO': () => import('./languages/nn-NO'),
  'nb-NO': () => import('./languages/nb-NO'),
  ar: () => import('./languages/ar'),
  sl: () => import('./languages/sl'),
} satisfies Record<string, () => Promise<LanguageFile>>

export type Language = keyof typeof languageFiles

export const supportedLanguages = Object.keys(languageFiles) as Language[]

export const DEFAULT_LANGUAGE = 'en' satisfies Language
