/** A database that comes in an archive, as that of the news feed does. */
import { Logger, withoutSecrets } from '../../utils/Logger'
import { DownloadError } from '../DownloadError'
import {
  type DownloadOptions,
  downloadResourceAndUnzipInFolder,
  MAX_DOWNLOAD_ATTEMPTS,
  MOST_UNPACKED,
} from './resources'

export type DatabaseOptions = DownloadOptions & {
  /** Once the database is in place under this path. */
  callbackAfterUnzip?: (path: string) => unknown
}

/** The folder ends with "/". Further attempts are for archives that are broken or lack a database. */
export async function getDatabase(url: string, folder: string, options?: DatabaseOptions): Promise<string> {
  for (let attempt = 1; attempt <= MAX_DOWNLOAD_ATTEMPTS; attempt++) {
    try {
      const path = await getDBFromApiResponse(url, folder, options)
      if (path) return path
    } catch (error) {
      if (error instanceof DownloadError) throw error
      Logger.warn(`Attempt ${attempt} to unpack a database has failed:`, error)
    }
  }
  throw new Error(`Failed to download db -> ${withoutSecrets(url)}`)
}

/** One attempt; nothing when the archive has no database. */
export async function getDBFromApiResponse(
  url: string,
  folder: string,
  { callbackAfterUnzip, ...options }: DatabaseOptions = {},
): Promise<string | undefined> {
  const { files } = await downloadResourceAndUnzipInFolder(url, folder, options, undefined, MOST_UNPACKED)
  const name = files.find(name => name.endsWith('.db'))
  if (!name) return undefined
  try {
    await callbackAfterUnzip?.(folder + name)
  } catch {
    // The database is there all the same.
  }
  return folder + name
}
