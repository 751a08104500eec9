/** The reader's app-wide preferences by their keys. Others keep values of their own beside them. */
import { getActivePSetup } from '../../config/loadedSetups'
import { preferencesClass } from '../Preferences'
import { UserSettingsHelper } from '../UserSettingsHelper'
import { keys } from './keys'
import { userPreferences } from './preferences'

export class UserValues extends preferencesClass(
  () => userPreferences,
  () => UserSettingsHelper,
) {
  /** From the store; the empty text counts as nothing. */
  async getValue(key: string): Promise<string | undefined> {
    return (await UserSettingsHelper.getItem(key)) || undefined
  }

  /** Fields keep their values until the next start. */
  setValue(key: string, value: unknown): Promise<void> {
    return UserSettingsHelper.setItem(key, value)
  }

  // For the paper that is open

  getPaperDependentValue(key: string): Promise<string | undefined> {
    return this.getValue(paperKey(key))
  }

  setPaperDependentValue(key: string, value: unknown): Promise<void> {
    return this.setValue(paperKey(key), value)
  }

  resetPaperDependentValue(key: string): Promise<void> {
    return UserSettingsHelper.removeItem(paperKey(key))
  }

  // The device's number, under which the paper's server knows it

  getMachineId(): Promise<string | undefined> {
    return this.getValue(keys.machineId)
  }

  setMachineId(machineId: string): Promise<void> {
    return this.setValue(keys.machineId, machineId)
  }
}

function paperKey(key: string): string {
  return `${key}_${getActivePSetup().paper}`
}
