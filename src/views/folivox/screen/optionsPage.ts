/** The options page comes from the paper's server, unless the paper has one within the app. A small paper has none. */
import { getActivePSetup } from '../../../lib/core/Services'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'

export function hasOptionsPage(): boolean {
  const { showNativeOptionsPage, showNativeOptionsPageFallbackUrl, optionspageConfig } = getActivePSetup()
  return Boolean(showNativeOptionsPage || showNativeOptionsPageFallbackUrl || optionspageConfig?.getBaseURL())
}

/** For people who can't see. The newsstand has no such page. */
export function hasAccessiblePage(): boolean {
  const { showNativeOptionsPage, showNativeOptionsPageFallbackUrl } = getActivePSetup()
  return !showNativeOptionsPage && !showNativeOptionsPageFallbackUrl
}

export function isOptionsPageReachable(): boolean {
  if (!hasOptionsPage()) return false
  const { showNativeOptionsPage, showNativeOptionsPageFallbackUrl } = getActivePSetup()
  return NetworkUtils.isOnline() || Boolean(showNativeOptionsPage && !showNativeOptionsPageFallbackUrl)
}
