/** Marks what the reader has searched for in an article's markup. */
import { escapeText } from 'entities'

/** In all its forms: readers have no key for the printed one. */
const APOSTROPHE = "(?:['‘’]|&(?:apos|[lr]squo|#39|#821[67]);)"
const TAG_OR_REFERENCE = '<[^>]*>|&#?\\w+;'

export function markHits(html: string, searchText = ''): string {
  if (searchText.trim() === '') return html
  const pattern = escapeText(searchText)
    .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    .replace(/\s+/g, '\\s+')
    .replace(/['‘’]/g, APOSTROPHE)
  return html.replace(new RegExp(`(${pattern})|${TAG_OR_REFERENCE}`, 'gi'), (match, hit?: string) =>
    hit ? `<a class="searchTerm">${hit}</a>` : match,
  )
}
