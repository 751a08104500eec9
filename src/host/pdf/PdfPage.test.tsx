import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test, vi } from 'vitest'
import { files } from '../files/Files.ts'
import { PdfPage, type PdfPageProps } from './PdfPage.tsx'
import { writePdf } from './writePdf.ts'

const path = `${files.directories.document}/pagetext.pdf`
/** The first PDF waits for the renderer. */
const WAIT = 10_000
const size = { width: 100, height: 150 }

test('the visible part is drawn in its place, as fine as the page is enlarged', async () => {
  await files.write(path, writePdf('1 0 0 rg 0 0 50 50 re f'))
  const events = { onLoaded: vi.fn(), onDrawn: vi.fn(), onError: vi.fn() }
  const { draw, place } = show()

  draw({ path, size, ...events })
  await vi.waitFor(() => expect(events.onDrawn).toHaveBeenCalledTimes(1), WAIT)
  expect(place()).toEqual({ left: 0, top: 0, ...size, pixels: 100 * devicePixelRatio })

  const visibleArea = { left: 20, top: 125, width: 10, height: 25 }
  draw({ path, size, scale: 4, visibleArea, ...events })
  await vi.waitFor(() => expect(events.onDrawn).toHaveBeenCalledTimes(2), WAIT)
  expect(place()).toEqual({ ...visibleArea, pixels: 40 * devicePixelRatio })
  expect(events.onLoaded).toHaveBeenCalledTimes(1)
  expect(events.onError).not.toHaveBeenCalled()
})

test('a file that is no PDF is reported', async () => {
  await files.write(path, 'GIF89a')
  const onError = vi.fn()
  show().draw({ path, size, onError })

  await vi.waitFor(() => expect(onError).toHaveBeenCalledOnce(), WAIT)
})

function show() {
  const element = document.body.appendChild(document.createElement('div'))
  const root = createRoot(element)
  onTestFinished(() => {
    root.unmount()
    element.remove()
  })
  return {
    draw: (props: PdfPageProps) => root.render(<PdfPage {...props} />),
    place() {
      const canvas = element.querySelector('canvas') as HTMLCanvasElement
      const { left, top, width, height } = canvas.getBoundingClientRect()
      const page = element.getBoundingClientRect()
      return { left: left - page.left, top: top - page.top, width, height, pixels: canvas.width }
    },
  }
}
