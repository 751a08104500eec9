/** A page as a document, for sharing. It stays until the cache is cleared. */
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { editionFileName } from '../../store/fileNames'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { toFileName } from '../../utils/safePaths'
import { DownloadUtils } from '../DownloadUtils'
import { getDownloadPdfUrl } from './addresses'

/**
 * `path` is the file on the device, `name` its last part, and `url` the address on the server,
 * which is filled in even when nothing had to be fetched.
 */
export type PagePdf = { path: string; name: string; url: string }

export async function downloadPDF(newspaper: NewspaperIssue, page: Page): Promise<PagePdf> {
  const paper = FolivoxUtils.normalizePaperName(newspaper.setup.paperName)
  // The page "A01" gives the label "A1".
  const label = PageUtils.removeZerosFromPageNumber(page.getPage())
  const name = toFileName(`${paper}_${newspaper.getIssue()}_${label}.pdf`)
  const url = getDownloadPdfUrl(newspaper, page)
  const folder = editionFolder(newspaper.getEdition())
  const path = folder + name
  // A file that is there is taken as it is, without asking the server. If the download fails, the
  // error goes on to the caller.
  if (!(await VelmoraFileUtils.exists(path))) await DownloadUtils.downloadResourceInFolder(url, folder, name)
  return { path, name, url }
}

/** Editions have pages of the same label. */
function editionFolder(edition: string): string {
  // The slash at the end is needed, because the caller joins folder and name without one.
  return `${VelmoraFileUtils.getDownloadedPdfDirectory()}/${editionFileName(edition)}/`
}
