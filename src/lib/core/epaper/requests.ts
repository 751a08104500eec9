/**
 * The form of the printed paper's requests. They go to the server of the paper that they are for, whatever the reader has
 * opened meanwhile, or to its CDN for what every reader gets alike: then they carry nothing of the device or the reader, so
 * that equal files have equal addresses.
 */
import type { HttpResponse } from '../../../host/http/Http'
import { parseXpSetup } from '../../config/extraPapers'
import { ENCRYPT_FILENAME_TYPE } from '../../config/paperSetupConstants'
import { encryptFilenames, fileSourceOf, getCDNChecksum, isCDNEnabled } from '../../store/fileNames'
import { StringUtils } from '../../utils/StringUtils'
import type { QueryParams } from '../../utils/strings/addresses'
import { API } from '../API'
import type { PSetup } from '../Services'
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

export function getDomain(setup: PSetup, canUseCDN = false): string | undefined {
  return (canUseCDN && fileSourceOf(setup).cdnServer) || setup.machine
}

export function baseUrl(setup: PSetup, canUseCDN?: boolean): string {
  return API.baseUrl(getDomain(setup, canUseCDN))
}

export function getDefaultGETParams({ pSetup }: PSetup): QueryParams {
  return { pSetup }
}

/** The CDN knows some extra papers without their main paper. */
export function getEncryptedCallsParams(
  { pSetup = '', encryptFilenames }: PSetup,
  useCDN = false,
): QueryParams {
  const { xpSetup } = parseXpSetup(pSetup)
  return useCDN && encryptFilenames === ENCRYPT_FILENAME_TYPE.XPAPER && xpSetup ? { pSetup: xpSetup } : {}
}

/** Names files in a request. */
export function getResourceCDNParams(
  setup: PSetup,
  secret: string | undefined,
  name: ResourceName,
  values: readonly string[],
  filetimes?: readonly string[],
  useCDN = false,
): QueryParams {
  return secret
    ? {
        ...getEncryptedCallsParams(setup, useCDN),
        cc: encryptFilenames(values, secret),
        mtime: filetimes?.join(','),
      }
    : { [name]: values.join(','), ts: filetimes && getCDNChecksum(setup, filetimes) }
}

export function getLoginParams({ loginStatus }: PSetup): QueryParams {
  const { VMUID, TOKEN, universalLinkToken, oneTimeToken } = loginStatus ?? {}
  // While a link has logged the reader in, perhaps to another subscription, his own token only waits for the end of that.
  return { VMUID, TOKEN: universalLinkToken || TOKEN, oneTimeToken }
}

/** An address on the paper's own server. */
export function serverUrl(setup: PSetup, params: QueryParams): string {
  return StringUtils.appendParams(baseUrl(setup), { ...getAllParams(setup), ...params })
}

/** An address of what belongs to the given pages, on the CDN if there is one. */
export function resourceUrl(
  setup: PSetup,
  params: QueryParams,
  { name, values, filetimes, secret }: Resources,
  { forEverybody = false } = {},
): string {
  const useCDN = isCDNEnabled(setup)
  return StringUtils.appendParams(baseUrl(setup, useCDN), {
    ...getResourceParams(setup, useCDN || forEverybody),
    ...params,
    ...getResourceCDNParams(setup, secret, name, values, filetimes, useCDN),
  })
}

function getAllParams(setup: PSetup): QueryParams {
  return { ...API.getDefaultParams(), ...getDefaultGETParams(setup) }
}

/** What every request for files carries. */
export function getResourceParams(setup: PSetup, excludeUserParams: boolean): QueryParams {
  return { ...API.getDefaultParams(true, excludeUserParams), ...getDefaultGETParams(setup) }
}

export function get(
  setup: PSetup,
  params: QueryParams,
  options?: RequestOptions,
  skipDefaultParams?: boolean,
  headers?: Record<string, string>,
): Promise<HttpResponse> {
  return API.get(
    baseUrl(setup),
    options,
    { ...getDefaultGETParams(setup), ...params },
    skipDefaultParams,
    headers,
  )
}

/** Only the fields travel in the body. */
export function post(
  setup: PSetup,
  url: string,
  params: QueryParams = {},
  fields: QueryParams = {},
  options: RequestOptions = { responseType: 'text' },
  headers?: Record<string, string>,
): Promise<HttpResponse> {
  return API.post(
    StringUtils.appendParams(url, { ...getAllParams(setup), ...params }),
    options,
    fields,
    true,
    headers,
  )
}

/** Nothing when the server can't be asked. */
export function dataOf(request: Promise<HttpResponse>): Promise<unknown> {
  return request.then(answer => answer.data).catch(() => undefined)
}
