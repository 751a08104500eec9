/** Reads a zip archive: first its directory, which stands at the end, then single entries. */
import { Inflate, inflateSync } from 'fflate'
import type { Append } from '../files/aside.ts'
import { crc32 } from './crc32.ts'

export type Entry = {
  name: string
  method: number
  crc: number
  packedSize: number
  size: number
  /** Where the entry begins, with a head of its own. */
  offset: number
}

/** A part of the archive. */
export type Read = (start: number, length: number) => Promise<Uint8Array<ArrayBuffer>>

const STORED = 0
const DEFLATED = 8

const END = { signature: 0x06054b50, length: 22, longestComment: 0xffff }
const LISTED = { signature: 0x02014b50, length: 46 }
const HEAD = { signature: 0x04034b50, length: 30 }
const ENCRYPTED = 1

/** Small enough that the most tightly packed data still fits in memory when unpacked. */
const PIECE = 2 ** 16

/** Up to this size an entry is unpacked in one go. In pieces it takes ten times the memory, and for many files the time. */
const SMALL = 2 ** 20

export async function readEntries(read: Read, archiveSize: number): Promise<Entry[]> {
  const tailStart = Math.max(0, archiveSize - END.length - END.longestComment)
  const tail = viewOf(await read(tailStart, archiveSize - tailStart))
  let end = tail.byteLength - END.length
  while (end >= 0 && tail.getUint32(end, true) !== END.signature) end--
  if (end < 0) throw new Error('it is no zip archive, or cut short')

  const count = tail.getUint16(end + 10, true)
  const length = tail.getUint32(end + 12, true)
  const start = tail.getUint32(end + 16, true)
  if (start + length > tailStart + end) throw broken()
  const directory = viewOf(await read(start, length))

  const entries: Entry[] = []
  let at = 0
  while (entries.length < count) {
    if (at + LISTED.length > length || directory.getUint32(at, true) !== LISTED.signature) throw broken()
    const flags = directory.getUint16(at + 8, true)
    const nameLength = directory.getUint16(at + 28, true)
    const entry = {
      name: decodeName(new Uint8Array(directory.buffer, at + LISTED.length, nameLength)),
      method: directory.getUint16(at + 10, true),
      crc: directory.getUint32(at + 16, true),
      packedSize: directory.getUint32(at + 20, true),
      size: directory.getUint32(at + 24, true),
      offset: directory.getUint32(at + 42, true),
    }
    if (flags & ENCRYPTED) throw new Error(`its entry ${entry.name} is encrypted`)
    if (entry.offset + HEAD.length + entry.packedSize > start) throw broken()
    entries.push(entry)
    at += LISTED.length + nameLength + directory.getUint16(at + 30, true) + directory.getUint16(at + 32, true)
  }
  return entries
}

/** Fails when the content isn't what the archive says of it. */
export async function unpackEntry(read: Read, entry: Entry, append: Append): Promise<void> {
  const head = viewOf(await read(entry.offset, HEAD.length))
  if (head.getUint32(0, true) !== HEAD.signature) throw broken()
  const start = entry.offset + HEAD.length + head.getUint16(26, true) + head.getUint16(28, true)

  let size = 0
  let crc = 0
  const take: Append = content => {
    size += content.length
    if (size > entry.size) throw damaged(entry)
    crc = crc32(content, crc)
    append(content)
  }
  const unpack = unpackerFor(entry, take)
  for (let at = 0; at < entry.packedSize; at += PIECE) {
    const length = Math.min(PIECE, entry.packedSize - at)
    const packed = await read(start + at, length)
    try {
      unpack(packed, at + length === entry.packedSize)
    } catch (error) {
      // What the browser refuses, such as writing to a full device, is no fault of the archive.
      throw error instanceof DOMException ? error : damaged(entry)
    }
  }
  if (size !== entry.size || crc !== entry.crc) throw damaged(entry)
}

function unpackerFor(entry: Entry, take: Append): (packed: Uint8Array, last: boolean) => void {
  if (entry.method === STORED) return take
  if (entry.method !== DEFLATED) throw new Error(`its entry ${entry.name} is packed in an unknown way`)
  if (entry.packedSize <= PIECE && entry.size <= SMALL) {
    return packed => take(inflateSync(packed, { out: new Uint8Array(entry.size) }))
  }
  const inflate = new Inflate(take)
  return (packed, last) => inflate.push(packed, last)
}

const viewOf = (bytes: Uint8Array<ArrayBuffer>) =>
  new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)

/** Many programs write UTF-8 without saying so. */
function decodeName(bytes: Uint8Array): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('latin1').decode(bytes)
  }
}

const broken = () => new Error('the archive is broken or cut short')
const damaged = ({ name }: Entry) => new Error(`its entry ${name} is damaged`)
