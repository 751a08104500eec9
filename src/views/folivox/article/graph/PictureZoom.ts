/** Where a single picture is, and how large: moved by fingers and by the app. The numbers it is drawn by change in each frame. */
import { clock } from '../../../../host/animation/Clock'
import { GestureState, type PanRecord, type PinchRecord } from '../../../../host/touch/gestures'
import type { Point } from '../../../../lib/utils/JSUtils'
import type { Size } from '../../pages-layout-manager/pageTypes'
import { bottomLimit, leftLimit, rightLimit, topLimit } from '../../pages-layout-manager/zoom/graphic/limits'
import { panXMgr } from '../../pages-layout-manager/zoom/graphic/panXMgr'
import { panYMgr } from '../../pages-layout-manager/zoom/graphic/panYMgr'
import { pinchMgr } from '../../pages-layout-manager/zoom/graphic/pinchMgr'
import { dragDiff } from '../../pages-layout-manager/zoom/pans'
import { type Value, ZoomGraph } from '../../pages-layout-manager/zoom/ZoomGraph'

/**
 * In layout units for each unit of the content, like the scale itself; both go to the pinch as its
 * bounds, and the least also to the right and bottom limits.
 */
export type ZoomLimits = { minZoom: number; maxZoom: number }

/** The picture's corner in the view, and how much it is enlarged. */
export type PicturePlace = Point & { scale: number }

type PictureZoomOptions = ZoomLimits & {
  /**
   * The view is measured in layout units, the content before any scaling.
   */
  view: Size
  content: Size
  start: PicturePlace
  /** Of what follows below the picture, and keeps its size. */
  footerHeight: () => number
  canPullDown: boolean
  /** A picture that is lower than the view stands in its middle, not at its top. */
  isCentred?: boolean
  onMove: (isMoving: boolean) => void
}

const { UNDETERMINED, BEGAN, ACTIVE } = GestureState

/**
 * Finger records and zoomTo write into values of the graph; its callback then runs the steps wired
 * in #connect and copies the outcome to the clock numbers, which the view is drawn by. Limits and
 * callbacks are read once at construction, so other limits need a new instance, started at the old
 * one's place.
 */
export class PictureZoom {
  readonly scale = clock.number(1)
  readonly x = clock.number(0)
  readonly y = clock.number(0)
  /** How far the reader pulls the picture down beyond its top. */
  readonly pull = clock.number(0)

  /**
   * Stands before the values, as fields are filled in order and each value is made by the graph.
   */
  readonly #graph = new ZoomGraph(() => this.#compute())
  readonly #scale: Value
  readonly #panX = this.#graph.value(0)
  readonly #panY = this.#graph.value(0)
  /**
   * What a pinch or a zoomTo shifts is kept apart from the pan; the drawn place is margin, pan and
   * displacement together.
   */
  readonly #displacementX = this.#graph.value(0)
  readonly #displacementY = this.#graph.value(0)
  readonly #pull = this.#graph.value(0)

  readonly #pinchState = this.#graph.value(UNDETERMINED)
  readonly #pinchScale = this.#graph.value(1)
  readonly #focalX = this.#graph.value(0)
  readonly #focalY = this.#graph.value(0)
  readonly #panState = this.#graph.value(UNDETERMINED)
  readonly #panOldState = this.#graph.value(UNDETERMINED)
  readonly #dragX = this.#graph.value(0)
  readonly #dragY = this.#graph.value(0)
  readonly #zoomToState = this.#graph.value(UNDETERMINED)
  readonly #zoomToValue = this.#graph.value(1)

  readonly #computeAll: () => void
  #lastPinchScale = 1

  constructor(private readonly options: PictureZoomOptions) {
    const { scale, x, y } = options.start
    this.#scale = this.#graph.value(scale)
    // The start is a drawn place, which includes the margin, while the pan does not. With a view
    // of 400 and a content of 200 at scale 1 the margin is 100, so a start at x = 100 gives a pan
    // of 0.
    const margin = this.#margin(scale)
    this.#panX.value = x - margin.x
    this.#panY.value = y - margin.y
    this.#graph.onMove = options.onMove
    // Needs #scale, so it follows the lines above; the graph's callback in turn needs what is
    // stored here.
    this.#computeAll = this.#connect()
    this.#draw()
  }

  end(): void {
    this.#graph.end()
  }

  /**
   * As last drawn, margin and displacement included, so that it can serve as the start of another
   * instance.
   */
  get place(): PicturePlace {
    return { x: this.x.value, y: this.y.value, scale: this.scale.value }
  }

