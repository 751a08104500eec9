/*
 * Checks that secrets keep the order of the calls, are cleared by namespace and lie encrypted in
 * the database. The first two tests use only the store's own methods; the last opens the same
 * database beside it and looks at the raw records.
 */
import { createStore, entries } from 'idb-keyval'
import { expect, test } from 'vitest'
import { secureStore } from './SecureStore.ts'

test('calls take effect in their order, also when nobody waits', async () => {
  secureStore.set('login', 'smp_TOKEN', 'first')
  // Waits in the queue until the value before it is encrypted and written; otherwise it would
  // delete nothing and 'first' would stay.
  secureStore.remove('login', 'smp_TOKEN')
  const removed = secureStore.get('login', 'smp_TOKEN')
  secureStore.set('login', 'smp_TOKEN', 'second')
  expect([await removed, await secureStore.get('login', 'smp_TOKEN')]).toEqual([undefined, 'second'])
})

test('clearing a namespace leaves the others', async () => {
  await secureStore.set('login', 'smp_password', 'one')
  await secureStore.set('folivox', 'smp_password', 'two')
  await secureStore.clear('login')
  expect(await secureStore.get('login', 'smp_password')).toBeUndefined()
  expect(await secureStore.get('folivox', 'smp_password')).toBe('two')
})

test('neither the values nor the key can be read from the storage', async () => {
  await secureStore.set('login', 'smp_password', 'correct horse')
  const stored = await entries<IDBValidKey, unknown>(createStore('secure-store', 'secrets'))
  // The key lies among the values it encrypts and is told from them by its type.
  const keys = stored.map(([, value]) => value).filter(value => value instanceof CryptoKey)
  const sealed = stored.map(([, value]) => value).filter(value => !(value instanceof CryptoKey))
  expect(sealed.length).toBeGreaterThan(0)
  for (const { text } of sealed as { text: ArrayBuffer }[]) {
    // This decoding turns each byte into one character and fails on none, so a word left in plain
    // letters would show.
    expect(new TextDecoder('latin1').decode(text)).not.toContain('horse')
  }
  expect(keys).toHaveLength(1)
  // The key was generated as not extractable, which makes the browser refuse the export.
  await expect(crypto.subtle.exportKey('raw', keys[0] as CryptoKey)).rejects.toThrow()
})
