/** What the answer to a login changes in the login that is stored for the paper. */
import { Analytics } from '../../analytics/Analytics'
import type { LoginStatus } from '../../config/LoginStatus'
import { SENT_KEYS } from '../../config/loginFields'
import { EventRegister } from '../../core/EventRegister'
import { getActivePSetup, type PSetup } from '../../core/Services'
import { PromiseTimeout } from '../../utils/PromiseTimeout'
import { LoginError, PROT_ERROR } from '../LoginError'
import { autoLogin, type Credentials, fieldsOf, type LoginAnswer } from './request'

/**
 * An accepted login, a refusal, or nothing that counts. An answer counts no more when the reader has logged in or out
 * since it was asked for: it would undo that.
 */
export async function tryLogin(
  paper: PSetup,
  credentials?: Credentials,
): Promise<LoginAnswer | 'refused' | 'unknown'> {
  const { loginStatus: status } = paper
  if (!status) return 'unknown'
  const before = fingerprint(status)
  const outcome = await autoLogin(paper, credentials).catch(error =>
    LoginError.hasCode(error, PROT_ERROR.NOT_LOGGEDIN) ? 'refused' : 'unknown',
  )
  return fingerprint(status) === before ? outcome : 'unknown'
}

/** What the reader did last to each login by himself, where it has taken effect. */
const lastActs = new WeakMap<LoginStatus, number>()
let acts = 0

/** He logs in or out now. What is returned takes effect, and tells whether it may: a later act can have been faster. */
export function beginAct(): (status: LoginStatus) => boolean {
  const act = ++acts
  return status => {
    if (act < (lastActs.get(status) ?? 0)) return false
    lastActs.set(status, act)
    return true
  }
}

/** For later logins. What isn't there goes. */
export function keepCredentials(status: LoginStatus, credentials: Credentials): void {
  const fields = fieldsOf(credentials)
  for (const key of SENT_KEYS) status.updateValue(key, fields[key])
}

export async function keepAnswer(
  status: LoginStatus,
  answer: LoginAnswer,
  { username, password, token }: Credentials,
): Promise<void> {
  const { extid } = status
  // Whoever was let in by the device's network address has a login of his own now.
  if (username || password || token) status.setIsAllowedIPUser(false)
  status.updateVMUID(answer.userid)
  status.updateExtId(answer.extid)
  status.updateExtraUserInfo(answer.extraUserInfo)
  status.updateAdFree(answer.adFree)
  tellAds()
  status.setLastModified()
  if (status.extid !== extid) await tellTrackers(status)
}

/** Name and password stay for the next attempt. */
export async function forgetReader(status: LoginStatus): Promise<void> {
  const { extid } = status
  status.updateVMUID('-1')
  status.updateExtId('')
  status.updateExtraUserInfo('')
  status.updateAdFree('')
  tellAds()
  status.resetLastModified()
  if (extid) await tellTrackers(status)
}

/** Those of the open paper know its reader by the number of the subscription. */
export async function tellTrackers(status: LoginStatus): Promise<void> {
  if (!isShown(status)) return
  await Analytics.sendExternalIdToAnalytics().catch(() => {})
}

/** Those on the screen go as soon as a reader has logged in who has paid for that, and come back without him. */
export function tellAds(): void {
  const hideAds = getActivePSetup().loginStatus?.isAdFree() ?? false
  EventRegister.emit('CHANGE_ADS_VISIBILITY', { hideAds })
}

/** The printed paper shows meanwhile that the reader is being logged in, as long as that is the login to the paper in view. */
export async function whileShown<Result>(login: LoginStatus, check: () => Promise<Result>): Promise<Result> {
  EventRegister.emit('FOLIVOX_LOGIN_CHECK_STARTED', { login })
  try {
    return await check()
  } finally {
    EventRegister.emit('FOLIVOX_LOGIN_CHECK_ENDED', { login })
  }
}

/** Milliseconds. Who is refused is told so nevertheless when the line has fallen silent meanwhile. */
const PATIENCE = 4000

/** Those that are being checked in the background. */
const checks = new WeakMap<LoginStatus, Promise<unknown>>()

/** The reader reads meanwhile, with what he had until now. */
export function whileReading<Result>(login: LoginStatus, check: Promise<Result>): Promise<Result> {
  checks.set(login, check)
  return check
}

/** Nothing when the line has fallen silent: the check goes on while he reads what lies on his device. */
export function whilePatient<Result>(
  login: LoginStatus,
  check: Promise<Result>,
): Promise<Result | undefined> {
  return PromiseTimeout(whileReading(login, check), PATIENCE).catch(() => undefined)
}

/** The server may have refused what a login that is just being checked, or has just been, would open. */
export async function hasLoggedInSince({ loginStatus: status }: PSetup, time: number): Promise<boolean> {
  if (!status) return false
  const check = checks.get(status)
  if (check) await PromiseTimeout(check, PATIENCE).catch(() => {})
  return status.isLoggedIn() && Number(status.last_login_time ?? 0) >= time
}

/** It is the login to the paper that the reader has open now. */
export function isShown(status: LoginStatus): boolean {
  return status === getActivePSetup().loginStatus
}

function fingerprint(status: LoginStatus): string {
  // These two belong to issues.
  return JSON.stringify({ ...status, hasAccess: undefined, oneTimeToken: undefined })
}
