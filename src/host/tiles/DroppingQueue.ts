/** A queue that answers also those whose tasks are dropped before their turn: they get nothing. */
import PQueue from 'p-queue'

export class DroppingQueue {
  readonly #queue: PQueue
  readonly #waiting = new Set<() => void>()

  constructor(concurrency: number, { autoStart = true } = {}) {
    this.#queue = new PQueue({ concurrency, autoStart })
  }

  /** Of the tasks that wait those with higher priorities begin earlier, and of equal ones those that came earlier. */
  add<Result>(task: () => Promise<Result>, priority = 0): Promise<Result | undefined> {
    return new Promise((resolve, reject) => {
      const drop = () => resolve(undefined)
      this.#waiting.add(drop)
      const begin = () => {
        this.#waiting.delete(drop)
        return task()
      }
      this.#queue.add(begin, { priority }).then(resolve, reject)
    })
  }

  /** What is under way goes on. */
  clear(): void {
    this.#queue.clear()
    const dropped = [...this.#waiting]
    this.#waiting.clear()
    for (const drop of dropped) drop()
  }

  start(): void {
    this.#queue.start()
  }
  pause(): void {
    this.#queue.pause()
  }
  get isPaused(): boolean {
    return this.#queue.isPaused
  }
  get concurrency(): number {
    return this.#queue.concurrency
  }
  set concurrency(concurrency: number) {
    this.#queue.concurrency = concurrency
  }
  /** Nothing waits or runs any more. */
  onIdle(): Promise<void> {
    return this.#queue.onIdle()
  }
}
