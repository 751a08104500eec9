/** What becomes of a database when the app is killed in the middle of a change, and when two windows have it open. */
import { wrap } from 'comlink'
import { expect, test } from 'vitest'
import { files } from '../files/Files.ts'
import { openMarks } from './openMarks.ts'
import type { SqliteWorker } from './sqliteWorker.ts'

const REPLACED = '/documents/replaced.db'
/** The mark that the killed app leaves is read when this one starts. */
openMarks.add(REPLACED)
const { sqlite } = await import('./Sqlite.ts')

/** The databases of another window, or of an earlier run of the app. */
function startOther() {
  const thread = new Worker(new URL('./sqliteWorker.ts', import.meta.url), { type: 'module' })
  const worker = wrap<SqliteWorker>(thread)
  return {
    run: (path: string, sql: string) => worker.run(path, sql, [], false),
    kill: () => thread.terminate(),
  }
}

const COUNT = 'SELECT value, count(*) AS count FROM records GROUP BY value'

/** The ballast is too much for the engine's cache: half a change is in the file already, and its journal beside it. */
async function killWhileWriting(path: string) {
  const app = startOther()
  await app.run(path, 'CREATE TABLE records (value)')
  await app.run(path, "INSERT INTO records VALUES ('whole')")
  await app.run(path, 'CREATE TABLE ballast AS SELECT zeroblob(50000) AS value')
  const whole = await files.read(path, 'base64')
  await app.run(path, 'PRAGMA cache_size = 1')
  await app.run(path, 'BEGIN')
  await app.run(path, "UPDATE records SET value = 'half'")
  await app.run(path, 'UPDATE ballast SET value = randomblob(50000)')
  app.kill()
  expect(await files.read(path, 'base64')).not.toBe(whole)
}

test('a change that the end of the app broke off is undone', async () => {
  await killWhileWriting('/documents/kept.db')
  const database = await sqlite.open('/documents/kept.db')
  expect(await database.run(COUNT)).toEqual([{ value: 'whole', count: 1 }])
})

test('it is not undone in another file that has taken the place', async () => {
  const fresh = await sqlite.open('/documents/fresh.db')
  await fresh.run('CREATE TABLE records (value)')
  await fresh.run("INSERT INTO records VALUES ('fresh')")
  await killWhileWriting(REPLACED)
  await files.move(fresh.path, REPLACED)
  const database = await sqlite.open(REPLACED)
  expect(await database.run(COUNT)).toEqual([{ value: 'fresh', count: 1 }])
})

test('two windows take turns, and each sees what the other has written', async () => {
  const database = await sqlite.open('/documents/shared.db')
  await database.run('CREATE TABLE records (value)')
  const other = startOther()
  for (let turn = 0; turn < 5; turn++) {
    await Promise.all([
      database.transaction(async ({ run }) => {
        await run("INSERT INTO records VALUES ('one')")
        await run("INSERT INTO records VALUES ('one')")
      }),
      other.run(database.path, "INSERT INTO records VALUES ('other')"),
    ])
  }
  const expected = [
    { value: 'one', count: 10 },
    { value: 'other', count: 5 },
  ]
  expect(await database.run(COUNT)).toEqual(expected)
  expect(await other.run(database.path, COUNT)).toEqual(expected)
  other.kill()
})
