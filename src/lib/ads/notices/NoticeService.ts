/** Asks the paper's server for its notices. */
import { PaperSetupManager } from '../../config/PaperSetupManager'
import { API } from '../../core/API'
import { getActivePSetup } from '../../core/Services'

/** In an app of several papers each has notices of its own, on its own server. */
function getNoticeParams(): { pSetup?: string; machine?: string } {
  if (!PaperSetupManager.isGenericAppConfigured()) return {}
  const { pSetup, machine } = getActivePSetup()
  return { pSetup, machine }
}

/** Empty when the server doesn't answer. */
export async function getDataFromApiResponse(): Promise<unknown> {
  try {
    return (await API.notices(getNoticeParams())).data
  } catch {
    return {}
  }
}

/** The address of the page that shows a notice, as far as it is the same for all. */
export function getNoticeBaseURI(): string {
  return API.noticeURI(getNoticeParams())
}

export const NoticeService = {
  /** Nothing when the answer has none; fails when there is no answer in it at all. */
  async getJson(): Promise<string | undefined> {
    const answer = (await getDataFromApiResponse()) as { result?: unknown } | null | undefined
    if (answer === null || answer === undefined) throw new Error('The answer about notices is empty')
    return JSON.stringify(answer.result)
  },
}
