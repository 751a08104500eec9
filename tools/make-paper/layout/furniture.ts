/** What stands on a page besides its stories: pictures, quotations, boxes, tables, drawings with text, advertisements. */
import type { Article } from '../articles.ts'
import type { Rect } from '../geometry.ts'
import { type Heights, type Piece, type Place, piece, placeRect, rigid, type Sheet } from './blocks.ts'
import { escapeHtml, type Line, setBalanced, setParagraph } from './paragraph.ts'
import { type Face, fontCss, LINE, type Ruler } from './type.ts'

/** The least and the greatest height of a drawing, in parts of its width. */
type Shape = { least: number; most: number }

/**
 * Face and size must be those with which the lines were set, or they will not fit the width. The
 * white in before goes above the part, and in stacked it also marks a gap that may grow.
 */
type Part = { lines: Line[]; leading: number; face: Face; size: number; kind: string; before?: number }

/**
 * The white above belongs to the caption's own height; the white below is added by picture alone.
 */
const CAPTION = { size: 12, leading: 15, above: 5, below: 11 }

/** A drawing whose height may vary between two parts of its width. */
export function picture(article: Article, shape: Shape): Piece {
  // What the drawing cannot use. A caption of two lines takes 5 + 2 * 15 + 11 = 46; without a
  // caption the 11 remains.
  const around = (ruler: Ruler, width: number) => captionHeight(ruler, article, width) + CAPTION.below
  return piece({
    heights: (ruler, width) => linesFor(shape, width, around(ruler, width)),
    draw(sheet, { left, top, width, lines }) {
      // The drawing takes what is left, so extra lines make it taller while the caption keeps its
      // size.
      const height = Math.round(lines * LINE - around(sheet.ruler, width))
      // A picture that is a child of another article is listed under that article, otherwise under
      // its own id.
      drawPicture(sheet, article, article.childOf ?? article.id, { left, top, width, height })
      drawCaption(sheet, article, { left, top: top + height, width })
    },
  })
}

/** What somebody in the story says, set large. */
export function quote(article: Article): Piece {
  // Takes the first paragraph marked as a quotation; without one the text is empty.
  const text = article.paragraphs.find(({ kind }) => kind === 'quote')?.text ?? ''
  const partsOf = (ruler: Ruler, width: number): Part[] => [
    {
      lines: setBalanced(ruler, text, { face: 'headItalic', size: 23, width, hyphenated: false }),
      leading: 26,
      face: 'headItalic',
      size: 23,
      kind: 'quote',
    },
  ]
  // The 26 is added to the height of the text, to keep it clear of the rules above and below.
  return stacked(partsOf, { className: 'pulled', padding: 0, air: 26 })
}

/** Facts in a tinted box: an article of its own. */
export function factBox(article: Article): Piece {
  // Gives new parts on each call, which stacked relies on, as it changes them. Facts carry white
  // before them and can move apart; kicker and title stay together.
  const partsOf = (ruler: Ruler, width: number): Part[] => [
    ...(article.kicker ? [kickerPart(ruler, article.kicker, width)] : []),
    headPart(ruler, article.title ?? '', width),
    ...article.paragraphs.map(({ text }) => ({ ...factPart(ruler, text, width), before: 6 })),
  ]
  return withArticle(article, stacked(partsOf, { className: 'box', padding: 12, air: 0 }))
}

/**
 * Ragged and without hyphens, for the short texts of boxes and captions.
 */
const setPlain = (ruler: Ruler, text: string, size: number, width: number) =>
  setParagraph(ruler, text, { face: 'sans', size, width, justified: false, hyphenated: false })

function kickerPart(ruler: Ruler, text: string, width: number): Part {
  const lines = setParagraph(ruler, text, { face: 'sansBold', size: 12, width, justified: false })
  return { lines, leading: 17, face: 'sansBold', size: 12, kind: 'kicker' }
}

function headPart(ruler: Ruler, text: string, width: number): Part {
  const lines = setBalanced(ruler, text, { face: 'head', size: 21, width, hyphenated: false })
  return { lines, leading: 24, face: 'head', size: 21, kind: 'head' }
}

function factPart(ruler: Ruler, text: string, width: number): Part {
  return { lines: setPlain(ruler, text, 13, width), leading: 17, face: 'sans', size: 13, kind: 'fact' }
}

