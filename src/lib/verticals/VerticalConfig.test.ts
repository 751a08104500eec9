import { afterEach, expect, test } from 'vitest'
import { EventRegister } from '../core/EventRegister'
import { StorageUtils } from '../utils/StorageUtils'
import { readEvent } from './events/eventRecords'
import { JobConfig, VerticalsConfig } from './VerticalsConfig'

const DECKHAND = { id: 17, heading: 'Deckhand', make: 'Ellory Ferries', description: '' }
const search = (term: string) => ({ action: 'jobs', view: 'filtered', term }) as const

afterEach(async () => {
  for (const kind of ['FAVORITES_.*', 'SEARCHES_.*']) await StorageUtils.clearAllByRegExp(kind)
})

test('what a reader keeps is there after a restart, and can be removed by the record that was stored', async () => {
  const store = new JobConfig()
  store.toggleFavorite(DECKHAND)
  store.toggleSearch(search('ropes'))
  await expect.poll(() => StorageUtils.multiGet('SEARCHES_JOB').then(Object.keys)).toHaveLength(1)

  const later = new JobConfig()
  await later.init()
  expect(later.getFavorites()).toEqual([DECKHAND])
  // The fields may come in another order.
  const { id, ...others } = DECKHAND
  expect(later.favoriteIsStored({ ...others, id })).toBe(true)
  const [saved] = later.getSearches()
  if (saved) later.toggleSearch(saved)
  expect(later.getSearches()).toEqual([])
  await expect.poll(() => StorageUtils.multiGet('SEARCHES_JOB')).toEqual({})
})

test('an event from the service and the same one from the device are one favourite', () => {
  const { events } = new VerticalsConfig()
  const event = readEvent({
    eventId: 41,
    name: 'Harbour concert',
    instances: [],
    price: null,
    extra: { a: 1 },
  })
  events.toggleFavorite(event)
  expect(events.favoriteIsStored(readEvent(JSON.parse(JSON.stringify(event))))).toBe(true)
})

test('one choice of events is saved once, in whatever order and on whatever day it is made', () => {
  const { events } = new VerticalsConfig()
  const search = {
    timeRange: 'today',
    startDate: '2024-03-06',
    endDate: '2024-03-06',
    categories: [5, 12, 8],
  }
  const later = { ...search, startDate: '2024-04-01', endDate: '2024-04-01', categories: [12, 5, 8] }
  events.toggleSearch(search)
  expect(events.searchIsStored(later)).toBe(true)
  events.toggleSearch(later)
  expect(events.getSearches()).toEqual([])

  const days = { ...search, timeRange: 'custom' }
  events.toggleSearch(days)
  expect(events.searchIsStored({ ...days, startDate: '2024-03-05' })).toBe(false)
})

test('the last and the default search are no saved ones, whatever they look for', () => {
  const store = new JobConfig()
  const [saved, last] = [search('ropes'), search('ropes')]
  store.toggleSearch(saved)
  store.toggleLastSearch(last)
  store.toggleDefaultSearch(last, true)
  expect(store.getSearches()).toEqual([saved])
  expect([store.searchIsLastSearch(last), store.searchIsLastSearch(saved)]).toEqual([true, false])
  store.toggleDefaultSearch(saved)
  expect([store.getDefaultSearch(), store.getLastSearch(), store.getSearches()]).toEqual([
    undefined,
    last,
    [saved],
  ])
})

test('open lists read again when the store has been read anew', async () => {
  const store = new JobConfig()
  const told: string[] = []
  const listeners = [
    EventRegister.on('TOGGLE_JOB_FAVORITE', () => told.push('favorites')),
    EventRegister.on('TOGGLE_JOB_SEARCH', () => told.push('searches')),
  ]
  await store.init()
  listeners.forEach(EventRegister.rm)
  expect(told).toEqual(['favorites', 'searches'])
})
