/** An advertisement that is a web page. It can make itself visible when it has something to show, and ask the app for more. */

import { NavigationContext } from '@react-navigation/native'
import { Component, createRef, use } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { visits } from '../../../../host/animation/visits'
import { FLOOD } from '../../../../host/webview/Browsing'
import { WEB_AD_HEIGHT } from '../../../../lib/ads/AdsConfig'
import type { WebAdProps } from '../../../../lib/ads/adViews'
import { CmpUtils } from '../../../../lib/consent/CmpUtils'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { strings } from '../../../../lib/core/Services'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { isRecord } from '../../../../lib/utils/json'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { LoadingStatePosition } from '../../progress/WebViewProgress'
import { AutoHeightWebView } from '../../webview/AutoHeightWebView'
import { BaseWebView, type PageSource } from '../../webview/BaseWebView'
import type { WebViewMessage } from '../../webview/WebViewMessage'
import { type AdNavigation, doAdCommand } from './adCommands'

type AdWebProps = WebAdProps & { navigation?: AdNavigation }

type State = {
  /** The app wants no advertisements at the moment. */
  hidden: boolean
  /** The page has something to show. */
  visible: boolean
  /** The page can't be had: its place stays empty until it can. */
  isMissing: boolean
  source: WebAdProps['source']
}

/** In the address of a page that says itself when it has something to show. */
const WAITS = 'shouldWaitForLocal=1'

/** Milliseconds until a page that can't be had is asked for again. */
const PAUSE = 60_000

const CENTRED = `try { document.body.style.textAlign = 'center'; } catch {}`

/** With the navigation of the screen on which it stands. */
export default function WebAdvertisement(props: WebAdProps) {
  return <AdWebComponent {...props} navigation={use(NavigationContext) as AdNavigation | undefined} />
}

export class AdWebComponent extends Component<AdWebProps, State> {
  override state: State = { hidden: false, ...startWith(this.props.source) }
  #page: BaseWebView | AutoHeightWebView | null = null
  readonly #place = createRef<ViewInstance>()
  #listeners: ListenerId[] = []
  #endVisits?: () => void
  #nextTry?: ReturnType<typeof setTimeout>
  /** Its server has sent a page about an error, whose load ends like any other. */
  #isRefused = false

  /** Each drawing of a list asks for the page anew, with another time in its address: it stays as it is. */
  static getDerivedStateFromProps({ source }: AdWebProps, state: State): Partial<State> | null {
    return JSUtils.equals(timeless(source), timeless(state.source)) ? null : startWith(source)
  }

  override componentDidMount(): void {
    this.#listeners = [
      EventRegister.on('ON_ORIENTATION_CHANGE', () => this.forceUpdate()),
      EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => this.setState({ hidden: hideAds })),
      EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => online && this.#tryAgain()),
    ]
    this.#endVisits = visits.onSeenAgain(
      () => this.#place.current,
      () => this.#page?.reload(),
    )
    this.#report()
  }

  override shouldComponentUpdate({ model }: AdWebProps, state: State): boolean {
    return !JSUtils.equals(model, this.props.model) || !JSUtils.areEqualShallow(state, this.state)
  }

  override componentDidUpdate(): void {
    this.#report()
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    this.#endVisits?.()
    clearTimeout(this.#nextTry)
  }

  /** Owners are told how it is, not what has changed. */
  #report() {
    const { onShow, onHide } = this.props
    if (!onShow || !onHide) return
    if (this.#isDrawn() && this.state.visible) onShow(this._getHeight())
    else onHide()
  }

  _getHeight(): number {
    const { height } = this.props.model
    return this.state.visible ? Number.parseInt(String(height), 10) || WEB_AD_HEIGHT : 0
  }

  #isDrawn(): boolean {
    const { source, hidden } = this.state
    return !hidden && !!(source.uri || source.html)
  }

  readonly _changeVisibility = (visible: boolean): void => this.setState({ visible })

  readonly #onMessage = ({ type, content }: WebViewMessage) => {
    if (type !== 'setViewVisibility' || !isRecord(content) || content.visible === undefined) return
    this._changeVisibility(content.visible === 1)
  }

  readonly #onHttpError = () => {
    this.#isRefused = true
    this.#onError()
  }

  readonly #onError = (failure?: { description: string }) => {
    this.setState({ isMissing: true })
    clearTimeout(this.#nextTry)
    if (failure?.description !== FLOOD) this.#nextTry = setTimeout(this.#tryAgain, PAUSE)
  }

  /** Unseen, since it may fail again. */
  readonly #tryAgain = () => {
    if (this.state.isMissing) this.#page?.reload()
  }

  readonly #onLoadEnd = (load?: { error?: string }) => {
    if (load && load.error === undefined && !this.#isRefused) this.setState({ isMissing: false })
    this.#isRefused = false
    if (!this.state.source.uri) return
    this.#page?.injectJavaScript(CENTRED)
    this.#page?.injectJavaScript(WebUtils.addViewport())
  }

  override render() {
    if (!this.#isDrawn()) return null
    const { width, useAutoHeight } = this.props.model
    const { source, isMissing } = this.state
    const page = {
      ref: (view: BaseWebView | AutoHeightWebView | null) => {
        this.#page = view
      },
      kind: 'advertisement' as const,
      accessibilityLabel: strings('str_advertisement'),
      source: decorated(source),
      injectedJavaScriptBeforeContentLoaded: source.uri ? CmpUtils.getCMPScript() : undefined,
      startInLoadingState: LoadingStatePosition.none,
      onLocal: this.#onLocal,
      onMessage: this.#onMessage,
      onLinkClicked: openOutside,
      onError: this.#onError,
      onHttpError: this.#onHttpError,
      onLoadEnd: this.#onLoadEnd,
    }
    if (useAutoHeight)
      return (
        <View ref={this.#place} style={isMissing && [styles.unseen, styles.folded]}>
          <AutoHeightWebView {...page} defaultHeight={WEB_AD_HEIGHT} />
        </View>
      )
    const size = { width: Number.parseInt(String(width), 10) || '100%', height: this._getHeight() } as const
    return (
      <View ref={this.#place} style={[styles.place, size, isMissing && styles.unseen]}>
        <BaseWebView {...page} scrollEnabled={false} />
      </View>
    )
  }

  readonly #onLocal = (command: Parameters<typeof doAdCommand>[0]) =>
    doAdCommand(command, {
      navigation: this.props.navigation,
      changeVisibility: this._changeVisibility,
    })
}

const startWith = (source: WebAdProps['source']) => ({
  source,
  visible: !source.uri?.includes(WAITS),
  isMissing: false,
})

const timeless = ({ uri, ...source }: WebAdProps['source']) => ({
  ...source,
  uri: uri && StringUtils.removeParams(uri, ['t']),
})

function decorated({ html, uri, baseUrl }: WebAdProps['source']): PageSource {
  if (uri || !html) return { uri }
  const page = WebUtils.addViewportStyles(html, 'body { text-align: center }')
  return { html: CmpUtils.addCMPScript(page), baseUrl, folders: [] }
}

/** The page stays where it is. */
function openOutside(url: string): true {
  VelmoraPlatformUtils.openURL(url)
  return true
}

const styles = StyleSheet.create({
  place: { overflow: 'hidden' },
  unseen: { visibility: 'hidden' } as object,
  folded: { height: 0, overflow: 'hidden' },
})
