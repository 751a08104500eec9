/** A page of the paper's server about issues, account or settings. It can change what the reader prefers. */
import { Component } from 'react'
import { type closeTypes, locals, OptionspageUtils } from '../../lib/config/OptionspageUtils'
import { EventRegister } from '../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../lib/core/Services'
import { JSUtils } from '../../lib/utils/JSUtils'
import type { QueryParams, UrlSegments } from '../../lib/utils/strings/addresses'
import { BaseWebView } from '../shared/webview/BaseWebView'
import type { WebViewMessage } from '../shared/webview/WebViewMessage'

type BaseOptionspageProps = {
  url: string
  getParams?: QueryParams
  forceFullscreen?: boolean
  closeType?: (typeof closeTypes)[keyof typeof closeTypes]
  onMessage?: (message: WebViewMessage) => void
  onTabLoaded?: () => void
  onClose?: () => void
}

const CLOSING: readonly string[] = [locals.CLOSE, locals.CLOSE_WINDOW, locals.GO_BACK]

export class BaseOptionspage extends Component<BaseOptionspageProps> {
  #webView: BaseWebView | null = null
  readonly #previousConfig = { ...getFolivoxConfig() }

  _execJavaScript(script: string): void {
    this.#webView?.injectJavaScript(script)
  }

  readonly onLocal = ({ domain, getParams }: UrlSegments): void => {
    const { key, value = '' } = getParams
    if (domain === locals.SET_PREF_EDI && key) getFolivoxConfig().setValue(key, value)
    if (CLOSING.includes(domain)) this.#close()
  }

  #close(): void {
    this.props.onClose?.()
    const previousConfig = this.#previousConfig
    if (JSUtils.equals(previousConfig, { ...getFolivoxConfig() })) return
    EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })
  }

  override render() {
    const { url, getParams, onMessage, onTabLoaded } = this.props
    return (
      <BaseWebView
        ref={webView => {
          this.#webView = webView
        }}
        source={{ uri: OptionspageUtils.getCustomUrl(url, getParams) }}
        onLocal={this.onLocal}
        onMessage={onMessage}
        onLoadEnd={onTabLoaded}
      />
    )
  }
}
