/*
 * Checks the store of texts against the browser's IndexedDB: the order of calls that nobody waits
 * for, batches, which texts are read together, and what holds after a failed write. A failure is
 * made by letting the next `put` throw once. The store then drops its copy in memory, so the next
 * question reads the database anew, and a spy on `getAll` shows what that read brought in. The
 * tests share one store and don't empty it, so each first writes the texts it relies on.
 */
import { expect, test, vi } from 'vitest'
import { keyValueStore } from './KeyValueStore.ts'

test('calls take effect in their order, also when nobody waits', async () => {
  keyValueStore.set('font', 'small')
  // Reads and changes hang on the same promise of the copy and run in the order in which they were
  // attached: this one sees 'small' before the removal below is applied.
  const first = keyValueStore.get('font')
  keyValueStore.remove('font')
  const second = keyValueStore.get('font')
  keyValueStore.setMany([['font', 'large']])
  expect([await first, await second, await keyValueStore.get('font')]).toEqual(['small', undefined, 'large'])
})

test.each([
  ['few', 0],
  ['many', 20],
])('batches answer in the order asked, with %s other keys between', async (_, others) => {
  await keyValueStore.setMany([
    ['@fonts:bold', 'B'],
    ['@fonts:regular', ''],
    ['@paper_fonts:bold', 'P'],
    ...Array.from({ length: others }, (_, index) => [`@fonts:face${index}`, 'F'] as const),
  ])
  // The answer follows the question, not the order of the keys, and tells an empty text from a
  // missing one.
  expect(await keyValueStore.getMany(['@fonts:regular', '@fonts:light', '@fonts:bold'])).toEqual([
    ['@fonts:regular', ''],
    ['@fonts:light', undefined],
    ['@fonts:bold', 'B'],
  ])
})

test('a batch of removals takes exactly the listed keys', async () => {
  await keyValueStore.setMany([
    ['@login:user', '1'],
    ['@login:user2', '2'],
    ['@login:time', '3'],
  ])
  await keyValueStore.removeMany(['@login:user', '@login:time', '@login:missing'])
  const left = await keyValueStore.keys()
  expect(left.filter(key => key.startsWith('@login'))).toEqual(['@login:user2'])
})

test('texts that are read alone cost the others nothing', async () => {
  await keyValueStore.set('#setup:large', 'a=1')
  const getAll = vi.spyOn(IDBObjectStore.prototype, 'getAll')
  // What couldn't be written has all others read anew.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new Error('The device is full')
  })
  await keyValueStore.set('font', 'large').catch(() => {})
  expect(await keyValueStore.keys()).not.toContain('#setup:large')
  // `keys` has waited for this request, so its result can be read without another wait.
  const read = getAll.mock.results[0]?.value as IDBRequest<string[]>
  expect(read.result).not.toContain('a=1')
  expect(await keyValueStore.get('#setup:large')).toBe('a=1')
})

test('a text that could not be written does not count as stored', async () => {
  await keyValueStore.set('font', 'small')
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new Error('The device is full')
  })
  // Where a copy is in memory, it holds 'large' before the write has failed. Only because the
  // failure drops it does the next `get` find 'small'.
  await expect(keyValueStore.set('font', 'large')).rejects.toThrow('full')
  expect(await keyValueStore.get('font')).toBe('small')
})

test('who asks while a long text can’t be written gets the one before', async () => {
  await keyValueStore.set('news', 'short')
  // Loads the copy, so that the change below is applied to it at once.
  await keyValueStore.keys()
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new Error('The device is full')
  })
  // At 20,000 characters the text is over the limit of 1000, so the copy holds `null` for it.
  // `get` then finds nothing in the place apart and falls back to what lies under the name itself:
  // 'short'.
  keyValueStore.set('news', 'x'.repeat(20_000)).catch(() => {})
  expect(await keyValueStore.get('news')).toBe('short')
})

test('no start reads long texts, and none that no reader has is stored', async () => {
  const long = 'x'.repeat(20_000)
  await keyValueStore.setMany([
    ['font', 'small'],
    ['news', long],
  ])
  // Both refusals come before anything is written, so `news` keeps its 20,000 characters: here the
  // text is over 5,000,000, below the name is over 1000.
  await expect(keyValueStore.set('news', 'x'.repeat(6_000_000))).rejects.toThrow('too long')
  await expect(keyValueStore.set(long, 'small')).rejects.toThrow('too long')
  const getAll = vi.spyOn(IDBObjectStore.prototype, 'getAll')
  expect(await keyValueStore.getMany(['news', 'font'])).toEqual([
    ['news', long],
    ['font', 'small'],
  ])
  // What couldn't be written has all others read anew.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new Error('The device is full')
  })
  await keyValueStore.set('font', 'large').catch(() => {})
  expect(await keyValueStore.get('news')).toBe(long)
  const read = getAll.mock.results[0]?.value as IDBRequest<string[]>
  // The long text lies under a name that the common read leaves out; under `news` that read finds
  // `null`.
  expect(read.result).not.toContain(long)

  await keyValueStore.remove('news')
  expect(await keyValueStore.get('news')).toBeUndefined()
})
