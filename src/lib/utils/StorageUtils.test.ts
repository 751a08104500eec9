import { afterEach, expect, test, vi } from 'vitest'
import { keyValueStore } from '../../host/storage/KeyValueStore'
import { preferences } from '../../host/storage/Preferences'
import { StorageUtils } from './StorageUtils'

afterEach(async () => {
  vi.restoreAllMocks()
  await keyValueStore.removeMany(await keyValueStore.keys())
})

// null counts as an object for `typeof`, so it goes through `JSON.stringify` like the record does.
test.each([
  { value: 'plain', stored: 'plain' },
  { value: 0.7, stored: '0.7' },
  { value: true, stored: 'true' },
  { value: null, stored: 'null' },
  { value: { sections: [1, 2] }, stored: '{"sections":[1,2]}' },
])('keeps $value as the text $stored', async ({ value, stored }) => {
  await StorageUtils.setItem('userSettings', 'key', value)
  expect(await StorageUtils.getItem('userSettings', 'key')).toBe(stored)
  expect(await keyValueStore.get('@userSettings:key')).toBe(stored)
})

test('tells a key that was never written from an empty one', async () => {
  expect(await StorageUtils.getItem('userSettings', 'never written')).toBeUndefined()
  // An empty key is answered before the store is asked.
  expect(await StorageUtils.getItem('userSettings', '')).toBe('')
})

test('reads and clears one namespace and leaves the others', async () => {
  await StorageUtils.multiSet('fonts', { regular: 'Serif', fonts: ['Serif'] })
  await StorageUtils.setItem('paper_fonts', 'regular', 'Sans')

  expect(await StorageUtils.multiGet('fonts')).toEqual({ regular: 'Serif', fonts: '["Serif"]' })
  // Must come before the next read: `Serif` is no JSON, and one text that can't be parsed would
  // empty the whole record.
  await StorageUtils.clearAllByKeys('fonts', ['regular'])
  expect(await StorageUtils.multiGet('fonts', text => JSON.parse(text))).toEqual({ fonts: ['Serif'] })
  await StorageUtils.clearAll('fonts')
  expect(await keyValueStore.keys()).toEqual(['@paper_fonts:regular'])
})

test('names from outside can’t be read as anything else', async () => {
  const paper = 'sample-http://127.0.0.1'
  await StorageUtils.setItem('publications', 'own', '1')
  await StorageUtils.setItem(paper, 'layout', '1')
  await StorageUtils.setItem('@publications:x,http://stranger', 'layout', '2')
  await StorageUtils.setItem('publications:x-http://stranger', 'layout', '2')
  await StorageUtils.setItem(`${paper}:8080`, 'layout', '2')
  await StorageUtils.setItem('news', '@publications:x', '2')
  await StorageUtils.multiSet(paper, { '8080:layout': '3' })

  expect(await StorageUtils.multiGet('publications')).toEqual({ own: '1' })
  expect(await StorageUtils.multiGet(paper)).toEqual({ layout: '1', '8080:layout': '3' })
  expect(await StorageUtils.multiGet(`${paper}:8080`)).toEqual({ layout: '2' })
})

test('a failing store looks empty', async () => {
  await StorageUtils.setItem('fonts', 'regular', 'Serif')
  vi.spyOn(keyValueStore, 'get').mockRejectedValue(new Error('broken'))
  vi.spyOn(keyValueStore, 'set').mockRejectedValue(new Error('broken'))
  expect(await StorageUtils.getItem('fonts', 'regular')).toBe('')
  // Must resolve although `set` rejects. The old text stays, and `multiGet` still reaches it
  // because `getMany` is not replaced.
  await StorageUtils.setItem('fonts', 'regular', 'Sans')
  // One unreadable value makes the whole record empty.
  expect(await StorageUtils.multiGet('fonts', text => JSON.parse(text))).toEqual({})
})

// The writes are not awaited: the queue runs them in the order of the calls, before the reads. The
// key removed from the standard set survives in `userSettings`, and the number 1 is read back as a
// text.
test('callers that use different sets of preferences at once do not mix them up', async () => {
  StorageUtils.setItemInDefaultPreferences('userSettings', 'notificationEmail', 'demo@paper.example')
  StorageUtils.setItemInDefaultPreferences(undefined, 'IABTCF_gdprApplies', 1)
  StorageUtils.clearItemFromDefaultPreferences(undefined, 'notificationEmail')

  expect(
    await Promise.all([
      StorageUtils.getItemFromDefaultPreferences('userSettings', 'notificationEmail'),
      StorageUtils.getItemFromDefaultPreferences(undefined, 'IABTCF_gdprApplies'),
      StorageUtils.getItemFromDefaultPreferences('userSettings', 'IABTCF_gdprApplies'),
    ]),
  ).toEqual(['demo@paper.example', '1', undefined])
})

test('a failure in one set of preferences does not hold up the next caller', async () => {
  // Only the first write fails, and the next one reaches the real method. The queue goes on
  // because a failed task still resolves.
  vi.spyOn(preferences, 'set').mockRejectedValueOnce(new Error('broken'))
  StorageUtils.setItemInDefaultPreferences('userSettings', 'key', 'lost')
  await StorageUtils.setItemInDefaultPreferences('userSettings', 'key', 'kept')
  expect(await StorageUtils.getItemFromDefaultPreferences('userSettings', 'key')).toBe('kept')
})
