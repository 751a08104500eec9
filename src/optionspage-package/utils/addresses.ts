import { URI } from '../../lib/newsstand/URI'
import { messageOf } from '../../lib/utils/messageOf'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { serviceDomainOf } from '../../lib/utils/strings/serverDomains'
import { log } from './log'

/** An address that is none has no parts. */
export function segmentURL(url: string): URI {
  const uri = new URI()
  try {
    uri.parse(url)
  } catch (error) {
    log.warning(messageOf(error))
  }
  return uri
}

/** A name that the address has already keeps its place and takes the new value. Fails for what is no address. */
export function addParamsToURL(url: string, params: Record<string, unknown> = {}): string {
  const address = new URL(url)
  for (const [name, value] of Object.entries(params)) address.searchParams.set(name, String(value))
  return address.href
}

/** Papers name their servers with or without a protocol. */
export const addProtocol = (url = ''): string => NetworkUtils.addDefaultProtocol(url, true)

/** Whether a host is one of the papers' servers, or that of the reference. */
export function isVelmoraDomain(domain: string, referenceURL?: string): boolean {
  if (serviceDomainOf(domain)) return true
  return Boolean(referenceURL) && domain === segmentURL(referenceURL ?? '').getDomain()
}
