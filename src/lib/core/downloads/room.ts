/** Whether the reader's device has room for what he wants: if not, he is told so instead of anything else. */
import type { TextName } from '../../../locale/english'
import { strings } from '../../../locale/strings'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../DownloadError'

let isMissing = false

/** For work that stores what comes. It fails for good on a full device: there is no use in fetching the same again. */
export async function needingRoom<Result>(work: () => Promise<Result>): Promise<Result> {
  try {
    return await work()
  } catch (error) {
    if (!(error instanceof Error && error.name === 'QuotaExceededError')) throw error
    isMissing = true
    throw new DownloadError(DOWNLOAD_ERROR_CODES.DEVICE_FULL, error.message)
  }
}

/** For whoever begins anew: some may have been made. */
export function expectRoom(): void {
  isMissing = false
}

/** Whether something has found none since then. Smaller files may still have. */
export const isRoomMissing = (): boolean => isMissing

/** The text of the given name, unless room is missing. */
export function explainFailedDownload(name: TextName): string {
  return strings(isMissing ? 'err_device_full' : name)
}
