import { CommonActions } from '@react-navigation/native'
import { lendFocus } from '../../../host/modal/lendFocus'
import { networkReturn } from '../../../host/network/networkReturn'
import { isRefused } from '../../../lib/verticals/events/eventRequests'
import { NavigationBaseScreen, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'

/** A screen of the listings: Back leads one step back among them, and at their start out of them. */
export class ListingScreen<
  Props extends ScreenProps = ScreenProps,
  State extends object = object,
> extends NavigationBaseScreen<Props, State> {
  /** To what has led here. */
  readonly #giveFocusBack = lendFocus()
  /** As long as a service owes an answer. */
  #endWait?: () => void

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    this.#endWait?.()
    this.#giveFocusBack()
  }

  /** `load` has ended, with an error or without: as long as there is no answer, it runs again when the network may be back. */
  protected tryUntilAnswered(load: () => Promise<void>, error?: unknown): void {
    if (error && !isRefused(error)) {
      if (this.isScreenMounted()) this.#endWait ??= networkReturn.wait(() => void load())
      return
    }
    this.#endWait?.()
    this.#endWait = undefined
  }

  override handleBackButton(): boolean {
    this.props.navigation?.dispatch(CommonActions.goBack())
    return super.handleBackButton()
  }
}
