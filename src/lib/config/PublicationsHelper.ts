/** Where publications are stored: each under its paper setup's name, strangers' with their server, and which of them is open. */
import { StorageUtils } from '../utils/StorageUtils'
import { originOf } from '../utils/trustedServer'
import type { Publication } from './Publication'

export class PublicationsHelper {
  static readonly SP = { name: 'publications', keys: { current: 'currentPublication' } } as const

  /** Links name papers as they like: none lies where the name of the open one is. */
  static keyOf({ psetup, machine, stranger }: Publication): string {
    if (stranger) return `${psetup}@${originOf(machine) ?? ''}`
    return psetup === PublicationsHelper.SP.keys.current ? `@${psetup}` : psetup
  }

  static getAllItems(): Promise<Record<string, string>> {
    return StorageUtils.multiGet(PublicationsHelper.SP.name)
  }

  /** undefined when nothing is stored. */
  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(PublicationsHelper.SP.name, key)
  }

  static setItem(key: string, value: string): Promise<void> {
    return StorageUtils.setItem(PublicationsHelper.SP.name, key, value)
  }

  static removeItem(key: string): Promise<void> {
    return StorageUtils.clear(PublicationsHelper.SP.name, key)
  }
}
