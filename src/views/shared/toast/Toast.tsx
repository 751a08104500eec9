/**
 * A short message over every screen, which takes no touch and goes away by itself. A new one takes the place of the one
 * that is shown. The app's root mounts the one toast.
 */
import { Component, createRef, type ReactNode } from 'react'
import {
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewInstance,
  type ViewStyle,
} from 'react-native'
import { transition } from '../../../host/animation/transition'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getRssIndex } from '../../../lib/core/Services'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { colors } from '../../../lib/utils/colors'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { useSafeArea } from '../useSafeArea'

/** Zero means the usual value. */
export type ToastParams = {
  position?: 'top' | 'center' | 'bottom'
  /** The distance from that edge of the screen. */
  positionValue?: number
  opacity?: number
  /** In milliseconds. */
  fadeDuration?: number
  textStyle?: StyleProp<TextStyle>
  /** Takes the place of the box's whole look. */
  parentStyle?: StyleProp<ViewStyle>
}

/**
 * What is drawn, with the place already filled in. Opacity and fade duration are left out because
 * they go straight to the transition.
 */
type Message = Pick<ToastParams, 'textStyle' | 'parentStyle'> &
  Required<Pick<ToastParams, 'position' | 'positionValue'>> & { text: ReactNode }

const BASE_POSITION_VALUE = 64

/**
 * A message in the state is what puts the toast on screen. It is drawn unseen, fades in, waits on
 * the timer, fades out and is then taken from the state. A newer message can cut in at any of
 * these steps, which is why `#latest` and the single timer are checked or reset along the way.
 */
export class Toast extends Component<object, { message?: Message }> {
  static toastInstance?: Toast

  static readonly defaultParams = {
    position: 'top',
    positionValue: BASE_POSITION_VALUE,
    /** The least, in milliseconds; longer texts stay as long as it takes to read them. */
    duration: 3000,
    fadeDuration: 500,
    opacity: 1,
  } as const

  /** The callback is called when the toast has gone, unless another one took its place. */
  static show(text: ReactNode, params?: ToastParams, duration?: number, callback?: () => void): void {
    // With no toast mounted this does nothing, and the callback is not called either.
    Toast.toastInstance?.showToast(text, params, duration, callback)
  }

  override state: { message?: Message } = {}
  /** Ahead of the state, which is drawn some time after a call. */
  #latest?: Message
  readonly #box = createRef<ViewInstance>()
  /**
   * The wait before the fade-out. There is at most one: showing, closing and unmounting each clear
   * it.
   */
  #timer?: ReturnType<typeof setTimeout>
  #listener?: ListenerId

  showToast(text: ReactNode, params: ToastParams = {}, duration?: number, callback?: () => void): void {
    const usual = Toast.defaultParams
    const fadeDuration = params.fadeDuration || usual.fadeDuration
    const message = {
      text,
      position: params.position || usual.position,
      positionValue: params.positionValue || usual.positionValue,
      textStyle: params.textStyle,
      parentStyle: params.parentStyle,
    }
    // Otherwise the wait of the toast before would run out under the new one and fade it to 0 in
    // the box they share.
    clearTimeout(this.#timer)
    // Set before the state, so that a fade-out ending before the new message is drawn already
    // finds that it is no longer the latest.
    this.#latest = message
    // The fade begins only once the message is drawn: with no toast before it, the box does not
    // exist until then. It is mounted with opacity 0.
    this.setState({ message }, () =>
      this.#fade(params.opacity || usual.opacity, fadeDuration, () =>
        this.closeToast({ duration: duration || readingTime(text), fadeDuration, callback }),
      ),
    )
  }

  /**
   * Waits, fades out and then empties the state. A later call replaces a wait that is still
   * running, so the last duration counts.
   */
  closeToast({ duration, fadeDuration, callback }: CloseParams): void {
    clearTimeout(this.#timer)
    // Compared as an object, not by its text: every `showToast` makes a new one, so the same words
    // shown twice are still two messages.
    const closed = this.#latest
    const remove = () => {
      // If a newer message has come, neither the removal nor the callback happens, and the new one
      // stays.
      if (closed === this.#latest) this.setState({ message: undefined }, callback)
    }
    this.#timer = setTimeout(() => this.#fade(0, fadeDuration, remove), duration)
  }

  /**
   * The box stays mounted when one message replaces another, so both fades work on the same view.
   */
  #fade(opacity: number, duration: number, onEnd: () => void) {
    transition(this.#box.current, { opacity }, duration, 'ease-in-out', onEnd)
  }

  override componentDidMount(): void {
    Toast.toastInstance = this
    // The event hands over only its text, so place, look and durations are the usual ones.
    this.#listener = EventRegister.on('SHOW_TOAST', ({ text }) => this.showToast(text))
  }

  override componentWillUnmount(): void {
    // Another toast may have mounted meanwhile, and its entry must stay.
    if (Toast.toastInstance === this) Toast.toastInstance = undefined
    clearTimeout(this.#timer)
    EventRegister.rm(this.#listener)
  }

  override render() {
    const { message } = this.state
    if (!message) return null
    return (
      <Band {...message}>
        <View ref={this.#box} style={styles.fading}>
          <Box {...message} />
        </View>
      </Band>
    )
  }
}

type CloseParams = { duration: number; fadeDuration: number; callback?: () => void }

/**
 * Only a string can be measured; other content counts as 0 and gets the least. A text that needs
 * 6000 ms gets 6000, one that needs 1000 gets 3000.
 */
function readingTime(text: ReactNode): number {
  const needed = typeof text === 'string' ? StringUtils.getReadingTime(text).time : 0
  return Math.max(Toast.defaultParams.duration, needed)
}

function Band({ position, positionValue, children }: Message & { children: ReactNode }) {
  const { insets } = useSafeArea()
  const { height } = useWindowDimensions()
  // Each value is where the band's upper edge lies, so the box extends downwards from it. With a
  // height of 800, a bottom inset of 10 and a value of 100, `bottom` gives 690. `center` gives 400
  // and uses neither the value nor the insets.
  const top = {
    top: positionValue + insets.top,
    center: height / 2,
    bottom: height - insets.bottom - positionValue,
  }[position]
  return (
    <View pointerEvents="none" role="alert" style={[styles.band, { top }]}>
      {children}
    </View>
  )
}

/**
 * A given `parentStyle` replaces shadow, colours and border, but the padding of `content` stays
 * beneath it. A given `textStyle` likewise replaces the computed colour, and content that is not a
 * string is drawn as it is, without either.
 */
function Box({ text, textStyle, parentStyle }: Message) {
  Css.use()
  const [background, foreground] = [Css.getDefaultBackgroundColor(), Css.getDefaultForegroundColor()]
  const { borderColor = foreground, borderRadius = 0, borderWidth = 0.5 } = getRssIndex()
  const color = Css.isDarkTheme() ? foreground : ColorUtils.determineTextColor(background)
  const look = { backgroundColor: background, borderColor, borderRadius, borderWidth }
  return (
    <View style={[styles.content, parentStyle ?? [styles.shadow, look]]}>
      {typeof text === 'string' ? <FontText style={textStyle ?? { color }}>{text}</FontText> : text}
    </View>
  )
}

const styles = StyleSheet.create({
  band: {
    position: 'absolute',
    left: 5,
    right: 5,
    alignItems: 'center',
    zIndex: 10_000,
  },
  fading: { opacity: 0 },
  content: { borderRadius: 5, padding: 10 },
  shadow: {
    shadowColor: colors.black,
    shadowOpacity: 0.5,
    shadowRadius: 0.5,
    shadowOffset: { width: 2, height: 2 },
  },
})
