/** A one-shot timer for delays of minutes, made of steps that no system cuts short or puts off. */
import { JSUtils } from './JSUtils'

export class LongTimer {
  /** The longest step, in milliseconds. */
  static readonly _THRESHOLD = 60_000

  readonly _id = JSUtils.generateId()
  _running = false
  private timer?: ReturnType<typeof setTimeout>
  /** Ends the step under way; `passed` tells whether its whole time is over. */
  private wake?: (passed: boolean) => void

  constructor(
    readonly _mills: number,
    readonly _onFinish?: () => void,
  ) {}

  /** Begins the whole delay anew, also while it runs. */
  start(): this {
    this.stop()
    this._execution()
    return this
  }

  stop(): void {
    this._running = false
    this._resetTimer()
  }

  async _execution(): Promise<void> {
    this._running = true
    for (let left = this._mills; left > 0; left -= LongTimer._THRESHOLD) {
      if (!(await this._runTimeout(Math.min(left, LongTimer._THRESHOLD)))) return
    }
    // Before the callback, which may start the timer again.
    this._running = false
    try {
      this._onFinish?.()
    } catch {
      // Whoever waits for the end reports its own failures.
    }
  }

  _runTimeout(duration: number): Promise<boolean> {
    this._resetTimer()
    return new Promise(resolve => {
      this.wake = resolve
      this.timer = setTimeout(() => resolve(true), duration)
    })
  }

  _resetTimer(): void {
    clearTimeout(this.timer)
    this.wake?.(false)
  }
}
