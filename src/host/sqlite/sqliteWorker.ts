/** The worker in which the SQLite engine runs: one operation after the other, over all databases. */
import * as SQLite from '@journeyapps/wa-sqlite'
import loadEngine from '@journeyapps/wa-sqlite/dist/wa-sqlite.mjs'
import { expose } from 'comlink'
import { folderOf, nameOf } from '../files/devicePath.ts'
import { fileAt, folderAt } from '../files/handles.ts'
import { searchable } from '../markup/words.ts'
import { serialQueue } from '../storage/serialQueue.ts'
import { JOURNAL, RealFiles, whenReleased } from './RealFiles.ts'
import type { SqlRow, SqlValue } from './Sqlite.ts'
import { runStatement } from './statements.ts'

export type SqliteWorker = typeof worker

type Connection = { handle: number; file: string }

const FIRST_STATEMENTS = `
  -- Downloaded databases are outside data: nothing in them may call functions with effects or lead the reading astray.
  PRAGMA trusted_schema = off;
  PRAGMA cell_size_check = on;
  -- Some come with a write-ahead log as their journal, which needs memory that workers share: they are turned back.
  PRAGMA locking_mode = exclusive;
  PRAGMA journal_mode = delete;
  PRAGMA locking_mode = normal;
  -- Only reading tells whether the file is a database. It also undoes what a crash left unfinished.
  PRAGMA schema_version;
`

const SEARCHABLE = 'searchable'

/** The engine's own files beside a database; the second comes with some downloaded ones. */
const COMPANIONS = [JOURNAL, '-wal']

const connections = new Map<string, Connection>()
const inOrder = serialQueue()
const engine = startEngine()

const worker = {
  start: async () => {
    await engine
  },

  open: (path: string) =>
    inOrder(async () => {
      await connect(path)
    }),

  /** Opens the database when it is closed. */
  run: (
    path: string,
    sql: string,
    parameters: readonly SqlValue[],
    inTransaction: boolean,
  ): Promise<SqlRow[]> =>
    inOrder(async () => {
      const { api, files } = await engine
      const open = connections.get(path)
      // There may be room by now.
      if (open && !inTransaction && files.lacksJournal(open.file)) await disconnect(path)
      const { handle } = await connect(path)
      if (sql.includes(SEARCHABLE)) addSearchable(api, handle)
      if (inTransaction && api.get_autocommit(handle)) throw new Error('the transaction has been rolled back')
      return runStatement(api, handle, sql, parameters)
    }),

  /** The engine itself has done so after some failures, such as a full device. */
  rollBack: (path: string) =>
    inOrder(async () => {
      const { api } = await engine
      const connection = connections.get(path)
      if (connection && !api.get_autocommit(connection.handle)) await api.exec(connection.handle, 'ROLLBACK')
    }),

  /** Leaves the file complete in itself, also when it was not open but an earlier run of the app broke off in it. */
  close: (path: string) =>
    inOrder(async () => {
      if (!connections.has(path) && (await hasJournal(path))) await connect(path)
      await disconnect(path)
    }),

  remove: (path: string) =>
    inOrder(async () => {
      await disconnect(path)
      for (const companion of ['', ...COMPANIONS]) await removeFile(path + companion)
    }),
}

expose(worker)

async function startEngine() {
  const module = await loadEngine()
  const api = SQLite.Factory(module)
  const files = new RealFiles('device', module)
  api.vfs_register(files, true)
  return { api, files }
}

async function connect(path: string): Promise<Connection> {
  const open = connections.get(path)
  if (open) return open
  const { api, files } = await engine
  const file = await files.attach(path)
  try {
    const connection = { file, handle: await api.open_v2(file) }
    connections.set(path, connection)
    await api.exec(connection.handle, FIRST_STATEMENTS)
    return connection
  } catch (error) {
    await disconnect(path)
    files.detach(file)
    throw error
  }
}

/**
 * `searchable(markup)` gives what a search goes through. The engine keeps one function of a name: the connection that got it
 * last has it, and all others find nothing from then on.
 */
function addSearchable(api: SQLiteAPI, connection: number) {
  const { SQLITE_UTF8, SQLITE_DETERMINISTIC } = SQLite
  api.create_function(
    connection,
    SEARCHABLE,
    1,
    SQLITE_UTF8 | SQLITE_DETERMINISTIC,
    0,
    (context, [markup = 0]) => api.result(context, searchable(api.value_text(markup) ?? '')),
  )
}

async function disconnect(path: string) {
  const connection = connections.get(path)
  if (!connection) return
  const { api, files } = await engine
  connections.delete(path)
  await api.close(connection.handle)
  files.detach(connection.file)
  // Another window that has the database open may keep the empty journal.
  if (!(await hasJournal(path))) await removeFile(path + JOURNAL).catch(() => {})
}

/** An empty one is only kept ready. */
async function hasJournal(path: string): Promise<boolean> {
  try {
    return (await (await fileAt(path + JOURNAL)).getFile()).size > 0
  } catch (error) {
    return ifMissing(error, false)
  }
}

async function removeFile(path: string) {
  try {
    const folder = await folderAt(folderOf(path))
    await whenReleased(() => folder.removeEntry(nameOf(path)))
  } catch (error) {
    ifMissing(error, undefined)
  }
}

function ifMissing<T>(error: unknown, answer: T): T {
  if ((error as Error).name === 'NotFoundError') return answer
  throw error
}
