/** Puts what an archive of the server holds in the place of a folder. */
import { serialQueue } from '../../../host/storage/serialQueue'
import { FileUtils } from '../../utils/FileUtils'
import { MOST_UNPACKED, whyNoArchive } from './resources'

/** Whoever changes such a folder in another way does that here, too: two at once would leave a mixture. */
export const foldersInOrder = serialQueue()

export type FolderOptions = {
  /** Asked at the last moment. */
  isWanted?(): boolean
  /** Adds to the new folder what the archive lacks. */
  complete?(fresh: string): Promise<unknown>
}

/** The old folder stays until the new one lies unpacked beside it, and for good if nobody wants that any more. */
export async function replaceFolder(
  url: string,
  folder: string,
  options: FolderOptions = {},
): Promise<boolean> {
  const { path, respInfo } = await FileUtils.fetch(url)
  return foldersInOrder(() => unpack(path(), folder, options)).catch(error => {
    throw whyNoArchive(url, respInfo.status, error)
  })
}

async function unpack(
  archive: string,
  folder: string,
  { isWanted, complete }: FolderOptions,
): Promise<boolean> {
  const fresh = `${folder}.new`
  try {
    await FileUtils.clearUnusedDownloadedFiles(fresh)
    await FileUtils.unzip(archive, fresh, undefined, MOST_UNPACKED)
    await complete?.(fresh)
    if (isWanted?.() === false) return false
    await FileUtils.clearUnusedDownloadedFiles(folder)
    await FileUtils.moveFile(fresh, folder)
    return true
  } finally {
    await FileUtils.clearUnusedDownloadedFiles(archive)
  }
}
