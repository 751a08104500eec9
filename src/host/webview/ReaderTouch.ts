/**
 * Whether the reader has just touched a web document. Browsers only tell that he has touched something on the page: it may
 * have been the app's own button that closes the document.
 */

/** Milliseconds that browsers give to a touch. */
const LIFETIME = 5000
/** All that one touch leads to comes as quickly as that. */
const BURST = 500

const TOUCHES = ['pointerdown', 'pointerup', 'keydown']

/** The last one on the app's own views. */
let elsewhere = Number.NEGATIVE_INFINITY
for (const type of TOUCHES) {
  // Those that views repeat for the documents on them aren't the reader's.
  const note = ({ isTrusted }: Event) => {
    if (isTrusted) elsewhere = performance.now()
  }
  window.addEventListener(type, note, { capture: true, passive: true })
}

export class ReaderTouch {
  #time = Number.NEGATIVE_INFINITY
  #firstUse = Number.NEGATIVE_INFINITY

  /** The document tells it; nothing does in pages within it. */
  note(): void {
    this.#time = performance.now()
    this.#firstUse = Number.NEGATIVE_INFINITY
  }

  /** True for what the touch leads to. Later it would take another one. */
  use(): boolean {
    const now = performance.now()
    const isElsewhere = elsewhere > this.#time && now - elsewhere < LIFETIME
    if (isElsewhere || navigator.userActivation?.isActive === false) return false
    if (now - this.#firstUse > LIFETIME) this.#firstUse = now
    return now - this.#firstUse < BURST
  }
}
