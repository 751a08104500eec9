/**
 * What a stored edition has on the device: its database, and beside that a folder for each page. Editions of the same date
 * lie in one directory, and can have pages in common.
 */
import { Database, succeeds } from '../../store/Database'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import type { Page } from '../../store/model/Page'
import { FileUtils } from '../../utils/FileUtils'
import { StringUtils } from '../../utils/StringUtils'
import { isFileName, pathBelow } from '../../utils/safePaths'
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
    const database = new FolivoxEditionsManager(dbFilename)
    for (const page of await database.getPages().catch(() => [])) {
      const folder = getPageFolder(dbFilename, page)
      if (folder) folders.add(folder)
    }
    await database.closeDatabase()
  }
  return folders
}

/** But for those that another edition in the same directory needs. What can't be deleted stays, here and below. */
export async function deletePageFolders(dbFilename: string, folders: Iterable<string>): Promise<void> {
  const directory = StringUtils.getParentPath(dbFilename)
  const others = (await FolivoxDatabasesManager.getDatabaseFiles()).filter(
    other => other !== dbFilename && StringUtils.getParentPath(other) === directory,
  )
  const foldersInUse = await getPageFolders(others)
  await FileUtils.clearUnusedDownloadedFiles(...[...folders].filter(folder => !foldersInUse.has(folder)))
}

/** Of a database that is being deleted. */
const GONE = '.gone'

/** The issue whose deletion has broken off, if the file belongs to one. */
export function deletedIssueOf(path: string): string | undefined {
  return path.endsWith(GONE) ? path.slice(0, -GONE.length) : undefined
}

/**
 * First of all the database gets another name: if the app is closed now, no issue is left that lacks its pages, and the file
 * still tells which folders have to go.
 */
export async function deleteEditionFiles(dbFilename: string): Promise<void> {
  const gone = dbFilename + GONE
  const isThere = await FileUtils.exists(dbFilename)
  // Without a single free byte not even a longer name can be had: then nothing could be deleted any more.
  const keepsName = isThere && !(await succeeds(FileUtils.moveFile(dbFilename, gone)))
  const folders = await getPageFolders([keepsName ? dbFilename : gone])
  if (keepsName) await new Database(dbFilename).delete()
  await deletePageFolders(dbFilename, folders)
  await new Database(gone).delete()
}
