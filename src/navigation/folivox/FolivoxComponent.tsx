/** The side of the printed edition: one screen of the root, with screens of its own. */
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { updateFolivoxStartupParams } from '../../lib/core/StartupParams'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { Bars } from '../root/Bars'
import { VelmoraSafeAreaView } from '../root/SafeArea'
import { StyleUtils } from '../root/StyleUtils'
import { getNavigationParams, type ScreenProps } from '../screens/NavigationBaseScreen'
import { NavigatorBaseScreen } from '../screens/NavigatorBaseScreen'
import { FolivoxNavigator } from './FolivoxNavigator'

type FolivoxProps = ScreenProps<{
  /** The news feed has opened it, with what it wants to see. */
  isFromRss: boolean
  issue: string
  edition: string
}>

export class FolivoxComponent extends NavigatorBaseScreen<FolivoxProps> {
  protected override readonly className = 'FolivoxComponent'
  // A setup that asks for others restarts the app.
  readonly #screen = GlobalConfig.getFolivoxScreenVersion()
  readonly #statusBarColor = StyleUtils.getFolivoxStatusBarColor()
  readonly #navigationBarColor = StyleUtils.getFolivoxNavigationBarColor()
  #updateListener?: ListenerId

  constructor(props: FolivoxProps) {
    super(props)
    const { isFromRss, issue, edition } = getNavigationParams(props)
    if (isFromRss) updateFolivoxStartupParams({ issue, edition })
  }

  override componentDidMount(): void {
    super.componentDidMount()
    this.#updateListener = EventRegister.on('CONFIG_FORCE_UPDATE', ({ message }) =>
      this.showHint(message, () => this.forceUpdate()),
    )
  }

  override didFocus(): void {
    super.didFocus()
    PlatformUtils.colorBars(this.#statusBarColor, this.#navigationBarColor)
    EventRegister.emit('FOLIVOX_DID_FOCUS')
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.rm(this.#updateListener)
  }

  override render() {
    return (
      <>
        <VelmoraSafeAreaView backgroundColor={this.#statusBarColor}>
          <FolivoxNavigator startupFolivoxScreen={this.#screen} />
        </VelmoraSafeAreaView>
        <Bars statusBarColor={this.#statusBarColor} navigationBarColor={this.#navigationBarColor} />
      </>
    )
  }
}
