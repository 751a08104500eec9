/**
 * Tells whoever couldn't have something from the network when to try again. Browsers often don't notice that it is back, so
 * the answers of servers count, too.
 */

/** Milliseconds from one try to the next, while servers answer and what is missing still doesn't come. They get longer. */
const FIRST_PAUSE = 5000
const LONGEST_PAUSE = 60_000

const waiting = new Set<() => void>()
let pause = 0
let lastTry = 0

export const networkReturn = {
  /** Calls `tryAgain` until the returned function ends it. */
  wait(tryAgain: () => void): () => void {
    waiting.add(tryAgain)
    pause = 0
    return () => void waiting.delete(tryAgain)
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

addEventListener('online', networkReturn.tell)
