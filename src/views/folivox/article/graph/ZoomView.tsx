/** One picture that fingers move and enlarge, with whatever lies on it. React only decides what it is made of. */
import { Component, createRef, type ReactNode } from 'react'
import { type LayoutChangeEvent, StyleSheet, View, type ViewInstance } from 'react-native'
import { clock } from '../../../../host/animation/Clock'
import { setOwnLayer } from '../../../../host/animation/layer'
import { Movement } from '../../../../host/animation/Movement'
import { whenPicturesShow } from '../../../../host/images/picturesShow'
import { GestureState, type PanRecord, watchGestures } from '../../../../host/touch/gestures'
import { flingWay, leaveSidesToBrowser } from '../../../../host/touch/oneFinger'
import type { Point, Rect } from '../../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'
import type { PagePoint, Size } from '../../pages-layout-manager/pageTypes'
import { ZoomDevice } from '../../pages-layout-manager/zoom/ZoomDevice'
import { PictureZoom } from './PictureZoom'

/** What the reader sees of the picture, in the measure of the enlarged one. */
export type ZoomArea = Rect & { scale: number }

export type ZoomViewProps = {
  index: number
  /** Of the view. */
  size: Size
  contentSize: Size
  /** Layout units for each unit of the content: at the start, and at the least and the most. */
  zoom: number
  minZoom: number
  maxZoom: number
  /** Where a tap leads to and fro. */
  autoZoomValue: number
  /** Where it leads back to, unless that is the least. */
  wholeZoom?: number
  /** A picture that is lower than the view stands in its middle. */
  isCentred?: boolean
  singleTapToZoom: () => boolean
  renderContent: (zoomIndex: number, area: ZoomArea) => ReactNode
  FooterComponent?: ReactNode
  spinnerColor?: string

  onScaleChange: (scale: number) => void
  /** True when the tap was used up. */
  onExtraTap: (event: PagePoint) => boolean
  onLoaded: () => void
  onLongPress?: () => void
  onSwipeDown?: () => void
  /** Towards what lies on that side. */
  onSwipeLeft?: () => void
  onSwipeRight?: () => void
}

/** Milliseconds after which nobody else waits any longer for a picture that the device doesn't have. */
const PATIENCE = 5000
/** Scales that differ by less look the same. */
const SAME_SCALE = 0.001
/** In layout units: the picture reaches the view's side. */
const AT_SIDE = 1

type State = { area: ZoomArea; isLoaded: boolean }

export class ZoomView extends Component<ZoomViewProps, State> {
  override state: State = {
    area: { start: 0, top: 0, ...this.props.size, scale: this.props.zoom },
    isLoaded: false,
  }
  readonly #view = createRef<ViewInstance>()
  readonly #strip = createRef<ViewInstance>()
  readonly #footer = createRef<ViewInstance>()
  readonly #spinner = createRef<ViewInstance>()
  #zoom!: PictureZoom
  #ends: (() => void)[] = []
  readonly #footerHeight = clock.number(0)
  #sides = { left: true, right: true }
  #lastPan?: PanRecord
  #scale = this.props.zoom

  readonly #movement = new Movement(
    () => setOwnLayer(this.#strip.current, true),
    () => {
      setOwnLayer(this.#strip.current, false)
      this.#settle()
    },
  )

  // Commands

  /** To and fro between the whole picture and the one that can be read. */
  autoZoom(point: Point): void {
    const { minZoom, wholeZoom = minZoom, autoZoomValue } = this.props
    this.#zoom.zoomTo(point, isSame(this.#zoom.place.scale, wholeZoom) ? autoZoomValue : wholeZoom)
  }

  resetScale(): void {
    this.#zoom.zoomTo({ x: 0, y: 0 }, this.props.zoom)
  }

  // Life

  override componentDidMount(): void {
    const strip = this.#strip.current as ViewInstance
    const timer = setTimeout(this.#tellLoaded, PATIENCE)
    const show = () => {
      this.setState({ isLoaded: true })
      this.#tellLoaded()
    }
    this.#ends.push(whenPicturesShow([strip], show), () => clearTimeout(timer))
    this.#start({ x: 0, y: 0, scale: this.props.zoom })
  }

  override componentDidUpdate({ minZoom, autoZoomValue, maxZoom }: ZoomViewProps): void {
    const { props } = this
    if (minZoom === props.minZoom && autoZoomValue === props.autoZoomValue && maxZoom === props.maxZoom)
      return
    const { place } = this.#zoom
    this.#stop()
    this.#start(place)
    // The reader has chosen another size.
    const wanted = isSame(place.scale, autoZoomValue)
      ? props.autoZoomValue
      : isSame(place.scale, minZoom)
        ? props.minZoom
        : place.scale
    if (wanted !== place.scale) this.#zoom.zoomTo({ x: 0, y: 0 }, wanted)
  }

  override componentWillUnmount(): void {
    for (const end of this.#ends.splice(0)) end()
    this.#stop()
  }

  #endZoom: (() => void)[] = []

  #start(start: { x: number; y: number; scale: number }) {
    const { size, contentSize, minZoom, maxZoom, isCentred, onSwipeDown } = this.props
    this.#zoom = new PictureZoom({
      view: size,
      content: contentSize,
      start,
      minZoom,
      maxZoom,
      footerHeight: () => this.#footerHeight.value,
      canPullDown: onSwipeDown !== undefined,
      isCentred,
      onMove: isMoving => this.#movement.move(isMoving),
    })
    const { x, y, scale, pull } = this.#zoom
    const { ENABLE_REFRESH: pulled } = ZoomDevice.constants
    const bind = (view: ViewInstance | null, draw: () => object) =>
      view && this.#endZoom.push(clock.bind(view, [x, y, scale, pull, this.#footerHeight], draw))
    bind(this.#strip.current, () => ({ translateX: x.value, translateY: y.value, scale: scale.value }))
    bind(this.#footer.current, () => ({
      translateY: Math.max(
        y.value + contentSize.height * scale.value,
        size.height - this.#footerHeight.value,
      ),
    }))
    bind(this.#spinner.current, () => ({ translateY: pull.value - pulled, opacity: pull.value / pulled }))
    this.#endZoom.push(watchGestures(this.#view.current as ViewInstance, this.#gestures()))
    this.#leaveSides()
  }

