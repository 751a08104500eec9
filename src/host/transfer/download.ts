/** The worker's part of a download: the answer's body goes straight into a file, piece by piece. */
import { writeAside } from '../files/aside.ts'

export type DownloadTask = {
  /** For `abortDownload`. */
  id: number
  url: string
  headers?: Record<string, string>
  connectTimeout?: number
  readTimeout?: number
  most?: number
}

export type DownloadListener = {
  onStart(length: number, headers: [string, string][]): void
  onProgress(received: number, length: number): void
}

/** The body lies aside under `content`. */
export type Download = { status: number; headers: [string, string][]; content: string }

/** Bytes. A small answer can unpack to more than the device holds, and nothing that papers send comes near this. */
const MOST = 500 * 2 ** 20

/** Milliseconds between two reports of progress. */
const REPORT_INTERVAL = 100

const running = new Map<number, AbortController>()

export async function download(task: DownloadTask, listener: DownloadListener): Promise<Download> {
  const controller = new AbortController()
  running.set(task.id, controller)
  const patience = limitWaits(controller)
  const { most = MOST } = task
  try {
    patience.waitFor('an answer', task.connectTimeout)
    // The file is the only copy: the browser keeps none of its own.
    const answer = await fetch(task.url, {
      headers: task.headers,
      signal: controller.signal,
      cache: 'no-store',
    })
    const length = Number(answer.headers.get('Content-Length') ?? -1)
    listener.onStart(length, [...answer.headers])

    const content = await writeAside(async append => {
      const body = answer.body?.getReader()
      let received = 0
      let reported = performance.now()
      // A compressed body is announced with a smaller length than the one that arrives here.
      const report = () => listener.onProgress(received, received > length ? -1 : length)
      for (;;) {
        patience.waitFor('more of the file', task.readTimeout)
        const piece = await body?.read()
        if (!piece?.value) break
        received += piece.value.length
        if (received > most) throw new RangeError(`it has more than ${Math.round(most / 2 ** 20)} MB`)
        append(piece.value)
        if (performance.now() - reported < REPORT_INTERVAL) continue
        reported = performance.now()
        report()
      }
      await report()
    })
    return { status: answer.status, headers: [...answer.headers], content }
  } finally {
    patience.end()
    controller.abort()
    running.delete(task.id)
  }
}

export function abortDownload(id: number): void {
  running.get(id)?.abort()
}

function limitWaits(controller: AbortController) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    waitFor(what: string, milliseconds = 0) {
      clearTimeout(timer)
      if (milliseconds === 0) return
      const late = () =>
        controller.abort(new DOMException(`no sign of ${what} for ${milliseconds} ms`, 'TimeoutError'))
      timer = setTimeout(late, milliseconds)
    },
    end: () => clearTimeout(timer),
  }
}
