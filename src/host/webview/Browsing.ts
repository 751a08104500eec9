/** What one web view shows, and the pages that led there. */
import { back } from '../back/Back.ts'
import { placeOf } from '../launch/sites.ts'
import { patience } from '../patience.ts'
import type { Order } from './bridgeMessages.ts'
import { DocumentFrame, type FrameSettings, type LeaveRequest } from './DocumentFrame.ts'
import { frameContent } from './frameContent.ts'
import { isCovered, isTyping } from './frameFocus.ts'
import { policyOf } from './rights.ts'
import type { NavigationState, WebViewProps, WebViewSource } from './WebView.tsx'

/** `leave` takes back the step that the system's back key got for the page. */
type Page = { source: WebViewSource; leave: () => void }

/** A page that was asked for several times comes with the first answer. */
type Next = { url: string; isByHand: boolean; frames: DocumentFrame[]; isAwaited: boolean }

/** Milliseconds. */
const PAUSE = 250
/** Of the window. Advertisements take less. */
const LARGE = 1 / 4
/** Milliseconds for a page to come before the link could have led to a file: browsers tell nobody that they have taken one. */
const FILE_PATIENCE = 4000
/** The progress of a load, as soon as its page is asked for. */
const ASKED = 0.1
/** Why a page has gone that would do the same again. */
export const FLOOD = 'The page sends without end'
/** A script that keeps out what others add to a text: their scripts, and frames such as advertisements. */
const WITHOUT_OTHERS = `document.head.insertAdjacentHTML('beforeend', \`
  <meta http-equiv="Content-Security-Policy" content="frame-src 'none'; script-src 'unsafe-inline' 'unsafe-eval' data:">
  <style>iframe { display: none !important }</style>\`)`

export class Browsing {
  readonly #place: HTMLElement
  /** Read at each use: owners may pass new functions at any time. */
  readonly #props: () => WebViewProps
  readonly #pages: Page[] = []
  #frame?: DocumentFrame
  /** The page in view has led to it, and stays until this one is there: a file never is. */
  #next?: Next
  #isLoading = false
  #return?: ReturnType<typeof setInterval>
  #endWayBack = () => {}
  #endWayToLink = () => {}
  /** Back has brought the text again. */
  #hasComeBack = false
  /** The text, or something in it, has sent without end. */
  #isAlone = false
  /** Why the last load has failed. */
  #error?: string

  constructor(place: HTMLElement, props: () => WebViewProps) {
    this.#place = place
    this.#props = props
  }

  open(source: WebViewSource): void {
    this.#isAlone = false
    this.#enter(source)
    this.reload()
  }

