/** An SQLite engine of its own, whose files lie in memory. */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import * as SQLite from '@journeyapps/wa-sqlite'
import startEngine from '@journeyapps/wa-sqlite/dist/wa-sqlite.mjs'
import { MemoryVFS } from '@journeyapps/wa-sqlite/src/examples/MemoryVFS.js'
import PQueue from 'p-queue'

export type Row = Record<string, string | number | null>

export async function startSqliteInMemory(): Promise<{ sqlite: SQLiteAPI; files: MemoryVFS }> {
  const program = createRequire(import.meta.url).resolve('@journeyapps/wa-sqlite/dist/wa-sqlite.wasm')
  const module = await startEngine({ wasmBinary: await readFile(program) })
  const sqlite = SQLite.Factory(module)
  const files = new MemoryVFS('memory', module)
  sqlite.vfs_register(files, true)
  return { sqlite, files }
}

let engine: ReturnType<typeof startSqliteInMemory> | undefined
let made = 0
/** Two databases that the engine opens at once become one. */
const turns = new PQueue({ concurrency: 1 })

/** Gives the file of a database with these tables and rows. All rows of one list have the columns of its first. */
export const writeDatabase = (tables: string, rows: [table: string, Row[]][]): Promise<Uint8Array> =>
  turns.add(async () => {
    engine ??= startSqliteInMemory()
    const { sqlite, files } = await engine
    const name = `written${++made}.db`
    const database = await sqlite.open_v2(name)
    await sqlite.exec(database, `${tables} BEGIN`)
    for (const [table, list] of rows) await insertRows(sqlite, database, table, list)
    await sqlite.exec(database, 'COMMIT')
    await sqlite.close(database)

    const { data, size } = files.mapNameToFile.get(`/${name}`) as { data: ArrayBuffer; size: number }
    files.mapNameToFile.delete(`/${name}`)
    return new Uint8Array(data, 0, size)
  })

async function insertRows(sqlite: SQLiteAPI, database: number, table: string, rows: Row[]) {
  const columns = Object.keys(rows[0] ?? {})
  if (!columns.length) return
  const sql = `INSERT INTO ${table} (${columns}) VALUES (${columns.map(() => '?')})`
  for await (const statement of sqlite.statements(database, sql)) {
    for (const row of rows) {
      sqlite.bind_collection(statement, Object.values(row))
      await sqlite.step(statement)
      await sqlite.reset(statement)
    }
  }
}
