/*
 * Runs the database layer in a real browser, against the device's files, its quota and the worker
 * that holds the engine. Before a test starts, the database at one awkward path gets an empty
 * table, and afterwards it is removed, so no rows pass from test to test. A database object
 * outlives its file handle: tests close, move, replace or remove the file and go on with the same
 * object, which opens the file anew. The storage quota and the patience with the worker are shared
 * by all tests, so whoever changes them registers their reset first.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { files } from '../files/Files.ts'
import { fileAt } from '../files/handles.ts'
import { type Database, sqlite } from './Sqlite.ts'
import { patience } from './sqliteWorkerClient.ts'

/**
 * Blanks, an umlaut, a "#", which would begin a fragment in an address, and more than 64
 * characters: the path works only because the engine gets a short name in its place.
 */
const PATH = '/documents/Übung 1/Main #2/issue with a rather long name, longer than the engine expects.db'
let database: Database

beforeEach(async () => {
  database = await sqlite.open(PATH)
  await database.run('CREATE TABLE pages (id INTEGER PRIMARY KEY, label TEXT UNIQUE, time TEXT)')
})
afterEach(() => sqlite.remove(PATH))

const labels = async () => (await database.run('SELECT label FROM pages ORDER BY id')).map(row => row.label)
const add = (label: string) => database.run('INSERT INTO pages (label) VALUES (?)', [label])

describe('statements', () => {
  test('bind values and give them back in kind', async () => {
    // The time needs more than 32 bits, so it is bound as a bigint, yet must come back as a
    // number; 2n ** 62n is beyond the safe integers and must stay a bigint.
    const values = ['Grüße', 7, 0.5, 1_704_412_800_000, 2n ** 62n, null, Uint8Array.of(0, 255)]
    // Rows are records by column name, so each value needs a name of its own, or later ones would
    // overwrite earlier ones.
    const columns = values.map((_, index) => `? AS c${index}`)
    expect(Object.values((await database.run(`SELECT ${columns}`, values))[0] ?? {})).toEqual(values)
    // As text, a whole number must not have become a fraction.
    await database.run('INSERT INTO pages (time) VALUES (?)', [1_704_412_800_000])
    expect(await database.run('SELECT time FROM pages')).toEqual([{ time: '1704412800000' }])
  })

  test('take 500 bound values, and tell the columns of a table', async () => {
    // 250 rows of two values each make the 500, with ids from 0 to 249.
    const rows = Array.from({ length: 250 }, (_, index) => [index, `A${index}`])
    const places = rows.map(() => '(?, ?)').join()
    await database.run(`REPLACE INTO pages (id, label) VALUES ${places}`, rows.flat())
    expect(await database.run('SELECT count(*) AS count FROM pages')).toEqual([{ count: 250 }])
    const columns = await database.run('SELECT name FROM pragma_table_info(?)', ['pages'])
    expect(columns).toEqual([{ name: 'id' }, { name: 'label' }, { name: 'time' }])
  })

  test('search the words of a text, whatever other database has been searched since', async () => {
    const other = await sqlite.open('/documents/other.db')
    onTestFinished(() => sqlite.remove('/documents/other.db'))
    // The third round is the telling one: the other database got the function last, so it must be
    // registered again before the first can use it.
    for (const searched of [database, other, database]) {
      const rows = await searched.run('SELECT searchable(?) AS words', ['<b>The</b> Bridge'])
      expect(rows).toEqual([{ words: 'the bridge' }])
    }
  })

  test('run in the order of the calls, also when nobody waits and after a failing one', async () => {
    // Only the right order leaves A2 alone: a late deletion would leave nothing, a late A1 would
    // stay in the table.
    add('A1')
    const failing = database.run('INSERT INTO nowhere VALUES (1)')
    database.run('DELETE FROM pages')
    add('A2')
    await expect(failing).rejects.toThrow('no such table: nowhere')
    expect(await labels()).toEqual(['A2'])
  })

  test('fail with what was being done and where, but without the values', async () => {
    await add('secret')
    const message = `Can't run "INSERT INTO pages (label) VALUES (?)" in ${PATH}: UNIQUE constraint failed: pages.label`
    await expect(add('secret')).rejects.toThrow(message)
    // 'secret' is no valid JSON path, and the engine quotes it in its general error. That text is
    // replaced, while the statement, which holds only placeholders, may still be named.
    const quoting = database.run('SELECT json_extract(?, ?)', ['{}', 'secret'])
    await expect(quoting).rejects.toThrow(/json_extract/)
    await expect(quoting).rejects.not.toThrow(/secret/)
  })
})

