/**
 * Shows alerts and other content above the screens, one at a time. A question stays until it is answered: what comes
 * meanwhile waits behind it. The app's root mounts the one host; before that, nothing is shown.
 */
import { Component, type ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { isWindowOpen } from '../../../host/modal/ModalWindow'
import type { AlertRequest } from '../../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { strings } from '../../../lib/core/Services'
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
  // What the keys do when nothing but its buttons closes the content; the second one goes for both
  onEscape?(): void
  onBack?(): void
  role?: 'dialog' | 'alertdialog'
  /** What screen readers read out. */
  label?: string
  /** Another one of the same subject takes its place, and it can be withdrawn by that. */
  subject?: string
}

type Shown = ModalParams & {
  /** Of an alert that somebody waits for. */
  question?: Question
}

/** Several may ask the same: they get the one answer. */
type Question = { text: string; buttons: readonly AlertButton[]; sameAsked: Shown[] }

type AlertParams = {
  title?: string
  message?: string
  buttons?: readonly AlertButton[]
  options?: AlertRequest['options']
}

export class ModalOverlay extends Component<object, { shown?: ModalParams }> {
  static instance?: ModalOverlay

  static show(params: Shown = {}): void {
    ModalOverlay.instance?.show(params)
  }

  static readonly hide = (): void => ModalOverlay.instance?.hide()

  static alert({ title = '', message = '', buttons = [], options = {} }: AlertParams = {}): void {
    const label = [title, message].filter(Boolean).join('\n')
    const isAwaited = options.onDismiss || buttons.some(({ onPress, Component }) => onPress || Component)
    const text = [label, ...buttons.map(button => button.text)].join('\n')
    const question = isAwaited ? { text, buttons, sameAsked: [] as Shown[] } : undefined
    const answer = (place: number) => {
      buttons[place]?.onPress?.()
      for (const { question: same } of question?.sameAsked ?? []) same?.buttons[place]?.onPress?.()
    }
    const press = (place: number) => () => {
      ModalOverlay.hide()
      answer(place)
    }
    const cancel = buttons.findIndex(button => button.text === strings('btn_cancel'))
    const shown = buttons.map((button, place) => ({ ...button, onPress: () => answer(place) }))
    ModalOverlay.show({
      onEscape: cancel < 0 ? undefined : press(cancel),
      // There is nothing else to answer.
      onBack: buttons.length < 2 ? press(0) : undefined,
      ...options,
      role: 'alertdialog',
      label,
      Component: <VmAlert title={title} message={message} buttons={shown} onDismiss={ModalOverlay.hide} />,
      question,
    })
  }

  override state: { shown?: ModalParams } = {}
  /** Ahead of the state, which takes changes only after the handler that asked for them. */
  #shown?: Shown
  #waiting: Shown[] = []
  #listeners: ListenerId[] = []

  show(params: Shown): void {
    const { question, subject } = params
    const isOutdated = (one?: Shown) => subject !== undefined && one?.subject === subject
    this.#waiting = this.#waiting.filter(one => !isOutdated(one))
    // Those with a subject can be withdrawn, each by itself.
    const same = [this.#shown, ...this.#waiting].find(
      one => question && !subject && one?.question?.text === question.text && !one.subject,
    )
    if (isOutdated(this.#shown)) this.#set({ ...params })
    else if (same) same.question?.sameAsked.push(params)
    else if (this.#shown?.question) this.#waiting = [...this.#waiting.filter(one => one.question), params]
    else this.#set({ ...params })
  }

  hide(): void {
    const shown = this.#shown
    if (!shown) return
    this.#set(undefined)
    for (const asked of [shown, ...(shown.question?.sameAsked ?? [])]) asked.onDismiss?.()
    // What the answer leads to comes first.
    queueMicrotask(() => {
      if (!this.#shown && this.#waiting.length > 0) this.#set(this.#waiting.shift())
    })
  }

  #withdraw(subject: string) {
    this.#waiting = this.#waiting.filter(one => one.subject !== subject)
    if (this.#shown?.subject === subject) this.hide()
  }

  #set(shown?: Shown) {
    this.#shown = shown
    this.setState({ shown }, () => {
      // Under an open sheet nobody would see it, and it would get the keys.
      const isCovered = shown?.dontUseModal && shown === this.#shown && isWindowOpen()
      if (isCovered) this.setState({ shown: { ...shown, dontUseModal: false } })
    })
  }

  override componentDidMount(): void {
    ModalOverlay.instance = this
    this.#listeners = [
      EventRegister.on('SHOW_ALERT', ({ options, ...alert }) =>
        ModalOverlay.alert({ ...alert, options: { dontUseModal: true, ...options } }),
      ),
      EventRegister.on('WITHDRAW_ALERT', ({ subject }) => this.#withdraw(subject)),
      EventRegister.on('SHOW_MODAL', params => this.show(params)),
      EventRegister.on('HIDE_MODAL', ModalOverlay.hide),
      EventRegister.on('ON_COLOR_THEME_CHANGE', () => {
        if (this.#shown) GlobalConfig.initCustomStyles()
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
      onBackButtonPress: cancelable ? ModalOverlay.hide : shown.onBack,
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
