/**
 * Which pages may reach what the reader has entrusted to the app. A web view goes wherever links lead, and any site can
 * send commands: what reads or writes stored values, or opens a paper, is for trusted servers, and for the paper's own
 * pages if the paper itself is trusted.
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

/**
 * Whether the sender may have this done. `ownPages` are addresses that the paper's setup or the app's own code names,
 * never one that came with a request. `paper` is the one that they belong to.
 */
export function mayAsk(
  asked: string,
  request: PageRequest,
  sender: string,
  ownPages?: readonly string[],
  paper: PSetup = getActivePSetup(),
): boolean {
  const isFree =
    !FOR_TRUSTED.some(name => asked.includes(name)) &&
    (!asked.includes(locals.RETURN_FROM_LOGIN) || mayLogIn(request))
  const isAllowed = isFree || isTrustedSender(sender, ownPages, paper)
  if (!isAllowed) Logger.warn(`A page that isn’t the paper’s own asks in vain for "${asked}"`)
  return isAllowed
}

function isTrustedSender(sender: string, ownPages: readonly string[] = [], paper: PSetup): boolean {
  if (isTrustedServer(sender)) return true
  const { loginStatus, optionspageConfig } = paper
  const origin = originOf(sender)
  if (!origin || loginStatus?.strangers) return false
  const pages = [optionspageConfig?.getBaseURL() ?? '', ...ownPages]
  // Senders go by the name of their site.
  return pages.some(page => originOf(nameOf(page)) === origin)
}

/**
 * Anybody's page: it brings a reader in who is out, and puts nobody in another one's place. Without anything to know him by
 * the server would answer with the number that belongs to the device's network address.
 */
function mayLogIn({ pSetup, machine, username, VMUID, TOKEN, token }: PageRequest): boolean {
  const paper = pSetup ? getPaperSetupManager().pSetups.get(pSetup) : getActivePSetup()
  const login = paper?.loginStatus
  const isOut = login !== undefined && (!login.isLoggedIn() || login.isAllowedIPUser())
  return isOut && Boolean(username || VMUID || TOKEN || token) && isOpenPaper(machine)
}

/** A login makes the paper of the server that the page names the open one. */
function isOpenPaper(server: string | undefined): boolean {
  return !server || isTrustedServer(server) || originOf(server) === originOf(getActivePSetup().machine ?? '')
}
