/** Describes laid-out pages in the records that the paper's server hands out. */
import type { PrintedArticle, PrintedPage } from '../../sample-paper/printedPaper.ts'
import { articleHtml, joinParts } from './articleHtml.ts'
import { describePage, mediumBox, type Rect, SCALE, type Size, scaled } from './geometry.ts'
import type { PlacedArticle, PlacedPicture, Sheet } from './layout/blocks.ts'
import { escapeHtml } from './layout/paragraph.ts'
import { hiddenSlugs } from './onScreen.ts'
import type { Extra, PageDesign } from './pages/design.ts'

export type LaidOutPage = { design: PageDesign; sheet: Sheet; size: Size }

/** The files that a page needs besides its pictures and PDFs. */
export type PageFiles = {
  tiles: { name: string; box: Rect }[]
  /** Parts of the page as they are printed, words included, for articles that are not text. */
  cuts: { name: string; rect: Rect }[]
  /** The drawings that stand in articles. */
  pictures: { name: string; picture: PlacedPicture; size: Size }[]
}

/** A picture's larger copy has the number of the smaller one plus this. */
const LARGE = 50_000
const MOST_WIDTH = 600
/** Pictures right across a page are worth a second, larger copy. */
const FULL_WIDTH = 1000

const ICON = 50

/** A page's file name ends in two characters that requests for its tiles leave out. */
export const fileNameOf = ({ design }: LaidOutPage) => `${design.label}_0`

export function describe(page: LaidOutPage, edition: LaidOutPage[]): PrintedPage {
  const { design, size, sheet } = page
  const medium = scaled(size, SCALE.medium)
  return {
    filename: fileNameOf(page),
    page: design.label,
    shownpage: '',
    section: design.section,
    type: design.isDoubleTruck ? 1 : 0,
    w: medium.width,
    h: medium.height,
    extralinks: (design.extras ?? []).map(extra => describeExtra(extra, page)).join(';'),
    articles: sheet.articles.map(placed => describeArticle(placed, page, edition)),
  }
}

export function filesOf({ sheet }: LaidOutPage): PageFiles {
  return {
    tiles: sheet.articles.flatMap((placed, i) =>
      placed.boxes.map((box, k) => ({ name: `pag_${i + 1}_${k + 1}`, box: mediumBox(box) })),
    ),
    cuts: sheet.articles.flatMap(({ article, boxes }, i) =>
      isCut(article.type) && boxes[0] ? [{ name: cutName(i + 1), rect: boxes[0] }] : [],
    ),
    pictures: sheet.pictures.flatMap((picture, i) => {
      if (isCut(sheet.articles.find(({ article }) => article.id === picture.article)?.article.type)) return []
      const small = { name: pictureName(i + 1), picture, size: smallSize(picture) }
      const large = { name: pictureName(LARGE + i + 1), picture, size: scaled(picture.rect, 1) }
      return isLarge(picture) ? [small, large] : [small]
    }),
  }
}

const isCut = (type = 'Editorial') => type !== 'Editorial' && type !== 'Page Layout'
const cutName = (xmlId: number) => `childart_${xmlId}.jpg`
const pictureName = (number: number) => `picture_${number}.jpg`
const isLarge = ({ rect }: PlacedPicture) => rect.width > FULL_WIDTH
const smallSize = ({ rect }: PlacedPicture) => scaled(rect, Math.min(1, MOST_WIDTH / rect.width))

function describeArticle(placed: PlacedArticle, page: LaidOutPage, edition: LaidOutPage[]): PrintedArticle {
  const { article, boxes, title } = placed
  const xmlId = page.sheet.articles.indexOf(placed) + 1
  const parent = page.sheet.articles.findIndex(other => other.article.id === article.childOf) + 1
  const isLayout = article.type === 'Page Layout'
  return {
    xmlId,
    type: article.type ?? 'Editorial',
    subtype: isLayout ? 'hidden' : '',
    title: escapeHtml(article.title ?? ''),
    html: isLayout ? '' : joinParts(partsFrom(placed, page, edition)),
    childart: parent ? `${parent}` : '',
    pj: JSON.stringify(jumpsOf(placed, edition)),
    boxes: boxes.map((box, i) => `${i + 1},${numbers(mediumBox(box))}`).join(';'),
    pageDesc: describePage(page.size),
    titleBox: title ? numbers(mediumBox(title)) : '',
  }
}

