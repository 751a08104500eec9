/**
 * A frame for one document, apart from the app and its storage, and the line to the bridge that the document carries.
 * A page without a bridge is only shown: the app learns that it has loaded, and no more.
 */
import { back } from '../back/Back.ts'
import { keys } from '../keys/Keys.ts'
import { COLOR_SCHEME } from '../launch/appPage.ts'
import { nameOf } from '../launch/sites.ts'
import { offline } from '../offline/Offline.ts'
import { TOUCH_RULE_CHANGED } from '../touch/Touch.ts'
import { type Greeting, type News, type Order, parseGreeting, parseNews } from './bridgeMessages.ts'
import { FramePointers } from './FramePointers.ts'
import type { FrameContent } from './frameContent.ts'
import { focusFrame, forgetFocus, hasHadFocus, isEntered, keepFocusFrom, watchFocus } from './frameFocus.ts'
import { MessageLimit } from './MessageLimit.ts'
import { loadPage, newFrame } from './pageFrame.ts'
import { ReaderTouch, type Touched, touchOf } from './ReaderTouch.ts'
import { type DocumentKind, isAllowed } from './rights.ts'
import { prepareFrame, type TextFrame, takeFrame } from './TextFrame.ts'
import { touchRule } from './touchRule.ts'

export type FrameSettings = {
  /** For those who can't see the document; its own title when not given. */
  label?: string
  /** Run before the document's own scripts, and once it has loaded. */
  earlyScripts: string[]
  lateScripts: string[]
  scrolls: boolean
  kind: DocumentKind
  /** Of the frame. */
  policy: string
}

export type FrameEvents = {
  /** Comes before all others, and more than once: its page is there. A file never is. */
  onThere?(): void
  /** The same without a file, or a page that can't be had. For one without a bridge its server is asked whether it is there. */
  onArrived?(): void
  /** Another document comes, one that the shown one has opened by itself. */
  onReplaced(): void
  onProgress(progress: number): void
  onLoaded(): void
  onFailed(): void
  /** The server answers with a page, but with this error status. */
  onRefused(statusCode: number): void
  onTitle?(title: string): void
  onText(text: string): void
  onLeave(request: LeaveRequest): void
  /** The reader has followed a link to another part of the document. */
  onJumped?(): void
  /** It has taken the focus from under what the reader types, and has to go. */
  onFocusStolen?(): void
  /** It has kept the app or the reader from all else, and is gone. */
  onFlood?(): void
}

export type LeaveRequest = Extract<News, { type: 'leave' }> & { isByHand: boolean }

/** The progress of a load from which on the document needs nothing over it any more. */
export const READABLE = 0.9

/** With a colour scheme of its own the frame of a text would get an opaque ground. */
const STYLE = 'position:absolute;inset:0;width:100%;height:100%;border:0;color-scheme:normal'
const PROGRESS = { greeted: 0.3, ready: 0.7, readable: READABLE }
/** For a server to say that it is there, however often it is asked. */
const PATIENCE = 2000
/** Without a word of a page; the next one is twice as long, and so on. */
const FIRST_SILENCE = 1000
const LONG_SILENCE = 4000
/** Among a server's status codes. */
const FIRST_ERROR = 400

