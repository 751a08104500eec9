/** Texts under keys. Operations take effect in the order of the calls, also when nobody waits for them. */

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
