/** Texts under keys. Operations take effect in the order of the calls, also when nobody waits for them. */
import { createStore, delMany, get, keys, promisifyRequest, setMany } from 'idb-keyval'

export interface KeyValueStore {
  keys(): Promise<string[]>
  /** undefined when nothing is stored, which differs from the empty text. */
  get(key: string): Promise<string | undefined>
  set(key: string, value: string): Promise<void>
  remove(key: string): Promise<void>
  /** Each batch is one transaction. */
  getMany(keys: readonly string[]): Promise<[key: string, value: string | undefined][]>
  setMany(entries: readonly (readonly [key: string, value: string])[]): Promise<void>
  removeMany(keys: readonly string[]): Promise<void>
}

const area = createStore('key-value-store', 'texts')

export const keyValueStore: KeyValueStore = {
  keys: () => keys(area),
  get: key => get(key, area),
  set: (key, value) => change(store => store.put(value, key)),
  remove: key => change(store => store.delete(key)),
  getMany: wanted => area('readonly', store => readMany(store, wanted)),
  setMany: entries => setMany(entries as [string, string][], area),
  removeMany: unwanted => delMany([...unwanted], area),
}

/** Nothing else is to follow: without that word the browser drops what a page that ends has written last. */
function change(write: (store: IDBObjectStore) => unknown): Promise<void> {
  return area('readwrite', store => {
    write(store)
    store.transaction.commit()
    return promisifyRequest(store.transaction)
  })
}

/** Keys of one namespace lie side by side: reading their whole range takes a third of the time of many small reads. */
async function readMany(
  store: IDBObjectStore,
  wanted: readonly string[],
): Promise<[key: string, value: string | undefined][]> {
  const sorted = [...wanted].sort()
  const [first, last] = [sorted[0], sorted.at(-1)]
  if (first === undefined || last === undefined) return []
  const range = IDBKeyRange.bound(first, last)
  const between = await promisifyRequest(store.count(range))
  if (between > 2 * wanted.length) {
    return Promise.all(wanted.map(async key => [key, await promisifyRequest(store.get(key))]))
  }
  const [keys, values] = await Promise.all([
    promisifyRequest(store.getAllKeys(range)),
    promisifyRequest(store.getAll(range)),
  ])
  const found = new Map(keys.map((key, index) => [key, values[index]]))
  return wanted.map(key => [key, found.get(key)])
}
