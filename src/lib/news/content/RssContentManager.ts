/** The database with the news' items: the paper's server makes it, the app adds what is newer and asks it. */
import type { SqlRow, SqlStatements, SqlValue } from '../../../host/sqlite/Sqlite'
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

  /** All rows or none. */
  replaceInto: (table: string, items: readonly ContentRow[]): Promise<void> =>
    RssContentManager.database.change(run => writeRows(run, table, items)),

  /**
   * All or nothing: what could not be stored has to come again. Without category ids the update holds the lists of all
   * categories. The callback comes as soon as the items can be found, or when there is nothing to store.
   */
  async storeUpdate(
    { articles = [], playlists = [], resources = [], resourceRels = [], resourceTypes = [] }: ContentUpdate,
    categoryIds: readonly SqlValue[] = [],
    callback?: () => void,
  ): Promise<void> {
    if (articles.length > 0 && playlists.length > 0) {
      const dated = articles.map(article => ({ ...article, ar_updatedate: article.ar_updatedate || null }))
      const ofCategories = `WHERE pl_catListId IN (${queries.places(categoryIds)})`
      await RssContentManager.database.change(async run => {
        await writeRows(run, 'article', dated)
        await writeRows(run, 'resource', resources)
        await writeRows(run, 'resource_type', resourceTypes)
        if (resourceRels.length > 0) await run('DELETE FROM resource_rel')
        await writeRows(run, 'resource_rel', resourceRels)
        await run(`DELETE FROM playlist ${categoryIds.length > 0 ? ofCategories : ''}`, categoryIds)
        await writeRows(run, 'playlist', playlists)
      })
    }
    callback?.()
  },
}

/** Without the columns that the table lacks: older servers send smaller ones. */
async function writeRows(
  run: SqlStatements['run'],
  table: string,
  items: readonly ContentRow[],
): Promise<void> {
  const [first] = items
  if (!first) return
  const known = await run('SELECT name FROM pragma_table_info(?)', [table])
  const columns = Object.keys(first).filter(column => known.some(({ name }) => name === column))
  const rows = items.map(item => columns.map(column => sqlValue(item[column])))
  for (const { query, params } of replaceStatements(table, columns, rows)) await run(query, params)
}

function sqlValue(value: unknown): SqlValue {
  if (value === undefined || value === null) return null
  return typeof value === 'number' ? value : StorageUtils.formatValue(value)
}
