/**
 * What all screens of a stack share. While one is in view it answers the back key and hears of rotations, of the
 * network, and of restarts that the app wants to make by itself.
 */
import type { Component } from 'react'
import { BackHandler, type NativeEventSubscription } from 'react-native'
import { networkReturn } from '../../../host/network/networkReturn'
import { trackCustomFirebaseScreen } from '../../../lib/analytics/Analytics'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { isVmAddon } from '../../../lib/core/AppValues'
import { type AlertButton, type AlertRequest, CustomAlert } from '../../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { askUnanswered, holdRestart } from '../../../lib/navigation/holdRestart'
import type { Navigator } from '../../../lib/navigation/NavigationService'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { ScreenInView } from './ScreenInView'

type ScreenNavigation = Navigator & {
  addListener(event: 'focus' | 'blur', callback: () => void): () => void
  isFocused?(): boolean
}

/** `Params` are those of the route. */
export type ScreenProps<Params extends object = object> = {
  /** Without it the screen never learns that it is in view. */
  navigation?: ScreenNavigation
  route?: { params?: Params }
  /** The app restarts by itself only when the reader has closed the screen. */
  enablePostponeAction?: boolean
}

type ExitAlert = {
  title?: string
  message: string
  /** After the one that ends the app. */
  buttons?: AlertButton[]
  params?: AlertRequest['options']
  resolve?: () => void
}

/** Header builders call it with a navigator's properties, or with nothing. */
export function getNavigationParams<Params extends object>(props: ScreenProps<Params> = {}): Partial<Params> {
  return props.route?.params ?? {}
}

/** What its question is about. */
const EXIT = 'exit'

export class NavigationBaseScreen<
  Props extends ScreenProps = ScreenProps,
  State extends object = object,
> extends ScreenInView<Props, State> {
  /** Answers a restart that has asked while the screen was in view. */
  postponedAction?: () => void
  /** Pictures and pages that open above an article lead back to it. */
  #letRestart?: () => void
  orientationListenerId?: ListenerId
  connectivityListener?: ListenerId
  postponePromiseListener?: ListenerId
  private backKey?: NativeEventSubscription
  /** The device is held like that, as far as the screen has heard. */
  #orientation = DeviceUtils.getCurrentOrientation()

  // Those of the derived class
  readonly onHandleBackButton = () => this.handleBackButton()
  readonly onOrientationListener = (orientation: string) => this.orientationListener(orientation)
  readonly onHandleConnectivityChange = (connection: AppEvents['ON_CONNECTIVITY_CHANGE']) =>
    this.handleConnectivityChange(connection)

  constructor(props: Props, state = {} as State) {
    super(props)
    this.state = state
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    this.removeScreenListeners()
    this.#letRestart?.()
  }

  /** Answers often come when the screen has gone. They change nothing then, and the callback isn't called. */
  override setState<Key extends keyof State>(
    state: Parameters<Component<Props, State>['setState']>[0] | Pick<State, Key>,
    callback?: () => void,
  ): void {
    if (this.isScreenMounted()) super.setState(state, callback)
  }

  forceState(state: Parameters<Component<Props, State>['setState']>[0], callback?: () => void): void {
    super.setState(state, callback)
  }

  /** The screen's name for the trackers. */
  getTag(): string {
    return 'NavigationBaseScreen'
  }

  log(_message: string): void {}

  trackScreen(): void {
    trackCustomFirebaseScreen(this.getTag())
  }

  override didFocus(): void {
    this.trackScreen()
    this.backKey = BackHandler.addEventListener('hardwareBackPress', this.onHandleBackButton)
    this.orientationListenerId = EventRegister.on('ON_ORIENTATION_CHANGE', ({ orientation }) =>
      this.onOrientationListener(orientation),
    )
    this.connectivityListener = EventRegister.on('ON_CONNECTIVITY_CHANGE', this.onHandleConnectivityChange)
    if (this.props.enablePostponeAction) this.#letRestart ??= holdRestart()
    this.postponePromiseListener = EventRegister.on('ON_POSTPONE_ACTION', ({ resolve }) => {
      if (this.props.enablePostponeAction) this.postponedAction = resolve
      else resolve()
    })
    super.didFocus()
    this.#catchUp()
    networkReturn.tell()
    askUnanswered()
  }

  /** The device may have been turned while another screen covered this one. */
  #catchUp() {
    const orientation = DeviceUtils.getCurrentOrientation()
    if (orientation && orientation !== this.#orientation) this.onOrientationListener(orientation)
  }

  override willBlur(): void {
    this.consumePostponedAction()
    this.#orientation = DeviceUtils.getCurrentOrientation()
    this.removeScreenListeners()
    // Another screen opens, such as a story that a notice leads to: nobody has asked to leave that.
    EventRegister.emit('WITHDRAW_ALERT', { subject: EXIT })
    super.willBlur()
  }

  removeScreenListeners(): void {
    EventRegister.rm(this.postponePromiseListener)
    EventRegister.rm(this.orientationListenerId)
    EventRegister.rm(this.connectivityListener)
    this.backKey?.remove()
  }

  handleConnectivityChange(_connection: AppEvents['ON_CONNECTIVITY_CHANGE']): void {}

  orientationListener(_orientation: string): void {}

  consumePostponedAction(): void {
    const action = this.postponedAction
    this.postponedAction = undefined
    action?.()
  }

  /** True: the press does nothing else. */
  handleBackButton(): boolean {
    return true
  }

  /** Asks before the back key ends the app. Only Android has that key. */
  closeAlert(): void {
    if (!PlatformUtils.isAndroid()) return
    if (isVmAddon()) {
      this.closeApp()
      return
    }
    const cancel = { text: strings('btn_cancel'), onPress() {} }
    this.showAlert({
      message: strings('msg_exit_application'),
      buttons: [cancel],
      params: { subject: EXIT },
    })
  }

  async showAlert({ title = '', message, buttons = [], params = {}, resolve }: ExitAlert): Promise<void> {
    const end = {
      text: strings('btn_ok'),
      onPress: () => {
        this.closeApp()
        resolve?.()
      },
    }
    CustomAlert.alert(title, message, [end, ...buttons], { cancelable: false, ...params })
  }

  closeApp(): void {
    BackHandler.exitApp()
  }
}
