/** One article of the open issue, as a text or as it was printed. The pager around it drives it by reference. */
import { Component, type ReactNode } from 'react'
import {
  type LayoutChangeEvent,
  type ScrollEvent,
  type ScrollViewInstance,
  StyleSheet,
  View,
} from 'react-native'
import type { FlingWay } from '../../../../host/touch/oneFinger'
import { type FolivoxArticleMode, FolivoxArticleModes } from '../../../../lib/analytics/analyticsNames'
import { sendFolivoxToogleArticleModeEvent } from '../../../../lib/analytics/FolivoxAnalytics'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../../lib/core/Services'
import type { NewspaperStatus } from '../../../../lib/issues/purge/NewspaperStatus'
import { getArticleId } from '../../../../lib/store/model/articleIds'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { Page } from '../../../../lib/store/model/Page'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { PlayerRoom } from '../../../shared/audio/PlayerRoom'
import { Refresh } from '../../../shared/scroll/Refresh'
import { TextStart } from '../../../shared/scroll/TextStart'
import { VelmoraScrollView } from '../../../shared/scroll/VelmoraScrollView'
import type { AccessibilityListItem } from '../../buttons-json-manager/AccessibilityListItem'
import { FolivoxArticle } from '../FolivoxArticle'
import { ArticleGraph, type ArticleGraphProps } from '../graph/ArticleGraph'
import { ArticleText, type ArticleTextProps } from '../textview/ArticleText'
import { AccessibilityRows } from './AccessibilityRows'
import { ArticleExtra } from './ArticleExtra'
import { FingerArea } from './FingerArea'

/** Set by the pane itself. */
type OwnProps =
  | 'css'
  | 'renderGraphContent'
  | 'onLoadEnd'
  | 'getScroller'
  | 'getPositionId'
  | 'onPositionId'
  | 'onHrsPosition'
  | 'onExpandedImageLayout'
  | 'onArticleExtraLoaded'

export type ArticlePaneProps = Omit<ArticleTextProps & ArticleGraphProps, OwnProps | 'page' | 'edition'> & {
  /** Without them nothing is drawn. */
  page?: Page
  edition?: Edition
  /** At the start only. */
  mode?: FolivoxArticleMode
  /** A text draws nothing until `show`, or until it is the current one. */
  hidden?: boolean
  formattedIssue?: string
  /** Above the text, in the accessibility mode. */
  accessibilityItems?: readonly AccessibilityListItem[]
  /** Of the pager. */
  defaultHeight: number
  /** Under the article. */
  FooterComponent?: ReactNode

  getNewspaperStatus?: () => NewspaperStatus | undefined
  /** After each drawing. */
  onModeChange?: (isText: boolean, index: number) => void
  onLoadEnd?: (index: number) => void
  onAccessibilityItemPress?: (item: AccessibilityListItem) => void
  onUnmount?: () => void
}

type State = {
  mode: FolivoxArticleMode
  hidden: boolean
  refreshing: boolean
  focusedItem?: AccessibilityListItem
  /** In the list of rows; −1 before it, and its length behind it. */
  lastFocusedIndex: number
}

/** Milliseconds. */
const SCROLL_DELAY = 1
/** Of the visible height, with each key press or fling. */
const STEP = 1 / 3
/** Some lines stay, so that the reader finds his own. */
const PAGE = 7 / 8
/** Milliseconds without scrolling after which the text has come to rest. */
const REST = 300

export class ArticlePane extends Component<ArticlePaneProps, State> {
  override state: State = {
    mode: this.props.mode ?? FolivoxArticleModes.TEXT,
    hidden: this.props.hidden ?? false,
    refreshing: false,
    lastFocusedIndex: -1,
  }
  /** While the article is shown as it was printed. */
  graphArticle: ArticleGraph | null = null
  #textArticle: ArticleText | null = null
  #scroller: ScrollViewInstance | null = null
  #extras: ArticleExtra | null = null

  // In layout units; places in the text's document lie below the picture above it
  #scrollHeight = 0
  #scrollPosition = 0
  /** Where a key sends it, until it has come to rest: the next press counts from there. */
  #goal?: number
  #rowsHeight = 0
  #pictureHeight = 0
  #extrasHeight = 0
  #extrasPlace = 0
  #separators: readonly number[] = []
  /** The row under the finger that explores the screen. */
  #fingerIndex = -1

  override componentDidMount(): void {
    this.#reportMode()
  }

