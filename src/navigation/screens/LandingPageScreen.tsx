/** The paper's page before its printed edition, until the reader has seen enough of it. */
import type { ReactNode } from 'react'
import { getMainPSetup, getUserSettings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import type { UrlSegments } from '../../lib/utils/strings/addresses'
import { NavigationBaseScreen, type ScreenProps } from '../../views/shared/screen/NavigationBaseScreen'
import { BaseWebView } from '../../views/shared/webview/BaseWebView'

type LandingPageProps = ScreenProps & {
  /** The route of the reader. */
  destinationScreen: string
}

const DONT_SHOW_AGAIN = 'xc_doNotShowLandingPageAnymore'
const CLOSE = 'xc_closeLandingPage'

export class LandingPageScreen extends NavigationBaseScreen<LandingPageProps> {
  override getTag(): string {
    return 'Landing Page'
  }

  _dontShowAgain(value: '0' | '1'): void {
    getUserSettings().setValue('landingPageDontShowAgain', value)
  }

  readonly onLocal = ({ domain, getParams }: UrlSegments): void => {
    const { navigation, destinationScreen } = this.props
    if (domain === CLOSE) NavigationService.default.navigate(navigation, destinationScreen)
    if (domain === DONT_SHOW_AGAIN) this._dontShowAgain(getParams.doNotShow === 'true' ? '1' : '0')
  }

  /** Without a network nothing else would lead on to the issues that are on the device. */
  readonly onError = (): void => {
    const { navigation, destinationScreen } = this.props
    NavigationService.default.reset(navigation, destinationScreen)
  }

  override render(): ReactNode {
    return (
      <BaseWebView
        kind="paperPage"
        source={{ uri: getMainPSetup().landingPageURL }}
        onLocal={this.onLocal}
        onMissing={this.onError}
      />
    )
  }
}
