/**
 * One page of the articles' pager: the item's web document with what belongs to it, and all that the document asks for. Where
 * these parts stand on the page is up to the layouts for phones and tablets.
 */
import { Component, type ComponentType, createRef, type ReactNode } from 'react'
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewInstance,
  View,
  type ViewInstance,
} from 'react-native'
import { takeKeys } from '../../../../host/keys/takeKeys'
import { composeMail } from '../../../../host/mail/Mail'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import type { BannerModel } from '../../../../lib/ads/AdsHelper'
import { values } from '../../../../lib/ads/NoticeValues'
import type { AppEvents } from '../../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { strings } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { type Resource, ResourceType } from '../../../../lib/news/content/Resource'
import { isRecord, recordOf } from '../../../../lib/utils/json'
import { OptionalPackages } from '../../../../lib/utils/OptionalPackages'
import type { UrlSegments } from '../../../../lib/utils/strings/addresses'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { ArticleAds } from '../../../folivox/article/textview/ArticleAds'
import { ArticleAdContainer } from '../../../shared/ads/ArticleAdContainer'
import { Css } from '../../../shared/css/Css'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'
import { LoadingStatePosition, ProgressTypes } from '../../../shared/progress/WebViewProgress'
import { KeptPlace } from '../../../shared/scroll/KeptPlace'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import type { BaseWebView, PageSource } from '../../../shared/webview/BaseWebView'
import { checkContentHeight, getFontSizeChangeListenerScript } from '../../../shared/webview/contentHeight'
import { lookFolders } from '../../../shared/webview/documentParts'
import { callInPage, functionText, run } from '../../../shared/webview/pageScripts'
import type { WebViewMessage } from '../../../shared/webview/WebViewMessage'
import { IconGallery, PositionType } from '../../layouts/header/IconGallery'
import { CONTENT_ELEMENT_ID } from './documentStyles'
import { changeLook, newsDocument } from './newsDocument'
import { type ArticleNavigation, doPageCommand, mailAddresses } from './pageCommands'

/**
 * The callbacks hand back `index`, so that one set of handlers can serve all pages of the pager.
 */
export type ArticleContentProps = {
  /** Its place in the pager. */
  index: number
  item: Article
  /** When it is made. Later `updateCurrent` says so. */
  isCurrentPage: boolean
  /** Draws nothing until `showText`, so that the article that the reader has opened comes first. */
  isWaiting?: boolean
  navigation: ArticleNavigation
  orientation?: string
  /** The item's markup is the address of a page. */
  loadUrlInArticle?: boolean
  /**
   * Asks `newsDocument` for columns, and makes `onScrollLayout` send the height for their rows.
   */
  hasColumnizer?: boolean
  renderTopBanner?: () => ReactNode
  /** Of that network's advertisement in the page. */
  nativoAdsMOAP?: string
  insideAdModels?: readonly BannerModel[]
  onRef?: (page: ArticleContentBase, index: number) => void
  onLoadStart?: (index: number) => void
  onLoadEnd?: (index: number) => void
  onUnmount?: (index: number) => void
}

type BaseState = {
  isWaiting: boolean
  /** The reader has come to it: its advertisement may load. */
  isSeen: boolean
  /** Pages that only lie below it come later. */
  hasText: boolean
}
type CommentsView = { show(): void; hide(): void }

/**
 * Flags that only steer calls are plain fields and change without a redraw; what decides on
 * drawing is in the state. Layouts extend the class, add their own state as `Own` and place the
 * parts that the `_get…` and `get…` methods return.
 */
export class ArticleContentBase<
  Props extends ArticleContentProps = ArticleContentProps,
  Own extends object = object,
