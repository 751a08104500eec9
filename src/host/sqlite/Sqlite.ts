/** SQLite databases on real files, under their real paths. */
import { devicePath, isWithin } from '../files/devicePath.ts'
import { files } from '../files/Files.ts'
import { change } from '../files/operations.ts'
import { DatabaseFile } from './DatabaseFile.ts'
import { openMarks } from './openMarks.ts'
import { askSqlite } from './sqliteWorkerClient.ts'

export type SqlValue = string | number | bigint | null | Uint8Array
export type SqlRow = Record<string, SqlValue>

export interface SqlStatements {
  /**
   * One statement with its bound parameters; rows as name-to-value records. One that doesn't end is given up with an error
   * named "TimeoutError"; for a full device it is named "QuotaExceededError".
   */
  run(sql: string, parameters?: readonly SqlValue[]): Promise<SqlRow[]>
}

export interface Database extends SqlStatements {
  readonly path: string
  /**
   * All or nothing: a rejection of `work` rolls back and is passed on. Other statements wait until it has ended, and so
   * does whoever wants to move, replace or delete the file: `work` must not do so itself.
   */
  transaction<T>(work: (statements: SqlStatements) => Promise<T>): Promise<T>
  /** Waits for the statements before it. A later statement opens the file anew. */
  close(): Promise<void>
}

/** One connection a path; a file is closed before the file layer moves, copies, replaces or deletes it. */
export interface Sqlite {
  /** Creates the file when it is missing. The same path gives the same connection. */
  open(path: string): Promise<Database>
  /** Whoever has opened it; nothing happens when nobody has. */
  close(path: string): Promise<void>
  /** Closes first; a missing file is no failure. */
  remove(path: string): Promise<void>
}

export const sqlite: Sqlite = {
  async open(path) {
    const database = databaseAt(devicePath(path))
    await database.open()
    return database
  },
  async close(path) {
    await databases.get(devicePath(path))?.close()
  },
  async remove(path) {
    const at = devicePath(path)
    await change({ doing: `delete the database ${at}`, takes: [at] }, () =>
      askSqlite(worker => worker.remove(at)),
    )
  },
}

const databases = new Map(openMarks.all().map(path => [path, DatabaseFile.leftOpen(path)]))

function databaseAt(path: string): DatabaseFile {
  const database = databases.get(path) ?? new DatabaseFile(path)
  databases.set(path, database)
  return database
}

files.onBeforeReplace(async path => {
  const inside = [...databases.values()].filter(database => isWithin(database.path, path))
  await Promise.all(inside.map(database => database.letGo()))
})