/** Rows of figures; the shares say how the width is divided among the cells. */
export function table(article: Article, shares: number[]): Piece {
  const rows = article.rows ?? []
  // Shares count in proportion to their sum: 2, 1, 1 over a width of 400 gives cells of 200, 100
  // and 100.
  const total = shares.reduce((sum, share) => sum + share, 0)
  const headOf = (ruler: Ruler, width: number) => headPart(ruler, article.title ?? '', width)
  // Rounded up to whole lines, so that the rows begin level with a line of body text. The 6 is the
  // least white below the title.
  const headLines = (ruler: Ruler, width: number) => Math.ceil((heightOf([headOf(ruler, width)]) + 6) / LINE)
  const block = piece({
    // A row takes between one line and about one and a quarter: eight rows need 8 to 10 lines
    // besides the title.
    heights: (ruler, width) => ({
      least: rows.length + headLines(ruler, width),
      most: Math.ceil(rows.length * 1.25) + headLines(ruler, width),
    }),
    draw(sheet, { left, top, width, lines }) {
      drawParts(sheet, [headOf(sheet.ruler, width)], { left, top, width })
      const above = headLines(sheet.ruler, width)
      // Lines beyond the least are spread evenly over the rows: eight rows in 10 lines stand 1.25
      // lines apart.
      const leading = ((lines - above) * LINE) / rows.length
      rows.forEach(({ isHead, cells }, i) => {
        const y = top + above * LINE + i * leading
        sheet.html.push(`<hr class="thin" style="left:${left}px;top:${y}px;width:${width}px;height:1px">`)
        const font = `${fontCss(isHead ? 'sansBold' : 'sans', 12.5)};line-height:${leading}px`
        let x = left
        cells.forEach((cell, k) => {
          // A cell for which there is no share gets no width.
          const share = ((shares[k] ?? 0) / total) * width
          // The first cell is set to the left as the name of the row, the others to the right so
          // that figures line up at their ends.
          const style = `left:${x}px;top:${y}px;width:${share}px;${font};text-align:${k ? 'right' : 'left'}`
          sheet.html.push(`<div style="${style}"><p>${inlineHtml(cell)}</p></div>`)
          x += share
        })
      })
    },
  })
  return withArticle(article, block)
}

/** Stands in a page's HTML for the address of a picture, followed by its number, until it has been drawn. */
export const PICTURE = 'picture:'

/** Words and lines over a drawing, or alone: maps, charts, puzzles. */
type Overlay = (width: number, height: number, accent: string) => string

export function graphic(article: Article, overlay: Overlay, shape: Shape): Piece {
  const partsOf = (ruler: Ruler, width: number): Part[] => [
    ...(article.title ? [headPart(ruler, article.title, width)] : []),
    ...(article.standfirst ? [factPart(ruler, article.standfirst, width)] : []),
  ]
  // Title, standfirst and caption, with 8 of white above the drawing. The draw method must use the
  // same 8, or the caption would miss its place.
  const around = (ruler: Ruler, width: number) =>
    heightOf(partsOf(ruler, width)) + 8 + captionHeight(ruler, article, width)
  const block = piece({
    heights: (ruler, width) => linesFor(shape, width, around(ruler, width)),
    draw(sheet, { left, top, width, lines }) {
      const parts = partsOf(sheet.ruler, width)
      drawParts(sheet, parts, { left, top, width })
      const y = top + heightOf(parts) + 8
      // Rounded down, so that drawing and caption together do not pass the end of the block.
      const height = Math.floor(lines * LINE - around(sheet.ruler, width))
      drawOverlaid(sheet, article, { left, top: y, width, height }, overlay)
      drawCaption(sheet, article, { left, top: y + height, width })
    },
  })
  return withArticle(article, block)
}

/**
 * Rounded up, because a block must hold its drawing and the text around it. A ratio of 0.5 at a
 * width of 400 with 40 around needs 240, taken up to the next full line.
 */
function linesFor({ least, most }: Shape, width: number, around: number): Heights {
  const lines = (ratio: number) => Math.ceil((width * ratio + around) / LINE)
  return { least: lines(least), most: lines(most) }
}

function captionPart(ruler: Ruler, { caption = '' }: Article, width: number): Part {
  const { size, leading, above } = CAPTION
  return {
    lines: setPlain(ruler, caption, size, width),
    leading,
    face: 'sans',
    size,
    kind: 'caption',
    before: above,
  }
}

/**
 * Includes the white above: two lines make 5 + 30 = 35. Without a caption it is 0, in step with
 * drawCaption, which then draws nothing.
 */
function captionHeight(ruler: Ruler, article: Article, width: number): number {
  return article.caption ? heightOf([captionPart(ruler, article, width)]) : 0
}

function drawCaption(sheet: Sheet, article: Article, place: Omit<Place, 'lines'>): void {
  if (article.caption) drawParts(sheet, [captionPart(sheet.ruler, article, place.width)], place)
}

/** An advertisement fills its place, whatever its height. */
export function advertisement(article: Article, overlay: Overlay, lines: Heights): Piece {
  return withArticle(
    article,
    piece({
      // The heights are given from outside and do not depend on the width.
      heights: () => lines,
      draw: (sheet, place) => drawOverlaid(sheet, article, placeRect(place), overlay),
    }),
  )
}