  readonly takePinch = (event: PinchRecord): void => {
    this.#take(this.#pinchState, event.state, () => {
      if (event.state === BEGAN) this.#lastPinchScale = 1
      // A record tells the scale since the pinch began, so just the step since the last record is
      // multiplied in: after 1.1, a record of 1.2 multiplies by 1.2 / 1.1. Starting again from 1
      // keeps a new pinch from being measured against the former one.
      this.#pinchScale.value *= event.scale / this.#lastPinchScale
      this.#lastPinchScale = event.scale
      this.#focalX.value = event.focalX
      this.#focalY.value = event.focalY
    })
  }

  readonly takePan = (event: PanRecord): void => {
    this.#take(this.#panState, event.state, () => {
      this.#panOldState.value = event.oldState
      this.#dragX.value = event.translationX
      this.#dragY.value = event.translationY
    })
  }

  /** The graph must see each state: several can follow each other within a frame. */
  #take(state: Value, next: number, copy: () => void) {
    const isNew = state.value !== next
    // What is still waiting belongs to the old state and has to be worked out before that is
    // overwritten.
    if (isNew) this.#graph.flush()
    state.value = next
    copy()
    if (isNew) this.#graph.evaluate()
    else this.#graph.change()
  }

  /** What lies around the picture has another size. */
  refresh(): void {
    // The footer's height comes from a plain function and is no value of the graph, so the graph
    // has to be told.
    this.#graph.change()
  }

  /** What lies at the point stays there. */
  zoomTo({ x, y }: Point, scale: number): void {
    // A point of the view, in the same fields that a pinch uses; the scale is the one to arrive
    // at, not a factor.
    this.#focalX.value = x
    this.#focalY.value = y
    this.#zoomToValue.value = scale
    this.#zoomToState.value = ACTIVE
    this.#graph.change()
  }

  #connect(): () => void {
    const graph = this.#graph
    const { view, content, minZoom, maxZoom, footerHeight, canPullDown } = this.options
    const scale = this.#scale
    const unheard = () => {}

    const pinchActive = () => this.#pinchState.value === ACTIVE
    const zoomToActive = () => this.#zoomToState.value === ACTIVE
    /** What was between the fingers before they moved on: the drag then takes it along. */
    let focus: Point = { x: 0, y: 0 }
    const pinch = pinchMgr(graph, {
      value: scale,
      gesture: this.#pinchScale,
      gestureActive: pinchActive,
      // A picture that was pulled too large springs back.
      gestureEnd: () => false,
      // From the view's measure to the distance from the picture's drawn corner: a focus at 200
      // with a pan of -100, and neither margin nor displacement, lies 300 into the enlarged
      // picture.
      focalX: () => focus.x - this.#margin(scale.value).x - this.#panX.value - this.#displacementX.value,
      focalY: () => focus.y - this.#margin(scale.value).y - this.#panY.value - this.#displacementY.value,
      displacementX: this.#displacementX,
      displacementY: this.#displacementY,
      minScale: minZoom,
      maxScale: maxZoom,
      zoomToState: this.#zoomToState,
      zoomToValue: this.#zoomToValue,
      callbackStart: unheard,
      callback: unheard,
      callbackEnd: unheard,
    })

    const common = {
      // A pinch counts as a drag too, so that the picture follows two fingers that wander while
      // they spread.
      gestureActive: () => pinchActive() || this.#panState.value === ACTIVE,
      gestureEnd: () => this.#panOldState.value === ACTIVE,
      velocity: graph.value(0),
      useMagnetic: graph.value(0),
      zoomToActive,
      callback: unheard,
      callbackStart: unheard,
    }
    const moved = { x: dragDiff(), y: dragDiff() }
    const left = leftLimit(scale, this.#displacementX, 0, unheard)
    const panX = panXMgr(graph, {
      ...common,
      value: this.#panX,
      gestureDiv: () => moved.x(this.#dragX.value, common.gestureActive()),
      zoomToDragX: graph.value(0),
      left,
      right: rightLimit(view, content, left, scale, minZoom, unheard),
      viewWidth: view.width,
      callbackOutOfBound: unheard,
    })
    const top = topLimit(scale, this.#displacementY, 0, unheard)
    const withFooter = {
      width: content.width,
      // The footer is not enlarged, so its height is divided by the scale beforehand: 500 of
      // content and a footer of 60 at scale 2 make 530, which enlarged is 1060, or 1000 and 60. A
      // getter, since both the scale and the footer change later.
      get height() {
        return content.height + footerHeight() / scale.value
      },
    }
    const panY = panYMgr(graph, {
      ...common,
      value: this.#panY,
      drag: this.#dragY,
      gestureDiv: () => moved.y(this.#dragY.value, common.gestureActive()),
      zoomToDragY: graph.value(0),
      top,
      bottom: bottomLimit(view, withFooter, top, scale, minZoom, unheard),
      viewHeight: view.height,
      // Two fingers that move down while pinching must not pull the spinner out.
      spinnerEnabled: () => canPullDown && !pinchActive(),
      spinnerHeight: this.#pull,
      refreshEnabled: graph.value(canPullDown ? 1 : 0),
      callbackRefresh: unheard,
      callbackSpinner: unheard,
    })
    return () => {
      const next = { x: this.#focalX.value, y: this.#focalY.value }
      // During a pinch the focus stays that of the round before until the scale is worked out;
      // otherwise, as for a zoomTo, the new point holds at once.
      if (!pinchActive()) focus = next
      scale.value = pinch()
      focus = next
      // After the pinch, because the limits of the pan are built on the scale and the displacement
      // that it has just changed.
      this.#panX.value = panX()
      this.#panY.value = panY()
    }
  }

  /** Beside a picture that is narrower than the view, and above one that is lower. */
  #margin(scale: number): Point {
    const { view, content, isCentred } = this.options
    // Never below zero: a content of 300 in a view of 400 has 50 on each side at scale 1, but none
    // at scale 2, where the pan alone decides what is seen.
    return {
      x: Math.max(0, (view.width - content.width * scale) / 2),
      y: isCentred ? Math.max(0, (view.height - content.height * scale) / 2) : 0,
    }
  }

  #compute() {
    this.#computeAll()
    this.#draw()
  }

  #draw() {
    // Worked out anew for each drawing, as it shrinks while the picture grows.
    const margin = this.#margin(this.#scale.value)
    this.scale.set(this.#scale.value)
    this.x.set(margin.x + this.#panX.value + this.#displacementX.value)
    this.y.set(margin.y + this.#panY.value + this.#displacementY.value)
    this.pull.set(this.#pull.value)
  }
}
