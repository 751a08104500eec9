/**
 * One database as the page sees it. Its statements run in the order of their calls, and it takes turns at the file with
 * the file layer: it lets go before the file is moved or replaced, and waits for the end of that before it goes on.
 */
import type { Remote } from 'comlink'
import { operate } from '../files/operations.ts'
import { serialQueue } from '../storage/serialQueue.ts'
import { openMarks } from './openMarks.ts'
import type { Database, SqlRow, SqlStatements, SqlValue } from './Sqlite.ts'
import type { SqliteWorker } from './sqliteWorker.ts'
import { askSqlite } from './sqliteWorkerClient.ts'

/** What the engine says of a full device. Whoever stores something knows that by one name. */
const FULL = 'database or disk is full'

/** The time between taking the file and letting go of it. */
type Hold = {
  /** The file was found to be a database. */
  isOpen?: boolean
  /** Set as soon as letting go is the next thing in the queue. */
  end?: Promise<void>
}

export class DatabaseFile implements Database {
  readonly #inOrder = serialQueue()
  /** The hold under which the next statement will run; none when a closing is the last thing in the queue. */
  #next: Hold | undefined
  /** The hold that lasts now. */
  #present: Hold | undefined

  constructor(readonly path: string) {}

  /** For a file that an earlier run of the app left open: it may hold half a change. */
  static leftOpen(path: string): DatabaseFile {
    const database = new DatabaseFile(path)
    database.#next = database.#present = {}
    return database
  }

  async open(): Promise<void> {
    if (this.#next?.isOpen) return
    await this.#enqueue(async hold => {
      await this.#ask('open', worker => worker.open(this.path))
      hold.isOpen = true
    })
  }

  run(sql: string, parameters: readonly SqlValue[] = []): Promise<SqlRow[]> {
    return this.#enqueue(() => this.#execute(sql, parameters, false))
  }

  transaction<T>(work: (statements: SqlStatements) => Promise<T>): Promise<T> {
    return this.#enqueue(async () => {
      let isOver = false
      const run = async (sql: string, parameters: readonly SqlValue[] = []) => {
        if (isOver) throw new Error(`A statement for ${this.path} came after the end of its transaction`)
        return this.#execute(sql, parameters, true)
      }
      await this.#execute('BEGIN', [], false)
      try {
        const result = await work({ run })
        await this.#execute('COMMIT', [], true)
        return result
      } catch (error) {
        await this.#ask('undo a transaction in', worker => worker.rollBack(this.path))
        throw error
      } finally {
        isOver = true
      }
    })
  }

  async close(): Promise<void> {
    const hold = this.#next
    if (!hold) return this.#present?.end
    this.#next = undefined
    hold.end = this.#inOrder(async () => {
      try {
        await this.#ask('close', worker => worker.close(this.path))
      } finally {
        this.#present = undefined
        openMarks.remove(this.path)
      }
    })
    await hold.end
  }

  /** For the file layer. Never waits for statements that themselves wait for it, as those after a closing do. */
  async letGo(): Promise<void> {
    const hold = this.#present
    if (hold && hold === this.#next) await this.close()
    else await hold?.end
  }

  #enqueue<T>(task: (hold: Hold) => Promise<T>): Promise<T> {
    const hold = this.#next ?? this.#take()
    return this.#inOrder(() => task(hold))
  }

  #take(): Hold {
    const hold: Hold = {}
    this.#next = hold
    this.#inOrder(() =>
      operate({ doing: `open ${this.path}`, takes: [this.path] }, async () => {
        this.#present = hold
        openMarks.add(this.path)
      }),
    )
    return hold
  }

  #execute(sql: string, parameters: readonly SqlValue[], inTransaction: boolean): Promise<SqlRow[]> {
    return this.#ask(`run "${sql.slice(0, 100)}" in`, worker =>
      worker.run(this.path, sql, parameters, inTransaction),
    )
  }

  async #ask<T>(doing: string, work: (worker: Remote<SqliteWorker>) => Promise<T>): Promise<T> {
    try {
      return await askSqlite(work)
    } catch (cause) {
      const { name, message } = cause as Error
      throw Object.assign(new Error(`Can't ${doing} ${this.path}: ${message}`, { cause }), {
        name: message === FULL ? 'QuotaExceededError' : name,
      })
    }
  }
}
