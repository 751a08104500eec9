/** Ends logins without a trace. */
import { cookies } from '../../../host/cookies/Cookies'
import { sendFolivoxLoginEvent } from '../../analytics/Analytics'
import { LoginHelper } from '../../config/LoginHelper'
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { API } from '../../core/API'
import { getActivePSetup, getFolivoxConfig, getPaperSetupManager } from '../../core/Services'
import { facebookLogout } from '../facebookLogin'
import { clearClassicLoginStatus } from './classicLogins'
import { tellTrackers } from './storedLogin'

export async function ePaperLogout(): Promise<void> {
  const { loginStatus, udb, machine } = getActivePSetup()
  const extid = loginStatus?.extid
  // Other open papers can have the same login.
  await clearOpenPapers(setup => setup.udb === udb)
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
  await clearOpenPapers(() => true)
  await LoginHelper.clearAll()
}

async function clearOpenPapers(isMeant: (setup: PaperSetupConfig) => boolean): Promise<void> {
  const setups = [...getPaperSetupManager().pSetups.values()].filter(isMeant)
  for (const { loginStatus } of setups) await loginStatus.clear()
}
