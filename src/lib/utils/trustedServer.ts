/**
 * Whether a server may get what the reader has entrusted to the app. Anybody can write a link that names a server, or
 * lead a web view to a page: logins and preferences go only to servers that pass this test.
 */
import { getAppServer } from '../core/AppValues'
import { getPublicationsManager } from '../core/Services'
import { NetworkUtils } from './NetworkUtils'
import { SECOND_SERVER_DOMAIN, SERVER_DOMAIN } from './strings/serverDomains'

/** A build setting for papers on domains of their own: hosts, separated by commas. */
const TRUSTED_HOSTS: string = import.meta.env.VITE_TRUSTED_HOSTS ?? ''

/** The address may lack its protocol. Stored publications count as soon as they are loaded. */
export function isTrustedServer(address: string): boolean {
  const host = hostOf(address)
  if (!host) return false
  if ([SERVER_DOMAIN, SECOND_SERVER_DOMAIN].some(domain => host.endsWith(`.${domain}`))) return true
  const publications = getPublicationsManager().getPublications()
  const known = [getAppServer(), ...publications.map(one => one.getMachine()), ...TRUSTED_HOSTS.split(',')]
  return known.some(server => hostOf(server) === host)
}

function hostOf(address: string): string | undefined {
  const url = address && NetworkUtils.addDefaultProtocol(address.trim())
  if (!url || !URL.canParse(url)) return undefined
  const { protocol, hostname } = new URL(url)
  return /^https?:$/.test(protocol) ? hostname : undefined
}
