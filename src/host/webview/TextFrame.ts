/**
 * A frame with the page for texts, which asks for its text whenever it has loaded.
 *
 * The browser starts frames in a process of their own, and that takes longer than all the rest of showing a text. So one can
 * be ready before there is a text. It serves a single document, and moves to its place as it is; until then nothing of it is
 * drawn or read aloud.
 */
import { stillness } from '../animation/stillness.ts'
import { parseTextRequest } from './bridgeMessages.ts'
import { loadInFrame, newFrame } from './sandbox.ts'

/** Lies in `public/`. */
const TEXT_PAGE = '/document.html'
/** Milliseconds for a page that was ready to take its text. */
const PATIENCE = 2000

export class TextFrame {
  readonly element = newFrame()
  /** Given only to the page that the app has opened, which names it. */
  readonly #key = crypto.randomUUID()
  #line?: MessagePort
  #onAsked?: (line: MessagePort) => void
  #alarm?: ReturnType<typeof setTimeout>

  /** What the document may do beside showing itself, as a permissions policy. */
  constructor(readonly features: string) {
    this.element.allow = features
    window.addEventListener('message', this.#onMessage)
    window.addEventListener('online', this.#loadMissing)
    this.#load()
  }

  /**
   * The page has to come as one of the app's own, or it would not come without a network: the service worker takes the
   * origin away from it.
   */
  #load() {
    const hasWorker = navigator.serviceWorker?.controller != null
    loadInFrame(this.element, `${TEXT_PAGE}?${this.#key}`, { keepsOrigin: hasWorker })
  }

  /** The line leads to the document alone. Another one comes when the document loads itself anew. */
  onAsked(answer: (line: MessagePort) => void): void {
    this.#onAsked = answer
    if (!this.#line) return
    answer(this.#line)
    // Systems that are short of memory end what isn't seen, and tell nobody.
    this.#alarm = setTimeout(() => this.#load(), PATIENCE)
  }

  /** The page has its text. */
  confirm(): void {
    clearTimeout(this.#alarm)
  }

  close(): void {
    clearTimeout(this.#alarm)
    window.removeEventListener('message', this.#onMessage)
    window.removeEventListener('online', this.#loadMissing)
    this.element.remove()
  }

  /** Until the app is kept on the device, its page can't come without a network. */
  readonly #loadMissing = () => {
    if (!this.#line) this.#load()
  }

  readonly #onMessage = ({ source, data, ports: [line] }: MessageEvent) => {
    if (source !== this.element.contentWindow || !line || parseTextRequest(data) !== this.#key) return
    this.#line = line
    this.#onAsked?.(line)
  }
}

/** What the documents to come may do, for each who expects some. */
const expected = new Set<{ features: string }>()
let ready: TextFrame | undefined
let shelf: ShadowRoot | undefined

/** Keeps a frame ready until the returned function is called. */
export function expectDocuments(features: string): () => void {
  const expectation = { features }
  expected.add(expectation)
  prepareFrame()
  return () => {
    expected.delete(expectation)
    if (expected.size > 0) return
    ready?.close()
    ready = undefined
  }
}

/** Unless there is one, or nobody expects a document. Browsers that can't move a frame as it is have no use for it. */
export async function prepareFrame(): Promise<void> {
  if (!('moveBefore' in Element.prototype)) return
  await stillness.wait()
  const [next] = expected
  if (!next || ready) return
  ready = new TextFrame(next.features)
  shelf ??= newShelf()
  shelf.append(ready.element)
}

/** Not drawn, and no part of the page for whoever looks through its frames. */
function newShelf(): ShadowRoot {
  const place = document.body.appendChild(document.createElement('div'))
  place.hidden = true
  return place.attachShadow({ mode: 'closed' })
}

/** The one that is ready, if its document may do the same. */
export function takeFrame(features: string): TextFrame {
  if (ready?.features !== features) return new TextFrame(features)
  const taken = ready
  ready = undefined
  return taken
}
