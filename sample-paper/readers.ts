/** Who reads: the login, and whether a reader may have an issue. */
import { setTimeout as pause } from 'node:timers/promises'
import { type Answer, json, type Operation, type Question } from './answers.ts'
import { faultOf } from './delivery.ts'
import { type Account, accounts, type Fault, ONE_TIME_TOKEN, officeReader } from './switches.ts'

/** The login's codes that the sample paper gives by itself; an account may hold any other. */
const CODE = { loggedIn: 0, wrongPassword: 2, notLoggedIn: 4, mustPay: 9, alert: 13, noUser: 20 } as const

/** Browsers must not keep the answer: its address, with the password, would lie on their disk. */
export const login: Operation = async question => {
  return { ...(await judge(question)), headers: { 'Cache-Control': 'no-store' } }
}

/** Always answers 200: a refusal is told by `protError`. */
async function judge({ query, paper }: Question): Promise<Answer> {
  const username = query.get('username')
  if (username) {
    const account = accounts.find(account => account.username === username)
    if (!account) return refused(CODE.noUser)
    if (account.delay) await pause(account.delay)
    const knowsAll =
      account.password === query.get('password') && matches(account.challenge, query.get('challenge'))
    return knowsAll ? admit(account) : refused(CODE.wrongPassword)
  }
  const token = query.get('TOKEN')
  if (token) {
    const account = accounts.find(account => account.token === token)
    return account ? admit(account) : refused(CODE.notLoggedIn)
  }
  if (paper.setup.isAllowedIP !== '1') return refused(CODE.notLoggedIn)
  return json({
    protError: CODE.loggedIn,
    ...officeReader,
    username: '',
    extid: '',
    extra_user_info: {},
    adFree: '0',
  })
}

function matches(wanted: string | undefined, given: string | null): boolean {
  return wanted === undefined || wanted === given
}

function admit({ protError, userid, token, username, isAdFree }: Account): Answer {
  if (protError !== CODE.loggedIn && protError !== CODE.alert) return refused(protError)
  const details = { extid: `x-${userid}`, extra_user_info: { eu1: 'gold' }, adFree: isAdFree ? '1' : '0' }
  return json({ protError, userid, token, username, ...details })
}

function refused(protError: number): Answer {
  return json({ protError, userid: -1 })
}

/** Why the reader may not have the issue, as the reader's app is told; nothing when he may. */
export type Refusal = {
  /** 1 no right to it, 2 archive not valid, 3 no archive. */
  invalid: NonNullable<Fault['refusal']>
  /** A code of the login. */
  valErrCode: number
  issue: string
  edition: string
  extraParams: string
  /** The reader's address, when a login by it would help. */
  isAllowedIP?: string
  /** Who has the issue. */
  pSetupChange?: { pSetup: string }
}

export function refusalOf(question: Question): Refusal | undefined {
  const { paper } = question
  const isLocked = Number(paper.setup.protectSite ?? 0) > 0 && TELLS_READER.has(question.action)
  const reason = faultOf(question)?.refusal ?? (isLocked && !isKnown(question) ? 1 : undefined)
  return reason && refusal(question, reason)
}

/** Requests for single files don't tell who reads. */
const TELLS_READER = new Set(['cdn', 'index', 'adfile', 'zippedpaper', 'page'])

export function refusal(question: Question, invalid: Refusal['invalid']): Refusal {
  const { query, paper, address } = question
  return {
    invalid,
    valErrCode: isKnown(question) ? CODE.mustPay : CODE.notLoggedIn,
    issue: query.get('issue') ?? '',
    edition: encodeURIComponent(query.get('edition') ?? ''),
    extraParams: `from=${query.get('action')}`,
    ...(paper.setup.isAllowedIP === '1' && { isAllowedIP: address }),
    ...(paper.movedTo && { pSetupChange: { pSetup: paper.movedTo } }),
  }
}

/** By an accepted user id with its own token, or by a one-time token. Only a strict paper minds when there is no token. */
function isKnown({ query, paper }: Question): boolean {
  if (query.get('oneTimeToken') === ONE_TIME_TOKEN) return true
  const reader = [officeReader, ...accounts].find(({ userid }) => userid === query.get('VMUID'))
  const token = query.get('TOKEN') ?? ''
  return reader !== undefined && (token === reader.token || (!token && !paper.is('strict')))
}

/** The form in which the files of a refused issue are answered. */
export function refuse(refusal: Refusal): Answer {
  return { ...json({}, { 'Vm-Validation-Error': JSON.stringify(refusal) }), status: 206 }
}
