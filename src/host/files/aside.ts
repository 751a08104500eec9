/**
 * New content is written aside and then takes its place in one step. So nobody ever meets half a file, and what was
 * there stays when the content breaks off, the device is full or the app is closed in the middle.
 */
import { startOnce } from '../startOnce.ts'
import { writeAt } from './content.ts'
import { folderOf, nameOf } from './devicePath.ts'
import { folderAt } from './handles.ts'
import { moveFile } from './moveFile.ts'
import { openFile } from './openFile.ts'

/** Each worker has a folder of its own in here, and a lock of the same name that ends with the worker. */
const ASIDE = '/.aside'

export type Append = (content: Uint8Array) => void
type Write = (append: Append, file: FileSystemSyncAccessHandle) => Promise<void> | void

const waiting = new Map<string, FileSystemFileHandle>()
/** On a full device it can't be made until there is room again. */
const aside = startOnce(makeOwnFolder)
let count = 0

/** Gives the name by which the content waits for its place. */
export async function writeAside(write: Write): Promise<string> {
  const folder = await aside()
  const name = `${++count}`
  try {
    const handle = await folder.getFileHandle(name, { create: true })
    waiting.set(name, handle)
    const file = await openFile(handle)
    try {
      let length = 0
      await write(content => {
        writeAt(file, content, length)
        length += content.length
      }, file)
    } finally {
      file.close()
    }
    return name
  } catch (error) {
    await discard(name)
    throw error
  }
}

/** Replaces a file that is there; missing folders are made. */
export async function place(name: string, path: string): Promise<void> {
  try {
    await placeIn(await folderAt(folderOf(path), { create: true }), nameOf(path), name)
  } catch (error) {
    await discard(name)
    throw error
  }
}

export async function placeIn(
  folder: FileSystemDirectoryHandle,
  newName: string,
  name: string,
): Promise<void> {
  await moveFile(waiting.get(name) as FileSystemFileHandle, await aside(), folder, newName)
  waiting.delete(name)
}

export async function discard(name: string): Promise<void> {
  if (waiting.delete(name)) await (await aside()).removeEntry(name)
}

/** Fails when the device hasn't this many bytes left: what browsers tell of the free space is only a guess. */
export async function checkRoom(bytes: number): Promise<void> {
  await discard(await writeAside((_append, file) => file.truncate(bytes)))
}

async function makeOwnFolder(): Promise<FileSystemDirectoryHandle> {
  const all = await folderAt(ASIDE, { create: true })
  const name = crypto.randomUUID()
  await new Promise<void>(held => {
    navigator.locks.request(name, () => new Promise(() => held()))
  })
  clearAbandoned(all).catch(() => {})
  return all.getDirectoryHandle(name, { create: true })
}

/** Left by a worker that ended in the middle. */
async function clearAbandoned(all: FileSystemDirectoryHandle): Promise<void> {
  for await (const name of all.keys()) {
    await navigator.locks.request(name, { ifAvailable: true }, async lock => {
      if (lock) await all.removeEntry(name, { recursive: true })
    })
  }
}
