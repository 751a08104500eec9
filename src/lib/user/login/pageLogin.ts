/** The reader logs in on a page of the paper. */
import { sendFolivoxLoginEvent } from '../../analytics/FolivoxAnalytics'
import { isVisited } from '../../config/loadedSetups'
import { API } from '../../core/API'
import { openPaper } from '../../core/openPaper'
import { getActivePSetup } from '../../core/Services'
import { keepPageCookies } from './pageCookies'
import { type Credentials, callToLogin, readAnswer } from './request'
import { beginAct, keepAnswer, keepCredentials } from './storedLogin'

/** What the page hands over. Anything else in its message is ignored. */
export type PageLogin = Credentials & { pSetup?: string; machine?: string; extid?: string }

/** For the page, accepted or refused. Empty when the server gave no answer. */
export type PageLoginResult = { VMUID?: string | number; data?: object }

/** Opens the paper that the page names, and logs in there. Never fails. */
export async function login({ pSetup, machine, extid, ...credentials }: PageLogin): Promise<PageLoginResult> {
  const takeEffect = beginAct()
  // A stranger's page leads to his own papers alone.
  const isNamed = !isVisited(getActivePSetup())
  const { config } = await openPaper({ pSetup, server: machine, isNamed })
  if (!config) return report('login error')
  const response = await callToLogin(config, credentials)
  if (!response) return report('login timed out')
  const answer = readAnswer(response)
  if (!answer) return report('login error')
  const { VMUID, token, username } = credentials
  if (!answer.isAccepted) return report('login failed', { VMUID, data: answer.body })

  const userid = answer.userid || VMUID
  const { loginStatus, machine: server } = config
  if (!takeEffect(loginStatus)) return report('login timed out')
  keepPageCookies(API.getServer(server))
  const known = { VMUID: userid, token: answer.token || token, username: answer.username || username }
  keepCredentials(loginStatus, { ...credentials, ...known })
  // That of an earlier link could be another reader's.
  loginStatus.updateUniversalLinkToken('')
  await keepAnswer(loginStatus, { ...answer, userid, extid: answer.extid || extid }, credentials)
  return report('logged', { VMUID: userid, data: answer.body })
}

function report(action: string, result: PageLoginResult = {}): PageLoginResult {
  sendFolivoxLoginEvent(action)
  return result
}
