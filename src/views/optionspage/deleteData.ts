/** Deletes all stored issues. Never fails: what can't be deleted stays. */
import { EventRegister } from '../../lib/core/EventRegister'
import { FolivoxDatabasesManager } from '../../lib/store/FolivoxDatabasesManager'
import { TranslationManager } from '../folivox/article/TranslationManager'

export async function deleteData(): Promise<void> {
  try {
    await askScreenToLetGo()
    await FolivoxDatabasesManager.resetDatabase()
    await FolivoxDatabasesManager.deleteNewspaperDirectory()
    await FolivoxDatabasesManager.makeNewspaperDirectory()
    TranslationManager.resetAllTranslations()
  } catch {
    // The e-paper screen needs its issue.
  }
}

/** Without the screen there is nobody to wait for. */
async function askScreenToLetGo(): Promise<void> {
  if (!EventRegister.hasListeners('FOLIVOX_ON_CLEAR_STORAGE')) return
  await new Promise<void>((resolve, reject) => {
    EventRegister.emit('FOLIVOX_ON_CLEAR_STORAGE', { onFinish: resolve, onError: reject })
  })
}
