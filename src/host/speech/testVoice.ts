/** For tests: takes the place of the browser's voices, and reads as many words as it is told to. */
import { vi } from 'vitest'

type Event = { name?: string; charIndex?: number; error?: string }
type Handler = (event: Event) => void

class Utterance {
  onstart?: Handler
  onboundary?: Handler
  onend?: Handler
  onerror?: Handler
  constructor(readonly text: string) {}
}

export class TestVoice extends EventTarget {
  /** What it was given to read, piece by piece. */
  readonly texts: string[] = []
  #current?: Utterance
  #words: RegExpExecArray[] = []
  #hasStarted = false
  /** A voice that tells nothing counts as silent. */
  isSilent = false
  #life?: ReturnType<typeof setInterval>

  constructor(private readonly languages = ['en-GB', 'it-IT']) {
    super()
    vi.stubGlobal('speechSynthesis', this)
    vi.stubGlobal('SpeechSynthesisUtterance', Utterance)
  }

  getVoices() {
    return this.languages.map(lang => ({ lang, name: lang, localService: true, default: false }))
  }

  speak(utterance: Utterance): void {
    if (this.#current) throw new Error('A second text in the browser is lost when the first is cancelled')
    this.texts.push(utterance.text)
    this.#current = utterance
    this.#words = [...utterance.text.matchAll(/\S+/g)]
    this.#hasStarted = false
    this.#life = setInterval(() => {
      if (!this.isSilent) utterance.onboundary?.({ name: 'sentence' })
    }, 500)
  }

  /** Browsers tell the end of a dropped text some time later. */
  cancel(): void {
    const dropped = this.#leave()
    setTimeout(() => dropped?.onerror?.({ error: 'interrupted' }))
  }

  /** Reads on, and tells each word as it begins. */
  read(words = Number.POSITIVE_INFINITY): void {
    for (let left = words; left > 0 && this.#current; left--) {
      const current = this.#current
      this.start()
      const word = this.#words.shift()
      if (word) current.onboundary?.({ name: 'word', charIndex: word.index })
      if (this.#words.length === 0 && this.#current === current) this.end()
    }
  }

  start(): void {
    if (this.#hasStarted) return
    this.#hasStarted = true
    this.#current?.onstart?.({})
  }

  end(): void {
    this.#leave()?.onend?.({})
  }

  refuse(): void {
    this.#leave()?.onerror?.({ error: 'not-allowed' })
  }

  /** As a screen reader does that has something to say. */
  interrupt(): void {
    this.#leave()?.onerror?.({ error: 'interrupted' })
  }

  #leave(): Utterance | undefined {
    clearInterval(this.#life)
    const left = this.#current
    this.#current = undefined
    return left
  }
}
