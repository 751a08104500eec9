/**
 * The words that readers see in markup, which a search goes through. In the databases the SQLite engine looks for them by
 * itself: thousands of texts would take long to arrive.
 */
import { decodeHTML } from 'entities'

/** Elements that part words, though no space does. */
const BLOCKS = new Set(
  `address article aside blockquote br caption dd details div dl dt fieldset figcaption figure footer form h1 h2 h3 h4
  h5 h6 header hr li main nav ol option p pre section summary table tbody td tfoot th thead tr ul`.split(
    /\s+/,
  ),
)

/** Elements whose text nobody sees. */
const RAW = new Set(['script', 'style'])

/** Where a word may break. */
const SOFT_HYPHENS = /[\u00ad\u200b]/g

export const isBlockName = (name: string): boolean => BLOCKS.has(name)
export const isRawName = (name: string): boolean => RAW.has(name)

/** In one line, and whole where they may break. */
export const inOneLine = (text: string): string => text.replace(SOFT_HYPHENS, '').replace(/\s+/g, ' ').trim()

/** Thousands of texts are searched at once: a parser would take three times as long. */
const MARKUP =
  /<(script|style)\b[\s\S]*?<\/\1\s*>|<!--[\s\S]*?-->|<[/!?]?([a-z][^\s/>]*)(?:=\s*(?:"[^"]*"|'[^']*')|[^>=]|=(?!\s*["']))*>/gi

export function stripHTMLTags(markup = ''): string {
  const words = markup.replace(MARKUP, (_, __, name = '') => (BLOCKS.has(name.toLowerCase()) ? ' ' : ''))
  return inOneLine(decodeHTML(words))
}

/** Accents, and the vowel signs of Hebrew and Arabic. (`\p{M}` takes four times as long, and has those that others write.) */
const MARKS =
  /[\u0300-\u036f\u0591-\u05bd\u05bf\u05c1\u05c2\u05c4\u05c5\u05c7\u0610-\u061a\u064b-\u065f\u0670]/g

/** As readers type: small letters without marks, and the quotes and dashes for which there are keys. */
export const asTyped = (text: string): string =>
  text
    .toLowerCase()
    .normalize('NFKD')
    .replace(MARKS, '')
    .replace(/[‘’]/g, "'")
    .replace(/[“”„«»]/g, '"')
    .replace(/[‐-―]/g, '-')

export const searchable = (markup: string): string => asTyped(stripHTMLTags(markup))
