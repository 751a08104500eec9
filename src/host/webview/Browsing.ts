/** What one web view shows, and the pages that led there. */
import { back } from '../back/Back.ts'
import { placeOf } from '../launch/sites.ts'
import type { Order } from './bridgeMessages.ts'
import { DocumentFrame, type FrameSettings, type LeaveRequest } from './DocumentFrame.ts'
import { frameContent } from './frameContent.ts'
import { isCovered } from './frameFocus.ts'
import type { MediaProps, NavigationState, WebViewProps, WebViewSource } from './WebView.tsx'

/** `leave` takes back the step that the system's back key got for the page. */
type Page = { source: WebViewSource; leave: () => void }

/** Milliseconds. */
const PAUSE = 250
/** Of the window. Advertisements take less. */
const LARGE = 1 / 4

export class Browsing {
  readonly #place: HTMLElement
  /** Read at each use: owners may pass new functions at any time. */
  readonly #props: () => WebViewProps
  readonly #pages: Page[] = []
  #frame?: DocumentFrame
  #isLoading = false
  #return?: ReturnType<typeof setInterval>
  #endWayBack = () => {}
  /** Back has brought the text again. */
  #hasComeBack = false
  /** Why the last load has failed. */
  #error?: string

  constructor(place: HTMLElement, props: () => WebViewProps) {
    this.#place = place
    this.#props = props
  }

  open(source: WebViewSource): void {
    const shown = this.#pages.at(-1)
    // Nobody wants to go back to another state of the same page.
    if (shown && addressOf(shown.source) === addressOf(source)) shown.source = source
    else this.#pages.push({ source, leave: shown ? back.enter() : () => {} })
    this.#hasComeBack = false
    this.reload()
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
    if (this.#frame?.hasLedOn && back.stepInDocument()) return true
    if (this.#pages.length < 2) return false
    this.#pages.pop()?.leave()
    this.reload()
    return true
  }

  async reload(): Promise<void> {
    const page = this.#pages.at(-1)
    if (!page) return
    const source = placed(page.source)
    const settings = frameSettings(this.#props())
    this.#frame?.close()
    clearInterval(this.#return)
    this.#endWayBack()
    const frame = new DocumentFrame(addressOf(source), settings, {
      onReplaced: () => this.#start(),
      onProgress: progress => this.#props().onLoadProgress?.({ progress }),
      onLoaded: () => {
        if ('html' in source) this.#keepWayBack(frame)
        this.#end()
      },
      onFailed: () => this.#fail('The page is out of reach'),
      onRefused: statusCode => this.#props().onHttpError?.({ url: frame.url, statusCode }),
      onTitle: title => this.#props().onTitle?.(title),
      onText: data => this.#props().onMessage?.({ data, url: frame.url }),
      onLeave: request => this.#leave(request),
      onFocusStolen: () => this.#awaitUncovered(),
    })
    this.#frame = frame
    this.#start()
    const content = await frameContent(source, settings.earlyScripts)
    frame.show(this.#place, content)
  }

  stop(): void {
    if (!this.#isLoading) return
    this.#frame?.stop()
    this.#end()
  }

  focus(): void {
    this.#frame?.focus()
  }

  pauseMedia(): void {
    this.#frame?.pauseMedia()
  }

  close(): void {
    clearInterval(this.#return)
    this.#endWayBack()
    this.#frame?.close()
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

  #isBeforeReader(): boolean {
    const { left, top, right, bottom } = this.#place.getBoundingClientRect()
    const width = Math.min(right, innerWidth) - Math.max(left, 0)
    const height = Math.min(bottom, innerHeight) - Math.max(top, 0)
    const isLarge = Math.min(width, height) > 0 && width * height > LARGE * innerWidth * innerHeight
    return isLarge && !isCovered(this.#place)
  }

  /** Its place stays empty for as long as something lies over it. */
  #awaitUncovered() {
    this.#return = setInterval(() => {
      if (!isCovered(this.#place)) this.reload()
    }, PAUSE)
  }

  #start() {
    this.#isLoading = true
    this.#error = undefined
    this.#props().onLoadStart?.(this.#state())
    this.#props().onNavigationStateChange?.(this.#state())
    this.#props().onLoadProgress?.({ progress: 0.1 })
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
      canGoBack: this.#pages.length > 1 || this.#frame?.hasLedOn === true,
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
    this.open({ uri: url, headers: this.#props().headersFor?.(url) })
    // All that the same touch leads to.
    if (isByHand) this.#frame?.touch.give()
  }
}

function placed(source: WebViewSource): WebViewSource {
  return 'uri' in source ? { ...source, uri: placeOf(source.uri) } : source
}

function addressOf(source: WebViewSource): string {
  return 'html' in source ? (source.baseUrl ?? 'about:blank') : source.uri
}

function frameSettings(props: WebViewProps): FrameSettings {
  const early = [props.userAgent && tellName(props.userAgent), props.injectedJavaScriptBeforeContentLoaded]
  return {
    label: props.accessibilityLabel,
    earlyScripts: early.filter(script => script !== undefined),
    lateScripts: [props.injectedJavaScript].filter(script => script !== undefined),
    scrolls: props.scrollEnabled ?? true,
    features: featuresOf(props),
  }
}

/** As a permissions policy. */
export function featuresOf(props: MediaProps): string {
  const features = {
    autoplay: props.mediaPlaybackRequiresUserAction === false,
    // Browsers ask for a touch besides.
    'clipboard-write': true,
    fullscreen: props.allowsFullscreenVideo ?? false,
    // Screens that others cover aren't drawn.
    'media-playback-while-not-visible': false,
  }
  return Object.entries(features)
    .map(([feature, isAllowed]) => `${feature} ${isAllowed ? '*' : "'none'"}`)
    .join('; ')
}

/** Browsers send no other name than their own, but scripts can read another one. */
const tellName = (userAgent: string) =>
  `Object.defineProperty(navigator, 'userAgent', { value: ${JSON.stringify(userAgent)} })`
