import { messageOf } from '../../lib/utils/messageOf'
import type { Edition } from '../editions/Edition'
import { EditionsHelper } from '../editions/EditionsHelper'
import { addUnlistedIssues } from '../editions/unlistedIssues'
import { LiveConfig } from '../settings/LiveConfig'
import { log } from '../utils/log'

/** Adds the issues that only the device has, and marks all that lie there. New answers of the server know of neither. */
export async function markSavedIssues(editions: Edition[]): Promise<void> {
  const getSavedIssues = LiveConfig.getSavedIssues()
  if (typeof getSavedIssues !== 'function') return
  try {
    const saved = await getSavedIssues()
    log.log('Saved issues:', saved)
    addUnlistedIssues(editions, saved)
    EditionsHelper.updateDownloadIssues(editions, saved)
  } catch (error) {
    log.warning(messageOf(error))
  }
}
