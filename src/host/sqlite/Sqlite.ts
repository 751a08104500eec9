/** SQLite databases on real files, under their real paths. */

export type SqlValue = string | number | bigint | null | Uint8Array
export type SqlRow = Record<string, SqlValue>

export interface SqlStatements {
  /** One statement with its bound parameters; rows as name-to-value records. */
  run(sql: string, parameters?: readonly SqlValue[]): Promise<SqlRow[]>
}

export interface Database extends SqlStatements {
  readonly path: string
  /** All or nothing: a rejection of `work` rolls back and is passed on. Other statements wait until it has ended. */
  transaction<T>(work: (statements: SqlStatements) => Promise<T>): Promise<T>
  close(): Promise<void>
}

/** One connection a path; a file is closed before the file layer moves, replaces or deletes it. */
export interface Sqlite {
  /** Creates the file when it is missing. The same path gives the same connection. */
  open(path: string): Promise<Database>
  /** Closes first; a missing file is no failure. */
  remove(path: string): Promise<void>
}
