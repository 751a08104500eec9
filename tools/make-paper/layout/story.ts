/**
 * One story: its head, its text in columns, and what stands in their midst. A picture grows until the text fills the
 * columns to the last line.
 */
import type { Article } from '../articles.ts'
import type { Rect } from '../geometry.ts'
import { type Block, columnsIn, GRID, type Piece, type Place, type Sheet, spanWidth } from './blocks.ts'
import { heading } from './heading.ts'
import { type Line, setParagraph } from './paragraph.ts'
import { type Face, fontCss, LINE, type Ruler, TEXT_SIZE } from './type.ts'

export type Inset = {
  block: Piece
  /** The first of the story's columns that it covers, counted from the right when negative, and how many. */
  column: number
  span: number
  /** At the top, at the bottom, or at this part of the column's height. */
  at: 'top' | 'bottom' | number
  /** It belongs to another article, which has boxes of its own. */
  apart?: boolean
}

export type StoryStyle = {
  /** Size of the headline. */
  head: number
  face?: Face
  /** Number of text columns, by default those of the page's grid. */
  legs?: number
  insets?: Inset[]
  /** Insets before the headline: a picture above it. */
  above?: Inset[]
  initial?: boolean
  /** Each paragraph is a line of a poem. */
  verse?: boolean
}

type TextLine = Line & {
  kind: 'text' | 'crosshead' | 'blank' | 'byline' | 'jump'
  first?: boolean
  last?: boolean
}
/** A stretch of one column, in lines from the story's top. */
type Stretch = { column: number; from: number; to: number }
type Placed = { inset: Inset; from: number; to: number }
type Plan = { placed: Placed[]; stretches: Stretch[]; text: TextLine[][]; spare: number; cost: number }

const INDENT = 14
/** A few lines lost under a picture look like a mistake. */
const LEAST_STRETCH = 5
const INITIAL = { lines: 3, size: 69 }

/** What an ill-proportioned picture costs, for each line too many or too few and each column. */
const ILL_SHAPED = 0.1

export function story(article: Article, style: StoryStyle): Block {
  const head = heading(article, style.head, style.face)
  const texts = new Map<number, TextLine[]>()
  const textOf = (ruler: Ruler, width: number) => {
    const text = texts.get(width) ?? setText(ruler, article, style, width)
    texts.set(width, text)
    return text
  }
  const plans = new Map<string, Plan | undefined>()

  /** The story at a height, with its picture as large as the text allows. */
  function plan(ruler: Ruler, width: number, height: number): Plan | undefined {
    const key = `${width}|${height}`
    if (!plans.has(key)) plans.set(key, findPlan(ruler, width, height))
    return plans.get(key)
  }

  function findPlan(ruler: Ruler, width: number, height: number): Plan | undefined {
    const legs = style.legs ?? columnsIn(width)
    const title: Inset = { block: head, column: 0, span: legs, at: 'top' }
    const insets = [...(style.above ?? []), title, ...(style.insets ?? [])].map(inset => ({
      ...inset,
      column: inset.column < 0 ? legs + inset.column : inset.column,
    }))
    if (insets.some(({ column, span }) => column < 0 || column + span > legs)) return undefined
    const ranges = insets.map(({ block, span }) => block.heights(ruler, spanWidth(width, legs, span)))
    const growing = ranges.findIndex(({ least, most }) => most > least)
    const { least, most } = ranges[growing] ?? { least: 0, most: 0 }
    const text = textOf(ruler, spanWidth(width, legs, 1))
    for (let size = most; size >= least; size--) {
      const heights = ranges.map((range, i) => (i === growing ? size : range.least))
      const found = arrange(insets, heights, legs, height, text)
      const strain = Math.abs(size - (least + most) / 2) * (insets[growing]?.span ?? 0)
      if (found) return { ...found, cost: Math.max(0, found.spare - legs + 1) + strain * ILL_SHAPED }
    }
  }

  return {
    cost: (ruler, width, lines) => plan(ruler, width, lines)?.cost ?? Number.POSITIVE_INFINITY,
    draw(sheet, place) {
      const found = plan(sheet.ruler, place.width, place.lines)
      if (!found) throw new Error(`"${article.id}" does not fit its place`)
      drawStory(sheet, place, style.legs ?? columnsIn(place.width), article, found)
    },
  }
}

