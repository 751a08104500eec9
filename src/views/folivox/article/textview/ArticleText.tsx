/**
 * An article as a text: a web document as high as its content, which the pane around it scrolls, with the article's main
 * picture above it on phones.
 */
import { Component, createRef } from 'react'
import { type LayoutChangeEvent, type ScrollViewInstance, View, type ViewInstance } from 'react-native'
import { networkReturn } from '../../../../host/network/networkReturn'
import { bringBackAround } from '../../../../host/webview/steadyPlace'
import { sendFolivoxArticleClickThrough } from '../../../../lib/analytics/FolivoxAnalytics'
import { MAX_SHARE_CHECK_TYPES } from '../../../../lib/config/paperSetupConstants'
import { addDebugOperation } from '../../../../lib/core/debugOperations'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, getUserSettings, strings } from '../../../../lib/core/Services'
import { TranslationManager } from '../../../../lib/issues/translation/TranslationManager'
import { getArticleId } from '../../../../lib/store/model/articleIds'
import type { GalleryItem } from '../../../../lib/store/model/GalleryItem'
import type { Page } from '../../../../lib/store/model/Page'
import { colors } from '../../../../lib/utils/colors'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { ArticleAdContainer } from '../../../shared/ads/ArticleAdContainer'
import { Css } from '../../../shared/css/Css'
import { Error as ErrorList } from '../../../shared/progress/Error'
import { LoadingStatePosition, ProgressTypes } from '../../../shared/progress/WebViewProgress'
import { KeptPlace } from '../../../shared/scroll/KeptPlace'
import { ItemAccessibilityFocused } from '../../../shared/shortcuts/ItemAccessibilityFocused'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import { changeLook } from '../../../shared/webview/articleScripts'
import { getFontSizeChangeListenerScript } from '../../../shared/webview/contentHeight'
import { callInPage, functionText, run } from '../../../shared/webview/pageScripts'
import type { WebViewMessage } from '../../../shared/webview/WebViewMessage'
import { folivoxArticleGallery } from '../gallery/GalleryParsers'
import { articleFolders, keptPictureAddress } from '../text/articleFiles'
import { articleTextStyles as styles } from '../text/articleTextStyles'
import { lastingPartOf, lookOf } from '../text/document/documentMarkup'
import { ArticleAds } from './ArticleAds'
import { ArticleExpandImage } from './ArticleExpandImage'
import { ArticleTranslation, type Translation } from './ArticleTranslation'
import { type ArticleSource, type BuiltArticle, buildArticle, buildPrintedArticle } from './buildArticle'
import { keepHeaderPicture, keptHeaderPicture, keptHeaderSource } from './headerPicture'
import { answerPage } from './pageMessages'

export type ArticleTextProps = ArticleSource & {
  /** The article's place in the pager. */
  index: number
  page: Page
  /** The screen has room for columns. Missing where it never has. */
  deviceSupportColumnizer?: boolean
  /** Around the printed text. */
  headerHtml?: string
  disclaimerHtml?: string
  copyrightHtml?: string
  /** Whether the article is the one that is read now. */
  isActive: (index: number) => boolean
  /** Scrolls the text. */
  getScroller?: () => ScrollViewInstance | null
  hasAccessibilityFocus?: () => boolean

  onLoadEnd?: () => void
  /** Each text that the document has shown. It is empty as long as a translation is awaited: the voice waits, too. */
  onTextLoaded?: (index: number, text: string) => void
  onLongPress?: () => void
  onOpenGallery?: (gallery: readonly GalleryItem[], index: number) => void
  /** The paragraph to which the reader comes back. */
  getPositionId?: () => string | undefined
  /** That at which he has stopped. The first one has the number 0. */
  onPositionId?: (positionId: string) => void
  /** Places in the document, in points from its top. */
  onHrsPosition?: (tops: number[]) => void
  /** The document of the article's extras, and the place in the text where they begin. */
  onArticleExtraLoaded?: (html: string, top: number) => void
  /** Of the picture above the text. */
  onExpandedImageLayout?: (event: LayoutChangeEvent) => void
}

