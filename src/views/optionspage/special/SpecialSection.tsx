/**
 * The paper's page of the special sections that belong to the open issue: within the index and among the thumbnails, or
 * over the reader, who then opens one of them as an issue of its own.
 */
import { PureComponent, type ReactNode } from 'react'
import { locals } from '../../../lib/config/OptionspageUtils'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getFolivoxConfig, strings } from '../../../lib/core/Services'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import type { UrlSegments } from '../../../lib/utils/strings/addresses'
import { LoadingStatePosition } from '../../shared/progress/WebViewProgress'
import { AutoHeightWebView } from '../../shared/webview/AutoHeightWebView'
import { BaseWebView } from '../../shared/webview/BaseWebView'
import { callPage, guarded } from '../bridge/pageCalls'
import { mayAsk } from '../bridge/trustedSender'
import { CornerButton } from '../CornerButton'
import { PageFrame } from '../PageFrame'
import { lookScript } from './lookScript'

export type SpecialSectionProps = {
  newspaperManager?: NewspaperManager
  /** With the list of sections. */
  showSections?: boolean
  /** Within another view, as high as its content. Otherwise it opens over the reader when it is asked for. */
  visible?: boolean
  onOpen?: () => void
  onClose?: (byApp?: boolean) => void
}

/** Until the page has told its own. */
const HEIGHT = 50

export class SpecialSection extends PureComponent<SpecialSectionProps, { visible: boolean }> {
  override state = { visible: this.props.visible ?? false }
  readonly #isModal = !this.props.visible
  #listeners: ListenerId[] = []
  #webView: BaseWebView | null = null

  override componentDidMount(): void {
    if (!this.#isModal) return
    const { on } = EventRegister
    this.#listeners = [
      on('FOLIVOX_OPEN_SPECIAL_SECTION', this.onOpen),
      // Back closes whichever page lies over the reader.
      on('CLOSE_OPTIONSPAGE', request => this.state.visible && this.#close(request?.byApp)),
      // Its window has another place then.
      on('ON_ORIENTATION_CHANGE', () => this.forceUpdate()),
    ]
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    if (this.#isModal && this.state.visible) this.props.onClose?.(true)
  }

  /** Without a page there would be nothing to close again. */
  readonly onOpen = (): void => {
    if (!this.props.newspaperManager) return
    if (!NetworkUtils.isOnline()) {
      CustomAlert.alert('', strings('err_offline'))
      return
    }
    this.setState({ visible: true })
    this.props.onOpen?.()
  }

  readonly onClose = (): void => this.#close()

  #close(byApp = false): void {
    this.setState({ visible: false })
    this.props.onClose?.(byApp)
  }

  readonly onLocal = ({ domain, getParams }: UrlSegments, sender: string): void => {
    if (!mayAsk(domain, getParams, sender, { ownPages: [this.#address()] })) return
    const { key, value = '', callback } = getParams
    if (domain === locals.SET_KEY) {
      if (key) getFolivoxConfig().setValue(key, value)
      const script = callPage(callback)
      if (script) this.#webView?.injectJavaScript(guarded(script))
    } else if (domain === locals.INITPAGE_SET_NEWSPAPER_AND_READ) {
      if (this.#isModal) this.#close(true)
      EventRegister.emit('FOLIVOX_ON_LOAD_SPECIAL', getParams)
    }
  }

  readonly onRef = (webView: BaseWebView | null): void => {
    this.#webView = webView
  }

  override render(): ReactNode {
    if (!this.props.newspaperManager) return null
    const page = {
      kind: 'paperPage' as const,
      source: { uri: this.#address() },
      onLocal: this.onLocal,
      onRedirect: () => true,
      startInLoadingState: LoadingStatePosition.center,
      injectedJavaScript: lookScript(),
    }
    if (!this.#isModal)
      return NetworkUtils.isOnline() ? (
        <AutoHeightWebView {...page} innerRef={this.onRef} defaultHeight={HEIGHT} />
      ) : null
    if (!this.state.visible) return null
    return (
      <PageFrame classes={['optionspage-specialsections']}>
        <BaseWebView {...page} ref={this.onRef} />
        <CornerButton classes={['optionspage-specialsections-close-icon']} onPress={this.onClose} />
      </PageFrame>
    )
  }

  #address(): string {
    const { newspaperManager, showSections = true } = this.props
    return newspaperManager?.getSpecialSectionPage(showSections) ?? ''
  }
}
