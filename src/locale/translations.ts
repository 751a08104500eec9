/** The built-in texts in all languages, and the language in use: one set for the whole app. */
import { english } from './english'

/** By text name. A text may hold parameters, and words that depend on them: "{{count}} {{count:article|articles}}". */
export type Texts = Readonly<Record<string, string>>
export type TextParams = Readonly<Record<string, string | number>>

const FALLBACK = 'en'

export const translations = {
  /** A language tag such as "pt-BR". */
  locale: FALLBACK,
  /** By language tag. */
  tables: { [FALLBACK]: english } as Readonly<Record<string, Texts>>,

  /** A name or a parameter that is missing shows up in brackets. */
  translate(name: string, params: TextParams = {}): string {
    return lookUp(name)
      .replace(/{{(\w+):(.*?)\|(.*?)}}/g, (_, param, one, more) => (Number(params[param]) === 1 ? one : more))
      .replace(/{{(\w+)}}/g, (_, param) => String(params[param] ?? `[${param}]`))
  },
}

/** Of a parameter that a paper's own text repeats, only the first occurrence is filled. */
export function fillOnce(text: string, params: TextParams): string {
  return Object.entries(params).reduce(
    (filled, [name, value]) => filled.replace(`{{${name}}}`, () => String(value)),
    text,
  )
}

/** In the language itself, else as it is spoken elsewhere, else in English. */
function lookUp(name: string): string {
  const { locale, tables } = translations
  const own = tables[closest(locale, Object.keys(tables)) ?? FALLBACK]
  return own?.[name] ?? tables[languageOf(locale)]?.[name] ?? tables[FALLBACK]?.[name] ?? `[${name}]`
}

/** The tag among those given that speaks a language best: "de-AT" is German, and "fr" that of France. */
export function closest<Tag extends string>(locale: string, tags: readonly Tag[]): Tag | undefined {
  const language = languageOf(locale)
  const known = (wanted: string) => tags.find(tag => tag === wanted)
  return known(locale) ?? known(language) ?? tags.find(tag => tag.startsWith(`${language}-`))
}

const languageOf = (tag: string) => tag.split('-')[0] ?? ''
