/** Reads articles aloud, and goes on with the next one when the reader turns to it. */
import { sendFolivoxTTSEvent } from '../../../../lib/analytics/FolivoxAnalytics'
import { getAudio } from '../../../../lib/core/Services'
import type { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'

export class ArticleReading {
  constructor(private readonly manager: FolivoxArticleLayoutManager) {}

  /** It outlives the pager: who comes back to the article hears it go on. */
  get #status() {
    return this.manager.props.getNewspaperStatus()
  }

  /** The place of the article that is read aloud, or −1. */
  getLastTTSIndex(): number {
    return this.#status?.getLastTTSIndex() ?? -1
  }

  /** Speaks, or will go on by itself. */
  isActive(): boolean {
    const audio = getAudio()
    const isWaiting = audio.ttsIsPaused() && !audio.ttsIsUserPaused() && this.getLastTTSIndex() !== -1
    return audio.ttsIsSpeaking() || isWaiting
  }

  readonly startTTS = (onSwipe = false): void => {
    const { list } = this.manager
    const text = this.manager.getCurrentPane()?.getText()
    if (!text || !list.current || list.current.isAd()) return
    this.#status?.setLastTTSIndex(list.currentPosition)
    getAudio().ttsStart(text)
    if (!onSwipe) this.#report('TTS_ENGINE_STARTED')
  }

  readonly stopTTS = (onSwipe = false): void => {
    this.#status?.resetLastTTSIndex()
    getAudio().ttsStop(onSwipe)
    if (!onSwipe) this.#report('TTS_ENGINE_STOPPED')
  }

  readonly toggleTTS = (): void => {
    if (getAudio().ttsIsSpeaking()) this.stopTTS()
    else this.startTTS()
  }

  readonly whatTTS = (): void => {
    getAudio().ttsWhat()
  }

  #report(action: 'TTS_ENGINE_STARTED' | 'TTS_ENGINE_STOPPED'): void {
    const params = this.manager.getEventParams(this.manager.list.current)
    if (params) sendFolivoxTTSEvent(action, ...params)
  }

  /** The reader has turned to the article at this place. A text that is yet to be translated is read when it comes. */
  follow(index: number, toTranslate: boolean): void {
    const audio = getAudio()
    const lastIndex = this.getLastTTSIndex()
    if (index === lastIndex || this.manager.isAccessibilitySimulated()) return
    // The text of an article that the reader has passed by never came: the voice still waits for one.
    const isWaiting = lastIndex === -1 && audio.ttsIsAutoRestart()
    if (audio.ttsIsUserPaused() || (lastIndex === -1 && !isWaiting)) {
      audio.ttsDestroy()
      return
    }
    if (!isWaiting) this.stopTTS(true)
    if (audio.ttsIsAutoRestart() && !toTranslate) this.startTTS(true)
  }

  /** The text of the article at this place has come. */
  followText(index: number, text: string): void {
    const audio = getAudio()
    let isRead = this.manager.isAccessibilitySimulated()
    if (audio.ttsIsSpeaking() || (!audio.ttsIsPaused() && audio.ttsIsAutoRestart())) {
      audio.ttsStart(text)
      isRead = true
    } else if (audio.ttsIsUserPaused()) {
      audio.ttsShowPlayer()
    } else if (audio.ttsIsPaused()) {
      audio.ttsResume()
      isRead = true
    }
    if (isRead) this.#status?.setLastTTSIndex(index)
  }

  /** The pager goes away. */
  leave(): void {
    const audio = getAudio()
    if (audio.ttsIsSpeaking()) audio.ttsPause()
    else if (!audio.ttsIsPaused()) audio.ttsDestroy()
  }
}
