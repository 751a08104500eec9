/** What a page's folder in an issue's directory holds. */
import { localImages } from '../../../host/images/LocalImages'
import { EPaperImageName } from '../../store/model/EPaperImage'
import { FileUtils } from '../../utils/FileUtils'

/** Width and height in pixels. */
export type PageImageFile = { path: string; name: string; width: number; height: number }

/** A text layer has no pixels. */
const PDF_SIZE = { width: 100, height: 100 }

/** The files with which a page can be shown. */
export function scanPageFolder(folder: string): Promise<PageImageFile[]> {
  const { LOW, GRAPH, GIF, PDF } = EPaperImageName
  return scanPageFolderForImages(folder, [LOW, GRAPH, GIF, PDF])
}

/** Those whose names match one of the patterns, if any are given. Broken pictures are deleted. */
export async function scanPageFolderForImages(
  folder: string,
  patterns: readonly string[] = [],
): Promise<PageImageFile[]> {
  const entries = await FileUtils.readDir(folder)
  const wanted = entries.filter(
    ({ name }) => patterns.length === 0 || patterns.some(pattern => new RegExp(pattern).test(name)),
  )
  const images = await Promise.all(wanted.map(({ path, name }) => describe(path, name)))
  return images.filter(image => image !== undefined)
}

/** 0 x 0 for a file that is no picture. */
export async function measurePicture(path: string): Promise<PageImageFile> {
  const name = FileUtils.getFilename(path)
  const size = name === EPaperImageName.PDF ? PDF_SIZE : await localImages.size(`file://${path}`)
  return { path, name, ...size }
}

async function describe(path: string, name: string): Promise<PageImageFile | undefined> {
  if (!isPageImage(name)) return undefined
  const image = await measurePicture(path)
  if (image.width > 0 && image.height > 0) return image
  await FileUtils.unlink(path)
  return undefined
}

function isPageImage(name: string): boolean {
  const { LOW, GRAPH, GIF, PDF, HR } = EPaperImageName
  return [LOW, GRAPH, GIF, PDF].some(known => known === name) || new RegExp(HR).test(name)
}
