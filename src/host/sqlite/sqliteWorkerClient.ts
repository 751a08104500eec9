/** The one worker in which all databases are open, started with the first of them. */
import { type Remote, wrap } from 'comlink'
import { serialQueue } from '../storage/serialQueue.ts'
import type { SqliteWorker } from './sqliteWorker.ts'

type Running = { remote: Remote<SqliteWorker>; end: () => void }

/**
 * Seconds that one task may take. A downloaded database can hold a view that never ends, and nothing but the end of the
 * worker stops that. Seconds in which the device slept don't count.
 */
export const patience = { seconds: 20 }

let running: Promise<Running> | undefined
/** One task at a time is with the worker, so that none is blamed for the time of another one. */
const inOrder = serialQueue()

/** Saves the first task the wait. */
export const startSqlite = () => askSqlite(async () => {})

/** Fails with a "TimeoutError" when the task is given up, and the worker with it. The next task gets a new one. */
export function askSqlite<T>(task: (worker: Remote<SqliteWorker>) => Promise<T>): Promise<T> {
  return inOrder(async () => {
    running ??= start()
    const worker = await running.catch(error => {
      running = undefined
      throw error
    })
    const limit = limitTime()
    try {
      return await Promise.race([task(worker.remote), limit.exceeded])
    } catch (error) {
      if (limit.isExceeded()) {
        worker.end()
        running = undefined
      }
      throw error
    } finally {
      limit.end()
    }
  })
}

// Some browsers keep a page that was left, and the worker with it, which would go on holding its files.
window.addEventListener('pagehide', async ({ persisted }) => {
  if (persisted) (await running)?.end()
})

async function start(): Promise<Running> {
  const worker = new Worker(new URL('./sqliteWorker.ts', import.meta.url), { type: 'module' })
  const remote = wrap<SqliteWorker>(worker)
  const failure = new Promise<never>((_, reject) => {
    worker.onerror = event => reject(new Error(`SQLite does not start: ${event.message}`))
  })
  try {
    await Promise.race([remote.start(), failure])
    return { remote, end: () => worker.terminate() }
  } catch (error) {
    worker.terminate()
    throw error
  }
}

function limitTime() {
  let seconds = 0
  let timer: ReturnType<typeof setInterval>
  const exceeded = new Promise<never>((_, reject) => {
    timer = setInterval(() => {
      seconds += 1
      if (seconds >= patience.seconds)
        reject(new DOMException(`it was not done after ${seconds} seconds`, 'TimeoutError'))
    }, 1000)
  })
  exceeded.catch(() => {})
  return {
    exceeded,
    isExceeded: () => seconds >= patience.seconds,
    end: () => clearInterval(timer),
  }
}
