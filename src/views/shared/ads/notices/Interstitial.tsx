/** A notice that is a page, with a button that closes it. Whoever draws it decides what opening and closing look like. */

import { PureComponent } from 'react'
import { StyleSheet, View } from 'react-native'
import { NoticeAdOverPageModel } from '../../../../lib/ads/notices/NoticeAdOverPageModel'
import type { NoticeFullscreen } from '../../../../lib/ads/notices/NoticeFullscreen'
import { trackWebInterstitial } from '../../../../lib/analytics/Analytics'
import { CmpUtils } from '../../../../lib/consent/CmpUtils'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { strings } from '../../../../lib/core/Services'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import type { UrlSegments } from '../../../../lib/utils/strings/addresses'
import { LoadingStatePosition, ProgressTypes } from '../../progress/WebViewProgress'
import { BaseWebView } from '../../webview/BaseWebView'
import { functionText, run } from '../../webview/pageScripts'
import { InterstitialCloseComponent } from './InterstitialCloseComponent'

export type InterstitialProps = {
  model: NoticeFullscreen
  onOpen: () => unknown
  /** Can come more than once. */
  onClose: () => unknown
  /** The reader can close it from now on. */
  onClosable?: () => void
}

export class Interstitial extends PureComponent<InterstitialProps> {
  /** A new one would load the page anew. */
  readonly #address = this.props.model.getUri()
  #removeTimer?: ReturnType<typeof setTimeout>
  #listener?: ListenerId
  /** Its page can lead on, as pictures that turn do: the notice opens once, and counts once. */
  #hasArrived = false
  #hasOpened = false
  #hasClosed = false

  override componentDidMount(): void {
    // The reader has logged in, and paid for none.
    this.#listener = EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => hideAds && this.close())
  }

  override componentWillUnmount(): void {
    clearTimeout(this.#removeTimer)
    EventRegister.rm(this.#listener)
  }

  async _open(): Promise<void> {
    if (this.#hasClosed || this.#hasOpened) return
    this.#hasOpened = true
    await this.props.onOpen()
    this.#startAutoClose()
  }

  #startAutoClose() {
    const { model } = this.props
    const time = model.isRemoveAfterSeconds() ? model.getRemoveAfterSeconds() : undefined
    if (time !== undefined && !this.#hasClosed) this.#removeTimer = setTimeout(this.close, time)
  }

  readonly close = (): void => {
    this.#hasClosed = true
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

  /**
   * Until its page is there it would lie over the app unseen, and take the reader's touches. Its last picture can come when he has
   * long read on.
   */
  readonly #onArrived = () => {
    const { model } = this.props
    if (this.#hasArrived || this.#hasClosed) return
    this.#hasArrived = true
    trackWebInterstitial(model, 'loaded')
    if (!model.shouldWaitForLocal()) this._open()
  }

  override render() {
    const { model, onClosable } = this.props
    const isOverPage = model instanceof NoticeAdOverPageModel
    return (
      <View style={[styles.container, { backgroundColor: model.getBackgroundColor() }]}>
        <BaseWebView
          kind="advertisement"
          accessibilityLabel={strings('str_advertisement')}
          source={{ uri: this.#address }}
          injectedJavaScriptBeforeContentLoaded={CmpUtils.getCMPScript()}
          injectedJavaScript={isOverPage ? run(functionText('letMouseFling')) : undefined}
          scrollEnabled={!isOverPage}
          startInLoadingState={LoadingStatePosition.top}
          progressType={ProgressTypes.bar}
          progressStyle={{ top: isOverPage ? 0 : DeviceUtils.getSafeAreaInsets().top }}
          onLocal={this.#handleLocals}
          onLinkClicked={this.#handleLinkClicked}
          onArrived={this.#onArrived}
          onError={this.close}
          onHttpError={this.close}
        />
        <InterstitialCloseComponent
          showAfter={model.getShowButtonAfterSeconds()}
          onClose={this.close}
          onShow={onClosable}
        />
      </View>
    )
  }
}

const styles = StyleSheet.create({ container: { position: 'absolute', inset: 0 } })
