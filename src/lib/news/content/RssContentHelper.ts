/** The way of all screens to the news that are kept on the device. No operation fails. */
import { groupBy } from 'es-toolkit'
import type { SqlValue } from '../../../host/sqlite/Sqlite'
import { StringUtils } from '../../utils/StringUtils'
import type { Article } from './Article'
import { download, replaceDatabase } from './contentDownload'
import * as queries from './contentQueries'
import {
  comparison,
  filterArticleByCriteria,
  getOrderValues,
  getSortByValues,
  type PickerEntry,
  type SearchData,
  sortArticlesByCriteria,
} from './contentSearch'
import { DOWNLOAD_CODES } from './downloadResults'
import { decodeField } from './formatArticles'
import type { Resource } from './Resource'
import { RssContentManager } from './RssContentManager'

export type MyHomeCategory = { name: string; count: number; image?: string }

export const RssContentHelper = {
  ...DOWNLOAD_CODES,

  databaseExists: (): Promise<boolean> => RssContentManager.databaseExists(),
  replaceDatabase,
  download,
  /** False when the file is still there. */
  deleteDatabase: (): Promise<boolean> => RssContentManager.deleteDatabase(),
  initDatabase: (): Promise<void> => RssContentManager.initDatabase(),

  /** The list of a category and of its hidden twin, without issues. */
  getArticlesByCategory: (category?: string, removeAdvertisements?: boolean): Promise<Article[]> =>
    withResources(queries.getArticlesByCategory(category, removeAdvertisements)),
  getArticleByFeedId: (feedId?: string | number): Promise<Article[]> =>
    withResources(queries.getArticleByFeedId(feedId)),
  /** By its address on the web. */
  getArticleBySource: (source?: string): Promise<Article[]> =>
    withResources(queries.getArticleBySource(source)),
  /** With issues and what other lists hide. */
  getArticlesInHomeCategory: (category?: string, removeAdvertisements?: boolean): Promise<Article[]> =>
    withResources(queries.getArticlesInHomeCategory(category, removeAdvertisements)),
  /** Of all the categories, the newest first. */
  getArticlesInMyHome: (categories?: readonly string[]): Promise<Article[]> =>
    withResources(queries.getArticlesInMyHome(categories)),
  mergeArticlesAndResources,

  getFirstArticleByCategory: (category: string, withImage?: boolean): Promise<Article | undefined> =>
    queries.getFirstArticleByCategory(category, withImage),

  /** The item's own category. */
  getCategoryByArticleFeed: (feedId?: string | number): Promise<string> =>
    queries.getCategoryFromFeedId(feedId),

  /** What readers can put on their own page. */
  async getMyHomeCategoryContent(): Promise<MyHomeCategory[]> {
    const categories = await queries.getCategoryContent()
    return categories.map(({ label, count, image }) => ({
      name: label,
      count,
      image: image?.split('#').find(Boolean),
    }))
  },

  // The search

  getSortByValues,
  getOrderValues,
  filterArticleByCriteria,
  sortArticlesByCriteria,

  /** An item that stands in several lists comes once, as it is in the last of them. */
  async getArticlesBySearch(text: string, searchData: SearchData = {}): Promise<Article[]> {
    const found = (await queries.searchArticles(text)).filter(article =>
      filterArticleByCriteria(article, searchData),
    )
    const last = new Map(found.map(article => [article.feedId, article]))
    const articles = found
      .filter(article => last.get(article.feedId) === article && !article.isLiveStream())
      .sort(comparison({ ...searchData, text }))
    return withResources(Promise.resolve(articles))
  },

  async getCategories(): Promise<PickerEntry<SqlValue | undefined>[]> {
    const rows = await queries.getCategories()
    return rows
      .map(({ ca_label, ca_id }) => ({ label: String(ca_label), value: ca_id }))
      .filter(({ label }) => !label.startsWith(StringUtils.TILDE))
  },

  async getCategoriesForSearch(categoriesNotSearchable: readonly string[] = []) {
    const categories = await RssContentHelper.getCategories()
    return categories.filter(({ label }) => !categoriesNotSearchable.includes(label))
  },

  /** Each name once, as readers see it. */
  async getBylines(): Promise<PickerEntry[]> {
    const rows = await queries.getBylines()
    const names = new Set(rows.map(({ ar_byline }) => decodeField(ar_byline).trim()).filter(Boolean))
    return [...names].map(name => ({ label: name, value: name }))
  },

  /** The oldest and the newest date, in milliseconds. */
  async getRangeDates(): Promise<number[]> {
    const dates = (await queries.getDates()).map(row => Number(row.ar_articledate) * 1000)
    return dates.length > 0 ? [dates[0] as number, dates.at(-1) as number] : []
  },
}

async function withResources(question: Promise<Article[]>): Promise<Article[]> {
  const articles = await question
  return mergeArticlesAndResources(articles, await queries.getResources(articles))
}

function mergeArticlesAndResources(articles: Article[], resources: readonly Resource[]): Article[] {
  const byItem = groupBy(resources, resource => resource.getFeedId() ?? 0)
  for (const article of articles) article.setResources(byItem[article.getFeedId()] ?? [])
  return articles
}
