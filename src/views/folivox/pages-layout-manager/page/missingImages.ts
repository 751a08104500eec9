/**
 * Which of a page's three base pictures are there, and which are still asked for: missing ones, and those of an earlier version
 * of the page, which are seen until the new ones have come. Drawing a page only reads this; it is
 * written after the drawing has reached the screen.
 */
import { MAX_DOWNLOAD_ATTEMPTS } from '../../../../lib/core/DownloadUtils'
import { EPaperImageType } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'

export type ImageKind = 'low' | 'graph' | 'text'

type Ready = Record<ImageKind | 'hr', boolean>
type Request = { isRunning: boolean; attempts: number }
export type DownloadStatus = { ready: Ready; requests: Record<ImageKind, Request> }

const TYPES = {
  low: EPaperImageType.LOW,
  text: EPaperImageType.TEXT,
  graph: EPaperImageType.GRAPH,
} as const satisfies Record<ImageKind, string>

const newRequests = () => {
  const request = (): Request => ({ isRunning: false, attempts: 0 })
  return { low: request(), graph: request(), text: request() }
}

export function newDownloadStatus(): DownloadStatus {
  return { ready: { low: false, graph: false, text: false, hr: false }, requests: newRequests() }
}

const hasImage = (page: Page, kind: ImageKind) => page.getImageByType(TYPES[kind]) !== undefined
const hasFailed = ({ attempts }: Request) => attempts >= MAX_DOWNLOAD_ATTEMPTS

/** What can be drawn. Of a page whose small picture can't be had, its place is. */
export function getReady(page: Page, { ready, requests }: DownloadStatus): Ready {
  const low = ready.low || hasImage(page, 'low') || hasFailed(requests.low)
  const graph = ready.graph || (low && hasImage(page, 'graph'))
  const text = ready.text || (low && hasImage(page, 'text'))
  return { low, graph, text, hr: ready.hr || (graph && text) }
}

/** It may still come. */
export function isAwaited(page: Page, kind: ImageKind, { requests }: DownloadStatus): boolean {
  return !hasImage(page, kind) && !hasFailed(requests[kind])
}

/** `request` tells whether it has asked; `onAnswer` comes whether there is an image now or not. */
export function requestMissing(
  page: Page,
  { requests }: DownloadStatus,
  request: (type: string, onAnswer: () => void) => boolean,
): void {
  const ask = (kind: ImageKind) => {
    const own = requests[kind]
    if (page.hasPresentImage(TYPES[kind])) own.isRunning = false
    else if (!own.isRunning && !hasFailed(own)) {
      own.attempts += 1
      // The answer may come before the request returns.
      own.isRunning = true
      const end = () => {
        own.isRunning = false
      }
      if (!request(TYPES[kind], end)) end()
    }
  }
  ask('low')
  if (!hasImage(page, 'low') && !hasFailed(requests.low)) return
  ask('text')
  ask('graph')
}

/** Whether anything is, and whether some of it is no longer asked for. */
export function getMissing(page: Page, { requests }: DownloadStatus): { some: boolean; givenUp: boolean } {
  const missing = (Object.keys(TYPES) as ImageKind[]).filter(kind => !page.hasPresentImage(TYPES[kind]))
  return { some: missing.length > 0, givenUp: missing.some(kind => hasFailed(requests[kind])) }
}

/** After this all that is missing is asked for anew. */
export function forgetFailures(status: DownloadStatus): void {
  status.requests = newRequests()
}
