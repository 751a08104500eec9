/** The key table of paper setups, and their stored copies. */
import { StorageUtils } from '../utils/StorageUtils'
import { keys } from './settings/keys'

export class PaperSetupHelper {
  static readonly SP = { keys }

  static setItem(namespace: string, key: string, value: unknown): Promise<void> {
    return StorageUtils.setItem(namespace, key, value)
  }

  /** undefined when nothing is stored. */
  static getItem(namespace: string, key: string): Promise<string | undefined> {
    return StorageUtils.getItem(namespace, key)
  }
}
