/**
 * The sizes in which a printed page exists, all derived from the layout's pixel (96 to the inch): a page of 13.5 by
 * 20.25 inches. Articles lie in boxes measured in pixels of the medium picture.
 */

export type Rect = { left: number; top: number; width: number; height: number }
export type Size = { width: number; height: number }

export const PAGE: Size = { width: 1296, height: 1944 }

/** Pixels (points for the PDF) of each form of the page for one pixel of the layout. */
export const SCALE = { low: 1 / 3, medium: 2 / 3, high: 3 / 2, pdf: 3 / 4 } as const

const LAYOUT_DPI = 96

export function scaled(size: Size, scale: number): Size {
  return { width: Math.round(size.width * scale), height: Math.round(size.height * scale) }
}

/** A part of the layout in whole medium pixels. Parts that touch each other still do. */
export function mediumBox({ left, top, width, height }: Rect): Rect {
  const box = { left: Math.round(left * SCALE.medium), top: Math.round(top * SCALE.medium) }
  return {
    ...box,
    width: Math.round((left + width) * SCALE.medium) - box.left,
    height: Math.round((top + height) * SCALE.medium) - box.top,
  }
}

/** Where the reader lays the high-resolution tile of a box, in pixels of the high-resolution page. */
export function tileOf(box: Rect): Rect {
  const zoom = SCALE.high / SCALE.medium
  return {
    left: Math.floor(box.left * zoom),
    top: Math.floor(box.top * zoom),
    width: Math.floor(box.width * zoom),
    height: Math.floor(box.height * zoom),
  }
}

/** PDF size, medium size, resolution, then fourteen offsets and margins that these pages don't need, PDF size again. */
export function describePage(page: Size): string {
  const pdf = scaled(page, SCALE.pdf)
  const medium = scaled(page, SCALE.medium)
  return [
    ...[pdf.width, pdf.height, medium.width, medium.height, LAYOUT_DPI * SCALE.high],
    ...Array<number>(14).fill(0),
    ...[pdf.width, pdf.height],
  ].join(',')
}
