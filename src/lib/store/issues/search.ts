/** The articles of an edition, and the search in them. */
import { StringUtils } from '../../utils/StringUtils'
import type { Edition } from '../model/Edition'
import type { EPaperArticle } from '../model/EPaperArticle'

export function getAllArticles(edition: Edition | undefined): EPaperArticle[] {
  return edition?.getPages().flatMap(page => page.getArticles()) ?? []
}

/** Readers have no key for the printed apostrophe. */
export function normalizeSearchText(text = ''): string {
  return text.trim().toLowerCase().replace(/ +/g, ' ').replace(/[‘’]/g, "'")
}

/** Looks in the headline and in the text, whose markup counts too. */
export function isSearchTermInArticle(
  article: EPaperArticle | undefined,
  searchText: string | undefined,
): boolean {
  if (!searchText || !article?.isText()) return false
  const term = normalizeSearchText(searchText)
  return [article.getHtml(), article.getTitle()].some(text =>
    normalizeSearchText(StringUtils.decodeHTML(text)).includes(term),
  )
}
