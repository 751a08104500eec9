/**
 * Something that is done for the reader, step by step. As soon as he wants something else it ends: whatever a step still
 * brings, nothing follows it. While he is on his way to another paper it rests, since that one may not be had.
 */
import { isOpeningPaper, untilPaperIsOpen } from './openPaper'

export class Errand {
  readonly #end = new AbortController()
  readonly #ended = new Promise<never>((_, reject) => this.onEnd(() => reject(this.#end.signal.reason)))

  constructor() {
    this.#ended.catch(() => {})
  }

  end(): void {
    this.#end.abort()
  }
  onEnd(listener: () => void): void {
    this.#end.signal.addEventListener('abort', listener)
  }

  /** Fails after the end, also when the work doesn't. */
  async step<Result>(work: Result | Promise<Result>): Promise<Result> {
    try {
      return await Promise.race([work, this.#ended])
    } finally {
      if (isOpeningPaper()) await Promise.race([untilPaperIsOpen(), this.#ended])
      this.#end.signal.throwIfAborted()
    }
  }

  /** Its steps, and what follows a failure. The end is none. */
  async run(steps: () => Promise<void>, recover?: (error: unknown) => Promise<void>): Promise<void> {
    try {
      await steps().catch(async error => {
        this.#end.signal.throwIfAborted()
        if (!recover) throw error
        await recover(error)
      })
    } catch (error) {
      if (!this.#end.signal.aborted) throw error
    }
  }
}
