/*
 * Mounts PdfPage in a browser over small PDFs and reads the result back from its canvases: their
 * place, their pixel count and the colour at a point. Painting happens some time after a render,
 * so the tests poll or wait for a callback before they look. Views come from show(), which
 * unmounts them when their test finishes.
 */
import { createRoot } from 'react-dom/client'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { files } from '../files/Files.ts'
import { pdf } from './Pdf.ts'
import { PdfPage, type PdfPageProps } from './PdfPage.tsx'
import { writePdf } from './writePdf.ts'

/**
 * The tests write this one path anew. Shared documents are kept by path and file version, so a
 * rewritten file is opened as another document.
 */
const path = `${files.directories.document}/pagetext.pdf`
/** The first PDF waits for the renderer. */
const size = { width: 100, height: 150 }
const RED = '255,0,0,255'
const CLEAR = '0,0,0,0'

afterEach(() => {
  vi.restoreAllMocks()
})

test('the part that is enlarged is painted finer, and taken out of the drawing below it', async () => {
  // All of the page is red.
  await files.write(path, writePdf('1 0 0 rg 0 0 200 300 re f'))
  const onDrawn = vi.fn()
  const { draw, canvases, colour } = show()

  // A ratio of 1 gives the whole drawing 100 x 150 pixels, so that the coordinates for colour()
  // equal units of size.
  draw({ path, size, thumbnailRatio: 1, onDrawn })
  await vi.waitFor(() => expect(onDrawn).toHaveBeenCalled())
  expect(canvases()).toMatchObject([{ left: 0, top: 0, ...size, pixels: 100 }])

  // Reaches from 125 to 175 on a page that ends at 150, so 25 of its 50 units remain. Its tenth of
  // the page's width gets 0.1 * 100 * 4 = 40 pixels for each device pixel.
  const visibleArea = { left: 20, top: 125, width: 10, height: 50 }
  draw({ path, size, thumbnailRatio: 1, scale: 4, visibleArea, onDrawn })
  await expect.poll(canvases).toHaveLength(2)
  // Nothing is painted beyond the page.
  expect(canvases()[1]).toEqual({ left: 20, top: 125, width: 10, height: 25, pixels: 40 * devicePixelRatio })
  // The first point lies inside the enlarged part and was cleared, the second just left of it.
  expect([colour(25, 130), colour(15, 130)]).toEqual([CLEAR, RED])

  // Without the scale the whole drawing is sharp enough again: the part goes, and the pixels kept
  // from below it are put back.
  draw({ path, size, thumbnailRatio: 1, onDrawn })
  await expect.poll(canvases).toHaveLength(1)
  expect(colour(25, 130)).toBe(RED)
})

test('two views that show a page in the same size have it painted once', async () => {
  await files.write(path, writePdf('1 0 0 rg 0 0 200 300 re f'))
  // Taken before the spy is set, or the mock would call itself.
  const { open } = pdf
  const painted = vi.fn()
  vi.spyOn(pdf, 'open').mockImplementation(async path => {
    const document = await open(path)
    const draw: typeof document.draw = (...drawing) => {
      painted()
      return document.draw(...drawing)
    }
    return { ...document, draw }
  })
  const views = [show(), show()]
  for (const { draw } of views) draw({ path, size, thumbnailRatio: 1 })
  // Red in both views with a single painting means that one copied the other, which needs the same
  // document and equal pixel counts.
  await expect.poll(() => views.map(({ colour }) => colour(50, 50))).toEqual([RED, RED])
  expect(painted).toHaveBeenCalledOnce()
})

// The ratio asks for 100 * 3 = 300 pixels; the limit of 80 holds for one printed page, so a double
// truck gets 160.
test.each([
  ['a page', false, 80],
  ['a double truck', true, 160],
])('%s has no more pixels than the paper allows', async (_, isDoubleTruck, pixels) => {
  await files.write(path, writePdf(''))
  const { draw, canvases } = show()
  draw({ path, size, thumbnailRatio: 3, thumbnailMaxWidth: 80, isDoubleTruck })
  await expect.poll(() => canvases()[0]?.pixels).toBe(pixels)
})

test('a file that is no PDF is reported, and a text that came as a picture is none of its business', async () => {
  const onError = vi.fn()
  // Both views report to the same onError, so a single call shows that the .gif was never opened
  // as a PDF.
  show().draw({ path: path.replace('.pdf', '.gif'), size, onError })
  await files.write(path, 'no PDF')
  show().draw({ path, size, onError })
  await vi.waitFor(() => expect(onError).toHaveBeenCalled())
  expect(onError).toHaveBeenCalledOnce()
})

function show() {
  const element = document.body.appendChild(document.createElement('div'))
  const root = createRoot(element)
  onTestFinished(() => {
    root.unmount()
    element.remove()
  })
  const all = () => [...element.querySelectorAll('canvas')]
  return {
    // Rendering into the same root again changes the props of the mounted page, so its drawings
    // stay.
    draw: (props: PdfPageProps) => root.render(<PdfPage {...props} />),
    canvases() {
      const page = element.getBoundingClientRect()
      return all().map(canvas => {
        const { left, top, width, height } = canvas.getBoundingClientRect()
        return { left: left - page.left, top: top - page.top, width, height, pixels: canvas.width }
      })
    },
    /** Of the drawing of the whole page. */
    colour(x: number, y: number): string {
      // Gives the text 'undefined' as long as there is no canvas, so a poll just goes on.
      return String(all()[0]?.getContext('2d')?.getImageData(x, y, 1, 1).data)
    },
  }
}
