/** Cuts and scales the screenshots of a page with Chromium's canvas, and encodes what comes out. */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import encodeJpeg, { init } from '@jsquash/jpeg/encode.js'
import gifenc from 'gifenc'
import type { Page } from 'playwright-core'
import type { Rect, Size } from './geometry.ts'

/** The screenshots of one page, all of the same size: with everything, without its text, and its text alone. */
export type Sheets = { all: Buffer; graphic: Buffer; text: Buffer }

type Darkroom = {
  load(sheets: Sheets): Promise<void>
  jpeg(sheet: 'all' | 'graphic', cut: Rect, size: Size, quality: number): Promise<Buffer>
  drawing(svg: string, size: Size, quality: number): Promise<Buffer>
  /** The text as opaque pixels on a transparent ground, in the colours that it has on the whole page. */
  textGif(cut: Rect, size: Size, letters: keyof typeof LETTERS): Promise<Buffer>
}

/**
 * For the letters of a whole page and for the larger ones of a tile: how many colours there are besides the transparent
 * one, and how much of a pixel, of 255, a letter must cover. Fainter pixels would show as a light seam on pictures, but
 * small letters have hardly any others.
 */
const LETTERS = {
  small: { colors: 15, leastCover: 36 },
  large: { colors: 7, leastCover: 90 },
}

export async function openDarkroom(page: Page): Promise<Darkroom> {
  await init({
    wasmBinary: readFileSync(
      createRequire(import.meta.url).resolve('@jsquash/jpeg/codec/enc/mozjpeg_enc.wasm'),
    ),
  })
  await page.addScriptTag({ path: fileURLToPath(new URL('darkroomPage.js', import.meta.url)) })

  async function ask(question: string, details: unknown): Promise<Uint8ClampedArray> {
    const answer = await page.evaluate(([question, details]) => darkroom[question]?.(details), [
      question,
      details,
    ] as const)
    return new Uint8ClampedArray(Buffer.from(answer ?? '', 'base64'))
  }
  async function toJpeg(data: Uint8ClampedArray, size: Size, quality: number): Promise<Buffer> {
    return Buffer.from(await encodeJpeg({ data, ...size } as ImageData, { quality }))
  }

  return {
    async load(sheets) {
      for (const [sheet, png] of Object.entries(sheets)) await ask('load', [sheet, png.toString('base64')])
    },
    jpeg: async (sheet, cut, size, quality) => toJpeg(await ask('cut', { sheet, cut, size }), size, quality),
    drawing: async (svg, size, quality) => toJpeg(await ask('drawing', { svg, size }), size, quality),
    async textGif(cut, size, letters) {
      const { colors, leastCover } = LETTERS[letters]
      return toGif(await ask('text', { cut, size, leastCover }), size, colors)
    },
  }
}

declare const darkroom: Record<string, (details: unknown) => Promise<string>>

function toGif(rgba: Uint8ClampedArray, { width, height }: Size, colors: number): Buffer {
  const isOpaque = (pixel: number) => rgba[pixel * 4 + 3] === 255
  const opaque = new Uint8Array(rgba.length)
  let used = 0
  for (let pixel = 0; pixel < width * height; pixel++) {
    if (isOpaque(pixel)) opaque.set(rgba.subarray(pixel * 4, pixel * 4 + 4), 4 * used++)
  }
  const palette = used ? gifenc.quantize(opaque.subarray(0, used * 4), colors) : [[0, 0, 0]]
  const index = gifenc.applyPalette(rgba, palette)
  for (let pixel = 0; pixel < index.length; pixel++) if (!isOpaque(pixel)) index[pixel] = palette.length
  const gif = gifenc.GIFEncoder()
  gif.writeFrame(index, width, height, {
    palette: [...palette, [255, 255, 255]],
    transparent: true,
    transparentIndex: palette.length,
  })
  gif.finish()
  return Buffer.from(gif.bytes())
}
