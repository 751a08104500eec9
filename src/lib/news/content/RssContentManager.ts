/** The database with the news' items: the paper's server makes it, the app adds what is newer and asks it. */
import type { SqlRow, SqlValue } from '../../../host/sqlite/Sqlite'
import { Database, type Migration, replaceStatements } from '../../store/Database'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { Logger } from '../../utils/Logger'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { StorageUtils } from '../../utils/StorageUtils'
import * as queries from './contentQueries'
import type { ContentRow } from './formatArticles'

export const RSS_DB_NAME = 'rss.db'

/** What the server sends of an update. The lists of the named categories come whole. */
export type ContentUpdate = {
  articles?: readonly ContentRow[]
  playlists?: readonly ContentRow[]
  resources?: readonly ContentRow[]
  resourceRels?: readonly ContentRow[]
  resourceTypes?: readonly ContentRow[]
}

/** Older servers don't send these tables. */
const MIGRATIONS: readonly Migration[] = [
  {
    version: 29400,
    queries: [
      `CREATE TABLE IF NOT EXISTS resource (re_id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT,
        re_typeId INTEGER NOT NULL, re_value TEXT NOT NULL);`,
      `CREATE TABLE IF NOT EXISTS resource_rel (rr_id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT,
        rr_feedId INTEGER NOT NULL, rr_resourceId INTEGER NOT NULL);`,
      `CREATE TABLE IF NOT EXISTS resource_type (rt_id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT,
        rt_name VARCHAR(255));`,
    ],
  },
]

let database: Database | undefined

export const RssContentManager = {
  ...queries,
  MIGRATIONS,

  /** Whoever asks before has it made. */
  get database(): Database {
    database ??= new Database(RssContentManager.getDatabaseFilePath(), MIGRATIONS)
    return database
  },

  async initDatabase(): Promise<void> {
    database = undefined
    if (await RssContentManager.databaseExists()) await RssContentManager.migrateDB().catch(Logger.warn)
  },

  getDatabaseFilePath: (): string => RssContentManager.getDatabaseFolder() + RSS_DB_NAME,
  getDatabaseFolder: (): string =>
    PlatformUtils.isIOS()
      ? `${VelmoraFileUtils.libraryDirectory}/LocalDatabase/`
      : `${VelmoraFileUtils.documentDirectory}/`,

  /** A question that comes before the first download leaves an empty file. */
  async databaseExists(): Promise<boolean> {
    return (await RssContentManager.database.exists()) && RssContentManager.database.tableExists('article')
  },

  /** False when the file is still there. */
  deleteDatabase: (): Promise<boolean> => RssContentManager.database.delete(),

  migrateDB: (): Promise<void> => RssContentManager.database.migrateDB(),

  /** Never fails: a failure gives no rows. */
  openTransaction: (query: string, params?: readonly SqlValue[]): Promise<SqlRow[]> =>
    RssContentManager.database.transaction(query, params),

  checkIfColumnExists: (table: string, column: string): Promise<boolean> =>
    RssContentManager.database.columnExists(table, column),

  /** All rows or none, without a failure; `where` names those that make room for them. */
  async replaceInto(
    table: string,
    items: readonly ContentRow[],
    where?: { condition: string; params?: readonly SqlValue[] },
  ): Promise<void> {
    const columns = Object.keys(items[0] ?? {})
    if (columns.length === 0) return
    const rows = items.map(item => columns.map(column => sqlValue(item[column])))
    await RssContentManager.database
      .change(async run => {
        if (where) await run(`DELETE FROM ${table} WHERE ${where.condition}`, where.params)
        for (const { query, params } of replaceStatements(table, columns, rows)) await run(query, params)
      })
      .catch(error => Logger.warn(`The news' ${table} can't be updated:`, error))
  },

  /**
   * Without category ids the update holds the lists of all categories. The callback comes as soon as the items can be
   * found, or when there is nothing to store.
   */
  async storeUpdate(
    { articles = [], playlists = [], resources = [], resourceRels = [], resourceTypes = [] }: ContentUpdate,
    categoryIds: readonly SqlValue[] = [],
    callback?: () => void,
  ): Promise<void> {
    if (articles.length === 0 || playlists.length === 0) {
      callback?.()
      return
    }
    const dated = articles.map(article => ({ ...article, ar_updatedate: article.ar_updatedate || null }))
    await RssContentManager.replaceInto('article', dated)
    callback?.()
    await RssContentManager.replaceInto('resource', resources)
    await RssContentManager.replaceInto('resource_type', resourceTypes)
    await RssContentManager.replaceInto('resource_rel', resourceRels, { condition: 'TRUE' })
    const ofCategories = {
      condition: `pl_catListId IN (${queries.places(categoryIds)})`,
      params: categoryIds,
    }
    const replaced = categoryIds.length > 0 ? ofCategories : { condition: 'TRUE' }
    await RssContentManager.replaceInto('playlist', playlists, replaced)
  },
}

function sqlValue(value: unknown): SqlValue {
  if (value === undefined || value === null) return null
  return typeof value === 'number' ? value : StorageUtils.formatValue(value)
}
