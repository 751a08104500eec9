/** The app's own browser. Some addresses it hands on: to the system's browser, or to an app that holds the reader. */
import { CommonActions } from '@react-navigation/native'
import type { ReactNode } from 'react'
import type { LayoutChangeEvent, LayoutRectangle } from 'react-native'
import type { WebViewHandle } from '../../host/webview/WebView'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { strings } from '../../lib/core/Services'
import { Toast } from '../../lib/core/Toast'
import { colors } from '../../lib/utils/colors'
import { isOwnServer } from '../../lib/utils/ownServers'
import { SDKUtils } from '../../lib/utils/SDKUtils'
import { StringUtils } from '../../lib/utils/StringUtils'
import { VelmoraPlatformUtils } from '../../lib/utils/VelmoraPlatformUtils'
import { WebUtils } from '../../lib/utils/WebUtils'
import { readWebAddress } from '../../lib/utils/webAddress'
import { VelmoraKeyboardAvoidingView } from '../../views/shared/modal/VelmoraKeyboardAvoidingView'
import { ProgressTypes } from '../../views/shared/progress/WebViewProgress'
import { Bars } from '../../views/shared/screen/Bars'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../../views/shared/screen/NavigationBaseScreen'
import { type Edge, VelmoraSafeAreaView } from '../../views/shared/screen/SafeArea'
import { StyleUtils } from '../../views/shared/screen/StyleUtils'
import { tellScreen } from '../../views/shared/screen/tellScreen'
import { BaseWebView } from '../../views/shared/webview/BaseWebView'

/**
 * `url` and the key are unknown because `#open` checks them when it runs: a `url` that is no
 * string ends the screen, a key that is no string is ignored.
 */
type WebScreenProps = ScreenProps<{
  url?: unknown
  /** Of the drawer's item that opened it. */
  extra?: { tarvelPromotionsAAK?: unknown }
  /** Called when the screen has gone. */
  onClose?: () => void
}> & {
  /** Keeps out of the unsafe edges, other than the top. */
  considerSafeArea?: boolean
}

type State = {
  /**
   * What `#open` has settled on, with the key appended if there is one. Empty until then.
   */
  url: string
  /** The page opens elsewhere. */
  external: boolean
  ignoreUrls: string[]
  /** A page of promotions, which is as wide as the screen lets it be. */
  tarvelWebView: boolean
}

/**
 * Shared by the safe area and the bars, so that both deal with the same edges.
 */
const EDGES: readonly Edge[] = ['left', 'right', 'bottom']

/** Pages of promotions lead there when they have nothing to offer. */
const SEARCH_ENGINE = 'https://www.google.com/'

/**
 * Focus or a new address starts `#open`. It checks the address, asks whether an app takes it over,
 * and puts the outcome into the state, from which `render` shows either the page or nothing.
 */
export class WebScreen extends NavigationBaseScreen<WebScreenProps, State> {
  /**
   * Undefined until the web view has handed itself over; the back key then leads straight out.
   */
  private webview?: WebViewHandle
  private layout?: LayoutRectangle

  constructor(props: WebScreenProps) {
    super(props, { url: '', external: false, ignoreUrls: [], tarvelWebView: false })
  }

  override getTag(): string {
    const side = LiveConfig.isEpaperSide() ? 'ePaper ' : LiveConfig.isRssSide() ? 'Feedora ' : ''
    return `${side}In App Browser`
  }

  override async didFocus(): Promise<void> {
    super.didFocus()
    await this.#open()
  }

  /** Whoever asks for a page while another one is open gets it in the same screen. */
  override componentDidUpdate(before: WebScreenProps): void {
    const [former, params] = [getNavigationParams(before), getNavigationParams(this.props)]
    // Changes of the state lead here too, with the same parameters object. `#open` relies on that
    // identity as well, so `getNavigationParams` must not build a new object for each call.
    if (former === params) return
    // The former request ends here although the screen stays; unmounting calls only the latest
    // `onClose`. If both requests share one function, it waits for the unmounting.
    if (former.onClose !== params.onClose) former.onClose?.()
    // Without the focus nothing is opened here; `didFocus` does it.
    if (former.url !== params.url && this.hasScreenFocus()) this.#open()
  }

