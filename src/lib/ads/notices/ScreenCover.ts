/**
 * A notice that fills the screen, from its request until it goes. What comes under it meanwhile would count as seen, and could
 * be over before anybody sees it.
 */

/** Milliseconds until it has to be open: a page that is silent keeps nothing else away. */
const PATIENCE = 10_000

export class ScreenCover {
  static readonly #all = new Set<ScreenCover>()
  static readonly #waiting = new Set<() => void>()

  static async untilNone(): Promise<void> {
    while (ScreenCover.#all.size > 0) await new Promise<void>(resolve => ScreenCover.#waiting.add(resolve))
  }

  readonly #limit = setTimeout(() => this.end(), PATIENCE)

  constructor() {
    ScreenCover.#all.add(this)
  }

  /** From now on it stays for as long as the reader lets it, however late it has come. */
  open(): void {
    clearTimeout(this.#limit)
    ScreenCover.#all.add(this)
  }

  end(): void {
    clearTimeout(this.#limit)
    ScreenCover.#all.delete(this)
    if (ScreenCover.#all.size > 0) return
    for (const goOn of ScreenCover.#waiting) goOn()
    ScreenCover.#waiting.clear()
  }
}
