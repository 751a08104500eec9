/**
 * Pages that fill the pager, turned by a swipe, or by arrows on e-ink displays. Only those around the current one are
 * built.
 *
 * Callers that give a `startPage` keep it equal to the page that `onPageChange` last told: any other value brings the
 * pager back to it at the next drawing.
 */
import { Component, type ComponentType, createRef, type ReactNode, type Ref, startTransition } from 'react'
import { View } from 'react-native'
import { legacy_createNativeWrapper as createNativeWrapper } from 'react-native-gesture-handler'
import PagerView, {
  type PagerViewOnPageSelectedEvent,
  type PagerViewProps,
  type PagerViewRef,
} from 'react-native-pager-view'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { type EInkButtonsHandle, EInkNavigationButtons } from './EInkNavigationButtons'
import { Indicators } from './Indicators'
import { TurnButtons } from './TurnButtons'
import { ViewPagerChild } from './ViewPagerChild'

export type ViewPagerProps<Item> = {
  data: readonly Item[]
  renderPage: (item: Item, index: number) => ReactNode
  startPage?: number
  /** How many pages on each side of the current one are built. */
  numberOfRenderPages?: number
  onPageChange?: (position: number) => void
  /** Builds every page anew at each drawing. */
  skipChildMemo?: boolean
  /** For pages that have no buttons of their own to turn them. */
  hasTurnButtons?: boolean
  showIndicators?: boolean
  indicatorsColor?: string
  indicatorsActiveColor?: string
}

type PagerProps = PagerViewProps & { ref?: Ref<PagerViewRef> }

/** Other gestures name the pager when they have to wait for it, or run beside it. */
const GesturePager = createNativeWrapper(PagerView, {
  shouldActivateOnStart: true,
  disallowInterruption: false,
  userSelect: 'auto',
}) as ComponentType<PagerProps>

type State = {
  index: number
  /** The first page is seen before anything beside it is built. */
  hasNeighbours: boolean
}

export class ViewPager<Item> extends Component<ViewPagerProps<Item>, State> {
  override state = { index: this.props.startPage ?? 0, hasNeighbours: false }
  #pager = createRef<PagerViewRef>()
  #eInkButtons = createRef<EInkButtonsHandle>()
  #isRtl = PlatformUtils.isRTL()

  override componentDidMount(): void {
    startTransition(() => this.setState({ hasNeighbours: true }))
  }

  override componentDidUpdate(lastProps: ViewPagerProps<Item>): void {
    const { startPage = 0 } = this.props
    const isDrawnAnew = !JSUtils.areEqualShallow(this.props, lastProps)
    if (isDrawnAnew && startPage !== this.state.index) this.scrollTo(startPage)
  }

  getRef(): PagerViewRef | null {
    return this.#pager.current
  }

  /** Only to a page that is there. */
  scrollTo(newPage: number, animated = false): void {
    if (!JSUtils.inInterval(newPage, 0, this.props.data.length - 1)) return
    if (animated && !PlatformUtils.isEInk()) this.getRef()?.setPage(newPage)
    else this.getRef()?.setPageWithoutAnimation(newPage)
  }

  /** Towards the right: in a layout from right to left, that is one page back. */
  scrollToNext(): void {
    this.scrollTo(this.state.index + (this.#isRtl ? -1 : 1), true)
  }

  scrollToPrev(): void {
    this.scrollTo(this.state.index + (this.#isRtl ? 1 : -1), true)
  }

  /** Switches swiping on or off. E-ink displays never get it. */
  toggleState(state: boolean): void {
    this.getRef()?.setScrollEnabled(state && !PlatformUtils.isEInk())
  }

  readonly onPageSelected = ({ nativeEvent: { position } }: PagerViewOnPageSelectedEvent): void => {
    this.props.onPageChange?.(position)
    if (position === this.state.index) return
    const [hasPagesBefore, hasPagesAfter] = [position > 0, position < this.props.data.length - 1]
    this.#eInkButtons.current?.toggleLeft(this.#isRtl ? hasPagesAfter : hasPagesBefore)
    this.#eInkButtons.current?.toggleRight(this.#isRtl ? hasPagesBefore : hasPagesAfter)
    this.setState({ index: position })
  }

  override render() {
    const { data, renderPage, numberOfRenderPages = 1, skipChildMemo = false } = this.props
    const { hasTurnButtons, showIndicators, indicatorsColor, indicatorsActiveColor } = this.props
    const { index, hasNeighbours } = this.state
    const isEInk = PlatformUtils.isEInk()
    const isNear = (position: number, distance: number) => Math.abs(position - index) <= distance
    return (
      <View style={{ flex: 1 }}>
        {hasTurnButtons && !isEInk && data.length > 1 && (
          <TurnButtons index={index} last={data.length - 1} goTo={page => this.scrollTo(page, true)} />
        )}
        <GesturePager
          ref={this.#pager}
          initialPage={index}
          scrollEnabled={!isEInk}
          layoutDirection={this.#isRtl ? 'rtl' : 'ltr'}
          overScrollMode="never"
          onPageSelected={this.onPageSelected}
          style={{ flex: 1 }}
        >
          {data.map((item, position) => {
            const isInInterval = isNear(position, hasNeighbours ? numberOfRenderPages : 0)
            return (
              <ViewPagerChild
                // biome-ignore lint/suspicious/noArrayIndexKey: a place stays when its item changes
                key={position}
                item={item}
                index={position}
                isInInterval={isInInterval}
                isInProgressInterval={
                  hasNeighbours && !isInInterval && isNear(position, numberOfRenderPages + 1)
                }
                renderChildContent={renderPage}
                orientation={DeviceUtils.currentOrientation}
                skipMemo={skipChildMemo}
              />
            )
          })}
        </GesturePager>
        {isEInk && (
          <EInkNavigationButtons
            ref={this.#eInkButtons}
            onLeftPress={() => this.scrollToPrev()}
            onRightPress={() => this.scrollToNext()}
          />
        )}
        {showIndicators && (
          <Indicators
            total={data.length}
            activeIndex={index}
            color={indicatorsColor}
            activeColor={indicatorsActiveColor}
          />
        )}
      </View>
    )
  }
}
