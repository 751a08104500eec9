/** A web view as high as its page's content, for a place among other views that scroll together with it. */
import { Component } from 'react'
import type { NavigationState, WebViewHandle } from '../../../host/webview/WebView'
import { BaseWebView, type BaseWebViewProps } from './BaseWebView'
import { launchContentHeightCheck } from './contentHeight'
import type { WebViewMessage } from './WebViewMessage'

type AutoHeightWebViewProps = Omit<BaseWebViewProps, 'innerRef'> & {
  /** Until the page has told its own. */
  defaultHeight?: number
  /** The element to measure; the whole page without it. */
  htmlContentId?: string
  /** The owner begins the measuring, with `startHeightCheck`. */
  disableStartAutoHeightEvaluation?: boolean
  onHeightChange?(height: number): void
  webviewRef?(webView: WebViewHandle): void
  innerRef?(webView: BaseWebView | null): void
}

type State = { height: number }

/** Of a page that can't tell its own. It scrolls. */
const UNKNOWN_HEIGHT = 500

export class AutoHeightWebView extends Component<AutoHeightWebViewProps, State> {
  override state: State = { height: this.props.defaultHeight ?? 0 }
  #webView: BaseWebView | null = null
  /** The page measures itself for as long as it lives. */
  #isMeasuring = false
  #measuresAfterChange = false
  /** The owner may let it begin by itself again before it asks. */
  #wasHeldBack = this.props.disableStartAutoHeightEvaluation ?? false

  // What owners do with it

  /** Has the page post the value of an expression. */
  postMessage(js: string): void {
    this.injectJavaScript(`ReactNativeWebView.postMessage(JSON.stringify(${js}));`)
  }

  startHeightCheck(): void {
    if (this.#wasHeldBack) this.#startAutoHeightEvaluation()
  }

  /** Nothing to do: the measuring ends with the page. */
  stopHeightCheck(): void {}

  getHeight(): number {
    return this.state.height
  }

  /** Unless the height comes from the page itself, the content is measured again under it. */
  updateHeight(height: number, auto = false): void {
    if (height === this.state.height) return
    this.#measuresAfterChange = !auto
    this.setState({ height })
  }

  recheckContentHeight(): void {
    this.injectJavaScript(launchContentHeightCheck(this.props.htmlContentId ?? '', true))
  }

  injectJavaScript(js: string): void {
    this.#webView?.injectJavaScript(js)
  }

  watchDocument(): () => boolean {
    return this.#webView?.watchDocument() ?? (() => false)
  }

  pauseMedia(): void {
    this.#webView?.pauseMedia()
  }

  stopLoading(): void {
    this.#webView?.stopLoading()
  }

  reload(): void {
    this.#webView?.reload()
  }

  override componentDidUpdate(_props: AutoHeightWebViewProps, { height }: State): void {
    if (height === this.state.height) return
    this.props.onHeightChange?.(this.state.height)
    if (!this.#measuresAfterChange) return
    this.#startAutoHeightEvaluation()
    this.#measuresAfterChange = false
  }

  override render() {
    const { style, webviewRef, innerRef, ...props } = this.props
    return (
      <BaseWebView
        {...props}
        ref={this.#takeWebView}
        innerRef={webviewRef}
        onMessage={this.#onMessage}
        onLoadStart={this.#onLoadStart}
        onLoadEnd={this.#onLoadEnd}
        scrollEnabled={false}
        style={[style, { height: this.state.height, flexGrow: 0 }]}
      />
    )
  }

  readonly #takeWebView = (webView: BaseWebView | null) => {
    this.#webView = webView
    this.props.innerRef?.(webView)
  }

  #startAutoHeightEvaluation() {
    if (this.#isMeasuring) return this.recheckContentHeight()
    this.#isMeasuring = true
    this.injectJavaScript(launchContentHeightCheck(this.props.htmlContentId ?? ''))
  }

  readonly #onLoadStart = () => {
    // The owner has asked for it once, and need not hear that the document comes anew.
    this.#wasHeldBack = !this.#isMeasuring && (this.props.disableStartAutoHeightEvaluation ?? false)
    this.#isMeasuring = false
    if (!this.#wasHeldBack) this.#startAutoHeightEvaluation()
    this.props.onLoadStart?.()
  }

  readonly #onLoadEnd = (state?: NavigationState) => {
    const canTell = this.watchDocument()()
    if (state && state.error === undefined && !canTell && this.state.height === 0)
      this.updateHeight(UNKNOWN_HEIGHT, true)
    this.props.onLoadEnd?.(state)
  }

  readonly #onMessage = (message: WebViewMessage, sender: string) => {
    if (message.type !== 'HEIGHT') return this.props.onMessage?.(message, sender)
    const height = Number.parseInt(String(message.content), 10)
    if (!Number.isNaN(height)) this.updateHeight(height, true)
  }
}
