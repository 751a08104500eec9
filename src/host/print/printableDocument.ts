/** Makes a web document of whatever is to be printed: a PDF, a picture or a page. Phones' browsers print nothing else. */
import { crypto } from '../crypto/Crypto.ts'
import { files } from '../files/Files.ts'
import { localImages } from '../images/LocalImages.ts'
import { pdf } from '../pdf/Pdf.ts'
import { transfer } from '../transfer/Transfer.ts'

/** A PDF measures in 72 points to the inch; this gives 200 dots. */
const PIXELS_PER_POINT = 200 / 72

export async function printableDocument(pathOrAddress: string): Promise<string> {
  const folder = `${files.directories.temporary}/print-${crypto.uuid()}`
  await files.mkdir(folder)
  try {
    if (!/^https?:/i.test(pathOrAddress)) return await toHtml(pathOrAddress, folder)
    const target = `${folder}/document`
    const { status } = await transfer.download({ url: pathOrAddress, target })
    if (status < 200 || status > 299)
      throw new Error(`The document to print was answered with status ${status}`)
    return withBase(await toHtml(target, folder), pathOrAddress)
  } finally {
    await files.unlink(folder)
  }
}

async function toHtml(path: string, folder: string): Promise<string> {
  const start = (await files.readBytes(path)).subarray(0, 4)
  if (new TextDecoder().decode(start) === '%PDF') return picturePages(await drawPdf(path, folder))
  const { width } = await localImages.size(`file://${path}`)
  return width > 0 ? picturePages([path]) : localImages.embed(await files.read(path))
}

async function drawPdf(path: string, folder: string): Promise<string[]> {
  const source = await pdf.open(path)
  const pictures: string[] = []
  try {
    for (let page = 0; page < source.pages; page++) {
      const { width, height } = await source.pageSize(page)
      const pixels = {
        width: Math.round(width * PIXELS_PER_POINT),
        height: Math.round(height * PIXELS_PER_POINT),
      }
      const picture = `${folder}/${page}.png`
      await pdf.pageToPng(path, page, picture, pixels)
      pictures.push(picture)
    }
  } finally {
    await source.close()
  }
  return pictures
}

/** Each picture fills a sheet of its own. */
async function picturePages(paths: string[]): Promise<string> {
  const style = `
    @page { margin: 0 }
    body { margin: 0 }
    img { display: block; width: 100vw; height: 100vh; object-fit: contain; break-inside: avoid }`
  const contents = await Promise.all(paths.map(path => files.read(path, 'base64')))
  // The browser finds out by itself which kind of picture it is.
  const pictures = contents.map(content => `<img src="data:image/png;base64,${content}">`)
  return `<!doctype html><style>${style}</style>${pictures.join('')}`
}

/** Links and pictures of a downloaded page count from the address it came from. */
function withBase(html: string, address: string): string {
  const page = new DOMParser().parseFromString(html, 'text/html')
  const base = page.createElement('base')
  base.href = address
  page.head.prepend(base)
  return `<!doctype html>${page.documentElement.outerHTML}`
}
