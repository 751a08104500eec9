/** Where the reader's answer to the consent page lies. */
import { StorageUtils } from '../../utils/StorageUtils'

export class IubendaHelper {
  static readonly SP = {
    name: 'iubenda',
    keys: {
      preference: 'preference',
      /** "1": the reader's data may not be sold. */
      ccpaOptOut: 'ccpaOptOut',
      /** When the page last said nothing, in milliseconds since 1970. */
      silence: 'silence',
      // Only earlier versions of the app kept them here
      tcData: 'tcData',
      uspData: 'uspData',
    },
  } as const

  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(IubendaHelper.SP.name, key)
  }
  static setItem(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItem(IubendaHelper.SP.name, key, value)
  }
  static clearItem(key: string): Promise<void> {
    return StorageUtils.clear(IubendaHelper.SP.name, key)
  }
}