  static getDerivedStateFromProps({ isActive, index }: ArticlePaneProps, { hidden }: State) {
    return hidden && isActive(index) ? { hidden: false } : null
  }

  override componentDidUpdate(): void {
    this.#reportMode()
  }

  override componentWillUnmount(): void {
    this.props.onUnmount?.()
  }

  #reportMode() {
    this.props.onModeChange?.(this.isTextMode(), this.props.index)
  }

  #isActive(): boolean {
    return this.props.isActive(this.props.index)
  }

  // Modes

  getMode(): FolivoxArticleMode {
    return this.state.mode
  }
  isTextMode(): boolean {
    return this.state.mode === FolivoxArticleModes.TEXT
  }

  toggleMode(): void {
    const { edition, page, article } = this.props
    const mode = this.isTextMode() ? FolivoxArticleModes.GRAPHIC : FolivoxArticleModes.TEXT
    if (edition && page) sendFolivoxToogleArticleModeEvent(mode, edition, page, article)
    this.props.getNewspaperStatus?.()?.setLastArticleMode(mode)
    this.setState({ mode })
  }

  show(): void {
    if (this.graphArticle) this.graphArticle.show()
    else if (this.state.hidden) this.setState({ hidden: false })
  }
  hide(): void {
    if (this.graphArticle) this.graphArticle.hide()
    else if (!this.state.hidden) this.setState({ hidden: true })
  }

  checkArticleExtra(): void {
    this.graphArticle?.checkArticleExtra()
  }
  toggleArticleExtra(): void {
    this.graphArticle?.toggleArticleExtra()
  }

  // The text

  /** Without a language, in the one that the reader reads in. False when there is no text to translate. */
  async translate(language?: string): Promise<false | undefined> {
    if (!this.#textArticle) return false
    await this.#textArticle.initializeHtml(language)
    return undefined
  }
  isTranslated(language: string): boolean {
    return this.#textArticle?.isTranslated(language) ?? false
  }
  /** Empty until it has loaded. */
  getText(): string {
    return this.#textArticle?.getText() ?? ''
  }
  startHeightCheck(): void {
    this.#textArticle?.startHeightCheck()
  }
  stopHeightCheck(): void {
    this.#textArticle?.stopHeightCheck()
  }

  // Scrolling

  scrollUp(): void {
    this.#scrollBy(-this.#scrollHeight * STEP)
  }
  scrollDown(): void {
    this.#scrollBy(this.#scrollHeight * STEP)
  }
  scrollPageUp(): void {
    this.#scrollTo(this.#getGoal() - this.#scrollHeight * PAGE)
  }
  scrollPageDown(): void {
    this.#scrollTo(this.#getGoal() + this.#scrollHeight * PAGE)
  }

  /** At the top of the text, the rows above it take the steps first. */
  #scrollBy(distance: number) {
    if (!this.#scroller) return
    const { accessibilityItems = [] } = this.props
    const { lastFocusedIndex } = this.state
    const areRowsSeen = this.#rowsHeight > 0 && this.#scrollPosition === 0
    if (areRowsSeen && distance > 0 && lastFocusedIndex < accessibilityItems.length) {
      this.#focusRow(lastFocusedIndex + 1)
    } else if (areRowsSeen && distance < 0 && lastFocusedIndex > -1) {
      this.#focusRow(lastFocusedIndex - 1)
    } else {
      this.#scrollTo(this.#getGoal() + distance)
      this.accessibilityFocus()
    }
  }

  #focusRow(index: number) {
    this.setState({ lastFocusedIndex: index, focusedItem: this.props.accessibilityItems?.[index] })
    this.accessibilityUnfocus()
  }

  #getGoal(): number {
    const { scrollHeight = 0, clientHeight = 0 } = this.#scroller ?? {}
    return Math.max(0, Math.min(this.#goal ?? this.#scrollPosition, scrollHeight - clientHeight))
  }

  readonly #forgetGoal = JSUtils.debounce(() => {
    this.#goal = undefined
  }, REST)

  readonly #scrollTo = (top = 0) => {
    this.#goal = top
    this.#forgetGoal()
    setTimeout(() => this.#scroller?.scrollTo({ x: 0, y: Math.max(0, top), animated: true }), SCROLL_DELAY)
  }

  /** To the next article of a story, or to the end. */
  scrollToHrAfter(): void {
    const next = this.#separators.find(
      place => Math.ceil(place + this.#pictureHeight) > Math.ceil(this.#scrollPosition),
    )
    if (next !== undefined && next > 0) this.#scrollTo(next + this.#pictureHeight)
    else setTimeout(() => this.#scroller?.scrollToEnd({ animated: true }), SCROLL_DELAY)
  }

  /** To the one before, or to the top. */
  scrollToHrBefore(): void {
    const previous = this.#separators.findLast(
      place => Math.floor(place + this.#pictureHeight) < Math.floor(this.#scrollPosition),
    )
    this.#scrollTo(previous === undefined ? 0 : previous + this.#pictureHeight)
  }

  readonly #onFling = (way: FlingWay) => {
    if (way === 'up') this.scrollUp()
    if (way === 'down') this.scrollDown()
    if (way === 'left') this.props.goPrev()
    if (way === 'right') this.props.goNext()
  }

  readonly #onScroll = ({ nativeEvent }: ScrollEvent) => {
    const { y } = nativeEvent.contentOffset
    this.#textArticle?.place.onScroll()
    this.#forgetGoal()
    // The end of a movement is told twice.
    if (y !== this.#scrollPosition) this.#followWithExtras(y)
    this.#scrollPosition = y
    EventRegister.emit('ARTICLE_SCROLL', { id: getArticleId(this.props.article), scrollYOffset: y })
  }

  /** The panel goes out of the reader's way, and when he comes to where its content stands in the text. */
  #followWithExtras(y: number) {
    const isGoingUp = y <= 0 || y < this.#scrollPosition
    const lastPlace = this.#extrasPlace - this.#scrollHeight + this.#extrasHeight
    if (isGoingUp && y - this.#pictureHeight < lastPlace) this.#extras?.show()
    else this.#extras?.hide()
  }

  readonly #onScrollLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const scrollHeight = nativeEvent.layout.height
    this.#scrollHeight = scrollHeight
    EventRegister.emit('ARTICLE_SCROLL_LAYOUT', { id: getArticleId(this.props.article), scrollHeight })
  }

  readonly #onRefresh = () => {
    const { onSwipeDown } = this.props
    if (!onSwipeDown) return
    this.setState({ refreshing: true }, () => {
      onSwipeDown()
      this.setState({ refreshing: false })
    })
  }

  // Where the reader is in the text: he finds it again when the pager is built anew

  readonly #onPositionId = (positionId: string) => {
    if (this.#isActive()) this.props.getNewspaperStatus?.()?.setLastArticlePositionId(positionId)
  }

  readonly #getPositionId = (): string | undefined => {
    const isKept = this.#isActive() && getActivePSetup().keepArticlePositionOnRotation
    const positionId = isKept ? this.props.getNewspaperStatus?.()?.getLastArticlePositionId() : undefined
    return Number(positionId) > 0 ? positionId : undefined
  }

  // For those who don't see the screen

  accessibilityFocus(): void {
    this.#textArticle?.setAccessibilityFocus(true)
  }
  accessibilityUnfocus(): void {
    this.#textArticle?.setAccessibilityFocus(false)
  }

  selectAccessibilityItem(): void {
    const { focusedItem } = this.state
    if (focusedItem && this.isTextMode()) this.props.onAccessibilityItemPress?.(focusedItem)
  }

  /** The finger is at this height of the view. */
  readonly #explore = (y: number) => {
    const { accessibilityItems = [] } = this.props
    const place = y + this.#scrollPosition
    const slice = this.#rowsHeight / accessibilityItems.length
    const index = accessibilityItems.findIndex((_, row) => row * slice <= place && place <= (row + 1) * slice)
    if (index === this.#fingerIndex) return
    this.#fingerIndex = index
    if (place <= this.#rowsHeight) return this.#focusRow(index)
    this.accessibilityFocus()
    if (this.state.focusedItem) this.setState({ focusedItem: undefined, lastFocusedIndex: index })
  }

  // Print

  /** Never fails: what can't be made is missing. */
  async getPrintHtml(): Promise<{ html?: string; filename?: string }> {
    const { newspaper, page, article } = this.props
    const names = [newspaper.getEdition(), newspaper.getIssue(), page?.getPage(), article.getXmlId()]
    const filename = names.join(' ').replaceAll(' ', '_')
    try {
      if (this.isTextMode())
        return { filename: `${filename}_t`, html: this.#textArticle?.getContentToPrint() }
      if (PlatformUtils.isIOS()) await this.graphArticle?.isPrintGraphReady()
      return { filename, html: await this.graphArticle?.getHtmlToPrint() }
    } catch {
      return { filename }
    }
  }

  /** The job's name. Fails when there is nothing to print, or the reader cancels. */
  async print(): Promise<string> {
    const { html, filename = '' } = await this.getPrintHtml()
    const job = html && (await VelmoraFileUtils.printHTML(html, filename, getActivePSetup().printToLetter))
    if (!job) throw new Error('Print cancelled')
    return job
  }

  // Its look

  override render() {
    const { page, edition } = this.props
    if (!page || !edition) return null
    const article = { ...this.props, page, edition, css: FolivoxArticle.getCss() }
    if (this.isTextMode()) return this.state.hidden ? null : this.#renderText(article)
    return (
      <View
        role="figure"
        aria-label={StringUtils.decodeHTML(article.article.getTitle())}
        style={styles.graph}
      >
        <ArticleGraph
          {...article}
          // A page that the paper has corrected has other pictures, and its articles other boxes.
          key={page.getModifyTime()}
          ref={graph => {
            this.graphArticle = graph
          }}
          renderGraphContent={!this.state.hidden && this.#isActive()}
        />
      </View>
    )
  }

  #renderText(article: Omit<ArticleTextProps, 'onLoadEnd'>) {
    const { accessibilityEnabled = false, FooterComponent, defaultHeight } = this.props
    const isSimulated = accessibilityEnabled && !PlatformUtils.isSystemAccessibilityEnabled()
    const isEInk = PlatformUtils.isEInk()
    return (
      <FingerArea isExplored={isSimulated} onExplore={this.#explore} onFling={this.#onFling}>
        <VelmoraScrollView
          ref={this.#takeScroller}
          role="article"
          aria-label={StringUtils.decodeHTML(article.article.getTitle())}
          contentContainerStyle={styles.content}
          scrollEventThrottle={16}
          minPointers={isSimulated || isEInk ? 2 : 1}
          scrollEnabled={!isEInk}
          onScroll={this.#onScroll}
          onContentSizeChange={() => this.#textArticle?.place.stay()}
          onLayout={this.#onScrollLayout}
          refreshControl={accessibilityEnabled ? undefined : this.#renderRefresh()}
        >
          <TextStart />
          {this.#renderRows()}
          <ArticleText
            {...article}
            ref={text => {
              this.#textArticle = text
            }}
            getScroller={() => this.#scroller}
            onLoadEnd={() => this.props.onLoadEnd?.(this.props.index)}
            getPositionId={this.#getPositionId}
            onPositionId={this.#onPositionId}
            onHrsPosition={separators => {
              this.#separators = separators
            }}
            onExpandedImageLayout={({ nativeEvent }) => {
              this.#pictureHeight = nativeEvent.layout.height
            }}
            onArticleExtraLoaded={(html, place = 0) => {
              if (!this.#extras) return
              this.#extrasPlace = place
              this.#extras.setContent(html)
            }}
          />
          <View>
            {FooterComponent}
            <PlayerRoom />
          </View>
        </VelmoraScrollView>
        {getActivePSetup().enableArticleExtra && (
          <ArticleExtra
            ref={extras => {
              this.#extras = extras
            }}
            newspaper={this.props.newspaper}
            maxHeight={defaultHeight}
            onLayout={({ nativeEvent }) => {
              this.#extrasHeight = nativeEvent.layout.height
            }}
            onPress={() => this.#scrollBy(this.#extrasPlace + this.#pictureHeight - this.#getGoal())}
            onOpenGallery={url => this.#textArticle?.openGallery(url)}
          />
        )}
      </FingerArea>
    )
  }

  readonly #takeScroller = (scroller: ScrollViewInstance | null) => {
    this.#scroller = scroller
  }

  #renderRefresh() {
    return (
      <Refresh
        cssClasses={['folivox-article-refresh-control']}
        refreshing={this.state.refreshing}
        onRefresh={this.#onRefresh}
      />
    )
  }

  #renderRows() {
    const { accessibilityItems = [], accessibilityEnabled, onAccessibilityItemPress } = this.props
    return (
      <AccessibilityRows
        items={accessibilityItems}
        focusedItem={this.state.focusedItem}
        accessibilityEnabled={accessibilityEnabled}
        onPress={onAccessibilityItemPress}
        onLayout={({ nativeEvent }) => {
          this.#rowsHeight = nativeEvent.layout.height
        }}
      />
    )
  }
}

const styles = StyleSheet.create({
  // The footer stands at the lower edge of a short article.
  content: { flexGrow: 1, justifyContent: 'space-between' },
  graph: { flex: 1, width: '100%', flexDirection: 'column', overflow: 'hidden' },
})
