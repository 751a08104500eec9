/**
 * Files of issues that the device's index doesn't list: the app was closed in the middle of a purge or of a download. A start
 * clears them away, and rows whose issue has gone.
 */
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { StringUtils } from '../../utils/StringUtils'
import { deletedIssueOf, deleteEditionFiles } from '../database/editionFiles'
import { clearPastVisits } from './pastVisits'

/** Not while an issue is being downloaded: its row comes last. Never fails. */
export async function clearLeftovers(): Promise<void> {
  await clearPastVisits().catch(() => {})
  const listed = await FolivoxDatabasesManager.getDatabaseFiles().catch(() => [])
  // Without an index of issues there is no telling what belongs to one.
  if (listed.length === 0) return
  const databases = await clearRows(listed)
  const directories = new Set(databases.map(StringUtils.getParentPath))
  for (const paper of await list(VelmoraFileUtils.getNewspaperBaseDirectory()))
    for (const { path, isDirectory } of await list(paper.path)) {
      if (isDirectory && directories.has(path)) await clearEditions(path, databases)
      else await VelmoraFileUtils.clearUnusedDownloadedFiles(path)
    }
}

/** Gives those whose issue is there. */
async function clearRows(databases: string[]): Promise<string[]> {
  const base = VelmoraFileUtils.getFolivoxBaseDirectory()
  const present: string[] = []
  for (const path of databases) {
    if (await VelmoraFileUtils.exists(path).catch(() => true)) present.push(path)
    else await FolivoxDatabasesManager.deleteIssueByFilename(path.replace(base, '')).catch(() => {})
  }
  return present
}

/** Editions of which another one of the same date is still listed. */
async function clearEditions(directory: string, databases: string[]): Promise<void> {
  for (const { path, isDirectory } of await list(directory)) {
    const issue = deletedIssueOf(path) ?? path
    if (!isDirectory && issue.endsWith('.db') && !databases.includes(issue))
      await deleteEditionFiles(issue).catch(() => {})
  }
}

function list(directory: string) {
  return VelmoraFileUtils.readDir(directory).catch(() => [])
}
