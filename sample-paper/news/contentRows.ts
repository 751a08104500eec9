/** The content of the news as the rows of its database: for the whole file, and for what is new in it. */
import { sortBy } from 'es-toolkit'
import { type Question, SITE } from '../answers.ts'
import { issueDate } from '../issueDates.ts'
import type { Row } from '../sqliteInMemory.ts'
import type { Paper } from '../switches.ts'
import { CATEGORIES, type Category } from './categories.ts'
import { type ItemName, items, type NumberedItem, newsFlash } from './items/items.ts'
import type { Medium } from './items/newsItem.ts'
import { printedText } from './items/printedTexts.ts'
import { type Listing, lists, priorityOf } from './lists.ts'

export type ContentRows = Record<
  'category' | 'article' | 'playlist' | 'resource' | 'resource_rel' | 'resource_type',
  Row[]
>

const HOUR = 3_600

/** When the newest story of a usual morning appeared, in seconds since 1970. */
const morning = () => new Date().setHours(0, 0, 0, 0) / 1000

/** When the news were last changed: this morning, or by a switch since. */
export const newsTime = (paper: Paper): number => Math.max(morning(), paper.changed)

/** By it the menu knows a list. */
export const labelOf = (name: string, paper: Paper) =>
  name === 'News' && paper.is('news-renamed') ? 'Today' : name

export function contentRows({ paper, pagesOrigin }: Pick<Question, 'paper' | 'pagesOrigin'>): ContentRows {
  const isMoved = (item: NumberedItem) => paper.is('news-moved') && item === items.get(MOVED)
  const rows = [...items.values()].map((item, place) =>
    articleRow(item, isMoved(item) ? newsTime(paper) : timeOf(place), pagesOrigin),
  )
  if (paper.is('news-flash')) rows.unshift(articleRow(newsFlash, newsTime(paper), pagesOrigin))
  const popular = encodeURIComponent(JSON.stringify(rows.slice(0, 3)))
  return {
    category: Object.entries(CATEGORIES).map(([name, ca_id]) => ({ ca_id, ca_label: labelOf(name, paper) })),
    article: rows.map(row => ({ ...row, ar_htmlbody: `${row.ar_htmlbody}`.replace('{popular}', popular) })),
    playlist: playlistRows(paper),
    ...resourceRows(),
  }
}

/** The stories of a day and a half, in no order: the sections of a paper are written side by side. */
const timeOf = (place: number) => morning() - HOUR * (1 + ((place * 17) % 36))

function articleRow(item: NumberedItem, time: number, pagesOrigin: string): Row {
  const printed = item.html === undefined ? printedText(item.title) : undefined
  const image = addressOf(item.picture)
  const gallery = item.gallery ?? pictureOf(item, image, printed?.caption)
  const shown = (text: string) => text.replaceAll('{pages}', pagesOrigin)
  const summary = item.summary ?? printed?.summary ?? ''
  return {
    ar_id: item.number,
    ar_feedId: feedId(item),
    ar_catId: CATEGORIES[item.category],
    ar_title: item.title,
    ar_summary: summary,
    ar_byline: item.byline ?? printed?.byline ?? '',
    ar_source: item.source ?? `${SITE}/news/${feedId(item)}.html`,
    ar_thumb: image,
    ar_image: image,
    ar_gallery: shown(JSON.stringify(gallery)),
    ar_htmlbody: ragged(withSummary(summary, shown(item.html ?? printed?.html ?? ''))).replace(
      '{gallery}',
      encodeURIComponent(JSON.stringify(items.get('pictures')?.gallery)),
    ),
    ar_isBreaking: item.isBreaking ? 1 : 0,
    ar_isHtmlArticle: 0,
    ar_articledate: time,
    ar_updatedate: item.isUpdated ? time + HOUR : null,
    ar_insertdate: time,
    ar_read: 0,
    ar_action: item.action?.replace('{today}', issueDate(0)) ?? 'share,saveForLater',
    ar_extraFields: JSON.stringify(item.kicker ? { kicker: item.kicker } : {}),
  }
}

/** Texts begin with it. Films, links and advertisements are none. */
const withSummary = (summary: string, html: string) =>
  summary && /^\s*<(p|table)\b/.test(html) ? `<p>${summary}</p>${html}` : html

/** Tablets set the news in columns and justify them: so narrow, they would be full of holes. */
const ragged = (html: string) => html.replace(/<p(?=[ >])(?![^>]* style=)/g, '<p style="text-align: start"')

export const feedId = ({ number }: NumberedItem) => 1000 + number

const addressOf = (picture: string | undefined) => (picture ? `${SITE}/news/pictures/${picture}.jpg` : '')

function pictureOf({ title }: NumberedItem, image: string, caption = ''): Medium[] {
  return image ? [{ URL: image, Title: title, Caption: caption }] : []
}

/** Sizes that leave no gaps in two columns. As a pair the first one is for columns alone: a list gives it one row. */
const USUAL_SIZES = ['2x2 2x2', '1x1', '1x1', '2x1', '1x1', '1x1']

/** Stands below an advertisement on the front page, until an editor moves it to the top with the switch "news-moved". */
const MOVED: ItemName = 'river'

/** Each list has numbers of its own: one that changes alone leaves the others as they are. */
const LONGEST_LIST = 1000

function playlistRows(paper: Paper): Row[] {
  return Object.entries(CATEGORIES).flatMap(([name, id]) => {
    const own = lists[name as Category] ?? ownItems(name)
    const isFirst = ([, item]: Listing) => name === 'News' && paper.is('news-moved') && item === MOVED
    const listings = sortBy(own, [listing => !isFirst(listing)]).map(
      ([size, item]) => [size, items.get(item)] as const,
    )
    const flash = name === newsFlash.category && paper.is('news-flash')
    return [...(flash ? [['2x1', newsFlash] as const] : []), ...listings].flatMap(([size, item], place) =>
      item
        ? [
            {
              pl_id: id * LONGEST_LIST + place,
              pl_feedId: feedId(item),
              pl_catListId: id,
              pl_priority: priorityOf(size),
            },
          ]
        : [],
    )
  })
}

function ownItems(category: string): Listing[] {
  const own = [...items].filter(([, item]) => item.category === category && CATEGORIES[item.category] < 7777)
  return own.map(([name], place) => [USUAL_SIZES[place % USUAL_SIZES.length] ?? '1x1', name as Listing[1]])
}

function resourceRows(): Pick<ContentRows, 'resource' | 'resource_rel' | 'resource_type'> {
  const all = [...items.values()].flatMap(item =>
    Object.entries(item.resources ?? {}).map(([kind, value]) => ({ item, kind, value })),
  )
  const kinds = [...new Set(all.map(({ kind }) => kind))]
  return {
    resource: all.map(({ kind, value }, place) => {
      return { re_id: place + 1, re_typeId: kinds.indexOf(kind) + 1, re_value: value }
    }),
    resource_rel: all.map(({ item }, place) => {
      return { rr_id: place + 1, rr_feedId: feedId(item), rr_resourceId: place + 1 }
    }),
    resource_type: kinds.map((rt_name, place) => ({ rt_id: place + 1, rt_name })),
  }
}
