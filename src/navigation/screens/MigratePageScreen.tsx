/** A page on which the paper tells of its move, to another app for example. The page itself leads on. */
import type { ReactNode } from 'react'
import { API } from '../../lib/core/API'
import { StringUtils } from '../../lib/utils/StringUtils'
import type { UrlSegments } from '../../lib/utils/strings/addresses'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../../views/shared/screen/NavigationBaseScreen'
import { SafeAreaWebView } from '../../views/shared/screen/SafeAreaWebView'

type MigratePageProps = ScreenProps<{ pSetup?: string; machine?: string; onClose?: () => void }>

const CLOSE = 'xc_close'

export class MigratePageScreen extends NavigationBaseScreen<MigratePageProps> {
  override getTag(): string {
    return 'Migrate Page'
  }

  /**
   * The domain must be exactly the close command; other local addresses do nothing here.
   */
  readonly _onLocal = ({ domain }: UrlSegments): void => {
    if (domain === CLOSE) this.#goOn()
  }

  /**
   * The way on for both cases: the page asks to be closed, or it is missing. Without an onClose in
   * the parameters nothing happens.
   */
  readonly #goOn = (): void => {
    getNavigationParams(this.props).onClose?.()
  }

  override render(): ReactNode {
    const { pSetup, machine } = getNavigationParams(this.props)
    // pSetup stands after the defaults and replaces theirs, even when the route gave none. The
    // machine isn't a parameter of the page; it goes into the base address.
    const params = { ...API.getDefaultParams(), pSetup, action: 'migrate' }
    const uri = StringUtils.appendParams(API.baseUrl(machine), params)
    return <SafeAreaWebView source={{ uri }} onLocal={this._onLocal} onMissing={this.#goOn} />
  }
}
