/** What the article that is read has handed to the app to be shown beside it. */
import { Component } from 'react'
import { View } from 'react-native'
import type { AppEvents } from '../../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { colors } from '../../../../lib/utils/colors'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { CloseComponent } from '../../../shared/ads/notices/CloseComponent'
import { Css } from '../../../shared/css/Css'
import { LoadingStatePosition, ProgressTypes } from '../../../shared/progress/WebViewProgress'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import { jQueryBase64 } from '../../../shared/webview/libraries'

/**
 * Props beyond these are handed on to the web view, after the ones set here, so they win over
 * them.
 */
type CustomEmbedProps = {
  /** Markup that is there from the start. */
  defaultContent?: string
  defaultHeight?: number
  hideCloseButton?: boolean
}

/** Whatever the article says, the rest of the screen is the reader's. */
const MOST = '40%'

/**
 * An empty `content` means that there is no strip. `onClose` belongs to the content shown now and
 * is replaced with it, even by nothing.
 */
type State = { content: string; height: number; baseUrl: string; onClose?: () => void }

export class CustomEmbedWebView extends Component<CustomEmbedProps, State> {
  /**
   * The defaults count only at mounting; afterwards the events decide.
   */
  override state: State = {
    content: this.props.defaultContent ?? '',
    height: this.props.defaultHeight ?? 0,
    baseUrl: WebUtils.WEBVIEW_BASE_URL,
  }
  #listener?: ListenerId

  override componentDidMount(): void {
    // Content sent before this point isn't caught up with, so the strip has to be mounted before
    // articles tell theirs.
    this.#listener = EventRegister.on('CUSTOM_WEBVIEW_CONTENT', this.#show)
  }

  override componentWillUnmount(): void {
    EventRegister.rm(this.#listener)
  }

  /** What isn't told stays as it was for the one before. */
  readonly #show = ({ embed = '', height, baseUrl, onClose }: AppEvents['CUSTOM_WEBVIEW_CONTENT']) =>
    this.setState(state => ({
      content: embed,
      height: height ?? state.height,
      baseUrl: baseUrl || state.baseUrl,
      onClose,
    }))

  /**
   * Whoever handed the content over is told first, then the strip goes. Height and base address
   * stay, for the next one that doesn't tell its own.
   */
  readonly #close = () => {
    this.state.onClose?.()
    this.setState({ content: '' })
  }

  override render() {
    const { defaultContent: _, defaultHeight, hideCloseButton = false, ...props } = this.props
    const { content, height, baseUrl } = this.state
    // Takes the web view away altogether, so a film or sound in it ends with the strip.
    if (!content) return null
    // In a mirrored layout 'start' is the right-hand edge, as 'end' is in the usual one, so the
    // button keeps to the right.
    const side = PlatformUtils.isRTL() ? 'start' : 'end'
    return (
      <Css classes={['custom-embed-webview-container']}>
        <View style={{ height, maxHeight: MOST, backgroundColor: colors.white }}>
          <AutoHeightWebView
            source={{ html: documentOf(content), baseUrl, folders: [] }}
            startInLoadingState={LoadingStatePosition.bottom}
            progressType={ProgressTypes.bar}
            mediaPlaybackRequiresUserAction={false}
            {...props}
          />
          {!hideCloseButton && (
            <CloseComponent
              onClose={this.#close}
              containerStyle={{ position: 'absolute', top: 0, [side]: DeviceUtils.getSafeAreaInsets().left }}
            />
          )}
        </View>
      </Css>
    )
  }
}

/**
 * The content goes in as markup, not as text. jQuery stands in the head, so scripts in the content
 * can use it at once, and it is part of the document, so nothing has to be fetched. Without a
 * margin the page measures just what its content does: a block of 90 pixels gives 90.
 */
function documentOf(content: string): string {
  const head = [
    "<meta name='viewport' content='initial-scale=1.0,maximum-scale=1.0'/>",
    `<script src='data:text/javascript;base64,${jQueryBase64}'></script>`,
    '<style>body { margin: 0; }</style>',
  ]
  return `<html><head>${head.join('')}</head><body>${content}</body></html>`
}
