/**
 * What an edition's index lists: its sections, and the pages and articles of each. A section is a text that pages have in
 * common, wherever in the edition they lie. The tail of a story that began on another page is listed nowhere.
 */
import type { Edition } from '../../../lib/store/model/Edition'
import { type EPaperArticle, EPaperArticleType } from '../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../lib/store/model/Page'

type ArticleType = (typeof EPaperArticleType)[keyof typeof EPaperArticleType]

const { EDITORIAL } = EPaperArticleType

/** The first page of each section. With a type, only pages count that have such an article. */
export function getFirstLevel(edition?: Edition, type?: ArticleType): Page[] {
  const sections = new Map<string, Page>()
  for (const page of getPages(edition, type)) {
    if (!sections.has(page.getSection())) sections.set(page.getSection(), page)
  }
  return [...sections.values()]
}

/** For each section its pages, and after each page its texts. */
export function getSecondLevel(firstLevel: readonly Page[], edition?: Edition, type?: ArticleType) {
  const pages = getPages(edition, type)
  return firstLevel.map(first =>
    pages
      .filter(page => page.getSection() === first.getSection())
      .flatMap((page): (Page | EPaperArticle)[] => [page, ...getTexts(page)]),
  )
}

/** All texts of the edition. */
export function getAllTexts(edition?: Edition): EPaperArticle[] {
  return (edition?.getPages() ?? []).flatMap(getTexts)
}

/** -1 when the index doesn't list the page's section. */
export function findSection(firstLevel: readonly Page[], page?: Page): number {
  return page ? firstLevel.findIndex(first => first.getSection() === page.getSection()) : -1
}

function getPages(edition?: Edition, type?: ArticleType): Page[] {
  return (edition?.getPages() ?? []).filter(page => listed(page, type).length > 0)
}

export const getTexts = (page: Page): EPaperArticle[] => listed(page, EDITORIAL)

function listed(page: Page, type?: ArticleType): EPaperArticle[] {
  const isTail = (article: EPaperArticle) => article.isSlug() && article.hasFrom()
  return page.getArticles().filter(article => (!type || article.getType() === type) && !isTail(article))
}
