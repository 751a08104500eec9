/**
 * Whether the reader has just touched a web document. The browser itself says so with each message that the document sends:
 * no script can claim it, and touches on the app or on other documents don't count.
 */
import { mayBeTouched } from './documentTouches.ts'
import { isEntered } from './frameFocus.ts'

/** Milliseconds that browsers give to a touch. */
const LIFETIME = 5000
/** All that one touch leads to comes as quickly as that. */
const BURST = 500

/** Nothing else can be touched then, whatever documents say. */
const isQuestionOpen = () => document.querySelector('[role=alertdialog]') !== null

let last = Number.NEGATIVE_INFINITY
for (const type of ['pointerup', 'keydown']) {
  const note = ({ isTrusted }: Event) => {
    if (isTrusted && !isQuestionOpen()) last = performance.now()
  }
  window.addEventListener(type, note, { capture: true, passive: true })
}

/** When he has last touched the app or a document in it, but for what he does while a question is open. */
export const lastTouch = (): number => last

let lastSign = Number.NEGATIVE_INFINITY
for (const type of ['pointerdown', 'wheel', 'keydown']) {
  const note = () => {
    if (!isQuestionOpen()) lastSign = performance.now()
  }
  window.addEventListener(type, note, { capture: true, passive: true })
}

/** The same with all that browsers don't count as a touch, such as scrolling. Documents can make it up. */
export const lastSignOfReader = (): number => lastSign

/** Missing in browsers that don't tell. */
type Told = MessageEvent & { userActivation?: Touched | null }

/** Lately, and at all. */
export type Touched = Pick<UserActivation, 'isActive' | 'hasBeenActive'>

/** The frame is that of the sender. */
export function touchOf(message: Told, frame: HTMLIFrameElement): Touched {
  const { userActivation } = message
  if (userActivation !== undefined) return userActivation ?? { isActive: false, hasBeenActive: false }
  // There a touch anywhere on the page is all that is known, and who has the focus.
  const hasFocus = document.activeElement === frame && (isEntered(frame) || mayBeTouched(frame))
  return { isActive: hasFocus && navigator.userActivation?.isActive !== false, hasBeenActive: hasFocus }
}

export class ReaderTouch {
  #given = Number.NEGATIVE_INFINITY
  #firstUse = Number.NEGATIVE_INFINITY

  /** A new one on the document. */
  note(): void {
    if (!isQuestionOpen()) last = performance.now()
    this.#firstUse = Number.NEGATIVE_INFINITY
  }

  /** On the page that has led to the document, which the browser doesn't count. */
  give(): void {
    this.#given = performance.now()
    this.#firstUse = Number.NEGATIVE_INFINITY
  }

  /** True for what the touch leads to. Later it would take another one. */
  use(isActive: boolean): boolean {
    const now = performance.now()
    if (!isActive && now - this.#given > LIFETIME) return false
    if (now - this.#firstUse > LIFETIME) this.#firstUse = now
    return now - this.#firstUse < BURST
  }
}
