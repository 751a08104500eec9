/**
 * The domains of the papers' servers. Under the first, each paper has a host in one of two forms: "paper.state.type"
 * and the domain by http, "paper-state-type" and the domain by https.
 */
import { HTTP_DOMAIN_SEPARATOR, HTTPS_DOMAIN_SEPARATOR } from '../NetworkUtils'
import { getUrlInfo } from './addresses'

/** Build settings: the domain of the papers' own hosts, and the service's second domain. */
export const SERVER_DOMAIN: string = import.meta.env.VITE_SERVER_DOMAIN || 'papers.example'
export const SECOND_SERVER_DOMAIN: string =
  import.meta.env.VITE_SECOND_SERVER_DOMAIN || 'paperservice.example'

export type DomainParts = {
  paper: string
  /** Two letters in the United States, three elsewhere. */
  state: string
  type: string
  /** The server domain. */
  trailer: string
}

/** Both parts or none. */
export type NotificationEmail = { pSetup?: string; server?: string }

const DOTTED_HOST = new RegExp(`\\w+\\.[A-Za-z]+\\.[A-Za-z\\d.]*${escapeDots(SERVER_DOMAIN)}`)
const HTTP_LINKS = new RegExp(`http://[A-Za-z\\d.]+\\.${escapeDots(SERVER_DOMAIN)}`, 'g')
const DOMAINS = [SERVER_DOMAIN, SECOND_SERVER_DOMAIN].map(escapeDots).join('|')

/** The one of the two that a host lies under. */
export function serviceDomainOf(host: string): string | undefined {
  return [SERVER_DOMAIN, SECOND_SERVER_DOMAIN].find(domain => host.endsWith(`.${domain}`))
}

/** A host of the service, or the one that the app was launched with. */
export function isKnownHost(host: string, appServer: string): boolean {
  return serviceDomainOf(host) !== undefined || (host !== '' && host === getUrlInfo(appServer).domain)
}

/** "pSetup@server": what a reader can set to make the app open another paper. */
export function parseNotificationEmail(text: string, appServer: string): NotificationEmail {
  const [pSetup, server] = text.split('@')
  return pSetup && server && isKnownHost(server, appServer) ? { pSetup, server } : {}
}

export function isVelmoraHTTPDomain(url: string): boolean {
  if (!url.includes(`.${SERVER_DOMAIN}`) || url.startsWith('https://')) return false
  return url.startsWith('http://') || DOTTED_HOST.test(url)
}

export function getVelmoraDomainSeparator(url: string): string {
  return isVelmoraHTTPDomain(url) ? HTTP_DOMAIN_SEPARATOR : HTTPS_DOMAIN_SEPARATOR
}

/** Empty parts for an address that is no paper's host, or has no protocol. */
export function splitPaperHost(url: string): DomainParts {
  const separator = escapeDots(getVelmoraDomainSeparator(url))
  const form = new RegExp(`^https?://(.*)${separator}([A-Za-z]{2,3})${separator}(.*).(${DOMAINS})`)
  const [, paper = '', state = '', type = '', trailer = ''] = url.match(form) ?? []
  return { paper, state, type, trailer }
}

/** Turns the dotted host of a paper into the other form, with https. */
export function convertFolivoxDomainToHTTPS(url: string): string {
  if (!url.includes(`.${SERVER_DOMAIN}`) || url.startsWith('https://')) return url
  const address = url.replace('http://', '')
  const end = address.indexOf(`.${SERVER_DOMAIN}`)
  return `https://${address.slice(0, end).replaceAll('.', '-')}${address.slice(end)}`
}

/** The same for each link in a text. */
export function secureServerLinks(text = ''): string {
  return text.replace(HTTP_LINKS, convertFolivoxDomainToHTTPS)
}

function escapeDots(text: string): string {
  return text.replaceAll('.', '\\.')
}