/** Puts the insets into the columns, then the text into what they leave. */
function arrange(
  insets: Inset[],
  heights: number[],
  legs: number,
  height: number,
  text: TextLine[],
): Omit<Plan, 'cost'> | undefined {
  const free = Array.from({ length: legs }, (_, column): Stretch[] => [{ column, from: 0, to: height }])
  const placed: Placed[] = []
  for (const [i, inset] of insets.entries()) {
    const size = heights[i] as number
    const columns = free.slice(inset.column, inset.column + inset.span)
    const tops = columns.map(stretches => stretches[0]?.from ?? height)
    const ends = columns.map(stretches => stretches.at(-1)?.to ?? 0)
    const top = Math.max(...tops)
    const end = Math.min(...ends)
    const from =
      inset.at === 'top'
        ? top
        : inset.at === 'bottom'
          ? end - size
          : Math.round(top + (end - top - size) * inset.at)
    if (from < top || from + size > end) return undefined
    placed.push({ inset, from, to: from + size })
    for (const [i, stretches] of columns.entries()) {
      free[inset.column + i] = stretches.flatMap(stretch => cutOut(stretch, from, from + size))
    }
  }
  const stretches = free.flat()
  if (stretches.some(({ from, to }) => to - from < LEAST_STRETCH)) return undefined
  const room = stretches.reduce((sum, { from, to }) => sum + to - from, 0)
  if (room < text.length) return undefined
  return fill(stretches, text, room - text.length, placed)
}

function cutOut(stretch: Stretch, from: number, to: number): Stretch[] {
  if (to <= stretch.from || from >= stretch.to) return [stretch]
  const parts = [
    { ...stretch, to: from },
    { ...stretch, from: to },
  ]
  return parts.filter(part => part.to > part.from)
}

/** Spare lines go to the feet of the last columns, one each, before the text ends early. */
function fill(
  stretches: Stretch[],
  text: TextLine[],
  spare: number,
  placed: Placed[],
): Omit<Plan, 'cost'> | undefined {
  for (let short = Math.min(spare, stretches.length); short >= 0; short--) {
    const filled: TextLine[][] = []
    let next = 0
    for (const [i, { from, to }] of stretches.entries()) {
      while (text[next]?.kind === 'blank') next++
      const isShort = i >= stretches.length - short && to - from > 3
      const end = breakBefore(text, next, next + to - from - (isShort ? 1 : 0))
      filled.push(text.slice(next, end))
      next = end
    }
    if (next >= text.length) return { placed, stretches, text: filled, spare }
  }
  return undefined
}

/** No column begins with the last line of a paragraph or ends with a crosshead. */
function breakBefore(text: TextLine[], start: number, end: number): number {
  if (end >= text.length) return text.length
  let at = end
  if (text[at]?.last && !text[at]?.first) at--
  while (at > start && (text[at - 1]?.kind === 'crosshead' || text[at - 1]?.kind === 'blank')) at--
  if (text[at - 2]?.kind === 'crosshead') at -= 3
  return at > start ? at : end
}

function setText(ruler: Ruler, article: Article, style: StoryStyle, width: number): TextLine[] {
  const plain = (kind: TextLine['kind'], face: Face, text: string, size = 12.5): TextLine[] =>
    setParagraph(ruler, text, { face, size, width, justified: false, hyphenated: false }).map(line => ({
      ...line,
      kind,
    }))
  const text: TextLine[] = []
  if (article.comesFrom) text.push(...plain('jump', 'sansBold', `From page ${article.comesFrom}`))
  if (article.by) text.push(...plain('byline', 'sansBold', article.by))
  if (article.by && article.role) text.push(...plain('byline', 'sans', article.role, 12))
  let opens = true
  for (const { kind, text: words } of article.paragraphs) {
    if (kind === 'quote') continue
    if (kind === 'crosshead') {
      const blank: TextLine = { html: '', left: 0, wordSpacing: 0, kind: 'blank' }
      text.push(blank, ...plain('crosshead', 'sansBold', words, 14))
      opens = true
      continue
    }
    const first = text.every(line => line.kind === 'byline' || line.kind === 'jump')
    const initial = style.initial && first ? initialOf(ruler, words) : undefined
    const set = setParagraph(ruler, initial ? initial.rest : words, {
      face: 'text',
      size: TEXT_SIZE,
      width,
      indent: opens || style.verse ? 0 : INDENT,
      justified: !style.verse,
      ...(initial && { notch: { lines: INITIAL.lines, width: initial.width } }),
    })
    text.push(
      ...set.map((line, i) => ({
        ...line,
        kind: 'text' as const,
        first: i === 0,
        last: i === set.length - 1,
      })),
    )
    const opening = text.at(-set.length)
    if (initial && opening) opening.html = `${initial.html}${opening.html}`
    opens = false
  }
  if (article.goesOn) text.push(...plain('jump', 'sansBold', `Continued on page ${article.goesOn}`))
  return text
}

