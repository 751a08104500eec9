/**
 * A frame with the page for texts, which asks for its text whenever it has loaded.
 *
 * The browser starts frames in a process of their own, and that takes longer than all the rest of showing a text. So one can
 * be ready before there is a text. It serves a single document, and moves to its place as it is; until then nothing of it is
 * drawn or read aloud.
 */
import { stillness } from '../animation/stillness.ts'
import { isWebKit } from '../device/engine.ts'
import { offline } from '../offline/Offline.ts'
import { parseTextRequest } from './bridgeMessages.ts'
import { loadWithoutOrigin } from './pageFrame.ts'
import { type DocumentKind, NO_RIGHTS, sandboxOf } from './rights.ts'

/** Lies in `public/`. */
const TEXT_PAGE = '/document.html'
/** Milliseconds for the page to come from the server, and to speak once anything has come. */
const PATIENCE_WITH_SERVER = 1000
const PATIENCE_WITH_PAGE = 150
/** Milliseconds for a server that is the only one to have the page, and until it is asked again after its first failure. */
const PATIENCE_WITH_ONLY_SERVER = 10_000
const FIRST_PAUSE = 1000
/** Milliseconds from there to the page that takes the text. */
const PATIENCE_ON_THE_WAY = 5000
/** Milliseconds for a page that was ready to take its text. */
const PATIENCE = 2000
/** Milliseconds after which the next frame is made ready, whatever else the app does. */
const LATEST_PREPARATION = 3000

/**
 * `coming`: the page has said nothing so far. `leading on`: it has its rights, and leads on to where the text will be.
 * `ready`: the text can come.
 */
type Phase = 'coming' | 'leading on' | 'ready'

export class TextFrame {
  readonly element = document.createElement('iframe')
  /** Given only to the page that the app has opened, which names it. The text can read it: the next page has another one. */
  #key = ''
  #phase: Phase = 'coming'
  #line?: MessagePort
  #onAsked?: (line: MessagePort) => void
  /** The one in which the text is. Moved, the frame gets another one. */
  #window: Window | null = null
  /** The text has led back to the app's page. It could keep the server's from coming again and again. */
  #hasReturned = false
  /** Grows with each failure. */
  #pause = FIRST_PAUSE
  #alarm?: ReturnType<typeof setTimeout>

