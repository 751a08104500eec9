/**
 * Compares a stored issue with what the paper's server has now, and brings it up to date page by page. When too much has
 * changed the whole issue is fetched anew.
 */
import { type DownloadError, isFinal, isWithheld } from '../../core/DownloadError'
import { isRoomMissing } from '../../core/downloads/room'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import type { Edition } from '../../store/model/Edition'
import type { Page } from '../../store/model/Page'
import { DBStatus, type NewspaperIssue } from '../../store/NewspaperIssue'
import { LoginManager } from '../../user/LoginManager'
import { beforeRestart } from '../../user/pendingOperations'
import { isRecord, isYes } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { FolivoxToDTO } from '../database/FolivoxToDTO'
import { makeWay } from '../purge/makeRoom'
import type { IssueIndex } from '../queues/issueData'
import { TranslationManager } from '../translation/TranslationManager'
import { analyzePagesToUpdate, type IndexChanges } from './indexChanges'
import { fetchMissingArticles } from './missingArticles'
import type { NewspaperManager } from './NewspaperManager'
import { PageUpdate } from './PageUpdate'
import { keepPage } from './readingPosition'
import { isRightLost, pageAbout, purgeIssue } from './refusals'

export class IndexUpdate {
  readonly #updating = new Set<NewspaperIssue>()
  readonly #replacing = new Set<NewspaperIssue>()
  /** New pages of theirs have come, and the articles haven't. */
  readonly #lackingArticles = new Set<NewspaperIssue>()
  /** Of which the reader knows that the new version can't be had: he isn't told at each return to the app. */
  readonly #told = new Set<NewspaperIssue>()

  constructor(private readonly manager: NewspaperManager) {}

  isUpdating(newspaper: NewspaperIssue): boolean {
    return this.#updating.has(newspaper)
  }

  /** It is being fetched anew. */
  isReplacing(newspaper: NewspaperIssue): boolean {
    return this.#replacing.has(newspaper)
  }

  lacksArticles(newspaper: NewspaperIssue): boolean {
    return this.#lackingArticles.has(newspaper)
  }

  /** Whether the open issue is up to date now. Not when it is being fetched anew, or is no longer open. Never fails. */
  async updateIndex(): Promise<boolean> {
    const newspaper = this.manager.getCurrentNewspaper()
    EventRegister.emit('FOLIVOX_UPDATE_REQUESTED')
    if (!newspaper || this.isUpdating(newspaper)) return false
    this.#updating.add(newspaper)
    try {
      return await this.#update(newspaper)
    } catch (error) {
      Logger.warn(`The issue ${newspaper.getIssue()} can not be brought up to date:`, error)
      if (this.#isOpen(newspaper) && isWithheld(error)) await this.#handleRefusal(newspaper, error)
      return false
    } finally {
      this.#updating.delete(newspaper)
    }
  }

  async #update(newspaper: NewspaperIssue): Promise<boolean> {
    const { manager } = this
    const edition = newspaper.getEditionModel()
    const answer = await this.#fetchIndex(newspaper)
    if (!answer || !edition || !this.#isOpen(newspaper)) return false

    const liteChanged = await this.#updateLiteFlag(newspaper, edition, isYes(answer.folivoxLiteIssue))
    if (!this.#isOpen(newspaper)) return false
    const pages = FolivoxToDTO.parseIndex(answer.index)
    const changes = analyzePagesToUpdate(edition, pages)
    // What a damaged index doesn't list may still be part of the issue.
    if (pages.length < answer.index.length) changes.pagesDeleted = []
    const { metadataChanged, pagesChanged, pagesAdded } = changes
    const changed = metadataChanged.length + pagesChanged.length + pagesAdded.length
    const { updateDBPercentage } = manager.setup
    if ((changed / pages.length) * 100 > updateDBPercentage || hasNewCustomIndex(edition, answer)) {
      this.refreshEdition(newspaper)
      return false
    }
    const needUpdate = liteChanged || Object.values(changes).some(list => list.length > 0)
    EventRegister.emit('FOLIVOX_UPDATE_STARTED', { needUpdate })
    await beforeRestart(this.#apply(newspaper, changes))
    return this.#isOpen(newspaper)
  }

  /** Once more if the reader has been logged in anew meanwhile. */
  async #fetchIndex(newspaper: NewspaperIssue): Promise<IssueIndex | undefined> {
    const begin = Date.now()
    const ask = async () => this.manager.downloadManager?.downloadIndex(newspaper)
    return ask().catch(async error => {
      if (isWithheld(error) && (await LoginManager.hasLoggedInSince(newspaper.setup, begin))) return ask()
      throw error
    })
  }

  async #updateLiteFlag(newspaper: NewspaperIssue, edition: Edition, isLite: boolean): Promise<boolean> {
    if (edition.isLite === isLite) return false
    edition.setIsLite(isLite)
    const database = this.manager.databaseOf(newspaper)
    if (isLite) await database.addLite(edition.getIssueId(), true)
    else await database.removeLite(edition.getIssueId())
    return true
  }

  /** Ends early when the reader has gone on to another issue: the rest is done when he comes back. */
  async #apply(newspaper: NewspaperIssue, changes: IndexChanges): Promise<void> {
    const { manager } = this
    const { metadataChanged, pagesChanged, pagesAdded, pagesDeleted } = changes
    const isSamePlace = (page: Page) => (other: Page) => other.getPage() === page.getPage()
    const update = new PageUpdate(manager, newspaper)
    // First of all: if the app is closed now, the issue must not count as complete without the new pages' files.
    if (pagesChanged.length + pagesAdded.length > 0)
      await manager.updateNewspaperStatus(DBStatus.DB_DOWNLOADED)

    const steps = [
      ...metadataChanged.map(change => () => update.updatePageMetadata(change)),
      ...pagesChanged.map(change => () => update.replacePage(change).catch(Logger.warn)),
      ...pagesAdded.map(page => () => {
        const replaced = newspaper.getPages().filter(other => pagesDeleted.includes(other))
        return update.addPage(page, replaced.find(isSamePlace(page))).catch(Logger.warn)
      }),
      ...pagesDeleted.map(page => async () => {
        // One that couldn't be replaced is there until the next update.
        if (pagesAdded.some(isSamePlace(page))) return
        await update.removePage(page)
        if (manager.status?.lastPageNumber !== page.getPage()) return
        await manager.status.resetLastPageNumber()
        await manager.status.resetLastArticleId()
      }),
    ]
    const keep = keepPage(manager.status, newspaper)
    for (const step of steps) if (this.#isOpen(newspaper)) await step()
    if (this.#isOpen(newspaper)) keep(newspaper)
    if (pagesAdded.length > 0 || this.lacksArticles(newspaper)) await this.#completeArticles(newspaper)
  }

  /** The next update tries again, and until then the issue doesn't count as complete. */
  async #completeArticles(newspaper: NewspaperIssue): Promise<void> {
    const { manager } = this
    if (!(await fetchMissingArticles(newspaper, manager.databaseOf(newspaper)))) {
      this.#lackingArticles.add(newspaper)
      return
    }
    const wereLacking = this.#lackingArticles.delete(newspaper)
    if (wereLacking && this.#isOpen(newspaper)) await manager.updateNewspaperStatus(newspaper.getStatus())
  }

  /** The issue on the device stays, and stays open, until the new one can be opened. Never fails. */
  async refreshEdition(newspaper = this.manager.getCurrentNewspaper()): Promise<void> {
    if (!newspaper || this.isReplacing(newspaper)) return
    const { manager } = this
    this.#replacing.add(newspaper)
    try {
      const newVersion = await this.#fetchAnew(newspaper).finally(() => {
        this.#replacing.delete(newspaper)
      })
      if (!newVersion) return this.#stayWith(newspaper)
      TranslationManager.resetTranslationsForIssue(newspaper)
      if (!manager.getCurrentNewspaper()?.equals(newspaper)) return
      manager.issueOpening.showNewVersion(newVersion, newspaper)
      await manager.loadPages(true)
    } catch (error) {
      const isLost = isWithheld(error) && (await this.#handleRefusal(newspaper, error))
      if (!isLost) this.#stayWith(newspaper, error)
    }
  }

  /** A full device may have room for it without the oldest issue. */
  async #fetchAnew(newspaper: NewspaperIssue): Promise<NewspaperIssue | undefined> {
    const { issueStore } = this.manager
    const newVersion = await issueStore.replace(newspaper)
    const hasRoom = !newVersion && isRoomMissing() && (await makeWay(this.manager, newspaper.getIssue()))
    return hasRoom ? issueStore.replace(newspaper) : newVersion
  }

