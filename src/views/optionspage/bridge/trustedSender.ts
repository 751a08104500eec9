/**
 * Which pages may reach what the reader has entrusted to the app. A web view goes wherever links lead, and any site can
 * send commands: what reads or writes stored values, or opens a paper, is for trusted servers, and for the paper's own
 * pages if the paper itself is trusted. The pages of any other paper open its own issues, and log in and out there.
 */
import { nameOf } from '../../../host/launch/sites'
import { locals } from '../../../lib/config/OptionspageUtils'
import { getActivePSetup, getPaperSetupManager, type PSetup } from '../../../lib/core/Services'
import { Logger } from '../../../lib/utils/Logger'
import { isTrustedServer, originOf } from '../../../lib/utils/trustedServer'
import type { PageRequest } from './pageRequests'

/** Pages on which readers log in can lie anywhere, and need these. */
const FOR_ALL: readonly string[] = [
  locals.ALERT,
  locals.CLOSE,
  locals.CLOSE_WINDOW,
  locals.CONFIRM,
  locals.DISPLAY_LOADER,
  locals.FACEBOOK_LOGIN,
  locals.GO_BACK,
  locals.OPEN_BROWSER,
  locals.OPEN_BROWSER_ALT,
  locals.OPEN_RSS,
  locals.OPEN_TAB_HOME,
  locals.OPEN_TAB_LOGIN,
  locals.RETURN_FROM_LOGIN,
]

/** Of the page that takes the place of the package's. */
export const ISSUE_PRESS = 'ON_ISSUE_PRESS'

const FOR_TRUSTED = [...Object.values(locals).filter(name => !FOR_ALL.includes(name)), ISSUE_PRESS]

/** What concerns the page's own paper alone, as long as it names no other. */
const FOR_OWN_PAPER: readonly string[] = [
  locals.INITPAGE_SET_NEWSPAPER_AND_READ,
  locals.INITPAGE_SET_EXTERNAL_NEWSPAPER,
  ISSUE_PRESS,
  locals.LOGOUT,
]

export type AskingPage = {
  /** Addresses that the paper's setup or the app's own code names, never one that came with a request. */
  ownPages?: readonly string[]
  /** The one that they belong to. */
  paper?: PSetup
  /** The paper's own page has led there for the reader to log in. */
  isForLogin?: boolean
}

/** Whether the sender may have this done. */
export function mayAsk(asked: string, request: PageRequest, sender: string, page: AskingPage = {}): boolean {
  const { paper = getActivePSetup(), ownPages = [], isForLogin = false } = page
  const isOwnPaper = isOwnPage(sender, ownPages, paper) && concernsPaper(request, paper)
  const privileges = FOR_TRUSTED.filter(name => asked.includes(name))
  const isFree =
    privileges.every(name => isOwnPaper && FOR_OWN_PAPER.includes(name)) &&
    (!asked.includes(locals.RETURN_FROM_LOGIN) || isOwnPaper || mayLogIn(request, paper, isForLogin))
  const isAllowed = isFree || isTrustedSender(sender, ownPages, paper)
  if (!isAllowed) Logger.warn(`A page that isn’t the paper’s own asks in vain for "${asked}"`)
  return isAllowed
}

function isTrustedSender(sender: string, ownPages: readonly string[], paper: PSetup): boolean {
  return isTrustedServer(sender) || (!paper.loginStatus?.strangers && isOwnPage(sender, ownPages, paper))
}

/** Senders go by the name of their site. */
export function isOwnPage(
  sender: string,
  ownPages: readonly string[],
  { optionspageConfig } = getActivePSetup(),
): boolean {
  const origin = originOf(sender)
  const pages = [optionspageConfig?.getBaseURL() ?? '', ...ownPages]
  return origin !== undefined && pages.some(page => originOf(nameOf(page)) === origin)
}

/**
 * Without a server the app would look for the name among all papers that it knows. A setup can say of itself that it lives
 * on a server that is trusted: only where it has come from counts there.
 */
function concernsPaper({ pSetup, machine, paperDomain }: PageRequest, paper: PSetup): boolean {
  const named = [machine, paperDomain].flatMap(server => server || [])
  if (named.length === 0) return !pSetup || pSetup === paper.pSetup
  const claimed = paper.machine && !isTrustedServer(paper.machine) ? [paper.machine] : []
  const own = [paper.originalMachine ?? '', ...claimed].map(originOf)
  return named.every(server => originOf(server) !== undefined && own.includes(originOf(server)))
}

/**
 * Anybody's page: it brings a reader in who is out or was sent there to log in, and puts nobody in another one's place.
 * Without anything to know him by the server would answer with the number that belongs to the device's network address.
 */
function mayLogIn(request: PageRequest, open: PSetup, isForLogin: boolean) {
  // A stranger's paper leads his readers to no other one's login.
  if (open.loginStatus?.strangers && !concernsPaper(request, open)) return false
  const { pSetup, machine, username, VMUID, TOKEN, token } = request
  const login = (pSetup ? getPaperSetupManager().pSetups.get(pSetup) : open)?.loginStatus
  const isExpected = login !== undefined && (isForLogin || !login.isLoggedIn() || login.isAllowedIPUser())
  return isExpected && Boolean(username || VMUID || TOKEN || token) && isOpenPaper(machine)
}

/** A login makes the paper of the server that the page names the open one. */
function isOpenPaper(server: string | undefined): boolean {
  return !server || isTrustedServer(server) || originOf(server) === originOf(getActivePSetup().machine ?? '')
}
