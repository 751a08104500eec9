/** Links and host apps can bring a token that logs the reader in without a name. */
import type { LoginStatus } from '../../config/LoginStatus'
import { addDebugOperation } from '../../core/debugOperations'
import type { PSetup } from '../../core/Services'
import { getFolivoxStartupParams } from '../../core/StartupParams'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { SDKUtils } from '../../utils/SDKUtils'
import { originOf } from '../../utils/trustedServer'
import { LoginError, PROT_ERROR } from '../LoginError'
import { credentialsLogin } from './credentialsLogin'
import { triggerRestart } from './restart'
import { forgetReader, keepAnswer, tryLogin, whileReading, whileShown } from './storedLogin'

const LOGGED_IN = 1
const REFUSED = 0
const FAILED = -1
type Result = typeof LOGGED_IN | typeof REFUSED | typeof FAILED

/**
 * Anybody can write a link with any token: one that is refused changes nothing, unless it is the one by which the reader is
 * logged in. Fails only when the host app takes over after a refusal.
 */
export async function tokenLogin(paper: PSetup, universalLinkToken: string): Promise<Result> {
  const { loginStatus: status } = paper
  const answer = status && (await tryLogin(paper, { token: universalLinkToken }))
  if (!answer || answer === 'unknown') return FAILED
  if (answer !== 'refused') {
    status.updateUniversalLinkToken(answer.token)
    await keepAnswer(status, answer, { token: universalLinkToken })
    return LOGGED_IN
  }
  if (universalLinkToken === status.universalLinkToken) {
    status.updateUniversalLinkToken('')
    await forgetReader(status)
  }
  if (await SDKUtils.onTokenExpired()) {
    throw new LoginError(PROT_ERROR.DELEGATED, 'Managed by the enclosing app')
  }
  return REFUSED
}

/**
 * Whether the reader is logged in by a token, or soon will be: with a stored one he can read while the server checks it,
 * unless the paper forbids that. Fails without a token, and without an answer that he has to wait for.
 */
export async function tokenLoginFromUniversalLink(paper: PSetup, forceTokenLogin = false): Promise<boolean> {
  if (!NetworkUtils.isOnline()) throw notLoggedIn('Offline')
  const { loginStatus, validateSite } = paper
  const stored = loginStatus?.universalLinkToken
  const fromLink = startUpToken(paper)
  if (!loginStatus || (!fromLink && !stored)) throw notLoggedIn('No token present')

  const tokens: string[] = []
  if (fromLink && fromLink !== stored) tokens.push(fromLink)
  if (stored && forceTokenLogin) tokens.push(stored)
  if (tokens.length === 0) return false

  if (stored && !validateSite) {
    loginInBackground(tokens, paper, loginStatus)
    return true
  }
  report('token autologin start')
  const result = await whileShown(loginStatus, () => loginWithAny(tokens, paper))
  report('token autologin end')
  if (result === FAILED) throw notLoggedIn('Unexpected token login result')
  return result === LOGGED_IN
}

/** Each takes the place of a refused one before it. */
async function loginWithAny(tokens: readonly string[], paper: PSetup): Promise<Result> {
  for (const token of tokens) {
    const result = await tokenLogin(paper, token)
    if (result !== REFUSED) return result
  }
  return REFUSED
}

async function loginInBackground(
  tokens: readonly string[],
  paper: PSetup,
  status: LoginStatus,
): Promise<void> {
  const result = await whileReading(status, loginWithAny(tokens, paper)).catch(() => FAILED)
  const isStillLoggedIn = Boolean(status.universalLinkToken)
  if (result !== REFUSED || isStillLoggedIn) return
  report('token autologin failed')
  await credentialsLogin(paper, true).catch(() => {})
  await triggerRestart(status)
}

/** Unless the paper's server is trusted, the token has to come with the link that names it. */
function startUpToken({ loginStatus, originalMachine = '' }: PSetup): string {
  const { token, machine } = getFolivoxStartupParams()
  const isMeant = !loginStatus?.strangers || originOf(String(machine ?? '')) === originOf(originalMachine)
  return typeof token === 'string' && isMeant ? token : ''
}

function notLoggedIn(message: string): LoginError {
  return new LoginError(PROT_ERROR.NOT_LOGGEDIN, message)
}

function report(step: string): void {
  addDebugOperation('LoginManager', step)
}
