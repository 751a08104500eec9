/** What the answer to a login changes in the login that is stored for the paper. */
import { Analytics } from '../../analytics/Analytics'
import { LoginStatus } from '../../config/LoginStatus'
import { EventRegister } from '../../core/EventRegister'
import { LoginError, PROT_ERROR } from '../LoginError'
import { autoLogin, type Credentials, type LoginAnswer } from './request'

/**
 * An accepted login, a refusal, or nothing that counts. An answer counts no more when the reader has logged in or out
 * since it was asked for: it would undo that.
 */
export async function tryLogin(
  status: LoginStatus,
  credentials?: Credentials,
): Promise<LoginAnswer | 'refused' | 'unknown'> {
  const before = await fingerprint(status)
  const outcome = await autoLogin(credentials).catch(error =>
    LoginError.hasCode(error, PROT_ERROR.NOT_LOGGEDIN) ? 'refused' : 'unknown',
  )
  return (await fingerprint(status)) === before ? outcome : 'unknown'
}

export async function keepAnswer(status: LoginStatus, answer: LoginAnswer): Promise<void> {
  const { extid } = status
  status.updateVMUID(answer.userid)
  status.updateExtId(answer.extid)
  status.updateExtraUserInfo(answer.extraUserInfo)
  status.updateAdFree(answer.adFree)
  status.setLastModified()
  if (status.extid !== extid) await tellTrackers()
}

/** Name and password stay for the next attempt. */
export async function forgetReader(status: LoginStatus): Promise<void> {
  const { extid } = status
  status.updateVMUID('-1')
  status.updateExtId('')
  status.updateExtraUserInfo('')
  status.resetLastModified()
  if (extid) await tellTrackers()
}

/** They know the reader by the number of the subscription. */
export async function tellTrackers(): Promise<void> {
  await Analytics.sendExternalIdToAnalytics().catch(() => {})
}

/** The printed paper shows meanwhile that the reader is being logged in. */
export async function whileShown<Result>(check: () => Promise<Result>): Promise<Result> {
  EventRegister.emit('FOLIVOX_LOGIN_CHECK_STARTED')
  try {
    return await check()
  } finally {
    EventRegister.emit('FOLIVOX_LOGIN_CHECK_ENDED')
  }
}

/** Read from the store, where other papers with the same readers keep it too. */
async function fingerprint({ udb = '' }: LoginStatus): Promise<string> {
  const stored = new LoginStatus()
  await stored.init(udb)
  // These two belong to issues.
  return JSON.stringify({ ...stored, hasAccess: undefined, oneTimeToken: undefined })
}
