/** From paths to the browser's handles. */
import { startOnce } from '../startOnce.ts'
import { folderOf, nameOf } from './devicePath.ts'
import { directories } from './directories.ts'

export type Handle = FileSystemFileHandle | FileSystemDirectoryHandle

type Options = { create?: boolean }

/** Each step of a path costs the browser as much as the file at its end, so folders once found are kept. */
const found = new Map<string, FileSystemDirectoryHandle>()
const root = startOnce(openRoot)

/** With `create`, folders that are missing on the way are made, and what stands in their way is cleared away. */
export async function folderAt(path: string, options: Options = {}): Promise<FileSystemDirectoryHandle> {
  if (path === '/') return root()
  const folder = await findIn(folderOf(path), options, parent =>
    clearingWay(parent, nameOf(path), options, () => parent.getDirectoryHandle(nameOf(path), options)),
  )
  found.set(path, folder)
  return folder
}

export function fileAt(path: string, options: Options = {}): Promise<FileSystemFileHandle> {
  return findIn(folderOf(path), options, folder =>
    clearingWay(folder, nameOf(path), options, () => folder.getFileHandle(nameOf(path), options)),
  )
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

/** A full device takes no new folder, but what is on it can be read: those that are missing are made when they are needed. */
async function openRoot(): Promise<FileSystemDirectoryHandle> {
  const root = await navigator.storage.getDirectory()
  for (const path of Object.values(directories))
    await makeIn(root, path.split('/').slice(1)).catch(error => {
      if (error.name !== 'QuotaExceededError') throw error
    })
  return root
}

async function makeIn(parent: FileSystemDirectoryHandle, [name, ...inner]: string[]): Promise<void> {
  if (name === undefined) return
  const create = { create: true }
  const folder = await clearingWay(parent, name, create, () => parent.getDirectoryHandle(name, create))
  await makeIn(folder, inner)
}

/**
 * For work that makes a file or a folder. One of the other kind that has the name is of no use to anybody, and would be in the
 * way for ever.
 */
export async function clearingWay<Result>(
  folder: FileSystemDirectoryHandle,
  name: string,
  { create }: Options,
  work: () => Promise<Result>,
): Promise<Result> {
  try {
    return await work()
  } catch (error) {
    if (!create || !OTHER_KIND.includes((error as Error).name)) throw error
    await folder.removeEntry(name, { recursive: true })
    return work()
  }
}

/** How browsers say that a folder stands where a file is to come, or the reverse. */
const OTHER_KIND = ['TypeMismatchError', 'InvalidModificationError']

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
