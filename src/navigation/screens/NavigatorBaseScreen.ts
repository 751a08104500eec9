/** What the two sides of the app share: the printed edition's and the news feed's. Each is a screen of the root. */
import { Component } from 'react'
import { HintOverlay } from '../../views/shared/hint/HintOverlay'
import { type ScreenProps, ScreenState } from './NavigationBaseScreen'

/** Milliseconds. */
const HINT_TIME = 3000

export class NavigatorBaseScreen<Props extends ScreenProps = ScreenProps, State = object> extends Component<
  Props,
  State
> {
  currentScreenState?: (typeof ScreenState)[keyof typeof ScreenState]
  /** Of the derived class. Built code has other names. */
  protected readonly className: string = 'NavigatorBaseScreen'
  private endListeners: (() => void)[] = []

  override componentDidMount(): void {
    const { navigation } = this.props
    if (navigation) {
      this.endListeners = [
        navigation.addListener('focus', () => this.didFocus()),
        navigation.addListener('blur', () => this.willBlur()),
      ]
    }
    this.currentScreenState = ScreenState.MOUNTED
  }

  override componentWillUnmount(): void {
    if (this.hasScreenFocus()) this.willBlur()
    for (const end of this.endListeners.splice(0)) end()
    this.currentScreenState = ScreenState.UNMOUNTED
  }

  getTag(): string {
    return 'NavigatorBaseScreen'
  }

  log(_message: string): void {}

  didFocus(): void {
    this.currentScreenState = ScreenState.FOCUSED
  }

  willBlur(): void {
    this.currentScreenState = ScreenState.UNFOCUSED
  }

  hasScreenFocus(): boolean {
    return this.currentScreenState === ScreenState.FOCUSED
  }

  isScreenMounted(): boolean {
    return this.currentScreenState !== ScreenState.UNMOUNTED
  }

  /** Over the whole app, also when the reader has seen it before. */
  showHint(hint: string, onHide: () => void): void {
    const config = { hint, key: `hint_${this.className}`, autoHideTime: HINT_TIME, showAlways: true }
    HintOverlay.show({ config, onHide })
  }
}