  /** The old version is there, and may lack pages. */
  #stayWith(newspaper: NewspaperIssue, error?: unknown): void {
    Logger.warn(`The new version of ${newspaper.getIssue()} can not be had:`, error ?? 'no database came')
    if (!this.manager.getCurrentNewspaper()?.equals(newspaper)) return
    this.manager.pageLoading.triggerInitialDownload(newspaper.getDbNetwork())
    // The server has no new one to give.
    if (isFinal(error) || this.#told.has(newspaper)) return
    this.#told.add(newspaper)
    const [issue, edition] = [newspaper.getIssue(), newspaper.getEdition()]
    const retry = () => {
      this.#told.delete(newspaper)
      return this.refreshEdition(newspaper)
    }
    FolivoxUtils.showDownloadDBErrorDialog(issue, edition, retry, () => {})
  }

  /** The reader is told why. Whether he has lost his right to the issue: then what is on the device goes too. */
  async #handleRefusal(newspaper: NewspaperIssue, error: DownloadError): Promise<boolean> {
    const { manager } = this
    const isOpen = () => manager.getCurrentNewspaper()?.equals(newspaper) ?? false
    const page = isOpen() && (await pageAbout(error, newspaper.setup))
    if (page && isOpen()) EventRegister.emit('OPEN_OPTIONSPAGE', page)
    if (!isRightLost(newspaper, error)) return false
    await purgeIssue(manager, newspaper.getIssue(), newspaper.getEdition())
    manager.removeNewspaper(newspaper)
    if (manager.status?.lastIssue === newspaper.getIssue()) await manager.status.reset()
    return true
  }

  #isOpen(newspaper: NewspaperIssue): boolean {
    return this.manager.getCurrentNewspaper() === newspaper
  }
}

/** The lowest bit of the times can differ without a change. */
function hasNewCustomIndex(edition: Edition, { customIndex }: IssueIndex): boolean {
  const mtime = isRecord(customIndex) ? customIndex.mtime : undefined
  if (!mtime) return false
  const stored = edition.getCustomIndexModifyTime()
  return Number.isNaN(stored) || (stored & ~1) !== (Number.parseInt(String(mtime), 10) & ~1)
}
