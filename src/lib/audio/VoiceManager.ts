/**
 * Listens to spoken commands and hands them to the screen that is open. Somebody who drives can't press a button to be heard
 * again: what interrupts the listening, such as a call or a tunnel, ends it only until the network or the app is back.
 */
import { networkReturn } from '../../host/network/networkReturn'
import { translations } from '../../locale/translations'
import { EventRegister } from '../core/EventRegister'
import { HintKeys } from '../core/HintKeys'
import { ShortcutManager } from '../shortcuts/ShortcutManager'
import { NativeSettingsNavigation } from '../utils/NativeSettingsNavigation'
import { OptionalPackages } from '../utils/OptionalPackages'
import { PlatformUtils } from '../utils/PlatformUtils'

/** Errors in a row, with nobody speaking in between. */
const MAX_RESTART_RETRY = 5
/** Milliseconds from the first error to the next try. Each further pause is twice as long. */
const FIRST_PAUSE = 1000
/** Of an error that means: nothing was understood. */
const NO_MATCH = '7'
/** Of errors that no network ends: the app has no access to the microphone until the person gives it some. */
const REFUSALS = ['not-allowed', 'service-not-allowed']

const OPTIONS = { RECOGNIZER_ENGINE: 'GOOGLE', EXTRA_PARTIAL_RESULTS: true }

export class VoiceManager {
  readonly #recognizer = OptionalPackages.getVoice().Voice
  /** After one command it listens for the next. */
  loop = false
  #retry = 0
  #running = false
  #nextTry?: ReturnType<typeof setTimeout>
  /** After errors, until somebody could be heard. */
  #endWaiting?: () => void

  constructor() {
    if (!this.#recognizer) return
    Object.assign(this.#recognizer, {
      onSpeechStart: () => {
        this.#retry = 0
        this.#running = true
        this.#stopWaiting()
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
    clearTimeout(this.#nextTry)
    this.loop = loop
    try {
      if (!(await recognizer.isAvailable().catch(() => false))) {
        this.#explain(await recognizer.getSpeechRecognitionServices())
        return false
      }
      EventRegister.emit('CHANGE_VOICE_OVERLAY', { visible: true })
      await recognizer.start(translations.locale, OPTIONS)
      this.#running = true
      // It takes every touch, and nobody who drives can close it.
      EventRegister.emit('HIDE_HINT', { key: HintKeys.voiceRecognitionError().key })
      return true
    } catch {
      EventRegister.emit('CHANGE_VOICE_OVERLAY', { visible: false })
      return false
    }
  }

  async stop(): Promise<void> {
    this.#stopWaiting()
    this.#retry = 0
    await this.#rest()
  }

  async #rest(): Promise<void> {
    if (!this.#recognizer) return
    clearTimeout(this.#nextTry)
    this.#running = false
    this.loop = false
    EventRegister.emit('CHANGE_VOICE_OVERLAY', { visible: false })
    await this.#recognizer.stop().catch(() => {})
  }

  readonly #startAgain = async (): Promise<void> => {
    if (!this.#running && !(await this.start(true)) && this.loop) this.#waitForReturn()
  }

  #waitForReturn(code = ''): void {
    if (this.#endWaiting) return
    const endNetworkWait = REFUSALS.includes(code) ? undefined : networkReturn.wait(this.#startAgain)
    const listener = EventRegister.on('ON_STATE_CHANGE_GOING_FOREGROUND', this.#startAgain)
    this.#endWaiting = () => {
      endNetworkWait?.()
      EventRegister.rm(listener)
    }
  }

  #stopWaiting(): void {
    this.#endWaiting?.()
    this.#endWaiting = undefined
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
      this.#stopWaiting()
      if (this.loop) this.#startAgain()
      else this.start()
      return
    }
    if (!this.loop) {
      this.stop()
      return
    }
    this.#waitForReturn(code)
    if (this.#retry < MAX_RESTART_RETRY) {
      EventRegister.emit('SHOW_HINT', { config: HintKeys.voiceRecognitionError({ message }) })
      this.#nextTry = setTimeout(this.#startAgain, FIRST_PAUSE * 2 ** this.#retry)
      this.#retry += 1
    } else {
      this.#rest()
    }
  }

  async #onResults(result: { value?: string[] }): Promise<void> {
    this.#running = false
    this.#stopWaiting()
    try {
      const values = [...ShortcutManager.onVoiceRecognized(result)]
      EventRegister.emit('ON_VOICE_RECOGNITION', { values })
    } catch {
      // A command that fails doesn't keep the next one from being heard.
    }
    const isListening = () => this.#recognizer?.isRecognizing().catch(() => false)
    if (PlatformUtils.isIOS()) await this.#recognizer?.stop().catch(() => {})
    // The command may have been to stop listening.
    if (this.loop && !(await isListening()) && this.loop) this.#startAgain()
  }
}
