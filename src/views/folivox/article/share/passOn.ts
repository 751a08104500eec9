/** The article that is open, to other people or on paper. */
import { FolivoxShareType } from '../../../../lib/analytics/analyticsNames'
import { sendFolivoxPrintEvent } from '../../../../lib/analytics/FolivoxAnalytics'
import { getActivePSetup } from '../../../../lib/core/Services'
import { PdfUtils } from '../../../../lib/issues/PdfUtils'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { DOWNLOADED_PDF_DIRECTORY, VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { beginWait } from '../../../shared/progress/beginWait'
import { LoadingOverlay } from '../../../shared/progress/LoadingOverlay'
import type { ArticlePane } from '../pane/ArticlePane'
import { FolivoxShare } from './FolivoxShare'
import { askForShare, reportShare, SHARE_REMOTE_ERRORS, type SharedArticle, tellRefusal } from './shareRecord'

/** `pane` is missing while the article is not drawn. */
export async function shareArticle(
  shared: SharedArticle,
  pane: ArticlePane | undefined,
  type: string,
): Promise<void> {
  const { editionModel } = shared
  // Asked before the wait begins, so a refused reader sees a toast but no overlay, and no request
  // is sent.
  if (!FolivoxShare.mayShare(editionModel.getIssue(), editionModel.getEdition())) return
  const wait = beginWait('share')
  LoadingOverlay.show(wait)
  try {
    const share = Object.assign(new FolivoxShare(), shared, { shareType: type })
    // Of the targets, only the share sheet takes a file. If making the PDF fails, the path stays
    // undefined and shareAll passes on the text and link without it.
    if (pane && type === FolivoxShareType.ALL && PlatformUtils.isIOS()) {
      share.pdfFilePath = await makePdf(shared, pane).catch(() => undefined)
    }
    // Back may have been pressed while the PDF was being made; check then throws, before the
    // server is asked for a link.
    wait.check()
    await share.share(() => {
      // The answer is here, but no refusal has been told and no sheet opened. After Back, check
      // throws and neither appears; otherwise the overlay goes away first.
      wait.check()
      wait.end()
    })
  } catch {
    // The reader has thought better of it.
  } finally {
    // Also reached after the callback has ended the wait, so a second end must not hide an overlay
    // that belongs to another wait.
    wait.end()
  }
}

/** Fails in builds that can't make one: the link is shared alone. */
async function makePdf({ editionModel, page, article }: SharedArticle, pane: ArticlePane) {
  const { html = '' } = await pane.getPrintHtml()
  await VelmoraFileUtils.mkdir(VelmoraFileUtils.getDownloadedPdfDirectory())
  // The last part keeps the text mode's file apart: an article with the id 7 ends in _7, or in
  // _7_t in text mode.
  const name = [
    FolivoxUtils.normalizePaperName(getActivePSetup().paperName),
    editionModel.getIssue(),
    PageUtils.removeZerosFromPageNumber(page.getPage()),
    article.getXmlId(),
    ...(pane.isTextMode() ? ['t'] : []),
  ].join('_')
  const { filePath } = await PdfUtils.htmlToPDF({ html, fileName: `${DOWNLOADED_PDF_DIRECTORY}/${name}` })
  return filePath
}

/** The server counts it as a share. */
export async function printArticle(shared: SharedArticle, pane: ArticlePane): Promise<void> {
  const { editionModel } = shared
  if (!FolivoxShare.mayShare(editionModel.getIssue(), editionModel.getEdition())) return
  const wait = beginWait('print')
  // Nothing is requested or printed until the overlay calls back; without that call, this would
  // stay pending.
  await new Promise<void>(resolve => LoadingOverlay.show({ ...wait, timeout: -1, callback: resolve }))
  await printAndReport(shared, pane, wait.check).catch(() => {})
  wait.end()
}

async function printAndReport(shared: SharedArticle, pane: ArticlePane, check: () => void): Promise<void> {
  const { error, shareid } = await askForShare(shared)
  // Comes before the refusal, so that after Back not even its toast appears.
  check()
  if (error > SHARE_REMOTE_ERRORS.NONE) return tellRefusal(error)
  await pane.print()
  // Reached only when print has succeeded: a failed one is neither tracked nor reported.
  sendFolivoxPrintEvent(shared.editionModel, shared.page, shared.article)
  // Nobody waits for it.
  reportShare(shared, shareid, FolivoxShareType.PRINT).catch(() => {})
}
