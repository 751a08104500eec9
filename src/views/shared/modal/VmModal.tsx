/** The frame of the app's dialogs: a card in the middle of a window of its own, which can ask before it closes. */
import { Component, type ReactNode } from 'react'
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { ModalWindow, type ModalWindowProps } from '../../../host/modal/ModalWindow'
import { colors } from '../../../lib/utils/colors'
import { getAccentColor } from '../css/accentColor'
import { Css } from '../css/Css'
import { useSafeArea } from '../useSafeArea'
import { ModalFooter } from './ModalFooter'
import { VelmoraKeyboardAvoidingView } from './VelmoraKeyboardAvoidingView'

/** Told that the dialog is about to close. It stays open when the answer is true. */
type CloseRequest = () => unknown

type CardProps = {
  /** Cancel and Confirm, under the content. */
  hasFooter?: boolean
  backgroundColor?: string
  /** Of the Confirm label. */
  foregroundColor?: string
  containerStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** What the window takes besides goes there as it is, and wins over what the frame sets. */
export type VmModalProps = CardProps &
  Partial<Omit<ModalWindowProps, 'isOpen'>> & {
    /** Opens and closes the dialog when it changes. */
    visible?: boolean
    /** Also called once at the start. */
    onStateChange?(isOpen: boolean): void
    /** By the backdrop or the back button. */
    onClose?: CloseRequest
    onCancel?: CloseRequest
    onConfirm?: CloseRequest
    /** False: neither the backdrop nor the back button closes the dialog. */
    cancelable?: boolean
  }

/** Of each way in and out, in milliseconds. */
const TIMING = 300

export class VmModal extends Component<VmModalProps, { expanded: boolean }> {
  /** Whether the dialog is open: nobody else keeps it. Owners change it, by `visible` or by the two methods. */
  override state = { expanded: false }

  expand(): void {
    this.setState({ expanded: true })
  }

  collapse(): void {
    this.setState({ expanded: false })
  }

  override componentDidMount(): void {
    this.props.onStateChange?.(false)
    if (this.props.visible) this.expand()
  }

  override componentDidUpdate(before: VmModalProps, { expanded }: { expanded: boolean }): void {
    const { visible = false, onStateChange } = this.props
    if (visible !== (before.visible ?? false)) this.setState({ expanded: visible })
    if (expanded !== this.state.expanded) onStateChange?.(this.state.expanded)
  }

  override render() {
    const {
      children,
      hasFooter,
      backgroundColor,
      foregroundColor,
      containerStyle,
      cancelable = true,
      style,
      ...windowProps
    } = this.props
    const close = cancelable ? this.#request('onClose') : undefined
    return (
      <ModalWindow
        duration={TIMING}
        onBackdropPress={close}
        onBackButtonPress={close}
        {...windowProps}
        isOpen={this.state.expanded}
        style={[ModalStyle.modal, style]}
      >
        <Card
          backgroundColor={backgroundColor}
          containerStyle={containerStyle}
          footer={
            hasFooter && (
              <ModalFooter
                onCancel={this.#request('onCancel')}
                onConfirm={this.#request('onConfirm')}
                color={Css.getDefaultForegroundColor()}
                confirmColor={foregroundColor || getAccentColor()}
              />
            )
          }
        >
          {children}
        </Card>
      </ModalWindow>
    )
  }

  readonly #request = (name: 'onClose' | 'onCancel' | 'onConfirm') => () => {
    if (!this.props[name]?.()) this.collapse()
  }
}

function Card({ backgroundColor, containerStyle, footer, children }: CardProps & { footer: ReactNode }) {
  const cardStyle = useCardStyle(backgroundColor)
  return (
    <VelmoraKeyboardAvoidingView style={[cardStyle, { flexShrink: 1 }, containerStyle]}>
      {children}
      {footer}
    </VelmoraKeyboardAvoidingView>
  )
}

/** In the theme's colour unless another is given, and clear of the screen's unsafe edges. */
export function useCardStyle(backgroundColor?: string): StyleProp<ViewStyle> {
  Css.use()
  const { insets, height } = useSafeArea()
  return [
    ModalStyle.container,
    {
      marginTop: insets.top,
      marginBottom: insets.bottom,
      maxHeight: height,
      backgroundColor: backgroundColor ?? Css.getDefaultBackgroundColor(),
    },
  ]
}

export const ModalStyle = StyleSheet.create({
  modal: { padding: 10, alignItems: 'center', justifyContent: 'center' },
  container: {
    padding: 10,
    borderRadius: 20,
    width: '100%',
    maxWidth: 600,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
})
