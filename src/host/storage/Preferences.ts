/** Named sets of preferences that the device itself and outside packages read and write too. */
import { createStore, del, get, set } from 'idb-keyval'
import { clearGroup } from './clearGroup.ts'

export interface Preferences {
  /** Chooses the set that the other operations act on; none for the standard set. The choice is shared by all callers. */
  setName(name?: string): Promise<void>
  get(key: string): Promise<string | undefined>
  /** Kept as text: a number or flag in its plain form, a record as JSON. */
  set(key: string, value: unknown): Promise<void>
  remove(key: string): Promise<void>
  clearAll(): Promise<void>
}

const area = createStore('preferences', 'sets')
const STANDARD_SET = ''
let selected = STANDARD_SET

export const preferences: Preferences = {
  setName: async name => {
    selected = name ?? STANDARD_SET
  },
  get: key => get([selected, key], area),
  set: (key, value) => set([selected, key], typeof value === 'string' ? value : JSON.stringify(value), area),
  remove: key => del([selected, key], area),
  clearAll: () => clearGroup(area, selected),
}
