/*
 * Checks PDF drawing from file to pixels: a small two-page document is written once, then each
 * test opens it, draws and reads the colours back from a canvas. The first tests cover a part of a
 * page and a whole page as PNG, the later ones an aborted drawing and files that can't be opened.
 */
import { beforeAll, expect, test } from 'vitest'
import { files } from '../files/Files.ts'
import { localImages } from '../images/LocalImages.ts'
import { pdf } from './Pdf.ts'
import { writePdf } from './writePdf.ts'

const path = `${files.directories.document}/pagetext.pdf`

/** A red square in the lower left corner; a check mark in a font that the file leaves out. */
beforeAll(() => files.write(path, writePdf('1 0 0 rg 0 0 50 50 re f', 'BT /F1 200 Tf 0 50 Td (4) Tj ET')))

test('the asked part of a page fills the canvas, on a transparent ground', async () => {
  const document = await pdf.open(path)
  const canvas = newCanvas(100, 100)
  expect(document.pages).toBe(2)
  expect(await document.pageSize(0)).toEqual({ width: 200, height: 300 })

  // PDF counts from the bottom, the area from the top: on a page 300 high the square from 0 to 50
  // begins at 250.
  await document.draw(0, { left: 0, top: 250, width: 50, height: 50 }, canvas)
  expect(colours(canvas)).toEqual(['255,0,0,255'])

  // Starts right of the square, which ends at 50. The canvas was all red, so this also shows that
  // a drawing replaces the one before.
  await document.draw(0, { left: 60, top: 240, width: 50, height: 50 }, canvas)
  expect(colours(canvas)).toEqual(['0,0,0,0'])
  await document.close()
})

test('a page becomes a PNG file of the wanted size, with the fonts that the file lacks', async () => {
  const png = path.replace('.pdf', '.png')
  await pdf.pageToPng(path, 1, png, { width: 120, height: 90 })
  expect(await localImages.size(`file://${png}`)).toEqual({ width: 120, height: 90 })

  const picture = await createImageBitmap(new Blob([await files.readBytes(png)]))
  const canvas = newCanvas(120, 90)
  canvas.getContext('2d')?.drawImage(picture, 0, 0)
  // Without the check mark there would be one colour, the transparent ground; smoothed edges add
  // more than its own.
  expect(colours(canvas).length).toBeGreaterThan(2)
  expect(colours(canvas)).toContain('0,0,0,0')
})

test('a drawing that is no longer wanted ends', async () => {
  const document = await pdf.open(path)
  const outdated = new AbortController()
  const drawing = document.draw(
    0,
    { left: 0, top: 0, width: 200, height: 300 },
    newCanvas(100, 100),
    outdated.signal,
  )
  // Comes in the same turn as the call above, so the drawing can't have finished.
  outdated.abort(new Error('The reader has turned the page'))

  await expect(drawing).rejects.toThrow('turned the page')
  await document.close()
})

test.each([
  ['an error page', new TextEncoder().encode('<html>Not found</html>')],
  ['an empty file', new Uint8Array()],
  ['a PDF cut short', writePdf('').slice(0, 150)],
])('%s is refused', async (_name, content) => {
  await files.write(`${path}.broken`, content)

  await expect(pdf.open(`${path}.broken`)).rejects.toThrow(`${path}.broken`)
  await expect(pdf.pageToPng(`${path}.broken`, 0, `${path}.png`, { width: 9, height: 9 })).rejects.toThrow()
  // The second test writes `pagetext.png`, not this name, so its picture can't disturb the check.
  expect(await files.exists(`${path}.png`)).toBe(false)
})

function newCanvas(width: number, height: number): HTMLCanvasElement {
  return Object.assign(document.createElement('canvas'), { width, height })
}

/** Each colour on the canvas once, as "red,green,blue,alpha". */
function colours(canvas: HTMLCanvasElement): string[] {
  const { data } = (canvas.getContext('2d') as CanvasRenderingContext2D).getImageData(
    0,
    0,
    canvas.width,
    canvas.height,
  )
  const found = new Set<string>()
  // Four bytes make a pixel, so a red one gives "255,0,0,255".
  for (let pixel = 0; pixel < data.length; pixel += 4) found.add(data.slice(pixel, pixel + 4).join())
  return [...found]
}
