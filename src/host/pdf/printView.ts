/** Draws the pictures and PDF pages that a view shows into one picture, as sharp as paper wants it. */
import { type PdfDocument, pdf } from './Pdf.ts'
import { newCanvas } from './PdfSheets.ts'

/** The views that show a page of a PDF: on the screen only a part of them is sharp. */
const pdfViews = new WeakMap<Element, { path: string; page: number }>()

export function markPdfView(view: Element, source: { path: string; page: number }): void {
  pdfViews.set(view, source)
}

type Drawing = {
  context: CanvasRenderingContext2D
  documents: Map<string, PdfDocument>
  corner: DOMRect
  scale: number
}

/** The canvas fits into `width` and `height`, in pixels. Fails for a view without an extent, or that shows no picture. */
export async function drawView(view: Element, width: number, height: number): Promise<HTMLCanvasElement> {
  const corner = view.getBoundingClientRect()
  const scale = Math.min(width / corner.width, height / corner.height)
  if (!(scale > 0 && Number.isFinite(scale))) throw new Error('A view without an extent has no picture')
  const canvas = newCanvas(corner.width * scale, corner.height * scale)
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  const drawing: Drawing = { context, documents: new Map(), corner, scale }
  try {
    if ((await drawElement(view, drawing)) === 0) throw new Error('The view shows no picture')
    return canvas
  } finally {
    for (const document of drawing.documents.values()) document.close()
  }
}

/** Gives the number of pictures in it. */
async function drawElement(element: Element, drawing: Drawing): Promise<number> {
  const { context } = drawing
  const style = getComputedStyle(element)
  if (style.display === 'none' || style.visibility === 'hidden' || style.opacity === '0') return 0
  const place = placeOf(element, drawing)
  const source = pdfViews.get(element)
  if (source) return drawPdf(source, place, drawing)
  const isPicture = element instanceof HTMLImageElement || element instanceof HTMLCanvasElement
  if (isPicture) {
    if (element instanceof HTMLImageElement) await element.decode().catch(() => {})
    if (element.width === 0 || element.height === 0) return 0
    context.drawImage(element, place.x, place.y, place.width, place.height)
    return 1
  }

  context.save()
  if (style.overflow === 'hidden') {
    context.beginPath()
    context.rect(place.x, place.y, place.width, place.height)
    context.clip()
  }
  let pictures = 0
  for (const child of element.children) pictures += await drawElement(child, drawing)
  context.restore()
  return pictures
}

/** The part that lies behind its parent's frame is enough. */
async function drawPdf(
  { path, page }: { path: string; page: number },
  place: DOMRect,
  { context, documents }: Drawing,
): Promise<number> {
  const document = documents.get(path) ?? (await pdf.open(path))
  documents.set(path, document)
  const left = Math.max(0, place.left)
  const top = Math.max(0, place.top)
  const width = Math.min(context.canvas.width, place.right) - left
  const height = Math.min(context.canvas.height, place.bottom) - top
  if (!(width > 0 && height > 0)) return 0
  const size = await document.pageSize(page)
  const [x, y] = [size.width / place.width, size.height / place.height]
  const area = {
    left: (left - place.left) * x,
    top: (top - place.top) * y,
    width: width * x,
    height: height * y,
  }
  const canvas = newCanvas(width, height)
  await document.draw(page, area, canvas)
  context.drawImage(canvas, left, top, width, height)
  return 1
}

function placeOf(element: Element, { corner, scale }: Drawing): DOMRect {
  const { x, y, width, height } = element.getBoundingClientRect()
  return new DOMRect((x - corner.x) * scale, (y - corner.y) * scale, width * scale, height * scale)
}
