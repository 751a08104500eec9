/** Which servers are the paper's own. Its secrets, such as the headers that open its pages, are for them alone. */
import { getActivePSetup } from '../core/Services'
import { isTrustedServer, originOf } from './trustedServer'

/** Country domains under which names are given out, as in "paper.co.uk". */
const REGISTRY = /\.(?:ac|co|com|edu|gov|ne|net|or|org)\.\w{2}$/
const IS_NUMBER = /^[\d.]+$|^\[/

/** A paper names a few of its servers in its setup: what lies under the same domain is its own too. */
export function isOwnServer(address: string): boolean {
  const { machine, originalMachine, siteDomain, landingPageURL, optionspageConfig } = getActivePSetup()
  const named = [machine, originalMachine, siteDomain, landingPageURL, optionspageConfig?.getBaseURL()]
  const site = siteOf(address)
  return isTrustedServer(address) || (site !== '' && named.some(own => siteOf(own ?? '') === site))
}

function siteOf(address: string): string {
  const origin = originOf(address)
  if (origin === undefined) return ''
  const { hostname } = new URL(origin)
  if (IS_NUMBER.test(hostname)) return hostname
  return hostname
    .split('.')
    .slice(REGISTRY.test(hostname) ? -3 : -2)
    .join('.')
}
