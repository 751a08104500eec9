/** How many cells fit side by side, and how large they become to fill the width. */
import type { Size } from '../useMeasuredSize'

export type Cells = { columns: number; width?: number; height?: number }

/** Of a cell's width: what is left over widens the cells up to this much, and makes room for one more beyond it. */
const ONE_MORE = 0.6

export function fitCells(available: number, { width, height }: Size, gap: number): Cells {
  const aspect = width / height
  const columns = Math.floor(available / width)
  const spare = available - (columns * width + (columns - 1) * gap)
  // A single cell as wide as the grid, where not one has room.
  if (columns === 0) return { columns: 1, width: available, height: available / aspect }
  if (spare === ONE_MORE * width) return { columns, width, height }
  if (spare < ONE_MORE * width) {
    const widened = width + Math.floor(spare / columns)
    return { columns, width: widened, height: widened / aspect }
  }
  const narrowed = Math.floor((available - columns * gap) / (columns + 1))
  return { columns: columns + 1, width: narrowed, height: narrowed / aspect }
}
