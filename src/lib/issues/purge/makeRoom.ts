/** Deletes stored issues, also from the manager's memory: those over the reader's limit, and the oldest one on a full device. */
import { isVisited } from '../../config/loadedSetups'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { Logger } from '../../utils/Logger'
import { StorageUtils } from '../../utils/StorageUtils'
import type { LoadedIssues } from '../newspaper/LoadedIssues'
import { PurgeTask } from './PurgeTask'

/** The date of the last issue for which another one has gone. */
const [DEVICE, LAST_WANTED] = ['fullDevice', 'lastWanted']

/** Whether anything had to go. The open issue stays. On a full device `wanted` is the date of one that needs room. */
export async function makeRoom(
  manager: LoadedIssues,
  wanted?: string,
  openIssue: NewspaperIssue | undefined = manager.getCurrentNewspaper(),
): Promise<boolean> {
  return deletes(manager, openIssue, purge => purge.purge(wanted))
}

async function deletes(
  manager: LoadedIssues,
  openIssue: NewspaperIssue | undefined,
  choose: (purge: PurgeTask) => Promise<unknown>,
): Promise<boolean> {
  const purge = new PurgeTask(openIssue)
  await choose(purge).catch(error => Logger.warn('Old issues can’t be deleted:', error))
  const deleted = purge.getDeletedNewspapers()
  for (const newspaper of deleted) manager.removeNewspaper(newspaper)
  return deleted.length > 0
}

/**
 * For an issue that finds no room: whether another attempt may find some. On some devices no deletion helps, and the reader
 * would lose one issue after the other. So the next one goes only for a newer issue, or when something has found room since.
 */
export async function makeWay(
  manager: LoadedIssues,
  wanted: string,
  openIssue: NewspaperIssue | undefined = manager.getCurrentNewspaper(),
): Promise<boolean> {
  const isForVisit = isVisited(manager.setup)
  if (await deletes(manager, openIssue, purge => purge.purgeVisited(isForVisit))) return true
  if (isForVisit) return false
  const last = (await StorageUtils.getItem(DEVICE, LAST_WANTED)) ?? ''
  if (wanted <= last) return false
  await StorageUtils.setItem(DEVICE, LAST_WANTED, wanted)
  // Where not even this finds room, no issue would make enough.
  const isKept = (await StorageUtils.getItem(DEVICE, LAST_WANTED)) === wanted
  return isKept && makeRoom(manager, wanted, openIssue)
}

/** A new issue can be opened, or has come whole; or the reader was told to make some, and tries again. */
export function noteRoom(): Promise<void> {
  return StorageUtils.clear(DEVICE, LAST_WANTED)
}