describe('a transaction', () => {
  test('keeps other statements waiting, and none of it stays after a failure', async () => {
    const failing = database.transaction(async ({ run }) => {
      await run("INSERT INTO pages (label) VALUES ('A1')")
      // Goes past the transaction's own `run`, so it waits for the end of the transaction.
      // Awaiting it here would block both forever.
      add('B1')
      await run("INSERT INTO pages (label) VALUES ('A1')")
    })
    await expect(failing).rejects.toThrow('UNIQUE')
    expect(await labels()).toEqual(['B1'])
  })

  test('gives what its work gives, and takes no statements afterwards', async () => {
    const run = await database.transaction(async statements => {
      await statements.run("INSERT INTO pages (label) VALUES ('A1')")
      return statements.run
    })
    await expect(run("INSERT INTO pages (label) VALUES ('A2')")).rejects.toThrow('after the end')
    expect(await labels()).toEqual(['A1'])
  })
})

/**
 * Without a size the override is lifted, and the browser's own quota holds again.
 */
const setQuota = async (quotaSize?: number) => {
  await cdp().send('Storage.overrideQuotaForOrigin', { origin: location.origin, quotaSize })
}

test('a full device is reported, and leaves everything as it was', async () => {
  await add('A1')
  onTestFinished(() => setQuota())
  await setQuota(200_000)
  const filling = database.transaction(async ({ run }) => {
    await run("INSERT INTO pages (label) VALUES ('A2')")
    // A million bytes can't fit into a quota of 200,000, whereas the small row before it can; that
    // one must vanish with the rollback.
    await run('INSERT INTO pages (label) VALUES (randomblob(1000000))')
  })
  await expect(filling).rejects.toMatchObject({ name: 'QuotaExceededError' })
  expect(await labels()).toEqual(['A1'])
  await setQuota()
  await add('A2')
  expect(await labels()).toEqual(['A1', 'A2'])
})

test('on a full device databases can be read, and changed as soon as there is room', async () => {
  await add('A1')
  // The journal is opened together with the file, so the database must be opened anew under the
  // tiny quota to go without one.
  await database.close()
  onTestFinished(() => setQuota())
  await setQuota(1)
  expect(await labels()).toEqual(['A1'])
  await expect(add('A2')).rejects.toThrow('disk is full')
  expect(await labels()).toEqual(['A1'])
  await setQuota()
  await add('A2')
  expect(await labels()).toEqual(['A1', 'A2'])
})

test('a statement that never ends is given up, and other databases stay in use', async () => {
  await database.run(
    'CREATE VIEW endless AS WITH n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n) SELECT i FROM n',
  )
  const other = await sqlite.open('/documents/other.db')
  await other.run('CREATE TABLE pages (label)')
  const { seconds } = patience
  onTestFinished(() => {
    patience.seconds = seconds
  })
  // The limit is read at each tick of a second, so the count is given up at the fourth.
  patience.seconds = 4
  const counting = database.run('SELECT count(*) FROM endless')
  // Waits behind the endless count, but its own time starts only with its turn. It then runs in a
  // new worker, which has to open the file again.
  const adding = other.run("INSERT INTO pages VALUES ('A1')")
  await expect(counting).rejects.toMatchObject({ name: 'TimeoutError' })
  await adding
  expect(await other.run('SELECT label FROM pages')).toEqual([{ label: 'A1' }])
  await add('A1')
  expect(await labels()).toEqual(['A1'])
  await sqlite.remove(other.path)
})

