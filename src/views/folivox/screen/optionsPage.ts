/** The options page comes from the paper's server, unless the paper has one within the app. */
import { getActivePSetup } from '../../../lib/core/Services'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'

export function isOptionsPageReachable(): boolean {
  const { showNativeOptionsPage, showNativeOptionsPageFallbackUrl } = getActivePSetup()
  return NetworkUtils.isOnline() || Boolean(showNativeOptionsPage && !showNativeOptionsPageFallbackUrl)
}
