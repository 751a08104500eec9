/** Reading aloud and listening. */
import { speech } from '../../host/speech/Speech'
import { EventRegister } from '../core/EventRegister'
import { StringUtils } from '../utils/StringUtils'
import type { PlayerProps } from './Player'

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
  /** Another text takes the place of the one that was stopped. */
  #autoRestart = false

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

  /** `autoRestart`: another text follows as soon as it is there, if one was being read. */
  async ttsStop(autoRestart = false): Promise<void> {
    this.#autoRestart = autoRestart && (this.#autoRestart || this.ttsIsSpeaking())
    this.#silence(IDLE)
  }

  /** `manual`: the person wants silence, also when nothing is being read. */
  async ttsPause(manual = false): Promise<void> {
    this.#silence({ ...this.#reading, state: manual ? 'pausedByUser' : 'paused' })
  }

  /** Goes on with the last word; false when there is nothing to go on with. */
  async ttsResume(): Promise<boolean> {
    const { text, position } = this.#reading
    if (!text || !this.ttsIsPaused()) return false
    this.#read(text, position)
    return true
  }

  /** Reads the last words again. */
  async ttsWhat(): Promise<void> {
    await this.ttsPause()
    await this.ttsResume()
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

  ttsIsAutoRestart(): boolean {
    return this.#autoRestart
  }

  // The bar under a text that is read. It has no state to show yet.

  ttsShowPlayer(): void {}
  ttsPlayerProps(): PlayerProps {
    return {}
  }

  /** Listens for spoken commands; with `loop` for one after the other. */
  srStart(_loop = false): void {}
  srStop(): void {}

  #silence(reading: Reading): void {
    const wasSpeaking = this.ttsIsSpeaking()
    this.#reading = reading
    speech.stop()
    if (wasSpeaking) EventRegister.emit('TTS_ENGINE_STOPPED')
  }

  async #read(text: string, from: number): Promise<void> {
    const reading: Reading = { text, position: from, state: 'speaking' }
    this.#reading = reading
    EventRegister.emit('TTS_ENGINE_STARTED', { speaking: true, utteranceId: from })
    await speech.read(text.slice(from), {
      language: this.locale,
      onWord(start) {
        reading.position = from + start
      },
    })
    if (this.#reading !== reading) return
    this.#reading = IDLE
    this.#autoRestart = false
    EventRegister.emit('TTS_ENGINE_STOPPED')
  }
}
