/**
 * One SQLite file. Each statement opens it anew if need be, so the object stays good when the file is closed, deleted or
 * replaced under the same path. A single statement is a transaction of its own.
 */
import { chunk } from 'es-toolkit'
import {
  type Database as Connection,
  type SqlRow,
  type SqlStatements,
  type SqlValue,
  sqlite,
} from '../../host/sqlite/Sqlite'
import { serialQueue } from '../../host/storage/serialQueue'
import { FileUtils } from '../utils/FileUtils'

export type Migration = { version: number; queries: readonly string[] }

const VERSION_TABLE =
  'CREATE TABLE IF NOT EXISTS db_info ( key VARCHAR(255) NOT NULL, value VARCHAR(255) NOT NULL, PRIMARY KEY (key, value));'

export class Database {
  /** More bound values don't go into one statement. */
  static readonly MAX_INSERT_PARAMS = 500

  readonly #queue = serialQueue()
  #connection?: Connection

  constructor(
    private readonly path: string,
    private readonly migrations: readonly Migration[] = [],
  ) {}

  getPath(): string {
    return this.path
  }

  /** True when the file is gone, also when it never was there. */
  async delete(): Promise<boolean> {
    return succeeds(sqlite.remove(this.path))
  }

  async exists(): Promise<boolean> {
    return FileUtils.exists(this.path).catch(() => false)
  }

  /** Makes the file when it is missing. */
  async open(): Promise<boolean> {
    const connection = await sqlite.open(this.path).catch(() => undefined)
    this.#connection = connection ?? this.#connection
    return connection !== undefined
  }

  /** False when it was never opened. */
  async close(): Promise<boolean> {
    return this.#connection ? succeeds(this.#connection.close()) : false
  }

  /** Runs the lists of statements that are newer than the database. Ends with the first statement that fails. */
  async migrateDB(): Promise<void> {
    const version = await this.#readVersion().catch(() => 0)
    for (const migration of this.migrations) {
      if (migration.version <= version) continue
      for (const query of migration.queries) await this.executeSqlNoTx(query)
      const values = ['version', migration.version]
      await this.executeSqlNoTx('REPLACE INTO db_info (key, value) VALUES (?, ?);', values)
    }
  }

  /** Fails with the statement. A file that can't be opened gives no rows. */
  executeSqlNoTx(query: string, params: readonly SqlValue[] = []): Promise<SqlRow[]> {
    return this.#queue(async () => {
      const isOpen = await this.open()
      return isOpen && this.#connection ? this.#connection.run(query, params) : []
    })
  }

  /** Never fails: a failure gives no rows. */
  transaction(query: string, params?: readonly SqlValue[]): Promise<SqlRow[]> {
    return this.executeSqlNoTx(query, params).catch(() => [])
  }

  /** Several statements, all or nothing. Fails with the first one that does, and when the file can't be opened. */
  change<T>(work: (run: SqlStatements['run']) => Promise<T>): Promise<T> {
    return this.#queue(async () => {
      this.#connection = await sqlite.open(this.path)
      return this.#connection.transaction(({ run }) => work(run))
    })
  }

  async tableExists(table: string): Promise<boolean> {
    const query = "SELECT name FROM sqlite_schema WHERE type = 'table' AND name = ?;"
    return (await this.transaction(query, [table])).length > 0
  }

  async columnExists(table: string, column: string): Promise<boolean> {
    const query = 'SELECT name FROM pragma_table_info(?) WHERE name = ?;'
    return (await this.transaction(query, [table, column])).length > 0
  }

  /** Each migration has left a row. */
  async #readVersion(): Promise<number> {
    await this.executeSqlNoTx(VERSION_TABLE)
    const rows = await this.executeSqlNoTx("SELECT value FROM db_info WHERE key LIKE 'version';")
    return Math.max(0, ...rows.map(({ value }) => Number(value)))
  }
}

/** Rows with the same keys are replaced. */
export function replaceStatements(
  table: string,
  cols: readonly string[],
  items: readonly (readonly SqlValue[])[],
): { query: string; params: SqlValue[] }[] {
  const rowsPerStatement = Math.floor(Database.MAX_INSERT_PARAMS / cols.length)
  if (rowsPerStatement === 0) throw new Error(`Rows of ${cols.length} columns are too long for ${table}`)
  const start = `REPLACE INTO ${quote(table)} (${cols.map(quote)}) VALUES `
  const row = `(${cols.map(() => '?')})`
  return chunk(items, rowsPerStatement).map(rows => ({
    query: start + rows.map(() => row),
    params: rows.flat(),
  }))
}

function quote(name: string): string {
  return `"${name.replaceAll('"', '""')}"`
}

/** For operations that tell their callers whether they worked, but not why they failed. */
export async function succeeds(work: Promise<unknown>): Promise<boolean> {
  return work.then(
    () => true,
    () => false,
  )
}
