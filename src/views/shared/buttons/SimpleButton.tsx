/**
 * The square icon button of the e-paper's headers. Calls and events show and hide it; hidden, it leaves its place empty
 * or gives it up.
 */
import { Component, type ComponentProps, type ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import type { AppEventName } from '../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { HEADER_BUTTON_SIZE, HEADER_PARENT_BUTTON_SIZE } from '../css/layout'
import { ImageIconChooser, type ImageIconChooserProps } from '../icon/ImageIconChooser'
import { VelmoraButton } from './VelmoraButton'

export type SimpleButtonProps = {
  /** A picture, or the name of a glyph in the icon family `library`. */
  source: ImageIconChooserProps['source']
  /**
   * Handed on as the icon's `type`, together with the glyph's name; a picture needs no name.
   */
  library?: string
  onPress: () => void
  /** For the area that takes the touches, and that stays empty while the button is hidden. */
  parentStyle?: StyleProp<ViewStyle>
  buttonStyle?: ImageIconChooserProps['style']
  tintColor?: string
  fallback?: ImageIconChooserProps['fallback']
  /** Classes of the icon. */
  cssProps?: Omit<ComponentProps<typeof Css>, 'children'>
  /** At the start only. */
  visible?: boolean
  /**
   * Decides what a hidden button leaves: nothing at all, so its neighbours move up, or an empty
   * view of the same size.
   */
  ifHiddenRemove?: boolean
  toVisibleEvent?: Extract<AppEventName, `${string}_BUTTON_VISIBILITY`>
  accessibilityLabel?: string
  /** Of a button that stays pressed. */
  pressed?: boolean
}

export type SimpleButtonState = { visible: boolean }

/**
 * Subclasses can widen the state and the props, and replace the icon alone through `renderIcon`.
 */
export class SimpleButton<
  State extends SimpleButtonState = SimpleButtonState,
  Props extends SimpleButtonProps = SimpleButtonProps,
> extends Component<Props, State> {
  #listener?: ListenerId

  constructor(props: Props) {
    super(props)
    // Sets `visible` and nothing else, which the cast hides from the type checker: a subclass with
    // more fields in its state has to fill them itself.
    this.state = { visible: props.visible ?? true } as State
  }

  /**
   * The event's name is read once, at mounting, so another name given later is not listened to.
   */
  override componentDidMount(): void {
    const { toVisibleEvent } = this.props
    if (!toVisibleEvent) return
    // A payload without a `visible` field counts as false and hides the button.
    this.#listener = EventRegister.on(toVisibleEvent, payload =>
      this.#updateVisibility('visible' in payload && payload.visible),
    )
  }

  override componentWillUnmount(): void {
    EventRegister.rm(this.#listener)
  }

  show(): void {
    if (!this.state.visible) this.#updateVisibility(true)
  }

  hide(): void {
    if (this.state.visible) this.#updateVisibility(false)
  }

  /**
   * An arrow function, so it keeps its `this` when handed to the button. The prop is read at each
   * press, so the latest handler is called.
   */
  readonly onPress = (): void => {
    this.props.onPress?.()
  }

  override render(): ReactNode {
    const { parentStyle, ifHiddenRemove, accessibilityLabel, pressed } = this.props
    // Used for the button and for its empty place, so hiding it doesn't shift the header.
    // `parentStyle` comes second and wins over the default size.
    const place = [SimpleButtonStyles.parent, parentStyle]
    if (!this.state.visible) return ifHiddenRemove ? null : <View style={place} />
    // `pressed` stays undefined for an ordinary button, which differs from false: false describes
    // a toggle that is off.
    return (
      <Css classes={['folivox-article-header-icon-container']}>
        <VelmoraButton
          style={place}
          onPress={this.onPress}
          accessibilityLabel={accessibilityLabel}
          {...{ 'aria-pressed': pressed }}
        >
          {this.renderIcon()}
        </VelmoraButton>
      </Css>
    )
  }

  /**
   * A `source` that is text is also passed as the glyph's name. The tint goes out in several
   * forms, as `color` for a glyph and as `tintColor` for a picture, since either may be drawn.
   */
  protected renderIcon(): ReactNode {
    const { source, library, buttonStyle, tintColor, fallback, cssProps } = this.props
    return (
      <Css {...cssProps}>
        <ImageIconChooser
          type={library}
          name={typeof source === 'string' ? source : undefined}
          source={source}
          style={buttonStyle}
          iconStyle={[SimpleButtonStyles.libraryButton, { color: tintColor }]}
          imageStyle={[SimpleButtonStyles.button, { tintColor }]}
          tintColor={tintColor}
          fallback={fallback}
          resizeMode="contain"
        />
      </Css>
    )
  }

  #updateVisibility(visible: boolean): void {
    // Compares with the state as queued, so an event that repeats the present visibility returns
    // null and draws nothing. The spread carries along the fields that a subclass has added.
    this.setState(state => (state.visible === visible ? null : { ...state, visible }))
  }
}

/**
 * `parent` is the area that takes the touch, while `button` and `libraryButton` give a picture and
 * a glyph the same size within it.
 */
export const SimpleButtonStyles = StyleSheet.create({
  parent: {
    width: HEADER_PARENT_BUTTON_SIZE,
    height: HEADER_PARENT_BUTTON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
  },
  /** A picture. */
  button: { width: HEADER_BUTTON_SIZE, height: HEADER_BUTTON_SIZE },
  /** A glyph. */
  libraryButton: { fontSize: HEADER_BUTTON_SIZE },
  badge: {
    position: 'absolute',
    top: 2,
    end: 2,
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 1,
    alignItems: 'center',
    backgroundColor: colors.white,
  },
})
