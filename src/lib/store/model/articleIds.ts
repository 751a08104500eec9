/** One number for each article of an issue: that of its page, and its own on the page. */
import type { EPaperArticle } from './EPaperArticle'

const ARTICLES_OF_A_PAGE = 1000

export function getArticleId(article: EPaperArticle): number {
  return article.getPageId() * ARTICLES_OF_A_PAGE + article.getXmlId()
}

export function decodeArticleId(id: string | number): { pageId: number; xmlId: number } {
  const number = Number.parseInt(String(id), 10)
  return { pageId: Math.floor(number / ARTICLES_OF_A_PAGE), xmlId: number % ARTICLES_OF_A_PAGE }
}
