/** An SQLite engine of its own, whose files lie in memory. */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import * as SQLite from '@journeyapps/wa-sqlite'
import startEngine from '@journeyapps/wa-sqlite/dist/wa-sqlite.mjs'
import { MemoryVFS } from '@journeyapps/wa-sqlite/src/examples/MemoryVFS.js'

export async function startSqliteInMemory(): Promise<{ sqlite: SQLiteAPI; files: MemoryVFS }> {
  const program = createRequire(import.meta.url).resolve('@journeyapps/wa-sqlite/dist/wa-sqlite.wasm')
  const module = await startEngine({ wasmBinary: await readFile(program) })
  const sqlite = SQLite.Factory(module)
  const files = new MemoryVFS('memory', module)
  sqlite.vfs_register(files, true)
  return { sqlite, files }
}
