/** Texts under keys. Operations take effect in the order of the calls, also when nobody waits for them. */
import { createStore, promisifyRequest } from 'idb-keyval'

/** Texts whose keys begin with it are read one by one, when somebody asks for them. All others are read together. */
export const READ_ALONE = '#'

export interface KeyValueStore {
  /** But of those that are read alone. */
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

/**
 * All that is stored, read at the first question: a start asks for one text after the other, and would wait for the
 * browser's database each time. Nobody but this window writes there.
 */
let copy: Promise<Map<string, string>> | undefined

export const keyValueStore: KeyValueStore = {
  keys: async () => [...(await stored()).keys()],
  get: async key =>
    isReadAlone(key)
      ? area('readonly', store => promisifyRequest<string | undefined>(store.get(key)))
      : (await stored()).get(key),
  set: (key, value) => keyValueStore.setMany([[key, value]]),
  remove: key => keyValueStore.removeMany([key]),
  getMany: async wanted => {
    const texts = await stored()
    return wanted.map(key => [key, texts.get(key)])
  },
  setMany: entries =>
    change(
      store => {
        for (const [key, value] of entries) store.put(value, key)
      },
      texts => {
        for (const [key, value] of entries) if (!isReadAlone(key)) texts.set(key, value)
      },
    ),
  removeMany: unwanted =>
    change(
      store => {
        for (const key of unwanted) store.delete(key)
      },
      texts => {
        for (const key of unwanted) texts.delete(key)
      },
    ),
}

const isReadAlone = (key: string) => key.startsWith(READ_ALONE)

function stored(): Promise<Map<string, string>> {
  if (!copy) {
    copy = area('readonly', readAll)
    copy.catch(forget)
  }
  return copy
}

async function readAll(store: IDBObjectStore): Promise<Map<string, string>> {
  const behindThose = IDBKeyRange.lowerBound(`${READ_ALONE}\uffff`)
  const [keys, values] = await Promise.all([
    promisifyRequest(store.getAllKeys(behindThose)),
    promisifyRequest<string[]>(store.getAll(behindThose)),
  ])
  return new Map(values.map((value, index) => [String(keys[index]), value]))
}

/** What couldn't be read or written is looked up again. */
function forget(): void {
  copy = undefined
}

async function change(
  write: (store: IDBObjectStore) => void,
  apply: (texts: Map<string, string>) => void,
): Promise<void> {
  copy?.then(apply, () => {})
  try {
    await area('readwrite', store => {
      write(store)
      // Nothing else is to follow: without that word the browser drops what a page that ends has written last.
      store.transaction.commit()
      return promisifyRequest(store.transaction)
    })
  } catch (error) {
    forget()
    throw error
  }
}
