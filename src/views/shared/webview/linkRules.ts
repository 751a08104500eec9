/** Where the links of a web document lead: to the app, out of it, to its web screen, or on in the same place. */
import { type DocumentKind, isAllowed } from '../../../host/webview/rights'
import type { LoadRequest } from '../../../host/webview/WebView'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { isPdf, type UrlSegments } from '../../../lib/utils/strings/addresses'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'
import { WebUtils } from '../../../lib/utils/WebUtils'

export type LinkHandlers = {
  /** The web view is a browser itself: web links load in place. */
  browser?: boolean
  /** Exactly these are refused. */
  ignoreUrls?: readonly string[]
  /**
   * Gets the commands that pages give the app, as "local://" addresses, and the address of the page, empty when it isn't
   * certain.
   */
  onLocal?(command: UrlSegments, sender: string): void
  /** Has the first chance at a web link; true means that it is done. */
  onLinkClicked?(url: string): boolean
  kind?: DocumentKind
  /** True for a redirect, which has to load in place. */
  onRedirect?(request: LoadRequest): boolean
}

/** In the addresses of pages from which a phone's files are uploaded: they need a real browser. */
const MOBILE_UPLOAD_FLAG: string = import.meta.env.VITE_MOBILE_UPLOAD_FLAG || 'mobileUpload=1'
const COMMENTS_SERVICE = 'viafoura'

/** What pages run in the app stands for commands of their own. */
const SCRIPTS = {
  clearStorage: 'clearStorage',
  "hybrid_openOptionTab('home')": 'openTabHome',
}

/** Commands with which a page only makes itself seen or unseen. */
const QUIET = /^setViewVisibility$|ad_loaded|closeInterstitial/

/** Tells the address that the app itself has opened. A text has none, only a base for its relative links. */
type IsFirst = (url: string) => boolean

/** Does what the link asks for, and tells whether the web view shall load it. */
export function followLink(request: LoadRequest, handlers: LinkHandlers, isFirst: IsFirst): boolean {
  const { url } = request
  if (handlers.ignoreUrls?.includes(url)) return false
  if (url === 'about:srcdoc') return true
  // A relative address in a text that has no place.
  if (url.startsWith(WebUtils.WEBVIEW_BASE_URL)) return false
  const mayLeave = isAllowed('leading', handlers.kind ?? 'text') || request.isByHand
  if (url.startsWith('local://')) {
    const command = readCommand(url)
    if (mayLeave || QUIET.test(command.domain)) handlers.onLocal?.(command, request.sender)
    return false
  }
  // A browser's pages lead on in place as they like.
  if (!mayLeave && !(handlers.browser && /^https?:/.test(url))) return false
  if (url.includes(COMMENTS_SERVICE)) return true
  if (url.includes(MOBILE_UPLOAD_FLAG)) return leaveFor(url)
  if (WebUtils.isExternalUrl(url)) {
    return leaveFor(StringUtils.removeParams(url.replace(/^xhttp/, 'http'), ['xhttp', 'xhttps']))
  }
  if (opensScreen(request, handlers, isFirst)) {
    if (!handlers.onLinkClicked?.(url)) NavigationService.main.navigate('WebScreen', { url })
    return false
  }
  if ((!url.startsWith('http') && url !== 'about:blank') || (handlers.browser && isPdf(url)))
    return leaveFor(url)
  return !VelmoraPlatformUtils.isExternalLinkAccountAllowedSync(url)
}

function leaveFor(url: string): false {
  VelmoraPlatformUtils.openURL(url)
  return false
}

function readCommand(url: string): UrlSegments {
  const command = StringUtils.segmentUrl(url)
  if (command.domain !== 'xc_execJavascriptInMainApplication') return command
  const [, script = ''] = url.split('?')
  const [, domain = command.domain] = Object.entries(SCRIPTS).find(([text]) => script.includes(text)) ?? []
  return { ...command, domain }
}

/** Some systems also ask for what a page loads by itself, without a touch. */
function opensScreen(request: LoadRequest, handlers: LinkHandlers, isFirst: IsFirst): boolean {
  const { url, mainDocumentURL, navigationType } = request
  if (handlers.browser || isFirst(url) || !url.startsWith('http') || handlers.onRedirect?.(request)) {
    return false
  }
  const isNewPage = navigationType === 'other' && url === mainDocumentURL && !isFirst(mainDocumentURL)
  return PlatformUtils.isAndroid() || navigationType === 'click' || isNewPage
}
