/** Texts under keys. Operations take effect in the order of the calls, also when nobody waits for them. */
import { createStore, promisifyRequest } from 'idb-keyval'

/** Texts whose keys begin with it are read one by one, when somebody asks for them. All others are read together. */
export const READ_ALONE = '#'

/**
 * Characters. No start reads longer texts, whatever they are: they lie apart, and `null` stands in their place. Strangers'
 * servers can send texts of any length; none that the app needs comes near the second limit, and beyond it none is stored.
 * Nor is one under a name that is long itself: each start reads all names.
 */
const LONG = 1000
const LONGEST = 5_000_000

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
let copy: Promise<Texts> | undefined

type Texts = Map<string, string | null>

export const keyValueStore: KeyValueStore = {
  keys: async () => [...(await stored()).keys()],
  get: async key => (isReadAlone(key) ? readAlone(key) : textIn(await stored(), key)),
  set: (key, value) => keyValueStore.setMany([[key, value]]),
  remove: key => keyValueStore.removeMany([key]),
  getMany: async wanted => {
    const texts = await stored()
    return Promise.all(wanted.map(async key => [key, await textIn(texts, key)]))
  },
  setMany: async entries => {
    const [tooLong] = entries.find(([key, value]) => !isReadAlone(key) && isTooLong(key, value)) ?? []
    if (tooLong) throw new Error(`The text ${tooLong.slice(0, LONG)} or its name is too long to be stored`)
    const shared = entries.map(([key, value]) => [key, isLong(key, value) ? null : value] as const)
    await change(
      store => {
        for (const [key, value] of shared) store.put(value, key)
        for (const [key, value] of entries) {
          if (isLong(key, value)) store.put(value, apart(key))
          else store.delete(apart(key))
        }
      },
      texts => {
        for (const [key, value] of shared) if (!isReadAlone(key)) texts.set(key, value)
      },
    )
  },
  removeMany: unwanted =>
    change(
      store => {
        for (const key of unwanted.flatMap(key => [key, apart(key)])) store.delete(key)
      },
      texts => {
        for (const key of unwanted) texts.delete(key)
      },
    ),
}

const isReadAlone = (key: string) => key.startsWith(READ_ALONE)
const isLong = (key: string, text: string) => !isReadAlone(key) && text.length > LONG
const isTooLong = (key: string, text: string) => key.length > LONG || text.length > LONGEST
const apart = (key: string) => `${READ_ALONE}long:${key}`

function readAlone(key: string): Promise<string | undefined> {
  return area('readonly', store => promisifyRequest<string | undefined>(store.get(key)))
}

async function textIn(texts: Texts, key: string): Promise<string | undefined> {
  const text = texts.get(key)
  if (text !== null) return text
  // There is none once the text has changed, nor where it couldn't be stored.
  return (await readAlone(apart(key))) ?? (await readAlone(key)) ?? undefined
}

function stored(): Promise<Texts> {
  if (!copy) {
    copy = area('readonly', readAll)
    copy.catch(forget)
  }
  return copy
}

async function readAll(store: IDBObjectStore): Promise<Texts> {
  const behindThose = IDBKeyRange.lowerBound(`${READ_ALONE}\uffff`)
  const [keys, values] = await Promise.all([
    promisifyRequest(store.getAllKeys(behindThose)),
    promisifyRequest<(string | null)[]>(store.getAll(behindThose)),
  ])
  return new Map(values.map((value, index) => [String(keys[index]), value]))
}

/** What couldn't be read or written is looked up again. */
function forget(): void {
  copy = undefined
}

async function change(write: (store: IDBObjectStore) => void, apply: (texts: Texts) => void): Promise<void> {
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
