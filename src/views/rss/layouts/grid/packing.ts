/** Packs the items of a list into rows that fit together like a front page. Sizes are in cells. */
import type { Article } from '../../../../lib/news/content/Article'

export type Cells = { col: number; row: number }

/** An item at its place in the list. One that comes several times has as many places. */
export type PlacedItem = Cells & {
  item: Article
  position: number
}

export type PackedRow = {
  /** 1, 2, 4 ... */
  height: number
  /** Each from top to bottom. */
  columns: PlacedItem[][]
}

const area = ({ col, row }: Cells) => col * row

/** In the order of the list, as far as they fit. What is wider than all columns finds no place. */
export function packRows(items: readonly PlacedItem[], numberOfColumns: number): PackedRow[] {
  const rows: PackedRow[] = []
  let waiting = [...items]
  while (waiting.length > 0) {
    const { height, packed } = takeRow(waiting, numberOfColumns)
    if (packed.size === 0) break
    waiting = waiting.filter(placed => !packed.has(placed))
    rows.push({ height, columns: stack([...packed], height) })
  }
  return rows
}

/**
 * Takes what fits, and begins again with a row of twice the height for an item that is taller. An advertisement rather lets
 * a narrower item go first: the order of the list changes for the rows that follow too.
 */
function takeRow(waiting: PlacedItem[], numberOfColumns: number) {
  let height = 1
  let free = numberOfColumns
  const packed = new Set<PlacedItem>()
  for (let place = 0; free > 0 && place < waiting.length; place++) {
    const placed = waiting[place] as PlacedItem
    if (placed.row > height) {
      const next = waiting[place + 1]
      if (placed.item.isAdvertisement && place > 0 && next && next.col < placed.col)
        waiting.splice(place, 2, next, placed)
      else height *= 2
      packed.clear()
      free = numberOfColumns * height
      place = -1
    } else if (area(placed) <= free) {
      packed.add(placed)
      free -= area(placed)
    }
  }
  return { height, packed }
}

/** Into columns as wide as their first item. Each item goes to the first one that has room. */
function stack(items: readonly PlacedItem[], height: number): PlacedItem[][] {
  const columns: { items: PlacedItem[]; room: number }[] = []
  for (const placed of items) {
    const column = columns.find(({ room }) => room >= area(placed))
    if (column) {
      column.items.push(placed)
      column.room -= area(placed)
    } else columns.push({ items: [placed], room: height * placed.col - area(placed) })
  }
  return columns.map(column => column.items)
}

/** A row that grew for an item which then found no place in it is lower than it says. */
export const tallestColumn = ({ columns }: PackedRow): number =>
  Math.max(...columns.map(column => column.reduce((sum, { row }) => sum + row, 0)))
