/** Compares the pages of an issue on the device with those that the paper's server lists now. */
import { maxBy } from 'es-toolkit'
import type { Edition } from '../../store/model/Edition'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'

export type PageChange = { oldPage: Page; newPage: Page }

export type IndexChanges = {
  /** Another label, section or the like: the page's files and articles are the same. */
  metadataChanged: PageChange[]
  pagesChanged: PageChange[]
  pagesAdded: Page[]
  pagesDeleted: Page[]
}

/** A page keeps its file name in all its versions. */
export function getCurrentVersionOfPage(edition: Edition | undefined, page?: Page): Page | undefined {
  return page && edition?.getPages().find(other => other.getFilename() === page.getFilename())
}

export function analyzePagesToUpdate(edition: Edition | undefined, updatedPages: Page[]): IndexChanges {
  const changes: IndexChanges = { metadataChanged: [], pagesChanged: [], pagesAdded: [], pagesDeleted: [] }
  for (const newPage of updatedPages) {
    const oldPage = getCurrentVersionOfPage(edition, newPage)
    if (!oldPage) changes.pagesAdded.push(newPage)
    else if (oldPage.getModifyTime() !== newPage.getModifyTime())
      changes.pagesChanged.push({ oldPage, newPage })
    else if (!PageUtils.comparePages(oldPage, newPage)) changes.metadataChanged.push({ oldPage, newPage })
  }
  const filenames = new Set(updatedPages.map(page => page.getFilename()))
  changes.pagesDeleted = edition?.getPages().filter(page => !filenames.has(page.getFilename())) ?? []
  return changes
}

/**
 * Articles are numbered by their order on the page, so one that comes in moves the numbers of all behind it. Their words tell
 * which is which, though some have changed, and the title where a few lines have become a long story. undefined when the paper has
 * dropped it.
 */
export function getCurrentVersionOfArticle(
  page: Page | undefined,
  article: EPaperArticle,
): EPaperArticle | undefined {
  const articles = page?.getAllArticles() ?? []
  const sameNumber = articles.find(other => other.getXmlId() === article.getXmlId())
  const words = wordsOf(article)
  if (words.size === 0) return sameNumber
  const likenessTo = (other: EPaperArticle) => {
    const others = wordsOf(other)
    const share = [...words].filter(word => others.has(word)).length / Math.max(words.size, others.size)
    const hasSameTitle = article.getTitle() !== '' && other.getTitle() === article.getTitle()
    return hasSameTitle ? share + SAME_STORY : share
  }
  const closest = maxBy(sameNumber ? [sameNumber, ...articles] : articles, likenessTo)
  return closest && likenessTo(closest) > SAME_STORY ? closest : undefined
}

/** The least share of words that two versions of a story have in common; two stories of one page share fewer. */
const SAME_STORY = 0.5

const wordsOf = (article: EPaperArticle) =>
  new Set(
    `${article.getTitle()} ${article.getHtml().replace(/<[^>]*>/g, ' ')}`.match(/[\p{L}\p{N}]+/gu) ?? [],
  )
