/** Reads texts to people: they pause and go on, turn to the next article, and see a bar that says how far the voice is. */
import { EventRegister } from '../core/EventRegister'
import { LoadingOverlay } from '../core/LoadingOverlay'
import { getActivePSetup } from '../core/Services'
import { DeviceUtils } from '../utils/DeviceUtils'
import { TTS } from './TTS'

export type PlayerState = {
  /** From 0 to 1. */
  progress: number
  playing: boolean
  visible: boolean
}

/** The bar, which a screen draws under its text. */
export type SpeechPlayer = {
  initWithState(state: PlayerState): void
  show(): void
  hide(): void
  /** Shows that the voice reads. */
  playing(): void
  setProgress(progress: number): void
}

export type PlayerProps = { onResume?: () => void; onPause?: () => void; onClose?: () => void }

/** Of the overlay that waits for the voice. */
const WAIT = 'tts'

export class TTSManager {
  readonly tts = new TTS()
  #text = ''
  /** Where the last word began. */
  #pausedIndex = 0
  #paused = false
  /** The person wants silence. */
  #userPaused = false
  /** A text was being read when the person turned to the next one. */
  #autoRestart = false
  #player?: SpeechPlayer
  #isRegistered = false

  readonly #playerProps = {
    ref: (player: SpeechPlayer | null): void => {
      this.#player = player ?? undefined
    },
    onResume: (): void => {
      this.#userPaused = false
      this.resume()
    },
    onPause: (): void => void this.pause(true),
    onClose: (): void => void this.stop(),
  }

  initTTS(locale: string): void {
    this.tts.setMaxChunkLength(getActivePSetup().textToSpeechChunkLength)
    this.tts.init(locale)
  }

  register(): void {
    if (this.#isRegistered) return
    this.#isRegistered = true
    EventRegister.on('TTS_ENGINE_STARTED', () => this.#onStarted())
    EventRegister.on('TTS_ENGINE_STOPPED', () => this.#onStopped())
    EventRegister.on('TTS_ENGINE_PROGRESS', ({ location, progress, percentage }) => {
      this.#pausedIndex = location
      if (percentage >= 100) this.#autoRestart = false
      this.#player?.setProgress(progress)
    })
  }

  setLanguage(language: string): void {
    this.tts.setLanguage(language)
  }

  setLocale(locale: string): void {
    this.tts.setLocale(locale)
  }

  isAutoRestart(): boolean {
    return this.#autoRestart
  }

  isSpeaking(): boolean {
    return this.tts.isSpeaking()
  }

  isPaused(): boolean {
    return this.#paused
  }

  isUserPaused(): boolean {
    return this.#userPaused
  }

  /** Reads a text from its beginning, or goes on with it. What goes wrong, the voice has told the person. */
  async start(text: string, resume = false): Promise<void> {
    if (!resume) this.#reset()
    this.#text = text.trim()
    if (!this.#text) return
    if (!resume) LoadingOverlay.show(WAIT)
    try {
      if (await this.tts.speak(this.#text, this.#pausedIndex)) this.#player?.show()
    } catch {
      if (!resume) LoadingOverlay.hide(WAIT)
    }
  }

  async stop(autoRestart = false): Promise<void> {
    this.#autoRestart = autoRestart && this.isSpeaking()
    LoadingOverlay.hide(WAIT)
    await this.tts.stop().catch(() => {})
    this.#player?.hide()
  }

  /** `manual`: the person wants silence. False when the voice goes on. */
  async pause(manual = false): Promise<boolean> {
    if (this.#paused) return true
    this.#paused = true
    this.#userPaused = manual
    return this.tts.stop().then(
      () => true,
      () => false,
    )
  }

  /** Goes on with the last word; false when there is nothing to go on with. */
  async resume(): Promise<boolean> {
    if (!this.#paused || !this.#text) return false
    this.#wake()
    await this.start(this.#text, true)
    return true
  }

  /** Reads the last words again. */
  async what(): Promise<void> {
    if (await this.pause()) await this.resume()
  }

  /** Forgets the text, and that the person wanted silence. */
  async destroy(): Promise<void> {
    const stopped = this.stop()
    this.#wake()
    this.#reset()
    this.#player?.initWithState({ progress: 0, playing: true, visible: false })
    await stopped
  }

  getPlayerProps() {
    return this.#playerProps
  }

  /** Another screen may have drawn the bar anew since the voice fell silent. */
  showPlayer(): void {
    if (!this.#userPaused) this.#player?.show()
    else
      this.#player?.initWithState({ progress: this.tts.getReadingProgress(), playing: false, visible: true })
  }

  #reset(): void {
    this.#pausedIndex = 0
    this.#text = ''
  }

  #wake(): void {
    this.#paused = false
    this.#userPaused = false
  }

  #onStarted(): void {
    LoadingOverlay.hide(WAIT)
    // The voice takes longer than the eye, for which the screen would have stayed awake.
    DeviceUtils.idleScreenTimerDelay?.stop()
    DeviceUtils.disableIdleTimer()
    if (!this.#player) return
    this.#wake()
    this.#player.show()
    this.#player.playing()
  }

  #onStopped(): void {
    LoadingOverlay.hide(WAIT)
    DeviceUtils.enableIdleTimer()
    if (!this.#paused) this.#player?.hide()
  }
}
