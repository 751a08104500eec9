/** A header button with a small badge in its corner. */
import type { ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import {
  SimpleButton,
  type SimpleButtonProps,
  type SimpleButtonState,
  SimpleButtonStyles,
} from '../../../shared/buttons/SimpleButton'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'

type BadgeIcon = SimpleButtonProps['source']

export type SimpleBadgeButtonProps = SimpleButtonProps & {
  badgeIcon?: BadgeIcon
  /** Draws the badge in place of the icon. */
  getBadgeComponent?: (badge: { style: StyleProp<ViewStyle> }) => ReactNode
  /** Brings another icon, or has the badge drawn anew. */
  badgeEvent?: 'TRANSLATE_CHANGE_BUTTON_BADGE'
  /** Around the icon. */
  cssBadgeClasses?: readonly string[]
}

type State = SimpleButtonState & { badgeIcon?: BadgeIcon }

/**
 * Visibility, press and icon come from `SimpleButton`; this adds the badge, its listener and its
 * own `render`.
 */
export class SimpleBadgeButton extends SimpleButton<State, SimpleBadgeButtonProps> {
  #badgeListener?: ListenerId

  constructor(props: SimpleBadgeButtonProps) {
    super(props)
    // Keeps what the base class has put into the state. The prop is only the first badge: a later
    // change of it isn't copied, and new icons come with the event.
    this.state = { ...this.state, badgeIcon: props.badgeIcon }
  }

  override componentDidMount(): void {
    super.componentDidMount()
    const { badgeEvent } = this.props
    // The event is read once, on mounting. Another name given later isn't listened to.
    if (!badgeEvent) return
    this.#badgeListener = EventRegister.on(badgeEvent, payload => {
      // What `getBadgeComponent` draws may depend on things outside props and state, such as the
      // current language, so `shouldComponentUpdate` would see no change; `forceUpdate` passes it
      // by. Without that function the icon comes from the payload, and a payload without one takes
      // the badge away.
      if (this.props.getBadgeComponent) this.forceUpdate()
      else this.setState({ badgeIcon: payload?.badgeIcon as BadgeIcon })
    })
  }

  override shouldComponentUpdate(props: SimpleBadgeButtonProps, state: State): boolean {
    // Draws again only when `JSUtils.equals` finds a difference in the props or the state.
    return !JSUtils.equals(props, this.props) || !JSUtils.equals(state, this.state)
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.rm(this.#badgeListener)
  }

  #drawBadge(): ReactNode {
    const { getBadgeComponent, cssBadgeClasses = [] } = this.props
    const { badgeIcon } = this.state
    // The function wins over an icon if both are given, and gets the style that the icon would
    // have had, so that its badge can sit in the same corner.
    if (getBadgeComponent) return getBadgeComponent({ style: SimpleButtonStyles.badge })
    if (!badgeIcon) return null
    return (
      <Css classes={cssBadgeClasses}>
        <ImageIconChooser source={badgeIcon} resizeMode="contain" style={SimpleButtonStyles.badge} />
      </Css>
    )
  }

  override render(): ReactNode {
    const { parentStyle, ifHiddenRemove, accessibilityLabel } = this.props
    const place = [SimpleButtonStyles.parent, parentStyle]
    // Hidden, it either goes altogether or leaves an empty view with the same style, so that its
    // neighbours stay where they are.
    if (!this.state.visible) return ifHiddenRemove ? null : <View style={place} />
    return (
      <VelmoraButton style={place} onPress={this.onPress} accessibilityLabel={accessibilityLabel}>
        {this.renderIcon()}
        {this.#drawBadge()}
      </VelmoraButton>
    )
  }
}
