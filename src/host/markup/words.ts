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

/** Readers write small letters, and have no key for the printed apostrophe. */
export const searchable = (markup: string): string =>
  stripHTMLTags(markup).toLowerCase().replace(/[‘’]/g, "'")
