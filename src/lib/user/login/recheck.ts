/** Whenever the printed paper opens, the reader must still be logged in. */
import { addDebugOperation } from '../../../views/shared/debug/DebugContext'
import { LoginStatus } from '../../config/LoginStatus'
import { getActivePSetup, getFolivoxConfig } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { LoginError, PROT_ERROR } from '../LoginError'
import { credentialsLogin } from './credentialsLogin'
import { logout } from './logout'
import { forgetAddress } from './networkAddress'
import { tokenLoginFromUniversalLink } from './tokenLogin'

/** Fails when the reader is not logged in, and when the host app logs him in itself. */
export async function recheckLogin(forceAutoLogin = false): Promise<void> {
  if (isExpiredVMUID()) return logout()
  if (!NetworkUtils.isOnline() || !getActivePSetup().protectSite) return

  const isOverdue = wasAwayTooLong()
  if (await isLoggedInByToken(isOverdue)) return
  addDebugOperation('LoginManager', 'credentials autologin start')
  await credentialsLogin(forceAutoLogin || isOverdue)
  addDebugOperation('LoginManager', 'credentials autologin end')
}

/** The paper can end all logins from before a certain time. */
export function isExpiredVMUID(): boolean {
  const { loginStatus, refreshesVMUIDTimestamp } = getActivePSetup()
  if (!refreshesVMUIDTimestamp || !LoginStatus.isValidVMUID(loginStatus?.VMUID)) return false
  return refreshesVMUIDTimestamp >= Number(loginStatus?.last_login_time ?? 0)
}

/** The network address no longer opens the paper: whatever else the reader has must do. */
export async function resetAllowedIP(): Promise<void> {
  const { loginStatus } = getActivePSetup()
  if (loginStatus) forgetAddress(loginStatus)
  await recheckLogin(true)
}

function wasAwayTooLong(): boolean {
  const { timeLimitCheckLogin } = getActivePSetup()
  const { lastOperationTimestamp: last } = getFolivoxConfig()
  return last ? Math.abs(Date.now() - last) > timeLimitCheckLogin : false
}

/** Any failure leaves it to the other ways to log in, unless the host app has taken over. */
async function isLoggedInByToken(force: boolean): Promise<boolean> {
  try {
    return await tokenLoginFromUniversalLink(force)
  } catch (error) {
    if (LoginError.hasCode(error, PROT_ERROR.DELEGATED)) throw error
    return false
  }
}
