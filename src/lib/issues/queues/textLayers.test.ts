/*
 * Runs pages of the sample paper through one `DownloadManager` and checks which picture of the
 * text layer they end up with. Opened issues supply the pages, the manager fetches their files,
 * and the tests look at the page's images and at the files on disk. Calls to `pdfToPng` are
 * watched, or made to fail where only its parameters or the GIF matter. Cases that count on a
 * fresh drawing use other days, since a picture at least as new as its PDF is not drawn again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { files } from '../../../host/files/Files'
import { localImages } from '../../../host/images/LocalImages'
import { DownloadType } from '../../store/DownloadType'
import type { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { PdfUtils } from '../PdfUtils'
import { DownloadManager } from './DownloadManager'
import { checkPageImagesToDownload } from './pageImages'
import { openIssue } from './testIssue'

const listener = vi.fn()
const manager = new DownloadManager('smp', '', listener)

// The manager and its listener outlive each test, so the listener's calls are cleared here for the
// count in the first one. Android has to be off, or `drawTextLayer` gives up at once.
beforeEach(() => {
  vi.restoreAllMocks()
  listener.mockReset()
  vi.spyOn(PlatformUtils, 'isAndroid').mockReturnValue(false)
  vi.spyOn(PlatformUtils, 'isIOS').mockReturnValue(true)
  DeviceUtils.setScreenDimensions({ width: 800, height: 400, orientation: 'LANDSCAPE' })
})

/**
 * `getBase64` gives a path relative to the base directory here, not encoded data.
 */
const pathOf = (image?: EPaperImage) =>
  VelmoraFileUtils.getFolivoxBaseDirectory() + (image ?? expect.fail('There is no image')).getBase64()
const folderOf = (newspaper: NewspaperIssue, page: Page) =>
  `./folivoxvol/smp/${newspaper.getIssue()}/${page.getFilename()}`
const failToDraw = () => vi.spyOn(PdfUtils, 'pdfToPng').mockRejectedValue(new Error('This is no PDF'))

test('the text of a page is drawn as wide as the upright screen, once', async () => {
  const { newspaper, first } = await openIssue()
  const draw = vi.spyOn(PdfUtils, 'pdfToPng')
  await manager.loadZip(newspaper, first)
  const png = first.getPNGImage()
  expect(png).toMatchObject({ name: 'pagetext.png', base64: `${folderOf(newspaper, first)}/pagetext.png` })
  const { width, height } = await localImages.size(`file://${pathOf(png)}`)
  const graph = first.getGraphImage()
  expect(width).toBe(400 * PlatformUtils.info.pixelRatio)
  expect(height / width).toBeCloseTo(Number(graph?.getHeight()) / Number(graph?.getWidth()), 2)
  // Three images are reported first, then the drawn one by itself.
  expect(listener.mock.calls.map(([images]) => images.length)).toEqual([3, 1])

  // The first call stops because the page has its picture. Then the page loses it but the file
  // stays, so the second call finds it no older than the PDF and takes it up again undrawn.
  await manager.generateTextPngFromImages(newspaper, first, first.getImages())
  first.setImages(first.getImages().filter(image => image.getType() !== 'PNG'))
  await manager.generateTextPngFromImages(newspaper, first, first.getImages())
  expect(first.getPNGImage()).toEqual(png)
  expect(draw).toHaveBeenCalledOnce()
})

test('each of several pages gets its text', async () => {
  const { newspaper, first, second } = await openIssue()
  await manager.loadMultiZip(newspaper, [first, second])
  for (const page of [first, second]) expect(await files.exists(pathOf(page.getPNGImage()))).toBe(true)
})

// A limit of 0 is falsy and falls back to 1080, while 300 is kept. The screen of 800 by 400 is
// turned upright, hence 400 by 800.
test.each([
  ['no limit of its own', 'sample.pngWidthLimit=0', 1080, 4],
  ['a limit', 'sample.pngWidthLimit=300', 300, 5],
])('a paper with %s', async (_, pSetup, pngWidthLimit, daysAgo) => {
  const { newspaper, second } = await openIssue(pSetup, daysAgo)
  const draw = failToDraw()
  await manager.loadZip(newspaper, second)
  expect(draw).toHaveBeenCalledWith(expect.objectContaining({ pngWidthLimit, width: 400, height: 800 }))
})

test.each([
  ['lies beside it', true],
  ['is fetched', false],
])('a text that can not be drawn gives way to a GIF, which %s', async (_, isThere) => {
  // Each case has its own day, so the GIF loaded for the first can't lie beside the page of the
  // second.
  const { newspaper, third } = await openIssue('sample', isThere ? 2 : 3)
  failToDraw()
  const gif = `${VelmoraFileUtils.getFolivoxBaseDirectory()}${folderOf(newspaper, third)}/text.gif`
  if (isThere) {
    newspaper.setDbNetwork(DownloadType.LOW_ONLY)
    await manager.loadImages(newspaper, third, checkPageImagesToDownload(third, ['LT']))
    expect(await files.exists(gif)).toBe(true)
  }
  await manager.loadZip(newspaper, third)
  const png = third.getPNGImage()
  expect(png?.getBase64()).toBe(`${folderOf(newspaper, third)}/pagetext.png`)
  // The size must be the one measured from the GIF, not that of the PDF.
  expect(await localImages.size(`file://${pathOf(png)}`)).toEqual({
    width: png?.getWidth(),
    height: png?.getHeight(),
  })
  // The GIF is moved to the picture's name, not copied.
  expect(await files.exists(gif)).toBe(false)
})

test('nothing is drawn on Android, nor without a PDF', async () => {
  const { newspaper, first } = await openIssue('sample', 1)
  const draw = failToDraw()
  const text = vi.mocked(PlatformUtils.isAndroid).mockReturnValue(true)
  await manager.loadZip(newspaper, first)
  text.mockReturnValue(false)
  // The page still has no picture after the Android run, so it is the empty list, without a PDF,
  // that stops the drawing.
  await manager.generateTextPngFromImages(newspaper, first, [])
  expect(draw).not.toHaveBeenCalled()
})
