/** Pages as PDF files and as pictures. */
import { PdfUtility } from '../../host/pdf/PdfUtility'
import { getActivePSetup } from '../core/Services'
import { JSUtils } from '../utils/JSUtils'
import { OptionalPackages } from '../utils/OptionalPackages'

/** Points to the inch. */
export const PRINT_DPI = 72
const PDF_QUALITY = 3
const LETTER = { width: 8.5, height: 11 }
const A4 = { width: 8.3, height: 11.7 }

type PrintSize = typeof A4 & { margin: number; scale: number }

export class PdfUtils {
  static readonly pdfToPng = PdfUtility.pdfToPng

  /** Of the paper that the readers print on. */
  static getPDFPageInches(): typeof A4 {
    return getActivePSetup().printToLetter ? LETTER : A4
  }

  static getPDFPagePoints(): typeof A4 {
    const { width, height } = PdfUtils.getPDFPageInches()
    return { width: Math.round(width * PRINT_DPI), height: Math.round(height * PRINT_DPI) }
  }

  /** A picture of the view for a sheet of that size, in points. Gives its address. */
  static print(view: unknown, { scale, ...size }: PrintSize): Promise<string> {
    return PdfUtility.print({ target: JSUtils.getViewByRef(view), size, scale, pdfQuality: PDF_QUALITY })
  }

  /**
   * Fails in builds without a converter. The file's name is a path in the cache, without its ending; a size of its own
   * takes the place of the paper's.
   */
  static async htmlToPDF(
    document: { html: string; fileName: string } & Partial<typeof A4>,
  ): Promise<{ filePath: string }> {
    const converter = OptionalPackages.getHtmlToPdf()
    if (!converter) throw new Error('This build makes no PDF out of HTML')
    return converter.convert({ ...PdfUtils.getPDFPagePoints(), ...document })
  }
}
