/**
 * Reads texts to people: they pause and go on, turn to the next article, and see a bar that says how far the voice is. It
 * also listens to spoken commands.
 */
import { getActivePSetup } from '../config/loadedSetups'
import { EventRegister } from '../core/EventRegister'
import { LoadingOverlay } from '../core/LoadingOverlay'
import { holdRestart } from '../navigation/holdRestart'
import { DeviceUtils } from '../utils/DeviceUtils'
import { TTS } from './TTS'
import { VoiceManager } from './VoiceManager'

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
  /** Shows that it waits for the person. */
  paused(): void
  setProgress(progress: number): void
}

export type PlayerProps = { onResume?: () => void; onPause?: () => void; onClose?: () => void }

type PendingStop = { promise: Promise<void>; end(): void; fail(reason: Error): void }

/** Characters by which a place is found again in a corrected text. */
const KNOWN_WORDS = 40

/** Of the overlay that waits for the voice. */
const WAIT = 'tts'

export class AudioManager {
  readonly tts = new TTS()
  readonly voiceManager = new VoiceManager()
  #text = ''
  #isTranslated = false
  /** Where the last word began. */
  #pausedIndex = 0
  #paused = false
  /** The person wants silence. */
  #userPaused = false
  /** The next text is read when it comes: the person has asked for that, or has turned on while one was being read. */
  #autoRestart = false
  /** The voice falls silent before it reads the next article. */
  #pendingStop?: PendingStop
  /** One screen can lie over another. */
  readonly #players: SpeechPlayer[] = []
  #isRegistered = false

