/** What follows when the paper's server refuses an issue, or hands it out with a warning. */
import { OptionspageUtils, tabs } from '../../config/OptionspageUtils'
import { DOWNLOAD_ERROR_CODES, DOWNLOAD_WARNING_CODES, DownloadError } from '../../core/DownloadError'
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

/**
 * Gives the error for whoever asked for the issue; nothing when the server has not refused it. To who has gone on to another
 * one meanwhile nothing is explained.
 */
export async function handleRefusal(
  manager: LoadedIssues,
  issue: string,
  edition: string,
  error: unknown,
  isWanted: () => boolean,
): Promise<DownloadError | undefined> {
  const { NO_GRANTS, INVALID_ZIP, NO_ZIP, NO_GRANTS_ALLOWED_IP } = DOWNLOAD_ERROR_CODES
  if (!(error instanceof DownloadError)) return undefined
  const { isAllowedIP, ...params } = error.params
  if (error.code === NO_GRANTS) {
    const isFromHere = isAllowedIP === NetworkUtils.getIP()
    if (isFromHere && (await loginByAddress(manager.setup)))
      return new DownloadError(NO_GRANTS_ALLOWED_IP, 'No grants but allowed IP')
    await explainRefusal(manager.setup, params, isWanted, !isFromHere)
  } else if (error.code === INVALID_ZIP) {
    await purgeIssue(manager, issue, edition)
    if (isWanted()) openOptionspage(tabs.home, params)
  } else if (error.code !== NO_ZIP) {
    return undefined
  }
  if (isWanted()) await manager.status?.reset()
  return error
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
  await task.purgeIssue(manager.paper, issue, edition).catch(() => {})
  for (const newspaper of task.getDeletedNewspapers()) manager.removeNewspaper(newspaper)
}

/** A reader who was let in for his network address has perhaps left the place: then the page asks for his login. */
export async function explainRefusal(
  setup: PSetup,
  params: Record<string, unknown>,
  isWanted: () => boolean,
  checkLogin = true,
): Promise<void> {
  const { loginStatus } = setup
  const getParams = OptionspageUtils.getOptionspageGetParams(params)
  if (checkLogin && loginStatus?.isLoggedIn() && loginStatus.isAllowedIPUser()) {
    await LoginManager.resetAllowedIP(setup).catch(() => {})
    if (!loginStatus.isLoggedIn()) getParams.valErrCode = PROT_ERROR.NOT_LOGGEDIN
  }
  if (isWanted()) EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.validation, getParams })
}

export function openOptionspage(tab: string, errorParams: Record<string, unknown>): void {
  const getParams = OptionspageUtils.getOptionspageGetParams(errorParams)
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab, getParams })
}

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
    const { userid } = await LoginManager.autoLogin({}, setup)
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
