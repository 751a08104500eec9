/** The worker's part of unpacking. */
import { transfer } from 'comlink'
import { checkRoom, discard, placeIn, writeAside } from '../files/aside.ts'
import { devicePath, folderOf, nameOf } from '../files/devicePath.ts'
import { fileAt, folderAt, forEach } from '../files/handles.ts'
import { openFile } from '../files/openFile.ts'
import { type Entry, type Read, readEntries, unpackEntry } from './entries.ts'

/** Paths count from the target folder. Each file lies aside under `content`. */
export type Unpacked = { names: string[]; folders: string[]; files: { path: string; content: string }[] }

/** Pictures hardly shrink, and databases to a tenth: what grows more than so many times is made to fill devices. */
const MOST_GROWTH = 50
/** Bytes that any archive may take. */
const HARMLESS = 5 * 2 ** 20

/** Bytes after which others get their turn in this worker. */
const SHIFT = 4 * 2 ** 20

export async function unpack(
  source: string,
  only: readonly string[] | undefined,
  most: number,
): Promise<Unpacked> {
  const archive = await openFile(await fileAt(source))
  try {
    const read = readerOf(archive)
    const all = await readEntries(read, archive.getSize())
    const entries = only ? all.filter(isIn(only)) : all
    const { folders, packed } = layOut(entries)
    const size = entries.reduce((sum, entry) => sum + entry.size, 0)
    // An archive of 50 KiB may take 5 MiB, as 50 times its size is less than HARMLESS. One of 1
    // MiB may take 50 MiB, unless `most` is lower. The sum comes from the sizes in the entry list,
    // so an archive that is too big is refused before anything is written.
    const mostHere = Math.min(most, Math.max(HARMLESS, archive.getSize() * MOST_GROWTH))
    if (size > mostHere) throw new Error(`it would take ${Math.round(size / 2 ** 20)} MB`)
    await checkRoom(size)
    const files: Unpacked['files'] = []
    try {
      await forEach(packed, async ([path, entry]) => {
        // An entry joins the list only once its content has been written, so the catch below
        // discards finished contents and nothing half done.
        files.push({ path, content: await writeAside(append => unpackEntry(read, entry, append)) })
      })
    } catch (error) {
      await forEach(files, ({ content }) => discard(content))
      throw error
    }
    return { names: entries.map(({ name }) => name), folders, files }
  } finally {
    archive.close()
  }
}

/** Makes all folders first: where that fails, every file that was there is still as it was. */
export async function placeUnpacked({ folders, files }: Unpacked, target: string): Promise<void> {
  // Keeps the handle of each folder by its path. `layOut` lists the parents of every file, '/'
  // included, and the cast further down relies on that.
  const handles = new Map<string, FileSystemDirectoryHandle>()
  try {
    await forEach(folders, async path => {
      handles.set(path, await folderAt(devicePath(target + path), { create: true }))
    })
    await forEach(files, ({ path, content }) =>
      placeIn(handles.get(folderOf(path)) as FileSystemDirectoryHandle, nameOf(path), content),
    )
  } catch (error) {
    // Either stage may have failed, so this goes through the contents of all files before the
    // error reaches the caller.
    await forEach(files, ({ content }) => discard(content))
    throw error
  }
}

/**
 * Unpacks a single entry into memory, with nothing laid aside. The name must match exactly, and an
 * unknown one gives undefined.
 */
export async function readEntry(source: string, name: string): Promise<Uint8Array | undefined> {
  const archive = await (await fileAt(source)).getFile()
  const read: Read = async (start, length) =>
    new Uint8Array(await archive.slice(start, start + length).arrayBuffer())
  const entry = (await readEntries(read, archive.size)).find(entry => entry.name === name)
  if (!entry) return undefined
  // The array is made in one go from the entry's size. Pieces that add up to more make `set` throw
  // a RangeError.
  const content = new Uint8Array(entry.size)
  let length = 0
  await unpackEntry(read, entry, piece => {
    content.set(piece, length)
    length += piece.length
  })
  // The buffer moves to the other thread without a copy and can't be used here afterwards.
  return transfer(content, [content.buffer])
}

/**
 * The added slash keeps whole names apart: 'news' takes 'news/a' and './news/a', but not
 * 'newsletter/a'.
 */
const isIn =
  (folders: readonly string[]) =>
  ({ name }: Entry) =>
    folders.some(folder => name.replace(/^(\.\/)+/, '').startsWith(`${folder}/`))

/** Refuses names that would leave the target. */
function layOut(entries: Entry[]) {
  const folders = new Set(['/'])
  const packed = new Map<string, Entry>()
  for (const entry of entries) {
    const { name } = entry
    if (name.startsWith('/') || name.includes('\\') || name.split('/').includes('..'))
      throw new Error(`its entry ${name} would leave the folder`)
    const path = devicePath(`/${name}`)
    if (name.endsWith('/')) folders.add(path)
    else packed.set(path, entry)
    // An archive needn't list its folders, so they are derived from each path: 'a/b/c.txt' adds
    // '/a/b' and '/a'.
    for (let folder = folderOf(path); folder !== '/'; folder = folderOf(folder)) folders.add(folder)
  }
  // An archive with both 'a' and 'a/b' ends here, as one path can't be both.
  const both = [...folders].find(path => packed.has(path))
  if (both) throw new Error(`its entry ${both.slice(1)} is both a file and a folder`)
  return { folders: [...folders], packed: [...packed] }
}

function readerOf(archive: FileSystemSyncAccessHandle): Read {
  let bytes = 0
  return async (start, length) => {
    bytes += length
    if (bytes > SHIFT) {
      bytes = 0
      // A timer lets waiting messages of the worker in, which a resolved promise wouldn't. With
      // reads of 1 MiB the fifth one pauses first.
      await new Promise(resolve => setTimeout(resolve))
    }
    const content = new Uint8Array(length)
    // `read` returns how many bytes it got, so a read across the end of the archive gives a
    // shorter array.
    return content.subarray(0, archive.read(content, { at: start }))
  }
}
