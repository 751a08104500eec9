/** Asks the paper's server for its notices. */
import { HttpError } from '../../../host/http/Http'
import { isGenericAppConfigured } from '../../config/loadedSetups'
import { API } from '../../core/API'
import type { PSetup } from '../../core/Services'
import { HTTP_CODES } from '../../core/server/httpCodes'
import { isRecord, recordOf } from '../../utils/json'

/** In an app of several papers each has notices of its own, on its own server. */
function getNoticeParams({ pSetup, machine }: PSetup): { pSetup?: string; machine?: string } {
  return isGenericAppConfigured() ? { pSetup, machine } : {}
}

/** The address of the page that shows a notice, as far as it is the same for all. */
export function getNoticeBaseURI(setup: PSetup): string {
  return API.noticeURI(getNoticeParams(setup))
}

export const NoticeService = {
  /** Empty for a paper that has none; fails when the server doesn't answer. */
  async getNotices(setup: PSetup): Promise<Record<string, unknown>> {
    const { data } = await API.notices(getNoticeParams(setup)).catch(noneIfUnknown)
    if (!isRecord(data)) throw new Error('The answer about notices is no record')
    return recordOf(data.result)
  },
}

/** Servers need not know what they have no use for. */
function noneIfUnknown(error: unknown): { data: unknown } {
  if (error instanceof HttpError && error.response?.status === HTTP_CODES.NOT_FOUND) return { data: {} }
  throw error
}
