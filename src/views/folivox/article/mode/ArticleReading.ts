/** Reads articles aloud, and goes on with the next one when the reader turns to it. */
import { sendFolivoxTTSEvent } from '../../../../lib/analytics/FolivoxAnalytics'
import { getAudio, getFolivoxConfig } from '../../../../lib/core/Services'
import { getArticleId } from '../../../../lib/store/model/articleIds'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'

type Voice =
  | 'reads'
  /** The article's text is not there yet. */
  | 'follows'
  /** The article was left: who comes back hears the voice go on. */
  | 'interrupted'
  /** The reader wants silence. */
  | 'silenced'
  | 'rests'

const NOTHING_READ = -1

export class ArticleReading {
  constructor(private readonly manager: FolivoxArticleLayoutManager) {}

  /** It outlives the pager. */
  get #status() {
    return this.manager.props.getNewspaperStatus()
  }

  #voice(): Voice {
    const audio = getAudio()
    if (audio.ttsIsUserPaused()) return 'silenced'
    if (audio.ttsIsSpeaking()) return 'reads'
    if (audio.ttsIsPaused()) return 'interrupted'
    if (!audio.ttsIsAutoRestart()) return 'rests'
    // A voice that has got the next text takes a moment to begin.
    return this.#hasRead() ? 'reads' : 'follows'
  }

  #isRead(article: EPaperArticle): boolean {
    return this.#status?.getLastTTSIndex() === getArticleId(article)
  }

  #hasRead(): boolean {
    return (this.#status?.getLastTTSIndex() ?? NOTHING_READ) !== NOTHING_READ
  }

  /** The open article: a translation can fail, or the reader has gone back to the paper's own text. */
  #isTranslated(): boolean {
    const config = getFolivoxConfig()
    const language = config.isTranslationAvailable() && config.currentTranslationLanguage
    return !!language && !!this.manager.getCurrentPane()?.isTranslated(language)
  }

  /** Speaks, or will go on by itself. */
  isActive(): boolean {
    const voice = this.#voice()
    return voice === 'reads' || (voice === 'interrupted' && this.#hasRead())
  }

  readonly startTTS = (onSwipe = false): void => {
    const { current } = this.manager.list
    const pane = this.manager.getCurrentPane()
    if (!pane?.isTextMode() || !current || current.isAd()) return
    const text = pane.getText()
    if (text) {
      this.#status?.setLastTTSIndex(getArticleId(current))
      getAudio().ttsStart(text, this.#isTranslated())
    } else getAudio().ttsAwaitText()
    if (!onSwipe) this.#report('TTS_ENGINE_STARTED')
  }

  readonly stopTTS = (onSwipe = false): void => {
    this.#status?.resetLastTTSIndex()
    getAudio().ttsStop(onSwipe)
    if (!onSwipe) this.#report('TTS_ENGINE_STOPPED')
  }

  readonly toggleTTS = (): void => {
    const audio = getAudio()
    const isAboutToRead = audio.tts.isStarting() || this.#voice() === 'follows'
    if (audio.ttsIsSpeaking() || isAboutToRead) this.stopTTS()
    else this.startTTS()
  }

  readonly whatTTS = (): void => {
    getAudio().ttsWhat()
  }

  #report(action: 'TTS_ENGINE_STARTED' | 'TTS_ENGINE_STOPPED'): void {
    const params = this.manager.getEventParams(this.manager.list.current)
    if (params) sendFolivoxTTSEvent(action, ...params)
  }

  /** The reader has turned to the article. A text that is yet to be translated is read when it comes. */
  follow(article: EPaperArticle, toTranslate: boolean): void {
    if (this.#isRead(article) || this.manager.isAccessibilitySimulated()) return
    const voice = this.#voice()
    if (voice === 'silenced' || (voice !== 'follows' && !this.#hasRead())) {
      getAudio().ttsDestroy()
      return
    }
    // The text of an article that the reader has passed by never came: the voice still waits for one.
    if (voice !== 'follows') this.stopTTS(true)
    if (getAudio().ttsIsAutoRestart() && !toTranslate) this.startTTS(true)
  }

  /** The article's text has come, maybe once more in a larger pane: then the voice goes on where it is. */
  followText(article: EPaperArticle, text: string): void {
    const audio = getAudio()
    const voice = this.#voice()
    // In the contents the voice may have read something else.
    const isSameText = audio.ttsIsReading(text)
    const isKept = isSameText || this.manager.isAccessibilitySimulated()
    if (voice === 'silenced' && isKept) audio.ttsShowPlayer()
    // Translated meanwhile: who goes on would hear the text that is no longer there.
    else if (voice === 'silenced') audio.ttsDestroy()
    else if (voice === 'interrupted' && this.#isRead(article) && isSameText) audio.ttsResume()
    else if (voice === 'reads' && isSameText) audio.ttsShowPlayer()
    else if (voice !== 'rests' && this.#isRead(article)) audio.ttsCorrect(text, this.#isTranslated())
    else if (voice !== 'rests') audio.ttsStart(text, this.#isTranslated())
    const isRead = this.manager.isAccessibilitySimulated() || (voice !== 'rests' && voice !== 'silenced')
    if (isRead) this.#status?.setLastTTSIndex(getArticleId(article))
  }

  /** The pager goes away. When it is only built anew, as in a turned device, the voice reads on. */
  leave(isBuiltAnew: boolean): void {
    if (isBuiltAnew) return
    const voice = this.#voice()
    if (voice === 'reads') getAudio().ttsPause()
    if (voice === 'follows' || voice === 'rests') getAudio().ttsDestroy()
  }
}
