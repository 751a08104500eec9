/**
 * Browsers hand on whatever a document sends, and all else has to wait for it: one that sends without end would hold up the whole
 * app. What is still under way is dropped when its frame goes, which therefore has to go early.
 */

/**
 * Within so many milliseconds. Three fingers on a fast screen send some 400 in a second. And when the app has stood still, as behind a
 * print dialog, all that a lively page has told meanwhile comes at once.
 */
const LIMIT = 3000
const TIME = 10_000

export class MessageLimit {
  #begin = 0
  #count = 0

  constructor(private readonly most = LIMIT) {}

  /** One more has come. False once there are too many. */
  allowsNext(): boolean {
    const now = performance.now()
    if (now - this.#begin > TIME) {
      this.#begin = now
      this.#count = 0
    }
    this.#count += 1
    return this.#count <= this.most
  }
}
