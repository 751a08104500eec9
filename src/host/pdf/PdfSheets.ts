/**
 * The two drawings of a page: all of it once, and over that, much finer, the part that the reader looks at. What the fine
 * one covers is taken out of the other, or letters would look bold where they lie on each other. Areas are measured in
 * parts of the page, so that the drawings grow with it.
 */
import type { PdfArea } from './Pdf.ts'

export class PdfSheets {
  private whole?: HTMLCanvasElement
  private part?: { canvas: HTMLCanvasElement; area: PdfArea }
  private covered?: { canvas: HTMLCanvasElement; left: number; top: number }

  constructor(private readonly holder: HTMLElement) {}

  showWhole(canvas: HTMLCanvasElement): void {
    place(canvas, { left: 0, top: 0, width: 1, height: 1 })
    this.whole = canvas
    this.covered = undefined
    if (this.part) this.takeOut(this.part.area)
    this.show()
  }

  /** As it was painted, also below the fine drawing. Does nothing unless there is one of exactly as many pixels. */
  copyWhole(canvas: HTMLCanvasElement): boolean {
    const { whole, covered } = this
    if (whole?.width !== canvas.width || whole.height !== canvas.height) return false
    const context = canvas.getContext('2d')
    context?.drawImage(whole, 0, 0)
    if (covered) context?.drawImage(covered.canvas, covered.left, covered.top)
    return true
  }

  showPart(canvas: HTMLCanvasElement, area: PdfArea): void {
    place(canvas, area)
    this.putBack()
    this.takeOut(area)
    this.part = { canvas, area }
    this.show()
  }

  removePart(): void {
    if (!this.part) return
    this.putBack()
    this.part = undefined
    this.show()
  }

  private show(): void {
    const canvases = [this.whole, this.part?.canvas].filter(canvas => canvas !== undefined)
    this.holder.replaceChildren(...canvases)
  }

  private takeOut({ left, top, width, height }: PdfArea): void {
    const { whole } = this
    if (!whole) return
    const [x, y] = [Math.round(left * whole.width), Math.round(top * whole.height)]
    const canvas = newCanvas(width * whole.width, height * whole.height)
    canvas.getContext('2d')?.drawImage(whole, -x, -y)
    whole.getContext('2d')?.clearRect(x, y, canvas.width, canvas.height)
    this.covered = { canvas, left: x, top: y }
  }

  private putBack(): void {
    const { whole, covered } = this
    if (covered) whole?.getContext('2d')?.drawImage(covered.canvas, covered.left, covered.top)
    this.covered = undefined
  }
}

export function newCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = window.document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  return canvas
}

function place({ style }: HTMLCanvasElement, area: PdfArea): void {
  style.position = 'absolute'
  for (const side of ['left', 'top', 'width', 'height'] as const) style[side] = `${area[side] * 100}%`
}
