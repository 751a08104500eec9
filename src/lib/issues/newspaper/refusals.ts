/** What follows when the paper's server refuses an issue, or hands it out with a warning. */
import { OptionspageUtils, tabs } from '../../config/OptionspageUtils'
import type { AppEvents } from '../../core/AppEvents'
import {
  DOWNLOAD_ERROR_CODES,
  DOWNLOAD_WARNING_CODES,
  DownloadError,
  reasonOf,
} from '../../core/DownloadError'
import { EventRegister } from '../../core/EventRegister'
import type { PSetup } from '../../core/Services'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { PROT_ERROR } from '../../user/LoginError'
import { LoginManager } from '../../user/LoginManager'
import { parseRecord } from '../../utils/json'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StringUtils } from '../../utils/StringUtils'
import { PurgeTask } from '../purge/PurgeTask'
import type { LoadedIssues } from './LoadedIssues'
import type { Opening } from './Opening'

/** The reader is told why, unless there is another way to the issue. Gives the error for whoever has asked for it. */
export async function followRefusal(
  manager: LoadedIssues,
  issue: string,
  edition: string,
  refusal: DownloadError,
  opening: Opening,
): Promise<DownloadError> {
  const { setup, status } = manager
  const { stored, follows } = reasonOf(refusal) ?? {}
  const mayHelp = stored === 'withRight' && isFromHere(refusal) && !opening.tried.has('anotherAttempt')
  if (mayHelp && (await opening.step(loginByAddress(setup))))
    return new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS_ALLOWED_IP, 'No grants but allowed IP')
  if (stored === 'goes') await purgeIssue(manager, issue, edition)
  // The next start would ask for it again.
  const { lastIssue, lastEdition = edition } = status ?? {}
  if (lastIssue === issue && lastEdition === edition) await status?.reset()
  if (follows !== 'otherPaper')
    EventRegister.emit('OPEN_OPTIONSPAGE', await opening.step(pageAbout(refusal, setup)))
  return refusal
}

/** What the server says of a reader whom it knows. All other reasons go away with a login. */
const KNOWN: readonly unknown[] = [PROT_ERROR.LOGGED_IN, PROT_ERROR.NOT_VALIDATED, PROT_ERROR.MUST_PAY]

/**
 * Whether a reader has no right any more to an issue that lies on his device. Without a login that holds nobody can tell: what
 * he has paid for stays readable.
 */
export function isRightLost({ setup, dbIssue }: NewspaperIssue, { params }: DownloadError): boolean {
  const { valErrCode, issue } = params
  const isMeant = !issue || String(issue) === dbIssue
  const isKnown = !valErrCode || KNOWN.includes(Number(valErrCode))
  return isMeant && isKnown && (setup.loginStatus?.isLoggedIn() ?? false)
}

/** In all its editions, unless one is named. Never fails. */
export async function purgeIssue(manager: LoadedIssues, issue: string, edition?: string): Promise<void> {
  const task = new PurgeTask()
  await task.purgeIssue(manager.setup, issue, edition).catch(() => {})
  for (const newspaper of task.getDeletedNewspapers()) manager.removeNewspaper(newspaper)
}

/** A reader who was let in for his network address has perhaps left the place: then the page asks for his login. Never fails. */
export async function pageAbout(
  refusal: DownloadError,
  setup: PSetup,
): Promise<AppEvents['OPEN_OPTIONSPAGE']> {
  const { loginStatus } = setup
  const { isAllowedIP, ...params } = refusal.params
  const getParams = OptionspageUtils.getOptionspageGetParams(params)
  const { stored, follows = tabs.home } = reasonOf(refusal) ?? {}
  const mayHaveLeft = stored === 'withRight' && !isFromHere(refusal)
  if (mayHaveLeft && loginStatus?.isLoggedIn() && loginStatus.isAllowedIPUser()) {
    await LoginManager.resetAllowedIP(setup).catch(() => {})
    if (!loginStatus.isLoggedIn()) getParams.valErrCode = PROT_ERROR.NOT_LOGGEDIN
  }
  return { tab: follows === 'otherPaper' ? tabs.home : follows, getParams }
}

/** The reader's network address opens the issue. */
const isFromHere = ({ params }: DownloadError): boolean => params.isAllowedIP === NetworkUtils.getIP()

export function checkResponseHeaders(headers?: Headers | Record<string, string>): void {
  const warning = parseRecord(new Headers(headers).get('Vm-Validation-Warning'))
  const code = Number.parseInt(String(warning.warning), 10)
  if (code !== DOWNLOAD_WARNING_CODES.VALIDATION_WARNING) return
  const { edition } = warning
  const getParams = { ...warning, ...(edition ? { edition: decode(edition) } : {}) }
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.validation, getParams })
}

async function loginByAddress(setup: PSetup): Promise<boolean> {
  try {
    const { userid } = await LoginManager.autoLogin(setup)
    const { loginStatus } = setup
    loginStatus?.updateVMUID(userid)
    loginStatus?.setIsAllowedIPUser(true)
    // Without its time the login would expire at once where the paper limits the age of logins.
    loginStatus?.setLastModified()
    return true
  } catch {
    return false
  }
}

function decode(text: unknown): string {
  return StringUtils.decodeURIComponent(String(text))
}