  #stop() {
    for (const end of this.#endZoom.splice(0)) end()
    this.#zoom.end()
    this.#movement.end()
  }

  #hasTold = false

  readonly #tellLoaded = () => {
    if (this.#hasTold) return
    this.#hasTold = true
    this.props.onLoaded()
  }

  // Fingers

  #gestures() {
    const { takePinch } = this.#zoom
    return {
      onTouch: (isTouched: boolean) => {
        if (!isTouched) this.#endTouch()
        this.#movement.touch(isTouched)
      },
      onPinch: takePinch,
      onPan: this.#onPan,
      onSingleTap: (place: Point) => {
        if (!this.#tellTap(place) && this.props.singleTapToZoom()) this.autoZoom(place)
      },
      onDoubleTap: (place: Point) => {
        if (!this.#tellTap(place)) this.autoZoom(place)
      },
      onLongPress: () => this.props.onLongPress?.(),
    }
  }

  #tellTap(place: Point): boolean {
    const { x, y, scale } = this.#zoom.place
    return this.props.onExtraTap({ x: place.x - x, y: place.y - y, scale })
  }

  readonly #onPan = (pan: PanRecord) => {
    this.#zoom.takePan(pan)
    if (pan.state === GestureState.ACTIVE) this.#lastPan = pan
    else if (pan.state !== GestureState.END) this.#lastPan = undefined
  }

  /** A picture that can't be moved any further makes way for its neighbour. */
  #endTouch() {
    const pan = this.#lastPan
    this.#lastPan = undefined
    if (!pan) return
    const { onSwipeDown, onSwipeLeft, onSwipeRight } = this.props
    if (this.#zoom.pull.value >= ZoomDevice.constants.ENABLE_REFRESH) return onSwipeDown?.()
    const way = flingWay({ x: pan.translationX, y: pan.translationY }, { x: pan.velocityX, y: pan.velocityY })
    const { left, right } = this.#sides
    // The pager around a picture that fits into the view has followed the finger itself, where it can show that.
    if (left && right && !PlatformUtils.isEInk()) return
    if (way === 'left' && left) onSwipeLeft?.()
    if (way === 'right' && right) onSwipeRight?.()
  }

  #settle() {
    const { x, y, scale } = this.#zoom.place
    this.#leaveSides()
    this.setState({ area: { start: Math.max(0, -x), top: Math.max(0, -y), ...this.props.size, scale } })
    if (scale === this.#scale) return
    this.#scale = scale
    this.props.onScaleChange(scale)
  }

  #leaveSides() {
    const { size, contentSize } = this.props
    const { x, scale } = this.#zoom.place
    const right = x + contentSize.width * scale
    this.#sides = { left: x > -AT_SIDE, right: right < size.width + AT_SIDE }
    leaveSidesToBrowser(this.#view.current as ViewInstance, this.#sides)
  }

  override render() {
    const { index, size, contentSize, FooterComponent, spinnerColor, renderContent } = this.props
    const { area, isLoaded } = this.state
    const takeFooterHeight = ({ nativeEvent }: LayoutChangeEvent) => {
      this.#footerHeight.set(nativeEvent.layout.height)
      this.#zoom.refresh()
    }
    return (
      <View ref={this.#view} style={[styles.view, size]}>
        {!isLoaded && (
          <View style={styles.wait}>
            <ProgressCircle spinnerColor={spinnerColor} />
          </View>
        )}
        <View ref={this.#strip} style={[styles.strip, contentSize, !isLoaded && styles.invisible]}>
          {renderContent(index, area)}
        </View>
        <View ref={this.#footer} style={[styles.footer, { width: size.width }]} onLayout={takeFooterHeight}>
          {FooterComponent}
        </View>
        <View ref={this.#spinner} aria-hidden pointerEvents="none" style={styles.spinner}>
          <ProgressCircle spinnerColor={spinnerColor} />
        </View>
      </View>
    )
  }
}

const isSame = (scale: number, other: number) => Math.abs(scale - other) < SAME_SCALE

const styles = StyleSheet.create({
  view: { position: 'absolute', top: 0, left: 0, overflow: 'hidden' },
  wait: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
  strip: { position: 'absolute', top: 0, left: 0, transformOrigin: 'top left' },
  /** An empty sheet would cover the wait. */
  invisible: { opacity: 0 },
  footer: { position: 'absolute', top: 0, left: 0 },
  spinner: { position: 'absolute', top: 0, left: 0, right: 0, height: 50 },
})
