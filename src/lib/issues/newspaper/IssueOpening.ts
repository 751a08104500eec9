/**
 * Opens an issue for reading: from memory, from the device, or from the paper's server. Until it can be read, the one before
 * and the reader's place in it stay.
 */
import { NewspaperSessionManager } from '../../analytics/sessions/NewspaperSessionManager'
import { isRefusal } from '../../core/DownloadError'
import { expectRoom } from '../../core/downloads/room'
import { EventRegister } from '../../core/EventRegister'
import { getAudio } from '../../core/Services'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { NetworkUtils } from '../../utils/NetworkUtils'
import type { NewspaperStatus } from '../purge/NewspaperStatus'
import type { StoredIssue } from './IssueStore'
import type { NewspaperManager } from './NewspaperManager'
import { Opening } from './Opening'
import { keepArticle, keepPage, restorePosition } from './readingPosition'
import { checkResponseHeaders, followRefusal } from './refusals'

export type OpeningResult = {
  /** The issue can be read. */
  success: boolean
  /** Its database has just come from the server. */
  downloadedDB: boolean
}

type Place = Pick<NewspaperStatus, 'lastIssue' | 'lastEdition' | 'lastPageNumber' | 'lastArticleId'>

export class IssueOpening {
  #latest?: Opening
  /** To which a link led in an issue that was refused: the reader may log in, and get it. */
  #refused?: Place

  constructor(private readonly manager: NewspaperManager) {}

  /** Fails when the server refuses the issue, when its pages can't be read, and when another one has been asked for. */
  async open(issue: string, edition: string, opening = new Opening()): Promise<OpeningResult> {
    const { manager } = this
    if (this.#latest !== opening) this.#latest?.end()
    this.#latest = opening
    manager.clearQueues()
    expectRoom()
    manager.issueStore.waitFor(issue, edition)
    const underWay = manager.issueStore.findDownload(issue, edition)
    if (underWay)
      await this.#showDownload(
        opening,
        underWay.catch(() => {}),
      )
    const stored = await opening.step(manager.getNewspaper(issue, edition))
    const isOnline = NetworkUtils.isOnline()
    if (!stored && !isOnline && !manager.issueStore.isFetchedAhead(issue, edition))
      return { success: false, downloadedDB: false }

    const changed = opening.choice.beginsAnew || !(stored && manager.currentNewspaper?.equals(stored))
    EventRegister.emit('FOLIVOX_NEWSPAPER_LOADING', { opening: opening.number, changed })
    // Yesterday's story is not read over today's issue.
    if (changed) getAudio().ttsDestroy()
    if (changed && manager.setup.enableSessionCollection) NewspaperSessionManager.flushActiveSession()
    if (isOnline) manager.issueStore.status = this.#askStatus(opening, issue, edition, stored !== undefined)

    const { newspaper, downloadedDB, advancedPagesNumber, headers } = stored
      ? await opening.step(this.#reload(stored))
      : await this.#download(opening, issue, edition)
    checkResponseHeaders(headers)
    if (!newspaper) return { success: false, downloadedDB }
    this.#leaveOtherIssue(newspaper, opening)
    this.#makeCurrent(newspaper, opening.number)
    manager.pageDownloads.advancedPagesNumber = advancedPagesNumber
    if (changed) EventRegister.emit('FOLIVOX_NEWSPAPER_CHANGED', { opening: opening.number, newspaper })
    return { success: true, downloadedDB }
  }

  /** In place of the version that the reader has open. */
  showNewVersion(newspaper: NewspaperIssue, older: NewspaperIssue): void {
    const opening = this.manager.currentDownloadRef
    keepArticle(this.manager.status, older, newspaper)
    keepPage(this.manager.status, older)(newspaper)
    EventRegister.emit('FOLIVOX_NEWSPAPER_LOADING', { opening, changed: true })
    this.#makeCurrent(newspaper, opening)
    EventRegister.emit('FOLIVOX_NEWSPAPER_CHANGED', { opening, newspaper })
  }

  /** The reader's place is kept for one issue. */
  #leaveOtherIssue(newspaper: NewspaperIssue, { choice }: Opening): void {
    const { status } = this.manager
    const refused = this.#refused
    this.#refused = undefined
    if (refused?.lastIssue === newspaper.getIssue() && refused.lastEdition === newspaper.getEdition()) {
      status?.updateValue('lastPageNumber', refused.lastPageNumber)
      status?.updateValue('lastArticleId', refused.lastArticleId)
      return
    }
    const { lastIssue = newspaper.getIssue(), lastEdition = newspaper.getEdition() } = status ?? {}
    const isSame = lastIssue === newspaper.getIssue() && lastEdition === newspaper.getEdition()
    if (isSame && !choice.beginsAnew) return
    status?.resetLastPageNumber()
    status?.resetLastArticleId()
  }

  async #askStatus(opening: Opening, issue: string, edition: string, isStored: boolean): Promise<void> {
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

  async #download(opening: Opening, issue: string, edition: string): Promise<StoredIssue> {
    const { manager } = this
    EventRegister.emit('CLOSE_OPTIONSPAGE', { byApp: true })
    const fetched = manager.issueStore.fetch(issue, edition).catch(error => ({ error }))
    const result = await this.#showDownload(opening, fetched)
    if (!('error' in result)) return result
    if (isRefusal(result.error)) {
      const { lastIssue, lastEdition = edition, lastPageNumber, lastArticleId } = manager.status ?? {}
      const isItsPlace = lastIssue === issue && lastEdition === edition
      if (isItsPlace) this.#refused = { lastIssue, lastEdition, lastPageNumber, lastArticleId }
      throw await followRefusal(manager, issue, edition, result.error, opening)
    }
    return { downloadedDB: false, advancedPagesNumber: 0 }
  }

  /** The reader sees how far it is until it ends, or he asks for another issue. */
  #showDownload<Result>(opening: Opening, download: Promise<Result>): Promise<Result> {
    const report = { opening: opening.number }
    EventRegister.emit('FOLIVOX_DB_DOWNLOAD_STARTED', report)
    return opening.step(download).finally(() => EventRegister.emit('FOLIVOX_DB_DOWNLOAD_FINISHED', report))
  }

  #makeCurrent(newspaper: NewspaperIssue, opening: number): void {
    const { manager } = this
    // Downloads for the issue that was open until now may have been asked for meanwhile.
    manager.pageLoading.stop()
    manager.setCurrentNewspaper(newspaper)
    restorePosition(manager, newspaper)
    manager.currentDownloadRef = opening
    manager.resizeHighResQueue()
  }
}
