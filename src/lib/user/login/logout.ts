/** Ends logins without a trace. */
import { sendFolivoxLoginEvent } from '../../analytics/FolivoxAnalytics'
import { LoginStatus } from '../../config/LoginStatus'
import { API } from '../../core/API'
import { getFolivoxConfig, type PSetup } from '../../core/Services'
import { facebookLogout } from '../facebookLogin'
import { clearClassicLoginStatus } from './classicLogins'
import { clearPageCookies } from './pageCookies'
import { beginAct, tellAds, tellTrackers } from './storedLogin'

export async function ePaperLogout(paper: PSetup): Promise<void> {
  const { loginStatus, machine } = paper
  // Read before the status is cleared, or the trackers would not be told of this reader's logout.
  const extid = loginStatus?.extid
  // Takes effect at once, so that a login still waiting for its answer can't put the reader back
  // afterwards.
  if (loginStatus) beginAct()(loginStatus)
  await loginStatus?.clear()
  tellAds()
  if (loginStatus && extid) await tellTrackers(loginStatus)
  await clearClassicLoginStatus(paper)
  await clearPageCookies(API.getServer(machine))
}

export async function logout(paper: PSetup): Promise<void> {
  await ePaperLogout(paper)
  try {
    facebookLogout()
  } catch {
    // The package has no login, so there is nothing to end.
  }
  // Stands after the try, so that the platform is forgotten also when facebookLogout throws.
  await getFolivoxConfig().resetSocialLoginPlatform()
  sendFolivoxLoginEvent('logged out')
}

/** On all papers. */
export async function clearAll(open: PSetup): Promise<void> {
  // The open paper goes first, with its cookies and trackers, which the stored logins of other
  // papers don't cover.
  await logout(open)
  await LoginStatus.clearAll()
}