export class DocumentFrame {
  readonly touch = new ReaderTouch()
  #element = newFrame()
  /** In place of that one, for a document that is given as a text. */
  #textFrame?: TextFrame
  readonly #settings: FrameSettings
  readonly #events: FrameEvents
  #pointers = new FramePointers(this.#element)
  #url: string
  /** Nobody but the document that the app has sent here can have spoken or loaded. */
  #isFirst = true
  #line?: MessagePort
  /** Of the last document that has presented itself. */
  #latest?: MessagePort
  /** Orders for a document that is still on its way. */
  #waiting?: Order[] = []
  #isClosed = false
  readonly #limit = new MessageLimit()
  /** Nothing has come so far. */
  #silence?: ReturnType<typeof setTimeout>
  #hasLedOn = false
  /** Those of all documents, when this frame was new: its first one makes none. */
  readonly #stepsBefore = back.documentSteps()
  /** With which an advertisement's first page came. Browsers tell it only of pages from the app's own server. */
  #status = 0
  readonly #answers = new PerformanceObserver(list => {
    const [answer] = list.getEntriesByName(this.#url) as PerformanceResourceTiming[]
    this.#status = answer?.responseStatus ?? this.#status
  })
  /** Whether the first page's server is there. */
  #answer?: Promise<ServerAnswer>
  #unwatchFocus = () => {}
  /** The reader has touched the document that was there before, and so has led to this one. */
  #isLedOn = false

  constructor(address: string, settings: FrameSettings, events: FrameEvents) {
    this.#url = address
    this.#settings = settings
    this.#events = events
  }

  /** The address of the document that is there now; empty when the document could have made it up. */
  get url(): string {
    return nameOf(this.#url)
  }

  /** By itself, from the document that the app has opened to another one. */
  get hasLedOn(): boolean {
    return this.#hasLedOn || this.#hasStepped()
  }

  /** Without a bridge a document tells nothing until it has loaded, and one that the reader leaves before that never does. */
  #hasStepped(): boolean {
    return !this.#line && hasHadFocus(this.#element) && back.documentSteps() > this.#stepsBefore
  }

  /** False when it hasn't led on. */
  goBack(): boolean {
    if (!this.hasLedOn || !back.stepInDocument()) return false
    if (this.#hasLedOn) return true
    // It may have been a step within the page, which can make a new one for each that is taken back: only a touch leads on now.
    this.#isFirst = true
    forgetFocus(this.#element)
    return true
  }

  show(place: HTMLElement, content: FrameContent): void {
    if (this.#isClosed) return
    const { kind, policy, earlyScripts } = this.#settings
    if ('text' in content) this.#moveInto(takeFrame(kind, policy))
    const frame = this.#element
    frame.style.cssText += STYLE
    frame.title = this.#settings.label ?? this.#url
    if ('text' in content) this.#obeyScrollRule()
    if ('src' in content) {
      // Web pages are as light or dark as the app.
      frame.style.colorScheme = `var(${COLOR_SCHEME}, normal)`
      frame.allow = policy
      if (isAllowed('scripts', kind)) frame.name = JSON.stringify(earlyScripts)
      const origin = webOrigin(content.src)
      const isOwn = origin === location.origin
      const keepsOrigin = isOwn ? offline.guardsPages() : origin !== undefined
      if (isOwn && kind === 'advertisement') this.#answers.observe({ type: 'resource' })
      loadPage(frame, content.src, kind, keepsOrigin)
      if (origin && !('credentialless' in frame)) this.#listen(FIRST_SILENCE)
    }
    frame.addEventListener('load', this.#onFrameLoad)
    frame.addEventListener('click', this.#onLostTouch)
    frame.addEventListener(TOUCH_RULE_CHANGED, this.#sendTouchRule)
    window.addEventListener('message', this.#onMessage)
    this.#unwatchFocus = watchFocus(frame, isAllowed('focus', kind), () => {
      this.close()
      this.#events.onFocusStolen?.()
    })
    // Appended, one that has loaded would load again.
    if (frame.isConnected && place.isConnected) place.moveBefore(frame, null)
    else place.append(frame)
    if ('text' in content) this.#textFrame?.onAsked(line => this.#giveText(line, content))
    // The frame's own empty document goes when another one comes.
    else frame.contentDocument?.defaultView?.addEventListener('pagehide', this.#onPage)
  }

  /** Behind the page that has led here. */
  hide(): void {
    this.#element.inert = true
    Object.assign(this.#element.style, { opacity: '0', zIndex: '-1' })
  }

  reveal(): void {
    this.#element.inert = false
    Object.assign(this.#element.style, { opacity: '', zIndex: '' })
  }

  order(order: Order): void {
    if (this.#waiting) this.#waiting.push(order)
    else this.#line?.postMessage(order)
  }

  watchDocument(): () => boolean {
    const line = this.#line
    return () => line !== undefined && line === this.#line
  }

  /** Ends when its server has answered, whatever it is that comes, and when it is out of reach. */
  async awaitServer(): Promise<void> {
    await fetch(this.#serverAddress, { method: 'HEAD', mode: 'no-cors' }).catch(() => {})
  }

  stop(): void {
    this.#line?.postMessage({ type: 'stop' } satisfies Order)
    if (this.#line) this.#sendWaiting()
    else this.close()
  }

  focus(): void {
    focusFrame(this.#element)
  }

  /** A page without a bridge takes no orders. But what plays in it stops when it isn't drawn, if only for a moment. */
  pauseMedia(): void {
    if (this.#line) return
    const { style } = this.#element
    style.display = 'none'
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        style.display = ''
      }),
    )
  }

  throwOut(): void {
    this.close()
    this.#events.onFlood?.()
  }

  close(): void {
    this.#isClosed = true
    this.#endSilence()
    this.#answers.disconnect()
    this.#unwatchFocus()
    this.#line?.close()
    this.#pointers.cancel()
    window.removeEventListener('message', this.#onMessage)
    this.#element.remove()
    this.#textFrame?.close()
    // It may have been given up before it was there.
    if (this.#textFrame) prepareFrame()
  }

  /**
   * Where its server is asked whether it is there. Who advertises counts his readers by the requests for the page: one that is
   * looked at is asked for once.
   */
  get #serverAddress(): string {
    return this.#settings.kind === 'advertisement' ? iconOf(this.#url) : this.#url
  }

  /** Only documents with a bridge tell how high they are: nobody could read the others to their end. */
  #obeyScrollRule() {
    if (!this.#settings.scrolls) this.#element.setAttribute('scrolling', 'no')
  }

  #moveInto(frame: TextFrame) {
    this.#textFrame = frame
    this.#element = frame.element
    this.#pointers = new FramePointers(frame.element)
  }

  readonly #onMessage = (event: MessageEvent) => {
    const page = this.#element.contentWindow
    if (!page || pageAround(event.source) !== page || !this.#mayTell() || event.source !== page) return
    const [line] = event.ports
    // Browsers unpack what has been sent only once somebody asks for it.
    const greeting = line && parseGreeting(event.data)
    if (greeting) this.#greet(greeting, event.origin, line)
  }

  #mayTell(): boolean {
    if (this.#limit.allowsNext()) return true
    this.throwOut()
    return false
  }

  /** The bridge that it carries takes over the line. */
  #giveText(line: MessagePort, { text, url }: Extract<FrameContent, { text: string }>) {
    this.#connect(line, url)
    this.#hasLedOn = false
    const bytes = new TextEncoder().encode(text)
    line.postMessage(bytes, [bytes.buffer])
  }

  async #greet(greeting: Greeting, origin: string, line: MessagePort) {
    const isOwn = origin === 'null' && typeof greeting.pageKey === 'string'
    this.#latest = line
    this.#endSilence()
    const url = isOwn ? await offline.addressOfPage(greeting.pageKey ?? '') : senderOf(greeting, origin)
    if (this.#isClosed || this.#latest !== line) return
    this.#connect(line, url)
    if (!greeting.hasEarlyScripts) this.#run(this.#settings.earlyScripts)
  }

  readonly #onThere = () => {
    if (!this.#isClosed) this.#events.onThere?.()
  }

  /** The browser's own page about an error comes in the same way. */
  readonly #onPage = async () => {
    this.#onThere()
    if (!this.#events.onArrived || this.#isClosed) return
    const { isThere } = await this.#askServer()
    if (isThere && this.#status < FIRST_ERROR) this.#arrive()
  }

  #askServer(): Promise<ServerAnswer> {
    this.#answer ??= answerOf(this.#url, this.#serverAddress)
    return this.#answer
  }

  #arrive() {
    if (!this.#isClosed) this.#events.onArrived?.()
  }

  #connect(line: MessagePort, url: string) {
    if (this.#line) this.#replaced()
    this.#onThere()
    this.#obeyScrollRule()
    this.#url = url
    this.#isFirst = false
    if (this.#isLedOn) this.touch.give()
    this.#isLedOn = false
    this.#waiting ??= []
    this.#line = line
    line.onmessage = message => {
      if (!this.#mayTell()) return
      const news = parseNews(message.data)
      if (news) this.#hear(news, touchOf(message, this.#element))
    }
    this.#arrive()
    this.#events.onProgress(PROGRESS.greeted)
  }

  #hear(news: News, { isActive, hasBeenActive }: Touched) {
    switch (news.type) {
      case 'received':
        return this.#textFrame?.confirm()
      case 'ready':
        this.#element.title = this.#settings.label ?? (news.title || this.#url)
        this.#events.onTitle?.(news.title)
        this.#sendWaiting()
        prepareFrame()
        return this.#events.onProgress(PROGRESS.ready)
      case 'readable':
        return this.#events.onProgress(PROGRESS.readable)
      case 'loaded':
        this.#run(this.#settings.lateScripts)
        return this.#events.onLoaded()
      case 'left':
        this.#isLedOn = isActive
        return this.#replaced()
      case 'text':
        return this.#events.onText(news.text)
      case 'leave':
        return this.#events.onLeave({ ...news, url: nameOf(news.url), isByHand: this.touch.use(isActive) })
      case 'jumped':
        if (isActive) this.#events.onJumped?.()
        return
      case 'touched':
        if (isActive) this.touch.note()
        return
      case 'key':
        if (news.name === 'up' || this.#isTypedIn(hasBeenActive)) keys.forward(news.name, news.code)
        return
      case 'back':
        if (this.#isTypedIn(hasBeenActive)) back.press()
        return
      case 'pointer':
        // Views around the document may have begun to follow fingers, or given it up.
        if (news.name === 'pointerdown') this.#sendTouchRule()
        return this.#pointers.repeat(news)
      case 'focus':
      case 'blur':
        // The app's window hears nothing of them while one of its frames has the focus.
        window.dispatchEvent(new FocusEvent(news.type))
    }
  }

  /** Any document can take the focus, and claim that a key was pressed. */
  #isTypedIn(hasBeenActive: boolean) {
    return document.activeElement === this.#element && (hasBeenActive || isEntered(this.#element))
  }

  #run(scripts: string[]) {
    for (const script of scripts) this.#line?.postMessage({ type: 'run', script } satisfies Order)
  }

  #sendWaiting() {
    const orders = this.#waiting ?? []
    this.#waiting = undefined
    this.#sendTouchRule()
    for (const order of orders) this.order(order)
  }

  readonly #sendTouchRule = () =>
    this.order({ type: 'setTouchRule', touchAction: touchRule(this.#element, this.#settings.scrolls) })

  #replaced() {
    this.#pointers.cancel()
    this.#line?.close()
    this.#line = this.#latest = undefined
    this.#waiting = []
    this.#hasLedOn = true
    // The next one may have no bridge.
    this.#element.removeAttribute('scrolling')
    this.#events.onReplaced()
  }

  /**
   * Only Chromium tells that a frame couldn't load, and only its frames can be `credentialless`. But there are servers that answer
   * frames, and no scripts of others: while there is a network, it takes longer to believe that one is gone.
   */
  #listen(time: number) {
    const silence = setTimeout(async () => {
      const isThere = await isReached(this.#serverAddress, AbortSignal.timeout(PATIENCE))
      if (this.#silence !== silence) return
      if (isThere || (navigator.onLine && time < LONG_SILENCE)) return this.#listen(time * 2)
      // Others may be about to tell.
      this.#element.removeEventListener('load', this.#onFrameLoad)
      this.#endLoad({ isThere })
    }, time)
    this.#silence = silence
  }

  #endSilence() {
    clearTimeout(this.#silence)
    this.#silence = undefined
  }

  /**
   * Touches reach the document, and never its frame. But Chromium can go on leaving out one that was inert when it came, as in a
   * gallery: until it gets another style.
   */
  readonly #onLostTouch = ({ isTrusted }: Event) => {
    if (!isTrusted) return
    const { style } = this.#element
    style.pointerEvents = 'none'
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        style.pointerEvents = ''
      }),
    )
  }

  /** Documents with a bridge tell more exactly when they have loaded. */
  readonly #onFrameLoad = async () => {
    const { contentDocument } = this.#element
    // It is loaded again, without the app's origin.
    if (contentDocument || this.#line || this.#latest || this.#textFrame?.isOpening) return
    this.#endSilence()
    const answer = this.#isFirst ? await this.#askServer() : { isThere: true, status: 0 }
    if (this.#line || this.#isClosed) return
    if (!answer.isThere) keepFocusFrom(this.#element)
    this.#endLoad({ status: this.#status, ...answer })
  }

  #endLoad({ isThere, status = 0 }: ServerAnswer) {
    this.#onThere()
    this.#hasLedOn = !this.#isFirst
    this.#isFirst = false
    this.#waiting = undefined
    if (!isThere) this.#events.onFailed()
    else if (status >= FIRST_ERROR) this.#events.onRefused(status)
    else this.#arrive()
    // Whoever hears of the failure can load the page anew at once: the end would then seem to be that load's.
    if (!this.#isClosed) this.#events.onLoaded()
  }
}

/** The outermost one in the app: any document can send to it, however deep it lies. */
function pageAround(sender: MessageEventSource | null): Window | undefined {
  let page = sender as Window | null
  while (page && page.parent !== window && page.parent !== page) page = page.parent
  return page ?? undefined
}

/**
 * Where it was asked for says nothing: any server can lead on to another one. A page that its server keeps without an
 * origin could come from anywhere.
 */
function senderOf({ bridge }: Greeting, origin: string): string {
  if (origin === 'null') return ''
  return webOrigin(bridge) === origin ? bridge : origin
}

/** The status is missing where the app may not read it. */
type ServerAnswer = { isThere: boolean; status?: number }

/** Frames don't tell a page from the browser's own page about an error, nor from a server's empty answer. */
async function answerOf(url: string, server: string): Promise<ServerAnswer> {
  const signal = AbortSignal.timeout(PATIENCE)
  if (server !== url) return { isThere: await isReached(server, signal) }
  const ask = (method: string) => fetch(url, { method, signal })
  // Only servers that allow it let the app read how they have answered.
  const readable = await ask('HEAD').catch(() => undefined)
  // Some know no such question.
  if (readable?.ok) return { isThere: true }
  if (readable) return whole(await ask('GET').catch(() => undefined))
  // There are pages that scripts of others may not even ask for.
  return { isThere: (await isReached(url, signal)) || (await isReached(iconOf(url), signal)) }
}

/** Of its site, for a page that has one. */
const iconOf = (page: string) => (webOrigin(page) ? new URL('/favicon.ico', page).href : page)

/** True also for one that takes its time. */
const isReached = (url: string, signal: AbortSignal) =>
  fetch(url, { method: 'HEAD', mode: 'no-cors', signal }).then(
    () => true,
    error => !(error instanceof TypeError),
  )

/** A page that says what is wrong is one to look at. */
async function whole(answer: Response | undefined): Promise<ServerAnswer> {
  if (!answer) return { isThere: true }
  // One that takes its time is more than an empty answer.
  const isEmpty = await answer.text().then(
    text => text.trim() === '',
    () => false,
  )
  return { isThere: answer.ok || !isEmpty, status: answer.status }
}

function webOrigin(url: string): string | undefined {
  return /^https?:/i.test(url) && URL.canParse(url) ? new URL(url).origin : undefined
}
