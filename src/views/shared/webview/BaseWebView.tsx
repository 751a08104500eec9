/** The app's one web view: links go where the app wants them, pages speak with it, and readers see that something loads. */
import { Component } from 'react'
import { Keyboard, type StyleProp, View, type ViewStyle } from 'react-native'
import { nameOf } from '../../../host/launch/sites'
import { patience } from '../../../host/patience'
import { READABLE } from '../../../host/webview/DocumentFrame'
import { isUsingDocument } from '../../../host/webview/frameFocus'
import {
  expectTexts,
  type HtmlSource,
  type LoadRequest,
  type NavigationState,
  WebView,
  type WebViewHandle,
  type WebViewProps,
  type WebViewSource,
} from '../../../host/webview/WebView'
import { isOfOneServer, isVisited } from '../../../lib/config/loadedSetups'
import { locals } from '../../../lib/config/OptionspageUtils'
import { app } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { OurBridge } from '../../../lib/utils/OurBridge'
import { isOwnServer } from '../../../lib/utils/ownServers'
import { StringUtils } from '../../../lib/utils/StringUtils'
import type { UrlSegments } from '../../../lib/utils/strings/addresses'
import { originOf } from '../../../lib/utils/trustedServer'
import { FontText } from '../css/FontText'
import {
  LoadingStatePosition,
  type ProgressHandle,
  type ProgressTypes,
  WebViewProgress,
} from '../progress/WebViewProgress'
import { pauseMedia } from './articleScripts'
import { followLink, type LinkHandlers } from './linkRules'
import { pageLibrary } from './pageScripts'
import { parseWebViewMessage, type WebViewMessage } from './WebViewMessage'

export type PageSource = HtmlSource | { uri?: string; html?: undefined }

type OwnProps = LinkHandlers & {
  source: PageSource
  /** Of the view around the web view and its load indicator. */
  parentStyle?: StyleProp<ViewStyle>
  innerRef?(webView: WebViewHandle): void
  /** Of a page of the paper: the site to which the paper has led may act as its own pages do. */
  isForPaper?(): boolean
  /** Decides about every link alone. */
  onShouldStartLoadWithRequest?(request: LoadRequest): boolean
  /** The sender is the page's address, empty when it isn't certain. */
  onMessage?(message: WebViewMessage, sender: string): void
  /** Each message as the page has posted it, those for the web view itself too. */
  onPostedText?(event: { data: string; url: string }): void
  /** Told of each web page that loads in place, the first one and redirects included. */
  onLoading?(address: UrlSegments): void
  onLoadStart?(): void
  /** Without a state the load has only come to a halt. */
  onLoadEnd?(state?: NavigationState): void
  /**
   * For a page that alone leads the reader on: it can't be had, says nothing, or lacks our bridge, as a page about a server's
   * maintenance does.
   */
  onMissing?(): void
  startInLoadingState?: LoadingStatePosition
  progressType?: ProgressTypes
  progressColor?: string
  progressStyle?: StyleProp<ViewStyle>
  progressBarStyle?: StyleProp<ViewStyle>
  progressHidden?: boolean
  /** Leaves the room to the on-screen keyboard. */
  enableKeyboardResize?: boolean
  focusable?: boolean
  focusableInTouchMode?: boolean
}
export type BaseWebViewProps = OwnProps & Omit<WebViewProps, keyof OwnProps>

type State = { nativeID?: string }

/** Without any progress for so many milliseconds a load has come to a halt. */
const PATIENCE = 5000
/** Milliseconds for the first word of a page that has to lead on. */
const PATIENCE_WITH_LEADER = 8000

/** All that the page of a stranger's paper may still ask for once the reader has left that. */
const CLOSING: readonly string[] = [locals.CLOSE, locals.CLOSE_WINDOW, 'ON_CLOSE']

const FILLING = { flexGrow: 1, flexShrink: 1, backgroundColor: colors.transparent }

const mediaProps = () => ({
  mediaPlaybackRequiresUserAction: !getActivePSetup().webviewAllowAutoplay,
  allowsFullscreenVideo: getActivePSetup().webviewAndroidAllowFullscreen,
})

/** With some of them publishers let the app in where others have to pay. */
const headersFor = (url: string) =>
  BaseWebView.webviewNeedsCustomHTTPHeaders(url) && isOwnServer(url)
    ? getActivePSetup().webviewCustomHTTPHeaders
    : undefined

export class BaseWebView extends Component<BaseWebViewProps, State> {
  override state: State = {}
  #webView: WebViewHandle | null = null
  /** For which the page was opened. */
  #paper = getActivePSetup()
  #indicator: ProgressHandle | null = null
  #isLoading = false
  #progress = 0
  #haltTimer?: ReturnType<typeof setTimeout>
  #silence?: ReturnType<typeof setTimeout>
  #maxHeight?: number
  #address = ''
  #unsubscribe: (() => void)[] = []
  readonly #number = Math.round(Math.random() * 10_000)

  static webviewNeedsCustomHTTPHeaders(uri?: string): boolean {
    return !!uri && !JSUtils.isEmpty(getActivePSetup().webviewCustomHTTPHeaders)
  }

