/**
 * Small values that outlive the app: texts under a namespace and a key. No operation reports a failure: callers take the
 * empty text, no value and an empty record alike for nothing stored, and fall back to their defaults.
 */
import { keyValueStore } from '../../host/storage/KeyValueStore'
import { preferences } from '../../host/storage/Preferences'

/**
 * A value is stored as "@namespace:key". Both can hold names from outside, and a namespace also the colons of a server's
 * address: so none is left in keys, and the last one always ends the namespace.
 */
const COLON = '%3A'

/** Selecting a set of preferences and acting on it belong together: no other caller may select between the two. */
let queue: Promise<unknown> = Promise.resolve()

export class StorageUtils {
  /** Sets of preferences are shared with the device and with outside packages; no name stands for the standard set. */
  static setItemInDefaultPreferences(set: string | undefined, key: string, value: unknown): Promise<void> {
    return inSet(set, () => preferences.set(key, value))
  }

  static async getItemFromDefaultPreferences(
    set: string | undefined,
    key: string | undefined,
  ): Promise<string | undefined> {
    if (!key) return ''
    return inSet(set, () => preferences.get(key), '')
  }

  static clearItemFromDefaultPreferences(set: string | undefined, key: string): Promise<void> {
    return inSet(set, () => preferences.remove(key))
  }

  static appendNameToKey(namespace: string, key: string): string {
    return prefixOf(namespace) + key.replaceAll(':', COLON)
  }

  /** Reading never undoes this: a reader parses the text itself. */
  static formatValue(value: unknown): string {
    return typeof value === 'object' ? JSON.stringify(value) : String(value)
  }

  static setItem(namespace: string, key: string, value: unknown): Promise<void> {
    return unfailing(() =>
      keyValueStore.set(StorageUtils.appendNameToKey(namespace, key), StorageUtils.formatValue(value)),
    )
  }

  /** All in one batch. */
  static multiSet(namespace: string, values: Record<string, unknown> | undefined): Promise<void> {
    return unfailing(() =>
      keyValueStore.setMany(
        Object.entries(values ?? {}).map(([key, value]) => [
          StorageUtils.appendNameToKey(namespace, key),
          StorageUtils.formatValue(value),
        ]),
      ),
    )
  }

  /** The whole namespace by key, each text as `editCallback` returns it. */
  static multiGet(namespace: string): Promise<Record<string, string>>
  static multiGet<Value>(
    namespace: string,
    editCallback: (text: string) => Value,
  ): Promise<Record<string, Value>>
  static async multiGet(namespace: string, editCallback: (text: string) => unknown = text => text) {
    return (await unfailing(async () => textsOf(await keysOf(namespace), editCallback))) ?? {}
  }

  /** Those that are stored; none after a failure. */
  static async getItems(namespace: string, names: readonly string[]): Promise<Record<string, string>> {
    const keys = names.map(name => StorageUtils.appendNameToKey(namespace, name))
    return (await unfailing(() => textsOf(keys, text => text))) ?? {}
  }

  /** undefined when nothing is stored, the empty text without a key or after a failure. */
  static async getItem(namespace: string, key: string | undefined): Promise<string | undefined> {
    if (!key) return ''
    return unfailing(() => keyValueStore.get(StorageUtils.appendNameToKey(namespace, key)), '')
  }

  static clear(namespace: string, key: string): Promise<void> {
    return unfailing(() => keyValueStore.remove(StorageUtils.appendNameToKey(namespace, key)))
  }

  static clearAll(namespace: string): Promise<void> {
    return unfailing(async () => keyValueStore.removeMany(await keysOf(namespace)))
  }

  static clearAllByKeys(namespace: string, keys: readonly string[]): Promise<void> {
    return unfailing(() =>
      keyValueStore.removeMany(keys.map(key => StorageUtils.appendNameToKey(namespace, key))),
    )
  }
}

const prefixOf = (namespace: string) => `@${namespace}:`

const endOfNamespace = (key: string) => key.lastIndexOf(':') + 1

/** Of the value that is stored under the key. */
export const nameIn = (key: string) => key.slice(endOfNamespace(key)).replaceAll(COLON, ':')

async function textsOf<Value>(
  keys: readonly string[],
  edit: (text: string) => Value,
): Promise<Record<string, Value>> {
  const stored = await keyValueStore.getMany(keys)
  return Object.fromEntries(
    stored.flatMap(([key, text]) => (text === undefined ? [] : [[nameIn(key), edit(text)]])),
  )
}

async function keysOf(namespace: string): Promise<string[]> {
  const keys = await keyValueStore.keys()
  return keys.filter(key => key.slice(0, endOfNamespace(key)) === prefixOf(namespace))
}

function inSet<Result>(set: string | undefined, act: () => Promise<Result>, onFailure?: Result) {
  const task = queue.then(() =>
    unfailing(async () => {
      await preferences.setName(set)
      return act()
    }, onFailure),
  )
  queue = task
  return task
}

async function unfailing<Result>(act: () => Promise<Result>, onFailure?: Result) {
  try {
    return await act()
  } catch {
    return onFailure
  }
}
