/**
 * Whether a server may get what the reader has entrusted to the app. Anybody can write a link that names a server, or lead
 * a web view to a page, and any server can say of itself what it likes: stored logins go only to servers that pass this
 * test. All others get a login of their own, see `LoginStatus.ofPaper`.
 */
import { memoize } from 'es-toolkit'
import { sentAddress } from '../../host/http/sentAddress'
import { app } from '../core/AppValues'
import { NetworkUtils } from './NetworkUtils'
import { serviceDomainOf } from './strings/serverDomains'

/** A build setting for papers on domains of their own: hosts, separated by commas. */
const TRUSTED_HOSTS: string = import.meta.env.VITE_TRUSTED_HOSTS ?? ''

/** Those of the papers that the reader has opened, and others that his own paper has named. `PublicationsManager` knows them. */
export const readersServers = { list: (): readonly string[] => [], named: (): readonly string[] => [] }

/** The address may lack its protocol. Stored publications count as soon as they are loaded. */
export function isTrustedServer(address: string): boolean {
  const server = serverAt(address)
  if (!server) return false
  const { origin, host, hostname, port } = server
  if (serviceDomainOf(hostname) && port === '') return true
  if (TRUSTED_HOSTS.split(',').some(known => serverAt(known)?.host === host)) return true
  return [app.server, ...readersServers.list()].some(known => originOf(known) === origin)
}

/**
 * Only a link has led there: who reads that server's papers is on a visit. Nothing of his own lies around them, and they take
 * nothing from it.
 */
export function isStrangers(address: string): boolean {
  const origin = originOf(address)
  return (
    origin !== undefined &&
    !isTrustedServer(address) &&
    !readersServers.named().some(known => originOf(known) === origin)
  )
}

/** Scheme, host and port: another port is another server. undefined for what is no server's address. */
export function originOf(address: string): string | undefined {
  return serverAt(address)?.origin
}

function serverAt(address: string): URL | undefined {
  return address.trim() ? readServer(NetworkUtils.addDefaultProtocol(address.trim())) : undefined
}

/** Whoever asks for the paper in view asks for its server, which every item of the news does. */
const readServer = memoize((url: string): URL | undefined => {
  if (!URL.canParse(url)) return undefined
  const server = new URL(sentAddress(url))
  return /^https?:$/.test(server.protocol) ? server : undefined
})
