/** A screen of a navigator that knows whether it is in view. */
import { Component } from 'react'
import { tabFromTop } from '../../../host/keys/tabFromTop'
import type { ScreenProps } from './NavigationBaseScreen'

export const ScreenState = {
  FOCUSED: 'focused',
  UNFOCUSED: 'unfocused',
  /** Has not been in view yet. */
  MOUNTED: 'mounted',
  UNMOUNTED: 'unmounted',
} as const

export class ScreenInView<Props extends ScreenProps = ScreenProps, State = object> extends Component<
  Props,
  State
> {
  currentScreenState?: (typeof ScreenState)[keyof typeof ScreenState]
  private endListeners: (() => void)[] = []

  override componentDidMount(): void {
    const { navigation } = this.props
    if (navigation) {
      this.endListeners = [
        navigation.addListener('focus', () => {
          if (!this.hasScreenFocus()) this.didFocus()
        }),
        navigation.addListener('blur', () => this.willBlur()),
      ]
    }
    this.currentScreenState = ScreenState.MOUNTED
  }

  /** Once it is mounted, for a screen that comes in a file of its own: perhaps it has missed the event. */
  protected catchUpOnFocus(): void {
    if (this.props.navigation?.isFocused?.()) this.didFocus()
  }

  override componentWillUnmount(): void {
    if (this.hasScreenFocus()) this.willBlur()
    for (const end of this.endListeners.splice(0)) end()
    this.currentScreenState = ScreenState.UNMOUNTED
  }

  didFocus(): void {
    this.currentScreenState = ScreenState.FOCUSED
    tabFromTop()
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
}
