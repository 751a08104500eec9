/**
 * The index of all issues that are stored on the device, one row for each edition, and the folders in which they lie.
 * What can't be read gives no rows; a change that can't be made, as on a full device, fails.
 */
import type { SqlRow, SqlValue } from '../../host/sqlite/Sqlite'
import { getActivePSetup, type PSetup } from '../config/loadedSetups'
import { needingRoom } from '../core/downloads/room'
import { getFolivoxConfig } from '../user/FolivoxConfig'
import { FileUtils } from '../utils/FileUtils'
import { Logger } from '../utils/Logger'
import { pathBelow, toFileName } from '../utils/safePaths'
import { Database } from './Database'
import { NewspaperIssue } from './NewspaperIssue'
import { VelmoraFileUtils } from './VelmoraFileUtils'

const INDEX_NAME = 'database.db'

/** An edition has one row, whatever paper setup it was fetched for. */
const CREATE_TABLE =
  'CREATE TABLE IF NOT EXISTS databases (db_filename VARCHAR(255), db_paper VARCHAR(50), db_issue VARCHAR(20), db_edition VARCHAR(50), db_downtime DATETIME, db_status INTEGER DEFAULT 0, db_network VARCHAR(1), UNIQUE (db_paper,db_issue,db_edition) ON CONFLICT REPLACE );'

const FIND_TABLE = "SELECT name FROM sqlite_schema WHERE type = 'table' AND name = 'databases';"

const ONE_EDITION = 'WHERE db_paper = ? AND db_issue = ? AND db_edition = ? AND db_pSetup = ?;'

let database: Database | undefined
/** Until the table is there, with all its columns. */
let ready: Promise<void> | undefined

export class FolivoxDatabasesManager {
  static get database(): Database {
    database ??= new Database(FolivoxDatabasesManager.getDatabaseFilePath())
    return database
  }

  static getNewspaperDirectory(): string {
    return VelmoraFileUtils.getNewspaperBaseDirectory()
  }

  static getDatabaseFilePath(): string {
    return VelmoraFileUtils.getFolivoxBaseDirectory() + INDEX_NAME
  }

  /** Both names can come from links: neither leads anywhere else. Fails when one of them is empty. */
  static getNewspaperIssueDirectory(paper: string, issue: string): string {
    const papers = FolivoxDatabasesManager.getNewspaperDirectory()
    return `${pathBelow(papers, toFileName(paper), toFileName(issue))}/`
  }

  static makeNewspaperDirectory(): Promise<void> {
    return VelmoraFileUtils.mkdir(FolivoxDatabasesManager.getNewspaperDirectory())
  }

  /** Fails while something of it is left. */
  static async deleteNewspaperDirectory(): Promise<void> {
    const folder = FolivoxDatabasesManager.getNewspaperDirectory()
    if (await VelmoraFileUtils.exists(folder)) await VelmoraFileUtils.unlink(folder)
  }

  static deleteDatabase(): Promise<boolean> {
    ready = undefined
    return FolivoxDatabasesManager.database.delete()
  }

  static openTransaction(query: string, params?: readonly SqlValue[]): Promise<SqlRow[]> {
    return FolivoxDatabasesManager.database.transaction(query, params)
  }

  static checkIfColumnExists(table: string, column: string): Promise<boolean> {
    return FolivoxDatabasesManager.database.columnExists(table, column)
  }

  /** Also completes the table of an earlier version of the app. Without it, the next who asks for issues tries again. */
  static createDatabasesTable(): Promise<void> {
    const made = Promise.resolve(ready)
      .then(() => needingRoom(createTable))
      .catch(error => {
        Logger.error('The index of issues can’t be opened:', error)
        if (ready === made) ready = undefined
      })
    ready = made
    return made
  }

  /** Fails when the old one can't be deleted. Whoever asks meanwhile may have begun the new one. */
  static async resetDatabase(): Promise<void> {
    if (!(await FolivoxDatabasesManager.deleteDatabase()))
      throw new Error('The index of issues can’t be deleted')
    await FolivoxDatabasesManager.createDatabasesTable()
  }

  static async updateStatus(
    paper: string,
    issue: string,
    edition: string,
    status: number,
    pSetup = activePSetup(),
  ): Promise<boolean> {
    await change(`UPDATE databases SET db_status = ? ${ONE_EDITION}`, status, paper, issue, edition, pSetup)
    return true
  }

  static async updateNetwork(
    paper: string,
    issue: string,
    edition: string,
    network: string,
    pSetup = activePSetup(),
  ): Promise<boolean> {
    await change(`UPDATE databases SET db_network = ? ${ONE_EDITION}`, network, paper, issue, edition, pSetup)
    return true
  }

  /** Of all issues, whatever paper they belong to. */
  static replaceNetwork(from: string, to: string): Promise<void> {
    return change('UPDATE databases SET db_network = ? WHERE db_network = ?;', to, from)
  }

  /** A clock that was ahead has left times that are still to come. They count as now, or what comes later would pass for older. */
  static async correctDownloadTimes(): Promise<void> {
    const now = Math.floor(Date.now() / 1000)
    await change('UPDATE databases SET db_downtime = ? WHERE db_downtime > ?', now, now)
  }

