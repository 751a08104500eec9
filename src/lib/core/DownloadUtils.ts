/** Downloads into folders of the device. Refusals arrive as `DownloadError`. */
import { getDatabase, getDBFromApiResponse } from './downloads/databases'
import {
  getDatabaseName,
  getEditionDatabaseAndPages,
  getEditionDBAndPagesFromApiResponse,
} from './downloads/editionArchive'
import { scanPageFolderForImages } from './downloads/pageFolders'
import {
  downloadResource,
  downloadResourceAndUnzipInFolder,
  downloadResourceInFolder,
} from './downloads/resources'

export { MAX_DOWNLOAD_ATTEMPTS } from './downloads/resources'

/**
 * Gathers functions of four modules under one name, so that a caller needs a single import. The
 * object holds references only and adds no logic or state; the limit on attempts is exported
 * beside it, not as a member.
 */
export const DownloadUtils = {
  downloadResource,
  downloadResourceInFolder,
  downloadResourceAndUnzipInFolder,
  getEditionDBAndPagesFromApiResponse,
  getEditionDatabaseAndPages,
  scanPageFolderForImages,
  getDBFromApiResponse,
  getDatabase,
  getDatabaseName,
}
