/**
 * Hands an article or a page to other people. For an article the paper's server first makes a public link; once that has
 * been passed on, the server is told where to. Papers can limit how often an issue is shared in a day.
 */
import { links } from '../../../../host/links/Links'
import { composeMail } from '../../../../host/mail/Mail'
import { share } from '../../../../host/share/Share'
import { type FolivoxArticleMode, FolivoxShareType } from '../../../../lib/analytics/analyticsNames'
import { sendFolivoxShareEvent } from '../../../../lib/analytics/FolivoxAnalytics'
import { MAX_SHARE_CHECK_TYPES } from '../../../../lib/config/paperSetupConstants'
import { API } from '../../../../lib/core/API'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../../../lib/core/DownloadError'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { getActivePSetup, getUserSettings, strings } from '../../../../lib/core/Services'
import { Toast } from '../../../../lib/core/Toast'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { askForShare, reportShare, SHARE_REMOTE_ERRORS, tellLimit, tellRefusal } from './shareRecord'
import { fillTemplate, shareMessage } from './shareTexts'
import { openSharePage } from './socialNetworks'

export { SHARE_REMOTE_ERRORS }

const PDF_TYPE = 'application/pdf'
/** Where iOS shows what has been saved. */
const SHARED_DOCUMENTS = 'shareddocuments://'

export class FolivoxShare {
  // Set by the caller
  article!: EPaperArticle
  editionModel!: Edition
  page!: Page
  /** One of `FolivoxShareType`. */
  shareType: string = FolivoxShareType.ALL
  /** How the article is shown. */
  articleType?: FolivoxArticleMode
  /** The article as a document, if there is one. */
  pdfFilePath?: string

  /** `onShareLoaded` runs when the server has answered. Fails when the reader doesn't share after all. */
  async share(onShareLoaded?: () => void): Promise<void> {
    const { error, shareid, publinkURL, publinkShortURL } = await askForShare(this)
    onShareLoaded?.()
    if (error > SHARE_REMOTE_ERRORS.NONE || !shareid) return tellRefusal(error)

    const publink = this.getPublink(publinkURL, shareid)
    const target = await this.#pass(publink, publinkShortURL || publink)
    try {
      await countShare(this.editionModel)
      sendFolivoxShareEvent(this.editionModel, this.page, this.article, target)
      await reportShare(this, shareid, target)
    } catch {
      // The article has been shared all the same.
    }
  }

