/**
 * The form of the printed paper's requests. They go to the server of the paper that is open, or to its CDN for what every
 * reader gets alike: then they carry nothing of the device or the reader, so that equal files have equal addresses.
 */
import type { HttpResponse } from '../../../host/http/Http'
import { ENCRYPT_FILENAME_TYPE } from '../../config/paperSetupConstants'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { StringUtils } from '../../utils/StringUtils'
import type { QueryParams } from '../../utils/strings/addresses'
import { API } from '../API'
import { getActivePSetup, getFolivoxConfig } from '../Services'
import type { RequestOptions } from '../server/requests'

/** The key under which files are named when the issue has no secret. */
export type ResourceName = 'filename' | 'filenames' | 'page' | 'edition'

/** Pages of an issue, with their file times, and the secret that came with the issue if it has one. */
export type Resources = {
  name: ResourceName
  values: readonly string[]
  filetimes: readonly string[]
  secret: string | undefined
}

export function getDomain(canUseCDN = false): string | undefined {
  return (canUseCDN && getFolivoxConfig().cdnServer) || getActivePSetup().machine
}

export function baseUrl(canUseCDN?: boolean): string {
  return API.baseUrl(getDomain(canUseCDN))
}

export function getDefaultGETParams(): QueryParams {
  return { pSetup: getActivePSetup().pSetup }
}

/** The CDN knows some extra papers without their main paper. */
export function getEncryptedCallsParams(useCDN = false): QueryParams {
  const { pSetup = '', encryptFilenames } = getActivePSetup()
  const { xpSetup } = FolivoxUtils.parseXpSetup(pSetup)
  return useCDN && encryptFilenames === ENCRYPT_FILENAME_TYPE.XPAPER && xpSetup ? { pSetup: xpSetup } : {}
}

/** Names files in a request. */
export function getResourceCDNParams(
  secret: string | undefined,
  name: ResourceName,
  values: readonly string[],
  filetimes?: readonly string[],
  useCDN = false,
): QueryParams {
  return secret
    ? {
        ...getEncryptedCallsParams(useCDN),
        cc: FolivoxUtils.encryptFilenames(values, secret),
        mtime: filetimes?.join(','),
      }
    : { [name]: values.join(','), ts: filetimes && FolivoxUtils.getCDNChecksum(filetimes) }
}

export function getLoginParams(): QueryParams {
  const { VMUID, TOKEN, oneTimeToken } = getActivePSetup().loginStatus ?? {}
  return { VMUID, TOKEN, oneTimeToken }
}

/** An address on the paper's own server. */
export function serverUrl(params: QueryParams): string {
  return StringUtils.appendParams(baseUrl(), { ...getAllParams(), ...params })
}

/** An address of what belongs to the given pages, on the CDN if there is one. */
export function resourceUrl(
  params: QueryParams,
  { name, values, filetimes, secret }: Resources,
  { forEverybody = false } = {},
): string {
  const useCDN = FolivoxUtils.isCDNEnabled()
  return StringUtils.appendParams(baseUrl(useCDN), {
    ...getResourceParams(useCDN || forEverybody),
    ...params,
    ...getResourceCDNParams(secret, name, values, filetimes, useCDN),
  })
}

function getAllParams(): QueryParams {
  return { ...API.getDefaultParams(), ...getDefaultGETParams() }
}

/** What every request for files carries. */
export function getResourceParams(excludeUserParams: boolean): QueryParams {
  return { ...API.getDefaultParams(true, excludeUserParams), ...getDefaultGETParams() }
}

export function get(
  params: QueryParams,
  options?: RequestOptions,
  skipDefaultParams?: boolean,
  headers?: Record<string, string>,
): Promise<HttpResponse> {
  return API.get(baseUrl(), options, { ...getDefaultGETParams(), ...params }, skipDefaultParams, headers)
}

/** Only the fields travel in the body. */
export function post(
  url: string,
  params: QueryParams = {},
  fields: QueryParams = {},
  options: RequestOptions = { responseType: 'text' },
  headers?: Record<string, string>,
): Promise<HttpResponse> {
  return API.post(
    StringUtils.appendParams(url, { ...getAllParams(), ...params }),
    options,
    fields,
    true,
    headers,
  )
}
