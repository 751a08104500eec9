/** The one worker in which all databases are open, started with the first of them. */
import { type Remote, wrap } from 'comlink'
import { startOnce } from '../startOnce.ts'
import type { SqliteWorker } from './sqliteWorker.ts'

export const sqliteWorker = startOnce(start)

async function start(): Promise<Remote<SqliteWorker>> {
  const worker = new Worker(new URL('./sqliteWorker.ts', import.meta.url), { type: 'module' })
  const remote = wrap<SqliteWorker>(worker)
  const failure = new Promise<never>((_, reject) => {
    worker.onerror = event => reject(new Error(`SQLite does not start: ${event.message}`))
  })
  try {
    await Promise.race([remote.start(), failure])
    return remote
  } catch (error) {
    worker.terminate()
    throw error
  }
}
