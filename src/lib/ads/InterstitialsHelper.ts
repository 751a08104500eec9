import type { ReactElement } from 'react'
import type { Page } from '../store/model/Page'

export type NoticeTimer = ReturnType<typeof setTimeout>

/** Advertisements that fill the screen. */
export class InterstitialsHelper {
  /** The system shows one over the app, which looks to the app as if the reader had left it. */
  static showingNativeInterstitial = false

  /** The notice that greets the reader, at once or after a delay, whose timer `onTimer` gets. */
  static getPrestitial(_onTimer: (timer: NoticeTimer) => void): void {}

  static resetTimer(timer: NoticeTimer): void {
    clearTimeout(timer)
  }

  /** Shows a notice that is due between the pages which the reader sees now and those before them. */
  static getInterstitialEpaper(_pages: Page[], _previousPages: Page[] = [], _isLastPage = false): void {}

  /** The notice that is due over a page; it calls back when it has opened and closed, and hands out its web view. */
  static async getAdOverPage(
    _page: Page,
    _onOpen: () => void,
    _onClose: () => void,
    _innerRef: (webView: unknown) => void,
  ): Promise<ReactElement | undefined> {
    return undefined
  }
}
