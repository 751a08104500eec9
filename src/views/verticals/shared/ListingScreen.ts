import { CommonActions } from '@react-navigation/native'
import { lendFocus } from '../../../host/modal/lendFocus'
import { NavigationBaseScreen, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'

/** A screen of the listings: Back leads one step back among them, and at their start out of them. */
export class ListingScreen<
  Props extends ScreenProps = ScreenProps,
  State extends object = object,
> extends NavigationBaseScreen<Props, State> {
  /** To what has led here. */
  readonly #giveFocusBack = lendFocus()

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    this.#giveFocusBack()
  }

  override handleBackButton(): boolean {
    this.props.navigation?.dispatch(CommonActions.goBack())
    return super.handleBackButton()
  }
}
