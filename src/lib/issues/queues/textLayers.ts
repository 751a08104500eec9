/**
 * Where a PDF can't be laid over a page, as on iOS, the page's text layer is drawn once as a picture that lies beside the
 * PDF. A PDF that can't be drawn gives way to the text as a GIF, under the picture's name.
 */
import { measurePicture, type PageImageFile } from '../../core/downloads/pageFolders'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getFrameSize } from '../../store/geometry/pageSizes'
import { type EPaperImage, EPaperImageName } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { FileUtils } from '../../utils/FileUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { PdfUtils } from '../PdfUtils'
import { downloadPageFile, imageOf } from './pageImages'

const PNG_WIDTH_LIMIT = 1080

/** The picture of the text layer that is among the images, unless the page has one. Never fails. */
export async function drawTextLayer(
  newspaper: NewspaperIssue,
  page: Page,
  images: readonly EPaperImage[],
): Promise<EPaperImage | undefined> {
  const text = images.find(image => image.isTextPDF())
  if (PlatformUtils.isAndroid() || page.getPNGImage() || !text) return undefined
  const source = VelmoraFileUtils.getFolivoxBaseDirectory() + text.getBase64()
  const destination = `${source.slice(0, -3)}png`
  try {
    if (!(await isDrawn(source, destination))) await draw(newspaper, page, source, destination)
    return pngOf(page, destination, { width: text.getWidth(), height: text.getHeight() })
  } catch {
    const gif = await takeGif(newspaper, page, destination).catch(() => undefined)
    return gif && pngOf(page, destination, gif)
  }
}

/** The picture of an earlier version of the page is older than the PDF. */
async function isDrawn(source: string, destination: string): Promise<boolean> {
  if (!(await FileUtils.exists(destination))) return false
  const [pdf, png] = await Promise.all([FileUtils.stat(source), FileUtils.stat(destination)])
  return png.modified >= pdf.modified
}

async function draw(
  { setup }: NewspaperIssue,
  page: Page,
  source: string,
  destination: string,
): Promise<void> {
  const screen = DeviceUtils.getScreenDimensions()
  const [width, height] = screen.isPortrait ? [screen.width, screen.height] : [screen.height, screen.width]
  const path = await PdfUtils.pdfToPng({
    page: page.getPageId(),
    isDoubleTruck: page.isDoubleTruck(),
    source,
    destination,
    graphWidth: page.getGraphImage()?.getWidth() || getFrameSize(page).width,
    graphHeight: page.getGraphImage()?.getHeight() || getFrameSize(page).height,
    pngQualityFactor: setup.pngQualityFactor,
    generatePNGBasedOnScreenDimensions: setup.generatePNGBasedOnScreenDimensions,
    width,
    height,
    pixelRatio: setup.considerPixelRatioInPNGGeneration ? PlatformUtils.info.pixelRatio : 1,
    pngWidthLimit: setup.pngWidthLimit || PNG_WIDTH_LIMIT,
  })
  if (path !== destination) throw new Error(`${source} was drawn as ${path}, not as ${destination}`)
}

async function takeGif(
  newspaper: NewspaperIssue,
  page: Page,
  destination: string,
): Promise<PageImageFile | undefined> {
  const folder = FolivoxAJAX.getPagePath(newspaper.getPaper(), newspaper.getIssue(), page.getFilename())
  const path = folder + EPaperImageName.GIF
  const gif = (await FileUtils.exists(path))
    ? await measurePicture(path)
    : await downloadPageFile(newspaper, page, EPaperImageName.GIF)
  if (gif) await FileUtils.moveFile(gif.path, destination)
  return gif
}

function pngOf(page: Page, path: string, size: { width: number; height: number }): EPaperImage {
  const { width, height } = size
  return imageOf(page, { path, name: EPaperImageName.PNG, width, height })
}
