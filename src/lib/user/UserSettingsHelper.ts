/** Where the reader's app-wide preferences are stored; one of them among the device's own preferences. */
import { StorageUtils } from '../utils/StorageUtils'
import { keys, values } from './settings/keys'

/**
 * Callers give only a key, since each method adds the store's name from SP itself. Values written
 * through the default-preferences methods are read and cleared through that same group, as
 * UserConfig does for the notification e-mail.
 */
export class UserSettingsHelper {
  static readonly SP = { name: 'userSettings', keys, values } as const

  /** undefined when nothing is stored. */
  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(UserSettingsHelper.SP.name, key)
  }

  /** Those that are stored. */
  static getItems(keys: readonly string[]): Promise<Record<string, string>> {
    return StorageUtils.getItems(UserSettingsHelper.SP.name, keys)
  }

  /**
   * Whatever type goes in, getItem gives text back, so a caller parses numbers and lists itself.
   */
  static setItem(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItem(UserSettingsHelper.SP.name, key, value)
  }

  /**
   * Touches storage only: a field of UserConfig that holds the same preference has to be reset by
   * the caller.
   */
  static removeItem(key: string): Promise<void> {
    return StorageUtils.clear(UserSettingsHelper.SP.name, key)
  }

  static getStandardUserDefaultsValue(key: string): Promise<string | undefined> {
    return StorageUtils.getItemFromDefaultPreferences(UserSettingsHelper.SP.name, key)
  }

  static setStandardUserDefaultsValue(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItemInDefaultPreferences(UserSettingsHelper.SP.name, key, value)
  }

  static clearItemFromDefaultPreferences(key: string): Promise<void> {
    return StorageUtils.clearItemFromDefaultPreferences(UserSettingsHelper.SP.name, key)
  }

  /**
   * Stores the id it is given; UserConfig.toggleLayout has already picked the next one. The write
   * is not returned, so a caller cannot wait for it.
   */
  static toggleLayout(newLayout: string): void {
    UserSettingsHelper.setItem(keys.startup_layout_override, newLayout)
  }
}
