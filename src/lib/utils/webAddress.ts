/** What the in-app browser makes of an address that it is given: many are typed by hand in drawers and pages. */
import { nameOf } from '../../host/launch/sites'
import { getMainPSetup } from '../core/Services'
import { NetworkUtils } from './NetworkUtils'
import { StringUtils } from './StringUtils'
import { isPdf } from './strings/addresses'
import { WebUtils } from './WebUtils'

/** Nothing for an address that can't be repaired. */
export function readWebAddress(given: string): { url: string; external: boolean } | undefined {
  const text = nameOf(given.trim())
  const isMarked = WebUtils.isExternalUrl(text)
  const leavesApp = text.startsWith('http://') && getMainPSetup().openHttpLinkOnExternalBrowser
  const url = repair(isMarked ? withoutMark(text) : text)
  return StringUtils.isUrl(url) ? { url, external: isMarked || leavesApp || isPdf(url) } : undefined
}

function withoutMark(url: string): string {
  return StringUtils.removeParams(url.replace(/^xhttp/, 'http'), ['xhttp', 'xhttps'])
}

function repair(url: string): string {
  const bare = StringUtils.isUrl(url) ? url : url.replace(/^https?:\/\//, '')
  return /^http/i.test(bare) ? bare : NetworkUtils.addDefaultProtocol(bare)
}
