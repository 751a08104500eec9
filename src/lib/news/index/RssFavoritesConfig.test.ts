import { expect, onTestFinished, test } from 'vitest'
import { EventRegister } from '../../core/EventRegister'
import { StorageUtils } from '../../utils/StorageUtils'
import { formatArticleToDTO } from '../content/formatArticles'
import { Resource } from '../content/Resource'
import { RssFavoritesConfig } from './RssFavoritesConfig'

const itemOf = (ar_feedId: number) =>
  formatArticleToDTO({
    ar_feedId,
    ar_title: `Item ${ar_feedId}`,
    ar_action: '{"properties":["isSchedule"]}',
    pl_priority: '{"2":{"d":"2x2"},"isHighlightedBox":"1"}',
  })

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
  favorites.toggleFavorite(itemOf(9))
  expect(favorites.getFavorites()).not.toBe(before)
  expect(events).toEqual([11, 7, 9, 9])
  await StorageUtils.setItem('favorites', '8', 'damaged')

  const later = new RssFavoritesConfig()
  await later.init()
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
  await later.retrieveFavorites()
  expect(later.getCount()).toBe(0)
})

test('a saved item grows older, and is found by its number', async () => {
  const hoursAgo = (hours: number) => Date.now() / 1000 - hours * 3600
  const stored = { feedId: '12', title: 'Bridge', date: '2 hours ago', unixDate: hoursAgo(72), action: {} }
  await StorageUtils.setItem('favorites', '12', stored)
  const favorites = new RssFavoritesConfig()
  await favorites.init()
  expect(favorites.isFavorite(itemOf(12))).toBe(true)
  expect(favorites.getFavorites()[0]?.date).toBe('3 days ago')
  favorites.clearFavorites()
})
