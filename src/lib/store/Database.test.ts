/*
 * Tests the Database class against files that are missing, broken, moved or replaced, and the
 * statements and migrations that run on them. Most tests share one object and one path. The file
 * is deleted after each test, and the next statement makes it anew, so no test has to open it.
 * Since transaction() turns every failure into an empty list, tests that look for an error use
 * executeSqlNoTx(), migrateDB() or a row count instead.
 */
import { afterEach, expect, inject, onTestFinished, test } from 'vitest'
import { issueDate } from '../../../sample-paper/issueDates'
import { FileUtils } from '../utils/FileUtils'
import { Database, replaceStatements } from './Database'

const PATH = `${FileUtils.documentDirectory}/test.db`
const database = new Database(PATH)

afterEach(() => database.delete())

const make = () => database.transaction('CREATE TABLE pages (id INTEGER PRIMARY KEY, label TEXT)')
/**
 * Gives one result for each statement, so the length of the answer tells into how many the rows
 * were split. An error from replaceStatements() itself becomes a rejection, because this function
 * is async.
 */
async function replaceInto(...[table, cols, rows]: Parameters<typeof replaceStatements>) {
  const statements = replaceStatements(table, cols, rows)
  return Promise.all(statements.map(({ query, params }) => database.transaction(query, params)))
}
const labels = async () => (await database.transaction('SELECT label FROM pages')).map(row => row.label)

test('a statement that fails is told only to those who ask, and none waits for it in vain', async () => {
  // close() gives false only while the shared object has never held a connection, so this must
  // come before its first statement.
  expect([await database.exists(), await database.close()]).toEqual([false, false])
  // Not awaited on purpose: the queue runs statements in the order of the calls, so the table is
  // there for the INSERT, and the two failures in between must not hold it up.
  make()
  const silent = database.transaction('SELECT * FROM nowhere')
  const loud = database.executeSqlNoTx('SELECT * FROM nowhere')
  database.transaction('INSERT INTO pages (label) VALUES (?)', ['A1'])
  await expect(loud).rejects.toThrow('no such table')
  expect(await silent).toEqual([])
  expect(await labels()).toEqual(['A1'])
})

test('the object outlives its file', async () => {
  await make()
  expect(await database.close()).toBe(true)
  expect(await labels()).toEqual([])
  expect([await database.delete(), await database.delete()]).toEqual([true, true])
  // exists() has to be asked before tableExists(), whose query opens the file and thereby makes it
  // again.
  expect(await database.exists()).toBe(false)
  expect(await database.tableExists('pages')).toBe(false)
})

test('a file that is no database gives no rows and stays as it is', async () => {
  await FileUtils.write(PATH, 'no database')
  expect(await database.open()).toBe(false)
  // The object may still hold a connection from before, so executeSqlNoTx() goes by what open()
  // returned and gives no rows.
  expect(await database.executeSqlNoTx('SELECT 1')).toEqual([])
  expect(await FileUtils.readFile(PATH)).toBe('no database')
})

test('names of tables and columns are taken exactly, and never as SQL', async () => {
  const table = 'odd "table"; DROP TABLE pages'
  await make()
  await database.transaction(`CREATE TABLE "${table.replaceAll('"', '""')}" ("a ""b""" TEXT)`)
  // Two rows of one column fit into one statement, hence a single empty result.
  expect(await replaceInto(table, ['a "b"'], [['1'], ['2']])).toEqual([[]])
  expect(await database.executeSqlNoTx(`SELECT * FROM "${table.replaceAll('"', '""')}"`)).toHaveLength(2)
  for (const [name, column, isThere] of [
    ['pages', 'label', true],
    ['pages', 'Label', false],
    ['nowhere', 'label', false],
  ] as const) {
    // The name is compared as a value, so Label is not label, although SQL statements take the two
    // for the same column. That pages is still found shows that the DROP in the odd name was never
    // run.
    expect(await database.columnExists(name, column)).toBe(isThere)
    expect(await database.tableExists(name)).toBe(name === 'pages')
  }
})

