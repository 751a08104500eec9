/**
 * Where the strip of pages is, and how large: moved by fingers, keys and the app. The numbers that it is drawn by change
 * in each frame; the app hears of beginnings and ends only, and finds where things stand since the last end in
 * `_notAnimatedStatus`.
 */
import { minBy } from 'es-toolkit'
import { type AnimatedNumber, clock } from '../../../../host/animation/Clock'
import { GestureState, type PanRecord, type PinchRecord } from '../../../../host/touch/gestures'
import {
  fixStartupIndex,
  type PagerStatus,
  type PageVisibleArea,
  pagesVisibleArea,
} from '../../../../lib/store/geometry/pager'
import type { Point } from '../../../../lib/utils/JSUtils'
import type { Size } from '../pageTypes'
import { panRest, slotsToStep } from './pans'
import { ZoomDevice } from './ZoomDevice'
import { type Value, ZoomGraph } from './ZoomGraph'
import { connectValues, createValues, type ZoomValues } from './zoomValues'

/** Lengths in layout units; `_width` and `_height` are those of a slot at scale 1. */
export type ZoomStatus = PagerStatus & {
  _starting: boolean
  _focalDisplacementX: number
  _focalDisplacementY: number
  _height: number
  _snapSize: number
  _verticalMargin: number
  _fitHorizontally: boolean
  _xFitScale: number
  _yFitScale: number
  _viewIsLandscape: boolean
  _nPages: number
  _right: number
  _bottom: number
  /** The slot at the left edge. */
  _index: number
  _minScale: number
  _maxScale: number
  _isRtl: boolean
}

export type ZoomEvent = {
  nativeEvent: ZoomStatus
  /** How far the first slot in view reaches out of it. */
  x: number
  y: number
  scale: number
  index: number
  visibleAreas: PageVisibleArea[]
  isPan?: true
  /** False after a zoom that the app asked for. */
  isPinch?: boolean
}

/** What a strip begins with, at its smallest scale. Lengths in layout units. */
export type StripOptions = {
  /** Slots. */
  nPages: number
  /** The slot at the left edge. */
  index: number
  pagesVisible: number
  minScale: number
  maxScale: number
  /** Of the view. */
  size: Size
  /** Of a slot at scale 1. */
  contentSize: Size
  /** How close to a page's edge a movement ends on it. */
  snapSize: number
  /** Pages are fitted to the width. */
  fitX: boolean
  isRtl: boolean
  lockPanIfNotZoomedByDegrees: readonly [number, number]
}

/** The content moves this far when it is enlarged near the upper or the lower edge of the view. */
const NUDGE = 50
/** A page that lies less beside its place is seen whole. */
const AT_REST = 0.5

export class ZoomViewPagerMgr {
  readonly _notAnimatedStatus: ZoomStatus

  // What the strip is drawn by
  readonly _scale: AnimatedNumber
  readonly _translateX: AnimatedNumber
  readonly _translateY: AnimatedNumber
  readonly _focalDisplacementX = clock.number(0)
  readonly _focalDisplacementY = clock.number(0)
  /** Of the room left on each side of the pages. */
  readonly _horizontalMargin: AnimatedNumber

  readonly #graph: ZoomGraph
  readonly #values: ZoomValues
  readonly #computeValues: () => void
  readonly #listeners: Partial<Listeners> = {}
  #lastPinchScale = 1
  /** The slot that the strip is on its way to. */
  #heading?: number
  /** The ends that were told since the last touch: each is told again in every frame in which something else moves. */
  #toldEnds = new Set<string>()

  constructor(options: StripOptions) {
    const { nPages, index, pagesVisible, minScale, maxScale, size, contentSize } = options
    const panX = -index * contentSize.width
    this._notAnimatedStatus = {
      _starting: true,
      _panX: panX,
      _panY: 0,
      _focalDisplacementX: 0,
      _focalDisplacementY: 0,
      _width: contentSize.width,
      _height: contentSize.height,
      _viewWidth: size.width,
      _viewHeight: size.height,
      _snapSize: options.snapSize,
      _horizontalMargin: Math.max((size.width - contentSize.width * pagesVisible * minScale) / 2, 0),
      _verticalMargin: Math.max((size.height - contentSize.height * minScale) / 2, 0),
      _fitHorizontally: options.fitX,
      _xFitScale: size.width / contentSize.width,
      _yFitScale: size.height / contentSize.height,
      _pagesVisible: pagesVisible,
      _viewIsLandscape: size.width > size.height,
      _nPages: nPages,
      _left: 0,
      _top: 0,
      _right: 0,
      _bottom: 0,
      _limits: _computeLimits(0, panX, index, pagesVisible, contentSize.width, minScale),
      _index: index,
      _scale: minScale,
      _minScale: minScale,
      _maxScale: maxScale,
      _isRtl: options.isRtl,
    }
    this._scale = clock.number(minScale)
    this._translateX = clock.number(panX)
    this._translateY = clock.number(0)
    this._horizontalMargin = clock.number(this._notAnimatedStatus._horizontalMargin)
    this.#graph = new ZoomGraph(() => this.#compute())
    this.#values = createValues(this.#graph, this._notAnimatedStatus)
    this.#computeValues = this.#connect(options.lockPanIfNotZoomedByDegrees)
  }

