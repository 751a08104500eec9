/** An article as it was printed: its boxes, cut out of the page, in a view that fingers move and enlarge. */
import { Component, createRef, type ReactNode } from 'react'
import { type LayoutChangeEvent, StyleSheet, View, type ViewInstance } from 'react-native'
import { networkReturn } from '../../../../host/network/networkReturn'
import { MAX_SHARE_CHECK_TYPES } from '../../../../lib/config/paperSetupConstants'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, strings } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { CssUtils } from '../../../../lib/utils/CssUtils'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { Css } from '../../../shared/css/Css'
import { Error as ErrorList } from '../../../shared/progress/Error'
import type { HrContainer } from '../../pages-layout-manager/hr/HrContainer'
import {
  forgetFailures,
  getMissing,
  isAwaited,
  newDownloadStatus,
  requestMissing,
} from '../../pages-layout-manager/page/missingImages'
import type { PagePoint, ReaderNavigation, Size } from '../../pages-layout-manager/pageTypes'
import type { PageExtra } from '../extras/PageExtra'
import type { ArticleCss } from '../text/document/ArticleDocumentOptions'
import { ArticleCrop } from './ArticleCrop'
import { type Crop, getCrop } from './cropRecord'
import { GraphPrint } from './GraphPrint'
import { type ZoomArea, ZoomView, type ZoomViewProps } from './ZoomView'

export type ArticleGraphProps = Pick<ZoomViewProps, 'onLongPress' | 'onSwipeDown'> & {
  /** The article's place in the pager. */
  index: number
  edition: Edition
  article: EPaperArticle
  page: Page
  newspaper: NewspaperIssue
  navigation: ReaderNavigation
  /** To the article on the right, and on the left. */
  goNext: () => void
  goPrev: () => void
  isActive: (index: number) => boolean
  /** The article may be drawn now. */
  renderGraphContent?: boolean
  onGraphLoadEnd?: (index: number) => void
  FooterComponent?: ReactNode
  /** Around the printed article. */
  headerHtml?: string
  disclaimerHtml?: string
  copyrightHtml?: string
  css?: ArticleCss
}

type State = {
  /**
   * Missing until the first layout; without it there is no scale, and nothing is drawn.
   */
  size?: Size
  graphSize: number
  online: boolean
  render: boolean
  /** How many of the page's pictures have come since the article was opened. */
  newPictures: number
}

/** Around the article, in pixels of the page's medium picture. */
const GRAPH_MARGIN = 5

/**
 * Drawing needs two things: permission, held in render, and the size from the layout. From these
 * come the crop, the scales and a ZoomView, whose scale changes are passed on to the header's
 * buttons as events. After mounting and after each update the article asks for the pictures that
 * its page still lacks, and each answer raises newPictures, which draws it again.
 * shouldComponentUpdate lets few changes through, so new props alone seldom redraw it.
 */
export class ArticleGraph extends Component<ArticleGraphProps, State> {
  override state: State = {
    graphSize: getFolivoxConfig().getGraphSize(),
    online: NetworkUtils.isOnline(),
    render: this.props.renderGraphContent ?? false,
    newPictures: 0,
  }
  /**
   * Changed in place by the helpers that ask for pictures, so React doesn't notice; newPictures is
   * what causes the redraw.
   */
  readonly #pictures = newDownloadStatus()
  /**
   * Computed once from the first props, and a new page or article alone causes no update. An
   * instance therefore belongs to one article.
   */
  readonly #pageSize = getPageSize(this.props)
  readonly #customStyle = Css.getStyleObjByCssClasses(['folivox-article-graph'])
  readonly #graphMargin = CssUtils.getAttributeFromStyle('margin', this.#customStyle, GRAPH_MARGIN) as number
  readonly #zoomView = createRef<ZoomView>()
  readonly #crop = createRef<ViewInstance>()
  readonly #hrViews = new Set<HrContainer>()
  /**
   * Stands after #crop because fields are set in order, and the print needs that ref.
   */
  readonly #print = new GraphPrint(this, this.#crop)
  #extras: PageExtra | null = null
  #fitScale = 0
  /**
   * Undefined while no scale has been reported for the present size.
   */
  #currentScale?: number
  #wasActive = this.props.isActive(this.props.index)
  #listeners: ListenerId[] = []
  /** While a picture of the page can't be had. */
  #endWait?: () => void
  /** Pictures in high resolution that have come or failed. */
  hrBoxLoadedCount = 0