const numbers = ({ left, top, width, height }: Rect) => `${left},${top},${width},${height}`

function find(id: string | undefined, edition: LaidOutPage[]) {
  for (const page of edition) {
    const placed = page.sheet.articles.find(({ article }) => article.id === id)
    if (placed) return { page, placed, xmlId: page.sheet.articles.indexOf(placed) + 1 }
  }
}

/** The text of this part of the story and of those that follow it. */
function partsFrom(placed: PlacedArticle, page: LaidOutPage, edition: LaidOutPage[]): string[] {
  const { article } = placed
  const { pictures, articles } = page.sheet
  const xmlId = articles.indexOf(placed) + 1
  const folder = `${fileNameOf(page)}/img/`
  const files = isCut(article.type)
    ? [{ file: folder + cutName(xmlId), size: scaled(placed.boxes[0] ?? page.size, 1) }]
    : pictures.flatMap((picture, i) =>
        picture.article === article.id
          ? [
              {
                file: folder + pictureName(isLarge(picture) ? LARGE + i + 1 : i + 1),
                size: smallSize(picture),
                caption: picture.caption,
              },
            ]
          : [],
      )
  const next = find(article.continuedBy, edition)
  return [articleHtml(article, files), ...(next ? partsFrom(next.placed, next.page, edition) : [])]
}

type Jump = {
  from?: string
  to?: string
  type: 'slug' | 'hiddenSlug' | 'parent'
  artid?: string
  articlefrom?: string
}

/** By the word under which the story goes on; an article without jumps has an empty list. */
function jumpsOf({ article }: PlacedArticle, edition: LaidOutPage[]): Record<string, Jump> | [] {
  const nameOf = (xmlId: number) => `art_${xmlId}.xml`
  const pointed = find(article.leadsTo, edition)
  if (pointed) {
    const jump: Jump = { to: pointed.page.design.label, type: 'parent', artid: nameOf(pointed.xmlId) }
    return { [pointed.page.design.section]: jump }
  }
  const [before, after] = [find(article.continues, edition), find(article.continuedBy, edition)]
  if (!before && !after) return []
  const target = after ?? find(article.id, edition)
  const jump: Jump = {
    ...(before && { from: before.page.design.label }),
    ...(after && { to: after.page.design.label }),
    type: hiddenSlugs.includes(article.slug ?? '') ? 'hiddenSlug' : 'slug',
    ...(target && { artid: nameOf(target.xmlId) }),
    ...(before && { articlefrom: nameOf(before.xmlId) }),
  }
  return { [article.slug ?? article.id]: jump }
}

/** Types that are shown as an icon, whose place is measured from the page's foot. So are markers that open articles. */
const ICON_TYPES = ['gallery', 'video', 'videoweb', 'youtube', 'externalurl']

function describeExtra({ type, article, content }: Extra, { design, sheet, size }: LaidOutPage): string {
  const box = sheet.articles.find(placed => placed.article.id === article)?.boxes[0]
  const picture = sheet.pictures.find(picture => picture.article === article)?.rect
  if (!box) throw new Error(`Page ${design.label} has no article "${article}" for its extra`)
  const medium = scaled(size, SCALE.medium)
  const isIcon = ICON_TYPES.includes(type) || content.includes('?openArticle')
  const { left, top, width, height } = mediumBox(isIcon ? (picture ?? box) : box)
  const place = isIcon ? [left + 8, medium.height - top - 8, ICON, ICON] : [left, top, width, height]
  return [type, ...place, medium.width, medium.height, content, ''].join(',')
}
