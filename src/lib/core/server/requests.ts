/**
 * Requests to papers' servers and to others. A paper's server has one script that answers everything: the query key
 * `action` says what is asked, and a few default keys who asks.
 */
import { HttpError, type HttpRequest, type HttpResponse, http } from '../../../host/http/Http'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { Logger } from '../../utils/Logger'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { StringUtils } from '../../utils/StringUtils'
import type { QueryParams } from '../../utils/strings/addresses'
import { app, getAppPSetup, getAppServer } from '../AppValues'
import { pauseForLine } from '../downloads/line'
import { HTTP_CODES } from './httpCodes'
import { timeouts } from './timeouts'

/** `timeout` in milliseconds counts for this request only. */
export type RequestOptions = Pick<HttpRequest, 'responseType' | 'timeout' | 'auth'>

export type RetriedRequest<Parameters extends unknown[]> = {
  request: (...parameters: Parameters) => Promise<{ data: unknown }>
  /** Before each further attempt, with the number of those made. */
  onRetry?: (retries: number, maxRetries: number) => void
  maxRetries?: number
}

const VELMORA_ENDPOINT = '/app/endpoint.php'
const MAX_RETRIES = 3

export function getServer(server?: string): string {
  return NetworkUtils.addDefaultProtocol((server || getAppServer()).trim())
}

/** The address of the script. */
export function baseUrl(server?: string): string {
  return getServer(server) + VELMORA_ENDPOINT
}

/** Without the keys of the device and the user, an address is the same for everybody. */
export function getDefaultParams(excludeDeviceParams = false, excludeUserParams = false): QueryParams {
  return {
    pSetup: getAppPSetup(),
    ...(!excludeUserParams && getUserParams()),
    ...(!excludeDeviceParams && getDeviceParams()),
    version: DeviceUtils.getAppVersion(),
    ...getDebugParams(),
  }
}

export function getUserParams(): QueryParams {
  return { MACHINEID: app.machineId, t: Date.now() }
}

export function getDeviceParams(): QueryParams {
  return {
    os: PlatformUtils.isAndroid() ? 'android' : 'ios',
    isEInk: PlatformUtils.isEInk() ? 1 : undefined,
    isKindle: DeviceUtils.isKindle() ? 1 : undefined,
    isPhone: PlatformUtils.isTablet() ? 0 : 1,
    apiVersion: PlatformUtils.getSystemSDK(),
  }
}

export function getDebugParams(): QueryParams {
  return app.isApiDebug ? { isDebug: 'true', developer: app.developer } : {}
}

/** The address as it is, without any keys. */
export function head(url: string): Promise<HttpResponse> {
  return send({ method: 'HEAD', url })
}

export function ajax(url: string): Promise<HttpResponse> {
  return send({ method: 'GET', url })
}

export function get(
  url: string,
  options: RequestOptions = {},
  params: QueryParams = {},
  skipDefaultParams = false,
  headers: Record<string, string> = {},
): Promise<HttpResponse> {
  return send({
    ...options,
    method: 'GET',
    url: withQuery(url, formOf(params, skipDefaultParams)),
    headers: { 'User-Agent': PlatformUtils.getUserAgent(), ...headers },
  })
}

/** The keys travel in the body. */
export function post(
  url: string,
  options: RequestOptions = {},
  params: QueryParams = {},
  skipDefaultParams = false,
  headers: Record<string, string> = {},
): Promise<HttpResponse> {
  return send({
    ...options,
    method: 'POST',
    url,
    body: formOf(params, skipDefaultParams),
    headers: {
      Accept: 'application/x-www-form-urlencoded',
      'User-Agent': PlatformUtils.getUserAgent(),
      ...headers,
    },
  })
}

export function remp(url: string, params: QueryParams): Promise<HttpResponse> {
  return get(url, {}, params)
}

export function getWithParams(
  params: QueryParams,
  options?: RequestOptions,
  server?: string,
  skipDefaultParams?: boolean,
): Promise<HttpResponse> {
  return get(baseUrl(server), options, params, skipDefaultParams)
}

/** Asks again, with the pauses of downloads, until an answer has data. A server that refuses the app itself is not asked again. */
export async function requestWithRetry<Parameters extends unknown[]>(
  { request, onRetry, maxRetries = MAX_RETRIES }: RetriedRequest<Parameters>,
  ...parameters: Parameters
): Promise<unknown> {
  let data: unknown
  let retries = 0
  do {
    if (retries > 0) {
      onRetry?.(retries, maxRetries)
      await pauseForLine(retries)
    }
    try {
      data = (await request(...parameters)).data
    } catch (error) {
      Logger.debug('A request failed:', error)
      if (error instanceof HttpError && error.response?.status === HTTP_CODES.UNAUTHORIZED) throw error
    }
    retries++
  } while (!data && retries < maxRetries)
  return data
}

/** The address may bring a query of its own. */
export function withQuery(url: string, query: string): string {
  const [, address = '', anchor = ''] = url.match(/^([^#]*)(.*)$/s) ?? []
  return query ? `${address}${address.includes('?') ? '&' : '?'}${query}${anchor}` : url
}

function formOf(params: QueryParams, skipDefaultParams: boolean): string {
  return StringUtils.getQuerystring(skipDefaultParams ? params : { ...getDefaultParams(), ...params })
}

function send(request: HttpRequest): Promise<HttpResponse> {
  return http.request({ ...request, timeout: request.timeout ?? timeouts.connection })
}
