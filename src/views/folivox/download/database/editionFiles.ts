/**
 * What a stored edition has on the device: its database, and beside that a folder for each page. Editions of the same date
 * lie in one directory, and can have pages in common.
 */
import { Database } from '../../../../lib/store/Database'
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { FileUtils } from '../../../../lib/utils/FileUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { isFileName, pathBelow } from '../../../../lib/utils/safePaths'
import { FolivoxEditionsManager } from './FolivoxEditionsManager'

/** None for a page whose name is no folder's: it could be the directory of all pages. */
export function getPageFolder(dbFilename: string, page: Page): string | undefined {
  const name = page.getFilename()
  return isFileName(name) ? pathBelow(StringUtils.getParentPath(dbFilename), name) : undefined
}

/** Of all pages that these databases list. One that can't be read lists none. */
export async function getPageFolders(dbFilenames: readonly string[]): Promise<Set<string>> {
  const folders = new Set<string>()
  for (const dbFilename of dbFilenames) {
    const editionsManager = new FolivoxEditionsManager()
    editionsManager.initDatabase(dbFilename)
    for (const page of await editionsManager.getPages()) {
      const folder = getPageFolder(dbFilename, page)
      if (folder) folders.add(folder)
    }
    await editionsManager.closeDatabase()
  }
  return folders
}

/** But for those that another edition of the same paper and date needs. What can't be deleted stays, here and below. */
export async function deletePageFolders(issue: NewspaperIssue, folders: Iterable<string>): Promise<void> {
  const foldersInUse = await getPageFolders(await getDatabasesOfOthers(issue))
  await FileUtils.clearUnusedDownloadedFiles(...[...folders].filter(folder => !foldersInUse.has(folder)))
}

/** The database and the folders of its pages. */
export async function deleteEditionFiles(issue: NewspaperIssue): Promise<void> {
  const folders = await getPageFolders([issue.dbFilename])
  await new Database(issue.dbFilename).delete()
  await deletePageFolders(issue, folders)
}

async function getDatabasesOfOthers(issue: NewspaperIssue): Promise<string[]> {
  const issues = await FolivoxDatabasesManager.getIssuesByPaper(issue.getPaper())
  return issues
    .filter(other => other.getIssue() === issue.getIssue() && other.dbFilename !== issue.dbFilename)
    .map(({ dbFilename }) => dbFilename)
}
