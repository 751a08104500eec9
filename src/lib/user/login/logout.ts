/** Ends logins without a trace. */
import { cookies } from '../../../host/cookies/Cookies'
import { sendFolivoxLoginEvent } from '../../analytics/FolivoxAnalytics'
import { LoginStatus } from '../../config/LoginStatus'
import { API } from '../../core/API'
import { getActivePSetup, getFolivoxConfig } from '../../core/Services'
import { facebookLogout } from '../facebookLogin'
import { clearClassicLoginStatus } from './classicLogins'
import { tellAds, tellTrackers } from './storedLogin'

export async function ePaperLogout(): Promise<void> {
  const { loginStatus, machine } = getActivePSetup()
  const extid = loginStatus?.extid
  await loginStatus?.clear()
  tellAds()
  if (extid) await tellTrackers()
  await clearClassicLoginStatus()
  await cookies.clear(API.getServer(machine))
}

export async function logout(): Promise<void> {
  await ePaperLogout()
  try {
    facebookLogout()
  } catch {
    // The package has no login, so there is nothing to end.
  }
  await getFolivoxConfig().resetSocialLoginPlatform()
  sendFolivoxLoginEvent('logged out')
}

/** On all papers. */
export async function clearAll(): Promise<void> {
  await logout()
  await LoginStatus.clearAll()
}
