/** The PDF renderer, loaded when the first PDF is opened. Phones' browsers need its legacy build. */
import { startOnce } from '../startOnce.ts'
import type { PdfDocument } from './Pdf.ts'

const FOLDER = '/pdf/'
const RENDERER = `${FOLDER}legacy/build/pdf.min.js`

const renderer = startOnce(async () => {
  const { GlobalWorkerOptions, getDocument, PDFWorker }: typeof import('pdfjs-dist') = await import(
    /* @vite-ignore */ RENDERER
  )
  GlobalWorkerOptions.workerSrc = `${FOLDER}legacy/build/pdf.worker.min.js`
  return { getDocument, worker: new PDFWorker() }
})

export async function openPdf(path: string, data: Uint8Array): Promise<PdfDocument> {
  const { getDocument, worker } = await renderer()
  const task = getDocument({
    data,
    worker,
    cMapUrl: `${FOLDER}cmaps/`,
    standardFontDataUrl: `${FOLDER}standard_fonts/`,
    iccUrl: `${FOLDER}iccs/`,
    wasmUrl: `${FOLDER}wasm/`,
  })
  const document = await task.promise

  return {
    path,
    pages: document.numPages,

    async pageSize(page) {
      const { width, height } = (await document.getPage(page + 1)).getViewport({ scale: 1 })
      return { width, height }
    },

    async draw(page, area, canvas, signal) {
      const source = await document.getPage(page + 1)
      signal?.throwIfAborted()
      // The renderer's own context would be opaque.
      const context = canvas.getContext('2d') as CanvasRenderingContext2D
      context.clearRect(0, 0, canvas.width, canvas.height)
      const across = canvas.width / area.width
      const down = canvas.height / area.height
      // Drawing for the screen stands still while the app is in the background.
      const isForScreen = !window.document.hidden
      const drawing = source.render({
        canvas,
        canvasContext: context,
        viewport: source.getViewport({ scale: 1 }),
        transform: [across, 0, 0, down, -area.left * across, -area.top * down],
        background: 'transparent',
        intent: isForScreen ? 'display' : 'print',
      })
      // It takes nearly all of each frame. Pictures that have arrived are let in between, to be decoded beside it.
      if (isForScreen) drawing.onContinue = (goOn: () => void) => setTimeout(goOn)
      const cancel = () => drawing.cancel()
      signal?.addEventListener('abort', cancel)
      try {
        await drawing.promise
      } catch (error) {
        signal?.throwIfAborted()
        throw error
      } finally {
        signal?.removeEventListener('abort', cancel)
      }
    },

    close: () => task.destroy(),
  }
}
