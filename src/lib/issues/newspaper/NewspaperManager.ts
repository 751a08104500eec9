/**
 * Downloads and keeps the issues of one paper: the printed edition's screens ask it for all that they show. Each of its
 * tasks has a module of its own; here they come together.
 */
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { EventRegister, type ListenerId } from '../../core/EventRegister'
import { getFolivoxConfig } from '../../core/Services'
import { getFolivoxStartupParams } from '../../core/StartupParams'
import { DownloadType } from '../../store/DownloadType'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import type { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import { DBStatus, type NewspaperIssue } from '../../store/NewspaperIssue'
import { Logger } from '../../utils/Logger'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { PageRows } from '../database/PageRows'
import { makeRoom } from '../purge/makeRoom'
import { NewspaperStatus } from '../purge/NewspaperStatus'
import { DownloadManager } from '../queues/DownloadManager'
import { PageDownloads } from '../queues/PageDownloads'
import { IndexUpdate } from './IndexUpdate'
import { IssueOpening, type OpeningResult } from './IssueOpening'
import { IssueStore, insertIssueDBIntoDatabases, recordStatus } from './IssueStore'
import { LoadedIssues } from './LoadedIssues'
import type { Opening } from './Opening'
import { downloadResource, downloadResourceHR, generatePNG, HrCounters, saveDownloadHR } from './onDemand'
import { PageLoading } from './PageLoading'
import { getSpecialSectionsPage, getSpecialSectionsQuery, isSpecialSection } from './specialSections'

export class NewspaperManager extends LoadedIssues {
  /** One download at a time, and only small pictures: the last issue came slowly. */
  lowSpeedDownload = false
  downloadMultiZips = false
  maxZipsToDownloadEachRequest = 10
  /** The number of the opening that has brought the open issue: downloads for an earlier one don't count. */
  currentDownloadRef = 0
  hrCounters = new HrCounters()
  /** Missing after the end. */
  downloadManager?: DownloadManager

  readonly pageRows = new PageRows()
  readonly pageDownloads = new PageDownloads(this)
  readonly pageLoading = new PageLoading(this)
  readonly issueStore = new IssueStore(this)
  readonly issueOpening = new IssueOpening(this)
  readonly indexUpdate = new IndexUpdate(this)
  readonly #listeners: ListenerId[]
  #statusWritten = Promise.resolve()

  constructor(setup: PaperSetupConfig) {
    super(setup)
    this.downloadManager = new DownloadManager(setup.xpaper, setup.machineForHR, this.saveImages)
    this.#listeners = this.#listen()
  }

  async init(): Promise<void> {
    const { setup } = this
    this.lowSpeedDownload = false
    this.downloadMultiZips = setup.downloadMultiZips
    this.maxZipsToDownloadEachRequest = setup.maxZipsToDownloadEachRequest
    this.currentNewspaper = undefined
    this.currentPage = undefined
    this.lastHighQueuePriorityValue = 1
    this.pageDownloads.resetPageCounters()
    this.resetPageHrCounters()
    await this.pageRows.flush()
    this.issueStore.clearLeftovers()
    this.status = new NewspaperStatus()
    await this.status.init(setup, getFolivoxStartupParams())
  }

  /** Downloads that are under way end by themselves. An opening may go on in another paper: it ends with whoever began it. */
  async destroy(): Promise<void> {
    this.clearQueues()
    this.pageLoading.withdrawQuestions()
    this.unregister()
    await this.pageRows.flush()
    await this.#statusWritten
    await this.closeCurrentEditionDatabase()
    this.newspapers = []
    this.downloadManager = undefined
    this.currentNewspaper = undefined
    this.currentPage = undefined
  }

  unregister(): void {
    for (const listener of this.#listeners.splice(0)) EventRegister.rm(listener)
  }

  // Issues

  /** Fails with a `DownloadError` when the server refuses the issue. */
  downloadNewspaper(issue: string, edition: string, opening?: Opening): Promise<OpeningResult> {
    return this.issueOpening.open(issue, edition, opening)
  }

  /** Of the open issue. */
  async loadPages(skipUpdate = false): Promise<void> {
    await this.pageLoading.loadPages(skipUpdate)
  }

  updateIndex(): Promise<boolean> {
    return this.indexUpdate.updateIndex()
  }

  insertIssueDBIntoDatabases(
    db: string,
    issue: string,
    edition: string,
    secret?: string,
    network?: string,
  ): Promise<boolean> {
    return insertIssueDBIntoDatabases(this, db, issue, edition, secret, network)
  }

  /** Mostly because it has been deleted: what waits for its database must not get into another one in its place. */
  override removeNewspaper(newspaper: NewspaperIssue | undefined): void {
    if (newspaper) this.pageRows.forgetImages(newspaper)
    super.removeNewspaper(newspaper)
  }

  /** In memory at once. The device's index learns of it when the pages' images are in the issue's database. */
  async updateNewspaperStatus(status: number): Promise<void> {
    if (!this.currentNewspaper) return
    this.currentNewspaper.setStatus(status)
    this.#statusWritten = this.#writeStatus(this.currentNewspaper)
    await this.#statusWritten
  }

  /** An issue that lacks articles, or whose pictures could not be listed, must not count as complete at the next start. Never fails. */
  async #writeStatus(newspaper: NewspaperIssue): Promise<void> {
    const areListed = await this.pageRows.flush(newspaper)
    // It may have changed again meanwhile.
    const isComplete = areListed && !this.indexUpdate.lacksArticles(newspaper)
    const status = isComplete ? newspaper.getStatus() : DBStatus.DB_DOWNLOADED
    await recordStatus(newspaper, status).catch(Logger.warn)
  }

  async updateNewspaperNetwork(network: string): Promise<void> {
    getFolivoxConfig().setLastDbNetwork(network)
    const newspaper = this.currentNewspaper
    if (!newspaper) return
    newspaper.setDbNetwork(network)
    const [paper, issue, edition] = [newspaper.getPaper(), newspaper.getIssue(), newspaper.getEdition()]
    const write = FolivoxDatabasesManager.updateNetwork(paper, issue, edition, network, newspaper.getPSetup())
    await write.catch(Logger.warn)
  }

  /**
   * The reader's setting has begun some of them whole, and he has ordered others so: nobody can tell them apart, and he pays for
   * the line.
   */
  #endWholeIssues(): void {
    const [whole, network] = [DownloadType.FULL, getFolivoxConfig().network]
    for (const newspaper of this.newspapers)
      if (newspaper.getDbNetwork() === whole) newspaper.setDbNetwork(network)
    FolivoxDatabasesManager.replaceNetwork(whole, network).catch(Logger.warn)
  }

  /** Both are false when the manager has ended. */
  async closeCurrentEditionDatabase(): Promise<boolean> {
    if (!this.downloadManager) return false
    if (this.currentNewspaper) await this.databaseOf(this.currentNewspaper).closeDatabase()
    return true
  }

  async deleteCurrentEditionDatabase(): Promise<boolean> {
    if (!this.downloadManager) return false
    const newspaper = this.currentNewspaper
    if (!newspaper) return true
    this.pageRows.forgetImages(newspaper)
    await this.databaseOf(newspaper).deleteDatabase()
    return true
  }

  isCurrentNewspaperASpecialSection(): boolean {
    return isSpecialSection(this.setup)
  }
  /** An address. */
  hasSpecialSection(): string {
    return getSpecialSectionsQuery(this.currentNewspaper)
  }
  getSpecialSectionPage(showSections: boolean): string {
    return getSpecialSectionsPage(this.currentNewspaper, showSections)
  }

  // Downloads

  /** From 0 to 1. */
  readonly getDownloadProgress = (): number => this.pageDownloads.getDownloadProgress()

  async downloadThumbnailImageOnQueue(page: Page, image: EPaperImage): Promise<EPaperImage | undefined> {
    const { currentNewspaper, downloadManager } = this
    return currentNewspaper && downloadManager?.loadThumbnailInQueue(currentNewspaper, page, image)
  }

  /** Images of an issue that has been deleted or replaced must not get into the database that has its place. */
  readonly saveImages = async (images: EPaperImage[], newspaper = this.currentNewspaper): Promise<void> => {
    if (newspaper && this.newspapers.includes(newspaper))
      await this.pageRows.saveImagesInDB(newspaper.dbFilename, images)
  }

  /** Nothing that waits is fetched any more. */
  clearQueues(): void {
    this.pageLoading.stop()
    this.resetPageHrCounters()
    this.downloadManager?.clearQueues()
  }

  resetPageHrCounters(): void {
    this.hrCounters = new HrCounters()
  }

  /** Single boxes in high resolution have to wait for the pages. Also drops what waits. */
  resizeHighResQueue(): void {
    const isComplete = this.currentNewspaper?.isNewspaperCompleteForMode() ?? false
    this.downloadManager?.startHighResDownloadQueue(this.lowSpeedDownload || !isComplete)
  }

  #changePools(): void {
    const isLimited = !NetworkUtils.isHighSpeedNetwork()
    this.downloadManager?.setHighPriorityQueuePoolSize(isLimited)
    this.downloadManager?.setStandardQueuePoolSize(isLimited)
  }

  #listen(): ListenerId[] {
    const { on } = EventRegister
    return [
      on('ON_CONNECTIVITY_CHANGE', ({ online }) => {
        this.#changePools()
        // Another line has a speed of its own.
        this.lowSpeedDownload = false
        if (online) this.pageLoading.goOn()
      }),
      // It may be ended there: what has come need not come again.
      on('ON_STATE_CHANGE_GOING_BACKGROUND', () => this.pageRows.flush()),
      on('FOLIVOX_CONFIG_CHANGE', ({ previousConfig: { limit, network, networkTimestamp } }) => {
        const config = getFolivoxConfig()
        if (limit !== undefined && limit !== config.limit) makeRoom(this)
        // Where the reader has chosen nothing, another paper brings a setting of its own.
        const hasChosen = networkTimestamp !== config.networkTimestamp
        if (hasChosen && network === DownloadType.FULL && !FolivoxUtils.isModeFull()) this.#endWholeIssues()
      }),
      on('FOLIVOX_DOWNLOAD_FULL_EDITION', () => this.pageLoading.orderFullEdition()),
      on('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', request => downloadResource(this, request)),
      on('FOLIVOX_SAVE_HR', request => saveDownloadHR(this, request)),
      on('FOLIVOX_REQUEST_DOWNLOAD_HR', request => downloadResourceHR(this, request)),
      on('FOLIVOX_GENERATE_PNG', request => generatePNG(this, request)),
      on('FOLIVOX_RESTART_HIGH_RES_QUEUE', () => {
        this.downloadManager?.restartHighResQueue()
        // The reader has come to rest: what he looks at needn't wait for pages that he may never see.
        this.downloadManager?.increaseHighResDownloadQueueConcurrency()
      }),
      on('FOLIVOX_RESUME_HIGH_RES_QUEUE', () => this.downloadManager?.resumeHighResQueue()),
      on('FOLIVOX_PAUSE_HIGH_RES_QUEUE', () => this.downloadManager?.pauseHighResQueue()),
      on('FOLIVOX_CLEAR_HIGH_RES_QUEUE', request => {
        this.resizeHighResQueue()
        request?.callback?.()
      }),
      on('ON_THUMBNAIL_CLOSE', () => this.downloadManager?.clearThumbnailQueue()),
      on('FOLIVOX_CLOSE_CURRENT_DB', () => this.closeCurrentEditionDatabase()),
    ]
  }
}
