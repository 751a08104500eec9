/** Deletes stored issues over the reader's limit, also from the manager's memory. */
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { Logger } from '../../utils/Logger'
import type { LoadedIssues } from '../newspaper/LoadedIssues'
import { PurgeTask } from './PurgeTask'

/** Whether anything had to go. The open issue stays. On a full device `places` are for issues that are still to come. */
export async function makeRoom(
  manager: LoadedIssues,
  places = 0,
  openIssue: NewspaperIssue | undefined = manager.getCurrentNewspaper(),
): Promise<boolean> {
  const purge = new PurgeTask(openIssue)
  await purge.purge(places).catch(error => Logger.warn('Old issues can’t be deleted:', error))
  const deleted = purge.getDeletedNewspapers()
  for (const newspaper of deleted) manager.removeNewspaper(newspaper)
  return deleted.length > 0
}
