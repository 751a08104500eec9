/**
 * Opens an issue for reading: from memory, from the device, or from the paper's server. When another one is asked for
 * meanwhile, that one is opened.
 */
import { once } from 'es-toolkit'
import { NewspaperSessionManager } from '../../analytics/sessions/NewspaperSessionManager'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../core/DownloadError'
import { EventRegister } from '../../core/EventRegister'
import { getAudio } from '../../core/Services'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { NetworkUtils } from '../../utils/NetworkUtils'
import type { StoredIssue } from './IssueStore'
import type { NewspaperManager } from './NewspaperManager'
import { keepArticle, restorePosition } from './readingPosition'
import { checkResponseHeaders, handleRefusal } from './refusals'

const MAX_DOWNLOAD_REF = 1_000_000

export type OpeningResult = {
  /** The issue can be read. */
  success: boolean
  /** Its database has just come from the server. */
  downloadedDB: boolean
}

export class IssueOpening {
  #latest = 0
  /** Tells that nobody waits any more for a database that is under way. */
  #endWait?: () => void

  constructor(private readonly manager: NewspaperManager) {}

  /** Fails when the server refuses the issue, and when its pages can't be read. */
  async open(issue: string, edition: string): Promise<OpeningResult> {
    const { manager } = this
    const opening = ++this.#latest
    this.#endWait?.()
    manager.clearQueues()
    await this.#leaveOtherIssue(issue, edition)
    this.#checkLatest(opening)
    manager.issueStore.waitFor(issue, edition)
    const underWay = manager.issueStore.findDownload(issue, edition)
    if (underWay) await this.#showDownload(() => underWay.catch(() => {}))
    this.#checkLatest(opening)
    const stored = await manager.getNewspaper(issue, edition)
    this.#checkLatest(opening)

    const { currentNewspaper } = manager
    const changed = !(stored && currentNewspaper?.equals(stored))
    EventRegister.emit('FOLIVOX_NEWSPAPER_LOADING', { changed })
    // Yesterday's story is not read over today's issue.
    if (changed) getAudio().ttsDestroy()
    if (changed && manager.setup.enableSessionCollection) NewspaperSessionManager.flushActiveSession()
    if (NetworkUtils.isOnline())
      manager.issueStore.status = this.#askStatus(opening, issue, edition, stored !== undefined)
    else if (!stored && !manager.issueStore.isFetchedAhead(issue, edition))
      return { success: false, downloadedDB: false }

    const { newspaper, downloadedDB, advancedPagesNumber, headers } = stored
      ? await this.#reload(stored)
      : await this.#download(opening, issue, edition)
    this.#checkLatest(opening)
    checkResponseHeaders(headers)
    if (!newspaper) return { success: false, downloadedDB }
    this.#makeCurrent(newspaper)
    manager.pageDownloads.advancedPagesNumber = advancedPagesNumber
    if (changed) EventRegister.emit('FOLIVOX_NEWSPAPER_CHANGED', { newspaper })
    return { success: true, downloadedDB }
  }

  /** In place of the version that the reader has open. */
  showNewVersion(newspaper: NewspaperIssue, older: NewspaperIssue): void {
    keepArticle(this.manager.status, older, newspaper)
    EventRegister.emit('FOLIVOX_NEWSPAPER_LOADING', { changed: true })
    this.#makeCurrent(newspaper)
    EventRegister.emit('FOLIVOX_NEWSPAPER_CHANGED', { newspaper })
  }

  /** What is under way opens nothing any more. */
  cancel(): void {
    this.#latest += 1
    this.#endWait?.()
  }

  /** Callers say nothing to the reader about an error of this kind. */
  #checkLatest(opening: number): void {
    if (opening !== this.#latest)
      throw new DownloadError(DOWNLOAD_ERROR_CODES.GENERIC_ERROR, 'Another issue is being opened')
  }

  async #leaveOtherIssue(issue: string, edition: string): Promise<void> {
    const { status } = this.manager
    if (!status?.lastIssue || !status.lastEdition) return
    if (status.lastIssue !== issue || status.lastEdition !== edition) await status.reset()
  }

  async #askStatus(opening: number, issue: string, edition: string, isStored: boolean): Promise<void> {
    if (isStored) EventRegister.emit('FOLIVOX_UPDATE_REQUESTED')
    const { downloadManager, setup } = this.manager
    const answer = await downloadManager?.updateCDNStatus(setup, issue, edition)
    if (opening === this.#latest) checkResponseHeaders(answer?.headers)
  }

  async #reload(newspaper: NewspaperIssue): Promise<StoredIssue> {
    if (newspaper.isEmpty() && !(await this.manager.loadNewspaper(newspaper)))
      throw new Error('Unable to reload newspaper model')
    return {
      downloadedDB: false,
      advancedPagesNumber: 0,
      newspaper: newspaper.isEmpty() ? undefined : newspaper,
    }
  }

  async #download(opening: number, issue: string, edition: string): Promise<StoredIssue> {
    EventRegister.emit('CLOSE_OPTIONSPAGE', { byApp: true })
    try {
      return await this.#showDownload(() => this.manager.issueStore.fetch(issue, edition))
    } catch (error) {
      this.#checkLatest(opening)
      const isWanted = () => opening === this.#latest
      const refusal = await handleRefusal(this.manager, issue, edition, error, isWanted)
      if (refusal) throw refusal
      return { downloadedDB: false, advancedPagesNumber: 0 }
    }
  }

  /** The reader sees how far it is until it ends, or he asks for another issue. */
  #showDownload<Result>(download: () => Promise<Result>): Promise<Result> {
    EventRegister.emit('FOLIVOX_DB_DOWNLOAD_STARTED')
    const endWait = once(() => EventRegister.emit('FOLIVOX_DB_DOWNLOAD_FINISHED'))
    this.#endWait = endWait
    return download().finally(endWait)
  }

  #makeCurrent(newspaper: NewspaperIssue): void {
    const { manager } = this
    // Downloads for the issue that was open until now may have been asked for meanwhile.
    manager.pageLoading.stop()
    manager.setCurrentNewspaper(newspaper)
    restorePosition(manager, newspaper)
    manager.currentDownloadRef = Math.floor(Math.random() * MAX_DOWNLOAD_REF)
    manager.resizeHighResQueue()
  }
}
