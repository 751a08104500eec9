/** Listens to spoken commands and hands them to the screen that is open. */
import { EventRegister } from '../core/EventRegister'
import { HintKeys } from '../core/HintKeys'
import { getLocaleConfig } from '../core/Services'
import { ShortcutManager } from '../shortcuts/ShortcutManager'
import { NativeSettingsNavigation } from '../utils/NativeSettingsNavigation'
import { OptionalPackages } from '../utils/OptionalPackages'
import { PlatformUtils } from '../utils/PlatformUtils'

/** Errors in a row, with nobody speaking in between. */
const MAX_RESTART_RETRY = 5
/** Of an error that means: nothing was understood. */
const NO_MATCH = '7'

const OPTIONS = { RECOGNIZER_ENGINE: 'GOOGLE', EXTRA_PARTIAL_RESULTS: true }

export class VoiceManager {
  readonly #recognizer = OptionalPackages.getVoice().Voice
  /** After one command it listens for the next. */
  loop = false
  #retry = 0
  #running = false

  constructor() {
    if (!this.#recognizer) return
    Object.assign(this.#recognizer, {
      onSpeechStart: () => {
        this.#retry = 0
        this.#running = true
        EventRegister.emit('ON_VOICE_RECOGNITION_START')
      },
      onSpeechEnd: () => {
        this.#running = false
      },
      onSpeechError: ({ error }: { error?: { code?: unknown; message?: unknown } }) =>
        this.#onError(String(error?.code), String(error?.message ?? '')),
      onSpeechResults: (result: { value?: string[] }) => this.#onResults(result),
    })
  }

  isRunning(): boolean {
    return this.#running
  }

  /** Whether it listens. */
  async start(loop = false): Promise<boolean> {
    const recognizer = this.#recognizer
    if (!recognizer) return false
    this.loop = loop
    try {
      if (!(await recognizer.isAvailable().catch(() => false))) {
        this.#explain(await recognizer.getSpeechRecognitionServices())
        return false
      }
      EventRegister.emit('CHANGE_VOICE_OVERLAY', { visible: true })
      await recognizer.start(getLocaleConfig().getCurrentLocale(), OPTIONS)
      this.#running = true
      return true
    } catch {
      EventRegister.emit('CHANGE_VOICE_OVERLAY', { visible: false })
      return false
    }
  }

  async stop(): Promise<void> {
    if (!this.#recognizer) return
    this.#running = false
    this.#retry = 0
    this.loop = false
    EventRegister.emit('CHANGE_VOICE_OVERLAY', { visible: false })
    await this.#recognizer.stop().catch(() => {})
  }

  #explain(services: readonly string[]): void {
    const isMissing = PlatformUtils.isAndroid() && services.length === 0
    EventRegister.emit(
      'SHOW_HINT',
      isMissing
        ? {
            config: HintKeys.voiceRecognitionNoServices(),
            onActionPress: NativeSettingsNavigation.appInputMethodSettings,
          }
        : { config: HintKeys.voiceRecognitionSomethingWrong() },
    )
  }

  #onError(code: string, message: string): void {
    if (!this.#running) return
    this.#running = false
    if (code === NO_MATCH) {
      this.start(this.loop)
    } else if (this.loop && this.#retry < MAX_RESTART_RETRY) {
      EventRegister.emit('SHOW_HINT', { config: HintKeys.voiceRecognitionError({ message }) })
      this.#retry += 1
      this.start(this.loop)
    } else {
      this.stop()
    }
  }

  async #onResults(result: { value?: string[] }): Promise<void> {
    this.#running = false
    try {
      const values = [...ShortcutManager.onVoiceRecognized(result)]
      EventRegister.emit('ON_VOICE_RECOGNITION', { values })
    } catch {
      // A command that fails doesn't keep the next one from being heard.
    }
    const isListening = () => this.#recognizer?.isRecognizing().catch(() => false)
    if (PlatformUtils.isIOS()) await this.#recognizer?.stop().catch(() => {})
    // The command may have been to stop listening.
    if (this.loop && !(await isListening()) && this.loop) this.start(true)
  }
}
