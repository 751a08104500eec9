/** All that the app asks of servers, apart from the printed paper's own requests, which are in `FolivoxAJAX`. */
import { HTTP_CODES } from './server/httpCodes'
import {
  checkConfigUpdate,
  cities,
  closestCities,
  customLanguagePack,
  deleteDeviceToPushServer,
  getAppStoreMetadata,
  getBundleDownloadUrl,
  getConfig,
  notices,
  noticeURI,
  pSetup,
  registerDeviceToPushServer,
  rssIndex,
  sslCertificatesURI,
} from './server/operations'
import {
  ajax,
  baseUrl,
  get,
  getDebugParams,
  getDefaultParams,
  getDeviceParams,
  getServer,
  getUserParams,
  getWithParams,
  head,
  post,
  remp,
  requestWithRetry,
} from './server/requests'
import { getMaster, sendLog, sendLogToServer } from './server/runLog'
import {
  set2GTimeout,
  set3GTimeout,
  set4GTimeout,
  setReadAndNetworkTimeouts,
  setTimeoutForNetwork,
  timeouts,
} from './server/timeouts'

export const API = {
  HTTP_CODES,

  /** Milliseconds until a server must answer; 0 = no limit. */
  get timeout(): number {
    return timeouts.connection
  },
  /** Milliseconds between two pieces of a file. */
  get readTimeout(): number {
    return timeouts.read
  },
  setTimeout: setTimeoutForNetwork,
  set2GTimeout,
  set3GTimeout,
  set4GTimeout,
  setReadAndNetworkTimeouts,

  getServer,
  baseUrl,
  getDefaultParams,
  getUserParams,
  getDeviceParams,
  getDebugParams,

  get,
  getWithParams,
  post,
  head,
  ajax,
  remp,
  requestWithRetry,

  pSetup,
  getConfig,
  checkConfigUpdate,
  customLanguagePack,
  sslCertificatesURI,
  getBundleDownloadUrl,
  rssIndex,
  notices,
  noticeURI,
  cities,
  closestCities,
  registerDeviceToPushServer,
  deleteDeviceToPushServer,
  getAppStoreMetadata,

  getMaster,
  sendLogToServer,
  sendLog,
}
