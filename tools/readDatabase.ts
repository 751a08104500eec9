/** Looks into SQLite files, so that tests can tell what the paper's server sends and what the reader keeps. */
import { startSqliteInMemory } from '../sample-paper/sqliteInMemory.ts'

export type Row = Record<string, unknown>

const NAME = 'read.db'

/** The journal undoes a change that was broken off. */
export async function readDatabase(data: Uint8Array, journal?: Uint8Array) {
  const { sqlite, files } = await startSqliteInMemory()
  const put = (name: string, { length, buffer }: Uint8Array<ArrayBuffer>) =>
    files.mapNameToFile.set(`/${name}`, { pathname: `/${name}`, flags: 0, size: length, data: buffer })
  put(NAME, data.slice())
  if (journal) put(`${NAME}-journal`, journal.slice())
  const database = await sqlite.open_v2(NAME)
  return async (sql: string): Promise<Row[]> => {
    const rows: Row[] = []
    await sqlite.exec(database, sql, (row, columns) => {
      rows.push(Object.fromEntries(columns.map((column, i) => [column, row[i]])))
    })
    return rows
  }
}
