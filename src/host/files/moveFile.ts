/** Moves one file by the browser's own means, where it has them, and in the place of whatever is there. */
import { piecesOf, writeAt } from './content.ts'
import { clearingWay } from './handles.ts'
import { openFile } from './openFile.ts'

export async function moveFile(
  file: FileSystemFileHandle,
  from: FileSystemDirectoryHandle,
  to: FileSystemDirectoryHandle,
  newName: string,
): Promise<void> {
  const create = { create: true }
  const move = file.move?.bind(file)
  if (move) return clearingWay(to, newName, create, () => move(to, newName))
  const target = await clearingWay(to, newName, create, () => to.getFileHandle(newName, create))
  await overwrite(target, await file.getFile())
  await from.removeEntry(file.name)
}

async function overwrite(target: FileSystemFileHandle, content: File): Promise<void> {
  const file = await openFile(target)
  try {
    // Takes the room first: on a full device this fails with the old content still whole.
    if (content.size > file.getSize()) file.truncate(content.size)
    let at = 0
    for await (const piece of piecesOf(content)) {
      writeAt(file, piece, at)
      at += piece.length
    }
    file.truncate(at)
  } finally {
    file.close()
  }
}
