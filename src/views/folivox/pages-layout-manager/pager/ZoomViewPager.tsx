/**
 * An edition's pages side by side, one or two of them in view, turned, moved and enlarged by fingers. While they move, the
 * strip that holds them is drawn by the zoom manager's numbers; React only decides what lies on it.
 */
import { Component, createRef, type ReactNode, startTransition } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { clock } from '../../../../host/animation/Clock'
import { setOwnLayer } from '../../../../host/animation/layer'
import { Movement } from '../../../../host/animation/Movement'
import { whenPicturesShow } from '../../../../host/images/picturesShow'
import { type PinchRecord, watchGestures } from '../../../../host/touch/gestures'
import { adaptIndexForRTL, fixStartupIndex, type PageVisibleArea } from '../../../../lib/store/geometry/pager'
import type { Page } from '../../../../lib/store/model/Page'
import { colors } from '../../../../lib/utils/colors'
import type { Point } from '../../../../lib/utils/JSUtils'
import { Css } from '../../../shared/css/Css'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'
import type { ClickPosition, Size } from '../pageTypes'
import { type ZoomEvent, ZoomViewPagerMgr } from '../zoom/ZoomViewPagerMgr'
import { getClickPlace } from './clickPlace'
import { type TapCallbacks, type TapProps, TapViewPagerManager } from './TapViewPagerManager'
import type { ZoomClickEvent } from './ZoomClickEvent'

export type PageChange = {
  /** The slot that the pager shows or is on its way to; of two in view the one further on in a right-to-left paper. */
  index: number
  /** The slot that the reader looks at: of two that are enlarged it can be the other one. */
  current: number
  /** What is seen of each slot, from left to right. */
  visibleAreas: PageVisibleArea[]
  isScrolling: boolean
  scale: number
}

export type GestureEnd = ZoomEvent & { isScrolling: boolean }

type PageItem = { item: Page; index: number; slotSize: Size; viewSize: Size }

type ZoomViewPagerProps = TapProps & {
  data: readonly Page[]
  /** Slots: a double truck takes two. */
  nPages: number
  /** A slot. */
  initialPage: number
  isRtl: boolean
  /** Pages are fitted to the width. */
  fitX: boolean
  maxScale: number
  /** How close to a page's edge a movement ends on it. */
  snapSize: number
  lockPanIfNotZoomedByDegrees: readonly [number, number]
  clickPosition?: ClickPosition
  spinnerColor?: string
  cssContainerClasses?: readonly string[]
  renderItem: (item: PageItem) => ReactNode
  onPageChange: (change: PageChange) => void
  onGestureStart: () => void
  onGestureEnd: (end: GestureEnd) => void
  onFit: () => void
  onUnFit: () => void
  /** The reader has pinched his way out of the mode that fits pages to the width. */
  onToggleFit: () => void
  onPanBottomReached: () => void
  onSwipeOnLastPage: () => void
  /** The first pages show a picture. */
  onLoaded?: () => void
}

/** All pages are laid out once the first ones are on the screen. */
type State = { isComplete: boolean; isLoaded: boolean }

export class ZoomViewPager extends Component<ZoomViewPagerProps, State> {
  override state: State = { isComplete: false, isLoaded: false }

  readonly #view = createRef<ViewInstance>()
  readonly #strip = createRef<ViewInstance>()
  readonly #bands = { left: createRef<ViewInstance>(), right: createRef<ViewInstance>() }
  readonly #firstPlaces = new Set<ViewInstance>()
  readonly #taps: TapViewPagerManager
  /** The slot at the left edge when the pager opens. */
  readonly #first: number
  #manager!: ZoomViewPagerMgr
  #ends: (() => void)[] = []
  readonly #dividers = { left: clock.number(1), right: clock.number(1) }

