/** The first large file of an issue shows how fast the connection is. All further downloads are fitted to that. */
import { API } from '../../core/API'
import type { PSetup } from '../../core/Services'
import type { DownloadManager } from '../queues/DownloadManager'

/** The newspaper manager. */
type DownloadSettings = {
  setup: PSetup
  lowSpeedDownload: boolean
  downloadMultiZips: boolean
  maxZipsToDownloadEachRequest: number
  downloadManager?: DownloadManager
}

type Band = {
  /** In multiples of what the paper calls slow. */
  below: number
  setTimeouts: () => void
  settings?: Partial<DownloadSettings>
}

const BANDS: Band[] = [
  { below: 1, setTimeouts: () => API.set2GTimeout(), settings: { lowSpeedDownload: true } },
  { below: 2, setTimeouts: () => API.set3GTimeout(), settings: { downloadMultiZips: false } },
  { below: 4, setTimeouts: () => API.set4GTimeout(), settings: { maxZipsToDownloadEachRequest: 4 } },
  { below: 8, setTimeouts: () => API.set4GTimeout(), settings: { maxZipsToDownloadEachRequest: 8 } },
  { below: Number.POSITIVE_INFINITY, setTimeouts: () => API.set4GTimeout() },
]

/** The last speed counts, however slow the line was before: `speed` in kilobits per second, 0 when it is not known. */
export function adjustToSpeed(manager: DownloadSettings, speed: number): void {
  const { disableLowSpeedLimit, lowSpeedLimit, downloadMultiZips, maxZipsToDownloadEachRequest } =
    manager.setup
  Object.assign(manager, { lowSpeedDownload: false, downloadMultiZips, maxZipsToDownloadEachRequest })
  const band = BANDS.find(({ below }) => speed < below * lowSpeedLimit)
  if (!disableLowSpeedLimit && speed > 0 && band) {
    band.setTimeouts()
    Object.assign(manager, band.settings)
    const limit = Math.min(manager.maxZipsToDownloadEachRequest, maxZipsToDownloadEachRequest)
    manager.maxZipsToDownloadEachRequest = limit
  }
  manager.downloadManager?.setHighPriorityQueuePoolSize(manager.lowSpeedDownload)
  manager.downloadManager?.setStandardQueuePoolSize(manager.lowSpeedDownload)
}
