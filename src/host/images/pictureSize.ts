/** Reads a picture's size from the head of its file, without decoding it. */

export type Size = { width: number; height: number }

const NO_PICTURE: Size = { width: 0, height: 0 }
const HEAD = 32 * 1024

/** In which EXIF tells how a camera was held; from 5 on it lay on its side. */
const ORIENTATION = 0x0112

/** As the browser shows it. */
export async function pictureSize(file: Blob): Promise<Size> {
  const head = await part(file, 0)
  if (startsWith(head, 0, '\x89PNG') && head.byteLength >= 24) {
    return { width: head.getUint32(16), height: head.getUint32(20) }
  }
  if (startsWith(head, 0, 'GIF8') && head.byteLength >= 10) {
    return { width: head.getUint16(6, true), height: head.getUint16(8, true) }
  }
  if (startsWith(head, 0, 'RIFF') && startsWith(head, 8, 'WEBP') && head.byteLength >= 30)
    return webpSize(head)
  if (startsWith(head, 0, '\xff\xd8')) return jpegSize(file, head)
  return NO_PICTURE
}

/** The size stands in the frame segment, which profiles and previews can push far into the file. */
async function jpegSize(file: Blob, head: DataView): Promise<Size> {
  let view = head
  let start = 0
  let segment = 2
  let isOnSide = false
  while (segment + 9 <= file.size) {
    if (segment + 9 > start + view.byteLength) {
      start = segment
      view = await part(file, start)
    }
    const at = segment - start
    const marker = view.getUint8(at + 1)
    if (view.getUint8(at) !== 0xff) return NO_PICTURE
    if (marker === 0xff) segment += 1
    else if (isFrame(marker)) {
      const [width, height] = [view.getUint16(at + 7), view.getUint16(at + 5)]
      return isOnSide ? { width: height, height: width } : { width, height }
    } else {
      if (marker === 0xe1) isOnSide ||= wasOnSide(await part(file, segment + 4))
      segment += 2 + view.getUint16(at + 2)
    }
  }
  return NO_PICTURE
}

/** SOF0 to SOF15, among which three other segments have their numbers. */
const isFrame = (marker: number) => marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)

function wasOnSide(exif: DataView): boolean {
  if (!startsWith(exif, 0, 'Exif\0\0') || exif.byteLength < 14) return false
  const isLittle = startsWith(exif, 6, 'II')
  const tags = 6 + exif.getUint32(10, isLittle)
  if (tags + 2 > exif.byteLength) return false
  const end = Math.min(exif.byteLength, tags + 2 + 12 * exif.getUint16(tags, isLittle))
  for (let at = tags + 2; at + 12 <= end; at += 12)
    if (exif.getUint16(at, isLittle) === ORIENTATION) return exif.getUint16(at + 8, isLittle) >= 5
  return false
}

function webpSize(head: DataView): Size {
  if (startsWith(head, 12, 'VP8 ')) {
    return { width: head.getUint16(26, true) & 0x3fff, height: head.getUint16(28, true) & 0x3fff }
  }
  if (startsWith(head, 12, 'VP8L')) {
    const bits = head.getUint32(21, true)
    return { width: (bits & 0x3fff) + 1, height: ((bits >> 14) & 0x3fff) + 1 }
  }
  const uint24 = (at: number) => head.getUint16(at, true) | (head.getUint8(at + 2) << 16)
  return { width: uint24(24) + 1, height: uint24(27) + 1 }
}

async function part(file: Blob, start: number): Promise<DataView> {
  return new DataView(await file.slice(start, start + HEAD).arrayBuffer())
}

function startsWith(view: DataView, at: number, letters: string): boolean {
  if (view.byteLength < at + letters.length) return false
  return [...letters].every((letter, index) => view.getUint8(at + index) === letter.charCodeAt(0))
}
