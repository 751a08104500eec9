/** Turns what a web view shall show into what a frame takes. */
import { localImages } from '../images/LocalImages.ts'
import { offline } from '../offline/Offline.ts'
import bridge from './bridge.js?raw'
import { pageText } from './pageText.ts'
import type { HtmlSource, WebViewSource } from './WebView.tsx'

/** A document's whole text and where it has come from, or an address that the frame loads by itself. */
export type FrameContent = { text: string; url: string } | { src: string }

const NO_PLACE = 'about:blank'
/** Anything before the document type would put the browser into its old way of laying pages out. */
const DOCTYPE = /^(?:\s|<!--(?:(?!-->).)*-->)*<!doctype[^>]*>/is

/** Old scripts ask for others by plain http unless their own page has come by https. A text has come by neither. */
const SECURELY =
  location.protocol === 'https:'
    ? '<meta http-equiv="Content-Security-Policy" content="upgrade-insecure-requests">'
    : ''

/** Held sideways, iPhones enlarge the letters of texts by more than half, whatever size the reader has chosen. */
const EXACT_LETTERS =
  '<style>@supports (-webkit-touch-callout: none) { html { -webkit-text-size-adjust: 100% } }</style>'

/** Texts hold the scripts that run before their own. */
export async function frameContent(source: WebViewSource, earlyScripts: string[]): Promise<FrameContent> {
  if ('html' in source) return asDocument(await withLocalFiles(source), source.baseUrl, earlyScripts, false)
  const { uri, headers } = source
  const page = headers && (await fetchPage(uri, headers, earlyScripts))
  if (page) return page
  if (uri.startsWith(`${location.origin}/`)) await offline.guardIsSettled()
  return { src: uri }
}

/** A text without its pictures is better than none. */
const withLocalFiles = ({ html, folders }: HtmlSource) => localImages.embed(html, folders).catch(() => html)

/** A frame sends no headers of ours. Where the other side doesn't allow scripts to do it, the page goes without. */
async function fetchPage(
  uri: string,
  headers: Record<string, string>,
  earlyScripts: string[],
): Promise<FrameContent | undefined> {
  const answer = await askWithHeaders(uri, headers).catch(() => undefined)
  if (!answer?.headers.get('Content-Type')?.startsWith('text/html')) return undefined
  return asDocument(await pageText(answer), answer.url, earlyScripts, true)
}

/** The headers are for this server: where it leads to another one, they stay behind, and the frame goes there alone. */
async function askWithHeaders(uri: string, headers: Record<string, string>): Promise<Response | undefined> {
  const answer = await fetch(uri, { headers, redirect: 'manual' })
  if (answer.type !== 'opaqueredirect') return answer
  const { url } = await fetch(uri)
  return new URL(url).origin === new URL(uri).origin ? fetch(url, { headers, redirect: 'error' }) : undefined
}

/** With the bridge as the first script. */
function asDocument(html: string, baseUrl = NO_PLACE, earlyScripts: string[], isPage: boolean): FrameContent {
  const apps = [location.origin.replace(/:\d+$/, '')]
  const text = { app: location.origin, scripts: earlyScripts, isPage }
  const values = [apps, text].map(value => JSON.stringify(value).replaceAll('<', '\\u003c')).join()
  const base = baseUrl.replaceAll('&', '&amp;').replaceAll('"', '&quot;')
  const [doctype = ''] = html.match(DOCTYPE) ?? []
  const head = `${SECURELY}${EXACT_LETTERS}<script>(${bridge})(${values})</script><base href="${base}">`
  // The bridge leads them to their pages.
  const body = html.slice(doctype.length).replace(/<iframe(?=\s)/gi, '$& loading=lazy')
  return { text: doctype + head + body, url: baseUrl }
}
