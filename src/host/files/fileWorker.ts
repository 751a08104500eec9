/** Does the work on files, apart from the page so that it never stutters. Paths arrive in the device's form. */
import { expose } from 'comlink'
import { hearApp, takeMark } from '../lifecycle/silence.ts'
import { abortDownload, download } from '../transfer/download.ts'
import { pack } from '../zip/pack.ts'
import { placeUnpacked, readEntry, unpack } from '../zip/unpack.ts'
import { discard, place } from './aside.ts'
import * as fileTasks from './fileTasks.ts'

const tasks = {
  ...fileTasks,
  place,
  discard,
  download,
  abortDownload,
  pack,
  unpack,
  placeUnpacked,
  readEntry,
  hearApp,
  takeMark,
}

export type FileWorker = typeof tasks
expose(tasks)
