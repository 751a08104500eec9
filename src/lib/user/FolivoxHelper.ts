/** Where the printed edition's preferences are stored. Passwords lie apart: see `secrets`. */
import { StorageUtils } from '../utils/StorageUtils'
import { keys, paper, values } from './folivox/keys'

export class FolivoxHelper {
  static readonly SP = { name: 'folivox', keys, values, paper } as const

  /** undefined when nothing is stored. */
  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(FolivoxHelper.SP.name, key)
  }

  /** Those that are stored. */
  static getItems(keys: readonly string[]): Promise<Record<string, string>> {
    return StorageUtils.getItems(FolivoxHelper.SP.name, keys)
  }

  static setItem(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItem(FolivoxHelper.SP.name, key, value)
  }

  static removeItem(key: string): Promise<void> {
    return StorageUtils.clear(FolivoxHelper.SP.name, key)
  }

  static clearAll(): Promise<void> {
    return StorageUtils.clearAll(FolivoxHelper.SP.name)
  }
}
