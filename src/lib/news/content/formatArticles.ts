/** Makes the news' items out of the rows of their database. */
import { DateUtils } from '../../utils/DateUtils'
import { isRecord, isYes, parseJson, textOf } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import { getDrawerItem } from '../index/drawerTree'
import { getRssIndex } from '../index/RssIndexManager'
import { Article, type Priority } from './Article'
import { kindOf, type Listing } from './kinds'
import { Resource } from './Resource'
import { RssActionManager } from './RssActionManager'
import { RssParser } from './RssParser'

/** By the names of the database's columns. Pages of the paper's hand over such rows too. */
export type ContentRow = Record<string, unknown>

/** Columns by rows, halves allowed. */
const SIZE = /(\d+(?:\.5)?)x(\d+(?:\.5)?)/

/** `listings`: the names and sizes of all lists in which each item stands, by its number. */
export function formatArticlesToDTO(
  rows: readonly ContentRow[],
  listings: Readonly<Record<string, readonly ContentRow[]>> = {},
): Article[] {
  const articles = rows
    .map(row => formatArticleToDTO(row, listings[textOf(row.ar_feedId)]))
    .filter(({ action }) => action?.hasPropertyOS())
  for (const [index, advertisement] of articles.filter(({ kind }) => kind === 'advertisement').entries())
    advertisement.adIndex = index
  return articles
}

export function formatArticleToDTO(row: ContentRow, listings: readonly ContentRow[] = [row]): Article {
  const action = formatAction(textOf(row.ar_action))
  const { priority } = readListing(row)
  const article = Object.assign(new Article(), {
    position: numberOf(row.pl_id),
    feedId: numberOf(row.ar_feedId) ?? 0,
    categoryId: numberOf(row.ca_id),
    action,
    priority,
    byline: decodeField(row.ar_byline),
    category: getCategoryLabel(textOf(row.ca_label)),
    summary: decodeField(row.ar_summary),
    title: StringUtils.stripHTMLTags(textOf(row.ar_title)),
    unixDate: numberOf(row.ar_updatedate) ?? numberOf(row.ar_articledate),
    insertDate: numberOf(row.ar_insertdate),
    read: numberOf(row.ar_read),
    source: textOf(row.ar_source),
    thumbnail: textOf(row.ar_thumb),
    image: textOf(row.ar_image),
    gallery: RssParser.getGallery(textOf(row.ar_gallery)),
    html: textOf(row.ar_htmlbody),
    isBreaking: flagOf(row.ar_isBreaking),
    isHtmlArticle: flagOf(row.ar_isHtmlArticle),
    isHighlightedBox: isYes(priority?.isHighlightedBox),
    isPremiumArticle: action.hasPropertyPremiumArticle(),
  })
  article.kind = kindOf(article, row.ar_catId, listings.map(readListing))
  const hidesDate = article.kind === 'advertisement' || action.hasPropertyHideDate()
  article.date = formatDate(numberOf(row.ar_articledate), numberOf(row.ar_updatedate), hidesDate)
  article.setExtraFields(textOf(row.ar_extraFields))
  return article
}

function readListing({ ca_label, pl_priority, isOwn }: ContentRow): Listing {
  const priority = pl_priority ? parsePriority(textOf(pl_priority)) : undefined
  return { name: textOf(ca_label), priority, isOwn: isOwn === 1 }
}

export function formatResourcesToDTO(rows: readonly ContentRow[]): Resource[] {
  return rows.map(formatResourceToDTO)
}

export function formatResourceToDTO({ rr_feedId, re_value, rt_name }: ContentRow): Resource {
  const resource = new Resource()
  resource.setFeedId(numberOf(rr_feedId))
  resource.setValue(textOf(re_value))
  resource.setType(textOf(rt_name))
  return resource
}

export function formatAction(text?: string): RssActionManager {
  const action = new RssActionManager()
  action.initActions(text)
  return action
}

/** How long ago, of times in seconds since 1970. What is out doesn't lie in the future, whatever the device's clock says. */
export function formatDate(articleDate?: number, lastUpdate?: number, hideDate = false): string {
  const time = lastUpdate || articleDate
  return time && !hideDate ? DateUtils.fromNow(Math.min(time, Date.now() / 1000)) : ''
}

/** A record as JSON, or one size for all numbers of columns. */
export function parsePriority(text: string): Priority {
  const json = parseJson(text)
  if (isRecord(json)) return { ...json, 1: json[1] || { D: '1', d: '1' } } as Priority
  const [size, , rows] = text.match(SIZE) ?? ['1x1', '1', '1']
  const entry = { D: size, d: size }
  return { 1: { D: rows, d: rows }, 2: entry, 3: entry, 4: entry, isHighlightedBox: '0' }
}

export function decodeField(field: unknown): string {
  return StringUtils.decodeHTML(textOf(field))
}

/** As the menu calls it. */
export function getCategoryLabel(label: string): string {
  return StringUtils.decodeHTML(getDrawerItem(getRssIndex().drawerItemsFlat, label)?.displayName ?? label)
}

/** Ids and times are numbers, also where they come as texts; 0 and what is missing count as nothing. */
export function numberOf(value: unknown): number | undefined {
  return Number(value) || undefined
}

function flagOf(value: unknown): boolean | undefined {
  return value ? isYes(value) : undefined
}
