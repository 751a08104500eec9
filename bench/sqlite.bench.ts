/** What a real file costs: the same statements on a database of the device and on one in the engine's memory. */
import { type Database, sqlite } from '../src/host/sqlite/Sqlite.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'

const ROWS = 1000
/**
 * 44 characters twelve times, so 528 in each row.
 */
const TEXT = 'Words of an article as it lies in an issue. '.repeat(12)

export default {
  name: 'SQLite: 1,000 inserts in one transaction and 1,000 reads by key, against a database in memory',
  limit: 3,
  async run() {
    const database = await sqlite.open('/cache/bench.db')
    try {
      // The second database hangs on the same connection, so both sides run through the same
      // engine and calls.
      await database.run("ATTACH ':memory:' AS memory")
      return await compare(
        () => writeAndRead(database, 'main.articles'),
        () => writeAndRead(database, 'memory.articles'),
      )
    } finally {
      // Runs after a failure too, so that the next run can create its tables.
      await sqlite.remove(database.path)
    }
  },
} satisfies Benchmark

async function writeAndRead(database: Database, table: string) {
  // A parameter can't stand for a table's name, so it goes into the statement itself. Creating and
  // dropping the table on each call lets compare repeat it.
  await database.run(`CREATE TABLE ${table} (id INTEGER PRIMARY KEY, title TEXT, text TEXT)`)
  // Outside a transaction each insert would commit on its own, and the commits would outweigh the
  // writing.
  await database.transaction(async ({ run }) => {
    for (let id = 0; id < ROWS; id++) {
      await run(`INSERT INTO ${table} VALUES (?, ?, ?)`, [id, `Title ${id}`, TEXT])
    }
  })
  for (let id = 0; id < ROWS; id++) await database.run(`SELECT * FROM ${table} WHERE id = ?`, [id])
  await database.run(`DROP TABLE ${table}`)
}