  // What the pane around it does with it

  show(): void {
    // The first call merely lets the article draw; the views in high resolution are told to show
    // once it is drawn and active.
    if (!this.state.render) this.setState({ render: true })
    else if (this.#isActive()) for (const view of this.#hrViews) view.show()
  }
  hide(): void {
    if (this.state.render) this.setState({ render: false })
  }

  /** It fills the width exactly. */
  isFitScale(): boolean {
    // Exact equality works because a fitted start hands on the very number stored in #fitScale,
    // not one calculated again.
    return this.#currentScale === this.#fitScale
  }

  hasExtras(): boolean {
    return this.#extras?.hasExtras() ?? false
  }
  /** Tells whether there are extras, and shows for a while where. */
  checkArticleExtra(): void {
    if (!this.#extras || !this.#isActive()) return
    const visible = this.hasExtras()
    EventRegister.emit('TOGGLE_ARTICLE_EXTRA_CHANGE_BUTTON_VISIBILITY', { visible })
    if (visible && getActivePSetup().previewHighlightEnabled) this.#extras.highlight()
  }
  toggleArticleExtra(): void {
    this.#extras?.toggle(getActivePSetup().previewHighlightEnabled && this.#isActive())
  }

  readonly isPrintGraphReady = (): Promise<void> => this.#print.isReady()
  /** Empty when there is nothing to print. */
  readonly getHtmlToPrint = (): Promise<string> => this.#print.getHtml()

  resetScale(): void {
    this.#zoomView.current?.resetScale()
  }

  #isActive(): boolean {
    return this.props.isActive(this.props.index)
  }

  // Life

  override componentDidMount(): void {
    const { index } = this.props
    // These events reach every mounted article, so the zoom is left to the active one. The report
    // that another article has loaded lets this one draw too.
    this.#listeners = [
      EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => this.#followNetwork(online)),
      EventRegister.on('TOGGLE_FOLIVOX_GRAPH_SIZE', this.#followGraphSize),
      EventRegister.on('FOLIVOX_CONFIG_CHANGE', this.#followGraphSize),
      EventRegister.on('ARTICLE_GRAPH_ZOOM_UNFIT', () => {
        if (this.props.isActive(index)) this.#zoomView.current?.autoZoom({ x: 0, y: 0 })
      }),
      EventRegister.on('FOLIVOX_ON_ARTICLE_GRAPH_LOADED', ({ loadedIndex }) => {
        if (loadedIndex !== index) this.setState({ render: true })
      }),
    ]
    // Comes after the listeners are set: a request can be answered at once, and its callback
    // redraws only while there are listeners.
    this.#askForPictures()
  }

  /** The article can be opened while its page is still on its way. */
  #askForPictures() {
    const { page, index } = this.props
    if (!this.state.render) return
    requestMissing(page, this.#pictures, (type, onAnswer) => {
      EventRegister.emit('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', {
        pageId: page.getPageId(),
        pageFileName: page.getFilename(),
        type,
        isSeen: this.props.isActive(index),
        callback: () => {
          // The answer is noted before the redraw, so that the next drawing no longer takes this
          // picture for awaited.
          onAnswer()
          // After unmounting the list is empty, and a late answer must not set state any more.
          if (this.#listeners.length > 0) this.#drawNewPictures()
        },
      })
      return true
    })
    const missing = getMissing(page, this.#pictures)
    // This runs after each update, and ??= keeps it to a single wait however often pictures are
    // found to have failed.
    if (missing.givenUp) this.#endWait ??= networkReturn.wait(this.#askAnew)
    // While something is missing the wait stays; once the page is complete it is ended and
    // cleared.
    if (missing.some) return
    this.#endWait?.()
    this.#endWait = undefined
  }

  /**
   * Counts from the previous state, so that several answers in one batch each add one.
   */
  readonly #drawNewPictures = () => this.setState(({ newPictures }) => ({ newPictures: newPictures + 1 }))

  /** An archive of several pages can have brought them meanwhile. */
  readonly #askAnew = () => {
    // Failures have to go first: the redraw leads to componentDidUpdate, which asks again for what
    // isn't marked as failed.
    forgetFailures(this.#pictures)
    this.#drawNewPictures()
  }

  static getDerivedStateFromProps({ renderGraphContent }: ArticleGraphProps, { render }: State) {
    // Runs on state changes too, so while the prop is true a hide() doesn't last.
    return renderGraphContent && !render ? { render: true } : null
  }

  override shouldComponentUpdate(props: ArticleGraphProps, state: State): boolean {
    const isActive = props.isActive(props.index)
    // isActive is a function whose answer changes without any new prop, so the last answer is
    // remembered to notice the moment when the article comes into view.
    const hasBecomeActive = isActive && !this.#wasActive
    this.#wasActive = isActive
    // Compared by value: each layout event brings a new object, and an unchanged size must not
    // reset the reader's zoom.
    const isResized = !JSUtils.equals(state.size, this.state.size)
    // A new size brings a new ZoomView with a scale of its own; clearing the old one lets
    // #recordStart report it after the update.
    if (isResized) this.#currentScale = undefined
    const names = ['graphSize', 'online', 'render', 'newPictures'] as const
    const isOther = names.some(name => state[name] !== this.state[name])
    return isResized || isOther || hasBecomeActive
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    // The empty list also tells picture callbacks that the article is gone.
    this.#listeners = []
    this.#endWait?.()
  }

  #followNetwork(online: boolean) {
    if (online === this.state.online) return
    if (getActivePSetup().maxSharesCheckType === MAX_SHARE_CHECK_TYPES.REMOTE)
      EventRegister.emit('SHARE_CHANGE_BUTTON_VISIBILITY', { visible: online })
    // Done before the state changes, because the update that follows asks for the pictures again.
    if (online) forgetFailures(this.#pictures)
    this.setState({ online })
  }

  readonly #followGraphSize = () => this.setState({ graphSize: getFolivoxConfig().getGraphSize() })

  readonly #onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout
    this.setState({ size: { width, height } })
  }

  override componentDidUpdate(): void {
    // By now the ZoomView for this drawing is mounted, so its first scale can be announced.
    this.#recordStart()
    this.#askForPictures()
  }

  // Scales

  /** Layout units for each pixel of the page's medium picture. */
  #scales(content: Size, { width }: Size) {
    const { page, article } = this.props
    const { fitGraphicArticle, maxZoom } = getActivePSetup()
    // The page size of a double page spans both halves, so the width of one page on paper counts
    // twice.
    const pages = page.isDoubleTruck() ? 2 : 1
    // With a view of 300 and a content of 280 this is about 1.07.
    const fit = width / content.width
    /** As large as on paper. */
    const real = (FolivoxUtils.getHorizontalPageDips(page) * pages) / this.#pageSize.width
    const factor = FolivoxUtils.getZoomingFactor()
    const doubleTap = real * factor
    // 0 fits no article to the width, 1 fits every one, and a value above 1 fits those that aren't
    // text.
    const isFitted = fitGraphicArticle > 1 ? !article.isText() : fitGraphicArticle !== 0
    // An article starts fitted only if it would be wider than the view at its size on paper. With
    // a fit of 1.07, a real of 1.5 and a factor of 2, it starts at 1.07 and autoZoomValue is 3.
    // With a real of 0.8 and a factor of 1 it starts at 0.8, which is also its minimum, and
    // autoZoomValue is 1.07.
    return {
      fit,
      zoom: isFitted && real > fit ? fit : doubleTap,
      minZoom: Math.min(fit, doubleTap),
      autoZoomValue: Math.max(fit, doubleTap),
      maxZoom: maxZoom * Math.max(factor, 1),
    }
  }

