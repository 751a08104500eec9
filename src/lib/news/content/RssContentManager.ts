/**
 * The database with the news' items: the paper's server makes it, the app adds what is newer and asks it. The file notes whose
 * it is: to all other papers it is as if there were none. Questions go to the news of the open paper.
 */
import type { SqlRow, SqlStatements, SqlValue } from '../../../host/sqlite/Sqlite'
import { nameOnDevice } from '../../config/paperCodes'
import { getRSSActivePSetup } from '../../core/Services'
import { Database, type Migration, replaceStatements } from '../../store/Database'
import { FileUtils } from '../../utils/FileUtils'
import { Logger } from '../../utils/Logger'
import { StorageUtils } from '../../utils/StorageUtils'
import type { ContentRow } from './formatArticles'
import { deleteAllNews, getDatabaseFolder, keepNewsOf, newsFileOf } from './newsFiles'

/** What the server sends of an update. The lists of the named categories come whole. */
export type ContentUpdate = {
  articles?: readonly ContentRow[]
  playlists?: readonly ContentRow[]
  resources?: readonly ContentRow[]
  resourceRels?: readonly ContentRow[]
  resourceTypes?: readonly ContentRow[]
}

/** What the app notes in the file beside the server's tables. */
export type ContentNotes = {
  /** The paper's name. */
  paper?: SqlValue
  /** Up to when all categories have come, by the server's clock. One that is updated alone has newer items. */
  completeUntil?: SqlValue
  /** Ids of lists for which the server's own database has no category. */
  listsWithoutCategory?: SqlValue
  /** When the server had made that database. */
  madeAt?: SqlValue
}

const NOTES_TABLE = 'CREATE TABLE IF NOT EXISTS app_notes (name TEXT NOT NULL PRIMARY KEY, value)'

/** Fails with what is missing, and has a row when there is anything to read. */
const NEEDED = `SELECT ca_label, pl_id, pl_priority, ar_catId, ar_title, ar_byline, ar_source, ar_image, ar_htmlbody,
  ar_articledate, ar_insertdate FROM playlist
  JOIN category ON ca_id = pl_catListId JOIN article ON ar_feedId = pl_feedId LIMIT 1`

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
/** Of the present file, once somebody has asked. */
let known: { notes?: Promise<ContentNotes>; hasNews?: Promise<boolean> } = {}

/** The reader may have gone to another paper since. */
function presentDatabase(): Database {
  const path = newsFileOf()
  if (database?.getPath() !== path) {
    database = new Database(path, MIGRATIONS)
    known = {}
  }
  return database
}

export const RssContentManager = {
  MIGRATIONS,

  /** Whoever asks before has it made. */
  get database(): Database {
    return presentDatabase()
  },

  async initDatabase(): Promise<void> {
    database = undefined
    const paper = nameOnDevice(getRSSActivePSetup())
    await keepNewsOf(paper)
    if (await RssContentManager.databaseExists()) await RssContentManager.migrateDB().catch(Logger.warn)
  },

  getDatabaseFilePath: (): string => newsFileOf(),
  getDatabaseFolder,

  /** A question that comes before the first download leaves an empty file. */
  async databaseExists(): Promise<boolean> {
    const file = presentDatabase()
    const asked = known
    asked.hasNews ??= hasNews(file)
    if (await asked.hasNews) return isOfOpenPaper()
    // They can come at any time.
    asked.hasNews = undefined
    return false
  },

  /** Those of all papers. False when some are still there. */
  async deleteDatabase(): Promise<boolean> {
    const isGone = await deleteAllNews()
    known = {}
    return isGone
  },

  /** Makes a file that has come from the paper's server ready to take the place of the present one. Fails if it can't. */
  async prepareFile(path: string, paper: string): Promise<void> {
    const file = new Database(path)
    const [row] = await file.executeSqlNoTx(NEEDED)
    if (!row) throw new Error('no list of a category has an item')
    await file.change(run => writeNotes(run, { paper }))
  },

  async replaceFile(path: string): Promise<void> {
    const [file, paper] = [presentDatabase(), nameOnDevice(getRSSActivePSetup())]
    await FileUtils.moveFile(path, file.getPath())
    known = {}
    await file.migrateDB().catch(Logger.warn)
    await keepNewsOf(paper)
  },

  getNotes(): Promise<ContentNotes> {
    const file = presentDatabase()
    known.notes ??= file
      .transaction('SELECT name, value FROM app_notes')
      .then(rows => Object.fromEntries(rows.map(({ name, value }) => [name, value])))
    return known.notes
  },

  async note(newNotes: ContentNotes): Promise<void> {
    await RssContentManager.database.change(run => writeNotes(run, newNotes))
    known = {}
  },

  migrateDB: (): Promise<void> => RssContentManager.database.migrateDB(),

  /** Never fails: a failure gives no rows. */
  async openTransaction(query: string, params?: readonly SqlValue[]): Promise<SqlRow[]> {
    return (await isOfOpenPaper()) ? RssContentManager.database.transaction(query, params) : []
  },

  checkIfColumnExists: (table: string, column: string): Promise<boolean> =>
    RssContentManager.database.columnExists(table, column),

  /** All rows or none. */
  replaceInto: (table: string, items: readonly ContentRow[]): Promise<void> =>
    RssContentManager.database.change(run => writeRows(run, table, items)),

  /**
   * All or nothing: what could not be stored has to come again. Without category ids the update holds the lists of all
   * categories. The callback comes as soon as the items can be found, or when there is nothing to store. Fails when the notes
   * name another paper than the file does.
   */
  async storeUpdate(
    { articles = [], playlists = [], resources = [], resourceRels = [], resourceTypes = [] }: ContentUpdate,
    categoryIds: readonly SqlValue[] = [],
    callback?: () => void,
    newNotes: ContentNotes = {},
  ): Promise<void> {
    if (articles.length > 0 && playlists.length > 0) {
      const dated = articles.map(article => ({ ...article, ar_updatedate: article.ar_updatedate || null }))
      const ofCategories = `WHERE pl_catListId IN (${places(categoryIds)})`
      await RssContentManager.database.change(async run => {
        await writeNotes(run, newNotes)
        await writeRows(run, 'article', dated)
        await writeRows(run, 'resource', resources)
        await writeRows(run, 'resource_type', resourceTypes)
        if (resourceRels.length > 0) await run('DELETE FROM resource_rel')
        await writeRows(run, 'resource_rel', resourceRels)
        await run(`DELETE FROM playlist ${categoryIds.length > 0 ? ofCategories : ''}`, categoryIds)
        await writeRows(run, 'playlist', playlists)
      })
      known = {}
    }
    callback?.()
  },
}

/** For so many values in a statement. */
export function places(values: readonly unknown[]): string {
  return values.map(() => '?').join()
}

async function hasNews(file: Database): Promise<boolean> {
  return (await file.exists()) && file.tableExists('article')
}

async function isOfOpenPaper(): Promise<boolean> {
  const { paper } = await RssContentManager.getNotes()
  return paper === undefined || paper === nameOnDevice(getRSSActivePSetup())
}

async function writeNotes(run: SqlStatements['run'], newNotes: ContentNotes): Promise<void> {
  await run(NOTES_TABLE)
  const [owner] = await run("SELECT value FROM app_notes WHERE name = 'paper'")
  if (owner && newNotes.paper !== undefined && owner.value !== newNotes.paper)
    throw new Error('The news on the device are another paper’s by now')
  for (const [name, value] of Object.entries(newNotes))
    await run('REPLACE INTO app_notes (name, value) VALUES (?, ?)', [name, value])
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
