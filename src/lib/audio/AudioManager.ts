/** Reading aloud and listening. */
import { speech } from '../../host/speech/Speech'
import { StringUtils } from '../utils/StringUtils'

const IDLE = { text: '', position: 0, state: 'idle' } as const

type Reading = {
  text: string
  /** Where the last word began. */
  position: number
  state: 'idle' | 'speaking' | 'paused' | 'pausedByUser'
}

export class AudioManager {
  /** The language that texts are read in. */
  locale = ''
  #reading: Reading = IDLE

  async init(locale: string): Promise<void> {
    this.locale = locale
  }

  setLocale(locale: string): void {
    this.locale = locale
  }

  /** Takes the code of a language into which articles are translated. */
  setLanguage(language: string): void {
    const english = StringUtils.isUSVelmoraDomain() ? 'en-US' : 'en-GB'
    this.setLocale(language === 'en' ? english : language)
  }

  /** Reads a text from its beginning, in place of the one before. */
  async ttsStart(text: string): Promise<void> {
    if (text.trim()) this.#read(text.trim(), 0)
  }

  async ttsStop(): Promise<void> {
    this.#reading = IDLE
    speech.stop()
  }

  /** `manual`: the person wants silence, also when nothing is being read. */
  async ttsPause(manual = false): Promise<void> {
    this.#reading = { ...this.#reading, state: manual ? 'pausedByUser' : 'paused' }
    speech.stop()
  }

  /** Goes on with the last word; false when there is nothing to go on with. */
  async ttsResume(): Promise<boolean> {
    const { text, position } = this.#reading
    if (!text || !this.ttsIsPaused()) return false
    this.#read(text, position)
    return true
  }

  /** Also forgets that the person wanted silence. */
  ttsDestroy(): Promise<void> {
    return this.ttsStop()
  }

  ttsIsPaused(): boolean {
    return this.#reading.state === 'paused' || this.ttsIsUserPaused()
  }

  ttsIsUserPaused(): boolean {
    return this.#reading.state === 'pausedByUser'
  }

  ttsIsSpeaking(): boolean {
    return this.#reading.state === 'speaking'
  }

  async #read(text: string, from: number): Promise<void> {
    const reading: Reading = { text, position: from, state: 'speaking' }
    this.#reading = reading
    await speech.read(text.slice(from), {
      language: this.locale,
      onWord(start) {
        reading.position = from + start
      },
    })
    if (this.#reading === reading) this.#reading = IDLE
  }
}
