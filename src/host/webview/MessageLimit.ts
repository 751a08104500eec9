/**
 * Browsers hand on whatever a document sends, and all else has to wait for it: one that sends without end would hold up the whole
 * app. What is still under way is dropped when its frame goes, which therefore has to go early.
 */

/** Within so many milliseconds. What fingers do on a document comes a few hundred times at most. */
const LIMIT = 1000
const TIME = 3000

export class MessageLimit {
  #begin = 0
  #count = 0

  /** One more has come. False once there are too many. */
  allowsNext(): boolean {
    const now = performance.now()
    if (now - this.#begin > TIME) {
      this.#begin = now
      this.#count = 0
    }
    this.#count += 1
    return this.#count <= LIMIT
  }
}
