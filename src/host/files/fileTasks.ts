/** The worker's part of each operation on files and folders. */
import { transfer } from 'comlink'
import { place, writeAside } from './aside.ts'
import { piecesOf, writeAt } from './content.ts'
import { folderOf, isWithin, nameOf } from './devicePath.ts'
import type { FileEntry } from './Files.ts'
import { entriesOf, entryAt, fileAt, folderAt, forEach, type Handle } from './handles.ts'
import { moveFile } from './moveFile.ts'
import { openFile } from './openFile.ts'

/** Also a path that leads through a file. */
const ABSENT = ['NotFoundError', 'TypeMismatchError']

export async function exists(path: string): Promise<boolean> {
  try {
    await entryAt(path)
    return true
  } catch (error) {
    // Only these two names count as absent. Any other failure is passed on, so a file that
    // couldn't be examined isn't reported as missing.
    if (ABSENT.includes((error as Error).name)) return false
    throw error
  }
}

export async function mkdir(path: string): Promise<void> {
  // A folder that is already there stays with its content, but a file of that name is deleted,
  // since `folderAt` clears the way when it may create.
  await folderAt(path, { create: true })
}

export async function unlink(path: string): Promise<void> {
  await (await folderAt(folderOf(path))).removeEntry(nameOf(path), { recursive: true })
}

export async function read(path: string, length?: number): Promise<Uint8Array<ArrayBuffer>> {
  const content = await (await file(path)).slice(0, length).arrayBuffer()
  // The buffer is handed over to the page instead of being copied, so it can't be used here
  // afterwards.
  return transfer(new Uint8Array(content), [content])
}

/** Backed by the disk, so that its content needs no memory. */
export async function file(path: string): Promise<File> {
  return (await fileAt(path)).getFile()
}

export async function write(path: string, content: Uint8Array): Promise<void> {
  await place(await writeAside(append => append(content)), path)
}

/**
 * Writes into the file itself, not aside. If 3 of 5 new bytes fit behind 10 old ones, `writeAt`
 * throws and the file is cut back to 10, which has to happen before it is closed.
 */
export async function append(path: string, content: Uint8Array): Promise<void> {
  const file = await openFile(await fileAt(path, { create: true }))
  const length = file.getSize()
  try {
    writeAt(file, content, length)
  } catch (error) {
    file.truncate(length)
    throw error
  } finally {
    file.close()
  }
}

export async function copy(from: string, to: string): Promise<void> {
  const entry = await entryAt(from)
  if (entry.kind === 'file') {
    const content = await entry.getFile()
    const copied = await writeAside(async append => {
      for await (const piece of piecesOf(content)) append(piece)
    })
    return place(copied, to)
  }
  await eachInside(entry, from, to, copy)
}

/**
 * The source is looked up first, so a missing one rejects even when both paths are equal, and
 * before any folder is made for the target.
 */
export async function move(from: string, to: string): Promise<void> {
  const entry = await entryAt(from)
  if (from === to) return
  const parent = await folderAt(folderOf(from))
  const newParent = await folderAt(folderOf(to), { create: true })
  if (entry.kind === 'file') return moveFile(entry, parent, newParent, nameOf(to))
  await eachInside(entry, from, to, move)
  // Not recursive on purpose: a folder that still holds something makes this fail instead of
  // losing it.
  await parent.removeEntry(entry.name)
}

export async function list(path: string): Promise<FileEntry[]> {
  const folder = await folderAt(path)
  const entries: Promise<FileEntry>[] = []
  // At the root the prefix is empty, which gives "/cache" and not "//cache".
  for await (const entry of entriesOf(folder))
    entries.push(describe(entry, `${path === '/' ? '' : path}/${entry.name}`))
  return Promise.all(entries)
}

export async function stat(path: string): Promise<FileEntry> {
  return describe(await entryAt(path), path)
}

async function describe(entry: Handle, path: string): Promise<FileEntry> {
  const { name } = entry
  if (entry.kind === 'directory') return { name, path, size: 0, isDirectory: true, modified: 0 }
  const { size, lastModified } = await entry.getFile()
  return { name, path, size, isDirectory: false, modified: lastModified }
}

/** Takes a folder's content over into another folder, which is made when it is missing. */
async function eachInside(
  folder: FileSystemDirectoryHandle,
  from: string,
  to: string,
  take: (from: string, to: string) => Promise<void>,
): Promise<void> {
  // Copying /a to /a/b would meet its own result again and again. Equal paths are refused too,
  // while /a to /ab passes, as `isWithin` compares with the slash.
  if (isWithin(to, from)) throw new Error('the target lies inside')
  await folderAt(to, { create: true })
  const names: string[] = []
  // All names are gathered before the first is taken, because `move` removes entries from the very
  // folder that is being read.
  for await (const name of folder.keys()) names.push(name)
  await forEach(names, name => take(`${from}/${name}`, `${to}/${name}`))
}
