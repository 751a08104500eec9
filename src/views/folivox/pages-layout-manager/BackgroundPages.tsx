/**
 * The pages that the reader is about to see, as a still picture over the pager while that is loading. Its touches go
 * through to the pager.
 */
import { type ComponentRef, createRef, PureComponent } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { transition } from '../../../host/animation/transition'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { colors } from '../../../lib/utils/colors'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../../shared/css/Css'
import { HIDE_ANIMATION_DURATION } from '../../shared/css/layout'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import { PageView } from './page/PageView'
import type { Size } from './pageTypes'

export type BackgroundPagesProps = {
  newspaper: NewspaperIssue
  style?: StyleProp<ViewStyle>
  /** Of the area in which the pager shows its pages. */
  size: Size
  /** Pages are as wide as the area. */
  fit?: boolean
  /** One or two. */
  numberOfShowedPages?: number
  isLandscape?: boolean
  currentPageId?: number
  /** Of the current page, a double truck. */
  isInSecondHalf?: boolean
  getCurrentArticle?: () => EPaperArticle | undefined
  /** At the start only. */
  hidden?: boolean
}

/**
 * `hidden` takes the views out of the document. Opacity lies outside the state, set on the views
 * themselves, so a picture that is not `hidden` can still be transparent.
 */
type State = { hidden: boolean }

export class BackgroundPages extends PureComponent<BackgroundPagesProps, State> {
  override state: State = { hidden: this.props.hidden ?? false }

  /**
   * The gesture fades the root with everything in it; `hide` and `show` change the opacity of the
   * pages alone and tell the circle separately.
   */
  readonly #root = createRef<ComponentRef<typeof View>>()
  readonly #pages = createRef<ComponentRef<typeof View>>()
  readonly #progress = createRef<ProgressCircle>()
  #listener?: ListenerId

