import { CommonActions } from '@react-navigation/native'
import { keepKeyFocus } from '../../../host/keys/keepKeyFocus'
import { NavigationBaseScreen, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'

/** A screen of the listings: Back leads one step back among them, and at their start out of them. */
export class ListingScreen<
  Props extends ScreenProps = ScreenProps,
  State extends object = object,
> extends NavigationBaseScreen<Props, State> {
  /** To what has led here. */
  readonly #giveFocusBack = keepKeyFocus()

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    // Once the screen behind is in view again.
    setTimeout(this.#giveFocusBack)
  }

  override handleBackButton(): boolean {
    this.props.navigation?.dispatch(CommonActions.goBack())
    return super.handleBackButton()
  }
}
