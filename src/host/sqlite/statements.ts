/** Runs a text of SQL on an open connection. */
import * as SQLite from '@journeyapps/wa-sqlite'
import type { SqlRow, SqlValue } from './Sqlite.ts'

export async function runStatement(
  api: SQLiteAPI,
  connection: number,
  sql: string,
  parameters: readonly SqlValue[],
): Promise<SqlRow[]> {
  const rows: SqlRow[] = []
  for await (const statement of api.statements(connection, sql)) {
    api.bind_collection(statement, parameters.map(bindable))
    try {
      let columns: string[] | undefined
      while ((await api.step(statement)) === SQLite.SQLITE_ROW) {
        columns ??= api.column_names(statement)
        const values = api.row(statement) as SqlValue[]
        rows.push(Object.fromEntries(columns.map((column, index) => [column, values[index] ?? null])))
      }
    } catch (error) {
      throw parameters.length ? withoutValues(error) : error
    }
  }
  return rows
}

/** The package takes a whole number of more than 32 bits for a fraction: as text, a time would end with ".0". */
const bindable = (value: SqlValue) =>
  Number.isSafeInteger(value) && value !== (Number(value) | 0) ? BigInt(value as number) : value

/** The engine's general error may quote a value, such as a text to search for. The others have fixed texts. */
const withoutValues = (error: unknown) =>
  error instanceof SQLite.SQLiteError && error.code === SQLite.SQLITE_ERROR
    ? new Error('the values given do not suit it')
    : error
