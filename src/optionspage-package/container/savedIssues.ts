import { messageOf } from '../../lib/utils/messageOf'
import type { Edition } from '../editions/Edition'
import { EditionsHelper } from '../editions/EditionsHelper'
import { addUnlistedIssues } from '../editions/unlistedIssues'
import { LiveConfig } from '../settings/LiveConfig'
import { log } from '../utils/log'

/** Marks the issues that lie on the device. New answers of the server come without these marks. */
export async function markSavedIssues(editions: Edition[], isListOld = false): Promise<void> {
  const getSavedIssues = LiveConfig.getSavedIssues()
  if (typeof getSavedIssues !== 'function') return
  try {
    const saved = await getSavedIssues()
    log.log('Saved issues:', saved)
    if (isListOld) addUnlistedIssues(editions, saved)
    EditionsHelper.updateDownloadIssues(editions, saved)
  } catch (error) {
    log.warning(messageOf(error))
  }
}
