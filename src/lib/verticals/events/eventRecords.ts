/** What the events service tells of each event. Fields that the app doesn't know stay in the record: favourites keep them. */
import { isList, isRecord, isSet, listOf, numberOf, recordOf, textOf } from '../../utils/json'
import type { Coordinate } from '../shared/cities'

/** Local times, marked as if they were those of UTC. */
export type EventInstance = { startDateTime: string; endDateTime?: string }

export type EventRecord = {
  eventId: string | number
  name: string
  description: string
  instances: readonly EventInstance[]
  seriesStart?: string
  location?: {
    locationName?: string
    address?: string
    city?: string
    state?: string
    latitude?: Coordinate
    longitude?: Coordinate
  }
  primaryImage?: { smallImageUrl?: string; mediumImageUrl?: string; largeImageUrl?: string }
  categories: readonly { categoryId: number; name: string }[]
  labels: readonly string[]
  price: { free?: boolean; lowerPrice?: number; upperPrice?: number }
  links: readonly { name?: string; linkUrl?: string }[]
  media: readonly string[]
  contact?: Partial<Record<'organization' | 'name' | 'email' | 'phone', string>>
  /** The reader has kept it, and the service no longer knows it: it may well not take place. */
  isGone?: boolean
}

/** An advertisement, or an event that is shown off. */
export type PromotionRecord = {
  eventId?: string | number
  type?: string
  promoImage?: string
  destinationUrl?: string
}

export type CategoryRecord = { categoryId: number; name: string; parentCategoryId?: number }
export type Category = CategoryRecord & { content: CategoryRecord[] }

const VIRTUAL = 'csVirtual'
export const isVirtual = ({ labels }: EventRecord): boolean => labels.includes(VIRTUAL)

export function readEvent(value: unknown): EventRecord {
  const record = recordOf(value)
  const { free, lowerPrice, upperPrice } = recordOf(record.price)
  return {
    ...record,
    eventId: typeof record.eventId === 'number' ? record.eventId : textOf(record.eventId),
    name: textOf(record.name),
    description: textOf(record.description),
    instances: recordsOf<EventInstance>(record.instances).filter(
      ({ startDateTime }) => typeof startDateTime === 'string',
    ),
    seriesStart: textOf(record.seriesStart),
    location: textsOf(record.location),
    primaryImage: textsOf(record.primaryImage),
    categories: readCategories(record.categories),
    labels: listOf(record.labels).map(textOf),
    price: { free: isSet(free), lowerPrice: numberOf(lowerPrice), upperPrice: numberOf(upperPrice) },
    links: recordsOf(record.links),
    media: listOf(record.media).map(textOf).filter(Boolean),
    contact: textsOf(record.contact),
  }
}

/** Nothing when the answer has none, which is something else than an empty list. */
export function readEvents(body: unknown): EventRecord[] | undefined {
  const { events } = recordOf(body)
  return isList(events) ? listOf(events).map(readEvent) : undefined
}

export const readPromotions = (body: unknown): PromotionRecord[] => recordsOf(body)

export function readCategories(body: unknown): CategoryRecord[] {
  return recordsOf<Record<keyof CategoryRecord, unknown>>(body).map(category => ({
    categoryId: Number(category.categoryId),
    name: textOf(category.name),
    parentCategoryId: numberOf(category.parentCategoryId) || undefined,
  }))
}

/** Two levels. What comes before its parent has no place. */
export function categoryTree(categories: readonly CategoryRecord[]): Category[] {
  const tree = new Map<number, Category>()
  for (const category of categories) {
    const { categoryId, parentCategoryId } = category
    if (parentCategoryId) tree.get(parentCategoryId)?.content.push(category)
    else tree.set(categoryId, { ...category, content: [] })
  }
  return [...tree.values()]
}

const recordsOf = <Value extends object>(value: unknown) => listOf(value).filter(isRecord) as Value[]

function textsOf(value: unknown): Record<string, string> | undefined {
  if (!isRecord(value)) return undefined
  return Object.fromEntries(Object.entries(value).map(([key, text]) => [key, textOf(text)]))
}
