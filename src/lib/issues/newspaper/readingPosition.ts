/** Leads the reader back to the page and the article that were open last. */
import { decodeArticleId, getArticleId } from '../../store/model/articleIds'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import type { NewspaperStatus } from '../purge/NewspaperStatus'
import { getCurrentVersionOfArticle, getCurrentVersionOfPage } from './indexChanges'
import type { LoadedIssues } from './LoadedIssues'

export function restorePosition(manager: LoadedIssues, newspaper: NewspaperIssue | undefined): void {
  const { status } = manager
  const { lastPageNumber } = status ?? {}
  const page =
    newspaper && lastPageNumber
      ? PageUtils.getPageByPageNumber(newspaper.getPages(), lastPageNumber)
      : undefined
  manager.setCurrentPage(page?.getPageId())
  if (page && status) completeArticleId(status, page)
}

/** A correction can give the reader's page another label. To be called before it, and what it gives afterwards. */
export function keepPage(
  status: NewspaperStatus | undefined,
  older: NewspaperIssue,
): (newer: NewspaperIssue) => void {
  const { lastPageNumber } = status ?? {}
  const left = lastPageNumber && PageUtils.getPageByPageNumber(older.getPages(), lastPageNumber)
  return newer => {
    const page = left && getCurrentVersionOfPage(newer.getEditionModel(), left)
    // He may have turned the page meanwhile.
    if (page && status?.lastPageNumber === lastPageNumber) status.setLastPageNumber(page.getPage())
  }
}

/** Another version of the issue can have numbered its pages and articles anew. */
export function keepArticle(
  status: NewspaperStatus | undefined,
  older: NewspaperIssue,
  newer: NewspaperIssue,
): void {
  follow(status, pageId => {
    const left = older.getEditionModel()?.getPageById(pageId)
    const page =
      getCurrentVersionOfPage(newer.getEditionModel(), left) ??
      newer.getPages().find(other => other.getPage() === left?.getPage())
    return [left, page]
  })
}

/** The new version of a page has taken the number of the older one. */
export function keepArticleOfPage(status: NewspaperStatus | undefined, older: Page, newer: Page): void {
  follow(status, pageId => (pageId === older.getPageId() ? [older, newer] : undefined))
}

/** Of the article that is open, and of the one that is read aloud. Pages without versions have stayed as they were. */
function follow(
  status: NewspaperStatus | undefined,
  versionsOf: (pageId: number) => [older?: Page, newer?: Page] | undefined,
): void {
  const idNow = (id: string | number) => {
    const { pageId, xmlId } = decodeArticleId(id)
    const versions = versionsOf(pageId)
    if (!versions) return Number(id)
    const [older, newer] = versions
    const article = older?.getAllArticles().find(article => article.getXmlId() === xmlId)
    const now = article && getCurrentVersionOfArticle(newer, article)
    return now && getArticleId(now)
  }
  if (status?.lastArticleId) status.updateValue('lastArticleId', idNow(status.lastArticleId)?.toString())
  const read = status?.getLastTTSIndex() ?? -1
  if (read >= 0) status?.setLastTTSIndex(idNow(read) ?? -1)
}

/** Links name an article by its number on the page. */
function completeArticleId(status: NewspaperStatus, page: Page): void {
  if (!status.lastArticleId) return
  const { pageId, xmlId } = decodeArticleId(status.lastArticleId)
  const articles = page.getArticles()
  if (pageId !== 0 || articles.length === 0) return
  const article = articles.find(article => article.getXmlId() === xmlId)
  if (article) status.setLastArticleId(getArticleId(article))
  else status.resetLastArticleId()
}
