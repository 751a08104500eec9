/** The reader logs in on a page of the paper. */
import { sendFolivoxLoginEvent } from '../../analytics/FolivoxAnalytics'
import { API } from '../../core/API'
import { openPaper } from '../../core/openPaper'
import { keepPageCookies } from './pageCookies'
import { type Credentials, callToLogin, readAnswer } from './request'
import { beginAct, keepAnswer } from './storedLogin'

/** What the page hands over. Anything else in its message is ignored. */
export type PageLogin = Credentials & { pSetup?: string; machine?: string; extid?: string }

/** For the page, accepted or refused. Empty when the server gave no answer. */
export type PageLoginResult = { VMUID?: string | number; data?: object }

/** Opens the paper that the page names, and logs in there. Never fails. */
export async function login({ pSetup, machine, extid, ...credentials }: PageLogin): Promise<PageLoginResult> {
  const takeEffect = beginAct()
  const { config } = await openPaper({ pSetup, server: machine })
  if (!config) return report('login error')
  const response = await callToLogin(config, credentials)
  if (!response) return report('login timed out')
  const answer = readAnswer(response)
  if (!answer) return report('login error')
  const { VMUID, token, challenge, username, password } = credentials
  if (!answer.isAccepted) return report('login failed', { VMUID, data: answer.body })

  const userid = answer.userid || VMUID
  const { loginStatus, machine: server } = config
  if (!takeEffect(loginStatus)) return report('login timed out')
  keepPageCookies(API.getServer(server))
  loginStatus.updateToken(answer.token || token)
  // That of an earlier link could be another reader's.
  loginStatus.updateUniversalLinkToken('')
  loginStatus.updateChallenge(challenge)
  loginStatus.updateUsername(answer.username || username)
  loginStatus.updatePassword(password)
  await keepAnswer(loginStatus, { ...answer, userid, extid: answer.extid || extid }, credentials)
  return report('logged', { VMUID: userid, data: answer.body })
}

function report(action: string, result: PageLoginResult = {}): PageLoginResult {
  sendFolivoxLoginEvent(action)
  return result
}