  constructor(
    readonly kind: DocumentKind,
    /** Of its frame. */
    readonly policy: string,
  ) {
    this.element.allow = policy
    this.element.addEventListener('load', this.#onLoad)
    window.addEventListener('message', this.#onMessage)
    window.addEventListener('online', this.#loadMissing)
    this.#load()
  }

  /** The service worker can have the page. */
  get #isKept(): boolean {
    return !this.#hasReturned && navigator.serviceWorker?.controller != null
  }

  /** Nothing of the text, nor of what follows it, has loaded yet. */
  get isOpening(): boolean {
    return this.#phase !== 'ready'
  }

  /** The line leads to the document alone. Another one comes when the document loads itself anew. */
  onAsked(answer: (line: MessagePort) => void): void {
    this.#onAsked = answer
    if (!this.#line) return
    answer(this.#line)
    // Systems that are short of memory end what isn't seen, and tell nobody.
    this.#setAlarm(PATIENCE, this.#load)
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

  /**
   * From the server and without an origin, so that the browser gives it a process of its own: a text that is busy then doesn't
   * hold up the app. Where the server doesn't answer in time, the page comes from the device.
   */
  readonly #load = () => {
    if (this.#isKept && !navigator.onLine) return this.#loadKept()
    this.#open(NO_RIGHTS)
    if (this.#isKept) this.#setAlarm(PATIENCE_WITH_SERVER, this.#loadKept)
    else this.#setAlarm(PATIENCE_WITH_ONLY_SERVER, this.#load)
  }

  /** The service worker answers only for pages of the app's origin. This one leaves it at once. */
  readonly #loadKept = () => {
    const { element } = this
    const { parentNode, nextSibling } = element
    // Some browsers load nothing more into a frame whose server hasn't answered: it begins anew.
    element.remove()
    this.#open(sandboxOf(this.kind))
    parentNode?.insertBefore(element, nextSibling)
  }

  #open(sandbox: string) {
    const { element } = this
    this.#phase = 'coming'
    this.#line = undefined
    // A swipe that begins in a document which the browser is about to replace would never end: the list under it stands still for good.
    element.style.pointerEvents = 'none'
    element.setAttribute('sandbox', sandbox)
    this.#key = crypto.randomUUID()
    const address = new URL(`${TEXT_PAGE}?${this.#key}`, location.href).href
    // A second address in `src` would be a step for the system's Back.
    if (element.contentWindow) element.contentWindow.location.replace(address)
    else element.src = address
  }

  #setAlarm(time: number, act: () => void) {
    clearTimeout(this.#alarm)
    this.#alarm = setTimeout(act, time)
  }

  /** What has come may be the browser's own page about an error, which nobody should see. */
  readonly #onLoad = () => {
    if (this.#phase === 'ready') return loadWithoutOrigin(this.element)
    const isFromServer = this.element.getAttribute('sandbox') === NO_RIGHTS
    if (this.#phase !== 'coming' || !isFromServer) return
    this.element.style.visibility = 'hidden'
    this.#setAlarm(PATIENCE_WITH_PAGE, this.#isKept ? this.#loadKept : this.#askLater)
  }

  /** The server is asked again after a while. */
  readonly #askLater = () => {
    this.#setAlarm(this.#pause, this.#load)
    this.#pause *= 2
  }

  /** Until the app is kept on the device, its page can't come without a network. */
  readonly #loadMissing = () => {
    if (this.#phase === 'coming') this.#load()
  }

  readonly #onMessage = (event: MessageEvent) => {
    const { source, ports } = event
    // What others send isn't even unpacked.
    const request = source === this.element.contentWindow && parseTextRequest(event.data)
    if (!request) return
    // It has loaded itself anew, or was moved. Nobody knows any more what is there.
    if (this.#phase === 'ready') {
      this.#hasReturned ||= source === this.#window
      this.#load()
    } else if (request.key !== this.#key) return
    else if (request.wants === 'rights') this.#giveRights()
    else if (ports[0]) this.#take(ports[0])
  }

  /** Until the text comes, only the app's own page is there. By a line the answer could overtake them. */
  #giveRights() {
    this.#setAlarm(PATIENCE_ON_THE_WAY, this.#load)
    this.#phase = 'leading on'
    this.element.setAttribute('sandbox', sandboxOf(this.kind))
    this.element.contentWindow?.postMessage('You have your rights.', '*')
  }

  /**
   * What is there keeps its rights. Whatever it leads to gets none. In WebKit the players in the text would lose theirs too:
   * there the service worker takes the app's origin away from where the text leads.
   */
  #take(line: MessagePort) {
    clearTimeout(this.#alarm)
    Object.assign(this.element.style, { visibility: '', pointerEvents: '' })
    this.#phase = 'ready'
    this.#window = this.element.contentWindow
    if (!isWebKit || !offline.guardsPages()) this.element.setAttribute('sandbox', NO_RIGHTS)
    this.#line = line
    this.#onAsked?.(line)
  }
}

/** The policy of the texts to come, for each who expects some. */
const expected = new Set<{ policy: string }>()
let ready: TextFrame | undefined
let shelf: ShadowRoot | undefined

/** Keeps a frame ready until the returned function is called. */
export function expectTexts(policy: string): () => void {
  const expectation = { policy }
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
  // On a slow phone that takes longer than all the rest of closing a text.
  await new Promise(resolve => requestIdleCallback(resolve, { timeout: LATEST_PREPARATION }))
  const [next] = expected
  if (!next || ready) return
  ready = new TextFrame('text', next.policy)
  shelf ??= newShelf()
  shelf.append(ready.element)
}

/** Not drawn, and no part of the page for whoever looks through its frames. */
function newShelf(): ShadowRoot {
  const place = document.body.appendChild(document.createElement('div'))
  place.hidden = true
  return place.attachShadow({ mode: 'closed' })
}

/**
 * The one that is ready, if its document may do the same. Moved while it is still on its way to where the text will be,
 * Chromium might never draw it.
 */
export function takeFrame(kind: DocumentKind, policy: string): TextFrame {
  const isReady = ready?.isOpening === false && ready.kind === kind && ready.policy === policy
  if (!ready || !isReady) return new TextFrame(kind, policy)
  const taken = ready
  ready = undefined
  return taken
}
