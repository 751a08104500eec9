/** From paths to the browser's handles. */
import { startOnce } from '../startOnce.ts'
import { folderOf, nameOf } from './devicePath.ts'
import { directories } from './directories.ts'

export type Handle = FileSystemFileHandle | FileSystemDirectoryHandle

type Options = { create?: boolean }

/** Each step of a path costs the browser as much as the file at its end, so folders once found are kept. */
const found = new Map<string, FileSystemDirectoryHandle>()
const root = startOnce(openRoot)

/** With `create`, folders that are missing on the way are made. */
export async function folderAt(path: string, options: Options = {}): Promise<FileSystemDirectoryHandle> {
  if (path === '/') return root()
  const folder = await findIn(folderOf(path), options, parent =>
    parent.getDirectoryHandle(nameOf(path), options),
  )
  found.set(path, folder)
  return folder
}

export function fileAt(path: string, options: Options = {}): Promise<FileSystemFileHandle> {
  return findIn(folderOf(path), options, folder => folder.getFileHandle(nameOf(path), options))
}

export async function entryAt(path: string): Promise<Handle> {
  if (path === '/') return folderAt(path)
  try {
    return await fileAt(path)
  } catch (error) {
    if ((error as Error).name !== 'TypeMismatchError') throw error
    return findIn(folderOf(path), {}, folder => folder.getDirectoryHandle(nameOf(path)))
  }
}

async function openRoot(): Promise<FileSystemDirectoryHandle> {
  const root = await navigator.storage.getDirectory()
  for (const path of Object.values(directories)) {
    let folder = root
    for (const name of path.split('/').slice(1))
      folder = await folder.getDirectoryHandle(name, { create: true })
  }
  return root
}

/** A kept folder may have been deleted since, here or by another window: then the path is followed anew. */
async function findIn<Found>(
  path: string,
  options: Options,
  find: (folder: FileSystemDirectoryHandle) => Promise<Found>,
): Promise<Found> {
  const folder = found.get(path)
  try {
    if (folder) return await find(folder)
  } catch (error) {
    if ((error as Error).name !== 'NotFoundError') throw error
    found.delete(path)
  }
  return find(await folderAt(path, options))
}

/**
 * Side by side, since most of the time goes by waiting for the browser, but not all at once, since each takes memory.
 * After a failure no further one is begun, and none is under way any more when the failure is passed on.
 */
export async function forEach<Item>(
  items: Iterable<Item>,
  work: (item: Item) => Promise<unknown>,
): Promise<void> {
  const left = [...items].reverse()
  const lane = async () => {
    try {
      while (left.length > 0) await work(left.pop() as Item)
    } catch (error) {
      left.length = 0
      throw error
    }
  }
  const ends = await Promise.allSettled(Array.from({ length: LANES }, lane))
  const failed = ends.find(end => end.status === 'rejected')
  if (failed) throw failed.reason
}

const LANES = 32

export async function* entriesOf(folder: FileSystemDirectoryHandle): AsyncGenerator<Handle> {
  yield* folder.values() as AsyncIterable<Handle>
}
