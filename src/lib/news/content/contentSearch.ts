/** What readers can ask for when they search the news, and the order in which they get it. */
import { searchable } from '../../../host/markup/words'
import { strings } from '../../core/Services'
import { normalizeSearchText } from '../../store/issues/search'
import { DateUtils } from '../../utils/DateUtils'
import type { Article } from './Article'
import { decodeField } from './formatArticles'

export const SORT = { BY_RELEVANCE: '0', BY_DATE: '1', BY_CATEGORIES: '2' } as const
export const ORDER = { ASC: '0', DESC: '1' } as const

export type PickerEntry<Value = string> = { value: Value; label: string }

type DateValue = Date | number | string
/**
 * A criterion that is left out limits nothing.
 */
export type SearchData = {
  startDate?: DateValue
  endDate?: DateValue
  byline?: readonly string[]
  /** Ids. */
  categories?: readonly unknown[]
  /** One of `SORT`. */
  sortBy?: string
  /** One of `ORDER`. */
  order?: string
}
type Order = Pick<SearchData, 'sortBy' | 'order'> & { text?: string }

export function getSortByValues(): PickerEntry[] {
  return [
    { value: SORT.BY_RELEVANCE, label: strings('str_relevance') },
    { value: SORT.BY_DATE, label: strings('str_date') },
    { value: SORT.BY_CATEGORIES, label: strings('str_categories') },
  ]
}

export function getOrderValues(): PickerEntry[] {
  return [
    { value: ORDER.ASC, label: strings('str_ascending') },
    { value: ORDER.DESC, label: strings('str_descending') },
  ]
}

/** A list that is there but empty lets nothing pass. */
export function filterArticleByCriteria(
  { unixDate = Number.NaN, byline, categoryId }: Article,
  criteria: SearchData = {},
): boolean {
  const { startDate, endDate, categories, byline: bylines } = criteria
  // Articles count in seconds, the limits in milliseconds. An item without a date becomes NaN
  // here, which fails both comparisons: it passes only while neither limit is set.
  const time = unixDate * 1000
  // Only the wanted bylines are decoded, as formatArticleToDTO has already decoded the article's.
  // Ids are compared without conversion, so the text "7" doesn't match the number 7.
  return (
    (!startDate || time >= timeOf(startDate)) &&
    (!endDate || time <= endOf(endDate)) &&
    (!bylines || bylines.some(each => decodeField(each).trim() === byline.trim())) &&
    (!categories || categories.includes(categoryId))
  )
}

/**
 * Makes a new comparison for each pair, so places found in texts aren't remembered from one call
 * to the next.
 */
export function sortArticlesByCriteria(itemA: Article, itemB: Article, criteria: Order = {}): number {
  return comparison(criteria)(itemA, itemB)
}

/** For whole lists: each text is looked through once. */
export function comparison({ sortBy, order, text }: Order): (a: Article, b: Article) => number {
  // Whatever isn't ASC, a missing order too, sorts downwards: dates 100 and 200 give 200 - 100 >
  // 0, so 200 comes first.
  const direction = order === ORDER.ASC ? -1 : 1
  if (sortBy === SORT.BY_CATEGORIES) {
    return (a, b) => direction * (Number(a.category < b.category) - Number(a.category > b.category))
  }
  // Relevance without a text, and a missing or unknown `sortBy`, fall back to the date.
  const key = sortBy === SORT.BY_RELEVANCE && text ? firstOccurrence(text) : dateOf
  return (a, b) => direction * (key(b) - key(a))
}

const timeOf = (date: DateValue) => DateUtils.toDate(date).getTime()

/** A day without a time of day, as readers choose it, counts whole. */
function endOf(date: DateValue): number {
  const time = timeOf(date)
  const start = DateUtils.getDayStartValue(DateUtils.toDate(date))
  // Exactly the start of a day becomes its last millisecond, 23:59:59.999; a later time stays as
  // it is.
  return time === start.getTime() ? DateUtils.addDaysToDate(start, 1).getTime() - 1 : time
}

/**
 * Items without a date count as the oldest.
 */
const dateOf = ({ unixDate = 0 }: Article) => unixDate

/** -1 for items without the text. */
function firstOccurrence(text: string): (item: Article) => number {
  const wanted = normalizeSearchText(text)
  // Lives as long as the comparison that holds it, so another text needs a new one.
  const found = new Map<Article, number>()
  return item => {
    const place = found.get(item) ?? textsOf(item).indexOf(wanted)
    found.set(item, place)
    return place
  }
}

/**
 * The order counts: a match in the title has a smaller place than one that first comes in the
 * body.
 */
const textsOf = ({ title, byline, summary, html }: Article) =>
  searchable([title, byline, summary, html].join(' '))
