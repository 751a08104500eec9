/** The rows of a list of events: under the day on which each is next, with advertisements between them. */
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
  for (const event of events) {
    const title = getClosestEventDate(event, startDate)
    const id = String(event.eventId)
    const day = days.get(title)
    if (!title || (day && placed.has(id))) continue
    placed.add(id)
    const row: EventRow = { kind: 'event', key: id, event }
    if (day) day.push(row)
    else days.set(title, [row])
  }
  return withAds(
    [...days].map(([title, data]) => ({ title, data })),
    ads,
  )
}

/** An advertisement is the third row, the thirteenth, and so on, always before an event. */
function withAds(sections: EventSection[], ads: readonly EventAd[]): EventSection[] {
  if (ads.length === 0) return sections
  let count = 0
  let shown = 0
  const filled = sections.map(({ title, data }) => ({
    title,
    data: data.flatMap((row): EventRow[] => {
      count++
      const ad = ads[shown % ads.length]
      if (!ad || count !== FIRST_AD + shown * AD_DISTANCE) return [row]
      count++
      return [{ kind: 'ad', key: `ad ${shown++}`, ad }, row]
    }),
  }))
  filled[0]?.data.unshift({ kind: 'notice', key: 'notice' })
  return filled
}
