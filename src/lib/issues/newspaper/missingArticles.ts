/** Pages can come without their articles. These are fetched while the reader already sees the issue, and filled in. */
import { limitAsync } from 'es-toolkit'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { Logger } from '../../utils/Logger'
import { NetworkUtils } from '../../utils/NetworkUtils'
import type { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import { DownloadManager } from '../queues/DownloadManager'

/** Requests under way at the same time. */
const CONCURRENCY = 4

/**
 * Those that the server has not yet are asked for again at the next opening. False when it has not answered for all pages.
 * Never fails.
 */
export async function fetchMissingArticles(
  newspaper: NewspaperIssue,
  database: FolivoxEditionsManager,
): Promise<boolean> {
  const pages = newspaper.getPages().filter(page => page.getAllArticles().length === 0)
  if (pages.length === 0) return true
  if (!NetworkUtils.isOnline()) return false
  const complete = limitAsync(async (page: Page) => {
    const articles = await DownloadManager.downloadArticles(newspaper, page.getFilename())
    // A new version of the page may have come with its own.
    if (!articles?.length || !newspaper.getPages().includes(page)) return articles !== undefined
    for (const article of articles) article.setPageId(page.getPageId())
    page.setArticles(articles)
    await database.saveArticles(articles).catch(Logger.warn)
    return true
  }, CONCURRENCY)
  return (await Promise.all(pages.map(complete))).every(hasAnswer => hasAnswer)
}
