/** Zip archives, made when they are first asked for and kept for the next time. */
import { zipSync } from 'fflate'

/** Names in an archive to contents. */
export type Files = Record<string, Uint8Array>

/** Pictures and PDFs are compressed already. The fixed date makes equal archives equal to the byte. */
export function pack(files: Files, level: 0 | 6 = 0): Uint8Array {
  return zipSync(files, { level, mtime: '2000-01-01' })
}

const MOST_KEPT = 100

const kept = new Map<string, Promise<Uint8Array>>()

/** The name must tell everything that decides what is in the archive. */
export function keep(name: string, make: () => Promise<Uint8Array>): Promise<Uint8Array> {
  const archive = kept.get(name) ?? make()
  // The last one used moves to the end, and the one at the front goes first.
  kept.delete(name)
  kept.set(name, archive)
  const [oldest = ''] = kept.keys()
  if (kept.size > MOST_KEPT) kept.delete(oldest)
  archive.catch(() => kept.delete(name))
  return archive
}
