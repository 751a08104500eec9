/** The rows of a list of events: under the day on which each is next, with advertisements between them. */
import { ROWS } from '../shared/foundPages'
import { getClosestEventDate } from './eventDates'
import type { EventRecord, PromotionRecord } from './eventRecords'

/** Without a picture it is a place for an advertisement of the app's own. */
export type EventAd = Pick<PromotionRecord, 'promoImage' | 'destinationUrl'>

export type EventRow =
  | { kind: 'event'; key: string; event: EventRecord }
  | { kind: 'ad'; key: string; ad: EventAd }
  | { kind: 'notice'; key: string }

export type EventSection = { title: string; data: EventRow[] }

export type Promotions = {
  /** The events that are shown off above the list, and those whose rows stand out. */
  featuredIds: readonly string[]
  enhancedIds: readonly string[]
  ads: readonly EventAd[]
}

export const NO_PROMOTIONS: Promotions = { featuredIds: [], enhancedIds: [], ads: [] }

const FIRST_AD = 3
const AD_DISTANCE = 10

const FEATURED = ['Featured', 'Premium']
const ENHANCED = ['Enhanced', 'Premium']

export function sortPromotions(promotions: readonly PromotionRecord[]): Promotions {
  const idsOf = (types: readonly string[]) => [
    ...new Set(
      promotions.flatMap(({ type = '', eventId }) =>
        types.includes(type) && eventId ? [String(eventId)] : [],
      ),
    ),
  ]
  const displayed = promotions.filter(({ type, promoImage }) => type === 'Display Ad' && promoImage)
  return {
    featuredIds: idsOf(FEATURED),
    enhancedIds: idsOf(ENHANCED),
    ads: [...displayed.map(({ promoImage, destinationUrl }) => ({ promoImage, destinationUrl })), {}],
  }
}

/** The days come in the order of the events, which may be any. Events that are over have no place. */
export function getSortedSections(
  events: readonly EventRecord[],
  { ads }: Promotions,
  startDate?: string,
): EventSection[] {
  const days = new Map<string, EventRow[]>()
  const placed = new Set<string>()
  const adPlaces = new Map<string, number>()
  events.forEach((event, index) => {
    // The reader has seen the page before.
    if (index > 0 && index % ROWS === 0) placeAds([...days.values()].flat(), adPlaces)
    const title = getClosestEventDate(event, startDate)
    const id = String(event.eventId)
    const day = days.get(title)
    if (!title || (day && placed.has(id))) return
    placed.add(id)
    const row: EventRow = { kind: 'event', key: id, event }
    if (day) day.push(row)
    else days.set(title, [row])
  })
  placeAds([...days.values()].flat(), adPlaces)
  return withAds(
    [...days].map(([title, data]) => ({ title, data })),
    adPlaces,
    ads,
  )
}

/**
 * An advertisement is the third row, the thirteenth, and so on, always before an event. Further pages have events for the days
 * above, too: what stands there stays where it is, since the reader may be looking at it.
 */
function placeAds(rows: readonly EventRow[], places: Map<string, number>): void {
  let distance = AD_DISTANCE - FIRST_AD
  rows.forEach(({ key }, index) => {
    distance++
    const isNearNext = rows.slice(index, index + AD_DISTANCE - 1).some(({ key }) => places.has(key))
    if (distance >= AD_DISTANCE && !isNearNext) places.set(key, places.size)
    if (places.has(key)) distance = 1
  })
}

function withAds(
  sections: EventSection[],
  places: ReadonlyMap<string, number>,
  ads: readonly EventAd[],
): EventSection[] {
  if (ads.length === 0) return sections
  const filled = sections.map(({ title, data }) => ({
    title,
    data: data.flatMap((row): EventRow[] => {
      const place = places.get(row.key)
      const ad = place === undefined ? undefined : ads[place % ads.length]
      return ad ? [{ kind: 'ad', key: `ad ${place}`, ad }, row] : [row]
    }),
  }))
  filled[0]?.data.unshift({ kind: 'notice', key: 'notice' })
  return filled
}
