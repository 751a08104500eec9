/** Makes a web document of whatever is to be printed: a PDF, a picture or a page. Phones' browsers print nothing else. */
import { crypto } from '../crypto/Crypto.ts'
import { files } from '../files/Files.ts'
import { localImages } from '../images/LocalImages.ts'
import { drawPng, pdf } from '../pdf/Pdf.ts'
import { transfer } from '../transfer/Transfer.ts'

/** A PDF measures in 72 points to the inch; this gives 200 dots. */
const PIXELS_PER_POINT = 200 / 72

export async function printableDocument(pathOrAddress: string): Promise<string> {
  if (!/^https?:/i.test(pathOrAddress)) return toHtml(pathOrAddress)
  const target = `${files.directories.temporary}/print-${crypto.uuid()}`
  const { status } = await transfer.download({ url: pathOrAddress, target })
  try {
    if (status < 200 || status > 299)
      throw new Error(`The document to print was answered with status ${status}`)
    return withBase(await toHtml(target), pathOrAddress)
  } finally {
    await files.unlink(target)
  }
}

async function toHtml(path: string): Promise<string> {
  const start = await files.readBytes(path, 4)
  if (new TextDecoder().decode(start) === '%PDF') return picturePages(await drawPdf(path))
  const { width } = await localImages.size(`file://${path}`)
  return width > 0
    ? picturePages([await files.read(path, 'base64')])
    : localImages.embed(await files.read(path))
}

/** Each page as a picture in Base64. */
async function drawPdf(path: string): Promise<string[]> {
  const source = await pdf.open(path)
  const pictures: string[] = []
  try {
    for (let page = 0; page < source.pages; page++) {
      const { width, height } = await source.pageSize(page)
      const pixels = {
        width: Math.round(width * PIXELS_PER_POINT),
        height: Math.round(height * PIXELS_PER_POINT),
      }
      pictures.push(crypto.toBase64(await drawPng(source, page, pixels)))
    }
  } finally {
    await source.close()
  }
  return pictures
}

/** Each picture fills a sheet of its own. */
function picturePages(pictures: string[]): string {
  const style = `
    @page { margin: 0 }
    body { margin: 0 }
    img { display: block; width: 100vw; height: 100vh; object-fit: contain; break-inside: avoid }`
  // The browser finds out by itself which kind of picture it is.
  const images = pictures.map(picture => `<img src="data:image/png;base64,${picture}">`)
  return `<!doctype html><style>${style}</style>${images.join('')}`
}

/** Links and pictures of a downloaded page count from the address it came from. */
function withBase(html: string, address: string): string {
  const page = new DOMParser().parseFromString(html, 'text/html')
  const base = page.createElement('base')
  base.href = address
  page.head.prepend(base)
  return `<!doctype html>${page.documentElement.outerHTML}`
}
