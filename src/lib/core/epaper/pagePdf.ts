/** A page as a document, for sharing. It stays until the cache is cleared. */
import { FolivoxUtils } from '../../store/FolivoxUtils'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { StringUtils } from '../../utils/StringUtils'
import { toFileName } from '../../utils/safePaths'
import { DownloadUtils } from '../DownloadUtils'
import { getDownloadPdfUrl } from './addresses'

export type PagePdf = { path: string; name: string; url: string }

export async function downloadPDF(newspaper: NewspaperIssue, page: Page): Promise<PagePdf> {
  const paper = FolivoxUtils.normalizePaperName(newspaper.setup.paperName)
  const label = PageUtils.removeZerosFromPageNumber(page.getPage())
  const name = toFileName(`${paper}_${newspaper.getIssue()}_${label}.pdf`)
  const url = getDownloadPdfUrl(newspaper, page)
  const folder = editionFolder(newspaper.getEdition())
  const path = folder + name
  if (!(await VelmoraFileUtils.exists(path))) await DownloadUtils.downloadResourceInFolder(url, folder, name)
  return { path, name, url }
}

/** Editions have pages of the same label. A name without any Latin letter leaves nothing when it is normalised. */
function editionFolder(edition: string): string {
  const name = FolivoxUtils.normalizeEdition(edition) || StringUtils.getMd5(edition)
  return `${VelmoraFileUtils.getDownloadedPdfDirectory()}/${name}/`
}
