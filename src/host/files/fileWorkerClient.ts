/** The one worker that does all work on files, started when it is first needed. */
import { type Remote, wrap } from 'comlink'
import type { FileWorker } from './fileWorker.ts'

let worker: Remote<FileWorker> | undefined

export function fileWorker(): Remote<FileWorker> {
  worker ??= wrap<FileWorker>(new Worker(new URL('./fileWorker.ts', import.meta.url), { type: 'module' }))
  return worker
}
