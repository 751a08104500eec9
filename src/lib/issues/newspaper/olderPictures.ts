/**
 * When a page has changed on the server, the reader goes on seeing the pictures that lie on his device until the new ones have
 * come.
 */
import { EPaperImage, EPaperImageName, EPaperImageType } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import { FileUtils } from '../../utils/FileUtils'

const { LOW, GRAPH, TEXT, PNG } = EPaperImageType
const SHOWN: readonly string[] = [LOW, GRAPH, TEXT, PNG]
const { HR, HR_ZIP, ...FILES } = EPaperImageName
const NAMES: readonly string[] = Object.values(FILES)

/** All pictures of a page that is still the same; of a changed one those that show it whole, as outdated ones. */
export function keepPictures(older: Page, newer: Page): void {
  const isSame = older.getModifyTime() === newer.getModifyTime()
  const kept = older.getImages().filter(image => isSame || SHOWN.includes(image.getType()))
  newer.setImages(kept.map(image => copyOf(image, newer, !isSame || image.isOutdated())))
}

/** What else lies in the folder of a page that has changed, such as its boxes in high resolution: it shows the old text. */
export async function deleteOthers(pageFolder: string): Promise<void> {
  const entries = await FileUtils.readDir(pageFolder).catch(() => [])
  const others = entries.filter(({ name }) => !NAMES.includes(name)).map(({ path }) => path)
  await FileUtils.clearUnusedDownloadedFiles(...others)
}

function copyOf(image: EPaperImage, page: Page, isOutdated: boolean): EPaperImage {
  const copy = new EPaperImage()
  copy.setPageId(page.getPageId())
  copy.setType(image.getType())
  copy.setName(image.getName(image.isTextGIF()))
  copy.setBase64(image.getBase64())
  copy.setWidth(image.getWidth())
  copy.setHeight(image.getHeight())
  copy.setOutdated(isOutdated)
  return copy
}
