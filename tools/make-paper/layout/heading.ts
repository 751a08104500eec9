/** The head of a story. */
import type { Article } from '../articles.ts'
import { type Piece, piece, rigid } from './blocks.ts'
import { escapeHtml, setBalanced } from './paragraph.ts'
import { type Face, fontCss, LINE, type Ruler } from './type.ts'

/** Kicker, headline and standfirst; what the last line leaves over becomes white around them. */
export function heading(article: Article, head: number, face: Face = 'head'): Piece {
  // Run for measuring and again for drawing; at the same width both see the same lines. Parts
  // without lines are filtered out, so a missing kicker or standfirst leaves no gap.
  const parts = (ruler: Ruler, width: number) => {
    const title = article.title
      ? setBalanced(ruler, article.title, { face, size: head, width, hyphenated: false })
      : []
    // The standfirst follows the headline: 21 for a head above 40, otherwise 17.
    const size = head > 40 ? 21 : 17
    const standfirst = article.standfirst
      ? setBalanced(ruler, article.standfirst, { face: 'headLight', size, width, hyphenated: false })
      : []
    return [
      {
        kind: 'kicker',
        lines: article.kicker ? [{ html: escapeHtml(article.kicker) }] : [],
        leading: 17,
        font: fontCss('sansBold', 12.5),
      },
      {
        kind: 'head',
        lines: title,
        leading: Math.round(head * (head > 30 ? 1.05 : 1.13)),
        font: fontCss(face, head),
      },
      {
        kind: 'standfirst',
        lines: standfirst,
        leading: Math.round(size * 1.22),
        font: fontCss('headLight', size),
      },
    ].filter(({ lines }) => lines.length)
  }
  // Counts 5 below each part, the last one included: three parts add 15 to their lines.
  const heightOf = (all: ReturnType<typeof parts>) =>
    all.reduce((sum, { lines, leading }) => sum + lines.length * leading, 0) + (all.length - 1) * 5 + 5
  return piece({
    heights(ruler, width) {
      const all = parts(ruler, width)
      return rigid(all.length ? Math.ceil(heightOf(all) / LINE) : 0)
    },
    draw(sheet, { left, top, width, lines }) {
      const all = parts(sheet.ruler, width)
      if (!all.length) return
      // Shares what is left over into one portion more than there are parts. With 12 over and
      // three parts a portion is 3, and one is added below each part as y moves on.
      const air = (lines * LINE - heightOf(all)) / (all.length + 1)
      let y = top
      for (const { kind, lines, leading, font } of all) {
        const height = lines.length * leading
        const style = `left:${left}px;top:${Math.round(y)}px;width:${width}px;${font};line-height:${leading}px`
        sheet.html.push(
          `<div class="${kind}" style="${style}">${lines.map(({ html }) => `<p>${html}</p>`).join('')}</div>`,
        )
        // The story must be on the sheet before its heading is drawn, or the place of its title is
        // not recorded.
        const placed = sheet.articles.find(placed => placed.article.id === article.id)
        if (kind === 'head' && placed) placed.title = { left, top: y, width, height }
        y += height + 5 + air
      }
    },
  })
}