type State = {
  built?: BuiltArticle
  /** Where the picture above the text is loaded from. */
  headerUrl?: string
  isOnline: boolean
  /** The paper's own text is shown until then. */
  isTranslationLate: boolean
  translationFailed: boolean
  /** A picture is not on the device. */
  imageLoadFailed: boolean
  accessibilityFocus: boolean
}

/** Another one of these makes another document. */
const BUILT_FROM = [
  'article',
  'edition',
  'css',
  'accessibilityEnabled',
  'carModeEnabled',
  'enableDesktopLayout',
  'searchText',
] as const satisfies (keyof ArticleTextProps)[]

/** These only change what is drawn around it. Callbacks are asked for at each use. */
const DRAWN_FROM = [...BUILT_FROM, 'defaultWidth', 'defaultHeight', 'deviceSupportColumnizer'] as const

/** The element with the article's text. */
const CONTENT = 'content'

/** In percent. In a column, lines of larger texts have too few words. */
const LARGEST_COLUMN_TEXT = 100

/** Of the picture above the text. */
const MIN_HEADER_HEIGHT = 150

const FIRST_PARAGRAPH = '0'

/** Milliseconds for a translation before the paper's own text is shown. */
const TRANSLATION_PATIENCE = 500

export class ArticleText extends Component<ArticleTextProps, State> {
  override state: State = {
    isOnline: NetworkUtils.isOnline(),
    isTranslationLate: false,
    translationFailed: false,
    imageLoadFailed: false,
    accessibilityFocus: false,
  }
  readonly ads = new ArticleAds(
    () => getArticleId(this.props.article),
    script => this.#webView?.injectJavaScript(script),
  )
  readonly place = new KeptPlace(
    () => ({ scroller: this.props.getScroller?.() ?? null, text: this.#text.current }),
    script => this.#webView?.injectJavaScript(script),
    top => {
      if (top > 0) this.#webView?.injectJavaScript(run(functionText('getPositionId'), 0, top))
      else this.props.onPositionId?.(FIRST_PARAGRAPH)
    },
    () => this.#webView?.injectJavaScript(run(functionText('loadSeenAds'))),
  )
  readonly #text = createRef<ViewInstance>()
  readonly #translation = new ArticleTranslation()
  /** As the article was opened: its main picture has no other place before it is opened again. */
  readonly #opened = { header: this.props.header, defaultWidth: this.props.defaultWidth }
  /** That of the theme in use. */
  #look = ''
  #fontSize = getFolivoxConfig().getFontSize()
  /** As the document has been told. */
  #enableColumnizer?: boolean
  /** What the document shows, as plain text. The voice may want it before anything is drawn anew. */
  #shownText = ''
  #webView: AutoHeightWebView | null = null
  #headerImage: ArticleExpandImage | null = null
  #keptPicture?: string
  #listeners: ListenerId[] = []
  #isGone = false
  /** Once a picture could not be had. */
  #endWaiting?: () => void

  // What the pane around it does with it

  /** Builds the document anew. Without a language, in the one that the reader reads in. */
  readonly initializeHtml = async (language?: string): Promise<void> => {
    const asked = this.#isActive() ? this.#translation.find(this.props, language) : undefined
    // Without a wait the text is there with the first drawing.
    const translation = asked instanceof Promise ? await this.#readMeanwhile(asked) : asked
    if (this.#isGone) return
    if (translation && this.#translation.isOutdated(translation, this.props.article)) {
      return this.initializeHtml(this.#translation.language)
    }
    // The text is the paper's own again: whoever comes back to it has to ask anew.
    if (!translation) this.#translation.language = undefined

    const { isOnline } = this.state
    this.#switchColumns()
    const conditions = { isOnline, enableColumnizer: this.#enableColumnizer }
    const built = this.#keepDocument(
      buildArticle({ ...this.props, ...this.#opened }, conditions, translation?.text),
    )
    const headerUrl = isOnline ? built.headerImage?.url : undefined
    const stays = built.document === this.state.built?.document && this.getText() !== ''
    const { isLate: isTranslationLate = false, hasFailed: translationFailed = false } = translation ?? {}
    const hasWaited = !isTranslationLate && (translationFailed || this.state.isTranslationLate)
    this.setState({ built, headerUrl, isTranslationLate, translationFailed }, () => {
      // Whoever reads aloud has waited for the translation, and the document will not tell its text again.
      if (hasWaited && stays) this.props.onTextLoaded?.(this.props.index, this.getText())
      if (translation && !translation.isLate) this.reloadAds()
      if (!isOnline) this.#restoreHeaderPicture()
    })
  }

  /** The device has turned dark or light. The document stays: films play on, and advertisements count once. */
  #keepDocument(built: BuiltArticle): BuiltArticle {
    const { document = '' } = this.state.built ?? {}
    const [look, before] = [lookOf(built.document), this.#look]
    this.#look = look
    if (lastingPartOf(document) !== lastingPartOf(built.document)) return built
    if (look !== before) this.#changeLook()
    return { ...built, document }
  }

  #changeLook() {
    const [theme, ground] = [Css.getThemeClasses(), Css.getDefaultBackgroundColor()]
    this.#webView?.injectJavaScript(changeLook(this.props.css.defaultCss, theme, ground))
    // The extras have a document of their own.
    this.#callInPage('artAddTopPosition')
  }

  /** Servers can be silent for long. */
  async #readMeanwhile(translation: Promise<Translation>): Promise<Translation> {
    const timer = setTimeout(() => this.initializeHtml(this.#translation.language), TRANSLATION_PATIENCE)
    return translation.finally(() => clearTimeout(timer))
  }

  readonly isTranslated = (language: string): boolean =>
    !this.#translation.isRunning && !this.state.translationFailed && this.#translation.language === language

  getText(): string {
    return this.#shownText
  }

  getContentToPrint(): string {
    const { built, isOnline } = this.state
    return buildPrintedArticle(this.props, { isOnline }, built?.source ?? '')
  }

  /** The document of an article that is not read yet waits with its measuring. */
  readonly startHeightCheck = (): void => this.#webView?.startHeightCheck()
  readonly stopHeightCheck = (): void => this.#webView?.stopHeightCheck()

  readonly openGallery = (url: string): void => {
    const images = this.state.built?.gallery.filter(({ url, hrUrl }) => hrUrl || url) ?? []
    const index = images.findIndex(({ url: address, hrUrl }) => url !== '' && [address, hrUrl].includes(url))
    if (index >= 0) this.props.onOpenGallery?.(folivoxArticleGallery(images), index)
  }

  readonly reloadAds = (): void => {
    this.ads.clear()
    this.#callInPage('getLoadedAds')
  }

  setAccessibilityFocus(accessibilityFocus: boolean): void {
    if (this.props.accessibilityEnabled) this.setState({ accessibilityFocus })
  }

  // Life

  override componentDidMount(): void {
    const resize = () => this.#updateFontSize()
    this.#isGone = false
    this.#listeners = [
      EventRegister.on('TOGGLE_FULLSCREEN_FONT_SIZE', resize),
      EventRegister.on('SYSTEM_FONT_SIZE_CHANGED', resize),
      EventRegister.on('FOLIVOX_CONFIG_CHANGE', this.#followPreferences),
      EventRegister.on('ON_ORIENTATION_CHANGE', () => this.#callInPage('getLoadedAds')),
      EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => this.#followConnection(online)),
    ]
    this.initializeHtml()
  }

  override shouldComponentUpdate(props: ArticleTextProps, state: State): boolean {
    return !areSame(DRAWN_FROM, props, this.props) || !JSUtils.areEqualShallow(state, this.state)
  }

  override componentDidUpdate(props: ArticleTextProps, { imageLoadFailed }: State): void {
    // Devices can count as connected where no server can be reached.
    if (this.state.imageLoadFailed && !imageLoadFailed) {
      this.#endWaiting ??= networkReturn.wait(this.#retryPictures)
    }
    if (!areSame(BUILT_FROM, props, this.props)) this.initializeHtml()
    else this.#switchColumns()
    if (props.defaultHeight !== this.props.defaultHeight) this.#tellHeight()
  }

  override componentWillUnmount(): void {
    this.#isGone = true
    this.#endWaiting?.()
    this.#endWaiting = undefined
    this.place.end()
    for (const listener of this.#listeners) EventRegister.rm(listener)
  }

  // What changes around it

  #isActive(): boolean {
    return this.props.isActive(this.props.index)
  }

  /** The document stays: films play on, and forms keep what was written into them. */
  #switchColumns() {
    const enableColumnizer = isInColumns(this.props)
    if (enableColumnizer === this.#enableColumnizer) return
    this.#enableColumnizer = enableColumnizer
    this.#callInPage('switchColumns', enableColumnizer)
  }

  /** The bars around the text take some of what the article has. */
  #tellHeight() {
    const height = this.props.getScroller?.()?.clientHeight || this.props.defaultHeight
    this.#webView?.injectJavaScript(run(functionText('setViewHeight'), height))
  }

  readonly #followPreferences = () => {
    const { currentTranslationLanguage } = getFolivoxConfig()
    const hasLanguageChanged =
      this.#isActive() && (this.#translation.language ?? '') !== currentTranslationLanguage
    if (hasLanguageChanged) EventRegister.emit('TRANSLATE_CHANGE_BUTTON_BADGE')
    if (this.#fontSize !== getFolivoxConfig().getFontSize()) this.#updateFontSize()
    else this.#switchColumns()
    if (hasLanguageChanged) this.initializeHtml()
  }

  #updateFontSize() {
    this.#fontSize = getUserSettings().fontSize
    this.#headerImage?.applyFontScale(fontScale())
    this.#webView?.injectJavaScript(getFontSizeChangeListenerScript(CONTENT))
    this.#switchColumns()
  }

  /** The document stays as it is, and gets the pictures that it lacks. */
  readonly #retryPictures = () => {
    this.#webView?.injectJavaScript(run(functionText('retryPictures')))
    this.#headerImage?.retry()
    if (this.state.imageLoadFailed) this.setState({ imageLoadFailed: false })
  }

  #followConnection(online: boolean) {
    if (online) this.#retryPictures()
    if (online === this.state.isOnline) return
    TranslationManager.forgetFailures()
    if (getActivePSetup().maxSharesCheckType === MAX_SHARE_CHECK_TYPES.REMOTE) {
      EventRegister.emit('SHARE_CHANGE_BUTTON_VISIBILITY', { visible: online })
    }
    this.setState({ isOnline: online, imageLoadFailed: false })
  }

  // What the document tells

  readonly #onMessage = (message: WebViewMessage) => answerPage(this, message)

  takeShownText(shownText: string): void {
    const { index, hasAccessibilityFocus, onTextLoaded } = this.props
    this.#shownText = shownText
    this.place.begin(this.props.getPositionId?.())
    this.setState({ accessibilityFocus: hasAccessibilityFocus?.() ?? false })
    this.forceUpdate()
    onTextLoaded?.(index, this.state.isTranslationLate ? '' : shownText)
  }

  /** A frame in the text has scrolled him to it. */
  bringBack(): void {
    if (this.#text.current) bringBackAround(this.#text.current)
  }

  showExtras(top: number): void {
    const { extras } = this.state.built ?? {}
    if (extras) this.props.onArticleExtraLoaded?.(top < 0 ? '' : extras, top)
  }

  readonly #onHeightChange = async (height: number) => {
    this.place.stay()
    await this.#makeRoomForHeader(height)
    this.#callInPage('getLoadedAds')
    this.#callInPage('getHrsPosition')
  }

  /** A document is never lower than its view: only the text itself tells what room it leaves. */
  async #makeRoomForHeader(height: number) {
    const { defaultHeight = 0, defaultWidth } = this.props
    if (!this.#headerImage) return
    const measured =
      height < defaultHeight
        ? await StringUtils.textSize(this.state.built?.plainText ?? '', defaultWidth)
        : undefined
    const taken = Math.max(height, measured?.height ?? 0)
    this.#headerImage?.expandIfEnoughSpace(Math.max(0, defaultHeight - taken))
  }

  #callInPage(...call: Parameters<typeof callInPage>) {
    this.#webView?.injectJavaScript(callInPage(...call))
  }

  // Pictures on the device

  async restorePicture(picture: Record<string, string | undefined>): Promise<void> {
    const { imageSrc = '' } = picture
    const { built } = this.state
    const address = await keptPictureAddress(this.props.newspaper, picture)
    if (!this.#webView) return
    if (!address) return this.setState({ imageLoadFailed: true })
    if (built) replaceAddress(built, imageSrc, address)
    this.#callInPage('replaceImgSrcWithBase64', imageSrc, address)
  }

  /** Without a network, and where a server can't be reached. */
  readonly #restoreHeaderPicture = async () => {
    const { built, headerUrl } = this.state
    const image = built?.headerImage
    const asked = image?.url ?? ''
    if (!built || !image || headerUrl?.startsWith('data:')) return
    const address = await keptHeaderPicture(this.props.newspaper, image)
    if (this.#isGone || built !== this.state.built) return
    if (address) replaceAddress(built, asked, address)
    // The browser may still have one that the app has not.
    this.setState({ headerUrl: address ?? asked, imageLoadFailed: this.state.imageLoadFailed || !address })
  }

  /** It has loaded. */
  readonly #onHeaderLayout = (event: LayoutChangeEvent) => {
    const { built, headerUrl } = this.state
    this.props.onExpandedImageLayout?.(event)
    if (!built?.headerImage || headerUrl === this.#keptPicture || headerUrl?.startsWith('data:')) return
    this.#keptPicture = headerUrl
    keepHeaderPicture(this.props.newspaper, built.headerImage)
  }

  // Its look

  override render() {
    return (
      <Css classes={['folivox-article-text']}>
        <View style={styles.container}>
          {this.#renderHeader()}
          {this.#renderErrors()}
          <View ref={this.#text} style={styles.container}>
            {this.#renderDocument()}
            {this.#renderAds()}
            {this.#renderAccessibleText()}
          </View>
        </View>
      </Css>
    )
  }

  #renderHeader() {
    const { built, headerUrl } = this.state
    if (!built?.headerImage || !headerUrl) return null
    return (
      <ArticleExpandImage
        key={headerUrl}
        ref={image => {
          this.#headerImage = image
        }}
        url={headerUrl}
        keptUrl={keptHeaderSource(this.props.edition, built.headerImage)}
        caption={built.headerImage.caption}
        fontScale={fontScale()}
        minHeight={Math.max((this.props.defaultHeight ?? 0) / 3, MIN_HEADER_HEIGHT)}
        onPress={this.openGallery}
        onLayout={this.#onHeaderLayout}
        onError={this.#restoreHeaderPicture}
      />
    )
  }

  #renderErrors() {
    const { isOnline, imageLoadFailed, isTranslationLate, translationFailed } = this.state
    const errors = [
      !isOnline && imageLoadFailed && strings('err_offline'),
      translationFailed && strings(isOnline ? 'err_translation' : 'err_translation_offline'),
    ].filter(error => error !== false)
    return (
      <>
        {errors.length > 0 && <ErrorList errors={errors} style={styles.error} />}
        {isTranslationLate && (
          <ErrorList errors={[strings('str_translating_article')]} style={[styles.error, styles.progress]} />
        )}
      </>
    )
  }

  #renderDocument() {
    const { document } = this.state.built ?? {}
    if (!document) return null
    const isActive = this.#isActive()
    const trace = (step: string) => addDebugOperation(`ArticleText ${this.props.index}`, step, 'ads')
    return (
      <AutoHeightWebView
        ref={webView => {
          this.#webView = webView
        }}
        accessibilityLabel={StringUtils.decodeHTML(this.props.article.getTitle())}
        source={{
          html: document,
          baseUrl: WebUtils.WEBVIEW_BASE_URL,
          folders: articleFolders(this.props.newspaper),
        }}
        htmlContentId={CONTENT}
        defaultHeight={this.props.defaultHeight}
        disableStartAutoHeightEvaluation={!isActive}
        onHeightChange={this.#onHeightChange}
        onMessage={this.#onMessage}
        onLinkClicked={this.#onLinkClicked}
        onLoadStart={() => {
          trace('onLoadStart')
          this.place.onLoadStart()
          // Before its pictures are there.
          this.#tellHeight()
        }}
        onLoadEnd={() => {
          trace('onLoadEnd')
          // Until then it couldn't be told anything.
          if (this.#look !== lookOf(document)) this.#changeLook()
          this.#callInPage('switchColumns', this.#enableColumnizer)
          // Another text can be as high as the one before.
          this.#callInPage('getLoadedAds')
          this.props.onLoadEnd?.()
        }}
        startInLoadingState={LoadingStatePosition.bottom}
        progressType={ProgressTypes.bar}
        progressColor={colors.md_grey_500}
        progressHidden={!isActive}
        focusable={false}
        aria-hidden={this.#hasAccessibleText()}
      />
    )
  }

  /** The app's own web screen opens it. */
  readonly #onLinkClicked = (url: string): boolean => {
    const { edition, page, article } = this.props
    sendFolivoxArticleClickThrough(edition, page, article, url)
    return false
  }

  #renderAds() {
    const { accessibilityEnabled, carModeEnabled, article } = this.props
    if (accessibilityEnabled || carModeEnabled) return null
    return <ArticleAdContainer articleId={getArticleId(article)} />
  }

  /** Then the document itself is not read aloud. */
  #hasAccessibleText(): boolean {
    const { accessibilityEnabled, carModeEnabled } = this.props
    return !!accessibilityEnabled && !carModeEnabled && this.#shownText !== ''
  }

  #renderAccessibleText() {
    if (!this.#hasAccessibleText()) return null
    return (
      <View style={styles.accessibility} aria-label={this.#shownText}>
        <ItemAccessibilityFocused
          touchable
          enablePause
          accessibilityEnabled
          focused={this.state.accessibilityFocus}
          accessibilityLabel={this.#shownText}
          style={styles.container}
        />
      </View>
    )
  }
}

function areSame(names: readonly (keyof ArticleTextProps)[], a: ArticleTextProps, b: ArticleTextProps) {
  return names.every(name => Object.is(a[name], b[name]))
}

function isInColumns({ deviceSupportColumnizer }: ArticleTextProps): boolean | undefined {
  const isWanted = getFolivoxConfig().columnView > 0 && getUserSettings().getFontSize() <= LARGEST_COLUMN_TEXT
  return deviceSupportColumnizer && isWanted
}

const fontScale = () => getUserSettings().getFontSize() / 100

/** The gallery shows the picture that is on the device. */
function replaceAddress({ gallery }: BuiltArticle, from: string, to: string): void {
  for (const image of gallery) {
    if ([image.url, image.hrUrl].includes(from)) Object.assign(image, { url: to, hrUrl: '' })
  }
}
