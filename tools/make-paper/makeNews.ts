/**
 * Draws what the news of the sample paper show: a picture for each story that names one, icons, the pages of the
 * tutorial and the clips; and the badges on its printed pages. With names behind the command it draws only those.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import gifenc from 'gifenc'
import { chromium, type Page } from 'playwright-core'
import { type Advert, adverts } from '../../sample-paper/ads/adverts.ts'
import { items } from '../../sample-paper/news/items/items.ts'
import { findChromium } from '../chromium.mjs'
import { openDarkroom } from './darkroom.ts'
import type { Size } from './geometry.ts'
import { fontFaces } from './layout/type.ts'
import { clips, film } from './news/clips.ts'
import { badges, nameplates, newsDrawings } from './news/drawings.ts'
import { drawPicture } from './pictures/pictures.ts'

const FOLDER = fileURLToPath(new URL('../../sample-paper/news/files/', import.meta.url))
const BADGES = '../../files/application/code/icons'
const NAMEPLATES = '../../files/application/hybrid/header'

/** Drawings are sharper on screens than their own size: each of their points becomes two pixels. */
const USUAL: Size = { width: 600, height: 400 }
const SHAPES: Record<string, Size> = {
  lighthouse: { width: 400, height: 620 },
  hut: { width: 600, height: 600 },
  goalkeeper: { width: 600, height: 450 },
  adbikes: { width: 400, height: 620 },
  adrail: { width: 400, height: 620 },
  adtheatre: { width: 400, height: 620 },
  riverPanorama: { width: 1000, height: 300 },
}
const QUALITY = 76

/** Smaller than any place that it is shown in. */
const TINY: Size = { width: 120, height: 80 }
const TINY_PICTURES = new Map([['bridgeFromAfar', 'liftBridge']])

/** These are in galleries and advertisements. */
const MORE = ['lowWater', ...Object.values<Advert>(adverts).flatMap(({ picture = [] }) => picture)]

/** These come from elsewhere, or with difficulty. */
const NOT_DRAWN = new Set(['frontPage', 'late', 'lost', 'shy'])

const wanted = process.argv.slice(2)
const isWanted = (name: string) => !wanted.length || wanted.includes(name)

const browser = await chromium.launch({ executablePath: findChromium() })
try {
  const page = await browser.newPage()
  const darkroom = await openDarkroom(page)
  const names = new Set([...MORE, ...[...items.values()].flatMap(({ picture = [] }) => picture)])
  for (const name of names) {
    if (NOT_DRAWN.has(name) || !isWanted(name)) continue
    const drawn = TINY_PICTURES.get(name)
    const { width, height } = SHAPES[name] ?? USUAL
    const size = drawn ? TINY : { width: 2 * width, height: 2 * height }
    const svg = drawPicture(drawn ?? name, width, height)
    await write(`pictures/${name}.jpg`, await darkroom.drawing(svg, size, QUALITY))
  }
  for (const [name, { svg, size }] of Object.entries(newsDrawings)) {
    if (isWanted(name)) await write(`${name}.png`, await photograph(page, svg, size))
  }
  for (const [name, { svg, size }] of Object.entries(badges)) {
    if (isWanted(name)) await write(`${BADGES}/${name}.png`, await photograph(page, svg, size))
  }
  for (const [name, { svg, size }] of Object.entries(nameplates)) {
    if (!isWanted(name)) continue
    await write(`${NAMEPLATES}/${name}.gif`, await toGif(page, await photograph(page, svg, size), size))
  }
  for (const [name, journey] of Object.entries(clips)) {
    if (isWanted(`${name}Clip`)) await write(`clips/${name}.mp4`, await film(page, journey))
  }
} finally {
  await browser.close()
}

async function write(name: string, content: Buffer): Promise<void> {
  await mkdir(dirname(join(FOLDER, name)), { recursive: true })
  await writeFile(join(FOLDER, name), content)
}

/** Keeps the ground transparent. */
async function photograph(page: Page, svg: string, size: Size): Promise<Buffer> {
  await page.setViewportSize(size)
  await page.setContent(`<style>${fontFaces()}body{margin:0}svg{display:block}</style>${svg}`)
  await page.evaluate(async () => void (await document.fonts.ready))
  return page.screenshot({ omitBackground: true })
}

/** In few colours: letters have no others. */
async function toGif(page: Page, picture: Buffer, { width, height }: Size): Promise<Buffer> {
  const pixels = await page.evaluate(
    async address => {
      const image = await createImageBitmap(await (await fetch(address)).blob())
      const brush = new OffscreenCanvas(image.width, image.height).getContext('2d')
      brush?.drawImage(image, 0, 0)
      return Array.from(brush?.getImageData(0, 0, image.width, image.height).data ?? [])
    },
    `data:image/png;base64,${picture.toString('base64')}`,
  )
  const data = new Uint8ClampedArray(pixels)
  const palette = gifenc.quantize(data, 32)
  const gif = gifenc.GIFEncoder()
  gif.writeFrame(gifenc.applyPalette(data, palette), width, height, { palette })
  gif.finish()
  return Buffer.from(gif.bytes())
}
