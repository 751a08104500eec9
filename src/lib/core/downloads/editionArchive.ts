/**
 * The archive that an edition begins with: its database in an archive of its own, the secret that names the files
 * in later requests, and the folders of the first pages.
 */
import { FileUtils } from '../../utils/FileUtils'
import { Logger } from '../../utils/Logger'
import { StringUtils } from '../../utils/StringUtils'
import { isFinal } from '../DownloadError'
import { hasBrokenOff, isLineGone, overLine, pauseForLine, trustLine } from './line'
import { type PageImageFile, scanPageFolder } from './pageFolders'
import {
  type DownloadOptions,
  downloadResourceAndUnzipInFolder,
  MAX_DOWNLOAD_ATTEMPTS,
  MOST_UNPACKED,
} from './resources'
import { expectRoom } from './room'

export type PageFolder = {
  path: string
  /** The page's file name. */
  name: string
}

/** What the archive lacks is missing; without `db` no attempt succeeded. */
export type EditionFiles = {
  db?: string
  secret?: string
  pages?: (PageFolder & { images: PageImageFile[] })[]
}

export type EditionOptions = DownloadOptions & {
  /** Before each further attempt, with its number. */
  retryCallback?: (attempt: number, attempts: number) => void
  /** For a line that has broken off: an archive without the first pages. */
  smallerUrl?: string
  /** Under which the database is kept, in place of the server's name for it. */
  databaseName?: string
  /** Once the database is in place. */
  callbackAfterUnzip?: () => unknown
}

/** A text in spite of its name. */
const SECRET = 'secret.pdf'

/**
 * The folder ends with "/". A refusal ends the attempts. A line that breaks off gets more of them than a server; without a
 * database after the last one, the result has none.
 */
export async function getEditionDatabaseAndPages(
  url: string,
  databaseArchive: string,
  folder: string,
  { smallerUrl = url, retryCallback, ...options }: EditionOptions = {},
): Promise<{ filenames: EditionFiles; responseHeaders: Headers }> {
  let address = url
  trustLine()
  expectRoom()
  for (let attempt = 1; ; attempt++) {
    // Nobody knows how many more the line costs.
    if (attempt > 1 && attempt <= MAX_DOWNLOAD_ATTEMPTS) retryCallback?.(attempt, MAX_DOWNLOAD_ATTEMPTS)
    try {
      const { files, responseHeaders } = await overLine(() =>
        getEditionDBAndPagesFromApiResponse(address, databaseArchive, folder, options),
      )
      const { pages, ...filenames } = files
      const scanned = await Promise.all(
        pages.map(async page => ({ ...page, images: await scanPageFolder(page.path) })),
      )
      const shown = scanned.filter(({ images }) => images.length > 0)
      return { filenames: { ...filenames, ...(shown.length > 0 && { pages: shown }) }, responseHeaders }
    } catch (error) {
      if (isFinal(error)) throw error
      Logger.warn(`Attempt ${attempt} to download ${databaseArchive} has failed:`, error)
      if (hasBrokenOff(error)) address = smallerUrl
      const isOver = attempt >= MAX_DOWNLOAD_ATTEMPTS && (!hasBrokenOff(error) || isLineGone())
      if (isOver) return { filenames: {}, responseHeaders: new Headers() }
    }
    await pauseForLine(attempt)
  }
}

/** One attempt. */
export async function getEditionDBAndPagesFromApiResponse(
  url: string,
  databaseArchive: string,
  folder: string,
  { databaseName, callbackAfterUnzip, ...options }: EditionOptions = {},
): Promise<{ files: { db: string; secret?: string; pages: PageFolder[] }; responseHeaders: Headers }> {
  const { files, responseHeaders } = await downloadResourceAndUnzipInFolder(url, folder, options)
  const database = getDatabaseName(databaseArchive)
  const keptName = databaseName ?? database
  // Under the server's name there may also be the database of another edition.
  const aside = keptName === database ? folder : `${folder}${keptName}.new/`
  const [secret, inner] = await Promise.all([
    files.includes(SECRET) ? FileUtils.readFile(folder + SECRET) : undefined,
    files.includes(databaseArchive) ? unpack(folder + databaseArchive, aside) : ([] as string[]),
  ])
  const hasCome = inner.includes(database)
  if (!hasCome && !files.includes(database)) throw new Error('Editions database not found after unzip')
  if (keptName !== database) {
    await FileUtils.moveFile((hasCome ? aside : folder) + database, folder + keptName)
    await FileUtils.clearUnusedDownloadedFiles(aside)
  }

  const names = new Set(files.map(StringUtils.getParentPath).filter(Boolean))
  const pages = [...names].map(name => ({ name, path: folder + name }))
  try {
    await callbackAfterUnzip?.()
  } catch {
    // The database is there all the same.
  }
  return {
    files: { db: folder + keptName, ...(secret !== undefined && { secret }), pages },
    responseHeaders,
  }
}

/** Of the database in an archive: "20240305_main_pages.db". */
export function getDatabaseName(path: string): string {
  return FileUtils.getFilename(path).replace('.zip', '.db')
}

/** Gives the names of the entries. */
async function unpack(archive: string, folder: string): Promise<string[]> {
  try {
    return await FileUtils.unzip(archive, folder, undefined, MOST_UNPACKED)
  } finally {
    FileUtils.unlink(archive).catch(() => {})
  }
}
