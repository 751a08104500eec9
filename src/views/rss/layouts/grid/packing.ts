/** Packs the items of a list into rows that fit together like a front page. Sizes are in cells. */
import type { Article } from '../../../../lib/news/content/Article'

export type Cells = { col: number; row: number }

/** An item at its place in the list. One that comes several times has as many places. */
export type ListedItem = Cells & {
  item: Article
  position: number
}

/** From the start and the top of its row. */
export type PlacedItem = ListedItem & { x: number; y: number }

export type PackedRow = {
  height: number
  /** From column to column, each from top to bottom. */
  items: PlacedItem[]
}

const area = ({ col, row }: Cells) => col * row
const endOf = ({ x, col }: PlacedItem) => x + col
const bottomOf = ({ y, row }: PlacedItem) => y + row

/** In the order of the list, as far as they fit. An advertisement that is wider than all columns finds no place. */
export function packRows(items: readonly ListedItem[], numberOfColumns: number): PackedRow[] {
  const rows: PackedRow[] = []
  let waiting = [...items]
  while (waiting.length > 0) {
    const packed = takeRow(waiting, numberOfColumns)
    if (packed.length === 0) break
    const taken = new Set(packed.map(({ position }) => position))
    waiting = waiting.filter(({ position }) => !taken.has(position))
    packed.sort((a, b) => a.x - b.x || a.y - b.y)
    // One that grew for an item which then found no place in it may need less.
    rows.push({ height: Math.max(...packed.map(bottomOf)), items: packed })
  }
  return rows
}

/**
 * Takes what fits, and begins again with a row of twice the height for an item that is taller. When that finds no place beside
 * those before it, the row stays as low as it was: they would leave a hole. An advertisement rather lets a narrower item go
 * first: the order of the list changes for the rows that follow too.
 */
function takeRow(waiting: ListedItem[], numberOfColumns: number): PlacedItem[] {
  const forLater = new Set<ListedItem>()
  let row = new FreeRow(numberOfColumns, 1)
  let grown: { item: ListedItem; from: number } | undefined
  for (let place = 0; row.free > 0 && place < waiting.length; place++) {
    const listed = waiting[place] as ListedItem
    if (forLater.has(listed)) continue
    if (listed.row <= row.height) {
      if (row.add(listed) || grown?.item !== listed) continue
      forLater.add(listed)
      row = new FreeRow(numberOfColumns, grown.from)
    } else {
      const next = waiting[place + 1]
      const givesWay = listed.item.kind === 'advertisement' && place > 0 && next && next.col < listed.col
      if (givesWay) waiting.splice(place, 2, next, listed)
      else if (grown?.item !== listed) grown = { item: listed, from: row.height }
      row = new FreeRow(numberOfColumns, givesWay ? row.height : 2 * row.height)
    }
    place = -1
  }
  return row.items
}

class FreeRow {
  readonly items: PlacedItem[] = []
  /** In cells. */
  free: number
  /** Sizes for which there was no room: there will be none later either. */
  readonly #tooLarge = new Set<string>()

  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.free = width * height
  }

  /** In the first column where it fits, as far up as it can be there. False where there is no room. */
  add(listed: ListedItem): boolean {
    const size = `${listed.col}x${listed.row}`
    if (this.#tooLarge.has(size)) return false
    const placed = this.#places(listed).find(place => !this.items.some(item => overlap(item, place)))
    if (!placed) {
      this.#tooLarge.add(size)
      return false
    }
    this.items.push(placed)
    this.free -= area(placed)
    return true
  }

  /** Beside and beneath those that are there. */
  #places(listed: ListedItem): PlacedItem[] {
    const starts = ascending([0, ...this.items.map(endOf)]).filter(x => x + listed.col <= this.width)
    const tops = ascending([0, ...this.items.map(bottomOf)]).filter(y => y + listed.row <= this.height)
    return starts.flatMap(x => tops.map(y => ({ ...listed, x, y })))
  }
}

const ascending = (numbers: number[]) => [...new Set(numbers)].sort((a, b) => a - b)

const overlap = (a: PlacedItem, b: PlacedItem) =>
  a.x < endOf(b) && b.x < endOf(a) && a.y < bottomOf(b) && b.y < bottomOf(a)
