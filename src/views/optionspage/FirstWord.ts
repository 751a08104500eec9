/** A silent line brings neither a page nor an error: whoever shows one hears of that here. */
import { AccessibilityInfo, Keyboard } from 'react-native'
import { patience } from '../../host/patience'
import { isUsingDocument } from '../../host/webview/frameFocus'
import type { NavigationState } from '../../host/webview/WebView'
import { EventRegister } from '../../lib/core/EventRegister'
import { strings } from '../../lib/core/Services'

/** Milliseconds from when the page is asked for until it says something. */
const PATIENCE = 8000
/** Milliseconds until readers who can't see the wheel hear of it: not every screen reader says that a frame loads. */
const UNSEEN_PATIENCE = 2000
/** The subject of what the reader is asked about it, until the page comes after all. */
export const SILENCE = 'silent page'

export class FirstWord {
  #timer?: ReturnType<typeof setTimeout>
  /** Once for each load. */
  #notice?: ReturnType<typeof setTimeout>
  /** The address of the page. */
  #opened = ''
  /** Where the reader goes from there takes the time that it takes. */
  #hasCome = false

  constructor(private readonly onSilence: () => void) {}

  /** For each state of a load. */
  follow({ loading, error }: NavigationState, opened = ''): void {
    if (opened !== this.#opened) this.end()
    this.#opened = opened
    if (loading) {
      if (this.#hasCome) return
      this.#listen()
      this.#notice ??= setTimeout(
        () => AccessibilityInfo.announceForAccessibility(strings('loading')),
        UNSEEN_PATIENCE * patience.factor,
      )
    } else if (error === undefined) this.come()
    else this.end()
  }

  /** The page has said something. */
  come(): void {
    this.end()
    this.#hasCome = true
  }

  #listen(): void {
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => {
      // It may have led him to a site that says nothing, where he logs in.
      if (Keyboard.isVisible() || isUsingDocument()) return this.#listen()
      // He can ask for it once more.
      this.#notice = undefined
      this.onSilence()
    }, PATIENCE * patience.factor)
  }

  /** Nobody waits for it any more. */
  end(): void {
    clearTimeout(this.#timer)
    clearTimeout(this.#notice)
    this.#notice = undefined
    this.#hasCome = false
    EventRegister.emit('WITHDRAW_ALERT', { subject: SILENCE })
  }
}
