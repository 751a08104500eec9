/** Reads one text aloud, in chunks, and tells the app how far the voice is. */
import { speech } from '../../host/speech/Speech'
import { EventRegister } from '../core/EventRegister'
import { StringUtils } from '../utils/StringUtils'
import {
  checkVolume,
  getChunkedString,
  getIndexForNonWordCharacter,
  getPercentage,
  handleError,
  setLanguage,
  setRate,
} from './TTSUtils'

export class TTS {
  /** Of the app's own language. */
  locale = ''
  /** Of the language into which articles are translated. */
  #translationLocale = ''
  #isInitialized = false
  #maxChunkLength = 500

  #text = ''
  #chunks: string[] = []
  /** Of the chunks, by their places; a chunk that was read before has one that no voice reports. */
  #ids: string[] = []
  /** The place of the chunk that is being read. */
  #current = -1
  /** Where a resumed reading began in its first chunk. */
  #chunkDelta = 0
  #speakingId = ''
  #speaking = false
  #progress = 0
  /** The reading that is yet to be queued. Each new one, and each stop, overtakes it. */
  #starting?: object

  init(locale: string): void {
    this.locale = locale
    if (this.#isInitialized) return
    this.#isInitialized = true
    speech.listen({
      onStarted: id => this.#onStarted(id),
      onProgress: (_, start, length) => this.#onProgress(start, length),
      onFinished: id => {
        this.#chunkDelta = 0
        this.#onEnd(id)
      },
      onCancelled: id => this.#onEnd(id),
    })
  }

  setLocale(locale: string): void {
    this.locale = locale
  }

  /** Takes the code of a language into which articles are translated. */
  setLanguage(language: string): void {
    const english = StringUtils.isUSVelmoraDomain() ? 'en-US' : 'en-GB'
    this.#translationLocale = language === 'en' ? english : language
  }

  /** Characters; negative: a chunk for every part of a sentence. */
  setMaxChunkLength(length = 1000): void {
    this.#maxChunkLength = length
  }

  /** Of the last text too, from 0 to 1. */
  getReadingProgress(): number {
    return this.#progress
  }

  isSpeaking(): boolean {
    return this.#speaking
  }
  /** There is a text to read, and nothing was heard of it yet. */
  isStarting(): boolean {
    return !!this.#starting || (!this.#speaking && this.#ids.length > 0)
  }

  /**
   * Reads the text in place of the one before, from the word at `fromIndex`, a place in the chunked text. False when it
   * was overtaken while the voice got ready; fails when there is no voice for it. The voice follows the text, which can be a
   * translation.
   */
  async speak(text = '', fromIndex = 0, isTranslated = false): Promise<boolean> {
    const locale = (isTranslated && this.#translationLocale) || this.locale
    const reading = {}
    this.#starting = reading
    const steps = [() => speech.ready(), () => speech.stop(), checkVolume, () => setLanguage(locale), setRate]
    try {
      for (const step of steps) {
        const isRefused = (await step()) === false
        if (this.#starting !== reading) return false
        if (isRefused) return this.#fail()
      }
    } catch (error) {
      if (this.#starting !== reading) return false
      await handleError(error)
      return this.#starting === reading && this.#fail()
    }
    this.#starting = undefined
    this.#queue(text, fromIndex)
    return true
  }

  async stop(): Promise<void> {
    // Of what isn't queued yet, no voice tells the end.
    if (this.#starting) this.#endStart()
    await speech.stop()
  }

  #fail(): never {
    this.#endStart()
    throw new Error('impossible to start speaking')
  }

  #endStart(): void {
    this.#starting = undefined
    EventRegister.emit('TTS_ENGINE_STOPPED')
  }

  #queue(text: string, fromIndex: number): void {
    this.#initValues()
    this.#text = text
    this.#speakingId = StringUtils.getMd5(text)
    this.#chunks = getChunkedString(text, this.#maxChunkLength)
    let start = 0
    for (const [index, chunk] of this.#chunks.entries()) {
      const from = fromIndex - start
      start += chunk.length
      if (from >= chunk.length) {
        this.#ids.push(`already_spoke_utterance_${index}`)
        continue
      }
      const delta = from > 0 ? getIndexForNonWordCharacter(chunk, from) : 0
      if (from > 0) this.#chunkDelta = delta
      this.#ids.push(speech.speak(chunk.slice(delta)))
    }
  }

  #initValues(): void {
    this.#text = ''
    this.#chunkDelta = 0
    this.#current = -1
    this.#speaking = false
    this.#ids = []
  }

  #onStarted(id: string): void {
    this.#current = this.#ids.indexOf(id)
    if (this.#speaking || this.#current === -1) return
    this.#speaking = true
    EventRegister.emit('TTS_ENGINE_STARTED', { speaking: true, utteranceId: this.#speakingId })
  }

  #onProgress(start: number, length: number): void {
    const chunk = this.#chunks[this.#current]
    if (!this.#text || !chunk) return
    const before = this.#chunks.slice(0, this.#current).reduce((sum, { length }) => sum + length, 0)
    const location = before + start + this.#chunkDelta
    const end = location + length
    this.#progress = end / this.#text.length
    EventRegister.emit('TTS_ENGINE_PROGRESS', {
      location,
      end,
      length,
      utteranceId: this.#speakingId,
      progress: this.#progress,
      percentage: getPercentage(this.#progress),
      relativeProgress: (start + length) / chunk.length,
    })
  }

  #onEnd(id: string): void {
    if (id !== this.#ids.at(-1)) return
    this.#initValues()
    EventRegister.emit('TTS_ENGINE_STOPPED', { utteranceId: this.#speakingId })
  }
}