  /** `filename` is the whole path of the issue's database. The row begins at the first stage of the download. */
  static async insertIssue(
    filename: string,
    paper: string,
    issue: string,
    edition: string,
    secret = '',
    pSetup = activePSetup(),
    network: string = getFolivoxConfig().network,
    machine = getActivePSetup().originalMachine ?? '',
  ): Promise<boolean> {
    const path = filename.replace(VelmoraFileUtils.getFolivoxBaseDirectory(), '')
    const time = Math.floor(Date.now() / 1000)
    await change(
      'INSERT INTO databases (db_filename, db_paper, db_issue, db_edition, db_downtime, db_pSetup, db_secret, db_network, db_machine) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?);',
      ...[path, paper, issue, edition, time, pSetup, secret, network, machine],
    )
    return true
  }

  /**
   * Whole paths of all issues' databases. Fails when the index can't be read: whoever deletes what is not listed must not
   * take that for an empty one.
   */
  static async getDatabaseFiles(): Promise<string[]> {
    await whenReady()
    const rows = await FolivoxDatabasesManager.database.change(run =>
      run('SELECT db_filename FROM databases'),
    )
    return rows.map(row => new NewspaperIssue(row).dbFilename)
  }

  /** The newest first. */
  static getAllIssues(): Promise<NewspaperIssue[]> {
    return find('ORDER BY db_issue DESC')
  }

  static getIssuesByDates(dates: readonly string[] = []): Promise<NewspaperIssue[]> {
    return find(`WHERE db_issue IN (${dates.map(() => '?')})`, ...dates)
  }

  /** It holds its paper. */
  static async getIssue(
    paper: string,
    issue: string,
    edition: string,
    setup: PSetup = getActivePSetup(),
  ): Promise<NewspaperIssue> {
    const [found] = await rows(ONE_EDITION, paper, issue, edition, setup.pSetup ?? '')
    if (!found) throw new Error('Issue not found')
    return new NewspaperIssue(found, setup)
  }

  static async deleteIssue(
    paper: string,
    issue: string,
    edition: string,
    pSetup = activePSetup(),
  ): Promise<boolean> {
    await change(`DELETE FROM databases ${ONE_EDITION}`, paper, issue, edition, pSetup)
    return true
  }

  /** By the path below the base directory. */
  static async deleteIssueByFilename(filename: string): Promise<boolean> {
    await change('DELETE FROM databases WHERE db_filename = ?;', filename)
    return true
  }

  static getIssuesByPaper(paper: string): Promise<NewspaperIssue[]> {
    return find('WHERE db_paper = ?', paper)
  }
}

/**
 * A connection that was opened while an earlier run of the app still let go of the file may see an empty one: what is made there
 * must not take the place of the reader's issues.
 */
async function createTable(): Promise<void> {
  const { database } = FolivoxDatabasesManager
  const isEmpty = async () => !(await database.change(run => run(FIND_TABLE))).length
  if (await isEmpty()) {
    if (await hasContent(database.getPath())) await database.close()
    if (await isEmpty()) await database.change(run => run(CREATE_TABLE))
  }
  await addMissingColumn('db_status', 'INTEGER DEFAULT 0')
  await addMissingColumn('db_network', "VARCHAR(1) DEFAULT ''", getFolivoxConfig().network)
  await addMissingColumn('db_pSetup', "VARCHAR(255) DEFAULT ''", activePSetup())
  await addMissingColumn('db_secret', "VARCHAR(255) DEFAULT ''")
  await addMissingColumn('db_machine', "VARCHAR(255) DEFAULT ''")
}

async function hasContent(path: string): Promise<boolean> {
  return FileUtils.stat(path).then(
    ({ size }) => size > 0,
    () => false,
  )
}

function whenReady(): Promise<void> {
  return ready ?? FolivoxDatabasesManager.createDatabasesTable()
}

async function change(query: string, ...params: SqlValue[]): Promise<void> {
  await whenReady()
  await FolivoxDatabasesManager.database.change(run => run(query, params))
}

async function run(query: string, ...params: SqlValue[]): Promise<SqlRow[]> {
  await whenReady()
  return FolivoxDatabasesManager.openTransaction(query, params)
}

async function find(condition: string, ...params: SqlValue[]): Promise<NewspaperIssue[]> {
  return (await rows(condition, ...params)).map(row => new NewspaperIssue(row))
}

function rows(condition: string, ...params: SqlValue[]): Promise<SqlRow[]> {
  return run(`SELECT * FROM databases ${condition}`, ...params)
}

/** Rows that are there get the given value, with the column or not at all: they must never lose the one that they have. */
async function addMissingColumn(name: string, definition: string, value?: string): Promise<void> {
  if (await FolivoxDatabasesManager.checkIfColumnExists('databases', name)) return
  await FolivoxDatabasesManager.database
    .change(async run => {
      await run(`ALTER TABLE databases ADD COLUMN ${name} ${definition};`)
      if (value !== undefined) await run(`UPDATE databases SET ${name} = ?;`, [value])
    })
    // It is there after all, or the next start tries again.
    .catch(error => Logger.warn(`The index of issues has no column ${name} yet:`, error))
}

function activePSetup(): string {
  return getActivePSetup().pSetup ?? ''
}
