/**
 * What the paper's server does for the app as a whole. `machine` names the server to ask, in place of the app's own; all
 * other values that a caller gives travel as query keys.
 */
import type { HttpResponse } from '../../../host/http/Http'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { StringUtils } from '../../utils/StringUtils'
import type { QueryParams } from '../../utils/strings/addresses'
import { isVmAddon } from '../AppValues'
import type { PSetup } from '../Services'
import { baseUrl, get, getDefaultParams, getWithParams, type RequestOptions } from './requests'

export type ServerParams = QueryParams & { machine?: string }

/** A custom address gets the default keys only. */
export function rssIndex({
  customUrl,
  ...params
}: ServerParams & { customUrl?: string; pSetup?: string }): Promise<HttpResponse> {
  return customUrl ? get(customUrl, AS_TEXT) : ask('RSSindex', params, AS_TEXT)
}

export function cities(params: ServerParams & { wording: string }): Promise<HttpResponse> {
  return ask('utilscities', params)
}

export function closestCities(
  params: ServerParams & Record<'lat' | 'lon', number | string>,
): Promise<HttpResponse> {
  return ask('utilsclosestcity', params)
}

export function registerDeviceToPushServer(params: PushParams): Promise<HttpResponse> {
  return ask('push_registration_service', pushKeys(params))
}

export function deleteDeviceToPushServer(params: PushParams): Promise<HttpResponse> {
  return ask('push_deletion_service', pushKeys(params))
}

export function notices(params?: ServerParams): Promise<HttpResponse> {
  return ask('advertisements', params)
}

/** The address of the pages that show notices. */
export function noticeURI({ machine, ...params }: ServerParams = {}): string {
  return addressOf({ action: 'notices', ...params }, machine)
}

/** The address of the archive of certificates. On the CDN it is the same for everybody. */
export function sslCertificatesURI({
  cdnEnabled,
  cdnServer,
  machine,
  sslCertificateFileTime,
}: PSetup): string {
  const onCdn = Boolean(cdnEnabled && cdnServer)
  return StringUtils.appendParams(baseUrl(onCdn ? cdnServer : machine), {
    ...getDefaultParams(onCdn, onCdn),
    os: 'android',
    action: 'certificates',
    ...(onCdn && { cc: 'certificates', mtime: sslCertificateFileTime }),
  })
}

/** The text of a paper's setup. */
export function pSetup(params?: ServerParams): Promise<HttpResponse> {
  const device = {
    bundleVersion: DeviceUtils.getBundleVersion(),
    inches: PlatformUtils.getScreenInches(),
    device: PlatformUtils.getDeviceId(),
    isAddon: isVmAddon() ? 1 : undefined,
  }
  return ask('message', { ...device, ...params }, AS_TEXT)
}

/** The address of the archive with the app's newest logic. */
export function getBundleDownloadUrl(): string {
  return addressOf({ action: 'getBundle', bundleVersion: DeviceUtils.getBundleVersion() })
}

export function customLanguagePack(params?: ServerParams): Promise<HttpResponse> {
  return ask('locale', params)
}

export function checkConfigUpdate(params?: ServerParams): Promise<HttpResponse> {
  return ask('checkconfigupdate', params)
}

/** What has changed since the file times that the caller gives. */
export function getConfig(params?: ServerParams): Promise<HttpResponse> {
  return ask('config', params)
}

export function getAppStoreMetadata(): Promise<HttpResponse> {
  return ask('appstoremetadata', { bundleId: PlatformUtils.getPackagedId() })
}

type PushParams = QueryParams & { token: string }

const AS_TEXT = { responseType: 'text' } as const satisfies RequestOptions

function pushKeys({ token, ...params }: PushParams): QueryParams {
  return { package_id: PlatformUtils.getPackagedId(), reg_id: token, ...params }
}

function ask(
  action: string,
  { machine, ...params }: ServerParams = {},
  options?: RequestOptions,
): Promise<HttpResponse> {
  return getWithParams({ action, ...params }, options, machine)
}

function addressOf(params: QueryParams, server?: string): string {
  return StringUtils.appendParams(baseUrl(server), { ...getDefaultParams(), ...params })
}