  /** Texts are there at once, until the returned function is called. */
  static expectTexts(): () => void {
    return expectTexts(mediaProps())
  }

  // What owners do with it

  injectJavaScript(script: string): void {
    this.#webView?.injectJavaScript(script)
  }

  /** Tells from then on whether the document that is there now still is. */
  watchDocument(): () => boolean {
    return this.#webView?.watchDocument() ?? (() => false)
  }

  /** Films and sounds, which the reader leaves. */
  pauseMedia(): void {
    this.injectJavaScript(pauseMedia)
    this.#webView?.pauseMedia()
  }

  reload(): void {
    this.#webView?.reload()
  }

  stopLoading(): void {
    this.#webView?.stopLoading()
  }

  /** Ends when the web view carries the id. */
  setNativeID(nativeID?: string): Promise<void> {
    if (nativeID === this.state.nativeID) return Promise.resolve()
    return new Promise(resolve => this.setState({ nativeID }, resolve))
  }

  getNativeID(): string | undefined {
    return this.state.nativeID
  }

  toggleUserSelect(state = true): void {
    const value = state ? 'auto' : 'none'
    this.injectJavaScript(
      `for (const name of ['webkitTouchCallout', 'webkitUserSelect', 'userSelect']) document.body.style[name] = '${value}';`,
    )
  }

  showLoading(): void {
    this.#isLoading = true
    this.#indicator?.show()
  }

  hideLoading(): void {
    this.#isLoading = false
    this.#indicator?.hide()
  }

