/** What the app asks the news' database. A question that fails has an empty answer. */
import { chunk, groupBy } from 'es-toolkit'
import type { SqlRow, SqlValue } from '../../../host/sqlite/Sqlite'
import { Database } from '../../store/Database'
import { normalizeSearchText } from '../../store/issues/search'
import type { Article } from './Article'
import { formatArticlesToDTO, formatResourcesToDTO } from './formatArticles'
import type { Resource } from './Resource'
import { places, RssContentManager } from './RssContentManager'
import { SPECIAL_CATEGORIES } from './specialCategories'

export type CategoryContent = { label: string; count: number; image: string | null }

const { advertisement, edition } = SPECIAL_CATEGORIES
const FIRST_SPECIAL = advertisement

/**
 * A list of a category with its items. Lists are short and items long: in this order, which a cross join keeps, only the
 * items of the wanted lists are read.
 */
const LISTED =
  'playlist CROSS JOIN category ON ca_id = pl_catListId CROSS JOIN article ON ar_feedId = pl_feedId'
/** The same with the items' own categories. */
const WITH_OWN_CATEGORY = 'playlist JOIN article ON ar_feedId = pl_feedId JOIN category ON ca_id = ar_catId'
const IS_SHOWN = `NOT (coalesce(pl_priority, '') LIKE '%"p"%' AND pl_priority NOT LIKE '%show%')`
const NOT_ADVERTISEMENT = `ar_catId IS NOT ${advertisement}`

export async function getCategoryIdFromName(name?: string): Promise<SqlValue[]> {
  if (!name) return []
  const rows = await ask('SELECT ca_id FROM category WHERE ca_label = ?', [name])
  return rows.map(({ ca_id = null }) => ca_id)
}

export async function getResources(articles: readonly Article[] = []): Promise<Resource[]> {
  const feedIds = chunk(
    articles.map(article => article.getFeedId()),
    Database.MAX_INSERT_PARAMS,
  )
  const rows = await Promise.all(
    feedIds.map(ids =>
      ask(
        `SELECT DISTINCT resource_rel.*, resource.*, resource_type.* FROM resource_rel
          JOIN resource ON re_id = rr_resourceId JOIN resource_type ON rt_id = re_typeId
          WHERE rr_feedId IN (${places(ids)}) ORDER BY re_typeId`,
        ids,
      ),
    ),
  )
  return formatResourcesToDTO(rows.flat())
}

const OF_CATEGORY = `FROM ${LISTED} WHERE ca_label IN (?, ?) AND ar_catId IS NOT ${edition} AND ${IS_SHOWN}`

/** The list of a category and of its hidden twin, without issues. */
export async function getArticlesByCategory(
  category?: string,
  removeAdvertisements = false,
): Promise<Article[]> {
  if (!category) return []
  return askArticles(
    `SELECT * ${OF_CATEGORY} ${removeAdvertisements ? `AND ${NOT_ADVERTISEMENT}` : ''} ORDER BY pl_id`,
    [category, `~${category}`],
  )
}

/** No advertisement. Only as much of the list is read as is needed. */
export async function getFirstArticleByCategory(
  category: string,
  withImage = false,
): Promise<Article | undefined> {
  const query = `SELECT * ${OF_CATEGORY} AND ${NOT_ADVERTISEMENT} ${withImage ? "AND ar_image <> ''" : ''}
    ORDER BY pl_id LIMIT 1 OFFSET ?`
  for (let place = 0; ; place++) {
    const rows = await ask(query, [category, `~${category}`, place])
    const [article] = await articlesOf(rows)
    // One that is meant for another system is no article here.
    if (article || rows.length === 0) return article
  }
}

export async function getArticleByFeedId(feedId?: string | number): Promise<Article[]> {
  return feedId ? askArticles('SELECT * FROM article WHERE ar_feedId LIKE ?', [feedId]) : []
}

/** By its address on the web. */
export async function getArticleBySource(source?: string): Promise<Article[]> {
  if (!source) return []
  const date = await latest('ar_articledate')
  return askArticles(`SELECT * FROM article WHERE ar_source LIKE ? ORDER BY ${date} DESC LIMIT 1`, [source])
}

export async function getCategoryFromFeedId(feedId?: string | number): Promise<string> {
  if (!feedId) return ''
  const [row] = await ask(
    'SELECT ca_label FROM article JOIN category ON ca_id = ar_catId WHERE ar_feedId = ?',
    [feedId],
  )
  return String(row?.ca_label ?? '')
}

/** With issues and what other lists hide. The items bear the names of their own categories. */
export async function getArticlesInHomeCategory(
  category?: string,
  removeAdvertisements = false,
): Promise<Article[]> {
  if (!category) return []
  return askArticles(
    `SELECT * FROM ${WITH_OWN_CATEGORY}
      WHERE pl_catListId IN (SELECT ca_id FROM category WHERE ca_label = ?)
      ${removeAdvertisements ? `AND ${NOT_ADVERTISEMENT}` : ''} ORDER BY pl_id`,
    [category],
  )
}

