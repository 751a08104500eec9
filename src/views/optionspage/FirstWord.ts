/** A silent line brings neither a page nor an error: whoever shows one hears of that here. */
import { Keyboard } from 'react-native'
import { patience } from '../../host/patience'
import { isUsingDocument } from '../../host/webview/frameFocus'
import type { NavigationState } from '../../host/webview/WebView'
import { OptionspageUtils } from '../../lib/config/OptionspageUtils'
import { EventRegister } from '../../lib/core/EventRegister'

/** Milliseconds from when the page is asked for until it says something. */
const PATIENCE = 8000
/** The subject of what the reader is asked about it, until the page comes after all. */
export const SILENCE = 'silent page'

export class FirstWord {
  #timer?: ReturnType<typeof setTimeout>

  constructor(private readonly onSilence: () => void) {}

  /** For each state of a load. Where the reader goes from the page that was opened takes the time that it takes. */
  follow({ url, loading }: NavigationState, opened = ''): void {
    this.end()
    if (!loading) EventRegister.emit('WITHDRAW_ALERT', { subject: SILENCE })
    if (loading && OptionspageUtils.isSamePage(url, opened)) this.#listen()
  }

  #listen(): void {
    this.#timer = setTimeout(() => {
      // It may have led him to a site that says nothing, where he logs in.
      if (Keyboard.isVisible() || isUsingDocument()) this.#listen()
      else this.onSilence()
    }, PATIENCE * patience.factor)
  }

  /** It has come, or nobody waits for it any more. */
  end(): void {
    clearTimeout(this.#timer)
  }
}
