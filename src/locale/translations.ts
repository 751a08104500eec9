/** The built-in texts in all languages, and the language in use: one set for the whole app. */

/** By text name. A text may hold parameters, as in "{{count}} articles". */
export type Texts = Readonly<Record<string, string>>
export type TextParams = Readonly<Record<string, string | number>>

const FALLBACK = 'en'

export const translations = {
  /** A language tag such as "pt-BR". */
  locale: FALLBACK,
  /** By language tag. */
  tables: {} as Readonly<Record<string, Texts>>,

  /** A name or a parameter that is missing shows up in brackets. */
  translate(name: string, params: TextParams = {}): string {
    return lookUp(name).replace(/{{(\w+)}}/g, (_, param) => String(params[param] ?? `[${param}]`))
  },
}

/** In the language itself, else without its region, else in English. */
function lookUp(name: string): string {
  const { locale, tables } = translations
  const [language = ''] = locale.split('-')
  return tables[locale]?.[name] ?? tables[language]?.[name] ?? tables[FALLBACK]?.[name] ?? `[${name}]`
}
