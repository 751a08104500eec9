/** Asks a paper's server for the setup and reads its answer: pairs like those of a query, with names as they are. */
import { strings } from '../../locale/strings'
import { API } from '../core/API'
import { EventRegister } from '../core/EventRegister'
import type { ServerParams } from '../core/server/operations'
import { Logger } from '../utils/Logger'
import { messageOf } from '../utils/messageOf'
import { StringUtils } from '../utils/StringUtils'
import { keys } from './settings/keys'
import { hasNewsFeed, hasPrintedEdition } from './settings/startUp'

export class PaperSetupService {
  /** Empty when the server gave no answer. Fails only when it refuses the app itself. */
  static async getJson(params: ServerParams): Promise<Record<string, string>> {
    const answer = await getDataFromApiResponse(params)
    if (isTooLarge(answer)) {
      Logger.warn(`The setup of "${params.pSetup}" that came from ${params.machine} is far too large.`)
      return {}
    }
    const setup = parse(answer)
    const fault = answer && faultOf(answer, setup)
    if (fault) Logger.warn(`The setup of "${params.pSetup}" that came from ${params.machine} ${fault}.`)
    return setup
  }
}

/** Papers have some hundred. Any server that a link names can send a setup. */
const MAX_SETTINGS = 10_000
/** Characters. Far above what papers need, too. */
const MAX_LENGTH = 5_000_000

function isTooLarge(answer: string): boolean {
  return answer.length > MAX_LENGTH || answer.split('&', MAX_SETTINGS + 1).length > MAX_SETTINGS
}

async function getDataFromApiResponse(params: ServerParams): Promise<string> {
  let failure = 'The answer is empty.'
  const request = (asked: ServerParams) =>
    API.pSetup(asked).catch(error => {
      failure = messageOf(error)
      throw error
    })
  const data = await API.requestWithRetry({ request, onRetry: announceRetry }, params)
  if (typeof data === 'string' && data) return data
  Logger.warn(`The setup of "${params.pSetup}" can’t be had from ${params.machine}: ${failure}`)
  return ''
}

const FORM = 'a text such as layoutStyle=mine&rssIsEnable=2&lastIssue=20240305&lastEdition=Main'

/** For whoever runs the server: readers only hear that the paper can’t be had. Empty for a setup that opens one. */
export function faultOf(answer: string, setup: Record<string, string>): string {
  const [first] = answer.trim()
  if (first === '<') return `is a web page. It has to be ${FORM}`
  if (first === '{' || first === '[') return `is JSON. It has to be ${FORM}`

  const { [keys.mode_enabled]: mode = '', [keys.last_issue]: issue = '' } = setup
  const isPrinted = hasPrintedEdition(mode)
  const needed = [keys.layout_style, ...(isPrinted ? [keys.last_issue, keys.last_edition] : [])]
  const faults = needed.filter(key => !setup[key]).map(key => `no "${key}"`)
  if (!isPrinted && !hasNewsFeed(mode))
    faults.push(
      `"${mode}" as "${keys.mode_enabled}", which has to be 1 (news), 2 (a printed paper) or 3 (both)`,
    )
  if (isPrinted && issue && !/^\d{8}$/.test(issue))
    faults.push(`"${issue}" as "${keys.last_issue}", which has to be a date such as 20240305`)
  return faults.length > 0 ? `has ${faults.join(', and ')}` : ''
}

function announceRetry(retries: number, maxRetries: number): void {
  const retryText = strings('msg_download_retry', { retry: retries + 1, maxRetries })
  EventRegister.emit('PAPER_SETUP_API_RETRY', { retryText })
}

/** The server encodes values, so that a second "=" ends one. */
export function parse(data = ''): Record<string, string> {
  const pairs = data.split('&').map(pair => pair.split('='))
  return Object.fromEntries(
    pairs.filter(([name]) => name).map(([name, value = '']) => [name, StringUtils.decodeURIComponent(value)]),
  )
}
