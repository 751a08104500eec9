/** Turns the text layer of a page, a PDF without a ground, into a picture that can be laid over the page's graphics. */
import { type PdfSize, pdf } from './Pdf.ts'

export type PdfToPngSettings = {
  /** The page's id, for messages. */
  page: number
  /** Two pages in one. */
  isDoubleTruck: boolean
  source: string
  destination: string
  /** Of the page's graphics: the picture gets their shape. */
  graphWidth: number
  graphHeight: number
  /** How much finer than the graphics, when the screen doesn't decide. */
  pngQualityFactor: number
  /** As sharp as a page that fills the width of the upright screen. */
  generatePNGBasedOnScreenDimensions: boolean
  /** The upright screen's, in layout units, and how many pixels such a unit has. */
  width: number
  height: number
  pixelRatio: number
  /** For one page, in pixels. */
  pngWidthLimit: number
}

export const PdfUtility = {
  /** Gives the destination. */
  async pdfToPng(settings: PdfToPngSettings): Promise<string> {
    const { source, destination } = settings
    await pdf.pageToPng(source, 0, destination, pngSize(settings))
    return destination
  },
}

export function pngSize(settings: PdfToPngSettings): PdfSize {
  const { page, graphWidth, graphHeight, pngWidthLimit, isDoubleTruck } = settings
  if (!(graphWidth > 0 && graphHeight > 0)) throw new Error(`The size of page ${page} is not known`)
  const pages = isDoubleTruck ? 2 : 1
  const wanted = settings.generatePNGBasedOnScreenDimensions
    ? settings.width * settings.pixelRatio * pages
    : graphWidth * settings.pngQualityFactor
  const width = Math.round(Math.min(wanted, pngWidthLimit * pages))
  return { width, height: Math.round((width * graphHeight) / graphWidth) }
}
