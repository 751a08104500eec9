/**
 * A web view as high as its page, for pages of strangers: they may take their time, so they are asked for their height again
 * and again until they have told it once.
 */
import { Component } from 'react'
import { BaseWebView, type BaseWebViewProps } from '../../../shared/webview/BaseWebView'
import { launchContentHeightCheck } from '../../../shared/webview/contentHeight'
import type { WebViewMessage } from '../../../shared/webview/WebViewMessage'

type AutoHeightWebViewProps = BaseWebViewProps & {
  /** Until the page has told its own. */
  defaultHeight?: number
  /** The element to measure; the whole page without it. */
  htmlContentId?: string
  /** The owner begins the measuring, with `startHeightCheck`. */
  disableStartAutoHeightEvaluation?: boolean
  onHeightChange?(height: number): void
}

/** Milliseconds. */
const SETTLING_TIME = 100
const REPETITION = 1000

export class AutoHeightWebView extends Component<AutoHeightWebViewProps, { height: number }> {
  override state = { height: this.props.defaultHeight ?? 0 }
  #webView: BaseWebView | null = null
  readonly #pendingInjects = new Set<ReturnType<typeof setTimeout>>()
  #repetition?: ReturnType<typeof setInterval>
  /** This document has told its height. */
  #isMeasured = false

  // What owners do with it

  startHeightCheck(): void {
    if (this.props.disableStartAutoHeightEvaluation) this.#startAutoHeightEvaluation()
  }

  stopHeightCheck(): void {
    clearInterval(this.#repetition)
    this.#repetition = undefined
  }

  recheckContentHeight(): void {
    this.injectJavaScript(this.#check(true))
  }

  /** Unless the height comes from the page itself, the page is measured again under it. */
  updateHeight(height: number, auto = false): void {
    if (height === this.state.height) return
    this.setState({ height }, auto ? undefined : () => this.#startAutoHeightEvaluation())
  }

  getHeight(): number {
    return this.state.height
  }

  injectJavaScript(script: string): void {
    const timer = setTimeout(() => {
      this.#pendingInjects.delete(timer)
      this.#webView?.injectJavaScript(script)
    }, SETTLING_TIME)
    this.#pendingInjects.add(timer)
  }

  override componentDidUpdate(): void {
    this.props.onHeightChange?.(this.state.height)
  }

  override componentWillUnmount(): void {
    for (const timer of this.#pendingInjects) clearTimeout(timer)
    this.stopHeightCheck()
  }

  #check(isOneShot = false): string {
    return launchContentHeightCheck(this.props.htmlContentId ?? '', isOneShot)
  }

  #startAutoHeightEvaluation() {
    if (this.#isMeasured) return this.recheckContentHeight()
    const check = () => this.injectJavaScript(this.#check())
    check()
    this.#repetition ??= setInterval(check, REPETITION)
  }

  #startByItself(isPage: boolean) {
    const { source, disableStartAutoHeightEvaluation } = this.props
    if (!disableStartAutoHeightEvaluation && !!source.uri === isPage) this.#startAutoHeightEvaluation()
  }

  readonly #onLoadStart = () => {
    this.#isMeasured = false
    this.#startByItself(false)
    this.props.onLoadStart?.()
  }

  readonly #onLoadEnd: BaseWebViewProps['onLoadEnd'] = state => {
    this.#startByItself(true)
    this.props.onLoadEnd?.(state)
  }

  readonly #onMessage = (message: WebViewMessage, sender: string) => {
    if (message.type !== 'HEIGHT') return this.props.onMessage?.(message, sender)
    const height = Number.parseInt(String(message.content), 10)
    if (Number.isNaN(height)) return
    this.#isMeasured = true
    this.stopHeightCheck()
    this.updateHeight(height, true)
  }

  override render() {
    const { style, ...props } = this.props
    return (
      <BaseWebView
        {...props}
        ref={view => {
          this.#webView = view
        }}
        onLoadStart={this.#onLoadStart}
        onLoadEnd={this.#onLoadEnd}
        onMessage={this.#onMessage}
        scrollEnabled={false}
        style={[style, { height: this.state.height, flexGrow: 0 }]}
      />
    )
  }
}
