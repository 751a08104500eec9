/**
 * Shows alerts and other content above the screens, one at a time. The app's root mounts the one host; before that,
 * nothing is shown.
 */
import { Component, type ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import type { AlertRequest } from '../../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { initCustomStyles, strings } from '../../../lib/core/Services'
import { InlineModal } from './InlineModal'
import { type AlertButton, VmAlert } from './VmAlert'
import { useCardStyle, VmModal } from './VmModal'

export type ModalParams = {
  /** The content, ready made. */
  Component?: ReactNode
  /** Of the window's content area. */
  style?: StyleProp<ViewStyle>
  /** Of the card in the window; in the panel, of the panel itself. */
  containerStyle?: StyleProp<ViewStyle>
  contentStyle?: StyleProp<ViewStyle>
  /** True unless it is said otherwise: a press outside and the back button close it. */
  cancelable?: boolean
  /** In a panel of the app's root rather than in a window of its own. */
  dontUseModal?: boolean
  /** However it is closed; not when other content takes its place. */
  onDismiss?(): void
  /** What the key does when nothing but its buttons closes the content. */
  onEscape?(): void
  role?: 'dialog' | 'alertdialog'
  /** What screen readers read out. */
  label?: string
}

type AlertParams = {
  title?: string
  message?: string
  buttons?: readonly AlertButton[]
  options?: AlertRequest['options']
}

export class ModalOverlay extends Component<object, { shown?: ModalParams }> {
  static instance?: ModalOverlay

  static show(params: ModalParams = {}): void {
    ModalOverlay.instance?.show(params)
  }

  static readonly hide = (): void => ModalOverlay.instance?.hide()

  static alert({ title = '', message = '', buttons = [], options = {} }: AlertParams = {}): void {
    const cancel = buttons.find(({ text }) => text === strings('btn_cancel'))
    const onEscape = () => {
      ModalOverlay.hide()
      cancel?.onPress?.()
    }
    ModalOverlay.show({
      onEscape: cancel && onEscape,
      ...options,
      role: 'alertdialog',
      label: [title, message].filter(Boolean).join('\n'),
      Component: <VmAlert title={title} message={message} buttons={buttons} onDismiss={ModalOverlay.hide} />,
    })
  }

  override state: { shown?: ModalParams } = {}
  /** Ahead of the state, which takes changes only after the handler that asked for them. */
  #shown?: ModalParams
  #listeners: ListenerId[] = []

  show(params: ModalParams): void {
    this.#set({ ...params })
  }

  hide(): void {
    const shown = this.#shown
    if (!shown) return
    const { onDismiss } = shown
    shown.onDismiss = undefined
    onDismiss?.()
    // It may have shown something else.
    if (this.#shown === shown) this.#set(undefined)
  }

  #set(shown?: ModalParams) {
    this.#shown = shown
    this.setState({ shown })
  }

  override componentDidMount(): void {
    ModalOverlay.instance = this
    this.#listeners = [
      EventRegister.on('SHOW_ALERT', ({ options, ...alert }) =>
        ModalOverlay.alert({ ...alert, options: { dontUseModal: true, ...options } }),
      ),
      EventRegister.on('SHOW_MODAL', params => this.show(params)),
      EventRegister.on('HIDE_MODAL', ModalOverlay.hide),
      EventRegister.on('ON_COLOR_THEME_CHANGE', () => {
        if (this.#shown) initCustomStyles()
      }),
    ]
  }

  override componentWillUnmount(): void {
    if (ModalOverlay.instance === this) ModalOverlay.instance = undefined
    this.#listeners.forEach(EventRegister.rm)
  }

  override render() {
    const { shown } = this.state
    if (!shown) return null
    const { dontUseModal, containerStyle, cancelable = true, role, label } = shown
    const frame = {
      role,
      'aria-label': label,
      containerStyle,
      onBackdropPress: cancelable ? ModalOverlay.hide : undefined,
      onBackButtonPress: cancelable ? ModalOverlay.hide : undefined,
      onEscape: cancelable ? undefined : shown.onEscape,
    }
    const content = <View style={shown.contentStyle}>{shown.Component}</View>
    if (dontUseModal) {
      return (
        <InlineModal visible {...frame}>
          <PanelCard>{content}</PanelCard>
        </InlineModal>
      )
    }
    if (!shown.Component) return null
    return (
      <VmModal visible {...frame} style={shown.style}>
        {content}
      </VmModal>
    )
  }
}

function PanelCard({ children }: { children: ReactNode }) {
  return <View style={useCardStyle()}>{children}</View>
}
