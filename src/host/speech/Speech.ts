/**
 * Reads texts aloud with the device's own voices, one after the other.
 *
 * A browser that is silenced forgets what was waiting and tells nobody, so the queue is kept here and the browser gets one
 * short piece at a time. Voices fall silent without a word, too: those from the network after some 14 seconds, all of them
 * during a call. The reading then waits at its place, and asks from time to time for the rest.
 */
import { isWebKit } from '../device/engine.ts'
import { type Piece, piecesOf } from './pieces'
import { chooseVoice } from './voices'

export type SpeechListener = {
  onStarted(id: string): void
  /** A word is being read. Of voices that report none, the last one of each piece. */
  onProgress(id: string, start: number, length: number): void
  onFinished(id: string): void
  onCancelled(id: string): void
}

export interface Speech {
  /** Fails with the code "no_engine" where there are no voices. */
  ready(): Promise<void>
  /** There is one listener; a new one takes its place. */
  listen(listener: SpeechListener): void
  /** Queues a text and gives the id by which the listener hears of it. */
  speak(text: string): string
  /** Drops the text that is being read and all that wait; the listener has heard of each before this resolves. */
  stop(): Promise<void>
  /** For the texts that are queued from now on. Fails when no voice speaks the language. */
  setLanguage(code: string): Promise<void>
  /** 1 is a voice's usual speed. */
  setRate(rate: number): Promise<void>
  /** Asks the system for voices, which a browser can't. */
  requestInstallation(): Promise<void>
  /** 0 is silence. Browsers don't tell. */
  getVolume(): Promise<number>
}

export class SpeechError extends Error {
  constructor(readonly code: 'no_engine' | 'no_language' | 'no_installation') {
    super(`Speech: ${code}`)
  }
}

type Utterance = {
  id: string
  pieces: Piece[]
  isStarted: boolean
  voice?: SpeechSynthesisVoice
  rate: number
}

/** Milliseconds from the app's start in which the browser finds its voices. */
const VOICES_WAIT = 2000
/** Milliseconds until a voice that was asked to speak has begun. */
const LONGEST_START = 10_000
/** Milliseconds that no voice needs for a character at the usual speed, beside a pause of its own. */
const SLOWEST_CHARACTER = 120
const LONGEST_PAUSE = 5000
/** Milliseconds in which a screen reader has said its word. */
const INTERRUPTION = 1500
/** Milliseconds. A voice that is silent for longer doesn't come back. */
const LONGEST_CALL = 3_600_000
/** Characters. What a voice didn't get through is cut into shorter pieces, but not into single words. */
const SHORTEST_PIECE = 40

const engine = () => window.speechSynthesis as SpeechSynthesis | undefined
const voices = () => engine()?.getVoices() ?? []
const firstVoices = waitForVoices()

let listener: SpeechListener | undefined
let queue: Utterance[] = []
/** Browsers never tell the end of an utterance that nobody holds any more. */
let current: SpeechSynthesisUtterance | undefined
let watchdog: ReturnType<typeof setTimeout> | undefined
/** One of the texts in the queue was heard, at least in part. */
let hasSpoken = false
let silentSince: number | undefined
let lastId = 0
let voice: SpeechSynthesisVoice | undefined
let rate = 1

export const speech: Speech = {
  async ready() {
    if (voices().length === 0) await firstVoices
    if (voices().length === 0) throw new SpeechError('no_engine')
  },
  listen(newListener) {
    listener = newListener
  },
  speak(text) {
    lastId += 1
    if (queue.length === 0) hasSpoken = false
    const id = `utterance_${lastId}`
    queue.push({ id, pieces: piecesOf(text), isStarted: false, voice, rate })
    queueMicrotask(goOn)
    return id
  },
  async stop() {
    drop()
  },
  async setLanguage(code) {
    voice = chooseVoice(voices(), code)
    if (!voice) throw new SpeechError('no_language')
  },
  async setRate(newRate) {
    rate = newRate
  },
  async requestInstallation() {
    throw new SpeechError('no_installation')
  },
  getVolume: async () => 1,
}

if (isWebKit) window.addEventListener('click', speakAtClick, true)

/**
 * iPhones let nothing speak that hasn't spoken during a tap before. The texts come later than that: at the first tap an empty
 * one takes their place.
 */
