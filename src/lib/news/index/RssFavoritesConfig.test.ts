/*
 * Saves items with one RssFavoritesConfig and reads them with another, or with the same one after
 * a change of paper, so that what is found must have come through storage. Entries lie under a
 * name made from the current paper's, and the tests also write there directly to set up damaged or
 * old ones. Changes are followed through the events that the list sends.
 */
import { expect, inject, onTestFinished, test } from 'vitest'
import { nameOnDevice } from '../../config/paperCodes'
import { EventRegister } from '../../core/EventRegister'
import { getPaperSetupManager, getRSSActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { StorageUtils } from '../../utils/StorageUtils'
import { formatArticleToDTO } from '../content/formatArticles'
import { Resource } from '../content/Resource'
import { RssFavoritesConfig } from './RssFavoritesConfig'

/**
 * Action and priority are JSON within texts. The size 2x2 and the highlight are there to be lost:
 * a saved item comes back plain and in one cell.
 */
const itemOf = (ar_feedId: number) =>
  formatArticleToDTO({
    ar_feedId,
    ar_title: `Item ${ar_feedId}`,
    ar_action: '{"properties":["isSchedule"]}',
    pl_priority: '{"2":{"d":"2x2"},"isHighlightedBox":"1"}',
  })

/**
 * Worked out at each call, since it depends on the paper that is open.
 */
const placeOfPaper = () => `favorites_${nameOnDevice(getRSSActivePSetup())}`

test('saved items are there again after a start, each in one cell', async () => {
  const favorites = new RssFavoritesConfig()
  const events: unknown[] = []
  const listeners = [
    EventRegister.on('TOGGLE_FAVORITE', ({ feedId }) => events.push(feedId)),
    EventRegister.on('CLEAR_FAVORITES', () => events.push('cleared')),
  ]
  onTestFinished(() => listeners.forEach(EventRegister.rm))

  const item = itemOf(11)
  item.setResources([
    Object.assign(new Resource(), { feedId: 11, value: 'https://a.example', type: 'viafoura' }),
  ])
  for (const each of [item, itemOf(7), itemOf(9)]) favorites.toggleFavorite(each)
  const before = favorites.getFavorites()
  // Another object with the same number takes the saved one away, so items are told apart by
  // feedId. The list is a new array afterwards, by which a change can be noticed.
  favorites.toggleFavorite(itemOf(9))
  expect(favorites.getFavorites()).not.toBe(before)
  expect(events).toEqual([11, 7, 9, 9])
  // A mere text in place of an item: reading has to pass over it and still bring the others.
  await StorageUtils.setItem(placeOfPaper(), '8', 'damaged')

  const later = new RssFavoritesConfig()
  await later.init()
  // Saved as 11 and then 7, they come back as 7 and 11, without the removed 9 and the damaged 8.
  expect(later.getFavorites().map(({ feedId }) => feedId)).toEqual([7, 11])
  const [, again] = later.getFavorites()
  expect(again?.isHighlightedBox).toBe(false)
  expect(again?.getPriorityByCols(2)).toEqual({ D: '1x1', d: '1x1' })
  expect(again?.isSchedule()).toBe(true)
  expect(again?.getResources()?.[0]?.getType()).toBe('viafoura')
  expect(later.isFavorite(item)).toBe(true)
  expect(later.getIcon()).toBe('heart')

  later.clearFavorites()
  expect(events.at(-1)).toBe('cleared')
  // Reads storage again, which shows that clearing emptied it and not just the list in memory.
  await later.retrieveFavorites()
  expect(later.getCount()).toBe(0)
})

test('a saved item grows older, and is found by its number', async () => {
  // In seconds, as unixDate is, while Date.now() counts milliseconds.
  const hoursAgo = (hours: number) => Date.now() / 1000 - hours * 3600
  // The stored words are out of date on purpose: 72 hours have to be read as "3 days ago", so the
  // date is worked out anew from unixDate.
  const stored = { feedId: 12, title: 'Bridge', date: '2 hours ago', unixDate: hoursAgo(72), action: {} }
  await StorageUtils.setItem(placeOfPaper(), '12', stored)
  const favorites = new RssFavoritesConfig()
  await favorites.init()
  expect(favorites.isFavorite(itemOf(12))).toBe(true)
  expect(favorites.getFavorites()[0]?.date).toBe('3 days ago')
  favorites.clearFavorites()
})

test('each paper has its own list', async () => {
  const server = inject('paper')
  await openPaper(server, 'sample.saved-own')
  const favorites = new RssFavoritesConfig()
  const titles = () => favorites.getFavorites().map(({ title }) => title)
  // The same object reads again after each change of paper, so items of the paper before must not
  // linger in it.
  const read = async (pSetup: string) => {
    await getPaperSetupManager().load(pSetup, server, { hasFullName: true })
    await favorites.init()
  }
  await read('sample.saved-other')
  expect(titles()).toEqual([])
  favorites.toggleFavorite(itemOf(7))
  expect(titles()).toEqual(['Item 7'])

  await read('sample.saved-own')
  expect(titles()).toEqual([])
  favorites.toggleFavorite(itemOf(8))
  // Item 8 was saved in between under the other paper; back here only Item 7 may appear.
  await read('sample.saved-other')
  expect(titles()).toEqual(['Item 7'])
})
