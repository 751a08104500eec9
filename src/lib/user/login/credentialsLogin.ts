/** Logs the reader in again with what the app has kept of his last login. */
import { LoginStatus } from '../../config/LoginStatus'
import { sentFields } from '../../config/loginFields'
import { tabs } from '../../config/OptionspageUtils'
import { EventRegister } from '../../core/EventRegister'
import { getFolivoxConfig, type PSetup } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { LoginError, PROT_ERROR } from '../LoginError'
import { checkClassicUdbLoginStatus, clearClassicLoginStatus } from './classicLogins'
import { checkAllowedIP } from './networkAddress'
import { type Credentials, credentialsOf } from './request'
import { triggerRestart } from './restart'
import {
  forgetReader,
  isShown,
  keepAnswer,
  keepCredentials,
  tryLogin,
  whilePatient,
  whileReading,
  whileShown,
} from './storedLogin'

/**
 * A stored login stands until somebody forces a new one. That goes on in the background when the reader can read
 * meanwhile. Fails when he has never logged in.
 */
export async function credentialsLogin(paper: PSetup, forceAutoLogin = false): Promise<void> {
  if (!NetworkUtils.isOnline()) return
  const { loginStatus: status, isAllowedIP } = paper
  if (!status) throw new LoginError(PROT_ERROR.NOT_LOGGEDIN, 'No paper is open')

  const hasCredentials = Boolean(status.username || status.password || status.TOKEN)
  const isKnown = LoginStatus.isValidVMUID(status.VMUID)
  const isTakenOver = !isKnown && !hasCredentials && (await takeOverClassicLogin(paper, status))
  if (!isKnown && !hasCredentials && !isTakenOver) {
    if (isAllowedIP && (await checkAllowedIP(paper))) return
    throw new LoginError(PROT_ERROR.NOT_LOGGEDIN, 'User not logged in')
  }
  if (!forceAutoLogin && !isTakenOver) return

  const credentials = credentialsOf(sentFields(status))
  if (isKnown) loginInBackground(paper, status, credentials)
  else await performCredentialsLogin(paper, status, credentials)
}

/** Never fails: the stored login tells what came of it. */
export async function performCredentialsLogin(
  paper: PSetup,
  status: LoginStatus,
  credentials: Credentials,
): Promise<void> {
  const olderChallenge = await whileShown(status, async () => {
    const check = loginAgain(paper, status, credentials)
    const { isRefused, olderChallenge } = (await whilePatient(status, check)) ?? {}
    const { password, token } = credentials
    const isSocialLogin = getFolivoxConfig().soPass && token && !password
    if (isRefused && !olderChallenge && isSocialLogin && isShown(status)) {
      EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.login })
    }
    return olderChallenge
  })
  if (!olderChallenge) return
  await performCredentialsLogin(paper, status, { ...credentials, challenge: olderChallenge })
}

async function loginInBackground(
  paper: PSetup,
  status: LoginStatus,
  credentials: Credentials,
): Promise<void> {
  const check = loginAgain(paper, status, credentials)
  const { isRefused, olderChallenge } = await whileReading(status, check)
  if (olderChallenge) await loginInBackground(paper, status, { ...credentials, challenge: olderChallenge })
  else if (isRefused) await triggerRestart(status)
}

/** After a refusal there may be a challenge of an earlier version of the app, with which to try once more. */
async function loginAgain(
  paper: PSetup,
  status: LoginStatus,
  credentials: Credentials,
): Promise<{ isRefused: boolean; olderChallenge?: string }> {
  const answer = await tryLogin(paper, credentials)
  if (answer === 'unknown') return { isRefused: false }
  if (answer !== 'refused') {
    // The one before may have ended with it. That of a network address would outlast the reader's stay there.
    const isHisOwn = credentials.password || credentials.token
    if (isHisOwn && answer.token) status.updateToken(answer.token)
    await keepAnswer(status, answer, credentials)
    return { isRefused: false }
  }
  status.updateToken('')
  await forgetReader(status)

  const { username, password, challenge } = credentials
  const needsChallenge = username && password && !challenge
  const olderChallenge = needsChallenge ? (await checkClassicUdbLoginStatus(paper)).challenge : undefined
  if (olderChallenge) status.updateChallenge(olderChallenge)
  await clearClassicLoginStatus(paper)
  return { isRefused: true, olderChallenge }
}

/** Tells whether earlier versions of the app left one that is good. */
async function takeOverClassicLogin(paper: PSetup, status: LoginStatus): Promise<boolean> {
  const left = await checkClassicUdbLoginStatus(paper)
  const isGood = LoginStatus.isValidVMUID(left.VMUID)
  if (isGood) keepCredentials(status, credentialsOf(left))
  await clearClassicLoginStatus(paper)
  return isGood
}