function speakAtClick({ isTrusted }: Event): void {
  if (!isTrusted) return
  window.removeEventListener('click', speakAtClick, true)
  if (!engine()) return
  engine()?.speak(new SpeechSynthesisUtterance(''))
  engine()?.cancel()
}

/** Some browsers look for them only when they are first asked. */
function waitForVoices(): Promise<void> {
  if (voices().length > 0) return Promise.resolve()
  return new Promise(resolve => {
    engine()?.addEventListener('voiceschanged', () => resolve(), { once: true })
    setTimeout(resolve, engine() ? VOICES_WAIT : 0)
  })
}

function goOn(): void {
  const [utterance] = queue
  if (!utterance || current) return
  const piece = utterance.pieces.shift()
  if (piece) {
    read(utterance, piece)
    return
  }
  begin(utterance)
  queue.shift()
  listener?.onFinished(utterance.id)
  goOn()
}

function read(utterance: Utterance, { text, start }: Piece): void {
  const spoken = new SpeechSynthesisUtterance(text)
  current = spoken
  spoken.voice = utterance.voice ?? null
  spoken.lang = utterance.voice?.lang ?? ''
  spoken.rate = utterance.rate

  let hasBegun = false
  /** Where the last word began. */
  let place: number | undefined
  const tell = (word?: RegExpExecArray | null) => {
    if (!word) return
    place = word.index
    silentSince = undefined
    listener?.onProgress(utterance.id, start + word.index, word[0].length)
  }
  const end = () => {
    begin(utterance)
    if (place === undefined) tell(/\S+(?=\s*$)/.exec(text))
    // Whoever heard of the last word may have stopped the reading.
    if (current !== spoken) return
    rest()
    if (isWebKit) inNextTask(goOn)
    else goOn()
  }
  const wait = () => {
    silentSince ??= Date.now()
    if (!hasSpoken || Date.now() - silentSince > LONGEST_CALL) return drop()
    const left = text.slice(place)
    const longest = hasBegun ? Math.max(SHORTEST_PIECE, left.length / 2) : left.length
    const from = start + (place ?? 0)
    // Of a text that was read to its last word, only the end wasn't told.
    const isRead = place !== undefined && !/\s\S/.test(left)
    const pieces = isRead ? [] : piecesOf(left, longest)
    utterance.pieces.unshift(...pieces.map(piece => ({ ...piece, start: from + piece.start })))
    rest()
    engine()?.cancel()
    goOn()
  }
  /** Of an utterance that was dropped, browsers still tell the end. */
  const follow =
    <E>(react: (event: E) => void) =>
    (event: E) => {
      if (current !== spoken) return
      hasBegun = true
      hasSpoken = true
      watch(wait, LONGEST_PAUSE + (text.length * SLOWEST_CHARACTER) / Math.min(utterance.rate, 1))
      react(event)
    }

  spoken.onstart = follow(() => {
    begin(utterance)
  })
  spoken.onboundary = follow(({ name, charIndex }: SpeechSynthesisEvent) => {
    if (name === 'sentence') return
    const word = /\S+/g
    word.lastIndex = charIndex
    tell(word.exec(text))
  })
  spoken.onend = follow(end)
  spoken.onerror = follow(({ error }: SpeechSynthesisErrorEvent) => {
    if (error === 'interrupted' || error === 'canceled') watch(wait, INTERRUPTION)
    // Refused before the first tap, or out of reach: what follows would fare no better.
    else drop()
  })
  watch(wait, LONGEST_START)
  engine()?.speak(spoken)
}

/** WebKit loses what it gets while it tells an end. Its timers wait long when the screen is off, messages don't. */
function inNextTask(run: () => void): void {
  const { port1, port2 } = new MessageChannel()
  port1.onmessage = run
  port2.postMessage(undefined)
}

function begin(utterance: Utterance): void {
  if (utterance.isStarted) return
  utterance.isStarted = true
  listener?.onStarted(utterance.id)
}

function watch(react: () => void, milliseconds: number): void {
  clearTimeout(watchdog)
  watchdog = setTimeout(react, milliseconds)
}

function rest(): void {
  clearTimeout(watchdog)
  current = undefined
}

function drop(): void {
  const dropped = queue
  queue = []
  silentSince = undefined
  rest()
  engine()?.cancel()
  for (const { id } of dropped) listener?.onCancelled(id)
}
