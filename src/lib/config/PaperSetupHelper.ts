/** The key table of paper setups, and their stored copies. */
import { StorageUtils } from '../utils/StorageUtils'
import { paperCopies } from './paperCopies'
import { keys } from './settings/keys'

export class PaperSetupHelper {
  static readonly SP = { keys }

  static setItem(name: string, key: string, value: unknown): Promise<void> {
    return paperCopies.setup.change(name, { [key]: StorageUtils.formatValue(value) })
  }

  /** undefined when nothing is stored. */
  static async getItem(name: string, key: string): Promise<string | undefined> {
    return (await paperCopies.setup.get<string>(name))[key]
  }
}
