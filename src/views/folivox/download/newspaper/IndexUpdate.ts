/**
 * Compares a stored issue with what the paper's server has now, and brings it up to date page by page. When too much has
 * changed the whole issue is fetched anew.
 */
import { OptionspageUtils, tabs } from '../../../../lib/config/OptionspageUtils'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../../../lib/core/DownloadError'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { Edition } from '../../../../lib/store/model/Edition'
import { DBStatus, type NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { isRecord } from '../../../../lib/utils/json'
import { deleteData } from '../../../optionspage/deleteData'
import { TranslationManager } from '../../article/TranslationManager'
import { FolivoxToDTO } from '../database/FolivoxToDTO'
import type { IssueIndex } from '../queues/issueData'
import { analyzePagesToUpdate, type IndexChanges } from './indexChanges'
import type { NewspaperManager } from './NewspaperManager'
import { PageUpdate } from './PageUpdate'
import { explainRefusal, openOptionspage, purgeIssue } from './refusals'

export class IndexUpdate {
  readonly #updating = new Set<NewspaperIssue>()

  constructor(private readonly manager: NewspaperManager) {}

  isUpdating(newspaper: NewspaperIssue): boolean {
    return this.#updating.has(newspaper)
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
      if (this.#isOpen(newspaper)) await this.#handleDownloadError(newspaper, error).catch(() => {})
      return false
    } finally {
      this.#updating.delete(newspaper)
    }
  }

  async #update(newspaper: NewspaperIssue): Promise<boolean> {
    const { manager } = this
    const edition = newspaper.getEditionModel()
    const answer = await manager.downloadManager?.downloadIndex(newspaper)
    if (!answer || !edition || !this.#isOpen(newspaper)) return false

    const liteChanged = await this.#updateLiteFlag(newspaper, edition, answer.folivoxLiteIssue === 1)
    if (!this.#isOpen(newspaper)) return false
    const pages = FolivoxToDTO.parseIndex(answer.index)
    const changes = analyzePagesToUpdate(edition, pages)
    const { metadataChanged, pagesChanged, pagesAdded } = changes
    const changed = metadataChanged.length + pagesChanged.length + pagesAdded.length
    const { updateDBPercentage = 50 } = getActivePSetup()
    if ((changed / pages.length) * 100 > updateDBPercentage || hasNewCustomIndex(edition, answer)) {
      this.refreshEdition(newspaper)
      return false
    }
    const needUpdate = liteChanged || Object.values(changes).some(list => list.length > 0)
    EventRegister.emit('FOLIVOX_UPDATE_STARTED', { needUpdate })
    await this.#apply(newspaper, changes)
    return this.#isOpen(newspaper)
  }

  async #updateLiteFlag(newspaper: NewspaperIssue, edition: Edition, isLite: boolean): Promise<boolean> {
    if (edition.isLite === isLite) return false
    edition.setIsLite(isLite)
    const database = this.manager.selectDatabase(newspaper)
    if (isLite) await database?.addLite(edition.getIssueId(), true)
    else await database?.removeLite(edition.getIssueId())
    return true
  }

  /** Ends early when the reader has gone on to another issue: the rest is done when he comes back. */
  async #apply(newspaper: NewspaperIssue, changes: IndexChanges): Promise<void> {
    const { manager } = this
    const { metadataChanged, pagesChanged, pagesAdded, pagesDeleted } = changes
    const update = new PageUpdate(manager, newspaper)
    // First of all: if the app is closed now, the issue must not count as complete without the new pages' files.
    if (pagesChanged.length + pagesAdded.length > 0)
      await manager.updateNewspaperStatus(DBStatus.DB_DOWNLOADED)

    const steps = [
      ...metadataChanged.map(change => () => update.updatePageMetadata(change)),
      ...pagesChanged.map(change => () => update.replacePage(change).catch(() => {})),
      ...pagesAdded.map(page => () => update.addPage(page).catch(() => {})),
      ...pagesDeleted.map(page => async () => {
        await update.removePage(page)
        if (manager.status?.lastPageNumber !== page.getPage()) return
        await manager.status.resetLastPageNumber()
        await manager.status.resetLastArticleId()
      }),
    ]
    for (const step of steps) if (this.#isOpen(newspaper)) await step()
  }

  /** The issue on the device stays until the new one is there. */
  async refreshEdition(newspaper = this.manager.getCurrentNewspaper()): Promise<void> {
    if (!newspaper) return
    const { manager } = this
    const [issue, edition] = [newspaper.getIssue(), newspaper.getEdition()]
    // For the old version, should the new one not come.
    manager.pageRows.resetBulkInsertTimeout(true)
    manager.removeNewspaper(newspaper)
    TranslationManager.resetTranslationsForIssue(newspaper)
    try {
      const { success } = await manager.issueOpening.open(issue, edition, newspaper)
      if (success) manager.loadPages(true)
      else this.#showError(newspaper)
    } catch (error) {
      if (!(error instanceof DownloadError)) this.#showError(newspaper)
      else if (error.code === DOWNLOAD_ERROR_CODES.NO_ZIP) openOptionspage(tabs.home, error.params)
      // The reader has lost his right to the old version too.
      else if (error.code === DOWNLOAD_ERROR_CODES.NO_GRANTS) await purgeIssue(manager, issue)
    }
  }

  #showError(newspaper: NewspaperIssue): void {
    const [issue, edition] = [newspaper.getIssue(), newspaper.getEdition()]
    FolivoxUtils.showDownloadDBErrorDialog(
      issue,
      edition,
      () => this.refreshEdition(newspaper),
      () => EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.home, getParams: { edition } }),
      async () => {
        await deleteData()
        EventRegister.emit('FOLIVOX_DOWNLOAD_EDITION', { issue, edition })
      },
    )
  }

  /** Only a refusal concerns the reader. */
  async #handleDownloadError(newspaper: NewspaperIssue, error: unknown): Promise<void> {
    if (!(error instanceof DownloadError) || error.code !== DOWNLOAD_ERROR_CODES.NO_GRANTS) return
    const { manager } = this
    await explainRefusal(error.params)
    const { issue } = OptionspageUtils.getOptionspageGetParams(error.params)
    await purgeIssue(manager, String(issue ?? ''))
    manager.removeNewspaper(newspaper)
    await manager.status?.reset()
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
