/** The worker's part of packing. */
import { Zip, ZipDeflate, ZipPassThrough } from 'fflate'
import { writeAside } from '../files/aside.ts'
import { piecesOf } from '../files/content.ts'
import { nameOf } from '../files/devicePath.ts'
import { entriesOf, entryAt, folderAt, type Handle } from '../files/handles.ts'

const NOTHING = new Uint8Array()

/** A folder's content, or the listed files and folders. The archive lies aside under the name that comes back. */
export function pack(source: string | string[]): Promise<string> {
  return writeAside(async append => {
    const archive = new Zip((error, bytes) => {
      if (error) throw error
      append(bytes)
    })
    if (typeof source === 'string') await addContent(archive, await folderAt(source), '')
    else for (const path of source) await add(archive, await entryAt(path), nameOf(path))
    archive.end()
  })
}

async function add(archive: Zip, entry: Handle, name: string): Promise<void> {
  if (entry.kind === 'directory') {
    const folder = new ZipPassThrough(`${name}/`)
    archive.add(folder)
    folder.push(NOTHING, true)
    return addContent(archive, entry, `${name}/`)
  }
  const content = await entry.getFile()
  const file = Object.assign(new ZipDeflate(name), { mtime: content.lastModified })
  archive.add(file)
  for await (const piece of piecesOf(content)) file.push(piece)
  file.push(NOTHING, true)
}

async function addContent(archive: Zip, folder: FileSystemDirectoryHandle, path: string): Promise<void> {
  for await (const entry of entriesOf(folder)) await add(archive, entry, `${path}${entry.name}`)
}