  readonly #playerProps = {
    ref: (player: SpeechPlayer | null): (() => void) | undefined => {
      if (!player) return undefined
      this.#players.push(player)
      return () => {
        this.#players.splice(this.#players.indexOf(player), 1)
      }
    },
    onResume: (): void => {
      this.#userPaused = false
      this.ttsResume()
    },
    onPause: (): void => void this.ttsPause(true),
    onClose: (): void => void this.ttsStop(),
  }

  constructor() {
    holdRestart({ isGoingOn: () => this.#isInUse() })
    // Not every voice that was silenced is wanted again.
    holdRestart({ isGoingOn: () => this.#paused, mayNeverEnd: true })
  }

  /** Between two articles the voice is silent. */
  #isInUse(): boolean {
    return this.ttsIsSpeaking() || this.tts.isStarting() || (this.#autoRestart && !this.#paused)
  }

  get #player(): SpeechPlayer | undefined {
    return this.#players.at(-1)
  }

  async init(locale: string): Promise<void> {
    this.tts.setMaxChunkLength(getActivePSetup().textToSpeechChunkLength)
    this.tts.init(locale)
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

  setLocale(locale: string): void {
    this.tts.setLocale(locale)
  }

  /** Takes the code of a language into which articles are translated. */
  setLanguage(language: string): void {
    this.tts.setLanguage(language)
  }

  ttsIsPaused(): boolean {
    return this.#paused
  }
  ttsIsUserPaused(): boolean {
    return this.#userPaused
  }
  ttsIsSpeaking(): boolean {
    return this.tts.isSpeaking()
  }
  ttsIsAutoRestart(): boolean {
    return this.#autoRestart
  }

  /** Of the text that is being read, or is about to be. Its lines may end elsewhere. */
  ttsIsReading(text: string): boolean {
    return this.#text !== '' && inOneLine(this.#text) === inOneLine(text)
  }

  /** The text that is read has changed: the voice goes on with the same words, if they are still there. */
  ttsCorrect(text: string, isTranslated = false): Promise<void> {
    const next = this.#text.slice(this.#pausedIndex, this.#pausedIndex + KNOWN_WORDS)
    return this.ttsStart(text, isTranslated, next ? text.trim().indexOf(next) : 0)
  }

  /**
   * Reads a text from its beginning, in place of the one before. What goes wrong, the voice has told the person. A translated
   * article has a voice of its language.
   */
  async ttsStart(text: string, isTranslated = false, from = 0): Promise<void> {
    if (this.#pendingStop) await this.#pendingStop.promise.catch(() => {})
    this.#reset()
    this.#text = text.trim()
    this.#pausedIndex = Math.max(0, from)
    this.#isTranslated = isTranslated
    if (!this.#text) return
    // Rows of a list are read as the focus comes to them.
    LoadingOverlay.show(WAIT, { keepsFocus: true })
    await this.#speak().catch(() => LoadingOverlay.hide(WAIT))
  }

  async #speak(): Promise<void> {
    if (await this.tts.speak(this.#text, this.#pausedIndex, this.#isTranslated)) this.#player?.show()
  }

  /** `autoRestart`: another text follows as soon as it is there, if one was being read. Then another stop makes this one fail. */
  ttsStop(autoRestart = false): Promise<void> {
    this.#pendingStop?.fail(new Error('Another stop came first'))
    this.#pendingStop = undefined
    if (!autoRestart) return this.#stop()

    const pending = newPendingStop()
    this.#pendingStop = pending
    this.#stop(true).then(() => {
      pending.end()
      if (this.#pendingStop === pending) this.#pendingStop = undefined
    })
    return pending.promise
  }

  async #stop(autoRestart = false): Promise<void> {
    this.#autoRestart = autoRestart && (this.ttsIsSpeaking() || this.tts.isStarting())
    LoadingOverlay.hide(WAIT)
    await this.tts.stop().catch(() => {})
    this.#player?.hide()
  }

  /** `manual`: the person wants silence, also when nothing is being read. False when the voice goes on. */
  async ttsPause(manual = false): Promise<boolean> {
    if (this.#paused) return true
    this.#paused = true
    this.#userPaused = manual
    if (manual) this.#player?.paused()
    return this.tts.stop().then(
      () => true,
      () => false,
    )
  }

  /** Goes on with the last word; false when there is nothing to go on with. */
  async ttsResume(): Promise<boolean> {
    if (!this.#paused || !this.#text) return false
    this.#wake()
    await this.#speak().catch(() => {})
    return true
  }

  /** The person wants to hear a text that is yet to come. */
  ttsAwaitText(): void {
    this.#wake()
    this.#autoRestart = true
  }

  /** Reads the last words again. */
  async ttsWhat(): Promise<void> {
    if (await this.ttsPause()) await this.ttsResume()
  }

  /** Forgets the text, and that the person wanted silence. */
  async ttsDestroy(): Promise<void> {
    const stopped = this.#stop()
    this.#wake()
    this.#reset()
    this.#player?.initWithState({ progress: 0, playing: true, visible: false })
    await stopped
  }

  #reset(): void {
    this.#pausedIndex = 0
    this.#text = ''
  }

  #wake(): void {
    this.#paused = false
    this.#userPaused = false
  }

  // The bar under a text that is read

  ttsPlayerProps() {
    return this.#playerProps
  }

  /** Another screen may have drawn the bar anew since the voice fell silent. */
  ttsShowPlayer(): void {
    const isBegun = this.#userPaused || this.ttsIsSpeaking()
    const progress = isBegun ? this.tts.getReadingProgress() : 0
    this.#player?.initWithState({ progress, playing: !this.#userPaused, visible: true })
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

  // Spoken commands. The voice is silent meanwhile.

  /** With `loop` it listens for one after the other. False when it can't listen. */
  async srStart(loop = false): Promise<boolean> {
    await this.ttsPause()
    return this.voiceManager.start(loop)
  }

  async srStop(): Promise<void> {
    await this.ttsResume()
    await this.voiceManager.stop()
  }

  srIsRunning(): boolean {
    return this.voiceManager.isRunning()
  }

  srIsLooping(): boolean {
    return this.voiceManager.loop
  }
}

const inOneLine = (text: string) => text.trim().replace(/\s+/g, ' ')

function newPendingStop(): PendingStop {
  let [end, fail] = [() => {}, (_: Error) => {}]
  const promise = new Promise<void>((resolve, reject) => {
    end = resolve
    fail = reject
  })
  // Few of those who stop the voice wait for it.
  promise.catch(() => {})
  return { promise, end, fail }
}
