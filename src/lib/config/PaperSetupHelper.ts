/** The key table of paper setups, and their stored copies. */
import { StorageUtils } from '../utils/StorageUtils'
import { keys } from './settings/keys'
import { setupCopies } from './setupCopies'

export class PaperSetupHelper {
  static readonly SP = { keys }

  static setItem(name: string, key: string, value: unknown): Promise<void> {
    return setupCopies.change(name, { [key]: StorageUtils.formatValue(value) })
  }

  /** undefined when nothing is stored. */
  static async getItem(name: string, key: string): Promise<string | undefined> {
    return (await setupCopies.get(name))[key]
  }
}
