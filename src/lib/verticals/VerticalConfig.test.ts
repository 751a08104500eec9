/*
 * Tests what the listings' stores keep of favourites and searches: in memory, on the device and in
 * the events they emit. Most of the checks toggle a record and then let `init` read the device
 * again, in the same store or in a new one that stands for a restart. A toggle returns before its
 * write is done, so a test that looks at the device itself has to poll. The device's storage is
 * shared, and is emptied after each test.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { keyValueStore } from '../../host/storage/KeyValueStore'
import { nameOnDevice } from '../config/paperCodes'
import { EventRegister } from '../core/EventRegister'
import { getPaperSetupManager, getRSSActivePSetup } from '../core/Services'
import { openPaper } from '../core/testPaper'
import { StorageUtils } from '../utils/StorageUtils'
import { readEvent } from './events/eventRecords'
import { JobConfig, VerticalsConfig } from './VerticalsConfig'

const DECKHAND = { id: 17, heading: 'Deckhand', make: 'Ellory Ferries', description: '' }
/**
 * The paper's name is looked up at each call, so this reads the searches of whichever paper is
 * active then.
 */
const storedSearches = () => StorageUtils.multiGet(`SEARCHES_JOB_${nameOnDevice(getRSSActivePSetup())}`)
const search = (term: string) => ({ action: 'jobs', view: 'filtered', term }) as const

afterEach(async () => keyValueStore.removeMany(await keyValueStore.keys()))

test('what a reader keeps is there after a restart, and can be removed by the record that was stored', async () => {
  const store = new JobConfig()
  store.toggleFavorite(DECKHAND)
  store.toggleSearch(search('ropes'))
  await expect.poll(() => storedSearches().then(Object.keys)).toHaveLength(1)

  const later = new JobConfig()
  await later.init()
  expect(later.getFavorites()).toEqual([DECKHAND])
  // The fields may come in another order.
  const { id, ...others } = DECKHAND
  // Order can't matter for either kind of key: the id is read by its name, and a digest is made of
  // sorted fields.
  expect(later.favoriteIsStored({ ...others, id })).toBe(true)
  const [saved] = later.getSearches()
  // This record was parsed from storage and is another object than the one first toggled. It is
  // found by content, so the toggle removes it instead of saving it a second time.
  if (saved) later.toggleSearch(saved)
  expect(later.getSearches()).toEqual([])
  await expect.poll(storedSearches).toEqual({})
})

test('a kept event is the same one when its dates have changed', async () => {
  const concert = { eventId: 41, name: 'Harbour concert', instances: [{ startDateTime: '2024-03-05' }] }
  const { events } = new VerticalsConfig()
  events.toggleFavorite(readEvent(concert))
  const now = readEvent({ ...concert, instances: [] })
  expect(events.favoriteIsStored(now)).toBe(true)
  // The record without dates removes the one that has them, because both give the key of event 41.
  events.toggleFavorite(now)
  expect(events.getFavorites()).toEqual([])
  // Nor is it there after the next start.
  await StorageUtils.getItem('later', 'any')
  // `init` replaces the maps in memory with what the device holds, so an empty list now shows that
  // the removal was stored too.
  await events.init()
  expect(events.getFavorites()).toEqual([])
})

test('what the service sends of a kept event takes the place of what was kept', async () => {
  const { events } = new VerticalsConfig()
  const concert = (...days: string[]) =>
    readEvent({ eventId: 41, name: 'Concert', instances: days.map(startDateTime => ({ startDateTime })) })
  events.toggleFavorite(concert('2024-03-05'))
  const told = vi.fn()
  const listener = EventRegister.on('TOGGLE_EVENTS_FAVORITE', told)
  // Event 42 was never kept, and an answer of the service must not make it a favourite.
  const answer = [concert('2024-03-12'), readEvent({ eventId: 42 })]
  events.renewFavorites(answer)
  // The second time the kept record has the same content as the one sent, so it is skipped and no
  // listener is told again.
  events.renewFavorites(answer)
  // The listener has to go before `init`, which emits the same event.
  EventRegister.rm(listener)
  expect(told).toHaveBeenCalledOnce()
  await events.init()
  expect(events.getFavorites()).toEqual([concert('2024-03-12')])
})

test('each paper has its own jobs and searches', async () => {
  const server = inject('paper')
  await openPaper(server, 'sample.jobs-own')
  // This store has not been through `init`, so it takes the place for its first favourite from the
  // paper active at that moment.
  const store = new JobConfig()
  store.toggleFavorite(DECKHAND)
  const read = async (pSetup: string) => {
    await getPaperSetupManager().load(pSetup, server, { hasFullName: true })
    await store.init()
    return [store.getFavorites().length, store.getSearches().length]
  }
  expect(await read('sample.jobs-other')).toEqual([0, 0])
  // The store now belongs to the second paper, so the search goes there: the first still has its
  // one favourite and no search, the second one search and no favourite.
  store.toggleSearch(search('ropes'))
  expect(await read('sample.jobs-own')).toEqual([1, 0])
  expect(await read('sample.jobs-other')).toEqual([0, 1])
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
  // For `today` neither the dates nor the order of the categories tell two searches apart.
  const later = { ...search, startDate: '2024-04-01', endDate: '2024-04-01', categories: [12, 5, 8] }
  events.toggleSearch(search)
  expect(events.searchIsStored(later)).toBe(true)
  // The digest of this record differs from that of the first. The removal works because the store
  // looks up the key under which the equal search was saved.
  events.toggleSearch(later)
  expect(events.getSearches()).toEqual([])

  // With a custom range the dates are part of the choice: one day's difference makes another
  // search.
  const days = { ...search, timeRange: 'custom' }
  events.toggleSearch(days)
  expect(events.searchIsStored({ ...days, startDate: '2024-03-05' })).toBe(false)
})

test('the last and the default search are no saved ones, whatever they look for', () => {
  const store = new JobConfig()
  // Equal in content but two objects: the last and the default search are recognised by identity,
  // saved ones by content.
  const [saved, last] = [search('ropes'), search('ropes')]
  store.toggleSearch(saved)
  store.toggleLastSearch(last)
  store.toggleDefaultSearch(last, true)
  expect(store.getSearches()).toEqual([saved])
  expect([store.searchIsLastSearch(last), store.searchIsLastSearch(saved)]).toEqual([true, false])
  // Without the second argument the default is cleared, although `last` was the default and not
  // this record. The last and the saved search stay.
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
  // Nothing is stored here, and both events are still emitted, favourites first.
  await store.init()
  listeners.forEach(EventRegister.rm)
  expect(told).toEqual(['favorites', 'searches'])
})
