/** Pages of PDF files, drawn on a transparent ground so that what lies below them stays visible. */
import { resultWhenStill } from '../animation/stillWork.ts'
import { files } from '../files/Files.ts'

export type PdfSize = { width: number; height: number }
export type PdfArea = PdfSize & { left: number; top: number }

export interface PdfDocument {
  readonly path: string
  readonly pages: number
  /** In points, 72 to the inch. Pages count from 0. */
  pageSize(page: number): Promise<PdfSize>
  /**
   * Draws the given area of the page, measured in points, over the whole canvas: its pixels say how sharp. Only one
   * drawing at a time may go to a canvas. Rejects with the signal's reason once that is raised.
   */
  draw(page: number, area: PdfArea, canvas: HTMLCanvasElement, signal?: AbortSignal): Promise<void>
  /** Frees the memory; drawings under way end. */
  close(): Promise<void>
}

export interface Pdf {
  /** Rejects for a file that is missing, locked by a password or no PDF. */
  open(path: string): Promise<PdfDocument>
  /** Writes one page as a PNG file of exactly this many pixels, once nothing moves on the screen. */
  pageToPng(source: string, page: number, destination: string, pixels: PdfSize): Promise<void>
}

export const pdf: Pdf = {
  async open(path) {
    const [bytes, { openPdf }] = await Promise.all([files.readBytes(path), import('./pdfEngine.ts')])
    try {
      return await openPdf(path, bytes)
    } catch (cause) {
      throw new Error(`Can't open the PDF ${path}: ${cause instanceof Error ? cause.message : cause}`, {
        cause,
      })
    }
  },

  async pageToPng(source, page, destination, pixels) {
    const document = await pdf.open(source)
    try {
      await files.write(destination, await resultWhenStill(signal => drawPng(document, page, pixels, signal)))
    } finally {
      await document.close()
    }
  },
}

/** The content of a PNG file with the whole page, of exactly this many pixels. */
export async function drawPng(
  document: PdfDocument,
  page: number,
  pixels: PdfSize,
  signal?: AbortSignal,
): Promise<Uint8Array> {
  const canvas = Object.assign(window.document.createElement('canvas'), pixels)
  await document.draw(page, { left: 0, top: 0, ...(await document.pageSize(page)) }, canvas, signal)
  const picture = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve))
  if (!picture)
    throw new Error(`No picture of ${pixels.width} x ${pixels.height} pixels for ${document.path}`)
  return new Uint8Array(await picture.arrayBuffer())
}
