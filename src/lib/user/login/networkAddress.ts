/** In some places, such as an office, the device's network address is enough to read a paper. */
import type { LoginStatus } from '../../config/LoginStatus'
import type { PSetup } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { tryLogin, whilePatient, whileShown } from './storedLogin'

/** Whether the address has just logged the reader in. A reader who has left the place is logged out. */
export async function checkAllowedIP(config: PSetup): Promise<boolean> {
  const { loginStatus: status, isAllowedIP } = config
  if (!NetworkUtils.isOnline() || !status) return false
  if (!isAllowedIP) {
    if (status.isAllowedIPUser()) forgetAddress(status)
    return false
  }
  if (status.isLoggedIn()) return false

  const isLetIn = await whileShown(status, () => whilePatient(status, loginByAddress(config, status)))
  return isLetIn ?? false
}

async function loginByAddress(config: PSetup, status: LoginStatus): Promise<boolean> {
  const answer = await tryLogin(config)
  if (typeof answer === 'string') return false
  status.updateVMUID(answer.userid)
  status.setIsAllowedIPUser(true)
  // Without its time the login would expire at once where the paper limits the age of logins.
  status.setLastModified()
  return true
}

export function forgetAddress(status: LoginStatus): void {
  status.updateVMUID('-1')
  status.setIsAllowedIPUser(false)
}