/** Of all the categories, the newest first. Of stories with the same title, as of one that stands in several, the newest comes. */
export async function getArticlesInMyHome(categories: readonly string[] = []): Promise<Article[]> {
  if (categories.length === 0) return []
  const date = await latest('ar_articledate')
  return askArticles(
    `SELECT * FROM (
        SELECT *, ${date} AS item_date,
          row_number() OVER (PARTITION BY ar_title ORDER BY ar_catId IS ${advertisement}, ${date} DESC, pl_id) AS place
        FROM ${LISTED} WHERE ca_label IN (${places(categories)}) AND ${IS_SHOWN})
      WHERE place = 1 OR ar_catId = ${advertisement} ORDER BY item_date DESC`,
    categories,
  )
}

/** What each category has to offer; the addresses of its pictures joined by "#". */
export async function getCategoryContent(): Promise<CategoryContent[]> {
  const rows = await ask(
    `SELECT ca_label AS label, count(*) AS count, group_concat(ar_image, '#') AS image FROM ${WITH_OWN_CATEGORY}
      WHERE ca_id < ${FIRST_SPECIAL} GROUP BY ca_id ORDER BY ca_id`,
  )
  return rows as CategoryContent[]
}

/** In the words of titles and texts, once for each list in which the item stands. */
export function searchArticles(text = ''): Promise<Article[]> {
  return askArticles(
    `SELECT * FROM ${LISTED} WHERE ar_feedId IN (SELECT ar_feedId FROM article
      WHERE instr(searchable(ar_title), ?1) OR instr(searchable(ar_htmlbody), ?1)) ORDER BY pl_id`,
    [normalizeSearchText(text)],
  )
}

/** When the server last changed something in the categories, or in any; -1 when there is nothing. */
export async function newestEntry(categoryIds: readonly SqlValue[] = []): Promise<number> {
  const time = await latest('ar_insertdate')
  const isListed = `AND ar_feedId IN (SELECT pl_feedId FROM playlist WHERE pl_catListId IN (${places(categoryIds)}))`
  const [row] = await ask(
    `SELECT max(${time}) AS newest FROM article WHERE ${NOT_ADVERTISEMENT} ${categoryIds.length > 0 ? isListed : ''}`,
    categoryIds,
  )
  return Number(row?.newest ?? -1)
}

/** Lists of categories that the database doesn't know. */
export async function listsWithoutCategory(ids: readonly SqlValue[]): Promise<SqlValue[]> {
  const rows = await ask('SELECT ca_id FROM category')
  const known = new Set(rows.map(({ ca_id }) => String(ca_id)))
  return [...new Set(ids)].filter(id => !known.has(String(id)))
}

export function getBylines(): Promise<SqlRow[]> {
  return ask(`SELECT DISTINCT ar_byline FROM article WHERE ar_catId < ${FIRST_SPECIAL}`)
}

export function getCategories(): Promise<SqlRow[]> {
  return ask(`SELECT DISTINCT ca_label, ca_id FROM category WHERE ca_id < ${FIRST_SPECIAL}`)
}

/** The oldest first. */
export async function getDates(): Promise<SqlRow[]> {
  const date = await latest('ar_articledate')
  return ask(`SELECT DISTINCT ${date} AS ar_articledate FROM article ORDER BY 1`)
}

/** The time of the last change, where there was one. Older servers send databases that know of none. */
async function latest(otherwise: string): Promise<string> {
  const hasChanges = await RssContentManager.checkIfColumnExists('article', 'ar_updatedate')
  return hasChanges ? `coalesce(nullif(ar_updatedate, ''), ${otherwise})` : otherwise
}

async function askArticles(query: string, params: readonly SqlValue[]): Promise<Article[]> {
  return articlesOf(await ask(query, params))
}

/** What an item is depends on all lists in which it stands, and on its own category. */
async function articlesOf(rows: readonly SqlRow[]): Promise<Article[]> {
  if (rows.length === 0) return []
  const listings = await ask(
    `WITH wanted AS (SELECT value AS id FROM json_each(?))
      SELECT pl_feedId AS id, ca_label, pl_priority, 0 AS isOwn FROM playlist JOIN category ON ca_id = pl_catListId
        WHERE pl_feedId IN (SELECT id FROM wanted)
      UNION ALL SELECT ar_feedId, ca_label, NULL, 1 FROM article JOIN category ON ca_id = ar_catId
        WHERE ar_feedId IN (SELECT id FROM wanted)`,
    [JSON.stringify(rows.map(({ ar_feedId }) => ar_feedId))],
  )
  return formatArticlesToDTO(
    rows,
    groupBy(listings, ({ id }) => String(id)),
  )
}

function ask(query: string, params?: readonly SqlValue[]): Promise<SqlRow[]> {
  return RssContentManager.openTransaction(query, params)
}
