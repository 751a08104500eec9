/** A panel at the lower edge of an article's text, with the pictures and quotes that stand further down in it. */
import { Component, createRef } from 'react'
import {
  Animated,
  type LayoutChangeEvent,
  type ScrollEvent,
  type ScrollViewInstance,
  StyleSheet,
  View,
  type ViewInstance,
  type ViewProps,
} from 'react-native'
import { watchOneFinger } from '../../../../host/touch/oneFinger'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { Css } from '../../../shared/css/Css'
import { LoadingStatePosition } from '../../../shared/progress/WebViewProgress'
import { VelmoraScrollView } from '../../../shared/scroll/VelmoraScrollView'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import { callInPage } from '../../../shared/webview/pageScripts'
import type { WebViewMessage } from '../../../shared/webview/WebViewMessage'
import { articleFolders, keptPictureAddress } from '../text/articleFiles'
import { textsOf } from '../textview/pageMessages'
import { ExtraTab, TAB_LINE_HEIGHT } from './ExtraTab'

type ArticleExtraProps = {
  newspaper: NewspaperIssue
  /** Of the article's pane. */
  maxHeight: number
  onLayout?: (event: LayoutChangeEvent) => void
  /** On the content. */
  onPress?: () => void
  onOpenGallery?: (url: string) => void
}

const DEFAULT_HEIGHT = 100
/** What an open panel leaves free above it. */
const TOP_SPACE = 100
const DURATION = 300

/** In layout units a second; negative upwards. */
const FLING_VELOCITY_UP = -100
const FLING_VELOCITY_DOWN = 800
const START_DISTANCE = 10
/** An open panel scrolls: a finger has to go further until it moves the panel itself. */
const OPEN_DISTANCE = 30
/** The content is scrolled to its top, or nearly. */
const NEAR_TOP = 5

export class ArticleExtra extends Component<ArticleExtraProps, { content: string; expanded: boolean }> {
  override state = { content: '', expanded: false }
  readonly #height =
    Number(Css.getStyleObjByCssClasses(['folivox-article-extra-container']).height) || DEFAULT_HEIGHT
  readonly #animatedHeight = new Animated.Value(this.#height)
  readonly #scroll = createRef<ScrollViewInstance>()
  readonly #webView = createRef<AutoHeightWebView>()
  /** Where the last movement leads. */
  #currentHeight = this.#height
  #animation?: Animated.CompositeAnimation
  #contentHeight = 0
  #isOpen = false
  #isAtTop = true
  #minDistance?: number

  /** A whole web document. Without one there is no panel. */
  setContent(content: string): void {
    this.setState({ content })
  }

  /** As a strip. */
  show(): void {
    this.#toggle(false)
  }
  hide(): void {
    this.#isOpen = false
    this.#moveTo(0, false)
  }

  override componentWillUnmount(): void {
    this.#animation?.stop()
  }

