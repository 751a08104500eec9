/** What the events service is asked apart from its list of events, with the login that the menu's entry has for it. */
import { API } from '../../core/API'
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

export async function fetchPromotions(account: EventsAccount): Promise<Promotions> {
  const days = { numberOfDays: DAYS_AHEAD, asOfDate: dayText() }
  return sortPromotions(readPromotions(await ask(getFeaturedEventApi(), account, days)))
}

export async function fetchCategories(account: EventsAccount): Promise<CategoryRecord[]> {
  return readCategories(await ask(getEventCategories(), account))
}

export async function fetchEvent(id: string | number, account: EventsAccount): Promise<EventRecord> {
  const event = readEvent(await ask(getEventById(id), account))
  getVerticalsConfig().getEvents().renewFavorites([event])
  return event
}

/** One that is shown off, of which the service isn't told who looks at it. */
export async function fetchFeaturedEvent(id: string, account: EventsAccount): Promise<EventRecord> {
  return readEvent(await ask(getEventById(id), account, {}, true))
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
