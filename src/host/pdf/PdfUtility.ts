/** Pictures of what is drawn: of the text layer of a page, a PDF without a ground, and of views for the printer. */
import { files } from '../files/Files.ts'
import { type PdfSize, pdf } from './Pdf.ts'
import { drawView } from './printView.ts'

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

export type ViewPrint = {
  /** The device's own handle of the view. */
  target: unknown
  /** On paper, in points. */
  size: PdfSize & { margin: number }
  scale: number
  /** How many pixels for each point of a view that isn't scaled. */
  pdfQuality: number
}

/** In pixels. Larger pictures take more memory than phones have. */
const LONGEST_SIDE = 4096
const JPEG_QUALITY = 0.9

export const PdfUtility = {
  /** Gives the destination. */
  async pdfToPng(settings: PdfToPngSettings): Promise<string> {
    const { source, destination } = settings
    await pdf.pageToPng(source, 0, destination, pngSize(settings))
    return destination
  },

  /** Gives the address of a picture that stays until the next one. */
  async print({ target, size, scale, pdfQuality }: ViewPrint): Promise<string> {
    if (!(target instanceof Element)) throw new Error('Only a view that is drawn can be printed')
    const [width, height] = [size.width - 2 * size.margin, size.height - 2 * size.margin]
    const sharpness = Math.min(scale * pdfQuality, LONGEST_SIDE / Math.max(width, height))
    const canvas = await drawView(target, width * sharpness, height * sharpness)
    const picture = await new Promise<Blob | null>(resolve =>
      canvas.toBlob(resolve, 'image/jpeg', JPEG_QUALITY),
    )
    if (!picture) throw new Error(`No picture of ${canvas.width} x ${canvas.height} pixels`)
    const path = `${files.directories.temporary}/print.jpg`
    await files.write(path, new Uint8Array(await picture.arrayBuffer()))
    return `file://${path}`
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
