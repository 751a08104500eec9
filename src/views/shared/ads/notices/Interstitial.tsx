/** A notice that is a page, with a button that closes it. Whoever draws it decides what opening and closing look like. */
import { PureComponent } from 'react'
import { StyleSheet, View } from 'react-native'
import { NoticeAdOverPageModel } from '../../../../lib/ads/notices/NoticeAdOverPageModel'
import type { NoticeFullscreen } from '../../../../lib/ads/notices/NoticeFullscreen'
import { trackWebInterstitial } from '../../../../lib/analytics/Analytics'
import { CmpUtils } from '../../../../lib/consent/CmpUtils'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import type { UrlSegments } from '../../../../lib/utils/strings/addresses'
import { LoadingStatePosition, ProgressTypes } from '../../progress/WebViewProgress'
import { BaseWebView } from '../../webview/BaseWebView'
import { InterstitialCloseComponent } from './InterstitialCloseComponent'

export type InterstitialProps = {
  model: NoticeFullscreen
  onOpen: () => unknown
  /** Can come more than once. */
  onClose: () => unknown
  /** The reader can close it from now on. */
  onClosable?: () => void
  innerRef?: (webView: unknown) => void
}

export class Interstitial extends PureComponent<InterstitialProps> {
  #removeTimer?: ReturnType<typeof setTimeout>
  #listener?: ListenerId
  #isMissing = false
  /** A new address would load the page anew. */
  #shown?: { model: NoticeFullscreen; uri: string }

  override componentDidMount(): void {
    // The reader has logged in, and paid for none.
    this.#listener = EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => hideAds && this.close())
    this._shouldOpen()
  }

  override componentDidUpdate(): void {
    this._shouldOpen()
  }

  override componentWillUnmount(): void {
    clearTimeout(this.#removeTimer)
    EventRegister.rm(this.#listener)
  }

  _shouldOpen(): void {
    if (!this.props.model.shouldWaitForLocal()) this._open()
  }

  async _open(): Promise<void> {
    const { model, onOpen } = this.props
    await onOpen()
    if (model === this.props.model) this.#startAutoClose()
  }

  #startAutoClose() {
    const { model } = this.props
    const time = model.isRemoveAfterSeconds() ? model.getRemoveAfterSeconds() : undefined
    clearTimeout(this.#removeTimer)
    if (time !== undefined) this.#removeTimer = setTimeout(this.close, time)
  }

  readonly close = (): void => {
    clearTimeout(this.#removeTimer)
    this.props.onClose()
  }

  readonly #handleLocals = ({ domain }: UrlSegments) => {
    if (domain.includes('ad_loaded')) this._open()
    if (domain.includes('closeInterstitial')) this.close()
  }

  /** The app's own web screen opens the link. */
  readonly #handleLinkClicked = (): boolean => {
    this.close()
    return false
  }

  readonly #onError = () => {
    this.#isMissing = true
    this.close()
  }

  readonly #onLoadEnd = (load?: { error?: string }) => {
    if (!this.#isMissing && load?.error === undefined) trackWebInterstitial(this.props.model, 'loaded')
  }

  #addressOf(model: NoticeFullscreen): string {
    if (this.#shown?.model !== model) this.#shown = { model, uri: model.getUri() }
    return this.#shown.uri
  }

  override render() {
    const { model, innerRef, onClosable } = this.props
    const isOverPage = model instanceof NoticeAdOverPageModel
    return (
      <View style={[styles.container, { backgroundColor: model.getBackgroundColor() }]}>
        <BaseWebView
          key={model.getId()}
          source={{ uri: this.#addressOf(model) }}
          innerRef={innerRef}
          injectedJavaScriptBeforeContentLoaded={CmpUtils.getCMPScript()}
          scrollEnabled={!isOverPage}
          // There the page's own gestures lie over it, and hand on the taps.
          pointerEvents={isOverPage && PlatformUtils.isAndroid() ? 'none' : 'auto'}
          startInLoadingState={LoadingStatePosition.top}
          progressType={ProgressTypes.bar}
          progressStyle={{ top: isOverPage ? 0 : DeviceUtils.getSafeAreaInsets().top }}
          onLocal={this.#handleLocals}
          onLinkClicked={this.#handleLinkClicked}
          onLoadEnd={this.#onLoadEnd}
          onError={this.#onError}
          onHttpError={this.#onError}
        />
        <InterstitialCloseComponent
          key={`close ${model.getId()}`}
          showAfter={model.getShowButtonAfterSeconds()}
          onClose={this.close}
          onShow={onClosable}
        />
      </View>
    )
  }
}

const styles = StyleSheet.create({ container: { position: 'absolute', inset: 0 } })
