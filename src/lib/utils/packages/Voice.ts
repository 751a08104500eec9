/** Listens to spoken commands with the browser's own recogniser. */
import { findRecognizer } from '../../../host/speech/Recognizer'
import type { Packages } from './contracts'

/** Of an error that means: nothing was understood. */
const NO_MATCH = '7'

/** What people can do something about, in place of the browser's codes. */
const REASONS: Partial<Record<string, string>> = {
  'not-allowed': '(no access to the microphone)',
  'service-not-allowed': '(no access to the microphone)',
  'audio-capture': '(no microphone found)',
  network: '(no connection)',
}

/** Nothing where the browser has no recogniser. */
export function loadVoice(): Packages['Voice'] | undefined {
  const recognizer = findRecognizer()
  if (!recognizer) return undefined
  const voice: Packages['Voice']['default'] = {
    isAvailable: async () => true,
    isRecognizing: async () => recognizer.isListening(),
    getSpeechRecognitionServices: async () => [],
    stop: async () => recognizer.stop(),
    async start(locale) {
      const fail = (code: string, message: string) => voice.onSpeechError?.({ error: { code, message } })
      recognizer.start(locale, {
        onStart: () => voice.onSpeechStart?.({}),
        onResult: value =>
          value.length > 0 ? voice.onSpeechResults?.({ value }) : fail(NO_MATCH, 'no match'),
        onError: reason => fail(reason, REASONS[reason] ?? reason),
      })
    },
  }
  return { default: voice }
}