  /** Gives the target that was used. */
  async #pass(publink: string, shortPublink: string): Promise<string> {
    const { shareType } = this
    if (shareType === FolivoxShareType.ALL) return this.shareAll(publink)
    if (shareType === FolivoxShareType.FACEBOOK) await this.shareFacebook(publink)
    if (shareType === FolivoxShareType.TWITTER) await this.shareTwitter(shortPublink)
    if (shareType === FolivoxShareType.REDDIT) await this.shareReddit(publink)
    if (shareType === FolivoxShareType.EMAIL) this.shareEmail(publink)
    return shareType
  }

  /** Without one from the server, the address under which it shows any share. */
  getPublink(publink: string, shareid: string): string {
    return (
      publink ||
      `${API.getServer(getActivePSetup().machine)}/publink.php?shareid=${encodeURIComponent(shareid)}`
    )
  }

  getTitle(title: string): string {
    return fillTemplate(title, this.article.getTitle())
  }
  getDefaultTitle(): string {
    return this.getTitle(getActivePSetup().emailSubject)
  }
  getTwitterTitle(): string {
    return this.getTitle(getActivePSetup().twitterText)
  }
  getContent(publink: string): string {
    return shareMessage(getActivePSetup().emailContent, this.article.getTitle(), publink)
  }

  async shareAll(publink: string): Promise<string> {
    const file = this.pdfFilePath ? { path: this.pdfFilePath, type: PDF_TYPE } : undefined
    const content = { title: this.getDefaultTitle(), text: this.getContent(publink), file }
    const result = await share.share(content).catch(error => {
      // Some browsers refuse even the clipboard when the server took long to answer.
      Toast.show(strings('system_error'))
      throw error
    })
    if (result === 'dismissed') throw new Error('The article was not shared')
    if (result !== 'copied') return FolivoxShareType.ALL
    Toast.show(strings('msg_copy_to_clipboard'))
    return FolivoxShareType.PASTEBOARD
  }

  shareFacebook(publink: string): Promise<void> {
    return openSharePage('facebook', { t: this.getDefaultTitle(), u: publink })
  }
  shareTwitter(publink: string): Promise<void> {
    return openSharePage('twitter', { text: this.getTwitterTitle(), url: publink })
  }
  shareReddit(publink: string): Promise<void> {
    const title = this.getDefaultTitle()
    return openSharePage('reddit', { title, text: this.getContent(publink), url: publink })
  }

  /** Nobody learns whether the message is sent. */
  shareEmail(publink: string): void {
    const mail = { to: '', subject: this.getDefaultTitle(), body: this.getContent(publink) }
    composeMail(mail).catch(() => {})
  }

  /** A file on the device. Never fails. */
  static async shareToFiles(path: string, type: string): Promise<void> {
    try {
      const result = await share.share({ file: { path, type } })
      if (PlatformUtils.isIOS() && result === 'shared') await links.open(SHARED_DOCUMENTS)
    } catch {
      // The reader keeps the file where it was.
    }
  }

  /** The device counts. */
  static checkSharesLocally(): boolean {
    const { maxShares, maxSharesCheckType } = getActivePSetup()
    return maxShares > 0 && maxSharesCheckType === MAX_SHARE_CHECK_TYPES.LOCAL
  }
  /** The server counts. */
  static checkSharesRemotely(): boolean {
    return getActivePSetup().maxSharesCheckType === MAX_SHARE_CHECK_TYPES.REMOTE
  }

  static canShare(issue: string, edition: string): boolean {
    if (FolivoxShare.checkSharesLocally()) {
      return getUserSettings().getShareCounters(issue, edition) < getActivePSetup().maxShares
    }
    return !FolivoxShare.checkSharesRemotely() || NetworkUtils.isOnline()
  }

  /** The same, but the reader is told why not. */
  static mayShare(issue: string, edition: string): boolean {
    const isAllowed = FolivoxShare.canShare(issue, edition)
    if (isAllowed) return true
    if (FolivoxShare.checkSharesRemotely()) Toast.show(strings('err_offline'))
    else tellLimit()
    return false
  }

  /** A page as it was printed. Never fails: the reader is told. */
  static async sharePDF(newspaper: NewspaperIssue, page: Page): Promise<void> {
    const [issue, edition] = [newspaper.getIssue(), newspaper.getEdition()]
    if (!FolivoxShare.mayShare(issue, edition)) return
    try {
      const { path } = await FolivoxAJAX.downloadPDF(newspaper, page)
      await FolivoxShare.shareToFiles(path, PDF_TYPE)
      await countShare(newspaper)
      // Nobody waits for the report.
      FolivoxAJAX.share(newspaper.setup, {
        issue,
        edition,
        filename: page.getFilename(),
        page: page.getPage(),
        section: page.getSection(),
        type: 'download',
        shareType: FolivoxShareType.PDF,
      }).catch(() => {})
    } catch (error) {
      const isLimit = error instanceof DownloadError && error.code === DOWNLOAD_ERROR_CODES.NO_GRANTS
      if (isLimit) tellLimit()
      else Toast.show(strings('system_error'))
    }
  }
}

async function countShare(shared: { getIssue(): string; getEdition(): string }): Promise<void> {
  if (!FolivoxShare.checkSharesLocally()) return
  await getUserSettings().incrementShareCounters(shared.getIssue(), shared.getEdition())
}