  readonly #movement = new Movement(
    // The browser only moves the picture that it has of the strip.
    () => setOwnLayer(this.#strip.current, true),
    () => {
      setOwnLayer(this.#strip.current, false)
      this.#settle()
    },
    () => this.#goOn(),
  )
  #isScrolling = false
  // Counted from the left
  #toldSlot?: number
  /** The first slot of the view to which that belongs. */
  #firstInView = 0
  /** A page was turned, and nobody has asked for its sharper pictures yet. */
  #owesEnd = false
  #hasToggledFit = false
  /** As the state says, but not before it is so: React sets the state when it begins to draw, which can take many frames. */
  #isComplete = false
  /** The first report is only heard once all pages are there. */
  #owesFirst = false

  constructor(props: ZoomViewPagerProps) {
    super(props)
    const { initialPage, nPages, numberOfShowedPages, isRtl } = props
    this.#first = fixStartupIndex(this.#mirrored(initialPage), nPages, numberOfShowedPages, isRtl)
    this.#taps = new TapViewPagerManager(this.#tapProps())
  }

  // Commands

  scrollTo(slot: number): void {
    this.#manager.scrollTo(this.#mirrored(slot))
  }
  scrollToPrev(): void {
    this.#step(-1)
  }
  scrollToNext(): void {
    this.#step(1)
  }
  #step(direction: 1 | -1) {
    const { _index } = this.#manager._notAnimatedStatus
    this.#manager.scrollPage(_index + (this.props.isRtl ? -direction : direction))
  }

  isScaled(): boolean {
    return this.#manager._isScaled()
  }
  panToLeft(): void {
    this.#manager.panToLeft()
  }
  panToRight(): void {
    this.#manager.panToRight()
  }
  panToUp(): void {
    this.#manager.panToUp()
  }
  panToDown(): void {
    this.#manager.panToDown()
  }

  zoomToCenter(step: number): void {
    const { width, height } = this.props.size
    const { _scale } = this.#manager._notAnimatedStatus
    this.#manager.zoom(this.#fromPages({ x: width / 2, y: height / 2 }), _scale + step)
  }

  zoomToClickedPosition(): void {
    const { clickPosition, initialPage, data, contentSize, isRtl } = this.props
    if (!clickPosition) return
    const { index = initialPage, width, disableZoomFactor } = clickPosition
    const { x, y, pageWidth } = getClickPlace(clickPosition, index, data, contentSize, isRtl)
    const scale = disableZoomFactor ? width / pageWidth : this.#taps._computeScaleToGo()
    const { _panX, _verticalMargin } = this.#manager._notAnimatedStatus
    this.#manager.show({ x: x + _panX, y: y + _verticalMargin }, scale)
  }

  /** Until the next call the bands beside the pages are that much narrower. */
  reduceMargins(left: number, right: number): void {
    // The paper begins where its language does.
    this.#dividers.left.set(this.props.isRtl ? right : left)
    this.#dividers.right.set(this.props.isRtl ? left : right)
  }

  // Life

