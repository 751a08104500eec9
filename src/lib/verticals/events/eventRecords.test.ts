/*
 * Reads raw answers of the service, with ids, flags and prices as texts, and checks the typed
 * values that come out.
 */
import { expect, test } from 'vitest'
import { categoryTree, readCategories, readEvent } from './eventRecords'

test('services that write numbers as texts are read by what they mean', () => {
  const categories = readCategories({
    0: { categoryId: '5', name: 'Music', parentCategoryId: '0' },
    2: { categoryId: '6', name: 'Jazz', parentCategoryId: '5' },
    4: { categoryId: '2', name: 'Stage', parentCategoryId: null },
  })
  // Jazz counts as content of Music, not as an entry of its own; parents "0" and null both mean
  // the top level.
  const names = categoryTree(categories).map(({ categoryId, content }) => [categoryId, content.length])
  expect(names).toEqual([
    [5, 1],
    [2, 0],
  ])
  const { price } = readEvent({ price: { free: '0', lowerPrice: '0', upperPrice: '25' } })
  expect(price).toEqual({ free: false, lowerPrice: 0, upperPrice: 25 })
})
