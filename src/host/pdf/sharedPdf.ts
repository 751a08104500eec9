/**
 * A PDF that several views show at the same time is read once, and closed some time after the last of them has gone: all
 * stands still meanwhile, and what took the place of the pages is just about to show.
 */
import { stillness } from '../animation/stillness.ts'
import { files } from '../files/Files.ts'
import { type PdfDocument, pdf } from './Pdf.ts'

type Shared = { opening: Promise<PdfDocument>; users: number }

const shared = new Map<string, Shared>()

/** Milliseconds. */
const CLOSING_DELAY = 1000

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
      const forget = () => {
        if (document.users > 0 || shared.get(version) !== document) return false
        return shared.delete(version)
      }
      const close = (opened: PdfDocument) => setTimeout(() => forget() && opened.close(), CLOSING_DELAY)
      document.opening.then(close, forget)
    },
  }
}
