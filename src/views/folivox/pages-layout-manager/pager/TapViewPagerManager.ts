/** Finds out which page a tap hit, and whether it is one for the app or one that zooms. */
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import type { Size } from '../pageTypes'
import type { ZoomStatus } from '../zoom/ZoomViewPagerMgr'
import type { ZoomClickEvent } from './ZoomClickEvent'

export type TapCallbacks = {
  /** True when an extra of the page lay there and took the tap. */
  onExtraTap?: (event: ZoomClickEvent) => boolean
  /** True keeps the page from being zoomed. */
  onSingleTap?: (event: ZoomClickEvent) => unknown
  onDoubleTap?: (event: ZoomClickEvent) => boolean
  onTwoFingersTap?: (event: ZoomClickEvent) => void
  onLongPress?: (event: ZoomClickEvent) => void
}

export type TapProps = TapCallbacks & {
  size: Size
  /** Of a slot at scale 1. */
  contentSize: Size
  minScale: number
  numberOfShowedPages: number
  zoomingFactor: number
  /** The width, in layout units, at which the current page is as large as on paper. */
  dipsScale?: () => number
  singleTapToZoom?: () => boolean
  twoFingerTapEnabled?: () => boolean
}

export type AutoZoom = { scale: number; x: number; y: number; numTaps: 1 | 2 }
/** With the place in the view. */
type TapEvent = { nativeEvent: { x?: number; y?: number } }

/** A page that is hardly wider than the view doesn't count as zoomed. */
const MORE_THAN_FIT = 1.1

export class TapViewPagerManager {
  private status?: ZoomStatus
  private isFitted = false
  private onAutoZoom?: (zoom: AutoZoom) => void

  constructor(private props: TapProps) {}

  setProps(props: TapProps): void {
    this.props = props
  }
  setGestureEvent(status: ZoomStatus): void {
    this.status = status
  }
  setFit(isFit: boolean): void {
    this.isFitted = isFit
  }
  setOnAutoZoom(listener: (zoom: AutoZoom) => void): void {
    this.onAutoZoom = listener
  }

  getOnTap = () => this.onTap
  getOnDoubleTap = () => this.onDoubleTap
  getOnTwoFingersTap = () => this.onTwoFingersTap
  getOnLongPress = () => this.onLongPress

  readonly onTap = (tap: TapEvent): void => {
    const { onExtraTap, onSingleTap, singleTapToZoom } = this.props
    if (onExtraTap?.(this.#eventOf(tap))) return
    const isZoomed = this._isGreaterThanFitZoom()
    if (!singleTapToZoom?.() && (PlatformUtils.isTablet() || !isZoomed)) onSingleTap?.(this.#eventOf(tap))
    else if (isZoomed || onSingleTap?.(this.#eventOf(tap)) !== true) this._autoZoom(tap, 1)
  }

  readonly onDoubleTap = (tap: TapEvent): void => {
    if (this._isGreaterThanFitZoom() || this.props.onDoubleTap?.(this.#eventOf(tap)) !== true) {
      this._autoZoom(tap, 2)
    }
  }

  readonly onTwoFingersTap = (tap: TapEvent): void => {
    const { twoFingerTapEnabled, onTwoFingersTap, onSingleTap } = this.props
    const onTap = twoFingerTapEnabled?.() ? onTwoFingersTap : onSingleTap
    onTap?.(this.#eventOf(tap))
  }

  readonly onLongPress = (tap: TapEvent): void => {
    if (!this._isGreaterThanFitZoom()) this.props.onLongPress?.(this.#eventOf(tap))
  }

  #eventOf({ nativeEvent: { x = 0, y = 0 } }: TapEvent): ZoomClickEvent {
    return this._getClickedPosition(x, y)
  }

  _getClickedPosition(x: number, y: number): ZoomClickEvent {
    if (!this.status) return {}
    const { _left, _top, _limits, _index, _panX, _panY, _width, _height, _scale } = this.status
    const { size, minScale, numberOfShowedPages } = this.props
    const slotWidth = _width * Math.max(minScale, _scale)
    const marginOf = (width: number) => Math.max((size.width - width * numberOfShowedPages) / 2, 0)
    const offsetX = -_left + _panX + marginOf(_width * minScale) - marginOf(slotWidth)
    const offsetY = -_top + _panY

    // Places on the strip are negative, like those of the pan.
    const place = offsetX - x
    const next = _limits.findIndex((limit, position) => position > 0 && place > limit)
    return {
      x: next > 0 ? Math.abs((_limits[next - 1] as number) - place) : 0,
      y: Math.abs(offsetY - y),
      index: next > 0 ? Math.floor(Math.abs(place) / slotWidth) : _index,
      offsetX,
      offsetY,
      scale: _scale,
      contentWidth: _width,
      contentHeight: _height,
      greaterThanFit: this.isFitted,
    }
  }

  _getFitScale(): number {
    return this.status ? this.status._viewWidth / this.status._width : 1
  }

  _isGreaterThanFitZoom(): boolean {
    return !!this.status && this.status._scale > MORE_THAN_FIT * this._getFitScale()
  }

  /** At which the page is as large as on paper, or larger if the reader wants it so. */
  _computeScaleToGo(): number {
    const { dipsScale, zoomingFactor, contentSize } = this.props
    return ((dipsScale?.() ?? 0) * zoomingFactor) / contentSize.width
  }

  _autoZoom({ nativeEvent: { x = 0, y = 0 } }: TapEvent, numTaps: 1 | 2): void {
    this.onAutoZoom?.({ scale: this._computeScaleToGo() || this.props.minScale, x, y, numTaps })
  }
}