> extends Component<Props, BaseState & Own> {
  pageLoaded = false
  /**
   * Taken from the props once. After that `updateCurrent` alone changes it, so a new value of the
   * prop has no effect.
   */
  isCurrentPage = this.props.isCurrentPage
  /** Of the item's advertisement by that network. */
  nativoMOAPWebView: BaseWebView | null = null
  /** For the layouts' own scroll views. */
  protected readonly scroller = createRef<ScrollViewInstance>()

  readonly #text = createRef<ViewInstance>()
  /**
   * Stays empty until the document sends `INNER_TEXT`.
   */
  #shownText = ''
  /** What it has put under itself. */
  #strip: AppEvents['CUSTOM_WEBVIEW_CONTENT'] = {}
  #source?: PageSource
  /**
   * Two handles on the same document: this one is the view that follows the content's height,
   * `#webView` the one inside it.
   */
  #articleWebView: AutoHeightWebView | null = null
  #webView: BaseWebView | null = null
  #comments: CommentsView | null = null
  /** By the types of the resources that are pages. */
  readonly #resourceWebViews = new Map<string, AutoHeightWebView>()
  #listeners: ListenerId[] = []
  /**
   * Given functions rather than views, since the refs are still empty when the fields are set and
   * can change later.
   */
  readonly #place = new KeptPlace(
    () => ({ scroller: this.scroller.current, text: this.#text.current }),
    script => this.#webView?.injectJavaScript(script),
  )

  readonly #ads = new ArticleAds(
    () => this.props.item.feedId,
    script => this.#webView?.injectJavaScript(script),
  )

  /**
   * The layout's own state is spread first, so it can't override the values set here.
   */
  constructor(props: Props, state = {} as Own) {
    super(props)
    this.state = {
      ...state,
      isWaiting: props.isWaiting ?? false,
      isSeen: props.isCurrentPage,
      hasText: false,
    }
  }

  /**
   * The pager gets hold of the page here and can call `updateCurrent` from then on. The ids of the
   * listeners are kept, because unmounting removes them by id.
   */
  override componentDidMount(): void {
    this.props.onRef?.(this as unknown as ArticleContentBase, this.props.index)
    const { on } = EventRegister
    this.#listeners = [
      on('TOGGLE_FULLSCREEN_FONT_SIZE', () => this.#updateFontSize()),
      on('SYSTEM_FONT_SIZE_CHANGED', () => this.#updateFontSize()),
      on('ON_COLOR_THEME_CHANGE', () => this.#changeLook()),
      on('ON_ORIENTATION_CHANGE', () => this.#askForAdPlaces()),
      on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => this.#changeAdsVisibility(hideAds)),
    ]
    if (this.isCurrentPage) this.takeKeys()
  }

  override componentWillUnmount(): void {
    this.props.onUnmount?.(this.props.index)
    this.#listeners.forEach(EventRegister.rm)
    this.#place.end()
  }

  // What the screen does with it

  /** The pager has moved on. */
  updateCurrent(currentIndex: number): void {
    // Has to come before the next line, as it needs the old value: only a page that was current
    // and no longer is gets paused.
    if (this.isCurrentPage && currentIndex !== this.props.index) this.pauseMedia()
    this.isCurrentPage = currentIndex === this.props.index
    // A page that is reached before its document has loaded shows its comments later, from
    // `#onLoadEnd`.
    this.#showComments(this.isCurrentPage && this.pageLoaded)
    if (this.isCurrentPage) {
      this.showText()
      // Never goes back to false, so a banner once drawn stays when the reader moves on.
      if (!this.state.isSeen) this.setState(state => ({ ...state, isSeen: true }))
      // Brings the letters up to date with the current setting when the page is reached.
      this.#updateFontSize()
      this.takeKeys()
      this.showStrip()
    }
    // Heights are checked only on the page in view; its neighbours stop until they become current.
    // The same rule holds at mount through `disableStartAutoHeightEvaluation`.
    for (const webView of [this.#articleWebView, ...this.#resourceWebViews.values()]) {
      if (this.isCurrentPage) webView?.startHeightCheck()
      else webView?.stopHeightCheck()
    }
  }

  /** Films and sounds, whose screen or page the reader leaves. */
  pauseMedia(): void {
    for (const page of [this.#articleWebView, ...this.#resourceWebViews.values()]) page?.pauseMedia()
  }

  /** From now on keys scroll the text. */
  takeKeys(): void {
    takeKeys(this.scroller)
  }

  /** In place of that of the article before. */
  showStrip(): void {
    // Sent even when this page has no strip, so that listeners don't go on with the one before.
    EventRegister.emit('CUSTOM_WEBVIEW_CONTENT', this.#strip)
  }

  /**
   * Can be called again at will: once the text is shown, no further redraw follows.
   */
  showText(): void {
    if (this.state.isWaiting) this.setState(state => ({ ...state, isWaiting: false }))
  }

  async setNativeID(id: string): Promise<void> {
    if (this.props.nativoAdsMOAP) await this.#webView?.setNativeID(id)
  }

  getNativeID(): string | undefined {
    return this.#webView?.getNativeID()
  }

  // What the layouts' views tell

  readonly onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void => {
    this.#place.onScroll()
    EventRegister.emit('ARTICLE_SCROLL', {
      id: this.props.item.feedId,
      scrollYOffset: nativeEvent.contentOffset.y,
    })
  }

  /**
   * Runs whenever the scroll view is laid out, so also after a turn of the device. A document that
   * has no height yet gets that of the window for a start; one already measured keeps its own.
   * Rows of columns are set to the new height each time.
   */
  readonly onScrollLayout = ({ nativeEvent }: LayoutChangeEvent): void => {
    const { height } = nativeEvent.layout
    if (this.#articleWebView?.getHeight() === 0) this.#articleWebView.updateHeight(height)
    if (this.props.hasColumnizer) this.#articleWebView?.injectJavaScript(run(functionText('setRows'), height))
    EventRegister.emit('ARTICLE_SCROLL_LAYOUT', { id: this.props.item.feedId, scrollHeight: height })
  }

  /** The picture above the text. */
  readonly onPress = (): void => {
    const { item, navigation } = this.props
    const { gallery: items, category, title } = item
    if (items.length > 0) navigation.navigate('GalleryScreen', { items, category, title, caller: 'feedora' })
  }

  readonly onBylinePress = (byline: string): void => {
    const to = mailAddresses(byline)
    // A byline without an address opens nothing, and a mail that can't be composed is passed over
    // silently.
    if (to.length > 0) composeMail({ to, subject: '', body: '' }).catch(() => {})
  }

  /** For those who want it read to them. */
  readonly getInnerText = (): string => {
    // With the title "Rome" and the byline "Ann" the result is "Rome", "Ann" and the text, each on
    // a new line. A missing title or byline leaves no empty line, since `join` turns undefined
    // into nothing.
    const { title, byline } = this.props.item
    return [title && `${title}\n`, byline && `${byline}\n`, this.#shownText].join('')
  }

  // What the document tells

  readonly #onLoadStart = () => {
    this.pageLoaded = false
    this.#showComments(false)
    this.props.onLoadStart?.(this.props.index)
  }

  /**
   * Hiding advertisements has to wait until now: the script changes elements that are in the
   * document when it runs.
   */
  readonly #onLoadEnd = () => {
    if (this.isCurrentPage) this.#showComments(true)
    this.pageLoaded = true
    this.#showLatePages()
    if (getAdsConfig().isUserAdDisabled()) this.#changeAdsVisibility(true)
    this.props.onLoadEnd?.(this.props.index)
  }

  /**
   * Called both at the end of loading and when the text arrives; whichever comes first lets the
   * late pages in. `hasText` stays true, so the second call changes nothing, and an item without
   * resources is spared the redraw.
   */
  #showLatePages() {
    if (this.state.hasText || !this.props.item.getResources()?.length) return
    this.setState(state => ({ ...state, hasText: true }))
  }

  /**
   * A new height can shift the text, so the reader's place is restored first, and then the places
   * for advertisements are asked for again.
   */
  readonly #onHeightChange = () => {
    this.#place.stay()
    this.#askForAdPlaces()
  }

  readonly #onMessage = ({ type = '', content }: WebViewMessage) => {
    // Only the table's own keys count. A type such as "toString" would otherwise find a function
    // that each object inherits. Unknown types are ignored.
    if (Object.hasOwn(this.#reactions, type)) this.#reactions[type]?.(content)
  }

  /**
   * The content comes from the document as `unknown`, so each entry brings it into shape itself.
   */
  readonly #reactions: Record<string, (content: unknown) => void> = {
    INNER_TEXT: content => {
      this.#shownText = String(content ?? '')
      this.#showLatePages()
    },
    PLACE: content => this.#place.onMoved(Number(content)),
    // Anything but a list counts as an empty one, which leaves the advertisements as they are.
    GET_NATIVE_ADS_PLACEHOLDER: content => this.#placeAds(Array.isArray(content) ? content : []),
    SET_CUSTOM_EMBED: content => {
      // Once closed, the strip is forgotten, so it doesn't come back when the reader returns to
      // this page.
      const onClose = () => {
        this.#strip = {}
      }
      // `onClose` comes after the spread, so a field of that name in the message can't replace it.
      this.#strip = { ...recordOf(content), onClose }
      // A strip that arrives while another page is current waits in the field until
      // `updateCurrent` shows it.
      if (this.isCurrentPage && this.#isUncovered()) this.showStrip()
    },
  }

  readonly #onLocal = (command: UrlSegments) => {
    if (this.#isUncovered()) doPageCommand(command, this.props)
  }

  /**
   * The answer is true even when another screen lies on top and nothing is opened.
   */
  readonly #openLink = (url: string): boolean => {
    if (this.#isUncovered()) this.props.navigation.navigate('WebScreen', { url })
    return true
  }

  /** One touch opens one screen, however often a script asks. */
  #isUncovered(): boolean {
    // A navigation that can't tell whether it has the focus counts as uncovered.
    return this.props.navigation.isFocused?.() ?? true
  }

  // What the app asks of the document

  #updateFontSize() {
    // The script looks for the element that holds our own content, so a page loaded from an
    // address is left alone.
    if (this.props.loadUrlInArticle) return
    this.#articleWebView?.injectJavaScript(getFontSizeChangeListenerScript(CONTENT_ELEMENT_ID))
  }

  #changeLook() {
    if (!this.props.loadUrlInArticle) this.#articleWebView?.injectJavaScript(changeLook())
  }

  #askForAdPlaces() {
    this.#articleWebView?.injectJavaScript(callInPage('getLoadedAds'))
  }

  /** One network puts its advertisements into the page by itself. */
  #placeAds(places: readonly unknown[]) {
    // An empty list changes nothing. A list with only that one network's places clears ours, and a
    // mixed one loads just the others. Entries that are no records are dropped before that.
    if (places.length === 0) return
    const others = places.filter(isRecord).filter(({ provider }) => provider !== values.provider.nativo)
    if (others.length > 0) this.#ads.load(others)
    else this.#ads.clear()
  }

  /**
   * An empty `display` takes the inline style away again, so the page's own style sheets decide
   * how the element is shown.
   */
  #changeAdsVisibility(hide: boolean) {
    this.#articleWebView?.injectJavaScript(
      `for (const ad of document.querySelectorAll('div[id^="mobileRectangle_atf"]')) ad.style.display = '${hide ? 'none' : ''}';`,
    )
  }

  #showComments(isShown: boolean) {
    if (isShown) this.#comments?.show()
    else this.#comments?.hide()
  }

  // Drawing

  /** Made once: a document with other letters would load anew, and the reader lose his place. */
  _getHtmlSource({ html }: Article): PageSource {
    const { item, loadUrlInArticle, hasColumnizer } = this.props
    // The first call decides: later props no longer change the source. Changes of letters and
    // colours reach the loaded document as scripts, through `#updateFontSize` and `#changeLook`.
    this.#source ??= loadUrlInArticle
      ? { uri: html }
      : {
          html: newsDocument(item, hasColumnizer),
          baseUrl: WebUtils.WEBVIEW_BASE_URL,
          folders: lookFolders(),
        }
    return this.#source
  }

  /**
   * The outer view is measured together with the scroll view to keep the reader's place. React
   * calls both refs with null on unmount, after which the scripts sent through them go nowhere.
   */
  _getWebViewWithContent(item: Article): ReactNode {
    const { loadUrlInArticle = false } = this.props
    return (
      <View ref={this.#text}>
        <AutoHeightWebView
          ref={view => {
            this.#articleWebView = view
          }}
          innerRef={view => {
            this.#webView = view
          }}
          source={this._getHtmlSource(item)}
          htmlContentId={CONTENT_ELEMENT_ID}
          browser={loadUrlInArticle}
          focusable={loadUrlInArticle}
          focusableInTouchMode={loadUrlInArticle}
          disableStartAutoHeightEvaluation={!this.isCurrentPage}
          startInLoadingState={LoadingStatePosition.top}
          progressType={ProgressTypes.bar}
          onLoadStart={this.#onLoadStart}
          onLoadEnd={this.#onLoadEnd}
          onHeightChange={this.#onHeightChange}
          onMessage={this.#onMessage}
          onLocal={this.#onLocal}
          onLinkClicked={this.#openLink}
        />
      </View>
    )
  }

  _getResources(item: Article): ReactNode {
    return (
      <Css classes={['article-resources']}>
        <View>
          {(item.getResources() ?? []).map((resource, place) => this.#renderResource(resource, place))}
        </View>
      </Css>
    )
  }

  /**
   * Comments have a view of their own. Other types draw only if `RESOURCE_PAGES` knows them, and
   * those marked late only once the text is there. `hasText` is state, so its change draws them.
   */
  #renderResource(resource: Resource, place: number): ReactNode {
    const type = resource.getType() ?? ''
    const value = resource.getValue() ?? ''
    if (type === ResourceType.VIAFOURA) return this.#renderComments(value, place)
    const page = RESOURCE_PAGES[type]
    if (!page || (page.isLate && !this.state.hasText)) return null
    return (
      <Css key={place} classes={[page.className]}>
        <View>
          <AutoHeightWebView
            ref={view => {
              // A view that goes is taken out, so `updateCurrent` and `pauseMedia` don't go
              // through views that no longer exist.
              if (view) this.#resourceWebViews.set(type, view)
              else this.#resourceWebViews.delete(type)
            }}
            innerRef={view => {
              // Kept apart from the map because `nativoMOAPWebView` is the inner view and is open
              // to the outside.
              if (type === ResourceType.NATIVO_MOAP_AD) this.nativoMOAPWebView = view
            }}
            source={page.sourceOf(value)}
            disableStartAutoHeightEvaluation={!this.isCurrentPage}
            onLocal={type === ResourceType.TOP_STORY ? this.#onLocal : undefined}
          />
        </View>
      </Css>
    )
  }

  /**
   * The package with the comments is optional; without it the resource draws nothing. The ref lets
   * `#showComments` show and hide them as pages change.
   */
  #renderComments(url: string, place: number): ReactNode {
    const Comments = OptionalPackages.getViafouraWebView() as
      | ComponentType<Record<string, unknown>>
      | undefined
    if (!Comments) return null
    return (
      <Css key={place} classes={['article-resource-viafoura']}>
        <View>
          <Comments
            ref={(view: CommentsView | null) => {
              this.#comments = view
            }}
            url={url}
            heightScript={checkContentHeight}
            renderLoading={() => <ProgressCircle text={strings('msg_loading_comments')} />}
            onOpenUrl={this.#openLink}
          />
        </View>
      </Css>
    )
  }

  _getNativeAds(): ReactNode {
    const { item, insideAdModels } = this.props
    return <ArticleAdContainer articleId={item.feedId} adModels={insideAdModels} />
  }

  /**
   * `renderTopBanner` isn't called before the reader has reached the page. Its false or undefined
   * becomes null.
   */
  readonly getTopBanner = (): ReactNode => (this.state.isSeen && this.props.renderTopBanner?.()) || null

  readonly getIcon = (): ReactNode => (
    <IconGallery item={this.props.item} position={PositionType.article} navigation={this.props.navigation} />
  )
}

/**
 * `sourceOf` turns the resource's value into something to load: for top stories the value is an
 * address, for the advertisement it is markup.
 */
type ResourcePage = { className: string; sourceOf(value: string): PageSource; isLate?: true }

/** Resources that are pages, by their types. */
const RESOURCE_PAGES: Record<string, ResourcePage> = {
  [ResourceType.TOP_STORY]: {
    className: 'article-resource-top-stories',
    sourceOf: uri => ({ uri }),
    isLate: true,
  },
  [ResourceType.NATIVO_MOAP_AD]: {
    className: 'article-resource-nativo-moap',
    sourceOf: html => ({ html, folders: [] }),
  },
}
