/** A PDF that several views show at the same time is read once, and closed when the last of them has gone. */
import { stillness } from '../animation/stillness.ts'
import { files } from '../files/Files.ts'
import { type PdfDocument, pdf } from './Pdf.ts'

type Shared = { opening: Promise<PdfDocument>; users: number }

const shared = new Map<string, Shared>()

/** Changes when the file is written anew. */
export const versionOf = (path: string): string => `${path}?${files.version(path)}`

export function sharePdf(path: string): { opening: Promise<PdfDocument>; release(): void } {
  const version = versionOf(path)
  // Reading the renderer's own script takes longer than a frame.
  const document = shared.get(version) ?? { opening: stillness.wait().then(() => pdf.open(path)), users: 0 }
  shared.set(version, document)
  document.users += 1
  return {
    opening: document.opening,
    release() {
      document.users -= 1
      if (document.users > 0) return
      shared.delete(version)
      document.opening.then(opened => opened.close()).catch(() => {})
    },
  }
}
