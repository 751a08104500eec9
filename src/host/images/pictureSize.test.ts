/*
 * Builds picture files of 300 by 200 in memory and compares what `pictureSize` reads with that
 * size or, for turned JPEGs, with what the browser decodes. A canvas supplies real files, and
 * helpers cut or splice their bytes into other forms. Input that is no picture or ends too early
 * must give 0 by 0, not an error.
 */
import { expect, test } from 'vitest'
import { pictureSize } from './pictureSize.ts'

/**
 * Width and height are little-endian: 0x2c, 0x01 is 0x012c, or 300, and 0xc8, 0x00 is 200.
 */
const GIF = new Uint8Array([...new TextEncoder().encode('GIF89a'), 0x2c, 0x01, 0xc8, 0x00, 0, 0, 0])
const PROFILE = new Uint8Array(40_000).fill(0xc0)
// The length counts its own two bytes but not the marker's: 0x9c3e, or 39,998 of 40,000. Two such
// segments put the next one at 80,002, far past the 32 KB that are read at once.
PROFILE.set([0xff, 0xe2, PROFILE.length >> 8, (PROFILE.length & 0xff) - 2])

test.each([
  ['PNG', () => drawn('image/png')],
  ['JPEG', () => drawn('image/jpeg')],
  ['JPEG with large profiles ahead of the picture', withProfiles],
  ['WebP with extras', () => drawn('image/webp')],
  ['plain WebP', async () => plainWebp(await drawn('image/webp', 0.5), 'VP8 ')],
  ['plain WebP without loss', async () => plainWebp(await drawn('image/webp', 1), 'VP8L')],
  ['GIF', async () => new Blob([GIF])],
])('%s', async (_name, file) => {
  expect(await pictureSize(await file())).toEqual({ width: 300, height: 200 })
})

test.each([1, 3, 6, 8])('a JPEG that EXIF turns by its mark %d is as large as it is shown', async mark => {
  const { width, height } = await createImageBitmap(await turned(mark))
  expect(await pictureSize(await turned(mark))).toEqual({ width, height })
  expect(width).toBe(mark < 5 ? 300 : 200)
})

test.each([
  ['an error page', async () => new Blob(['<html>Not found</html>'])],
  ['an empty file', async () => new Blob([])],
  ['a JPEG cut off in its head', async () => (await drawn('image/jpeg')).slice(0, 30)],
  ['a PNG cut off in its head', async () => (await drawn('image/png')).slice(0, 12)],
])('%s is no picture', async (_name, file) => {
  expect(await pictureSize(await file())).toEqual({ width: 0, height: 0 })
})

function drawn(type: string, quality?: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(300, 200)
  canvas.getContext('2d', { alpha: false })?.fillRect(10, 10, 50, 50)
  return canvas.convertToBlob({ type, quality })
}

/** Browsers write the extended form only; the others begin with the chunk that holds the picture. */
async function plainWebp(file: Blob, chunk: string): Promise<Blob> {
  // Latin-1 gives one character for each byte, so an index in the text is also an offset in the
  // file.
  const letters = new TextDecoder('latin1').decode(await file.arrayBuffer())
  expect(letters).toContain(chunk)
  return new Blob([file.slice(0, 12), file.slice(letters.indexOf(chunk))])
}

async function turned(mark: number): Promise<Blob> {
  const jpeg = await drawn('image/jpeg')
  // The orientation entry, big-endian as the `MM` in front of it says. `pictureSize` reads the
  // mark 8 bytes into it.
  const tag = [0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, mark, 0, 0]
  const tiff = [0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1, ...tag, 0, 0, 0, 0]
  const exif = [...new TextEncoder().encode('Exif\0\0'), ...tiff]
  return new Blob([
    jpeg.slice(0, 2),
    new Uint8Array([0xff, 0xe1, 0, exif.length + 2, ...exif]),
    jpeg.slice(2),
  ])
}

async function withProfiles(): Promise<Blob> {
  const jpeg = await drawn('image/jpeg')
  return new Blob([jpeg.slice(0, 2), PROFILE, PROFILE, jpeg.slice(2)])
}
