/** Fetches the files of an issue's pages. They lie in the page's folder, and become images that the page can hold. */
import { DownloadError, isFinal } from '../../core/DownloadError'
import { hasBrokenOff, isLineGone, overLine, pauseForLine } from '../../core/downloads/line'
import type { PageImageFile } from '../../core/downloads/pageFolders'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { EPaperImage, EPaperImageName, EPaperImageType } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { Logger } from '../../utils/Logger'

/** For a busy server, and for what comes but is of no use. Over a line that breaks off there is no such limit. */
const MAX_ATTEMPTS = { busy: 4, useless: 2 }

/** An image of each type that the page lacks, or has of an earlier version only, still without a file. */
export function checkPageImagesToDownload(page: Page, types: readonly string[]): EPaperImage[] {
  return types.filter(type => !page.hasPresentImage(type)).map(type => newImage(page, type))
}

export function checkPageComponentsToDownload(page: Page): EPaperImage[] {
  return checkPageImagesToDownload(page, [EPaperImageType.LOW, EPaperImageType.GRAPH, EPaperImageType.TEXT])
}

/** None when the page has anything in high resolution. */
export function checkPageHRImagesToDownload(page: Page): EPaperImage[] {
  const box = new RegExp(`^${EPaperImageType.HR}_${EPaperImageName.HR}`)
  const hasSome = page.getImages().some(image => image.isHighResZip() || box.test(image.getType()))
  return hasSome ? [] : [newImage(page, EPaperImageType.HR)]
}

/** Never fails: nothing comes of a refusal, nor of many attempts. */
export async function downloadResourceWithRetry<Parameters extends unknown[], Result>(
  download: (...parameters: Parameters) => Promise<Result>,
  ...parameters: Parameters
): Promise<Result | undefined> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await overLine(() => download(...parameters))
    } catch (error) {
      if (isHopeless(error, attempt)) {
        Logger.warn('A file of the issue can not be had:', error)
        return undefined
      }
      if (error instanceof DownloadError) await pauseForLine(attempt)
    }
  }
}

function isHopeless(error: unknown, attempts: number): boolean {
  if (hasBrokenOff(error)) return isLineGone()
  return (
    isFinal(error) || attempts >= (error instanceof DownloadError ? MAX_ATTEMPTS.busy : MAX_ATTEMPTS.useless)
  )
}

/** Gives those that could be fetched. */
export async function downloadImages(
  newspaper: NewspaperIssue,
  page: Page,
  images: readonly EPaperImage[],
): Promise<EPaperImage[]> {
  const { forcePdfInRoamingMode } = newspaper.setup
  const dataSaveMode = FolivoxUtils.isModeLow(newspaper.getDbNetwork()) && !forcePdfInRoamingMode
  const stored: EPaperImage[] = []
  for (const image of images) {
    const name = image.getName(dataSaveMode)
    const file =
      (await downloadPageFile(newspaper, page, name)) ??
      // Small papers have the text in one form only. Without it the page would ask again and again.
      (name === EPaperImageName.GIF
        ? await downloadPageFile(newspaper, page, EPaperImageName.PDF)
        : undefined)
    if (file) stored.push(setFile(image, file))
  }
  return stored
}

export function downloadPageFile(
  newspaper: NewspaperIssue,
  page: Page,
  name: string,
): Promise<PageImageFile | undefined> {
  return downloadResourceWithRetry(
    FolivoxAJAX.downloadImage,
    newspaper.setup,
    newspaper.getPaper(),
    newspaper.getIssue(),
    name,
    page.getFilename(),
    page.getModifyTime(),
    newspaper.getSecret(),
  )
}

/** One box of an article: its picture, or else its text. */
export async function downloadHRImage(
  newspaper: NewspaperIssue,
  page: Page,
  xmlId: number,
  boxId: number,
  graph = true,
): Promise<EPaperImage | undefined> {
  const file = await downloadResourceWithRetry(
    FolivoxAJAX.downloadHRImage,
    newspaper.setup,
    newspaper.getPaper(),
    newspaper.getIssue(),
    page.getFilename(),
    page.getModifyTime(),
    xmlId,
    boxId,
    graph,
    newspaper.getSecret(),
  )
  return file && imageOf(page, file)
}

/** All boxes of the page in one archive, which stays packed. */
export async function downloadHRImages(newspaper: NewspaperIssue, page?: Page): Promise<EPaperImage[]> {
  if (!page) return []
  const path = await downloadResourceWithRetry(
    FolivoxAJAX.downloadHRImagesZip,
    newspaper.setup,
    newspaper.getPaper(),
    newspaper.getIssue(),
    page.getFilename(),
    page.getModifyTime(),
    newspaper.getSecret(),
  )
  if (!path) return []
  const image = newImage(page, EPaperImageType.HR_ZIP)
  image.setBase64(toStoredPath(path))
  return [image]
}

export async function downloadZip(newspaper: NewspaperIssue, page: Page): Promise<EPaperImage[]> {
  const files = await downloadResourceWithRetry(
    FolivoxAJAX.downloadPageZip,
    newspaper.setup,
    newspaper.getPaper(),
    newspaper.getIssue(),
    page.getFilename(),
    page.getModifyTime(),
    newspaper.getSecret(),
  )
  return (files ?? []).map(file => imageOf(page, file))
}

/** Nothing when the line has broken off: then single pages may get through. */
export async function downloadMultiZip(
  newspaper: NewspaperIssue,
  pages: readonly Page[],
): Promise<EPaperImage[] | undefined> {
  const fetchAll = () =>
    FolivoxAJAX.downloadMultiplePagesZips(
      newspaper.setup,
      newspaper.getPaper(),
      newspaper.getIssue(),
      pages.map(page => page.getFilename()),
      pages.map(page => page.getModifyTime()),
      newspaper.getSecret(),
    )
  try {
    return imagesOf(pages, await overLine(fetchAll))
  } catch (error) {
    // Refused once, refused always.
    if (isFinal(error)) return []
    if (pages.length === 1 || !hasBrokenOff(error) || isLineGone())
      return imagesOf(pages, await downloadResourceWithRetry(fetchAll))
    await pauseForLine(1)
    return undefined
  }
}

function imagesOf(pages: readonly Page[], folders: PageImageFile[][] = []): EPaperImage[] {
  return pages.flatMap((page, place) => (folders[place] ?? []).map(file => imageOf(page, file)))
}

/** The type is that of the file's name. */
export function imageOf(page: Page, file: PageImageFile): EPaperImage {
  const image = new EPaperImage()
  image.setPageId(page.getPageId())
  image.setTypeByName(file.name)
  image.setName(file.name)
  return setFile(image, file)
}

/** Images know their files by the way from the app's base directory, which can change with the app. */
export function toStoredPath(path: string): string {
  return `./${path.replace(VelmoraFileUtils.getFolivoxBaseDirectory(), '').replace(/^\.\//, '')}`
}

function newImage(page: Page, type: string): EPaperImage {
  const image = new EPaperImage()
  image.setPageId(page.getPageId())
  image.setType(type)
  return image
}

function setFile(image: EPaperImage, { path, width, height }: PageImageFile): EPaperImage {
  image.setBase64(toStoredPath(path))
  image.setWidth(width)
  image.setHeight(height)
  return image
}
