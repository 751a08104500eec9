/**
 * What the items of the news are: told once for each, whichever list or question brings it, by the database's own ids and
 * names, which no menu can change.
 */
import { once } from 'es-toolkit'
import { textOf } from '../../utils/json'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { StringUtils } from '../../utils/StringUtils'
import type { Article, Priority, PriorityEntry } from './Article'
import { SPECIAL_CATEGORIES } from './specialCategories'

/** What a kind looks like and where a press on it leads is in `ITEM_VIEWS`. */
export type Kind = keyof typeof HAS_PAGE

/** Whether readers who leaf through the articles come to such items. */
export const HAS_PAGE = {
  story: true,
  /** Photographs, which have a page of their own on the web. */
  gallery: true,
  /** Of an outside service, which the reader plays in its place. */
  clip: false,
  /** A film that goes out now. */
  live: false,
  /** A programme. */
  event: true,
  /** Low, with the name of the category to which it leads. */
  strip: false,
  /** To a category. */
  link: false,
  /** To a page on the web. */
  block: false,
  /** An issue of the printed paper. */
  edition: false,
  advertisement: false,
} as const satisfies Record<string, boolean>

const KINDS_BY_CATEGORY = new Map<unknown, Kind>([
  [SPECIAL_CATEGORIES.advertisement, 'advertisement'],
  [SPECIAL_CATEGORIES.edition, 'edition'],
  [SPECIAL_CATEGORIES.linkToCategory, 'link'],
])

const PHOTOGRAPHS = 'Photos'

/** Of lists that hold nothing else, by their names in the database. The first one counts. */
const KINDS_BY_LIST = new Map<string, Kind>([
  ['Advertisement', 'advertisement'],
  ['ePaper', 'edition'],
  ['Action Block', 'block'],
  [PHOTOGRAPHS, 'gallery'],
])

/** A category in whose list an item stands, and its size there. Its own category needn't list it. */
export type Listing = { name: string; priority?: Priority; isOwn?: boolean }

/** By the id of the item's own category, and all lists in which it stands. */
export function kindOf(item: Article, categoryId: unknown, lists: readonly Listing[]): Kind {
  const ownKind = KINDS_BY_CATEGORY.get(categoryId)
  if (ownKind) return ownKind
  if (item.isSchedule()) return 'event'
  if (item.isHtml5Stream()) return 'clip'
  if (item.isDailymotionLiveStreamVideo()) return 'live'
  const hasText = once(() => StringUtils.stripHTMLTags(item.html).trim() !== '')
  // Papers also list stories among their photographs.
  const telling = lists.filter(({ name, isOwn }) => name !== PHOTOGRAPHS || isOwn || !hasText())
  const names = new Set(telling.map(({ name }) => name))
  const kind = [...KINDS_BY_LIST].find(([name]) => names.has(name))?.[1] ?? 'story'
  return isStrip(lists, () => kind === 'story' && !hasText()) ? 'strip' : kind
}

/** What its paper makes low in some lists only is still what it is elsewhere, if it is anything. */
function isStrip(lists: readonly Listing[], isNothingElse: () => boolean): boolean {
  const sized = lists.filter(({ priority }) => priority)
  const lows = sized.flatMap(list => LIST_COLUMNS.map(columns => isLow(list, columns)))
  return lows.includes(true) && (!lows.includes(false) || isNothingElse())
}

/** Of an item in a list of so many columns; for more columns than it knows, the size for most of them. */
export function sizeIn(priority: Priority = {}, columns: number): PriorityEntry | undefined {
  const most = Object.keys(priority)
    .filter(key => Number.parseInt(key, 10))
    .sort()
    .at(-1)
  return priority[`${columns}`] ?? priority[`${Number(most)}`]
}

/** Its paper gives it half a row in lists of so many columns: it has no room for more than a name there. */
export function isLow({ priority }: Pick<Listing, 'priority'>, columns: number): boolean {
  const device = PlatformUtils.isTablet() ? 'D' : 'd'
  return rowsOf(textOf(sizeIn(priority, columns)?.[device])) === HALF_A_ROW
}

const LIST_COLUMNS = [1, 2, 3, 4]

const HALF_A_ROW = 0.5

/** Columns stand before rows, where they are told. */
function rowsOf(size: string): number {
  const [first = '', second] = size.split('x')
  return Number.parseFloat(second ?? first)
}
