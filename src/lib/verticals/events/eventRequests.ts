/** What the events service is asked apart from its list of events, with the login that the menu's entry has for it. */
import { HttpError } from '../../../host/http/Http'
import { API } from '../../core/API'
import { Logger } from '../../utils/Logger'
import {
  type EventsAccount,
  getEventById,
  getEventCategories,
  getFeaturedEventApi,
  loginOf,
} from '../shared/services'
import { dayText } from '../shared/timeRanges'
import { getVerticalsConfig } from '../VerticalsConfig'
import {
  type CategoryRecord,
  type EventRecord,
  readCategories,
  readEvent,
  readPromotions,
} from './eventRecords'
import { type Promotions, sortPromotions } from './eventSections'

const DAYS_AHEAD = 365
const NOT_FOUND = 404
const SERVER_ERROR = 500

export async function fetchPromotions(account: EventsAccount): Promise<Promotions> {
  const days = { numberOfDays: DAYS_AHEAD, asOfDate: dayText() }
  return sortPromotions(readPromotions(await ask(getFeaturedEventApi(), account, days)))
}

export async function fetchCategories(account: EventsAccount): Promise<CategoryRecord[]> {
  return readCategories(await ask(getEventCategories(), account))
}

/** As the service knows it now. Of one that it no longer knows, what the reader has kept is still there. */
export async function fetchEvent(id: string | number, account: EventsAccount): Promise<EventRecord> {
  const store = getVerticalsConfig().getEvents()
  const event = await askForEvent(id, account).catch(error => {
    const kept = store.getFavorite(id)
    if (kept && isUnknown(error)) return { ...readEvent(kept), isGone: true }
    throw error
  })
  store.renewFavorites([event])
  // A service can lose sight of an event for a moment.
  if (!event.isGone) renewals.set(event.eventId, dayText())
  return event
}

export const isUnknown = (error: unknown): boolean => statusOf(error) === NOT_FOUND
/** The service works, and would say so again. */
export const isRefused = (error: unknown): boolean => (statusOf(error) ?? SERVER_ERROR) < SERVER_ERROR

const statusOf = (error: unknown): number | undefined =>
  error instanceof HttpError ? error.response?.status : undefined

/** The day on which an event has come last. */
const renewals = new Map<EventRecord['eventId'], string>()

/** What the reader has kept may have other dates by now: each is asked for once a day, as long as he looks at them. */
export async function renewKeptEvents(account: EventsAccount, isInView: () => boolean): Promise<void> {
  for (const { eventId } of getVerticalsConfig().getEvents().getFavorites()) {
    if (renewals.get(eventId) === dayText()) continue
    if (!isInView()) return
    try {
      await fetchEvent(eventId, account)
    } catch (error) {
      Logger.debug('A kept event can’t be renewed:', error)
      // Nor will the others be answered.
      if (!statusOf(error)) return
    }
  }
}

/** One that is shown off, of which the service isn't told who looks at it. */
export function fetchFeaturedEvent(id: string, account: EventsAccount): Promise<EventRecord> {
  return askForEvent(id, account, true)
}

/** Fails, too, when a service that is out of order answers with an empty page. */
async function askForEvent(
  id: string | number,
  account: EventsAccount,
  skipDefaultParams?: boolean,
): Promise<EventRecord> {
  const event = readEvent(await ask(getEventById(id), account, {}, skipDefaultParams))
  if (!event.name) throw new Error(`The service has answered without the event ${id}`)
  return event
}

async function ask(
  address: string,
  account: EventsAccount,
  keys: Record<string, string | number> = {},
  skipDefaultParams = false,
): Promise<unknown> {
  const { portal } = account
  return (await API.get(address, loginOf(account), { portal, ...keys }, skipDefaultParams)).data
}
