/**
 * A film that fills a page of the stream: the item's own markup in a frame, over which lie its title and icons. What its
 * player understands, subclasses know.
 */
import { Component, createRef } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { networkReturn } from '../../../../host/network/networkReturn'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import type { Article } from '../../../../lib/news/content/Article'
import { ACTION_LOAD_EXTERNAL_URL } from '../../../../lib/news/content/itemActions'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { BaseWebView } from '../../../shared/webview/BaseWebView'
import type { WebViewMessage } from '../../../shared/webview/WebViewMessage'
import { CardParent } from '../../layouts/cards/CardParent'
import { ICON } from '../../layouts/header/iconMetrics'
import { TileHeader } from '../../layouts/header/TileHeader'
import { FONT_SIZE } from '../../layouts/rssBaseStyle'

type CardHtml5VideoProps = {
  item: Article
  /** Of the page. */
  style: { width: number; height: number }
  /** At the bottom of the page, where something else lies over it. */
  covered?: number
  /** It is active from the start. */
  autoplay?: boolean
  onVideoEnd?: () => void
}

/** Milliseconds that the player gets to settle. */
const AUTOPLAY_DELAY = 1000

const NO_MARGINS = `document.body.style.margin = document.body.style.padding = '0';`

export class CardHtml5Video extends Component<CardHtml5VideoProps, { isPlaying: boolean }> {
  override state = { isPlaying: false }
  readonly #webView = createRef<BaseWebView>()
  /** The reader looks at it: no other film plays. */
  #isActive = this.props.autoplay ?? false
  /** The player has come. */
  #isReady = false
  /** The app has stopped it, not the reader. */
  #autoPaused = false
  /** Another screen lies over the list. */
  #isHidden = false
  #startTimer?: ReturnType<typeof setTimeout>
  /** Made for the page as it was then: a frame with other markup would begin the film anew. */
  #shown?: { html: string; original: string }
  #listeners: ListenerId[] = []
  /** For what the player lacks. */
  #endWait?: () => void
  /** It has said that something is missing, and hasn't been loaded anew since. */
  #hasFailed = false

