/** A page of the paper that explains the system's question about tracking, before the system asks it. */
import type { ReactNode } from 'react'
import { API } from '../../lib/core/API'
import { FolivoxAJAX } from '../../lib/core/FolivoxAJAX'
import { getActivePSetup } from '../../lib/core/Services'
import { StringUtils } from '../../lib/utils/StringUtils'
import type { UrlSegments } from '../../lib/utils/strings/addresses'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../shared/screen/NavigationBaseScreen'
import { SafeAreaWebView } from '../shared/screen/SafeAreaWebView'

type PreMessageProps = ScreenProps<{
  /** The reader has said no before. */
  userChoiceDenied: boolean
  /** Told whether he wants to go on. */
  onClose: (proceed: boolean) => void
}>

const CLOSE = 'xc_close'

export class PreAppTrackingTransparencyMessageScreen extends NavigationBaseScreen<PreMessageProps> {
  override getTag(): string {
    return 'Pre App Tracking Transparency Message'
  }

  readonly onLocal = ({ domain, getParams }: UrlSegments): void => {
    if (domain === CLOSE) this.#close(getParams.proceed === '1')
  }

  /** A page that can't be had must not keep anybody from the paper. */
  readonly #onError = (): void => this.#close(false)

  #close(proceed: boolean): void {
    getNavigationParams(this.props).onClose?.(proceed)
  }

  override render(): ReactNode {
    const { userChoiceDenied } = getNavigationParams(this.props)
    const uri = StringUtils.appendParams(FolivoxAJAX.baseUrl(getActivePSetup()), {
      ...API.getDefaultParams(),
      ...FolivoxAJAX.getDefaultGETParams(getActivePSetup()),
      action: 'preATTMessage',
      denied: userChoiceDenied ? '1' : undefined,
    })
    return <SafeAreaWebView source={{ uri }} onLocal={this.onLocal} onMissing={this.#onError} />
  }
}
