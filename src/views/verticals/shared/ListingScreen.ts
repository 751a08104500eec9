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
  #isTrying = false

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    this.#endWait?.()
    this.#giveFocusBack()
  }

  /** `load` has ended, with an error or without: as long as there is no answer, it runs again when the network may be back. */
  protected tryUntilAnswered(load: () => Promise<void>, error?: unknown): void {
    if (error && !isRefused(error)) {
      if (this.isScreenMounted()) this.#endWait ??= networkReturn.wait(() => this.#tryAgain(load))
      return
    }
    this.#endWait?.()
    this.#endWait = undefined
  }

  /** One at a time: the answer to an older question would take back that to a newer one. */
  async #tryAgain(load: () => Promise<void>): Promise<void> {
    if (this.#isTrying) return
    this.#isTrying = true
    await load().finally(() => {
      this.#isTrying = false
    })
  }

  override handleBackButton(): boolean {
    this.props.navigation?.dispatch(CommonActions.goBack())
    return super.handleBackButton()
  }
}