function drawOverlaid(sheet: Sheet, article: Article, rect: Rect, overlay: Overlay): void {
  const { left, top, width, height } = rect
  // The picture goes in before the overlay, so that words and lines lie on top of it. Without a
  // picture the overlay stands alone.
  if (article.picture) drawPicture(sheet, article, article.id, rect)
  // The viewBox equals the size, so one unit in the overlay is one pixel of the page.
  sheet.html.push(
    `<svg style="left:${left}px;top:${top}px" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${overlay(width, height, sheet.accent)}</svg>`,
  )
}

function drawPicture(
  sheet: Sheet,
  article: Article,
  owner: string,
  { left, top, width, height }: Rect,
): void {
  const name = article.picture ?? article.id
  // An article without a caption spreads nothing here, so the entry has no caption key.
  const caption = article.caption && { caption: article.caption }
  // Must come before the HTML, which takes its number from the new length: the first picture is
  // picture:0.
  sheet.pictures.push({ name, article: owner, ...caption, rect: { left, top, width, height } })
  sheet.html.push(
    `<img src="${PICTURE}${sheet.pictures.length - 1}" style="left:${left}px;top:${top}px;width:${width}px;height:${height}px">`,
  )
}

/** Registers the whole place of a block as the article's one box. */
function withArticle(article: Article, block: Piece): Piece {
  return {
    ...block,
    // Replaces draw alone; heights and cost are those of the wrapped block.
    draw(sheet, place) {
      // Registered before drawing, so that the article is on the sheet by the time its contents
      // are drawn.
      sheet.articles.push({ article, boxes: [placeRect(place)] })
      block.draw(sheet, place)
    },
  }
}

/** White that may come between the paragraphs of a box. */
const MOST_AIR = 14

/** Texts below one another in a frame; what the height leaves over becomes white between them, then around them. */
function stacked(
  partsOf: (ruler: Ruler, width: number) => Part[],
  { className, padding, air }: { className: string; padding: number; air: number },
): Piece {
  return piece({
    // Text is measured at the width inside the padding, as it is in draw, so that both find the
    // same line breaks.
    heights: (ruler, width) =>
      rigid(Math.ceil((heightOf(partsOf(ruler, width - 2 * padding)) + 2 * padding + air) / LINE)),
    draw(sheet, place) {
      const { left, top, width, height } = placeRect(place)
      const parts = partsOf(sheet.ruler, width - 2 * padding)
      // The frame stands 3 inside its place at top and bottom, and goes in first so that the text
      // lies over it.
      sheet.html.push(
        `<div class="${className}" style="left:${left}px;top:${top + 3}px;width:${width}px;height:${height - 6}px"></div>`,
      )
      const spare = height - heightOf(parts) - 2 * padding
      const gaps = parts.filter(part => part.before).length
      // Keeps 8 of the spare height back and divides the rest among the gaps. With 32 to spare and
      // 4 gaps, each grows by 24 / 4 = 6. Without gaps it is 0, which also avoids a division by
      // zero.
      const more = gaps ? Math.min(MOST_AIR, Math.max(0, spare - 8) / gaps) : 0
      for (const part of parts) if (part.before) part.before += more
      // Measured again, now that the gaps have grown. In the example above, with a padding of 12,
      // the height left is 32 + 24 - 24 = 32, so 16 goes above the text. The limit is padding +
      // 12, here 24.
      const white = Math.min(padding + 12, (height - heightOf(parts)) / 2)
      drawParts(sheet, parts, { left: left + padding, top: top + white, width: width - 2 * padding })
    },
  })
}

function heightOf(parts: Part[]): number {
  return parts.reduce((sum, { lines, leading, before = 0 }) => sum + lines.length * leading + before, 0)
}

/**
 * Adds up the same amounts as heightOf, so callers can place what follows at top +
 * heightOf(parts).
 */
function drawParts(sheet: Sheet, parts: Part[], { left, top, width }: Omit<Place, 'lines'>): void {
  let y = top
  for (const part of parts) {
    y += part.before ?? 0
    sheet.html.push(partHtml(part, { left, top: y, width }))
    y += part.lines.length * part.leading
  }
}

function partHtml(
  { lines, leading, face, size, kind }: Part,
  { left, top, width }: Omit<Place, 'lines'>,
): string {
  // Rounding to hundredths keeps long fractions out of the HTML.
  const style = `left:${left}px;top:${Math.round(top * 100) / 100}px;width:${width}px;${fontCss(face, size)};line-height:${leading}px`
  return `<div class="${kind}" style="${style}">${lines.map(({ html }) => `<p>${html}</p>`).join('')}</div>`
}

function inlineHtml(text: string): string {
  // Escaping comes first, or it would turn the i tags into visible text. Words between two
  // underscores are slanted; a single underscore stays as it is.
  return escapeHtml(text).replace(
    /_([^_]+)_/g,
    (_, slanted) => `<i style="${fontCss('textItalic', 13.5)}">${slanted}</i>`,
  )
}