function initialOf(ruler: Ruler, words: string) {
  const letter = words.slice(0, 1)
  const width = ruler.width('head', INITIAL.size, letter) + 6
  return {
    rest: words.slice(1),
    width,
    html: `<b style="left:${-width}px;top:4px;${fontCss('head', INITIAL.size)};line-height:${INITIAL.lines * LINE}px">${letter}</b>`,
  }
}

function drawStory(sheet: Sheet, place: Place, legs: number, article: Article, plan: Plan): void {
  const placeOf = (column: number, span: number, from: number, to: number): Place => ({
    left: place.left + ((place.width + GRID.gutter) / legs) * column,
    top: place.top + from * LINE,
    width: spanWidth(place.width, legs, span),
    lines: to - from,
  })
  sheet.articles.push({ article, boxes: boxesOf(place, legs, plan) })
  for (const { inset, from, to } of plan.placed)
    inset.block.draw(sheet, placeOf(inset.column, inset.span, from, to))
  plan.stretches.forEach(({ column, from, to }, i) => {
    const { left, top, width } = placeOf(column, 1, from, to)
    const lines = (plan.text[i] as TextLine[]).map(lineHtml).join('')
    if (lines) sheet.html.push(`<div style="left:${left}px;top:${top}px;width:${width}px">${lines}</div>`)
  })
}

function lineHtml({ html, left, wordSpacing, letterSpacing, kind }: TextLine): string {
  const style = [
    left && `margin-left:${round(left)}px`,
    wordSpacing && `word-spacing:${round(wordSpacing)}px`,
    letterSpacing && `letter-spacing:${round(letterSpacing)}px`,
  ]
  return `<p class="${kind}" style="${style.filter(Boolean).join(';')}">${html}</p>`
}

const round = (value: number) => Math.round(value * 1000) / 1000

/** A rectangle of the story in columns and lines; it joins those above and below it when they are as wide. */
type Cell = { column: number; end: number; from: number; to: number; joins: boolean }

/** The head, the pictures, and the text in as few boxes as its columns allow. */
function boxesOf(place: Place, legs: number, plan: Plan): Rect[] {
  const insets = plan.placed.filter(({ inset }) => !inset.apart)
  let cells: Cell[] = [
    ...insets.map(({ inset: { column, span, at }, from, to }) => {
      const isQuote = typeof at === 'number'
      return { column, end: column + span, from, to, joins: isQuote || legs === 1 }
    }),
    ...plan.stretches.map(({ column, from, to }) => ({
      column,
      end: column + 1,
      from,
      to,
      joins: legs === 1,
    })),
  ]
  for (let pair = findNeighbours(cells); pair; pair = findNeighbours(cells)) {
    const [a, b] = pair
    const joined = { ...a, end: b.end, to: b.to, joins: a.joins || b.joins }
    cells = [...cells.filter(cell => cell !== a && cell !== b), joined]
  }
  const edge = (column: number) =>
    column === legs ? place.width : ((place.width + GRID.gutter) / legs) * column
  return cells
    .sort((a, b) => a.from - b.from || a.column - b.column)
    .map(({ column, end, from, to }) => ({
      left: place.left + edge(column),
      top: place.top + from * LINE,
      width: edge(end) - edge(column),
      height: (to - from) * LINE,
    }))
}

function findNeighbours(cells: Cell[]): [Cell, Cell] | undefined {
  for (const a of cells) {
    const below = cells.find(
      b => a.to === b.from && a.column === b.column && a.end === b.end && (a.joins || b.joins),
    )
    const beside = cells.find(b => a.end === b.column && a.from === b.from && a.to === b.to)
    const b = below ?? beside
    if (b) return [a, b]
  }
}
