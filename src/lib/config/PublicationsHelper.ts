/** Where publications are stored: each under its paper setup's name, and which of them is open. */
import { StorageUtils } from '../utils/StorageUtils'

export class PublicationsHelper {
  static readonly SP = { name: 'publications', keys: { current: 'currentPublication' } } as const

  /** Links name papers as they like: none lies where the name of the open one is. */
  static keyOf(pSetup: string): string {
    return pSetup === PublicationsHelper.SP.keys.current ? `@${pSetup}` : pSetup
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
