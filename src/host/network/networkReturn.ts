/**
 * Tells whoever couldn't have something from the network when to try again. Browsers often don't notice that it is back, so
 * the answers of servers count, too; and while the app asks for nothing else, what is missing is tried by itself.
 */

/** Milliseconds from one try to the next, while servers answer and what is missing still doesn't come. They get longer. */
const FIRST_PAUSE = 5000
const LONGEST_PAUSE = 60_000

/** The same while nothing else happens. */
const FIRST_REST = 15_000
const LONGEST_REST = 600_000

const waiting = new Set<() => void>()
let pause = 0
let lastTry = 0
let nextTry: ReturnType<typeof setTimeout> | undefined

export const networkReturn = {
  /** Calls `tryAgain` until the returned function ends it. */
  wait(tryAgain: () => void): () => void {
    waiting.add(tryAgain)
    pause = 0
    tryAfter(FIRST_REST)
    return () => {
      waiting.delete(tryAgain)
      if (waiting.size === 0) clearTimeout(nextTry)
    }
  },

  tell(): void {
    for (const tryAgain of [...waiting]) tryAgain()
  },

  /** A server has answered. */
  onAnswer(): void {
    if (Date.now() < lastTry + pause) return
    lastTry = Date.now()
    pause = Math.min(Math.max(FIRST_PAUSE, 2 * pause), LONGEST_PAUSE)
    networkReturn.tell()
  },
}

function tryAfter(rest: number): void {
  clearTimeout(nextTry)
  nextTry = setTimeout(() => {
    tryAfter(Math.min(2 * rest, LONGEST_REST))
    if (navigator.onLine) networkReturn.tell()
  }, rest)
}

addEventListener('online', networkReturn.tell)
