/** Sets a paragraph into lines: breaks chosen over the whole paragraph, British hyphenation, justified by the blanks. */
import british from 'hyphen/en-gb'
import tex from 'tex-linebreak'
import { type Face, fontCss, type Ruler } from './type.ts'

export type Line = { html: string; left: number; wordSpacing: number; letterSpacing?: number }

export type Setting = {
  face: Face
  size: number
  width: number
  /** Lines are spaced out to the full width; otherwise they end where the last word ends. */
  justified?: boolean
  hyphenated?: boolean
  /** White at the start of the first line. */
  indent?: number
  /** Some lines at the start make room for a large initial. */
  notch?: { lines: number; width: number }
}

type Span = { face: Face; text: string }
type Item = { type: 'box' | 'glue' | 'penalty'; width: number; span?: Span }

const SOFT_HYPHEN = '\u00ad'
const HYPHEN_COST = 60
const MOST_LINES = 400
/** Blanks wider than this give some of their white to the letters. */
const WIDE_BLANK = 5
const MOST_LETTER_SPACING = 0.4

export function setParagraph(ruler: Ruler, text: string, setting: Setting): Line[] {
  const { width, notch, indent = 0, justified = true } = setting
  const items = itemsOf(ruler, text, setting)
  const widths = Array.from({ length: MOST_LINES }, (_, i) =>
    notch && i < notch.lines ? width - notch.width : width,
  )
  const breaks = tex.breakLines(items as never, widths, {
    maxAdjustmentRatio: null,
    doubleHyphenPenalty: 900,
  })
  return breaks.slice(1).map((end, i) => {
    const start = breaks[i] as number
    const line = items.slice(i ? start + 1 : 0, end)
    while (line[0]?.type === 'glue') line.shift()
    const last = items[end]
    if (last?.type === 'penalty' && last.span) line.push({ ...last, type: 'box' })
    const blanks = line.filter(item => item.type === 'glue').length
    const runs = runsOf(line)
    const natural = indent && i === 0 ? indent + widthOf(ruler, runs, setting) : widthOf(ruler, runs, setting)
    const isLast = end === items.length - 1
    const room = (widths[i] as number) - natural
    const spread = blanks && ((justified && !isLast) || room < 0) ? room : 0
    const letterSpacing =
      spread / blanks > WIDE_BLANK ? Math.min(MOST_LETTER_SPACING, (spread * 0.4) / lettersIn(runs)) : 0
    return {
      html: runs.map(run => htmlOf(run, setting)).join(''),
      left: (notch && i < notch.lines ? notch.width : 0) + (i === 0 ? indent : 0),
      wordSpacing: spread && (spread - letterSpacing * lettersIn(runs)) / blanks,
      ...(letterSpacing && { letterSpacing }),
    }
  })
}

/** Lines of about equal length, for headlines: the narrowest measure that needs no more lines than the full one. */
export function setBalanced(ruler: Ruler, text: string, setting: Setting): Line[] {
  const set = (width: number) => setParagraph(ruler, text, { ...setting, width, justified: false })
  const { length } = set(setting.width)
  let [narrow, wide] = [setting.width / 2, setting.width]
  while (wide - narrow > 4) {
    const middle = (narrow + wide) / 2
    const lines = set(middle)
    if (lines.length > length || lines.some(line => line.wordSpacing < 0)) narrow = middle
    else wide = middle
  }
  return set(wide)
}

function itemsOf(ruler: Ruler, text: string, setting: Setting): Item[] {
  const { size, indent = 0, hyphenated = true, justified = true } = setting
  const items: Item[] = indent ? [{ type: 'box', width: indent }] : []
  const glue = (span: Span) => {
    const width = ruler.width(span.face, size, ' ')
    const slack = justified
      ? { stretch: width * 0.9, shrink: width * 0.3 }
      : { stretch: width * 6, shrink: 0 }
    return { type: 'glue' as const, width, span, ...slack }
  }
  for (const { face, text: run } of spansOf(text, setting.face)) {
    for (const word of run.split(/( |(?<=[–—-])(?=\p{L}))/u)) {
      if (word === ' ') items.push(glue({ face, text: ' ' }))
      if (!word.trim()) continue
      const parts = hyphenated ? syllables(word) : [word]
      if (items.at(-1)?.type === 'box' && /[–—-]$/.test(items.at(-1)?.span?.text ?? '')) {
        items.push(penalty(0, HYPHEN_COST))
      }
      parts.forEach((part, i) => {
        if (i) items.push(penalty(ruler.width(face, size, '-'), HYPHEN_COST, { face, text: '-' }))
        items.push({ type: 'box', width: ruler.width(face, size, part), span: { face, text: part } })
      })
    }
  }
  return [...items, { type: 'glue', width: 0, stretch: 10000, shrink: 0 } as Item, penalty(0, tex.MIN_COST)]
}

function penalty(width: number, cost: number, span?: Span): Item {
  return { type: 'penalty', width, cost, flagged: Boolean(span), ...(span && { span }) } as Item
}

const SLANTED: Partial<Record<Face, Face>> = { text: 'textItalic', head: 'headItalic' }
const STRONG: Partial<Record<Face, Face>> = { text: 'textBold', sans: 'sansBold' }

/** `_slanted_` and `**strong**` parts of a text. */
function spansOf(text: string, face: Face): Span[] {
  return text
    .split(/(\*\*[^*]+\*\*|_[^_]+_)/)
    .filter(Boolean)
    .map(part => {
      if (part.startsWith('**')) return { face: STRONG[face] ?? face, text: part.slice(2, -2) }
      if (part.startsWith('_')) return { face: SLANTED[face] ?? face, text: part.slice(1, -1) }
      return { face, text: part }
    })
}

const lettersIn = (runs: Span[]) => runs.reduce((sum, { text }) => sum + text.length, 0)

/** Where a word may be divided, leaving no part of two letters at its end. */
function syllables(word: string): string[] {
  const parts = british.hyphenateSync(word).split(SOFT_HYPHEN)
  const last = parts.at(-1)?.replace(/\P{L}/gu, '') ?? ''
  return parts.length > 1 && last.length < 3 ? [...parts.slice(0, -2), parts.slice(-2).join('')] : parts
}

/** The stretches of a line that are set in one face. */
function runsOf(line: Item[]): Span[] {
  const runs: Span[] = []
  for (const { type, span } of line) {
    if (!span || type === 'penalty') continue
    const last = runs.at(-1)
    if (last?.face === span.face) last.text += span.text
    else runs.push({ ...span })
  }
  return runs
}

/** Whole words are measured anew: the parts between which they could be divided lack the kerning of the seam. */
function widthOf(ruler: Ruler, runs: Span[], { size }: Setting): number {
  return runs
    .flatMap(({ face, text }) => text.split(/( )/).map(word => (word ? ruler.width(face, size, word) : 0)))
    .reduce((sum, width) => sum + width, 0)
}

function htmlOf({ face, text }: Span, setting: Setting): string {
  if (face === setting.face) return escapeHtml(text)
  return `<i style="${fontCss(face, setting.size)}">${escapeHtml(text)}</i>`
}

export function escapeHtml(text: string): string {
  return text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;')
}
