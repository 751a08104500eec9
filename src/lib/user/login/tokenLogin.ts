/** Links and host apps can bring a token that logs the reader in without a name. */
import { addDebugOperation } from '../../../views/shared/debug/DebugContext'
import { getActivePSetup } from '../../core/Services'
import { getFolivoxStartupParams } from '../../core/StartupParams'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { SDKUtils } from '../../utils/SDKUtils'
import { LoginError, PROT_ERROR } from '../LoginError'
import { credentialsLogin } from './credentialsLogin'
import { triggerRestart } from './restart'
import { forgetReader, keepAnswer, tryLogin, whileShown } from './storedLogin'

const LOGGED_IN = 1
const REFUSED = 0
const FAILED = -1
type Result = typeof LOGGED_IN | typeof REFUSED | typeof FAILED

/** Fails only when the host app takes over after a refusal. */
export async function tokenLogin(universalLinkToken: string): Promise<Result> {
  const { loginStatus: status } = getActivePSetup()
  const answer = status && (await tryLogin(status, { token: universalLinkToken }))
  if (!answer || answer === 'unknown') return FAILED
  if (answer !== 'refused') {
    status.updateUniversalLinkToken(answer.token)
    await keepAnswer(status, answer)
    return LOGGED_IN
  }
  status.updateUniversalLinkToken('')
  await forgetReader(status)
  if (await SDKUtils.onTokenExpired()) {
    throw new LoginError(PROT_ERROR.DELEGATED, 'Managed by the enclosing app')
  }
  return REFUSED
}

/**
 * Whether the reader is logged in by a token, or soon will be: with a stored one he can read while the server checks it,
 * unless the paper forbids that. Fails without a token, and without an answer that he has to wait for.
 */
export async function tokenLoginFromUniversalLink(forceTokenLogin = false): Promise<boolean> {
  if (!NetworkUtils.isOnline()) throw notLoggedIn('Offline')
  const { loginStatus, validateSite } = getActivePSetup()
  const stored = loginStatus?.universalLinkToken
  const token = startUpToken() || stored
  if (!token) throw notLoggedIn('No token present')
  if (token === stored && !forceTokenLogin) return false

  if (stored && !validateSite) {
    loginInBackground(token)
    return true
  }
  report('token autologin start')
  const result = await whileShown(() => tokenLogin(token))
  report('token autologin end')
  if (result === FAILED) throw notLoggedIn('Unexpected token login result')
  return result === LOGGED_IN
}

async function loginInBackground(token: string): Promise<void> {
  const result = await tokenLogin(token).catch(() => FAILED)
  if (result !== REFUSED) return
  report('token autologin failed')
  await credentialsLogin(true).catch(() => {})
  await triggerRestart()
}

function startUpToken(): string {
  const { token } = getFolivoxStartupParams()
  return typeof token === 'string' ? token : ''
}

function notLoggedIn(message: string): LoginError {
  return new LoginError(PROT_ERROR.NOT_LOGGEDIN, message)
}

function report(step: string): void {
  addDebugOperation('LoginManager', step)
}
