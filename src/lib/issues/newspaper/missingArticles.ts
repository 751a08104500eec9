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

/** Those that the server has not yet are asked for again at the next opening. Never fails. */
export async function fetchMissingArticles(
  newspaper: NewspaperIssue,
  database: FolivoxEditionsManager,
): Promise<void> {
  const pages = newspaper.getPages().filter(page => page.getAllArticles().length === 0)
  if (pages.length === 0 || !NetworkUtils.isOnline()) return
  const complete = limitAsync(async (page: Page) => {
    const articles = await DownloadManager.downloadArticles(newspaper, page.getFilename())
    // A new version of the page may have come with its own.
    if (articles.length === 0 || !newspaper.getPages().includes(page)) return
    for (const article of articles) article.setPageId(page.getPageId())
    page.setArticles(articles)
    await database.saveArticles(articles).catch(Logger.warn)
  }, CONCURRENCY)
  await Promise.all(pages.map(complete))
}
