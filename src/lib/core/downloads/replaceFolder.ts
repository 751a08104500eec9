/** Puts what an archive of the server holds in the place of a folder. */
import { serialQueue } from '../../../host/storage/serialQueue'
import { FileUtils } from '../../utils/FileUtils'

/** Two archives for one folder would be unpacked over each other. */
const inOrder = serialQueue()

/** The old folder stays until the new one lies unpacked beside it, and for good if nobody wants that any more. */
export async function replaceFolder(url: string, folder: string, isWanted = () => true): Promise<boolean> {
  const archive = (await FileUtils.fetch(url)).path()
  return inOrder(() => unpack(archive, folder, isWanted))
}

async function unpack(archive: string, folder: string, isWanted: () => boolean): Promise<boolean> {
  const fresh = `${folder}.new`
  try {
    await FileUtils.clearUnusedDownloadedFiles(fresh)
    await FileUtils.unzip(archive, fresh)
    if (!isWanted()) return false
    await FileUtils.clearUnusedDownloadedFiles(folder)
    await FileUtils.moveFile(fresh, folder)
    return true
  } finally {
    await FileUtils.clearUnusedDownloadedFiles(archive)
  }
}
