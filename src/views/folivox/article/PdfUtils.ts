/** Pages as PDF files and as pictures. */
import { PdfUtility } from '../../../host/pdf/PdfUtility'

export class PdfUtils {
  static readonly pdfToPng = PdfUtility.pdfToPng
}
