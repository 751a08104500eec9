/*
 * Copies that are too long are served from memory, and stored ones stay out of the store's list of
 * keys.
 */
import { expect, test } from 'vitest'
import { keyValueStore } from '../../host/storage/KeyValueStore'
import { paperCopies } from './paperCopies'

const { menu, editions } = paperCopies

test('no start reads what papers’ servers have sent, however much that is, and what is too long isn’t stored', async () => {
  await menu.replace('far', { Index: '[]' })
  // With key and brackets 5,000,012 characters, 12 over the limit for menus: the stored copy stays
  // as it was.
  await menu.replace('far', { Index: 'x'.repeat(5_000_000) })
  expect((await menu.get<string>('far')).Index).toHaveLength(5_000_000)
  expect(await keyValueStore.get('#menu:far')).toBe('{"Index":"[]"}')
  // Those of a publisher with many papers.
  await editions.setText('far', 'x'.repeat(14_000_000))
  expect(await editions.getText('far')).toHaveLength(14_000_000)
  expect(await keyValueStore.keys()).toEqual([])
})
