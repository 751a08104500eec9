/** A page on which readers choose the side to start on: the printed edition or the news. */
import type { ReactNode } from 'react'
import { getActivePSetup, getUserSettings } from '../../lib/core/Services'
import type { Navigator } from '../../lib/navigation/NavigationService'
import { hasNews, SIDES } from '../../lib/navigation/sides'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../../views/shared/screen/NavigationBaseScreen'
import { SafeAreaWebView } from '../../views/shared/screen/SafeAreaWebView'
import type { WebViewMessage } from '../../views/shared/webview/WebViewMessage'

type SelectionScreenProps = ScreenProps<{
  onSelect?: (navigation: Navigator | undefined, navigatorName: string) => void
}>

export class SelectionScreen extends NavigationBaseScreen<SelectionScreenProps> {
  /** The app starts on the side that is chosen next until the reader chooses anew. */
  private remember = false

  /** What the same message says of remembering counts for later ones only. */
  readonly _onMessage = ({ mode, remember }: WebViewMessage): void => {
    if (mode === 'rss') this._rssClicked()
    if (mode === 'epaper') this._editionClicked()
    if (remember !== undefined) this.remember = remember === true
  }

  override getTag(): string {
    return 'App Mode Selection'
  }

  override handleBackButton(): boolean {
    super.handleBackButton()
    this.closeApp()
    return true
  }

  override render(): ReactNode {
    const uri = NetworkUtils.addDefaultProtocol(getActivePSetup().appModeSelectionPageURL)
    return (
      <SafeAreaWebView source={{ uri }} onLocal={ignore} onMessage={this._onMessage} onMissing={this.#goOn} />
    )
  }

  /** On the side on which the reader would start without the page. */
  readonly #goOn = (): void => {
    this._select(getUserSettings().startInRss && hasNews() ? SIDES.news : SIDES.printedEdition)
  }

  _rssClicked(): void {
    if (this.remember) getUserSettings().setRssAsStartupMode()
    this._select(SIDES.news)
  }

  _editionClicked(): void {
    if (this.remember) getUserSettings().setFolivoxAsStartupMode()
    this._select(SIDES.printedEdition)
  }

  _select(navigator: string): void {
    getNavigationParams(this.props).onSelect?.(this.props.navigation, navigator)
  }
}

function ignore(): void {}