  #connect(lockDegrees: readonly [number, number]) {
    const listeners = this.#listeners
    return connectValues(this.#graph, this.#values, this._notAnimatedStatus, lockDegrees, {
      onPinchStart: () => this.#onPinchStart(),
      onPinchEnd: (...end) => this.#onPinchEnd(...end),
      onLimitChange: (_left, _top, _right, _bottom) =>
        Object.assign(this._notAnimatedStatus, { _left, _top, _right, _bottom }),
      onFit: () => listeners.fit?.(),
      onUnFit: () => listeners.unFit?.(),
      onToggleFit: () => listeners.toggleFit?.(),
      onPanStart: () => this.#onPanStart(),
      onPanEndX: (panX, index) => this.#onPanEndX(panX, index),
      onPanEndY: panY => this.#onPanEndY(panY),
      onPanBottomReached: () => listeners.bottomReached?.(),
      onScrollStart: index => {
        this.#heading = index
        listeners.scrollStart?.(index)
      },
      onScrollEnd: (panX, index) => this.#onScrollEnd(panX, index),
    })
  }

  #compute() {
    const { scale, panX, panY, displacementX, displacementY, horizontalMargin } = this.#values
    this.#computeValues()
    this._scale.set(scale.value)
    this._translateX.set(panX.value)
    this._translateY.set(panY.value)
    this._focalDisplacementX.set(displacementX.value)
    this._focalDisplacementY.set(displacementY.value)
    this._horizontalMargin.set(horizontalMargin.value)
  }

  /** The pager is gone. */
  end(): void {
    this.#graph.end()
  }

  /** The width of the box that the gestures' places are counted in: it lies in the middle of the view. */
  get _scaledContentWidth(): number {
    const { _width, _pagesVisible, _minScale, _viewWidth } = this._notAnimatedStatus
    const width = _width * _pagesVisible
    return Math.max(width * _minScale, Math.min(_viewWidth, width * this._scale.value))
  }

  // Gestures

  getPinchGestureEvent(): (event: PinchRecord) => void {
    const { pinchState, pinchOldState, pinchScale, focalX, focalY, focalMargin, numPointers } = this.#values
    return event => {
      this.#take(pinchState, event.state, () => {
        pinchOldState.value = event.oldState
        if (event.state === GestureState.BEGAN) this.#lastPinchScale = 1
        // By its growth: what was settled in the middle of a pinch counts no more.
        pinchScale.value *= event.scale / this.#lastPinchScale
        this.#lastPinchScale = event.scale
        focalX.value = event.focalX
        focalY.value = event.focalY
        focalMargin.value = this._notAnimatedStatus._horizontalMargin - this._horizontalMargin.value
        numPointers.value = event.numberOfPointers
      })
    }
  }

  getPanGestureEvent(): (event: PanRecord) => void {
    const { panState, panOldState, dragX, dragY, velocityX, velocityY } = this.#values
    return event => {
      this.#take(panState, event.state, () => {
        panOldState.value = event.oldState
        dragX.value = event.translationX
        dragY.value = event.translationY
        velocityX.value = event.velocityX
        velocityY.value = event.velocityY
      })
    }
  }

  /** The graph must see each state: several can follow each other within a frame. */
  #take(state: Value, next: number, copy: () => void) {
    const isNew = state.value !== next
    if (isNew) this.#graph.flush()
    state.value = next
    copy()
    if (isNew) this.#graph.evaluate()
    else this.#graph.change()
  }

  // Commands

  /** Jumps there, at the smallest scale. */
  scrollTo(index: number): void {
    const { _minScale, _nPages, _pagesVisible, _isRtl } = this._notAnimatedStatus
    this.#values.scale.value = _minScale
    this.#scroll(fixStartupIndex(index, _nPages, _pagesVisible, _isRtl), false)
  }

  /** Turns one page, or two that are seen together, in the direction of the slot: on from a turn that is under way. */
  scrollPage(index: number): void {
    const { _index, _nPages: nPages, _pagesVisible: pagesVisible, _isRtl: isRtl } = this._notAnimatedStatus
    const isForward = index >= _index
    const from = this.#heading ?? _index
    const step = slotsToStep({ index: from, nPages, pagesVisible, isRtl, isForward })
    const next = from + (isForward ? step : -step)
    this.#heading = Math.min(Math.max(next, 0), Math.max(0, nPages - pagesVisible))
    this.#scroll(next, true)
  }

  /**
   * At the smallest scale pages are seen whole: from between two of them the strip goes on to the nearest. False when it
   * may rest where it is.
   */
  scrollToNearest(): boolean {
    const { _nPages, _pagesVisible, _isRtl, _width, _minScale, _starting } = this._notAnimatedStatus
    const { scale, panX, leftLimit, rightLimit } = this.#values
    if (_starting || scale.value !== _minScale) return false
    const slots = Array.from({ length: _nPages }, (_, slot) =>
      fixStartupIndex(slot, _nPages, _pagesVisible, _isRtl),
    )
    // Zooming can have moved the left limit.
    const placeOf = (slot: number) => leftLimit.value - slot * _width * _minScale
    const wayTo = (slot: number) =>
      Math.abs(panRest(leftLimit.value, rightLimit.value, placeOf(slot)) - panX.value)
    const nearest = minBy(slots, wayTo)
    if (nearest === undefined || wayTo(nearest) < AT_REST) return false
    this.#scroll(nearest, true)
    return true
  }

  #scroll(slot: number, isAnimated: boolean) {
    const { scrollToAnimated, scrollState, scrollCount, currentPage } = this.#values
    currentPage.value = slot
    scrollToAnimated.value = isAnimated ? 1 : 0
    scrollState.value = GestureState.ACTIVE
    scrollCount.value++
    this.#graph.change()
  }

  /** To the scale and, from any other than the smallest one, back. */
  zoomTo({ scale, x, y }: Point & { scale: number }): void {
    this.zoom({ x, y }, this._isScaled() ? this._notAnimatedStatus._minScale : scale)
  }

  zoom({ x, y }: Point, scale: number): void {
    const { _minScale, _maxScale, _viewHeight } = this._notAnimatedStatus
    const { zoomToState, zoomToValue, zoomToDragX, zoomToDragY, focalX, focalY, focalMargin } = this.#values
    const target = Math.min(Math.max(scale, _minScale), _maxScale)
    this.#onPinchStart()
    const nudge = y < _viewHeight / 4 ? NUDGE : y > (_viewHeight * 3) / 4 ? -NUDGE : 0
    zoomToState.value = GestureState.ACTIVE
    zoomToDragX.value = 0
    zoomToDragY.value = target > _minScale ? nudge : 0
    focalX.value = x
    focalY.value = y
    focalMargin.value = 0
    zoomToValue.value = target
    this.#graph.change()
  }

  /** Enlarges a place that may lie below the view, and brings it there. */
  show({ x, y }: Point, scale: number): void {
    const { _minScale, _maxScale, _viewHeight } = this._notAnimatedStatus
    const target = Math.min(scale, _maxScale)
    const shownY = Math.min(Math.max(y, _viewHeight / 4), (_viewHeight * 3) / 4)
    if (!(target > _minScale)) this.#panByKey('Y', Math.min(0, shownY - y))
    // The point that stays where it is while the place moves into view.
    else this.zoom({ x, y: (y * target - shownY) / (target - 1) }, target)
  }

  panToLeft(): void {
    this.#panByKey('X', ZoomDevice.constants.PAN_TO_DIST)
  }
  panToRight(): void {
    this.#panByKey('X', -ZoomDevice.constants.PAN_TO_DIST)
  }
  panToUp(): void {
    this.#panByKey('Y', ZoomDevice.constants.PAN_TO_DIST)
  }
  panToDown(): void {
    this.#panByKey('Y', -ZoomDevice.constants.PAN_TO_DIST)
  }

  #panByKey(axis: 'X' | 'Y', distance: number) {
    this.#values[`keyPan${axis}State`].value = GestureState.ACTIVE
    this.#values[`keyPan${axis}Value`].value = distance
    this.#graph.change()
  }

  _isScaled(): boolean {
    return this._notAnimatedStatus._scale > this._notAnimatedStatus._minScale
  }

  setProps({ maxScale }: { maxScale: number }): void {
    this._notAnimatedStatus._maxScale = maxScale
    this.#values.maxScale.value = maxScale
    this.#graph.change()
  }

  // Reports, each to one listener

  setOnStartGestureListener(listener: Listeners['start']): void {
    this.#listeners.start = listener
  }
  setOnEndGestureListener(listener: Listeners['end']): void {
    this.#listeners.end = listener
  }
  /** Gets the slot that the strip is on its way to. */
  setOnStartScrollGestureListener(listener: Listeners['scrollStart']): void {
    this.#listeners.scrollStart = listener
  }
  setOnScrollEndGestureListener(listener: Listeners['scrollEnd']): void {
    this.#listeners.scrollEnd = listener
  }
  setOnPanBottomReached(listener: Listeners['bottomReached']): void {
    this.#listeners.bottomReached = listener
  }
  setOnSwipeOnLastPageListener(listener: Listeners['swipeOnLastPage']): void {
    this.#listeners.swipeOnLastPage = listener
  }
  setOnFitListener(listener: Listeners['fit']): void {
    this.#listeners.fit = listener
  }
  setOnUnFitListener(listener: Listeners['unFit']): void {
    this.#listeners.unFit = listener
  }
  setOnToggleFitListener(listener: Listeners['toggleFit']): void {
    this.#listeners.toggleFit = listener
  }
  /** At once, in the frame: when the strip begins to move, and when it has come to rest. */
  setOnMoveListener(listener: (isMoving: boolean) => void): void {
    this.#graph.onMove = listener
  }

  /** The first one comes before any gesture, and tells what is in view. */
  #onPinchStart() {
    const status = this._notAnimatedStatus
    if (status._starting) {
      status._starting = false
      this.#listeners.end?.(this._getEventObject())
    } else this.#onPanStart()
  }

  #onPanStart() {
    this.#toldEnds.clear()
    this.#listeners.start?.()
  }

  #onPinchEnd(scale: number, x: number, y: number, zoom: number) {
    const status = this._notAnimatedStatus
    Object.assign(status, { _scale: scale, _focalDisplacementX: x, _focalDisplacementY: y })
    this.#updateLimits()
    this.#listeners.end?.({ ...this._getEventObject(), isPinch: zoom === 0 })
  }

  #onPanEndX(panX: number, index: number) {
    Object.assign(this._notAnimatedStatus, { _panX: panX, _index: index })
    this.#updateLimits()
    this.#onPanEnd(`x ${panX} ${index}`)
  }

  #onPanEndY(panY: number) {
    this._notAnimatedStatus._panY = panY
    this.#onPanEnd(`y ${panY}`)
  }

  #onPanEnd(end: string) {
    if (this.#toldEnds.has(end)) return
    this.#toldEnds.add(end)
    this.#listeners.end?.({ ...this._getEventObject(), isPan: true })
  }

  #onScrollEnd(panX: number, index: number) {
    const status = this._notAnimatedStatus
    const lastPage = status._isRtl ? 0 : status._nPages - 1
    this.#heading = undefined
    if (index === status._index && index === lastPage) this.#listeners.swipeOnLastPage?.()
    Object.assign(status, { _panX: panX, _index: index })
    this.#updateLimits()
    this.#toldEnds.clear()
    this.#listeners.scrollEnd?.(this._getEventObject())
  }

  #updateLimits() {
    const status = this._notAnimatedStatus
    const { _left, _panX, _index, _pagesVisible, _width, _scale } = status
    status._limits = _computeLimits(_left, _panX, _index, _pagesVisible, _width, _scale)
  }

  _getEventObject(): ZoomEvent {
    const status = this._notAnimatedStatus
    return {
      nativeEvent: status,
      x: (status._limits[0] ?? 0) - status._panX,
      y: status._panY,
      scale: status._scale,
      index: status._index,
      visibleAreas: pagesVisibleArea(status),
    }
  }
}

type Listeners = {
  start: () => void
  end: (event: ZoomEvent) => void
  scrollStart: (index: number) => void
  scrollEnd: (event: ZoomEvent) => void
  bottomReached: () => void
  swipeOnLastPage: () => void
  fit: () => void
  unFit: () => void
  toggleFit: () => void
}

const round = (value: number, decimals: number) => Math.round(value * 10 ** decimals) / 10 ** decimals

/** The edges of the pages in view, from the left one of the first to the first one beyond the view. */
export function _computeLimits(
  left: number,
  panX: number,
  _index: number,
  visiblePages: number,
  pageWidth: number,
  scale: number,
): number[] {
  const width = pageWidth * Math.max(1, scale)
  const start = panX - left
  const end = start - pageWidth * visiblePages
  // An edge that is a hair outside counts as being in view.
  const first = Math.max(0, Math.floor(round(Math.abs(start) / width, 1)))
  const limits = [-first * width]
  for (let last = -first * width; last > end; ) {
    last = round(last - width, 2)
    limits.push(last)
  }
  return limits
}
