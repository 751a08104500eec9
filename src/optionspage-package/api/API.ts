/** The newsstand's questions to the paper's server. A request that fails gives nothing, and a line in the log. */
import { http } from '../../host/http/Http'
import { API as appAPI } from '../../lib/core/API'
import { givenRecord } from '../../lib/utils/json'
import { messageOf } from '../../lib/utils/messageOf'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { StringUtils } from '../../lib/utils/StringUtils'
import { addProtocol } from '../utils/addresses'
import { log } from '../utils/log'

export type Params = Record<string, unknown>
export type Answer = Record<string, unknown>

/** The answer to `getEditions`: descriptions by name, and each edition's issues by date. */
export type EditionsAnswer = { edition?: unknown; pics?: unknown }

const state = { server: '', entryPoint: '', params: {} as Params }

export const API = {
  setServer(server: string): void {
    state.server = server
  },
  getServer: () => state.server,
  setEntryPoint(entryPoint: string): void {
    state.entryPoint = entryPoint
  },
  getEntryPoint: () => `${state.server}${state.server.endsWith('/') ? '' : '/'}${state.entryPoint}`,
  getPath: () => state.entryPoint,
  /** Go with every request and every picture's address. */
  setParams(params: Params = {}): void {
    state.params = params
  },
  getParams: () => state.params,
  getDeviceParams: () => ({ os: PlatformUtils.isAndroid() ? 'android' : 'ios', isKindle: false }),
}

/** `pSetup` is the main paper's. With the answer comes its text: it can be long, and is kept as it is. */
export async function getEditions(
  params: Params = {},
): Promise<(EditionsAnswer & { text?: string }) | undefined> {
  const hasEditions = ({ edition }: Answer) => typeof edition === 'object' && edition !== null
  const received = await ask({ action: 'editionsList', ...params }, hasEditions)
  return received && { ...received.answer, text: received.text }
}

/** The issues of editions that came without any, in the form of `pics`. */
export function getEditionsPics(params: Params = {}): Promise<Answer | undefined> {
  return get({ action: 'editionsPics', ...params })
}

export function getSpecials(params: Params = {}): Promise<Answer | undefined> {
  return get({ action: 'editionsListMenu', ...params })
}

export function getPSetup(params: Params = {}): Promise<Answer | undefined> {
  const hasValues = (answer: Answer) => Object.keys(answer).length > 0
  return get({ action: 'message', service: 'optionspage', format: 'json', ...params }, hasValues)
}

export function getLanguagePack(params: Params = {}): Promise<Answer | undefined> {
  return get({ action: 'locale', ...params })
}

async function get(params: Params, isComplete?: (answer: Answer) => boolean): Promise<Answer | undefined> {
  return (await ask(params, isComplete))?.answer
}

/** Servers in trouble answer with pages of their own, and success: only what has the asked form counts. */
async function ask(
  params: Params,
  isComplete = (_: Answer) => true,
): Promise<{ answer: Answer; text?: string } | undefined> {
  const url = addProtocol(API.getEntryPoint())
  const query = { ...API.getDeviceParams(), ...API.getParams(), ...params }
  log.debug(`GET ${url}`, query)
  try {
    const request = `${url}?${StringUtils.getQuerystring(query)}`
    const { timeout } = appAPI
    const { data, text } = await http.request({ method: 'GET', url: request, timeout, isKept: true })
    const answer = givenRecord(data)
    if (answer && isComplete(answer)) return { answer, text }
    throw new Error('the answer is not what was asked for')
  } catch (error) {
    log.warning(`GET ${url} fails with error ${messageOf(error)}`)
    return undefined
  }
}
