/** Downloads that stream into a file, and uploads of one file part. */
import { proxy } from 'comlink'
import { devicePath } from '../files/devicePath.ts'
import { fileWorker } from '../files/fileWorkerClient.ts'
import { change, operate } from '../files/operations.ts'
import { sentAddress } from '../http/sentAddress.ts'
import { withoutQuery } from '../http/withoutQuery.ts'
import { placeOf } from '../launch/sites.ts'
import { networkReturn } from '../network/networkReturn.ts'
import type { DownloadListener } from './download.ts'

export type DownloadRequest = {
  url: string
  /** The file that takes the answer's body, whatever its status. */
  target: string
  headers?: Record<string, string>
  /** Milliseconds until the answer's head, and between two pieces of its body. 0 = no limit. */
  connectTimeout?: number
  readTimeout?: number
  /** The number of bytes, unpacked, that it may have; 500 MB if not given. One that has more rejects with a "RangeError". */
  most?: number
  signal?: AbortSignal
  /** At the answer's head; the announced length is -1 when none was announced. */
  onStart?: (length: number, headers: Headers) => void
  /** Some ten times a second, and once at the end. */
  onProgress?: (received: number, length: number) => void
}

export type DownloadResult = { status: number; headers: Headers }

export type UploadRequest = {
  url: string
  /** One field of a form; the file at `path` is sent from the disk. */
  part: { name: string; filename: string; type: string; path: string }
  headers?: Record<string, string>
  /** Milliseconds until the whole answer is there. 0 = no limit. */
  timeout?: number
}

export interface Transfer {
  /**
   * Rejects when the transfer itself fails or breaks off, never for a status; then the target is as it was before. Its
   * error is named "TimeoutError" when the server took too long; an abort rejects with the signal's reason.
   */
  download(request: DownloadRequest): Promise<DownloadResult>
  upload(request: UploadRequest): Promise<{ status: number; body: string }>
}

let downloads = 0

export const transfer: Transfer = {
  async download({ url, target, signal, onStart, onProgress, ...task }) {
    signal?.throwIfAborted()
    const id = ++downloads
    const path = devicePath(target)
    const doing = `download ${withoutQuery(url)} to ${path}`
    const listener = proxy({
      onStart: unfailing((length, headers) => onStart?.(length, new Headers(headers))),
      onProgress: unfailing(onProgress),
    } satisfies DownloadListener)
    const abort = () => fileWorker().abortDownload(id)
    signal?.addEventListener('abort', abort)
    try {
      const { status, headers, content } = await operate({ doing }, () =>
        fileWorker().download({ id, url: sentAddress(placeOf(url)), ...task }, listener),
      )
      networkReturn.onAnswer()
      await change({ doing, takes: [path] }, () => fileWorker().place(content, path))
      return { status, headers: new Headers(headers) }
    } catch (error) {
      signal?.throwIfAborted()
      throw error
    } finally {
      signal?.removeEventListener('abort', abort)
    }
  },

  upload({ url, part, headers, timeout }) {
    const path = devicePath(part.path)
    return operate({ doing: `upload ${path} to ${withoutQuery(url)}`, shares: [path] }, async () => {
      const file = await fileWorker().file(path)
      const body = new FormData()
      body.append(part.name, file.slice(0, file.size, part.type), part.filename)
      const signal = timeout ? AbortSignal.timeout(timeout) : undefined
      const answer = await fetch(sentAddress(url), { method: 'POST', headers, body, signal })
      return { status: answer.status, body: await answer.text() }
    })
  },
}

/** A mistake in what only watches the download must not end it. */
function unfailing<Parameters extends unknown[]>(listener?: (...parameters: Parameters) => void) {
  return (...parameters: Parameters) => {
    try {
      listener?.(...parameters)
    } catch (error) {
      reportError(error)
    }
  }
}