  async #open(): Promise<void> {
    const params = getNavigationParams(this.props)
    const { url: asked, extra } = params
    const address = typeof asked === 'string' ? readWebAddress(asked) : undefined
    if (!address) {
      Toast.show(strings('system_error'))
      this.handleBackButton()
      return
    }

    const aak = extra?.tarvelPromotionsAAK
    // A key that is missing, empty or no string leaves the address as it is, and the page is
    // treated like any other.
    const tarvelWebView = typeof aak === 'string' && aak !== ''
    const url = tarvelWebView ? StringUtils.appendParams(address.url, { aak }) : address.url
    const isTaken = await SDKUtils.willOpenURL(url)
    // While the answer was awaited, the screen may have gone or been given other parameters. The
    // later call then decides, and this one must neither leave nor overwrite its state.
    if (!this.isScreenMounted() || params !== getNavigationParams(this.props)) return
    const external = isTaken || address.external || VelmoraPlatformUtils.externalLinkAccountCheck(url)
    if (external) this.#leave()
    // An address that was taken over is open already. For one that wasn't, such as a PDF, the
    // screen leaves and the address is opened here.
    if (external && !isTaken) VelmoraPlatformUtils.openURL(url)
    // `external` makes `render` return null, so the page isn't also loaded here while the screen
    // is on its way out.
    this.setState({ url, external, tarvelWebView, ignoreUrls: tarvelWebView ? [SEARCH_ENGINE] : [] })
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    // Read at the end, so it is the `onClose` of the address that was asked for last.
    getNavigationParams(this.props).onClose?.()
  }

  /** Through the pages that were read, then out. */
  override handleBackButton(): boolean {
    super.handleBackButton()
    // `goBack` tells whether there was a page to return to. Without a web view the result is
    // undefined, which leads out as well.
    if (!this.webview?.goBack()) this.#leave()
    return true
  }

  readonly _onLayout = ({ nativeEvent }: LayoutChangeEvent): void => {
    this.layout = nativeEvent.layout
  }

  readonly _onLoadStart = (): void => {
    // The script needs the measured width, so there is nothing to inject before the first layout.
    // It is sent at the start of a load because a new document keeps nothing of earlier scripts.
    if (!this.state.tarvelWebView || !this.layout) return
    this.webview?.injectJavaScript(WebUtils.getTarvelViewPort(this.layout.width))
  }

  readonly #takeWebView = (webView: WebViewHandle): void => {
    this.webview = webView
  }

  override render(): ReactNode {
    const { url, external, ignoreUrls } = this.state
    if (external) return null
    const browser = (
      <VelmoraKeyboardAvoidingView>
        <BaseWebView
          browser
          kind={isOwnServer(url) ? 'paperPage' : 'foreignPage'}
          source={{ uri: url }}
          ignoreUrls={ignoreUrls}
          progressType={ProgressTypes.bar}
          innerRef={this.#takeWebView}
          onLayout={this._onLayout}
          onLoadStart={this._onLoadStart}
          onTitle={tellScreen}
        />
      </VelmoraKeyboardAvoidingView>
    )
    const { considerSafeArea = true } = this.props
    if (!considerSafeArea) return browser
    const color = StyleUtils.getNavigationBarColor() || colors.white
    return (
      <>
        <VelmoraSafeAreaView edges={EDGES}>{browser}</VelmoraSafeAreaView>
        <Bars edges={EDGES} statusBarColor={color} navigationBarColor={color} />
      </>
    )
  }

  #leave(): void {
    // Without a navigation, nothing happens.
    this.props.navigation?.dispatch(CommonActions.goBack())
  }
}
