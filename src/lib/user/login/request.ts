/** The login request. The server's form of it puts the password into the address, which must never be logged or kept. */
import type { HttpResponse } from '../../../host/http/Http'
import { sendFolivoxLoginEvent } from '../../analytics/FolivoxAnalytics'
import { LoginStatus } from '../../config/LoginStatus'
import type { SentFields } from '../../config/loginFields'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import type { PSetup } from '../../core/Services'
import { isRecord, numberOf, textOf } from '../../utils/json'
import { LoginError, type LoginErrorCode, PROT_ERROR } from '../LoginError'

/** Without any, the device's network address has to do. The server's name for the token is `TOKEN`. */
export type Credentials = Omit<SentFields, 'TOKEN'> & { token?: string }

export const credentialsOf = ({ TOKEN: token, ...others }: SentFields): Credentials => ({ ...others, token })
export const fieldsOf = ({ token: TOKEN, ...others }: Credentials): SentFields => ({ ...others, TOKEN })

/** The server answers with status 200 also when it refuses. */
export type LoginAnswer = {
  isAccepted: boolean
  /** A `PROT_ERROR`. */
  code: number
  userid?: string | number
  token?: string
  username?: string
  extid?: string
  extraUserInfo?: object
  adFree?: unknown
  /** The whole answer, for the page on which the reader logs in. */
  body: object
}

/** Milliseconds for the first attempt and for the second, which follows at once. */
const TIMEOUTS = [15_000, 20_000]

const ACCEPTED: readonly unknown[] = [PROT_ERROR.LOGGED_IN, PROT_ERROR.TOO_MANY_LOGINS_ALERT]

/** They say nothing against the reader: another attempt may succeed. */
const FAULTS: readonly unknown[] = [
  PROT_ERROR.GENERAL_ERROR,
  PROT_ERROR.VALIDATION_ERROR,
  PROT_ERROR.VALIDATION_ERROR_DB,
]

/** Nothing after two failures. Both go to the same paper, whatever the reader opens meanwhile. */
export async function callToLogin(
  paper: PSetup,
  credentials: Credentials,
): Promise<HttpResponse | undefined> {
  for (const timeout of TIMEOUTS) {
    const response = await FolivoxAJAX.login(paper, fieldsOf(credentials), timeout).catch(() => undefined)
    if (response) return response
  }
  return undefined
}

/** A login without the reader. Fails with a `LoginError` unless it succeeds. */
export async function autoLogin(paper: PSetup, credentials: Credentials = {}): Promise<LoginAnswer> {
  sendFolivoxLoginEvent('start autologin')
  const response = await callToLogin(paper, credentials)
  if (!response) throw failure(PROT_ERROR.TIMEOUT, 'autologin timed out')
  const answer = readAnswer(response)
  if (!answer || FAULTS.includes(answer.code))
    throw failure(PROT_ERROR.GENERAL_ERROR, 'autologin error', response.data)
  if (!answer.isAccepted || !LoginStatus.isValidVMUID(answer.userid)) {
    throw failure(PROT_ERROR.NOT_LOGGEDIN, 'autologin failed', answer.body)
  }
  sendFolivoxLoginEvent('autologged')
  return answer
}

/** Nothing for what is no answer to a login, such as an error page or a record without a code. */
export function readAnswer({ status, data }: HttpResponse): LoginAnswer | undefined {
  if (status !== 200 || typeof data !== 'object' || data === null) return undefined
  const fields = new Map<string, unknown>(Object.entries(data))
  const [userid, info] = [fields.get('userid'), fields.get('extra_user_info')]
  const code = numberOf(fields.get('protError'))
  if (code === undefined) return undefined
  return {
    isAccepted: ACCEPTED.includes(code),
    code,
    userid: typeof userid === 'number' ? userid : textOf(userid),
    token: textOf(fields.get('token')),
    username: textOf(fields.get('username')),
    extid: textOf(fields.get('extid')),
    extraUserInfo: isRecord(info) ? info : undefined,
    adFree: fields.get('adFree'),
    body: data,
  }
}

function failure(code: LoginErrorCode, message: string, data?: unknown): LoginError {
  sendFolivoxLoginEvent(message)
  return new LoginError(code, message, data)
}