  override componentDidMount(): void {
    this.#listeners = [
      EventRegister.on('ON_STATE_CHANGE_GOING_BACKGROUND', () => this.#interrupt()),
      EventRegister.on('ON_STATE_CHANGE_GOING_FOREGROUND', () => this.#goOn()),
      EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => {
        if (online && !this.#isReady) this.#webView.current?.reload()
      }),
    ]
  }

  override componentDidUpdate({ item, style, covered }: CardHtml5VideoProps): void {
    const { props } = this
    if (item.html !== props.item.html) {
      clearTimeout(this.#startTimer)
      this.#endTries()
      this.#isReady = false
      this.setState({ isPlaying: false })
    } else if (
      style.width !== props.style.width ||
      style.height !== props.style.height ||
      covered !== props.covered
    )
      this.#run(this._getResizeJS())
  }

  override componentWillUnmount(): void {
    clearTimeout(this.#startTimer)
    this.#listeners.forEach(EventRegister.rm)
    this.#endTries()
  }

  /** A film that was withdrawn says that it is missing, too: nobody asks for that again unless he looks at it. */
  readonly #tryAgain = (): void => {
    if (!this.#hasFailed || !this.#isActive) return
    this.#hasFailed = false
    this.#webView.current?.reload()
  }

  #endTries(): void {
    this.#endWait?.()
    this.#endWait = undefined
    this.#hasFailed = false
  }

  // What the players of single services do otherwise

  _getVideoType(): string {
    return 'html5'
  }
  _getPlayVideoJS(): string {
    return ''
  }
  _getPauseVideoJS(): string {
    return ''
  }
  _getExitFullscreenVideoJS(): string {
    return ''
  }
  /** The page has another size. */
  _getResizeJS(): string {
    return ''
  }
  _manipulateHTML(): string {
    return this.props.item.html
  }
  _injectedJavaScriptBeforeContentLoaded(): string {
    return ''
  }

  // Playing

  /** Of all films of a stream one is active. */
  readonly setActive = (isActive: boolean): void => {
    this.#isActive = isActive
    // The last try may have ended without a word.
    if (!isActive && this.#endWait) this.#hasFailed = true
    this.#tryAgain()
    if (isActive) this.playVideo()
    else this.pauseVideo()
  }

  readonly setHidden = (isHidden: boolean): void => {
    this.#isHidden = isHidden
    if (isHidden) this.#interrupt()
    else this.#goOn()
  }

  #interrupt(): void {
    if (!this.#isActive || !this.state.isPlaying) return
    this.pauseVideo()
    this.#autoPaused = true
  }

  #goOn(): void {
    if (!this.#isActive || this.#isHidden || this.state.isPlaying || !this.#autoPaused) return
    this.playVideo()
    this.#autoPaused = false
  }

  readonly playVideo = (): void => {
    if (!this.state.isPlaying) this.#run(this._getPlayVideoJS())
  }

  readonly pauseVideo = (): void => {
    clearTimeout(this.#startTimer)
    if (this.state.isPlaying) this.#run(this._getPauseVideoJS())
  }

  readonly exitFullscreen = (): void => this.#run(this._getExitFullscreenVideoJS())

  #run(script: string): void {
    this.#webView.current?.injectJavaScript(`try { ${script} } catch (error) { console.log(error.message) }`)
  }

  readonly #onLoadEnd = (): void => this.#run(NO_MARGINS)

  readonly #onMessage = ({ type = '' }: WebViewMessage): void => {
    if (Object.hasOwn(this.#reactions, type)) this.#reactions[type]?.()
  }

  readonly #reactions: Record<string, () => void> = {
    VIDEO_READY: () => {
      this.#isReady = true
      this.#endTries()
      this.#run(this._getResizeJS())
      if (this.#isActive) this.#startTimer = setTimeout(this.playVideo, AUTOPLAY_DELAY)
    },
    VIDEO_STARTED: () =>
      this.setState({ isPlaying: true }, () => {
        // The reader has gone on before it began.
        if (!this.#isActive) this.pauseVideo()
        else if (this.#isHidden) this.#interrupt()
      }),
    VIDEO_ERROR: () => {
      if (this.#isReady) return
      this.#hasFailed = true
      this.#endWait ??= networkReturn.wait(this.#tryAgain)
    },
    VIDEO_PAUSED: () => this.setState({ isPlaying: false }),
    VIDEO_ENDED: () => {
      this.props.onVideoEnd?.()
      this.exitFullscreen()
      this.setState({ isPlaying: false })
    },
  }

  // Drawing

  #html(): string {
    const original = this.props.item.html
    if (this.#shown?.original !== original) this.#shown = { original, html: this._manipulateHTML() }
    return this.#shown.html
  }

  #cssKey(): string {
    return `${this._getVideoType()}-video`
  }

  override render() {
    const { item, style, covered = 0 } = this.props
    const { isPlaying } = this.state
    const cssKey = this.#cssKey()
    const backgroundColor = isPlaying ? colors.transparent : colors.transparent600
    return (
      <Css classes={['tile', 'tile-card']} cssKey={cssKey}>
        <CardParent style={styles.frame}>
          <View style={style}>
            <View style={[styles.player, { paddingBottom: covered }]}>
              <BaseWebView
                ref={this.#webView}
                accessibilityLabel={item.title}
                source={{ html: this.#html(), baseUrl: WebUtils.WEBVIEW_BASE_URL, folders: [] }}
                mediaPlaybackRequiresUserAction={false}
                injectedJavaScriptBeforeContentLoaded={this._injectedJavaScriptBeforeContentLoaded()}
                onLoadEnd={this.#onLoadEnd}
                onMessage={this.#onMessage}
              />
            </View>
            <View
              pointerEvents="box-none"
              style={[styles.overlay, { backgroundColor, bottom: covered + CONTROLS }]}
            >
              {!isPlaying && (
                <Css classes={['tile-title', 'card-title', 'tile-card-title']} cssKey={cssKey}>
                  <FontText type={Type.medium} style={[styles.title, { fontSize: FONT_SIZE.TITLE }]}>
                    {item.title}
                  </FontText>
                </Css>
              )}
              {this.#renderHeader()}
            </View>
          </View>
        </CardParent>
      </Css>
    )
  }

  /** The date, which gives way to the film, and the item's icons. */
  #renderHeader() {
    const { item } = this.props
    offerSource(item)
    const cssKey = this.#cssKey()
    const isTablet = PlatformUtils.isTablet()
    const color = this.state.isPlaying ? colors.transparent : colors.white_transparent_135
    return (
      <TileHeader
        item={item}
        cssLayoutKey="card"
        isTablet={isTablet}
        availableSpace={2}
        parentStyle={[
          { backgroundColor: colors.transparent },
          Css.getStyleObjByCssClasses(['tile-card-header'], { cssKey }) as ViewStyle,
        ]}
        textStyle={{ fontSize: FONT_SIZE.TEXT, color }}
        textContainerStyle={[styles.date, Css.getStyleObjByCssClasses(['tile-card-header-text'], { cssKey })]}
        iconsStyle={{ flexDirection: 'column', width: ICON, height: 'auto' }}
      />
    )
  }
}

/** The film's page on the web can be opened by an icon, unless the item has one for that already. */
export function offerSource({ action, source }: Article): void {
  if (!action || !StringUtils.isUrl(source)) return
  if (action.icons.some(icon => icon.action === ACTION_LOAD_EXTERNAL_URL)) return
  action.icons = [{ action: ACTION_LOAD_EXTERNAL_URL, url: source }, ...action.icons]
}

const TEXT_MARGIN = 10
/** The player’s own, at its bottom. */
const CONTROLS = 60

const styles = StyleSheet.create({
  frame: { margin: 0, borderRadius: 0 },
  player: { flex: 1, backgroundColor: colors.grey1200 },
  overlay: { position: 'absolute', start: 0, end: 0 },
  title: { color: colors.white_transparent_135, padding: TEXT_MARGIN },
  date: { paddingStart: TEXT_MARGIN },
})
