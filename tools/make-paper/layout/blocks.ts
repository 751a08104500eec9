/**
 * A page is built of blocks: stories, advertisements and the like at the leaves, rows and columns of them above. Heights
 * are counted in lines of body text, so that lines of neighbouring stories stand level. Each block says what a height
 * would cost it in empty lines and ill-shaped pictures, and a column shares its height out so as to lose least.
 */
import type { Article } from '../articles.ts'
import type { Rect } from '../geometry.ts'
import { LINE, type Ruler } from './type.ts'

export type Place = { left: number; top: number; width: number; lines: number }

export type Block = {
  /** Infinite when the block does not fit. */
  cost(ruler: Ruler, width: number, lines: number): number
  draw(sheet: Sheet, place: Place): void
}

export type Heights = { least: number; most: number }

/** A block that can be of any height between two. */
export type Piece = Block & { heights(ruler: Ruler, width: number): Heights }

/** What has been drawn on a page so far. */
export type Sheet = {
  ruler: Ruler
  /** The colour of the page's section. */
  accent: string
  html: string[]
  articles: PlacedArticle[]
  pictures: PlacedPicture[]
}

export type PlacedArticle = { article: Article; boxes: Rect[]; title?: Rect }
/** A drawing at its place, and the article to which it belongs. */
export type PlacedPicture = { name: string; article: string; caption?: string; rect: Rect }

export const GRID = { columns: 5, gutter: 20 }

/** White between the blocks of a column, with a rule in its middle. */
const GAP = 1

/** What it costs for each line that a piece is away from the middle of its heights. */
const DEVIATION = 0.12

export function rigid(lines: number): Heights {
  return { least: lines, most: lines }
}

export function columnsIn(width: number): number {
  return Math.max(1, Math.round(width / 240))
}

export function piece(part: Pick<Piece, 'heights' | 'draw'>): Piece {
  const known = new Map<number, Heights>()
  const heights = (ruler: Ruler, width: number) => {
    const found = known.get(width) ?? part.heights(ruler, width)
    known.set(width, found)
    return found
  }
  return {
    ...part,
    heights,
    cost(ruler, width, lines) {
      const { least, most } = heights(ruler, width)
      if (lines < least) return Number.POSITIVE_INFINITY
      if (lines > most) return (lines - most) * columnsIn(width)
      return Math.abs(lines - (least + most) / 2) * columnsIn(width) * DEVIATION
    },
  }
}

export function placeRect({ left, top, width, lines }: Place): Rect {
  return { left, top, width, height: lines * LINE }
}

export function spanWidth(width: number, columns: number, span: number, gutter = GRID.gutter): number {
  return ((width + gutter) / columns) * span - gutter
}

export function column(...blocks: Block[]): Block {
  type Shares = { cost: number; heights: number[] }
  const known = new Map<string, Shares>()

  /** The best heights for the blocks from the given one on. */
  function shareOut(ruler: Ruler, width: number, lines: number, from: number): Shares {
    const block = blocks[from] as Block
    if (from === blocks.length - 1) return { cost: block.cost(ruler, width, lines), heights: [lines] }
    const key = `${width}|${lines}|${from}`
    let best = known.get(key)
    if (best) return best
    best = { cost: Number.POSITIVE_INFINITY, heights: [] }
    for (let height = 1; height < lines - GAP; height++) {
      const cost = block.cost(ruler, width, height)
      if (cost >= best.cost) continue
      const rest = shareOut(ruler, width, lines - height - GAP, from + 1)
      if (cost + rest.cost < best.cost) best = { cost: cost + rest.cost, heights: [height, ...rest.heights] }
    }
    known.set(key, best)
    return best
  }

  return {
    cost: (ruler, width, lines) => shareOut(ruler, width, lines, 0).cost,
    draw(sheet, place) {
      const { heights } = shareOut(sheet.ruler, place.width, place.lines, 0)
      if (!heights.length) throw new Error('A column is too short for what it should hold')
      let { top } = place
      heights.forEach((lines, i) => {
        if (i) sheet.html.push(rule(place.left, top - (GAP * LINE) / 2, place.width))
        blocks[i]?.draw(sheet, { ...place, top, lines })
        top += (lines + GAP) * LINE
      })
    },
  }
}

/** Blocks side by side, each over the given number of columns of the row's grid. */
export function row(...cells: [span: number, block: Block][]): Block {
  const columns = cells.reduce((sum, [span]) => sum + span, 0)
  return {
    cost(ruler, width, lines) {
      let sum = 0
      for (const [span, block] of cells) {
        sum += block.cost(ruler, spanWidth(width, columns, span), lines)
        if (sum === Number.POSITIVE_INFINITY) break
      }
      return sum
    },
    draw(sheet, place) {
      let { left } = place
      cells.forEach(([span, block], i) => {
        const width = spanWidth(place.width, columns, span)
        if (i) sheet.html.push(upright(left - GRID.gutter / 2, place.top, place.lines * LINE))
        block.draw(sheet, { ...place, left, width })
        left += width + GRID.gutter
      })
    },
  }
}

/** Whichever of the blocks suits the place best. */
export function either(...blocks: Block[]): Block {
  const best = (ruler: Ruler, width: number, lines: number) =>
    blocks
      .map(block => ({ block, cost: block.cost(ruler, width, lines) }))
      .reduce((best, next) => (next.cost < best.cost ? next : best))
  return {
    cost: (ruler, width, lines) => best(ruler, width, lines).cost,
    draw: (sheet, place) => best(sheet.ruler, place.width, place.lines).block.draw(sheet, place),
  }
}

function rule(left: number, top: number, width: number): string {
  return `<hr style="left:${left}px;top:${top}px;width:${width}px;height:1px">`
}

function upright(left: number, top: number, height: number): string {
  return `<hr style="left:${left}px;top:${top}px;width:1px;height:${height}px">`
}
