/** Slides a bar or a group of buttons out of sight across one of its edges, and back. */
import { omit } from 'es-toolkit'
import { Component, createRef, type ReactNode } from 'react'
import {
  Easing,
  type LayoutChangeEvent,
  type StyleProp,
  View,
  type ViewInstance,
  type ViewProps,
  type ViewStyle,
} from 'react-native'
import { clock, type DrawnStyle } from '../../../host/animation/Clock'
import type { AppEventName } from '../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { HIDE_ANIMATION_DURATION, HIDE_ANIMATION_TIMER } from '../../shared/css/layout'

export type Edge = 'start' | 'end' | 'left' | 'right' | 'top' | 'bottom'

type HidingAnimationViewProps = ViewProps & {
  /** The edge across which the view goes. */
  stylePropToAnimate: Edge
  /** Otherwise the view stays where it is. */
  enabled: boolean
  /**
   * It is there for a while, at the start, after each change and whenever it is shown; then it slides away. Otherwise it
   * comes and goes only as it is asked to.
   */
  hidesByItself: boolean
  /** Of a move, in milliseconds. */
  duration: number
  /** Milliseconds until a view hides by itself. */
  hideAfter: number
  eventToShow?: AppEventName
  eventToHide?: AppEventName
  eventToHideAfter?: AppEventName
  eventToToggle?: AppEventName
  eventToggleEnable?: 'FOLIVOX_RESET_NAVIGATION_BUTTONS_POSITION'
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

type State = {
  enabled: boolean
  /** What an event has just asked for. */
  wanted?: boolean
}

/** How far it goes before its size is known. */
const DEFAULT_CONSTRAINT = -50

/** All others are the view's. */
const OWN_PROPS = [
  'stylePropToAnimate',
  'enabled',
  'hidesByItself',
  'duration',
  'hideAfter',
  'eventToShow',
  'eventToHide',
  'eventToHideAfter',
  'eventToToggle',
  'eventToggleEnable',
] as const satisfies (keyof HidingAnimationViewProps)[]

const HORIZONTAL: readonly Edge[] = ['start', 'end', 'left', 'right']
const easing = Easing.inOut(Easing.ease)

export class HidingAnimationView extends Component<HidingAnimationViewProps, State> {
  static defaultProps = {
    enabled: true,
    hidesByItself: true,
    duration: HIDE_ANIMATION_DURATION,
    hideAfter: HIDE_ANIMATION_TIMER,
  }

  /** What an event has switched off is on again when the parent draws the view anew. */
  static getDerivedStateFromProps({ enabled }: HidingAnimationViewProps, { wanted }: State): State {
    return { enabled: wanted ?? enabled, wanted: undefined }
  }

  override state: State = { enabled: this.props.enabled }

  /** 0 when the view is in its place, negative when it has moved out. */
  readonly #offset = clock.number(0)
  readonly #view = createRef<ViewInstance>()
  #hiddenOffset = DEFAULT_CONSTRAINT
  #isVisible = true
  #isHiding = false
  #pendingHide?: ReturnType<typeof setTimeout>
  #listeners: ListenerId[] = []
  #unbind?: () => void

  override componentDidMount(): void {
    const { eventToShow, eventToHide, eventToHideAfter, eventToToggle, eventToggleEnable } = this.props
    this.#bind()
    const actions = [
      [eventToShow, this.show],
      [eventToToggle, this.toggle],
      [eventToHide, this.hide],
      [eventToHideAfter, this.hideAfter],
    ] as const
    for (const [event, action] of actions)
      if (event) this.#listeners.push(EventRegister.on(event, () => action()))
    if (eventToggleEnable) this.#listeners.push(EventRegister.on(eventToggleEnable, this.toggleEnable))
    if (this.props.hidesByItself) this.hide()
  }

  override componentDidUpdate(): void {
    this.#offset.set(0)
    this.#bind()
    if (this.state.enabled && this.props.hidesByItself) this.hide()
    else this.#cancelPendingHide()
  }

  override componentWillUnmount(): void {
    for (const listener of this.#listeners) EventRegister.rm(listener)
    this.#cancelPendingHide()
    this.#offset.stop()
    this.#unbind?.()
  }

  readonly show = (): void => {
    if (!this.state.enabled) return
    if (this.props.hidesByItself) {
      this.#isVisible = true
      this.#offset.set(0)
      this.hide()
    } else this.startShow()
  }

  readonly hide = (): void => {
    if (!this.state.enabled) return
    if (!this.props.hidesByItself) this.startHide()
    else if (!this.#isHiding && this.#pendingHide === undefined) this.hideAfter()
  }

  readonly hideAfter = (): void => {
    this.#cancelPendingHide()
    this.#pendingHide = setTimeout(() => {
      this.#pendingHide = undefined
      this.startHide()
    }, this.props.hideAfter)
  }

  readonly toggle = (): void => {
    if (this.#isVisible) this.hide()
    else this.show()
  }

  readonly toggleEnable = ({ enabled }: { enabled: boolean }): void => {
    if (enabled !== this.state.enabled) this.setState({ wanted: enabled })
  }

  readonly startShow = (): void => {
    const onEnd = (finished: boolean) => {
      if (finished) this.#isVisible = true
    }
    this.#offset.animate({ to: 0, duration: this.props.duration, easing, onEnd })
  }

  readonly startHide = (): void => {
    const onEnd = (finished: boolean) => {
      this.#isHiding = false
      if (finished) this.#isVisible = false
    }
    this.#offset.animate({ to: this.#hiddenOffset, duration: this.props.duration, easing, onEnd })
    // Only now: an earlier one has just ended.
    this.#isHiding = true
  }

  readonly onLayout = (event: LayoutChangeEvent): void => {
    const { width, height } = event.nativeEvent.layout
    this.#hiddenOffset = -(HORIZONTAL.includes(this.props.stylePropToAnimate) ? width : height)
    this.props.onLayout?.(event)
  }

  /** While it is off, the view is drawn once, in its place. */
  #bind(): void {
    this.#unbind?.()
    const view = this.#view.current
    if (!view) return
    const edge = this.props.stylePropToAnimate
    const unbind = clock.bind(view, [this.#offset], (): DrawnStyle => ({ [edge]: this.#offset.value }))
    if (this.state.enabled) this.#unbind = unbind
    else unbind()
  }

  #cancelPendingHide(): void {
    clearTimeout(this.#pendingHide)
    this.#pendingHide = undefined
  }

  override render() {
    const { stylePropToAnimate, style } = this.props
    return (
      <View
        {...omit(this.props, OWN_PROPS)}
        ref={this.#view}
        onLayout={this.onLayout}
        // The edge is drawn by the clock alone.
        style={[style, { [stylePropToAnimate]: undefined }]}
      />
    )
  }
}
