/** An icon that starts a download. Events end it, and take the button away while there is no network. */
import { Component } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { TouchableOpacity, View } from 'react-native'
import type { AppEventName } from '../../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { Css } from '../../../shared/css/Css'
import { VelmoraIcon, type VelmoraIconProps } from '../../../shared/icon/VelmoraIcon'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'

type DownloadButtonProps = Pick<VelmoraIconProps, 'name' | 'type'> & {
  /** What is downloaded. */
  label: string
  onPress: () => void
  /** Until it comes, the button shows that something is under way. */
  completedEvent?: AppEventName
  disableEvent?: 'SHARE_CHANGE_BUTTON_VISIBILITY'
  /** At the start only. */
  disabled?: boolean
  spinnerSize?: number
  spinnerStyle?: StyleProp<ViewStyle>
  style?: StyleProp<ViewStyle>
  iconStyle?: VelmoraIconProps['style']
}

/**
 * While `downloading` is true the spinner stands in place of the button, and `disabled` matters
 * only when the button is drawn.
 */
type State = { downloading: boolean; disabled: boolean }

/**
 * Icon and spinner share this class, so one rule in the stylesheet gives both their look.
 */
const ICON = 'folivox-thumbnail-download-icon'

export class DownloadButton extends Component<DownloadButtonProps, State> {
  /**
   * The `disabled` prop is read here once. A later change of the prop does nothing, and only
   * events alter the state from then on.
   */
  override state: State = { downloading: false, disabled: this.props.disabled ?? false }
  #listeners: ListenerId[] = []

  override componentDidMount(): void {
    const { completedEvent, disableEvent } = this.props
    // The handler looks at no payload, so every mounted button that listens for the same event
    // takes it as its own.
    if (completedEvent) this.#listeners.push(EventRegister.on(completedEvent, this.#onCompleted))
    if (disableEvent) {
      const onChange = (change: object) => {
        // Only an exact `true` disables the button. A change without the field, such as `{}`,
        // enables it.
        const disabled = 'disabled' in change && change.disabled === true
        if (!this.state.downloading) this.setState({ disabled })
      }
      this.#listeners.push(EventRegister.on(disableEvent, onChange))
    }
  }

  override componentWillUnmount(): void {
    // Handlers left registered would go on setting state on a button that is gone.
    for (const listener of this.#listeners) EventRegister.rm(listener)
  }

  readonly #onCompleted = (): void =>
    this.setState(({ downloading, disabled }) => ({ downloading: false, disabled: downloading && disabled }))

  readonly #onPress = (): void => {
    // Without a `completedEvent` nothing could end the spinner, so it isn't started. The state is
    // set before `onPress` runs: if the download ends at once and sends its event from within that
    // call, the reset is queued after this update and wins. In the other order the spinner would
    // stay.
    if (this.props.completedEvent) this.setState({ downloading: true })
    this.props.onPress()
  }

  override render() {
    const { name, type, label, style, iconStyle, spinnerSize, spinnerStyle } = this.props
    // While `downloading` holds, the touchable isn't drawn at all, so a second press can't start
    // the same download.
    const { downloading, disabled } = this.state
    return (
      <Css classes={['folivox-thumbnail-download-parent']}>
        {downloading ? (
          <View style={style}>
            <ProgressCircle
              advanced
              indeterminate
              spinnerSize={spinnerSize}
              spinnerStyle={[spinnerStyle, Css.getStyleByCssClasses([ICON]) as ViewStyle]}
              cssClasses={[ICON]}
            />
          </View>
        ) : (
          <TouchableOpacity
            accessibilityRole="button"
            accessibilityLabel={label}
            disabled={disabled}
            style={style}
            onPress={this.#onPress}
          >
            <Css classes={['folivox-icon', ICON, ...(disabled ? [`${ICON}-disabled`] : [])]}>
              <VelmoraIcon name={name} type={type} style={iconStyle} />
            </Css>
          </TouchableOpacity>
        )}
      </Css>
    )
  }
}