  #enter(source: WebViewSource) {
    const shown = this.#pages.at(-1)
    // Nobody wants to go back to another state of the same page.
    if (shown && addressOf(shown.source) === addressOf(source)) shown.source = source
    else this.#pages.push({ source, leave: shown ? back.enter() : () => {} })
    this.#hasComeBack = false
  }

  order(order: Order): void {
    this.#frame?.order(order)
  }

  watchDocument(): () => boolean {
    const frame = this.#frame
    const isSame = frame?.watchDocument()
    return () => frame === this.#frame && isSame?.() === true
  }

  /** False when there is nothing to go back to. */
  goBack(): boolean {
    // Pages that lead on again and again would keep the reader.
    if (this.#next?.isByHand && this.#takeLinkBack()) return true
    if (this.#frame?.goBack()) return true
    if (this.#pages.length < 2) return false
    this.#pages.pop()?.leave()
    this.reload()
    return true
  }

  reload(): void {
    const page = this.#pages.at(-1)
    if (!page) return
    this.#forgetNext()
    this.#clear()
    this.#frame = this.#load(page.source)
    this.#start()
  }

  #leadTo(url: string, isByHand: boolean) {
    const asked = this.#next?.url === url ? this.#next : undefined
    // A second tap changes nothing.
    if (asked?.isAwaited) return
    if (!asked) this.#forgetNext()
    const source = { uri: url, headers: this.#props().headersFor?.(url) }
    const frame = this.#load(source, () => {
      if (!this.#next?.frames.includes(frame)) return
      this.#next.frames = this.#next.frames.filter(other => other !== frame)
      this.#forgetNext()
      this.#clear()
      this.#frame = frame
      this.#enter(source)
      frame.reveal()
      this.#start()
    })
    // All that the same touch leads to.
    if (isByHand) frame.touch.give()
    // Of those that seem to be files the first can still be a page.
    const [first, ...others] = asked?.frames ?? []
    for (const other of others) other.close()
    this.#next = { url, isByHand, frames: first ? [first, frame] : [frame], isAwaited: true }
    this.#awaitAnswer(this.#next, frame)
    this.#tellWaiting()
  }

  /** The reader waits until the server has answered: what hasn't come by then is a file. */
  async #awaitAnswer(next: Next, frame: DocumentFrame) {
    await new Promise(resolve => setTimeout(resolve, FILE_PATIENCE * patience.factor))
    if (this.#next === next) await frame.awaitServer()
    if (this.#next !== next) return
    next.isAwaited = false
    this.#tellWaiting()
  }

  /** Until the next page is there, no load has begun: the one in view can still speak, and is counted once. */
  #tellWaiting() {
    this.#props().onLoadProgress?.({ progress: this.#next?.isAwaited ? ASKED : 1 })
    this.#props().onNavigationStateChange?.(this.#state())
  }

  /** False when the reader waits for none. */
  #takeLinkBack(): boolean {
    if (!this.#next?.isAwaited) return false
    this.#forgetNext()
    this.#tellWaiting()
    return true
  }

  #forgetNext() {
    for (const frame of this.#next?.frames ?? []) frame.close()
    this.#next = undefined
  }

  #clear() {
    this.#frame?.close()
    clearInterval(this.#return)
    this.#endWayBack()
    this.#endWayToLink()
  }

  #load(asked: WebViewSource, onThere?: () => void): DocumentFrame {
    const source = placed(asked)
    const settings = frameSettings(source, this.#props())
    const isText = settings.kind === 'text'
    if (isText && this.#isAlone) settings.earlyScripts.push(WITHOUT_OTHERS)
    const frame = new DocumentFrame(addressOf(source), settings, {
      onThere,
      onReplaced: () => {
        // Whoever has asked for it has gone.
        this.#forgetNext()
        this.#endWayToLink()
        this.#start()
      },
      onProgress: progress => this.#props().onLoadProgress?.({ progress }),
      onLoaded: () => {
        if ('html' in source) this.#keepWayBack(frame)
        this.#end()
      },
      onFailed: () => this.#fail('The page is out of reach'),
      onRefused: statusCode => this.#props().onHttpError?.({ url: frame.url, statusCode }),
      onArrived: this.#props().onArrived && (() => this.#props().onArrived?.()),
      onTitle: title => this.#props().onTitle?.(title),
      onText: data => this.#props().onMessage?.({ data, url: frame.url }),
      onLeave: request => this.#leave(request),
      onJumped: () => this.#keepWayToLink(frame),
      onFocusStolen: () => this.#awaitQuiet(),
      onFlood: () => {
        if (this.#frame !== frame) return
        if (isText && !this.#isAlone) {
          this.#isAlone = true
          return this.reload()
        }
        this.#fail(FLOOD)
        // Whoever hears of it can load the page anew at once.
        if (this.#frame === frame) this.#end()
      },
    })
    frameContent(source, settings.earlyScripts).then(content => {
      frame.show(this.#place, content)
      if (this.#next?.frames.includes(frame)) frame.hide()
    })
    return frame
  }

  stop(): void {
    this.#takeLinkBack()
    if (!this.#isLoading) return
    this.#frame?.stop()
    this.#end()
  }

  /** As one that sends without end. */
  throwOut(): void {
    this.#frame?.throwOut()
  }

  focus(): void {
    this.#frame?.focus()
  }

  pauseMedia(): void {
    this.#frame?.pauseMedia()
  }

  close(): void {
    this.#forgetNext()
    this.#clear()
    this.#frame = undefined
    for (const { leave } of this.#pages.splice(0)) leave()
  }

  /** A script in a text can lead on to another page, and whoever shows the text knows nothing of it: Back brings it again. */
  #keepWayBack({ hasLedOn }: DocumentFrame) {
    this.#endWayBack()
    // One that leads on again and again would keep the reader.
    if (!hasLedOn || this.#hasComeBack) return
    this.#endWayBack = back.onBack(() => {
      if (!this.#isBeforeReader()) return false
      this.#hasComeBack = true
      this.reload()
      return true
    })
  }

  /** From a note, Back leads to the text again. Only from the last one: whoever reads many of them still gets out of the text. */
  #keepWayToLink(frame: DocumentFrame) {
    this.#endWayToLink()
    this.#endWayToLink = back.onBack(() => {
      if (!this.#isBeforeReader()) return false
      this.#endWayToLink()
      frame.order({ type: 'comeBack' })
      return true
    })
  }

  #isBeforeReader(): boolean {
    const { left, top, right, bottom } = this.#place.getBoundingClientRect()
    const width = Math.min(right, innerWidth) - Math.max(left, 0)
    const height = Math.min(bottom, innerHeight) - Math.max(top, 0)
    const isLarge = Math.min(width, height) > 0 && width * height > LARGE * innerWidth * innerHeight
    return isLarge && !isCovered(this.#place)
  }

  /** Its place stays empty for as long as something lies over it, or the reader types. */
  #awaitQuiet() {
    this.#return = setInterval(() => {
      if (!isCovered(this.#place) && !isTyping()) this.reload()
    }, PAUSE)
  }

  #start() {
    this.#isLoading = true
    this.#error = undefined
    this.#props().onLoadStart?.(this.#state())
    this.#props().onNavigationStateChange?.(this.#state())
    this.#props().onLoadProgress?.({ progress: ASKED })
  }

  #fail(description: string) {
    this.#error = description
    this.#props().onError?.({ url: this.#frame?.url ?? '', description })
  }

  #end() {
    this.#isLoading = false
    this.#props().onLoadProgress?.({ progress: 1 })
    this.#props().onNavigationStateChange?.(this.#state())
    this.#props().onLoadEnd?.(this.#state())
  }

  #state(): NavigationState {
    const state = {
      url: this.#frame?.url ?? '',
      loading: this.#isLoading,
      canGoBack: this.#next?.isAwaited === true || this.#pages.length > 1 || this.#frame?.hasLedOn === true,
    }
    return this.#error === undefined ? state : { ...state, error: this.#error }
  }

  #leave({ url, cause, isByHand }: LeaveRequest) {
    const request = {
      url,
      mainDocumentURL: url,
      navigationType: cause,
      sender: this.#frame?.url ?? '',
      isByHand,
    }
    if (this.#props().onShouldStartLoadWithRequest?.(request) === false) return
    if (!/^https?:/.test(url)) return
    this.#leadTo(url, isByHand)
  }
}

function placed(source: WebViewSource): WebViewSource {
  return 'uri' in source ? { ...source, uri: placeOf(source.uri) } : source
}

function addressOf(source: WebViewSource): string {
  return 'html' in source ? (source.baseUrl ?? 'about:blank') : source.uri
}

function frameSettings(source: WebViewSource, props: WebViewProps): FrameSettings {
  const { kind = 'html' in source ? 'text' : 'foreignPage' } = props
  const early = [props.userAgent && tellName(props.userAgent), props.injectedJavaScriptBeforeContentLoaded]
  return {
    label: props.accessibilityLabel,
    earlyScripts: early.filter(script => script !== undefined),
    lateScripts: [props.injectedJavaScript].filter(script => script !== undefined),
    scrolls: props.scrollEnabled ?? true,
    kind,
    policy: policyOf(kind, props),
  }
}

/** Browsers send no other name than their own, but scripts can read another one. */
const tellName = (userAgent: string) =>
  `Object.defineProperty(navigator, 'userAgent', { value: ${JSON.stringify(userAgent)} })`
