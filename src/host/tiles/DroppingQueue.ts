/** A queue that answers also those whose tasks are dropped before their turn: they get nothing. */
import PQueue from 'p-queue'

export class DroppingQueue {
  readonly #queue: PQueue
  readonly #waiting = new Set<() => void>()
  /** Of the tasks with names: what comes of them, and how important those are that wait. */
  readonly #answers = new Map<string, Promise<unknown>>()
  readonly #priorities = new Map<string, number>()

  constructor(concurrency: number, { autoStart = true } = {}) {
    this.#queue = new PQueue({ concurrency, autoStart })
  }

  /** Of the tasks that wait those with higher priorities begin earlier, and of equal ones those that came earlier. */
  add<Result>(task: () => Promise<Result>, priority = 0, id?: string): Promise<Result | undefined> {
    return new Promise((resolve, reject) => {
      const drop = () => resolve(undefined)
      this.#waiting.add(drop)
      const begin = () => {
        this.#waiting.delete(drop)
        return task()
      }
      this.#queue.add(begin, { priority, id }).then(resolve, reject)
    })
  }

  /** What is added again while it waits or runs is done once, and earlier if it has become more important. */
  addOnce<Result>(name: string, task: () => Promise<Result>, priority: number): Promise<Result | undefined> {
    const known = this.#answers.get(name) as Promise<Result | undefined> | undefined
    if (known) {
      if (priority > (this.#priorities.get(name) ?? Number.POSITIVE_INFINITY)) {
        this.#priorities.set(name, priority)
        this.#queue.setPriority(name, priority)
      }
      return known
    }
    this.#priorities.set(name, priority)
    const begin = () => {
      this.#priorities.delete(name)
      return task()
    }
    const answer = this.add(begin, priority, name).finally(() => {
      if (this.#answers.get(name) === answer) this.#answers.delete(name)
    })
    this.#answers.set(name, answer)
    return answer
  }

  /** What is under way goes on. */
  clear(): void {
    this.#queue.clear()
    const dropped = [...this.#waiting]
    this.#waiting.clear()
    for (const name of this.#priorities.keys()) this.#answers.delete(name)
    this.#priorities.clear()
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