  override componentDidMount(): void {
    const { props } = this
    this.#manager = new ZoomViewPagerMgr({
      ...props,
      index: this.#first,
      pagesVisible: props.numberOfShowedPages,
    })
    this.#taps.setGestureEvent(this.#manager._notAnimatedStatus)
    this.#taps.setOnAutoZoom(({ scale, x, y }) => {
      this.#manager.zoomTo({ scale, ...this.#fromPages({ x: x + this.#margin(), y }) })
    })
    this.#listen()
    this.#draw()
    this.#ends.push(
      whenPicturesShow([...this.#firstPlaces], () => {
        this.setState({ isLoaded: true })
        this.props.onLoaded?.()
      }),
      watchGestures(this.#view.current as ViewInstance, this.#gestures(), { hasButtons: true }),
    )
    startTransition(() => this.setState({ isComplete: true }))
  }

  override componentDidUpdate(props: ZoomViewPagerProps, state: State): void {
    this.#taps.setProps(this.#tapProps())
    if (props.maxScale !== this.props.maxScale) this.#manager.setProps({ maxScale: this.props.maxScale })
    if (!this.state.isComplete || state.isComplete) return
    this.#isComplete = true
    // Another page may have been asked for meanwhile. Whatever still moves tells its end itself.
    if (this.#owesFirst && !this.#isScrolling) this.#tellFirst()
  }

  override componentWillUnmount(): void {
    for (const end of this.#ends.splice(0)) end()
    this.#manager.end()
    this.#movement.end()
  }

  // Reports

  #listen() {
    const manager = this.#manager
    manager.setOnMoveListener(isMoving => this.#movement.move(isMoving))
    manager.setOnStartGestureListener(() => this.props.onGestureStart())
    manager.setOnEndGestureListener(event => {
      // The very first one.
      if (event.isPan === undefined && event.isPinch === undefined) {
        if (this.#isComplete) this.#tellFirst()
        else this.#owesFirst = true
      } else {
        if (!this.#isScrolling && event.index !== this.#toldSlot) this.#tellPage(event)
        this.#tellEnd(event)
      }
    })
    manager.setOnStartScrollGestureListener(slot => {
      this.#isScrolling = true
      this.#tellPage({ ...manager._getEventObject(), index: slot })
    })
    manager.setOnScrollEndGestureListener(event => {
      this.#isScrolling = false
      this.#owesEnd = true
      this.#tellPage(event)
      this.#settle()
    })
    manager.setOnFitListener(() => {
      this.#taps.setFit(true)
      this.props.onFit()
    })
    manager.setOnUnFitListener(() => {
      this.#taps.setFit(false)
      this.props.onUnFit()
    })
    manager.setOnToggleFitListener(() => {
      // Told in every frame until the app has left the mode.
      if (!this.#hasToggledFit) this.props.onToggleFit()
      this.#hasToggledFit = true
    })
    manager.setOnPanBottomReached(() => this.props.onPanBottomReached())
    manager.setOnSwipeOnLastPageListener(() => this.props.onSwipeOnLastPage())
  }

  #tellFirst() {
    const event = this.#manager._getEventObject()
    this.#tellPage(event)
    this.#tellEnd(event)
  }

  #tellPage({ index, visibleAreas, scale }: ZoomEvent) {
    const { nPages, numberOfShowedPages, isRtl, minScale } = this.props
    const isInView = index >= this.#firstInView && index < this.#firstInView + numberOfShowedPages
    this.#toldSlot = index
    if (scale === minScale) this.#firstInView = index
    else if (!isInView) this.#firstInView = fixStartupIndex(index, nPages, numberOfShowedPages, isRtl)
    this.props.onPageChange({
      index: this.#mirrored(this.#firstInView),
      current: this.#mirrored(index),
      visibleAreas: this.#mirroredAreas(visibleAreas),
      isScrolling: this.#isScrolling,
      scale,
    })
  }

  #tellEnd(event: ZoomEvent) {
    this.#owesEnd = false
    const visibleAreas = this.#mirroredAreas(event.visibleAreas)
    const index = this.#mirrored(event.index)
    this.props.onGestureEnd({ ...event, index, visibleAreas, isScrolling: this.#isScrolling })
  }

  // Movement

  /** Nobody reads between two pages: fingers that leave the strip there let it go on to the nearest. */
  #goOn(): boolean {
    const goesOn = this.#manager.scrollToNearest()
    if (goesOn) this.#isScrolling = true
    return goesOn
  }

  /** Pages that were turned by a key or a button come to rest without a gesture's end. */
  #settle() {
    if (this.#owesEnd && this.#movement.isStill)
      this.#tellEnd({ ...this.#manager._getEventObject(), isPan: true })
  }

  #gestures() {
    const takePinch = this.#manager.getPinchGestureEvent()
    const onPages = (tap: (event: { nativeEvent: Point }) => void) => (place: Point) => {
      const x = place.x - this.#margin()
      // Beside the pages there is nothing to tap.
      if (x >= 0 && x <= this.#manager._scaledContentWidth) tap({ nativeEvent: { x, y: place.y } })
    }
    return {
      onTouch: (isTouched: boolean) => {
        this.#hasToggledFit = false
        this.#movement.touch(isTouched)
      },
      onPan: this.#manager.getPanGestureEvent(),
      onPinch: (pinch: PinchRecord) => takePinch({ ...pinch, focalX: pinch.focalX - this.#margin() }),
      onSingleTap: onPages(this.#taps.getOnTap()),
      onDoubleTap: onPages(this.#taps.getOnDoubleTap()),
      onTwoFingersTap: onPages(this.#taps.getOnTwoFingersTap()),
      onLongPress: onPages(this.#taps.getOnLongPress()),
    }
  }

  // Places

  #margin(): number {
    return this.#manager._horizontalMargin.value
  }
  /** A place in the view, counted from where the pages begin when they are not zoomed. */
  #fromPages({ x, y }: Point): Point {
    return { x: x - this.#manager._notAnimatedStatus._horizontalMargin, y }
  }
  /** The manager counts from the left. */
  #mirrored(slot: number): number {
    return adaptIndexForRTL(slot, this.props.nPages)
  }
  #mirroredAreas(areas: PageVisibleArea[]): PageVisibleArea[] {
    return areas.map(area => ({ ...area, index: this.#mirrored(area.index) }))
  }

  #tapProps(): TapProps {
    const located =
      <Answer,>(callback: ((event: ZoomClickEvent) => Answer) | undefined) =>
      ({ index, ...event }: ZoomClickEvent) =>
        callback?.({ ...event, index: index === undefined ? index : this.#mirrored(index) }) as Answer
    const { onExtraTap, onSingleTap, onDoubleTap, onTwoFingersTap, onLongPress } = this.props
    const callbacks: TapCallbacks = {
      onExtraTap: located(onExtraTap),
      onSingleTap: located(onSingleTap),
      onDoubleTap: located(onDoubleTap),
      onTwoFingersTap: located(onTwoFingersTap),
      onLongPress: located(onLongPress),
    }
    return { ...this.props, ...callbacks }
  }

  // Drawing

  #draw() {
    const { _translateX, _translateY, _focalDisplacementX, _focalDisplacementY, _scale } = this.#manager
    const { _horizontalMargin: margin } = this.#manager._notAnimatedStatus
    const places = [_translateX, _translateY, _focalDisplacementX, _focalDisplacementY, _scale]
    this.#ends.push(
      clock.bind(this.#strip.current as ViewInstance, places, () => ({
        translateX: margin + _translateX.value + _focalDisplacementX.value,
        translateY: _translateY.value + _focalDisplacementY.value,
        scale: _scale.value,
      })),
    )
    for (const [side, direction] of [
      ['left', 1],
      ['right', -1],
    ] as const) {
      const band = this.#bands[side].current
      const live = this.#manager._horizontalMargin
      const divider = this.#dividers[side]
      if (!band) continue
      this.#ends.push(
        clock.bind(band, [live, divider], () => ({
          translateX: direction * (live.value / divider.value - margin),
        })),
      )
    }
  }

  override render() {
    const { size, contentSize, numberOfShowedPages, minScale, cssContainerClasses, spinnerColor } = this.props
    const margin = (size.width - contentSize.width * numberOfShowedPages * minScale) / 2
    return (
      <Css classes={cssContainerClasses}>
        <View ref={this.#view} style={[styles.main, size]}>
          {!this.state.isLoaded && (
            <View style={styles.container}>
              <ProgressCircle spinnerColor={spinnerColor} />
            </View>
          )}
          <View ref={this.#strip} style={styles.strip}>
            {this.#renderPlaces()}
          </View>
          {margin > 0 && (
            <>
              <View ref={this.#bands.left} style={[styles.sideBandLeft, { width: margin }]} />
              <View ref={this.#bands.right} style={[styles.sideBandRight, { width: margin }]} />
            </>
          )}
        </View>
      </Css>
    )
  }

  #renderPlaces(): ReactNode {
    const { data, nPages, size, contentSize, isRtl, renderItem } = this.props
    const height = Math.max(size.height, contentSize.height)
    let next = 0
    return data.map((item, index) => {
      const slot = next
      const slots = item.isDoubleTruck() ? 2 : 1
      next += slots
      const isFirst = this.#isSeenFirst(slot, slots)
      if (!isFirst && !this.state.isComplete) return null
      const left = (isRtl ? nPages - next : slot) * contentSize.width
      return (
        <View
          key={item.getPageId()}
          ref={isFirst ? this.#keepFirst : undefined}
          style={[styles.place, { left, width: contentSize.width * slots, height }]}
        >
          {renderItem({ item, index, slotSize: contentSize, viewSize: size })}
        </View>
      )
    })
  }

  readonly #keepFirst = (place: ViewInstance | null) => {
    if (place) this.#firstPlaces.add(place)
  }

  #isSeenFirst(slot: number, slots: number): boolean {
    const { nPages, numberOfShowedPages, isRtl } = this.props
    const left = isRtl ? nPages - slot - slots : slot
    return left < this.#first + numberOfShowedPages && left + slots > this.#first
  }
}

const styles = StyleSheet.create({
  main: { position: 'absolute', top: 0, left: 0, overflow: 'hidden' },
  container: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
  strip: { position: 'absolute', top: 0, left: 0, transformOrigin: 'top left' },
  // What comes onto one page doesn't lay out the others.
  place: { position: 'absolute', top: 0, ...({ contain: 'strict' } as object) },
  sideBandLeft: { position: 'absolute', top: 0, bottom: 0, left: 0, backgroundColor: colors.white },
  sideBandRight: { position: 'absolute', top: 0, bottom: 0, right: 0, backgroundColor: colors.white },
})
