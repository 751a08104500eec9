/** The issues that are in memory, which of them the reader has open, and on which page. */
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import type { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import type { NewspaperStatus } from '../purge/NewspaperStatus'

export class LoadedIssues {
  /** Under which the device's index lists the issues. */
  paper = ''
  newspapers: NewspaperIssue[] = []
  currentNewspaper?: NewspaperIssue
  currentPage?: Page
  /** Rises with each step of the reader, so that what he looks at now is fetched before what he has left. */
  lastHighQueuePriorityValue = 1
  /** Missing until `init` has ended. */
  status?: NewspaperStatus
  /** Missing after the end. */
  editionsManager?: FolivoxEditionsManager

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
      const newspaper = await FolivoxDatabasesManager.getIssue(this.paper, issue, edition)
      return (await this.loadNewspaper(newspaper)) ? newspaper : undefined
    } catch {
      return undefined
    }
  }

  /** Reads the pages. False when the issue's database is missing or can't be read. */
  async loadNewspaper(newspaper: NewspaperIssue | undefined): Promise<boolean> {
    const { editionsManager } = this
    if (!newspaper || !editionsManager) return false
    try {
      if (!(await VelmoraFileUtils.exists(newspaper.dbFilename))) return false
      editionsManager.initDatabase(newspaper.dbFilename)
      const { dbIssue, dbEdition, dbSecret } = newspaper
      newspaper.setEditionModel(await editionsManager.getEdition(dbIssue, dbEdition, dbSecret))
      this.addNewspaper(newspaper)
      return true
    } catch {
      return false
    }
  }

  /** In place of an older one of the same date and edition: it would come back when this one is removed. */
  addNewspaper(newspaper: NewspaperIssue): void {
    const place = this.#placeOf(newspaper)
    if (place < 0) this.newspapers.push(newspaper)
    else this.newspapers[place] = newspaper
  }

  updateNewspaper(newspaper: NewspaperIssue): void {
    this.addNewspaper(newspaper)
  }

  /** The page that is open stays. */
  removeNewspaper(newspaper: NewspaperIssue | undefined): void {
    if (!newspaper) return
    const place = this.#placeOf(newspaper)
    if (place >= 0) this.newspapers.splice(place, 1)
    if (this.currentNewspaper?.equals(newspaper)) this.currentNewspaper = undefined
  }

  #placeOf(newspaper: NewspaperIssue): number {
    return this.newspapers.findIndex(
      other => other.getIssue() === newspaper.getIssue() && other.getEdition() === newspaper.getEdition(),
    )
  }
}
