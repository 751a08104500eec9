/** The side of the printed edition: one screen of the root, with screens of its own. */
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { updateFolivoxStartupParams } from '../../lib/core/StartupParams'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { Bars } from '../../views/shared/screen/Bars'
import { getNavigationParams, type ScreenProps } from '../../views/shared/screen/NavigationBaseScreen'
import { VelmoraSafeAreaView } from '../../views/shared/screen/SafeArea'
import { StyleUtils } from '../../views/shared/screen/StyleUtils'
import { NavigatorBaseScreen } from '../screens/NavigatorBaseScreen'
import { FolivoxNavigator } from './FolivoxNavigator'
import { readerKeys } from './readerKeys'

/**
 * Wraps the navigator of the printed edition as one screen of the root and ties it to the rest of
 * the app. What the news feed asks for is stored while the component is constructed, before its
 * navigator renders; the tab goes down as a property instead. Gaining and losing the focus switch
 * the reader's keys and set the colours of the bars. A forced change of the configuration draws
 * everything anew.
 */
type FolivoxProps = ScreenProps<{
  /** The news feed has opened it, with what it wants to see. */
  isFromRss?: boolean
  issue?: string
  edition?: string
  /** Of the options page, to open at once. */
  tab?: string
}>

export class FolivoxComponent extends NavigatorBaseScreen<FolivoxProps> {
  protected override readonly className = 'FolivoxComponent'
  // A setup that asks for others restarts the app.
  override readonly state = { screen: GlobalConfig.getFolivoxScreenVersion() }
  #updateListener?: ListenerId

  constructor(props: FolivoxProps) {
    super(props)
    // Not left until mounting: the screens inside mount before this component does and would miss
    // the issue.
    this._setFolivoxStartupParams()
  }

  override componentDidMount(): void {
    super.componentDidMount()
    readerKeys.followSide(false)
    // The new drawing is handed to the hint as its callback. It picks up new colours, while the
    // screen version stays as it was read at construction.
    this.#updateListener = EventRegister.on('CONFIG_FORCE_UPDATE', ({ message }) =>
      this.showHint(message, () => this.forceUpdate()),
    )
  }

  override didFocus(): void {
    super.didFocus()
    // False means that the side is in front, true that another screen of the root covers it.
    readerKeys.followSide(false)
    PlatformUtils.colorBars(StyleUtils.getFolivoxStatusBarColor(), StyleUtils.getFolivoxNavigationBarColor())
    EventRegister.emit('FOLIVOX_DID_FOCUS')
  }

  override willBlur(): void {
    super.willBlur()
    readerKeys.followSide(true)
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    // Otherwise a later change of the configuration would reach a component that is gone.
    EventRegister.rm(this.#updateListener)
  }

  _setFolivoxStartupParams(): void {
    const { isFromRss, issue, edition } = getNavigationParams(this.props)
    // Both are passed even when undefined, which clears an issue or edition left from an earlier
    // start. Opened by anybody else, the side leaves the parameters alone.
    if (isFromRss) updateFolivoxStartupParams({ issue, edition })
  }

  override render() {
    const { screen } = this.state
    // Read at each drawing and not kept in the state, so that a forced update shows the new ones.
    const statusBarColor = StyleUtils.getFolivoxStatusBarColor()
    const navigationBarColor = StyleUtils.getFolivoxNavigationBarColor()
    return (
      <>
        <VelmoraSafeAreaView backgroundColor={statusBarColor}>
          <FolivoxNavigator startupFolivoxScreen={screen} tab={getNavigationParams(this.props).tab} />
        </VelmoraSafeAreaView>
        <Bars statusBarColor={statusBarColor} navigationBarColor={navigationBarColor} />
      </>
    )
  }
}