test('rows replace those with the same key, as many at a time as a statement takes', async () => {
  const cols = Array.from({ length: 13 }, (_, place) => `c${place}`)
  await database.transaction(`CREATE TABLE wide (${cols.map(col => `${col} INTEGER`)}, UNIQUE (c0))`)
  const rows = Array.from({ length: 100 }, (_, row) => cols.map((_, place) => row * 13 + place))
  // With 13 columns, 500 / 13 rounds down to 38 rows a statement, so 100 rows go in as 38, 38 and
  // 24.
  expect(await replaceInto('wide', cols, rows)).toEqual([[], [], []])
  // This row has the same c0 as the first one, 0, so it takes its place and the table stays at 100
  // rows.
  expect(await replaceInto('wide', cols, [rows[0]?.with(12, -1) ?? []])).toEqual([[]])
  const stored = await database.transaction('SELECT * FROM wide ORDER BY c0')
  expect(stored.map(row => Object.values(row))).toEqual([rows[0]?.with(12, -1), ...rows.slice(1)])

  expect(await replaceInto('wide', cols, [])).toEqual([])
  // 500 / 501 rounds down to 0 rows a statement, which is refused before the rows are looked at.
  const tooMany = Array.from({ length: 501 }, (_, place) => `c${place}`)
  await expect(replaceInto('wide', tooMany, rows)).rejects.toThrow('too long')
})

test('a database is brought up to date once, and from where it stands', async () => {
  const log = (version: number) => ({
    version,
    queries: [`CREATE TABLE IF NOT EXISTS log (v)`, `INSERT INTO log VALUES (${version})`],
  })
  const versions = async () => (await database.transaction('SELECT v FROM log')).map(row => row.v)
  const bring = (...list: { version: number; queries: string[] }[]) => new Database(PATH, list).migrateDB()

  await bring(log(900), log(29400))
  // The stored versions are text, and as text 900 would come after 29400. They are compared as
  // numbers, so the newest is 29400 and nothing runs again.
  await bring(log(900), log(29400))
  await bring(log(900), log(29400), log(30000))
  expect(await versions()).toEqual([900, 29400, 30000])

  const broken = {
    version: 31000,
    queries: ['INSERT INTO log VALUES (31000)', 'INSERT INTO nowhere VALUES (1)'],
  }
  await expect(bring(broken, log(32000))).rejects.toThrow('nowhere')
  // Each query of a migration is a transaction of its own: the first INSERT of the broken one
  // stayed, but its version was not noted. So 31000 runs again and is logged twice, while 32000
  // was never reached.
  await bring(log(31000))
  expect(await versions()).toEqual([900, 29400, 30000, 31000, 31000])
})

test('the database of a downloaded issue is a file like others: it can be moved, replaced and opened again', async () => {
  const { documentDirectory, cacheDirectory } = FileUtils
  const folder = `${documentDirectory}/issue`
  onTestFinished(() => FileUtils.clearUnusedDownloadedFiles(folder, `${cacheDirectory}/issue`))
  const date = issueDate(1)
  const query = `pSetup=sample&action=adfile&issue=${date}&edition=Main&adtype=main_pages`
  const archive = (await FileUtils.fetch(`${inject('paper')}/app/endpoint.php?${query}`)).path()
  const unpack = async () => {
    await FileUtils.unzip(archive, folder)
    await FileUtils.unzip(`${folder}/${date}_main_pages.zip`, folder)
  }

  await unpack()
  const issue = new Database(`${folder}/${date}_main_pages.db`)
  const count = async (database = issue) => (await database.transaction('SELECT * FROM pages')).length
  const pages = await count()
  expect(pages).toBeGreaterThan(0)

  await issue.transaction('DELETE FROM pages WHERE pageId > 1')
  await issue.close()
  expect(await reopen(issue.getPath(), 'SELECT * FROM pages')).toHaveLength(1)
  await FileUtils.moveFile(folder, `${cacheDirectory}/issue`)
  const moved = new Database(`${cacheDirectory}/issue/${date}_main_pages.db`)
  // exists() doesn't open the file, so asking leaves the old path empty.
  expect([await count(moved), await issue.exists()]).toEqual([1, false])
  await unpack()
  expect([await count(moved), await count()]).toEqual([1, pages])
  // The connection is left open this time: the next count must still read the file that was
  // unpacked over it.
  await issue.transaction('DELETE FROM pages')
  await unpack()
  expect(await count()).toBe(pages)
})

/** What the app reads when it is started again: a page of its own, with the same storage. */
async function reopen(path: string, query: string): Promise<unknown> {
  const page = document.createElement('iframe')
  const answer = new Promise(resolve => {
    window.addEventListener('message', ({ source, data }) => source === page.contentWindow && resolve(data))
  })
  // Path and query stand between single quotes in the script, so neither may contain one. If the
  // query fails, no message comes and the promise stays open.
  page.srcdoc = `<script type="module">
    import { Database } from '${new URL('./Database.ts', import.meta.url).href}'
    const database = new Database('${path}')
    const rows = await database.executeSqlNoTx('${query}')
    await database.close()
    parent.postMessage(rows, '*')
  </script>`
  document.body.append(page)
  onTestFinished(() => page.remove())
  return answer
}
