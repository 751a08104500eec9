/**
 * The printed paper made up in other ways, each under a switch of its own. Nothing is printed anew for it: pages keep
 * their pictures and the tiles of their boxes, and only what is told of them changes.
 */
import { exportedTexts } from './exportedTexts.ts'
import type { PrintedPage } from './printedPaper.ts'
import type { Paper, VariantName } from './switches.ts'

/** In the order in which they are applied. */
export const arrangements = {
  'single-page': pages => relabel(pages, label => (label === pages[0]?.page ? label : undefined)),
  odd: pages => relabel(pages, label => (label === pages.at(-1)?.page ? undefined : label)),
  'third-section': pages =>
    relabel(pages, label => label.replace(/^B0([5-8])$/, (_, number) => `C0${number - 4}`)),
  stops: pages =>
    pages.map(page => (STOPS.has(page.filename) ? { ...page, shownpage: `.${page.page}` } : page)),
  trimmed: pages => pages.map(trim),
  'full-bleed': pages => pages.map(bleed),
  covered: pages => pages.map(cover),
  exported: exportTexts,
} satisfies Partial<Record<VariantName, (pages: PrintedPage[]) => PrintedPage[]>>

export const arrangementNames = Object.keys(arrangements) as (keyof typeof arrangements)[]

export function arrange(pages: PrintedPage[], paper: Paper): PrintedPage[] {
  return arrangementNames.filter(paper.is).reduce((made, name) => arrangements[name](made), pages)
}

/** A smaller edition, in the order of the file names. */
export function pick<Page extends PrintedPage>(pages: Page[], filenames: readonly string[]): Page[] {
  const chosen = filenames.flatMap(filename => pages.filter(page => page.filename === filename))
  const labels = new Set(chosen.map(({ page }) => page))
  return relabel(chosen, label => (labels.has(label) ? label : undefined))
}

/** One begins a section letter, the others lie within one. */
const STOPS = new Set(['A06_0', 'B01_0', 'N04_0'])

/** Undefined for a page that is left out. */
type Relabel = (label: string) => string | undefined

/** Gives pages other labels, and does the same to all that leads to them. What leads to a page left out goes with it. */
function relabel<Page extends PrintedPage>(pages: Page[], newLabel: Relabel): Page[] {
  return pages.flatMap(page => {
    const label = newLabel(page.page)
    if (!label) return []
    const articles = page.articles.map(article => ({
      ...article,
      pj: relabelJumps(article.pj, newLabel),
      html: article.html.replace(
        /<a class="pageref" myonclick="art_getJumpId\('(\w+)'(.*?)>(.*?)<\/a>/g,
        (_, target, rest, text) => {
          const there = newLabel(target)
          return there ? `<a class="pageref" myonclick="art_getJumpId('${there}'${rest}>${text}</a>` : text
        },
      ),
    }))
    return [{ ...page, page: label, extralinks: relabelLinks(page.extralinks, newLabel), articles }]
  })
}

function relabelJumps(pj: string, newLabel: Relabel): string {
  const jumps = Object.entries<{ from?: string; to?: string }>(JSON.parse(pj)).flatMap(([slug, jump]) => {
    const ends = (['from', 'to'] as const).flatMap(end => (jump[end] ? [[end, newLabel(jump[end])]] : []))
    return ends.every(([, label]) => label) ? [[slug, { ...jump, ...Object.fromEntries(ends) }]] : []
  })
  return JSON.stringify(jumps.length ? Object.fromEntries(jumps) : [])
}

function relabelLinks(extralinks: string, newLabel: Relabel): string {
  const links = extralinks.split(';').flatMap(link => {
    const [type, ...rest] = link.split(',')
    if (type !== 'page') return [link]
    const [label = '', ...end] = rest.splice(LINK_AREA)
    const there = newLabel(label)
    return there ? [[type, ...rest, there, ...end].join()] : []
  })
  return links.join(';')
}

/** So many numbers tell where a link lies on its page. */
const LINK_AREA = 6

/** Cut off the page at each side, in pixels of its medium picture. Whole pixels in the high resolution too. */
const TRIM = { left: 8, top: 16, right: 24, bottom: 32 }

/** What is shown is the trimmed page, as before; its sheet was larger. */
function trim(page: PrintedPage): PrintedPage {
  const articles = page.articles.map(article => {
    const info = article.pageDesc.split(',').map(Number)
    const [width = 0, height = 0, mediumWidth = 0, mediumHeight = 0] = info
    info.splice(
      15,
      6,
      ...Object.values(TRIM),
      ...[
        width + ((TRIM.left + TRIM.right) * width) / mediumWidth,
        height + ((TRIM.top + TRIM.bottom) * height) / mediumHeight,
      ],
    )
    return { ...article, pageDesc: info.join() }
  })
  return { ...page, articles }
}

type Box = { left: number; top: number; width: number; height: number }

/** The boxes that end with the print reach to the edges of the paper. Their tiles don't: these keep their own size. */
function bleed(page: PrintedPage): PrintedPage {
  const boxes = page.articles.flatMap(({ boxes }) => readBoxes(boxes))
  const right = Math.max(...boxes.map(({ left, width }) => left + width))
  const bottom = Math.max(...boxes.map(({ top, height }) => top + height))
  const articles = page.articles.map(article => ({
    ...article,
    boxes: mapBoxes(article.boxes, ({ left, top, width, height }) => ({
      left,
      top,
      width: left + width === right ? page.w - left : width,
      height: top + height === bottom ? page.h - top : height,
    })),
  }))
  return { ...page, articles }
}

/**
 * The line over the page, a hidden article, comes first and lies over the beginning of the first story as well. It ends
 * at the edge of the paper, where a tile may be smaller than its box.
 */
function cover(page: PrintedPage): PrintedPage {
  const hidden = page.articles.find(({ subtype }) => subtype === 'hidden')
  const [story] = page.articles
  const [beginning] = readBoxes(story?.boxes ?? '')
  if (!hidden || !beginning) return page
  const boxes = mapBoxes(hidden.boxes, ({ left, top }) => {
    return { left, top, width: page.w - left, height: beginning.top + beginning.height - top }
  })
  return { ...page, articles: [{ ...hidden, boxes }, ...page.articles.filter(other => other !== hidden)] }
}

function readBoxes(boxes: string): Box[] {
  return boxes.split(';').map(box => {
    const [, left = 0, top = 0, width = 0, height = 0] = box.split(',').map(Number)
    return { left, top, width, height }
  })
}

/** Each keeps its number, by which its tiles are named. */
function mapBoxes(boxes: string, change: (box: Box) => Box): string {
  const ids = boxes.split(';').map(box => Number.parseInt(box, 10))
  return readBoxes(boxes)
    .map((box, place) => {
      const { left, top, width, height } = change(box)
      return [ids[place], left, top, width, height].join()
    })
    .join(';')
}

/** The first stories of the edition have other texts than are printed. None goes on elsewhere. */
function exportTexts(pages: PrintedPage[]): PrintedPage[] {
  const texts = exportedTexts.values()
  return pages.map(page => ({
    ...page,
    articles: page.articles.map(article => {
      const isStory = article.type === 'Editorial' && !article.childart
      return { ...article, pj: '{}', ...(isStory && texts.next().value) }
    }),
  }))
}
