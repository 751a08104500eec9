/** Hears what somebody says. Only some browsers can, with a network and the person's permission. */

export interface Recognizer {
  /** Listens for one sentence; the language is a tag such as "en-GB". */
  start(language: string, listener: RecognizerListener): void
  /** The listener hears nothing more. */
  stop(): void
  isListening(): boolean
}

export type RecognizerListener = {
  /** Somebody speaks. */
  onStart(): void
  /** What may have been said, best guess first; empty when no words were understood. */
  onResult(sentences: string[]): void
  onError(reason: string): void
}

type Result = ArrayLike<{ transcript: string }>
type Recognition = {
  lang: string
  maxAlternatives: number
  onspeechstart?: () => void
  onresult?: (event: { results: ArrayLike<Result> }) => void
  onerror?: (event: { error: string }) => void
  onend?: () => void
  start(): void
  abort(): void
}

const GUESSES = 5

let current: Recognition | undefined

/** Nothing where the browser can't. */
export function findRecognizer(): Recognizer | undefined {
  const Recognition = (Reflect.get(window, 'SpeechRecognition') ??
    Reflect.get(window, 'webkitSpeechRecognition')) as (new () => Recognition) | undefined
  return (
    Recognition && {
      start: (language, listener) => start(new Recognition(), language, listener),
      stop,
      isListening: () => !!current,
    }
  )
}

/** The listener may start anew at once, which browsers allow only after the end: it hears of what happened then. */
function start(recognition: Recognition, language: string, listener: RecognizerListener): void {
  stop()
  current = recognition
  let tell = () => listener.onResult([])
  recognition.lang = language
  recognition.maxAlternatives = GUESSES
  recognition.onspeechstart = () => {
    if (current === recognition) listener.onStart()
  }
  recognition.onresult = ({ results }) => {
    const sentences = Array.from(results[0] ?? [], ({ transcript }) => transcript.trim())
    tell = () => listener.onResult(sentences)
  }
  recognition.onerror = ({ error }) => {
    if (error !== 'no-speech') tell = () => listener.onError(error)
  }
  recognition.onend = () => {
    if (current !== recognition) return
    current = undefined
    tell()
  }
  recognition.start()
}

function stop(): void {
  const stopped = current
  current = undefined
  stopped?.abort()
}
