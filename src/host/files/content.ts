/** What files hold, read and written piece by piece, so that memory doesn't grow with the file. */

const PIECE = 2 ** 20

export async function* piecesOf(file: Blob): AsyncGenerator<Uint8Array<ArrayBuffer>> {
  for (let at = 0; at < file.size; at += PIECE) {
    yield new Uint8Array(await file.slice(at, at + PIECE).arrayBuffer())
  }
}

/** On a full device older browsers write only a part, and Chromium's private windows answer with a senseless number. */
export function writeAt(file: FileSystemSyncAccessHandle, content: Uint8Array, at: number): void {
  if (file.write(content, { at }) !== content.length)
    throw new DOMException('Not all of it was written.', 'QuotaExceededError')
}
