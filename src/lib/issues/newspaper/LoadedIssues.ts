/**
 * The issues that are in memory, which of them the reader has open, and on which page. Nobody else keeps that: whoever needs
 * it asks here.
 */
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { getFolivoxConfig } from '../../core/Services'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { Logger } from '../../utils/Logger'
import { FolivoxEditionsManager, isEndless } from '../database/FolivoxEditionsManager'
import type { NewspaperStatus } from '../purge/NewspaperStatus'
import { fetchMissingArticles } from './missingArticles'

export class LoadedIssues {
  newspapers: NewspaperIssue[] = []
  currentNewspaper?: NewspaperIssue
  currentPage?: Page
  /** Rises with each step of the reader, so that what he looks at now is fetched before what he has left. */
  lastHighQueuePriorityValue = 1
  /** Missing until `init` has ended. */
  status?: NewspaperStatus

  /** The issues are this paper's, whatever the reader has opened by the time that they come. */
  constructor(readonly setup: PaperSetupConfig) {}

  /** Under which the device's index lists the issues. */
  get paper(): string {
    return this.setup.xpaper
  }

  getStatus(): NewspaperStatus | undefined {
    return this.status
  }
  getCurrentNewspaper(): NewspaperIssue | undefined {
    return this.currentNewspaper
  }
  getCurrentPage(): Page | undefined {
    return this.currentPage
  }

  setCurrentNewspaper(newspaper: NewspaperIssue): void {
    const left = this.currentNewspaper
    if (left && left.dbFilename !== newspaper.dbFilename) this.databaseOf(left).closeDatabase()
    this.currentNewspaper = newspaper
    getFolivoxConfig().setLastOperationTimestamp()
    this.status?.setLastIssue(newspaper.getIssue())
    this.status?.setLastEdition(newspaper.getEdition())
  }

  /** The first page when none is given. */
  setCurrentPage(pageId?: number): void {
    if (!this.currentNewspaper) return
    this.lastHighQueuePriorityValue += 1
    const edition = this.currentNewspaper.getEditionModel()
    this.currentPage = pageId === undefined ? edition?.getFirstPage() : edition?.getPageById(pageId)
    if (this.currentPage) this.status?.setLastPageNumber(this.currentPage.getPage())
  }

  /** From memory, or else from the device. */
  async getNewspaper(issue: string, edition: string): Promise<NewspaperIssue | undefined> {
    const loaded = this.newspapers.find(other => other.getIssue() === issue && other.getEdition() === edition)
    return loaded ?? this.getNewspaperFromDB(issue, edition)
  }

  async getNewspaperFromDB(issue: string, edition: string): Promise<NewspaperIssue | undefined> {
    try {
      const newspaper = await FolivoxDatabasesManager.getIssue(this.paper, issue, edition, this.setup)
      return (await this.loadNewspaper(newspaper)) ? newspaper : undefined
    } catch {
      return undefined
    }
  }

  /** Reads the pages. False when the issue's database is missing, can't be read, or has none of this edition. */
  async loadNewspaper(newspaper: NewspaperIssue | undefined): Promise<boolean> {
    if (!newspaper || !(await VelmoraFileUtils.exists(newspaper.dbFilename).catch(() => false))) return false
    const database = this.databaseOf(newspaper)
    try {
      const { dbIssue, dbEdition, setup } = newspaper
      newspaper.setEditionModel(await database.getEdition(dbIssue, dbEdition, setup))
    } catch (error) {
      Logger.warn(`The issue ${newspaper.getIssue()} can not be read:`, error)
      // It would keep the reader waiting at each start.
      if (isEndless(error)) await database.setAside().catch(Logger.error)
      return false
    }
    if (newspaper.isEmpty()) return false
    this.addNewspaper(newspaper)
    // Nobody waits for the server to see what is there.
    fetchMissingArticles(newspaper, database)
    return true
  }

  databaseOf(newspaper: NewspaperIssue): FolivoxEditionsManager {
    return new FolivoxEditionsManager(newspaper.dbFilename, newspaper.getPaper())
  }

  /** In place of an older one of the same date and edition: it would come back when this one is removed. */
  addNewspaper(newspaper: NewspaperIssue): void {
    const place = this.#placeOf(newspaper)
    if (place < 0) this.newspapers.push(newspaper)
    else this.newspapers[place] = newspaper
  }

  /** The page that is open stays. */
  removeNewspaper(newspaper: NewspaperIssue | undefined): void {
    if (!newspaper) return
    const place = this.#placeOf(newspaper)
    if (place >= 0) this.newspapers.splice(place, 1)
    if (this.currentNewspaper?.equals(newspaper)) this.currentNewspaper = undefined
  }

  #placeOf(newspaper: NewspaperIssue): number {
    return this.newspapers.findIndex(other => other.equals(newspaper))
  }
}
