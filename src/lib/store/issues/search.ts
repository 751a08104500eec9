/** The articles of an edition, and the search in them. */
import { asTyped, searchable } from '../../../host/markup/words'
import type { Edition } from '../model/Edition'
import type { EPaperArticle } from '../model/EPaperArticle'

export function getAllArticles(edition: Edition | undefined): EPaperArticle[] {
  return edition?.getPages().flatMap(page => page.getArticles()) ?? []
}

export function normalizeSearchText(text = ''): string {
  return asTyped(text.trim().replace(/ +/g, ' '))
}

/** Looks in the words of the headline and of the text. */
export function isSearchTermInArticle(
  article: EPaperArticle | undefined,
  searchText: string | undefined,
): boolean {
  if (!searchText || !article?.isText()) return false
  const term = normalizeSearchText(searchText)
  return [article.getTitle(), article.getHtml()].some(text => searchable(text).includes(term))
}