  #toggle(expand: boolean) {
    this.#isOpen = expand
    this.#moveTo(expand ? this.#maxHeight() : this.#height, expand)
  }

  #maxHeight(): number {
    return Math.min(this.#contentHeight + TAB_LINE_HEIGHT, this.props.maxHeight - TOP_SPACE)
  }

  /** Asked with each movement of the article. */
  #moveTo(height: number, expand: boolean) {
    if (this.#currentHeight === height) return
    if (!expand) this.#enableScroll(false)
    this.#currentHeight = height
    this.#animation?.stop()
    const options = { toValue: height, duration: DURATION, useNativeDriver: false }
    this.#animation = Animated.timing(this.#animatedHeight, options)
    this.#animation.start(({ finished }) => {
      // Another movement has taken over.
      if (!finished) return
      this.#minDistance = expand ? OPEN_DISTANCE : 0
      if (expand) {
        this.#enableScroll(true)
        // The web view draws what has just been uncovered.
        if (PlatformUtils.isIOS()) this.#scroll.current?.scrollTo({ y: 1 })
      }
      this.setState({ expanded: expand })
    })
  }

  #enableScroll(scrollEnabled: boolean) {
    this.#scroll.current?.setNativeProps({ scrollEnabled })
  }

  readonly #onFinger = ({ y }: { y: number }) => {
    if (y < FLING_VELOCITY_UP) this.#toggle(true)
    else if (y > FLING_VELOCITY_DOWN && this.#isAtTop) this.#toggle(false)
  }

  readonly #watch = (view: ViewInstance | null) => {
    if (!view) return
    return watchOneFinger(view, {
      minDistance: () => this.#minDistance ?? START_DISTANCE,
      onStart: this.#onFinger,
    })
  }

  readonly #onMessage = ({ type, content }: WebViewMessage) => {
    const { onPress, onOpenGallery } = this.props
    if (type === 'LAST_COLUMN_PRESS') onPress?.()
    if (type === 'RETRIEVE_IMAGE') this.#restorePicture(textsOf(content))
    if (type === 'OPEN_GALLERY' && this.state.expanded) onOpenGallery?.(String(content))
  }

  /** Without a network, pictures come from the device. */
  async #restorePicture(picture: ReturnType<typeof textsOf>) {
    const address = await keptPictureAddress(this.props.newspaper, picture)
    if (!address) return
    this.#webView.current?.injectJavaScript(callInPage('replaceImgSrcWithBase64', picture.imageSrc, address))
  }

  override render() {
    const { content, expanded } = this.state
    if (!content) return null
    return (
      <Css classes={['folivox-article-extra-container']}>
        <Panel onLayout={this.props.onLayout} height={this.#animatedHeight}>
          <Css classes={['folivox-article-extra-parent']}>
            <View style={[styles.parent, ground()]}>
              <View ref={this.#watch} style={styles.fingers}>
                <Css classes={['folivox-article-extra-webview']}>
                  <VelmoraScrollView
                    ref={this.#scroll}
                    scrollEnabled={false}
                    scrollEventThrottle={16}
                    onScroll={({ nativeEvent }: ScrollEvent) => {
                      this.#isAtTop = nativeEvent.contentOffset.y < NEAR_TOP
                    }}
                  >
                    <AutoHeightWebView
                      ref={this.#webView}
                      source={{
                        html: content,
                        baseUrl: WebUtils.WEBVIEW_BASE_URL,
                        folders: articleFolders(this.props.newspaper),
                      }}
                      startInLoadingState={LoadingStatePosition.none}
                      htmlContentId="content"
                      onHeightChange={height => {
                        this.#contentHeight = height
                        // The reader was faster than the content.
                        if (this.#isOpen) this.#toggle(true)
                      }}
                      onMessage={this.#onMessage}
                    />
                  </VelmoraScrollView>
                </Css>
              </View>
            </View>
          </Css>
          <ExtraTab expanded={expanded} onPress={() => this.#toggle(this.#currentHeight <= this.#height)} />
        </Panel>
      </Css>
    )
  }
}

type PanelProps = Pick<ViewProps, 'style' | 'onLayout' | 'children'> & { height: Animated.Value }

/** The height of the panel's class is the one that it begins with. */
function Panel({ style, height, ...props }: PanelProps) {
  return <Animated.View {...props} style={[styles.panel, style, { height }]} />
}

/** As the article's own: the content has its colours. */
const ground = () => ({
  backgroundColor: Css.getDefaultBackgroundColor(),
  borderTopColor: Css.isDarkTheme() ? Css.getDefaultForegroundColor() : colors.black,
})

const styles = StyleSheet.create({
  panel: { position: 'absolute', bottom: 0, start: 0, end: 0, overflow: 'hidden' },
  parent: {
    position: 'absolute',
    top: 10,
    bottom: 0,
    start: 0,
    end: 0,
    borderTopWidth: TAB_LINE_HEIGHT,
    elevation: 1,
  },
  fingers: { flex: 1 },
})
