/** Work on issues, and logins: a restart of the app or of an issue waits for them. Who starts one counts it, and its end. */
import { holdRestart, LONGEST_WAIT } from '../navigation/holdRestart'
import { LongTimer } from '../utils/LongTimer'

let pending = 0
holdRestart({ isGoingOn: () => pending > 0, mayNeverEnd: true })

const waiting = new Set<() => void>()

export function incrementPendingOperations(): void {
  pending++
}

export function decrementPendingOperations(): void {
  pending = Math.max(0, pending - 1)
  if (pending === 0) for (const end of waiting) end()
}

/** For downloads and updates, whether they succeed or not. */
export async function beforeRestart<Result>(work: Promise<Result>): Promise<Result> {
  incrementPendingOperations()
  return work.finally(decrementPendingOperations)
}

/** Resolves when none is left, at the latest after `timeout` milliseconds; 0 = no limit. */
export function createPendingOperationPromise(timeout = LONGEST_WAIT): Promise<void> {
  if (pending === 0) return Promise.resolve()
  return new Promise(resolve => {
    const timer = timeout > 0 ? new LongTimer(timeout, () => end()) : undefined
    const end = () => {
      waiting.delete(end)
      timer?.stop()
      resolve()
    }
    waiting.add(end)
    timer?.start()
  })
}
