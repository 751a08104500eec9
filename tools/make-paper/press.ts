/** Prints one laid-out page in every form in which the reader asks for it. */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { openDarkroom } from './darkroom.ts'
import type { PageFiles } from './edition.ts'
import { PAGE, type Rect, SCALE, type Size, scaled, tileOf } from './geometry.ts'
import type { PlacedPicture } from './layout/blocks.ts'
import { PICTURE } from './layout/furniture.ts'
import { drawPicture } from './pictures/pictures.ts'

/**
 * The printings share one sheet and one darkroom, so await each before starting the next: a second
 * call would replace the page while the first is still photographing it.
 */
export type Press = {
  print(
    page: { html: string; size: Size; pictures: PlacedPicture[]; files: PageFiles },
    folder: string,
  ): Promise<void>
}

const QUALITY = { low: 58, graph: 66, tile: 56, printed: 70, picture: 66 }

/** What the page shows. Words in a drawing count as text. */
const LAYERS = `
  [data-layer=graphic] * { color: transparent !important; text-decoration-color: transparent !important }
  [data-layer=graphic] text { fill: transparent !important }
  [data-layer=text], [data-layer=text] * { background: none !important; border-color: transparent !important }
  [data-layer=text] :is(img, path, rect, circle, ellipse, hr) { visibility: hidden !important }`

export async function openPress(browser: Browser): Promise<Press> {
  // The scale factor holds for the whole context, so a screenshot has `SCALE.high` pixels for each
  // CSS pixel. That is why the cuts below are given in enlarged coordinates.
  const context = await browser.newContext({ viewport: PAGE, deviceScaleFactor: SCALE.high })
  const sheet = await context.newPage()
  const darkroom = await openDarkroom(await context.newPage())

  // Draws the pictures at the given scale and puts them into the page as data URLs. The number in
  // a placeholder is an index into `pictures`, so their order has to match the HTML.
  async function show(html: string, pictures: PlacedPicture[], scale: number): Promise<void> {
    const drawn: string[] = []
    for (const { name, rect } of pictures) {
      const size = scaled(rect, scale)
      const svg = drawPicture(name, Math.round(rect.width), Math.round(rect.height))
      drawn.push((await darkroom.drawing(svg, size, QUALITY.printed)).toString('base64'))
    }
    const placeholders = new RegExp(`"${PICTURE}(\\d+)"`, 'g')
    const page = html.replace(placeholders, (_, i) => `"data:image/jpeg;base64,${drawn[Number(i)]}"`)
    await sheet.setContent(`${page}<style>${LAYERS}</style>`)
    // Without this wait the page could be printed in fallback fonts.
    await sheet.evaluate(() => document.fonts.ready)
  }

  return {
    async print({ html, size, pictures, files }, folder) {
      for (const name of ['tiles', 'img']) await mkdir(join(folder, name), { recursive: true })
      const write = (name: string, data: Buffer) => writeFile(join(folder, name), data)
      await sheet.setViewportSize(size)
      await show(html, pictures, 1)
      await write('page.pdf', await printPdf(sheet, size))
      // The second PDF comes from the same document with its graphics hidden, so its words stand
      // where they stand in the first.
      await showLayer(sheet, 'text')
      await write('pagetext.pdf', await printPdf(sheet, size))

      // Setting the content anew also drops the layer chosen for the text PDF, and brings pictures
      // with enough pixels for the screenshots.
      await show(html, pictures, SCALE.high)
      // The whole page has to be shot first, while no layer is chosen: each `shoot` leaves its
      // layer switched on.
      await darkroom.load({
        all: await sheet.screenshot(),
        graphic: await shoot(sheet, 'graphic'),
        text: await shoot(sheet, 'text'),
      })
      const whole = { left: 0, top: 0, ...scaled(size, SCALE.high) }
      const medium = scaled(size, SCALE.medium)
      await write('low.jpg', await darkroom.jpeg('all', whole, scaled(size, SCALE.low), QUALITY.low))
      await write('graph.jpg', await darkroom.jpeg('graphic', whole, medium, QUALITY.graph))
      await write('text.gif', await darkroom.textGif(whole, medium, 'small'))
      for (const { name, box } of files.tiles) {
        const cut = tileOf(box)
        await write(`tiles/${name}.jpg`, await darkroom.jpeg('graphic', cut, cut, QUALITY.tile))
        await write(`tiles/${name}.gif`, await darkroom.textGif(cut, cut, 'large'))
      }
      // These are cut from the shot of the whole page: the source is in enlarged pixels, the
      // result in the size at scale 1.
      for (const { name, rect } of files.cuts) {
        await write(
          `img/${name}`,
          await darkroom.jpeg('all', enlarged(rect), scaled(rect, 1), QUALITY.picture),
        )
      }
      // These are drawn afresh, each at the size its file asks for, which here hides the page's
      // `size`.
      for (const { name, picture, size } of files.pictures) {
        const svg = drawPicture(picture.name, Math.round(picture.rect.width), Math.round(picture.rect.height))
        await write(`img/${name}`, await darkroom.drawing(svg, size, QUALITY.picture))
      }
    },
  }
}

/**
 * Moves the corner along with the size, so the cut stays on the same spot of the screenshot.
 */
function enlarged({ left, top, width, height }: Rect): Rect {
  return {
    left: left * SCALE.high,
    top: top * SCALE.high,
    width: width * SCALE.high,
    height: height * SCALE.high,
  }
}

type Layer = 'graphic' | 'text'

async function showLayer(page: Page, layer: Layer): Promise<void> {
  // The function runs in the browser and can't see variables from here, so the layer is handed
  // over as an argument.
  await page.evaluate(layer => {
    document.documentElement.dataset.layer = layer
  }, layer)
}

async function shoot(page: Page, layer: Layer): Promise<Buffer> {
  await showLayer(page, layer)
  // Without its white background the text shot stays transparent between the letters.
  return page.screenshot({ omitBackground: layer === 'text' })
}

/** The dates that Chromium writes into a PDF would make each printing differ. */
async function printPdf(page: Page, size: Size): Promise<Buffer> {
  const pdf = await page.pdf({ width: `${size.width}px`, height: `${size.height}px`, printBackground: true })
  // Latin-1 turns each byte into one character and back, so binary data survives. The new date has
  // 14 digits like the old one, which keeps the PDF's byte offsets right. With a single group in
  // the pattern, `$12…` is read as `$1` followed by `2…`, giving `20000101000000`.
  const undated = pdf.toString('latin1').replace(/(\/(?:Creation|Mod)Date \(D:)\d{14}/g, '$120000101000000')
  return Buffer.from(undated, 'latin1')
}
