/** Brings the stored markup of an article in order, and reduces it to its text. */
import { REGEX_TAGS } from './patterns'

/** Closes paragraphs that the text leaves open. */
export function fixHtml(html = ''): string {
  return closeParagraphs(html).replace(REGEX_TAGS.PAGEJUMP_SELF_CLOSE, '<pagejump$1></pagejump>')
}

function closeParagraphs(html: string): string {
  const chunks = Array.from(html.matchAll(REGEX_TAGS.P))
  const [first, last] = [chunks[0], chunks.at(-1)]
  if (!first || !last) return html
  const tail = html.slice(last.index + last[0].length).replace(REGEX_TAGS.P_CLOSE, '')
  return [html.slice(0, first.index), ...chunks.map(([chunk]) => chunk), tail].map(closed).join('')
}

function closed(piece: string): string {
  const line = piece.replace(REGEX_TAGS.NEW_LINE, '')
  return line.trim() === '' || REGEX_TAGS.P_NOT_CLOSED.test(line) ? line : `${line}</p>`
}

export function stripHTMLTags(html = ''): string {
  return html.replace(REGEX_TAGS.GENERIC_TAG, '')
}

/** In one line. */
export function getBaseText(html = ''): string {
  return html.replace(REGEX_TAGS.ONLY_TEXT, '')
}

/** Where something begins that no caption reaches across: another article, another picture, a block of its own; else -1. */
export function getInBetweenIndex(text: string): number {
  const { HR, IMAGE_CONTAINER, CHILD_ART } = REGEX_TAGS
  const places = [HR, IMAGE_CONTAINER, CHILD_ART].map(pattern => text.search(pattern))
  const found = places.filter(place => place >= 0)
  return found.length > 0 ? Math.min(...found) : -1
}

/** An empty text where there is no match. */
export const firstMatch = (text: string, pattern: RegExp): string => text.match(pattern)?.[0] ?? ''

export const allMatches = (text: string, pattern: RegExp): string[] => text.match(pattern) ?? []
