/** How readers delete their downloaded issues and, if they want, their login and preferences. */
import { CustomAlert } from '../../lib/core/CustomAlert'
import { EventRegister } from '../../lib/core/EventRegister'
import { loadParts } from '../../lib/core/paperParts'
import { getActivePSetup, getFolivoxConfig, strings } from '../../lib/core/Services'
import { Toast } from '../../lib/core/Toast'
import { TranslationManager } from '../../lib/issues/translation/TranslationManager'
import { FolivoxDatabasesManager } from '../../lib/store/FolivoxDatabasesManager'
import { LoginManager } from '../../lib/user/LoginManager'
import { Logger } from '../../lib/utils/Logger'

/** What callers get who stop at the first question. */
const CANCELLED = 'Interrupped by user'

/** Whether the reader wants the latest issue downloaded now. Fails when he cancels: then everything is as it was. */
export async function optionspageDeleteProcess(): Promise<boolean> {
  const { isKXB } = getActivePSetup()
  let areIssuesDeleted = false
  const isWanted = await askTo(strings('msg_delete_db'), async () => {
    areIssuesDeleted = await deleteData()
  })
  if (!isWanted) throw new Error(CANCELLED)
  try {
    if (!areIssuesDeleted) Toast.show(strings('system_error'))
    const areSettingsCleared = await askTo(strings('msg_delete_localstorage'), deleteUserInfo).catch(
      error => {
        Logger.warn('The personal settings can’t be cleared:', error)
        Toast.show(strings('system_error'))
        return false
      },
    )
    if (!areIssuesDeleted) return false
    if (!isKXB) return await askTo(strings('msg_reload_publication'))
    await showTo(strings(areSettingsCleared ? 'msg_operation_completed' : 'msg_ok_delete_db'))
  } catch (error) {
    Logger.warn('The clearing came to no end:', error)
  }
  return false
}

/** True for OK, once the work is done. Fails as the work does. */
export function askTo(message: string, doFunction?: () => Promise<unknown>): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const agree = async () => {
      await doFunction?.()
      return true
    }
    const buttons = [
      { text: strings('btn_cancel'), onPress: () => resolve(false) },
      { text: strings('btn_ok'), onPress: () => void agree().then(resolve, reject) },
    ]
    CustomAlert.alert('', message, buttons, { cancelable: false })
  })
}

/** Deletes all stored issues. Never fails, but tells whether they are gone: what can't be deleted stays. */
export async function deleteData(): Promise<boolean> {
  try {
    await askScreenToLetGo()
    await FolivoxDatabasesManager.resetDatabase()
    await FolivoxDatabasesManager.deleteNewspaperDirectory()
    await FolivoxDatabasesManager.makeNewspaperDirectory()
    TranslationManager.resetAllTranslations()
    return true
  } catch (error) {
    Logger.warn('The stored issues can’t be deleted:', error)
    return false
  }
}

/** The passwords that the options page had the app keep lie with the preferences, and go with them. */
async function deleteUserInfo(): Promise<void> {
  await LoginManager.clearAll()
  await getFolivoxConfig().reset()
  // The theme was the reader's choice, and the stored buttons have gone.
  await loadParts(getActivePSetup(), ['preferences'])
}

/** Ends when the notice closes, however that happens. */
function showTo(message: string): Promise<void> {
  return new Promise(resolve => {
    CustomAlert.alert('', message, [{ text: strings('btn_ok'), onPress: resolve }], { onDismiss: resolve })
  })
}

/** Without the screen there is nobody to wait for. */
async function askScreenToLetGo(): Promise<void> {
  if (!EventRegister.hasListeners('FOLIVOX_ON_CLEAR_STORAGE')) return
  await new Promise<void>((resolve, reject) => {
    EventRegister.emit('FOLIVOX_ON_CLEAR_STORAGE', { onFinish: resolve, onError: reject })
  })
}