  /** With or without the protocol and a last slash. */
  checkIfUrlIsFirstLoadedUrl(url: string): boolean {
    const { source } = this.props
    const opened = (source.html === undefined ? source.uri : source.baseUrl) ?? ''
    const [asked, first] = [url, opened].map(address =>
      StringUtils.removeLastSlash(address.replace(/https?:\/\//, '')),
    )
    return asked === first
  }

  // Life

  override componentDidMount(): void {
    this.#awaitWord()
    const swipes = [
      EventRegister.on('SWIPER_SCROLL_BEGIN', () => this.toggleUserSelect(false)),
      EventRegister.on('SWIPER_SCROLL_END', () => this.toggleUserSelect(true)),
    ]
    const keyboard = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => this.#limit(endCoordinates.screenY)),
      Keyboard.addListener('keyboardDidHide', () => this.#limit(undefined)),
    ]
    this.#unsubscribe = [
      ...swipes.map(listener => () => EventRegister.rm(listener)),
      ...keyboard.map(listener => () => listener.remove()),
    ]
  }

  /** Handlers are read when they are called: new ones are no reason to draw a web view again. */
  override shouldComponentUpdate(props: BaseWebViewProps, state: State): boolean {
    const drawn = ({ style, parentStyle, source, progressHidden = false }: BaseWebViewProps) => [
      style,
      parentStyle,
      source,
      progressHidden,
    ]
    return !JSUtils.equals([drawn(props), state], [drawn(this.props), this.state])
  }

  override componentDidUpdate({ progressHidden, source }: BaseWebViewProps): void {
    if (!JSUtils.equals(source, this.props.source)) {
      this.#paper = getActivePSetup()
      this.#awaitWord()
    }
    if (progressHidden && !this.props.progressHidden && this.#isLoading) this.#indicator?.show()
  }

  override componentWillUnmount(): void {
    for (const unsubscribe of this.#unsubscribe) unsubscribe()
    clearTimeout(this.#haltTimer)
    clearTimeout(this.#silence)
  }

  override render() {
    const { source, style, parentStyle = { flex: 1 }, onLayout, focusable, ...props } = this.props
    const shown = this.#shownSource()
    if (!shown) return null
    return (
      <View style={[parentStyle, { maxHeight: this.#maxHeight }]} onLayout={onLayout}>
        {this.#drawIndicator('top')}
        <WebView
          {...mediaProps()}
          {...props}
          nativeID={this.state.nativeID ?? props.nativeID}
          ref={this.#takeWebView}
          source={shown}
          injectedJavaScriptBeforeContentLoaded={`${pageLibrary}\n${props.injectedJavaScriptBeforeContentLoaded ?? ''}`}
          style={[FILLING, style, { backgroundColor: colors.transparent }]}
          onShouldStartLoadWithRequest={this.#mayFollow}
          headersFor={headersFor}
          onNavigationStateChange={this.#onNavigationStateChange}
          onLoadStart={() => this.props.onLoadStart?.()}
          onLoadProgress={this.#onLoadProgress}
          onLoadEnd={state => this.props.onLoadEnd?.(state)}
          onError={event => {
            this.props.onError?.(event)
            this.#miss()
          }}
          onHttpError={event => {
            this.props.onHttpError?.(event)
            this.#miss()
          }}
          onTitle={this.#onTitle}
          onMessage={this.#onMessage}
        />
        {this.#drawIndicator('bottom')}
        {this.#drawIndicator('center')}
        {app.isLayoutDebug && (
          <View pointerEvents="none" style={{ position: 'absolute', inset: 0 }}>
            <FontText>{this.#number}</FontText>
          </View>
        )}
      </View>
    )
  }

  #drawIndicator(position: LoadingStatePosition) {
    const { startInLoadingState = LoadingStatePosition.top, ...props } = this.props
    if (position !== startInLoadingState) return null
    return (
      <WebViewProgress
        loadingPosition={position}
        onLoadingRef={this.#takeIndicator}
        progressType={props.progressType}
        progressColor={props.progressColor}
        progressHidden={props.progressHidden}
        progressStyle={props.progressStyle}
        progressBarStyle={props.progressBarStyle}
      />
    )
  }

  #shownSource(): WebViewSource | undefined {
    const { source } = this.props
    if (source.html !== undefined) return source.html ? source : undefined
    const { uri } = source
    return uri ? { uri, headers: headersFor(uri) } : undefined
  }

  readonly #takeWebView = (webView: WebViewHandle | null) => {
    this.#webView = webView
    if (!webView) return
    const { focusable = true, focusableInTouchMode = true, innerRef } = this.props
    OurBridge.setCustomNativeProps(webView, { focusable, focusableInTouchMode })
    innerRef?.(webView)
  }

  readonly #takeIndicator = (indicator: ProgressHandle | null) => {
    this.#indicator = indicator
  }

  #limit(height?: number) {
    if (!this.props.enableKeyboardResize) return
    this.#maxHeight = height
    this.forceUpdate()
  }

  // What the platform's web view tells and asks

  #mayAsk(name?: string): boolean {
    const open = getActivePSetup()
    const isLeft = open !== this.#paper && isVisited(this.#paper) && !isOfOneServer(this.#paper, open)
    return !isLeft || CLOSING.includes(name ?? '')
  }

  readonly #mayFollow = (request: LoadRequest): boolean => {
    const { onShouldStartLoadWithRequest } = this.props
    if (request.url.startsWith('local:') && !this.#mayAsk(StringUtils.segmentUrl(request.url).domain))
      return false
    if (onShouldStartLoadWithRequest) return onShouldStartLoadWithRequest(request)
    // A web view can have come to any site.
    const isStranger = this.props.kind === 'paperPage' && !this.#isOfPaper(request.sender)
    const kind = isStranger ? 'foreignPage' : this.props.kind
    const isFirst = (url: string) =>
      this.props.source.html === undefined && this.checkIfUrlIsFirstLoadedUrl(url)
    return followLink(request, { ...this.props, kind }, isFirst)
  }

  #isOfPaper(sender: string): boolean {
    const { source, isForPaper } = this.props
    const opened = (source.html === undefined ? source.uri : source.baseUrl) ?? ''
    const isOpened = sender !== '' && originOf(sender) === originOf(nameOf(opened))
    return isOpened || isOwnServer(sender) || (isForPaper?.() ?? false)
  }

  /** The address at the start of a load is the one that was asked for, that at its end the one that has answered. */
  readonly #onNavigationStateChange = (state: NavigationState) => {
    const { url } = state
    const { source } = this.props
    const ownBase = source.html === undefined ? undefined : source.baseUrl
    const isNew = url !== this.#address && url !== ownBase
    if (isNew && /^https?:/.test(url)) this.props.onLoading?.(StringUtils.segmentUrl(url))
    this.#address = url
    this.props.onNavigationStateChange?.(state)
  }

  /** Of the page that the owner shows. Where the reader goes from there takes the time that it takes. */
  #awaitWord() {
    clearTimeout(this.#silence)
    if (!this.props.onMissing) return
    this.#silence = setTimeout(() => {
      // He logs in on a site to which it has led him.
      if (Keyboard.isVisible() || isUsingDocument()) return this.#awaitWord()
      // What still comes would lead him on a second time.
      this.stopLoading()
      this.#miss()
    }, PATIENCE_WITH_LEADER * patience.factor)
  }

  #miss() {
    clearTimeout(this.#silence)
    this.props.onMissing?.()
  }

  readonly #onTitle = (title: string) => {
    clearTimeout(this.#silence)
    this.props.onTitle?.(title)
  }

  /** A link is on its way before its page begins to load. */
  readonly #onLoadProgress = (event: { progress: number }) => {
    this.#progress = event.progress
    // A bar lies beside the page, and can wait for its last picture.
    this.#isLoading = event.progress < (this.props.progressType === 'bar' ? 1 : READABLE)
    if (!this.#isLoading) this.#indicator?.hide()
    else if (!this.props.progressHidden) this.#indicator?.show()
    this.#indicator?.updateProgress(event.progress)
    clearTimeout(this.#haltTimer)
    this.#haltTimer = setTimeout(() => {
      if (this.#progress < 1) this.props.onLoadEnd?.()
    }, PATIENCE)
    this.props.onLoadProgress?.(event)
  }

  readonly #onMessage = (event: { data: string; url: string }) => {
    const { data, url } = event
    const message = parseWebViewMessage(data)
    if (!this.#mayAsk(message.type)) return
    this.props.onPostedText?.(event)
    // Pages write their own log.
    if (message.type !== 'LOG') this.props.onMessage?.(message, url)
  }
}