  hide(): void {
    // Noted before the fade, which ends later: the views must stay mounted until then, and if
    // nothing was shown there is no state to change.
    const wasHidden = this.state.hidden
    this.#progress.current?.hide()
    transition(this.#pages.current, { opacity: 0 }, HIDE_ANIMATION_DURATION, undefined, () => {
      if (!wasHidden) this.setState({ hidden: true })
    })
  }

  show(): void {
    this.#progress.current?.show()
    // Acts on pages that are still mounted, for instance in the middle of a fade. After a finished
    // `hide` there are none; the state then mounts new ones, which start without the old opacity.
    transition(this.#pages.current, { opacity: 1 }, 0)
    if (this.state.hidden) this.setState({ hidden: false })
  }

  override componentDidMount(): void {
    // At once: the reader moves the pages below.
    this.#listener = EventRegister.on('FOLIVOX_VIEWPAGER_GESTURE_START', () =>
      transition(this.#root.current, { opacity: 0 }, 0),
    )
  }

  override componentWillUnmount(): void {
    EventRegister.rm(this.#listener)
  }

  override render() {
    const { newspaper, style, size, fit = false, numberOfShowedPages = 1, currentPageId = 0 } = this.props
    const edition = newspaper?.getEditionModel()
    if (this.state.hidden || !edition) return null
    // The first page of the edition gives the measure for the places, also when the current page
    // has another shape.
    const slot = FolivoxUtils.getPageViewSize(edition.getFirstPage(), size, fit, numberOfShowedPages)
    if (!slot) return null

    const pages = edition.getPages()
    const isRtl = PlatformUtils.isRTL()
    // `left` and `right` are sides of the screen. With the pages 1, 2, 4, 5 and page 4 open in
    // pairs, left to right gives 4 and 5; right to left, `left` is 5, and the page before it, 4,
    // comes to the right.
    const left = FolivoxUtils.getPagesToRenderByIndex(pages, currentPageId, numberOfShowedPages, isRtl)
    const isAlone = numberOfShowedPages < 2 || left?.isDoubleTruck()
    const right = left && !isAlone ? this._getNextPage(left) : undefined
    const [width, height] = [slot.scaledWidth, slot.scaledHeight]
    // One page at a time, and that is a double truck: its second half lies beyond the area.
    const isCut = left?.isDoubleTruck() && numberOfShowedPages === 1
    // In an area of 400 with places 200 wide, one page makes a row of 200, two pages one of 400. A
    // cut double truck gets a row of 400 in an area doubled to 800, so that it is laid out whole.
    const rowWidth = width * (isCut ? 2 : numberOfShowedPages)
    const areaWidth = size.width * (isCut ? 2 : 1)
    // Centred in the doubled area the truck would begin at (800 - 400) / 2 = 200. It has to begin
    // where a single page would, at (400 - 200) / 2 = 100.
    const cutStyle = isCut && {
      justifyContent: 'flex-start' as const,
      start: Math.max((size.width - width) / 2, 0),
    }
    const isSecondHalf = isCut && this.props.isInSecondHalf
    // Moves the row by one page, so that the second half takes the place of the first. A
    // translation is not mirrored from right to left as `start` is, hence the two signs.
    const half = isSecondHalf && { transform: [{ translateX: isRtl ? width : -width }] }
    // This layer is placed by numbers, not centred by a parent: (400 - 200) / (2 * 1) = 100 for
    // one page, (800 - 400) / (2 * 2) = 100 for a cut truck, which is where the pages begin. A row
    // larger than the area begins at 0.
    const bottomLayer = {
      width: rowWidth,
      height,
      top: Math.max((size.height - height) / 2, 0),
      start: Math.max((areaWidth - rowWidth) / (2 * (rowWidth / width)), 0),
    }
    const drawn = { slotSize: { width, height }, size: { width: areaWidth, height: size.height } }
    return (
      <View ref={this.#root} pointerEvents="none" style={style}>
        <Css classes={['folivox-background-pages-bottom-layer']}>
          <View style={[styles.bottomLayer, bottomLayer, half]} />
        </Css>
        <View
          ref={this.#pages}
          style={[
            backgroundPagesStyles.background,
            { width: areaWidth, height: size.height },
            cutStyle,
            half,
          ]}
        >
          <View
            style={[
              backgroundPagesStyles.pagesBackground,
              { width: rowWidth, height: size.height, flexDirection: isRtl ? 'row-reverse' : 'row' },
            ]}
          >
            {left && this._getPageView(left, drawn, 'left')}
            {right && this._getPageView(right, drawn, 'right')}
          </View>
        </View>
        <ProgressCircle
          ref={this.#progress}
          spinnerColor={FolivoxUtils.getSpinnerColor()}
          spinnerStyle={[styles.progress, size]}
        />
      </View>
    )
  }

  _getPageView(page: Page, sizes: { size: Size; slotSize: Size }, key: string) {
    const { newspaper, isLandscape, getCurrentArticle } = this.props
    return (
      <PageView
        key={`${key}_${page.getPageId()}`}
        newspaper={newspaper}
        page={page}
        {...sizes}
        isLandscape={isLandscape}
        getCurrentArticle={getCurrentArticle}
        showOnlyMid
        forceHighlight
        downloadIfMissing={false}
      />
    )
  }

  /** At the end of the edition the page itself. */
  _getNextPage(page: Page): Page | undefined {
    const pages = this.props.newspaper?.getEditionModel()?.getPages() ?? []
    // A page that is not found counts as place -1 and leads to the first page; an edition without
    // pages gives undefined.
    const place = pages.findIndex(other => other.getPageId() === page.getPageId())
    const next = place + (PlatformUtils.isRTL() ? -1 : 1)
    return pages[Math.min(Math.max(next, 0), pages.length - 1)]
  }
}

/** Also of the layout that holds the pages. */
export const backgroundPagesStyles = StyleSheet.create({
  parent: { flex: 1, justifyContent: 'flex-end', backgroundColor: colors.white },
  background: { flexDirection: 'row', justifyContent: 'center' },
  pagesBackground: { flexDirection: 'row', justifyContent: 'flex-start', overflow: 'hidden' },
  pagesManager: { position: 'absolute', top: 0, start: 0, overflow: 'hidden' },
})

const styles = StyleSheet.create({
  bottomLayer: { position: 'absolute' },
  progress: { position: 'absolute' },
})
