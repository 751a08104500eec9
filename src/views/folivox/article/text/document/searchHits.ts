/** Marks what the reader has searched for in an article's markup. */
import { escapeText } from 'entities'

const TAG_OR_REFERENCE = '<[^>]*>|&#?\\w+;'

export function markHits(html: string, searchText = ''): string {
  if (searchText.trim() === '') return html
  const pattern = escapeText(searchText)
    .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    .replace(/\s+/g, '\\s+')
  return html.replace(new RegExp(`(${pattern})|${TAG_OR_REFERENCE}`, 'gi'), (match, hit?: string) =>
    hit ? `<a class="searchTerm">${hit}</a>` : match,
  )
}