  /**
   * The scale at which the present drawing starts; undefined when nothing is drawn.
   */
  #start?: number

  #recordStart() {
    // Lets the header hear of the first scale before any gesture. If the ZoomView has reported one
    // already, nothing happens here.
    if (this.#currentScale === undefined && this.#start !== undefined) this.#onScaleChange(this.#start)
  }

  readonly #onScaleChange = (scale: number) => {
    if (scale === this.#currentScale) return
    // Kept for articles out of view as well, though only the active one may speak to the buttons,
    // which the articles share.
    this.#currentScale = scale
    if (!this.#isActive()) return
    EventRegister.emit('TOGGLE_GRAPH_UNFIT_CHANGE_BUTTON_VISIBILITY', { visible: this.isFitScale() })
    EventRegister.emit('TOGGLE_GRAPH_CHANGE_BUTTON_VISIBILITY', { visible: !this.isFitScale() })
  }

  // Drawing

  readonly #takeHrView = (view: HrContainer | null) => {
    if (!view) return
    this.#hrViews.add(view)
    // React calls this cleanup in place of a second call with null. One function serves all the
    // boxes, and null wouldn't tell which view has gone.
    return () => {
      this.#hrViews.delete(view)
    }
  }

  readonly #onHrEnd = () => {
    // A plain field, so that counting causes no redraw.
    this.hrBoxLoadedCount++
  }

  readonly #takeExtras = (extras: PageExtra | null) => {
    this.#extras = extras
    if (extras) this.checkArticleExtra()
  }

  readonly #onExtraTap = (event: PagePoint) =>
    this.#extras?.hasExtraForEvent({ ...event, margin: this.#graphMargin }) ?? false

  #renderGraph() {
    const { size } = this.state
    const { props } = this
    const { index, page, article, onGraphLoadEnd } = props
    // Cleared first, so that a drawing which ends early leaves no old scale for #recordStart.
    this.#start = undefined
    const crop = size && getCrop(page, article, this.#pageSize)
    if (!crop) return null
    // A crop 270 wide with a margin of 5 gives 280.
    const contentSize = {
      width: crop.width + 2 * this.#graphMargin,
      height: crop.height + 2 * this.#graphMargin,
    }
    // The fit stays here for isFitScale, and the ZoomView gets the other scales.
    const { fit, ...scales } = this.#scales(contentSize, size)
    this.#fitScale = fit
    this.#start = scales.zoom
    // The size is part of the key, so a turned device gets a new ZoomView that starts from scales
    // made for the new width.
    return (
      <ZoomView
        key={`${index}_${size.width}_${size.height}`}
        ref={this.#zoomView}
        index={index}
        size={size}
        contentSize={contentSize}
        {...scales}
        singleTapToZoom={() => getFolivoxConfig().singleTapToZoom}
        onScaleChange={this.#onScaleChange}
        onExtraTap={this.#onExtraTap}
        onLoaded={() => onGraphLoadEnd?.(index)}
        onLongPress={props.onLongPress}
        onSwipeDown={props.onSwipeDown}
        onSwipeLeft={props.goPrev}
        onSwipeRight={props.goNext}
        FooterComponent={props.FooterComponent}
        renderContent={(_, area) => this.#renderCrop(crop, contentSize, area)}
        spinnerColor={FolivoxUtils.getSpinnerColor()}
      />
    )
  }

  #renderCrop(crop: Crop, contentSize: Size, area: ZoomArea) {
    const { page, newspaper, article, navigation } = this.props
    // Where the paper wants no extras they aren't mounted at all; where the reader has switched
    // them off they are mounted but hidden, so they can be toggled later.
    const extras = getActivePSetup().showExtrasInArticleGraphicMode && {
      navigation,
      edition: newspaper.getEditionModel(),
      page,
      article,
      hidden: !getFolivoxConfig().enableArticleExtras,
    }
    return (
      <ArticleCrop
        ref={this.#crop}
        page={page}
        newspaper={newspaper}
        crop={crop}
        pageSize={this.#pageSize}
        margin={this.#graphMargin}
        contentSize={contentSize}
        area={area}
        isActive={this.#isActive()}
        isTextAwaited={isAwaited(page, 'text', this.#pictures)}
        style={this.#customStyle}
        onHrRef={this.#takeHrView}
        onHrEnd={this.#onHrEnd}
        extras={extras || undefined}
        extrasRef={this.#takeExtras}
      />
    )
  }

  override render() {
    const { online, render } = this.state
    // Being offline matters only while the issue's high resolution isn't on the device.
    const isIncomplete = !online && !this.props.newspaper.hasHighResolutionDownloaded()
    return (
      <View style={styles.container}>
        <View style={styles.area} onLayout={this.#onLayout}>
          {render && this.#renderGraph()}
        </View>
        <ErrorList
          errors={isIncomplete ? [strings('msg_offline_article_graph')] : []}
          style={styles.errors}
        />
      </View>
    )
  }
}

/** The pixels of the page's medium picture. */
function getPageSize({ edition, page }: ArticleGraphProps): Size {
  const { pageWidth, pageHeight } = FolivoxUtils.getPageSizeFixed(edition, page)
  return { width: pageWidth, height: pageHeight }
}

const styles = StyleSheet.create({
  container: { flex: 1, width: '100%' },
  // Over the credits: the article keeps its size, and the reader his place in it.
  errors: { position: 'absolute', bottom: 0, left: 0, right: 0, pointerEvents: 'none' },
  area: { flex: 1 },
})