describe('the file', () => {
  test('lies under its real path, and alone once the database is closed', async () => {
    await database.close()
    const folder = PATH.slice(0, PATH.lastIndexOf('/'))
    expect((await files.list(folder)).map(entry => entry.path)).toEqual([PATH])
    expect((await files.read(PATH)).slice(0, 15)).toBe('SQLite format 3')
  })

  test('can be moved with its folder', async () => {
    await add('A1')
    await files.move('/documents/Übung 1', '/documents/moved')
    const there = await sqlite.open(PATH.replace('Übung 1', 'moved'))
    expect(await there.run('SELECT label FROM pages')).toEqual([{ label: 'A1' }])
    await sqlite.remove(there.path)
  })

  test('can be replaced while statements come in: none fails, and the next ones see the new file', async () => {
    await add('replaced')
    // The copy keeps the label 'replaced' while the original becomes 'first', so the label tells
    // which file answers.
    await files.copy(PATH, '/documents/copy.db')
    await database.run('UPDATE pages SET label = ?', ['first'])
    let isReplaced = false
    const replacing = files.move('/documents/copy.db', PATH).then(() => {
      isReplaced = true
    })
    // Both files hold exactly one row, so any other number would mean that a statement met a
    // missing or half-written file.
    while (!isReplaced) expect(await labels()).toHaveLength(1)
    await replacing
    expect(await labels()).toEqual(['replaced'])
  })

  test('may come with a write-ahead log for its journal', async () => {
    await add('A1')
    const content = await files.readBytes(PATH)
    // Bytes 18 and 19 of the header are the write and read versions of the format; 2 stands for a
    // write-ahead log. Opening turns the file back to an ordinary journal.
    content.set([2, 2], 18)
    await files.write(PATH, content)
    await add('A2')
    expect(await labels()).toEqual(['A1', 'A2'])
  })

  test('that somebody still holds is removed once it is free', async () => {
    await database.close()
    const held = await (await fileAt(PATH)).createWritable()
    const removal = sqlite.remove(PATH)
    // The open writable keeps the file locked. Removal tries up to 40 times with pauses of 50 ms,
    // about two seconds, so a release after 200 ms comes in time.
    setTimeout(() => held.abort(), 200)
    await removal
    expect(await files.exists(PATH)).toBe(false)
  })

  test('is gone after a removal, as often as asked', async () => {
    // Not awaited: the removal has to wait for it, or a late insertion would bring the file back.
    add('A1')
    await sqlite.remove(PATH)
    await sqlite.remove(PATH)
    expect(await files.list(PATH.slice(0, PATH.lastIndexOf('/')))).toEqual([])
    expect(await database.run('SELECT * FROM sqlite_schema')).toEqual([])
  })
})

describe('a file that is no sound database', () => {
  const BAD = '/documents/bad.db'
  afterEach(() => sqlite.remove(BAD))

  const whole = async () => {
    await database.run(
      'INSERT INTO pages (label) WITH n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 2000) SELECT i FROM n',
    )
    return files.readBytes(PATH)
  }

  test.each([
    ['a web page', async () => new TextEncoder().encode('<html>'.repeat(500)), 'file is not a database'],
    ['cut short', async () => (await whole()).subarray(0, 9000), 'malformed'],
    ['overwritten in the middle', async () => (await whole()).fill(255, 4096, 12288), 'malformed'],
  ])('%s, is reported each time and left as it is', async (_, content, reason) => {
    await files.write(BAD, await content())
    const before = await files.read(BAD, 'base64')
    // Opening belongs to the attempt, since some damage shows there and some only when the table
    // is read. The second attempt proves that the first left no half-open connection behind.
    const read = async () => (await sqlite.open(BAD)).run('SELECT count(label) FROM pages')
    await expect(read()).rejects.toThrow(reason)
    await expect(read()).rejects.toThrow(reason)
    expect(await files.read(BAD, 'base64')).toBe(before)
    expect(await labels()).toBeDefined()
  })
})
