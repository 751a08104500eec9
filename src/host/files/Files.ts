/** The device's files: directories with fixed roots, kept in the browser's origin-private file system. */
import { transfer } from 'comlink'
import { decodeBase64, encodeBase64 } from '../crypto/base64.ts'
import { devicePath } from './devicePath.ts'
import { directories } from './directories.ts'
import { fileWorker } from './fileWorkerClient.ts'
import { change, closeOpen, onBeforeReplace, operate, versionOf } from './operations.ts'

export type FileEntry = { name: string; path: string; size: number; isDirectory: boolean; modified: number }
export type FileEncoding = 'utf8' | 'base64'

/**
 * Paths are absolute. "//", "/./" and a final "/" are normalised in one place, so callers may join as they like; ".."
 * is refused. Every operation rejects with an error that names what was being done and to which path; its `name` is the
 * browser's, such as "NotFoundError" or, for a full device, "QuotaExceededError". Operations on the same path take
 * effect in the order of their calls.
 */
export interface Files {
  /** Fixed roots, ready synchronously, without a final "/". */
  readonly directories: typeof directories
  exists(path: string): Promise<boolean>
  /** Missing parents are made too; a directory that is there is no failure. */
  mkdir(path: string): Promise<void>
  /** Recursive; fails when there is nothing. */
  unlink(path: string): Promise<void>
  read(path: string, encoding?: FileEncoding): Promise<string>
  /** The whole file, or its first bytes. */
  readBytes(path: string, length?: number): Promise<Uint8Array<ArrayBuffer>>
  /** Replaces the file; missing parents are made. A full device rejects and leaves the old file as it was. */
  write(path: string, content: string | Uint8Array, encoding?: FileEncoding): Promise<void>
  append(path: string, content: string | Uint8Array, encoding?: FileEncoding): Promise<void>
  /** Files and whole folders. A file at the target is replaced, a folder at the target takes the content in. */
  copy(from: string, to: string): Promise<void>
  move(from: string, to: string): Promise<void>
  list(path: string): Promise<FileEntry[]>
  stat(path: string): Promise<FileEntry>
  space(): Promise<{ free: number; total: number }>
  /** Hands the file to the person: the browser saves it among the downloads. */
  saveToDevice(path: string): Promise<void>
  /** Rises with each change of the file or of a folder above it, also from one start of the app to the next. */
  version(path: string): number
  /**
   * The listener is called before a file or folder is moved, copied, packed, replaced or deleted: whoever holds it, or
   * something in it, open closes that now. It must not wait for other operations on the path, since they wait for this
   * one. Returns what ends the listening.
   */
  onBeforeReplace(listener: (path: string) => Promise<void>): () => void
}

export const files: Files = {
  directories,
  exists: path => reading('look for', path, at => fileWorker().exists(at)),
  mkdir: path => reading('make', path, at => fileWorker().mkdir(at)),
  unlink: path => changing('delete', path, at => fileWorker().unlink(at)),

  async read(path, encoding = 'utf8') {
    const content = await files.readBytes(path)
    return encoding === 'base64' ? encodeBase64(content) : new TextDecoder().decode(content)
  },
  readBytes: (path, length) => reading('read', path, at => fileWorker().read(at, length)),
  async write(path, content, encoding) {
    const bytes = toBytes(content, encoding)
    await changing('write', path, at => fileWorker().write(at, bytes))
  },
  async append(path, content, encoding) {
    const bytes = toBytes(content, encoding)
    await changing('append to', path, at => fileWorker().append(at, bytes))
  },

  async copy(from, to) {
    const [source, target] = [devicePath(from), devicePath(to)]
    const operation = { doing: `copy ${source} to ${target}`, shares: [source], takes: [target] }
    await change(operation, async () => {
      await closeOpen([source])
      await fileWorker().copy(source, target)
    })
  },
  async move(from, to) {
    const [source, target] = [devicePath(from), devicePath(to)]
    const operation = { doing: `move ${source} to ${target}`, takes: [source, target] }
    await change(operation, () => fileWorker().move(source, target))
  },

  list: path => reading('list', path, at => fileWorker().list(at)),
  stat: path => reading('look at', path, at => fileWorker().stat(at)),
  async space() {
    const { quota = 0, usage = 0 } = await navigator.storage.estimate()
    return { free: Math.max(0, quota - usage), total: quota }
  },

  async saveToDevice(path) {
    const file = await reading('save', path, at => fileWorker().file(at))
    const link = document.createElement('a')
    link.href = URL.createObjectURL(file)
    link.download = file.name
    link.click()
    // The browser reads it after the click, at a time that it doesn't tell.
    setTimeout(() => URL.revokeObjectURL(link.href), SAVING_TIME)
  },

  version: path => versionOf(devicePath(path)),
  onBeforeReplace,
}

/** Milliseconds. */
const SAVING_TIME = 60_000

async function reading<Result>(doing: string, path: string, work: (path: string) => Promise<Result>) {
  const at = devicePath(path)
  return operate({ doing: `${doing} ${at}`, shares: [at] }, () => work(at))
}

async function changing(doing: string, path: string, work: (path: string) => Promise<void>) {
  const at = devicePath(path)
  await change({ doing: `${doing} ${at}`, takes: [at] }, () => work(at))
}

/** A copy of its own, which the worker then takes without another one. */
function toBytes(content: string | Uint8Array, encoding: FileEncoding = 'utf8'): Uint8Array {
  const bytes =
    typeof content !== 'string'
      ? content.slice()
      : encoding === 'base64'
        ? decodeBase64(content)
        : new TextEncoder().encode(content)
  return transfer(bytes, [bytes.buffer])
}
