/** The frame of every page: the masthead or the running head, the style sheet, the place left for the stories. */
import type { Article } from '../articles.ts'
import { PAGE, type Rect, type Size } from '../geometry.ts'
import type { Block, Place, Sheet } from './blocks.ts'
import { escapeHtml } from './paragraph.ts'
import { fontCss, fontFaces, LINE, TEXT_SIZE } from './type.ts'

const MARGIN = { side: 54, top: 42, bottom: 48 }

/**
 * Whether front is given decides which head is drawn. Its ears are split into lines at " / " and
 * its strap into parts at " | ".
 */
export type Frame = {
  size: Size
  /**
   * Expected as a capital followed by digits, such as A04; the running head drops the zeros and
   * counts on from the digits.
   */
  label: string
  section: string
  edition: string
  /** A front page has the masthead, the other pages a running head. */
  front?: { ears: [string, string]; strap: string }
}

/** What is on the page only for its looks. */
const HEAD: Article = { id: 'head', type: 'Page Layout', paragraphs: [] }

/** @returns what the page has cost in empty lines and ill-shaped pictures. */
export function drawPage(sheet: Sheet, frame: Frame, body: Block): number {
  const width = frame.size.width - 2 * MARGIN.side
  // The same rectangle places the head, fixes where the stories begin and is registered as the box
  // of HEAD.
  const head = { left: MARGIN.side, top: MARGIN.top, width, height: frame.front ? 150 : 34 }
  if (frame.front) drawMasthead(sheet, frame.edition, frame.front, head)
  else drawRunningHead(sheet, frame, head)

  // One line of white parts the head from the stories.
  const top = head.top + head.height + LINE
  // Stories get whole lines, so a remainder smaller than one line stays white above the bottom
  // margin.
  const lines = Math.floor((frame.size.height - MARGIN.bottom - top) / LINE)
  const place: Place = { left: MARGIN.side, top, width, lines }
  body.draw(sheet, place)
  // Comes after the body, so the head stands behind the stories in the list of articles.
  sheet.articles.push({ article: HEAD, boxes: [head] })
  // Asks for the width and lines just drawn. The result can be infinite, since a piece may be
  // drawn in fewer lines than it needs.
  return body.cost(sheet.ruler, place.width, place.lines)
}

function drawRunningHead(sheet: Sheet, { size, label, section, edition }: Frame, place: Rect): void {
  // Drops zeros directly after the first capital: A04 becomes A4, while A10 stays as it is.
  const number = (text: string) => text.replace(/([A-Z])0*/, '$1')
  // A sheet wider than one page carries two page numbers, so the next number takes the place of
  // the edition on the right.
  const isTruck = size.width > PAGE.width
  // Padding keeps the number of digits: A09 gives A10, and A04 gives A05, which number() then
  // shortens to A5.
  const next = label.replace(/\d+/, digits => String(Number(digits) + 1).padStart(digits.length, '0'))
  const left = `<b style="${fontCss('head', 27)}">${number(label)}</b> <span style="${fontCss('sansBold', 14)};color:${sheet.accent}">${escapeHtml(section)}</span>`
  const right = isTruck
    ? `<b style="${fontCss('head', 27)}">${number(next)}</b>`
    : `<span style="${fontCss('headLight', 15)}">${escapeHtml(edition)}</span>`
  // The border colour is set here because the style sheet gives .running a border without one.
  sheet.html.push(
    `<div class="running" style="${placeCss(place)};border-color:${sheet.accent}"><p>${left}</p><p>${right}</p></div>`,
  )
}

function drawMasthead(
  sheet: Sheet,
  edition: string,
  { ears, strap }: NonNullable<Frame['front']>,
  place: Rect,
): void {
  // The first line is bold and in the section's colour; later ones take the plain face of the
  // surrounding div. The spaces belong to the separator, so a bare slash within a line does not
  // split it.
  const ear = (text: string) =>
    `<div class="ear" style="${fontCss('sans', 12.5)}">${text
      .split(' / ')
      .map(
        (line, i) =>
          `<p${i ? '' : ` style="${fontCss('sansBold', 12.5)};color:${sheet.accent}"`}>${escapeHtml(line)}</p>`,
      )
      .join('')}</div>`
  // The order of the elements fills the grid of the style sheet: ear, title and ear in its three
  // columns, then the strap across them.
  sheet.html.push(
    `<div class="masthead" style="${placeCss(place)}">
      ${ear(ears[0])}<h1 style="${fontCss('title', 92)}">${escapeHtml(edition)}</h1>${ear(ears[1])}
      <div class="strap" style="${fontCss('sans', 13)}">${strap
        .split(' | ')
        .map(part => `<p>${escapeHtml(part)}</p>`)
        .join('')}</div></div>`,
  )
}

/**
 * Takes effect through the rule that gives the children of body an absolute position.
 */
function placeCss({ left, top, width, height }: Rect): string {
  return `left:${left}px;top:${top}px;width:${width}px;height:${height}px`
}

/**
 * Call it once the page is drawn, for it joins what the sheet holds at that moment. Later pieces
 * of HTML lie over earlier ones.
 */
export function pageHtml(sheet: Sheet, size: Size): string {
  // Text arrives already broken into lines, one p for each. That is why p keeps its spaces, does
  // not wrap and is exactly one line high; otherwise the browser's own breaks would upset the
  // measured heights.
  return `<!doctype html><meta charset="utf-8"><title>The Ellory Tidings</title><style>
${fontFaces()}
@page { margin: 0 }
* { margin: 0; padding: 0; box-sizing: border-box }
html { -webkit-print-color-adjust: exact; text-rendering: geometricPrecision }
body { position: relative; width: ${size.width}px; height: ${size.height}px; overflow: hidden; color: #16130f;
  background: #fff; ${fontCss('text', TEXT_SIZE)}; line-height: ${LINE}px }
body > * { position: absolute }
i { font-style: normal }
p { white-space: pre; height: 1lh }
hr { border: 0; background: #8d877d }
hr.thin { background: #cfc9bd }
b { font-weight: inherit }
.text b { position: absolute; color: ${sheet.accent} }
.text { position: relative }
.byline { ${fontCss('sansBold', 12.5)}; line-height: ${LINE}px }
.byline + .byline { ${fontCss('sans', 12)}; line-height: ${LINE}px; color: #5d574d }
.crosshead { ${fontCss('sansBold', 14)}; line-height: ${LINE}px }
.jump { ${fontCss('sansBold', 12.5)}; line-height: ${LINE}px; color: ${sheet.accent} }
.kicker { color: ${sheet.accent} }
.standfirst { color: #3f3a33 }
.caption { color: #4a453d }
.quote { color: ${sheet.accent} }
.pulled { border-top: 3px solid ${sheet.accent}; border-bottom: 1px solid ${sheet.accent} }
.box { background: #f3eee3; border-top: 3px solid ${sheet.accent} }
.running { display: flex; justify-content: space-between; align-items: baseline; height: 34px; border-bottom: 2px solid }
.masthead { display: grid; grid-template-columns: 150px 1fr 150px; align-items: center; border-bottom: 3px double #16130f }
.masthead h1 { text-align: center; font-size: 92px; line-height: 110px; letter-spacing: -1px; white-space: nowrap }
.ear { border: 1px solid #8d877d; padding: 8px 10px; line-height: 17px }
.strap { grid-column: 1 / 4; display: flex; justify-content: space-between; border-top: 1px solid #16130f; line-height: 26px }
.ad { overflow: hidden }
svg { overflow: hidden }
</style><body>${sheet.html.join('\n')}</body>`
}
