/**
 * Which of a page's three base pictures are there, and which are still asked for. Drawing a page only reads this; it is
 * written after the drawing has reached the screen.
 */
import { MAX_DOWNLOAD_ATTEMPTS } from '../../../../lib/core/DownloadUtils'
import { EPaperImageType } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'

export type ImageKind = 'low' | 'graph' | 'text'

type Ready = Record<ImageKind | 'hr', boolean>
export type DownloadStatus = Ready &
  Record<`${ImageKind}Downloading`, boolean> &
  Record<`${ImageKind}DownloadAttempts`, number>

const TYPES = {
  low: EPaperImageType.LOW,
  text: EPaperImageType.TEXT,
  graph: EPaperImageType.GRAPH,
} as const satisfies Record<ImageKind, string>

export function newDownloadStatus(): DownloadStatus {
  return {
    low: false,
    graph: false,
    text: false,
    hr: false,
    lowDownloading: false,
    graphDownloading: false,
    textDownloading: false,
    lowDownloadAttempts: 0,
    graphDownloadAttempts: 0,
    textDownloadAttempts: 0,
  }
}

const hasImage = (page: Page, kind: ImageKind) => page.getImageByType(TYPES[kind]) !== undefined
const hasFailed = (status: DownloadStatus, kind: ImageKind) =>
  status[`${kind}DownloadAttempts`] >= MAX_DOWNLOAD_ATTEMPTS

/** What can be drawn. Of a page whose small picture can't be had, its place is. */
export function getReady(page: Page, status: DownloadStatus): Ready {
  const low = status.low || hasImage(page, 'low') || hasFailed(status, 'low')
  const graph = status.graph || (low && hasImage(page, 'graph'))
  const text = status.text || (low && hasImage(page, 'text'))
  return { low, graph, text, hr: status.hr || (graph && text) }
}

/** `request` tells whether it has asked; `onAnswer` comes whether there is an image now or not. */
export function requestMissing(
  page: Page,
  status: DownloadStatus,
  request: (type: string, onAnswer: () => void) => boolean,
): void {
  const ask = (kind: ImageKind) => {
    const downloading = `${kind}Downloading` as const
    if (hasImage(page, kind)) status[downloading] = false
    else if (!status[downloading] && !hasFailed(status, kind)) {
      status[`${kind}DownloadAttempts`] += 1
      // The answer may come before the request returns.
      status[downloading] = true
      const end = () => {
        status[downloading] = false
      }
      if (!request(TYPES[kind], end)) end()
    }
  }
  ask('low')
  if (!hasImage(page, 'low') && !hasFailed(status, 'low')) return
  ask('text')
  ask('graph')
}

/** After this all that is missing is asked for anew. */
export function forgetFailures(status: DownloadStatus): void {
  for (const kind of ['low', 'graph', 'text'] as const) {
    status[`${kind}DownloadAttempts`] = 0
    status[`${kind}Downloading`] = false
  }
}
