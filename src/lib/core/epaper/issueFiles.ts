/** Fetches an issue's files into its directory, where each page has a folder named by its file name. */
import type { PSetup } from '../../config/loadedSetups'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import {
  ARCHIVE_ZIP_GRAPH_FILENAME,
  editionFileName,
  fileSourceOf,
  getHrImageName,
  normalizeEdition,
} from '../../store/fileNames'
import { getFolivoxConfig } from '../../user/FolivoxConfig'
import { FileUtils } from '../../utils/FileUtils'
import { pathBelow } from '../../utils/safePaths'
import {
  type EditionFiles,
  type EditionOptions,
  getEditionDatabaseAndPages,
} from '../downloads/editionArchive'
import { measurePicture, type PageImageFile, scanPageFolder } from '../downloads/pageFolders'
import { downloadResourceAndUnzipInFolder, downloadResourceInFolder } from '../downloads/resources'
import { getHrImageUrl } from './addresses'
import { getLoginParams, resourceUrl, serverUrl } from './requests'

export type EditionDownloadResult = EditionFiles & {
  responseHeaders: Headers
  /** In kilobits per second, when it could be measured. */
  speed?: number
}

type Id = string | number

/** With the slash that paths of folders end in. */
export function getPagePath(paper: string, issue: string, filename: string): string {
  return `${pathBelow(FolivoxDatabasesManager.getNewspaperIssueDirectory(paper, issue), filename)}/`
}

/** Where one box of an article lies in high resolution: its picture, or else its text. */
export function getHrPath(
  paper: string,
  issue: string,
  filename: string,
  graph: boolean,
  xmlId: Id,
  boxId: Id,
): string {
  return pathBelow(getPagePath(paper, issue, filename), getHrImageName(xmlId, boxId, graph))
}

/** The edition's database, and the first pages if wanted. They come into the issue's directory or another `folder`. */
export async function downloadEditionDB(
  setup: PSetup,
  paper: string,
  issue: string,
  edition: string,
  appendFirstPages: boolean,
  {
    folder = FolivoxDatabasesManager.getNewspaperIssueDirectory(paper, issue),
    ...options
  }: EditionOptions & { folder?: string } = {},
): Promise<EditionDownloadResult> {
  const { dbDownloadPSetup } = fileSourceOf(setup)
  const adtype = `${normalizeEdition(edition)}_pages`
  const urlOf = (firstPages: boolean) =>
    serverUrl(setup, {
      action: 'adfile',
      issue,
      adtype,
      edition,
      ...getLoginParams(setup),
      appendFirstPages: firstPages ? 1 : 0,
      e: setup.encryptFilenames ? 1 : undefined,
      ...(dbDownloadPSetup && { pSetup: dbDownloadPSetup }),
    })
  let speed = 0
  const completionCallback = (transfer: { speed: number }) => {
    speed = transfer.speed
  }
  const { filenames, responseHeaders } = await getEditionDatabaseAndPages(
    urlOf(appendFirstPages),
    `${issue}_${adtype}.zip`,
    folder,
    {
      smallerUrl: urlOf(false),
      databaseName: `${issue}_${editionFileName(edition)}_pages.db`,
      completionCallback,
      ...options,
    },
  )
  return { ...filenames, responseHeaders, ...(speed > 0 && { speed }) }
}

/** One of a page's files by its name. */
export async function downloadImage(
  setup: PSetup,
  paper: string,
  issue: string,
  image: string,
  filename: string,
  filetime: string,
  secret?: string,
): Promise<PageImageFile> {
  const folder = getPagePath(paper, issue, filename)
  const url = resourceUrl(
    setup,
    { action: 'base64image', issue, image },
    { name: 'filename', values: [filename], filetimes: [filetime], secret },
  )
  return checkPicture(await downloadResourceInFolder(url, folder, image))
}

/** All files with which a page can be shown. */
export async function downloadPageZip(
  setup: PSetup,
  paper: string,
  issue: string,
  filename: string,
  filetime: string,
  secret?: string,
): Promise<PageImageFile[]> {
  const folder = getPagePath(paper, issue, filename)
  const url = resourceUrl(
    setup,
    { action: 'zippedimages', issue },
    { name: 'filename', values: [filename], filetimes: [filetime], secret },
  )
  await downloadResourceAndUnzipInFolder(url, folder)
  return scanPageFolder(folder)
}

/** The same for several pages at once; gives a list for each, in their order. */
export async function downloadMultiplePagesZips(
  setup: PSetup,
  paper: string,
  issue: string,
  filenames: readonly string[],
  filetimes: readonly string[],
  secret?: string,
): Promise<PageImageFile[][]> {
  const folders = filenames.map(filename => getPagePath(paper, issue, filename))
  const url = resourceUrl(
    setup,
    { action: 'multizippedimages', issue },
    { name: 'filenames', values: filenames, filetimes, secret },
  )
  const issueFolder = FolivoxDatabasesManager.getNewspaperIssueDirectory(paper, issue)
  // Beside the pages lies the issue's database, which is not for a CDN to replace.
  await downloadResourceAndUnzipInFolder(url, issueFolder, {}, filenames)
  return Promise.all(folders.map(scanPageFolder))
}

export async function downloadHRImage(
  setup: PSetup,
  paper: string,
  issue: string,
  filename: string,
  filetime: string,
  xmlId: Id,
  boxId: Id,
  graph: boolean,
  secret?: string,
): Promise<PageImageFile> {
  const url = getHrImageUrl(setup, issue, graph, xmlId, boxId, filename, filetime, secret)
  const folder = getPagePath(paper, issue, filename)
  return checkPicture(await downloadResourceInFolder(url, folder, getHrImageName(xmlId, boxId, graph)))
}

/** The pictures of all boxes of a page, in an archive that stays packed. */
export async function downloadHRImagesZip(
  setup: PSetup,
  paper: string,
  issue: string,
  filename: string,
  filetime: string,
  secret?: string,
): Promise<string | undefined> {
  const url = resourceUrl(
    setup,
    { action: 'zippedhrimages', mode: 'g', issue },
    { name: 'page', values: [filename.slice(0, -2)], filetimes: [filetime], secret },
  )
  return downloadResourceInFolder(url, getPagePath(paper, issue, filename), ARCHIVE_ZIP_GRAPH_FILENAME)
}

/** Everything of all pages, as it comes. */
export async function downloadFullPaper(
  setup: PSetup,
  paper: string,
  issue: string,
  edition: string,
): Promise<void> {
  const { network } = getFolivoxConfig()
  const url = serverUrl(setup, { action: 'zippedpaper', issue, edition, ...getLoginParams(setup), network })
  await downloadResourceAndUnzipInFolder(
    url,
    FolivoxDatabasesManager.getNewspaperIssueDirectory(paper, issue),
  )
}

/** An error page in the place of a picture is deleted. */
async function checkPicture(path: string): Promise<PageImageFile> {
  const file = await measurePicture(path)
  if (file.width > 0 && file.height > 0) return file
  await FileUtils.unlink(path)
  throw new Error(`Invalid size ${file.width}x${file.height} for image ${path}`)
}
