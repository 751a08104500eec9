/** Asks a paper's server for the setup and reads its answer: pairs like those of a query, with names as they are. */
import { API } from '../core/API'
import { EventRegister } from '../core/EventRegister'
import { strings } from '../core/Services'
import type { ServerParams } from '../core/server/operations'
import { StringUtils } from '../utils/StringUtils'

export class PaperSetupService {
  /** Empty when the server gave no answer. Fails only when it refuses the app itself. */
  static async getJson(params: ServerParams): Promise<Record<string, string>> {
    return parse(await getDataFromApiResponse(params))
  }
}

async function getDataFromApiResponse(params: ServerParams): Promise<string> {
  const data = await API.requestWithRetry({ request: API.pSetup, onRetry: announceRetry }, params)
  return typeof data === 'string' ? data : ''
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
