/** Whenever the printed paper opens, the reader must still be logged in. */
import { LoginStatus } from '../../config/LoginStatus'
import { addDebugOperation } from '../../core/debugOperations'
import { getFolivoxConfig, type PSetup } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { LoginError, PROT_ERROR } from '../LoginError'
import { credentialsLogin } from './credentialsLogin'
import { logout } from './logout'
import { forgetAddress } from './networkAddress'
import { tokenLoginFromUniversalLink } from './tokenLogin'

/** Fails when the reader is not logged in, and when the host app logs him in itself. */
export async function recheckLogin(paper: PSetup, forceAutoLogin = false): Promise<void> {
  if (isExpiredVMUID(paper)) return logout(paper)
  if (!NetworkUtils.isOnline() || !paper.protectSite) return

  const isOverdue = wasAwayTooLong(paper)
  if (await isLoggedInByToken(isOverdue, paper)) return
  addDebugOperation('LoginManager', 'credentials autologin start')
  await credentialsLogin(paper, forceAutoLogin || isOverdue)
  addDebugOperation('LoginManager', 'credentials autologin end')
}

/** The paper can end all logins from before a certain time. */
export function isExpiredVMUID({ loginStatus, refreshesVMUIDTimestamp }: PSetup): boolean {
  if (!refreshesVMUIDTimestamp || !LoginStatus.isValidVMUID(loginStatus?.VMUID)) return false
  return refreshesVMUIDTimestamp >= Number(loginStatus?.last_login_time ?? 0)
}

/** The network address no longer opens the paper: whatever else the reader has must do. */
export async function resetAllowedIP(paper: PSetup): Promise<void> {
  if (paper.loginStatus) forgetAddress(paper.loginStatus)
  await recheckLogin(paper, true)
}

function wasAwayTooLong({ timeLimitCheckLogin }: PSetup): boolean {
  const { lastOperationTimestamp: last } = getFolivoxConfig()
  return last ? Math.abs(Date.now() - last) > timeLimitCheckLogin : false
}

/**
 * A failure leaves it to the other ways to log in, unless the host app has taken over, or the reader is logged in by an
 * earlier link: without an answer that login stands.
 */
async function isLoggedInByToken(force: boolean, paper: PSetup): Promise<boolean> {
  try {
    return await tokenLoginFromUniversalLink(paper, force)
  } catch (error) {
    if (LoginError.hasCode(error, PROT_ERROR.DELEGATED)) throw error
    const { loginStatus } = paper
    return Boolean(loginStatus?.universalLinkToken && loginStatus.isLoggedIn())
  }
}
