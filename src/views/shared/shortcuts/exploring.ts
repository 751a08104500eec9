/** Where a finger or a scrolled screen is in a list whose rows are known in part. */

/** The row at a distance from the first one's top; -1 for none. Rows that were not drawn yet count as average ones. */
export function rowAt(distance: number, heights: ReadonlyMap<number, number>, average: number): number {
  const last = Math.max(-1, ...heights.keys())
  let top = 0
  for (let row = 0; row <= last; row++) {
    const bottom = top + (heights.get(row) ?? average)
    if (distance >= top && distance <= bottom) return row
    top = bottom
  }
  return -1
}

/** Where scrolling by whole screens comes to rest, besides the start. The last screen may be a part of one. */
export function screenOffsets(contentHeight: number, height: number): number[] {
  const screens = Math.ceil(contentHeight / height)
  return Array.from({ length: screens - 1 }, (_, index) =>
    Math.min((index + 1) * height, contentHeight - height),
  )
}

/** A screen that is scrolled in part counts. Offsets are off by fractions of a pixel. */
export function screenAt(offset: number, height: number): number {
  return Math.max(0, Math.ceil(offset / height - 0.01))
}
