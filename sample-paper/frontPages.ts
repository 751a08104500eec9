/**
 * The front pages that the newsstand and the archive show. All issues are printed from the same pages: under the name of
 * the paper, some of them take turns as the front page of earlier days.
 */
import { type Answer, file } from './answers.ts'
import { pageFile } from './printedFiles.ts'

/** By edition. Today's comes first, as it is printed. */
const LEADS: Record<string, readonly [string, ...string[]]> = {
  Main: ['A01_0', 'B01_0', 'A06_0', 'B04_0', 'A03_0'],
  North: ['N01_0', 'N04_0', 'N06_0', 'N02_0'],
}

/** The name of its picture. A made-up front page is called "A01_0.B01_0": the top of the one, and what follows in the other. */
export function frontPageOf(edition: string, daysAgo: number): string | undefined {
  const leads = LEADS[edition]
  const lead = leads?.[daysAgo % leads.length]
  return lead === leads?.[0] ? lead : `${leads?.[0]}.${lead}`
}

const PAGE = { width: 432, height: 648 }
/** Down to the line under the paper's name, and to that under an inner page's number. */
const NAME = 64
const NUMBER = 25
const MARGIN = 12

/** As a whole, or one of its two layers. */
export function frontPagePicture(name: string, layer: 'low.jpg' | 'graph.jpg' | 'text.gif'): Answer {
  const [top = '', rest] = name.split('.')
  const [above, below] = [pageFile(top, layer), rest && pageFile(rest, layer)]
  if (!above || !below) return file(layer, above)
  const { width, height } = PAGE
  const ground = layer === 'text.gif' ? '' : '<rect width="100%" height="100%" fill="#fff"/>'
  const picture = (content: Uint8Array, from: number, to: number, y: number) =>
    `<svg y="${y}" width="${width}" height="${to - from}" viewBox="0 ${from} ${width} ${to - from}">
      <image width="${width}" height="${height}" href="data:image/${layer.slice(-3).replace('jpg', 'jpeg')};base64,${Buffer.from(content).toString('base64')}"/>
    </svg>`
  const end = height - MARGIN - (NAME - NUMBER)
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">
    ${ground}${picture(above, 0, NAME, 0)}${picture(below, NUMBER, end, NAME)}
  </svg>`
  return file('.svg', Buffer.from(drawing))
}
