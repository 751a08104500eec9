/** Whether the reader's device has room for what he wants: if not, he is told so instead of anything else. */
import type { TextName } from '../../../locale/english'
import { strings } from '../../../locale/strings'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../DownloadError'

let isMissing = false

/** For work that stores what comes. It fails for good on a full device: there is no use in fetching the same again. */
export async function needingRoom<Result>(work: () => Promise<Result>): Promise<Result> {
  try {
    const result = await work()
    isMissing = false
    return result
  } catch (error) {
    isMissing = error instanceof Error && error.name === 'QuotaExceededError'
    if (!isMissing) throw error
    throw new DownloadError(DOWNLOAD_ERROR_CODES.DEVICE_FULL, (error as Error).message)
  }
}

/** Whether the last download has failed for want of it. */
export const isRoomMissing = (): boolean => isMissing

/** The text of the given name, unless the last download has failed for want of room. */
export function explainFailedDownload(name: TextName): string {
  return strings(isMissing ? 'err_device_full' : name)
}
