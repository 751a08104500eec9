/** Puts what an archive of the server holds in the place of a folder. */
import { FileUtils } from '../../utils/FileUtils'

/** The old folder stays until the new one lies unpacked beside it. */
export async function replaceFolder(url: string, folder: string): Promise<void> {
  const fresh = `${folder}.new`
  const archive = (await FileUtils.fetch(url)).path()
  try {
    await FileUtils.clearUnusedDownloadedFiles(fresh)
    await FileUtils.unzip(archive, fresh)
    await FileUtils.clearUnusedDownloadedFiles(folder)
    await FileUtils.moveFile(fresh, folder)
  } finally {
    await FileUtils.clearUnusedDownloadedFiles(archive)
  }
}
