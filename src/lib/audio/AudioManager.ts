/** How the app reads texts aloud and listens to spoken commands. */
import { TTSManager } from './TTSManager'
import { VoiceManager } from './VoiceManager'

type PendingStop = { promise: Promise<void>; end(): void; fail(reason: Error): void }

export class AudioManager {
  readonly ttsManager = new TTSManager()
  readonly voiceManager = new VoiceManager()
  /** The voice falls silent before it reads the next article. */
  #pendingStop?: PendingStop

  async init(locale: string): Promise<void> {
    this.ttsManager.initTTS(locale)
    this.ttsManager.register()
  }

  setLocale(locale: string): void {
    this.ttsManager.setLocale(locale)
  }

  /** Takes the code of a language into which articles are translated. */
  setLanguage(language: string): void {
    this.ttsManager.setLanguage(language)
  }

  /** Reads a text from its beginning, in place of the one before. */
  async ttsStart(text: string): Promise<void> {
    if (this.#pendingStop) await this.#pendingStop.promise.catch(() => {})
    await this.ttsManager.start(text)
  }

  /** `autoRestart`: another text follows as soon as it is there, if one was being read. Then another stop makes this one fail. */
  ttsStop(autoRestart = false): Promise<void> {
    this.#pendingStop?.fail(new Error('Another stop came first'))
    this.#pendingStop = undefined
    if (!autoRestart) return this.ttsManager.stop()

    const pending = newPendingStop()
    this.#pendingStop = pending
    this.ttsManager.stop(true).then(() => {
      pending.end()
      if (this.#pendingStop === pending) this.#pendingStop = undefined
    })
    return pending.promise
  }

  /** `manual`: the person wants silence, also when nothing is being read. */
  ttsPause(manual = false): Promise<boolean> {
    return this.ttsManager.pause(manual)
  }

  /** Goes on with the last word; false when there is nothing to go on with. */
  ttsResume(): Promise<boolean> {
    return this.ttsManager.resume()
  }

  /** Reads the last words again. */
  ttsWhat(): Promise<void> {
    return this.ttsManager.what()
  }

  /** Also forgets that the person wanted silence. */
  ttsDestroy(): Promise<void> {
    return this.ttsManager.destroy()
  }

  ttsIsPaused(): boolean {
    return this.ttsManager.isPaused()
  }

  ttsIsUserPaused(): boolean {
    return this.ttsManager.isUserPaused()
  }

  ttsIsSpeaking(): boolean {
    return this.ttsManager.isSpeaking()
  }

  ttsIsAutoRestart(): boolean {
    return this.ttsManager.isAutoRestart()
  }

  // The bar under a text that is read.

  ttsShowPlayer(): void {
    this.ttsManager.showPlayer()
  }

  ttsPlayerProps() {
    return this.ttsManager.getPlayerProps()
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
