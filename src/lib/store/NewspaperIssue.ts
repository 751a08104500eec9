/** One edition of an issue that is stored on the device: its row in the index of issues, and its pages once they are read. */
import type { SqlRow, SqlValue } from '../../host/sqlite/Sqlite'
import { getActivePSetup, type PSetup } from '../config/loadedSetups'
import { FolivoxUtils } from './FolivoxUtils'
import type { Edition } from './model/Edition'
import type { Page } from './model/Page'
import { VelmoraFileUtils } from './VelmoraFileUtils'

/** How far the download has come. Later stages have greater numbers. */
export const DBStatus = {
  DB_DOWNLOADED: 0,
  LOW_MID_PDF_DOWNLOADED: 1,
  PAPER_BACKGROUND_DOWNLOAD_STARTED: 2,
  PAPER_BACKGROUND_DOWNLOADED: 3,
  HIGH_RES_DOWNLOAD_STARTED: 4,
  HIGH_RES_DOWNLOADED: 5,
  GALLERY_DOWNLOAD_STARTED: 12,
  GALLERY_DOWNLOADED: 13,
} as const

export class NewspaperIssue {
  /** Seconds since 1970. */
  readonly dbDowntime: number
  /** The issue's own database. */
  readonly dbFilename: string
  readonly dbPSetup: string
  readonly dbPaper: string
  /** A date such as "20240305". */
  readonly dbIssue: string
  readonly dbEdition: string
  /** A `DBStatus`. */
  dbStatus: number
  /** Encrypts the names of the issue's files in requests. */
  readonly dbSecret: string
  /** The `DownloadType` by which it was fetched. */
  dbNetwork: string
  /** The paper's server. Earlier versions of the app didn't keep it. */
  readonly dbMachine: string
  editionModel?: Edition

  /** `setup` is the paper that is asked for its files, whatever the reader opens meanwhile. */
  constructor(
    row: SqlRow = {},
    readonly setup: PSetup = getActivePSetup(),
  ) {
    this.dbDowntime = Number(row.db_downtime ?? 0)
    this.dbFilename = VelmoraFileUtils.getFolivoxBaseDirectory() + textOf(row.db_filename)
    this.dbPSetup = textOf(row.db_pSetup) || (setup.pSetup ?? '')
    this.dbPaper = textOf(row.db_paper)
    this.dbIssue = textOf(row.db_issue)
    this.dbEdition = textOf(row.db_edition)
    this.dbStatus = Number(row.db_status ?? Number.NaN)
    this.dbSecret = textOf(row.db_secret)
    this.dbNetwork = textOf(row.db_network)
    this.dbMachine = textOf(row.db_machine)
  }

  getIssue(): string {
    return this.dbIssue
  }
  getPSetup(): string {
    return this.dbPSetup
  }
  getPaper(): string {
    return this.dbPaper
  }
  getEdition(): string {
    return this.dbEdition
  }
  getDownloadTime(): number {
    return this.dbDowntime
  }
  getSecret(): string {
    return this.dbSecret
  }
  getMachine(): string {
    return this.dbMachine
  }

  // The index of issues learns of these from whoever sets them.

  setStatus(status: number): void {
    this.dbStatus = status
  }
  getStatus(): number {
    return this.dbStatus
  }
  setDbNetwork(network: string): void {
    this.dbNetwork = network
  }
  getDbNetwork(): string {
    return this.dbNetwork
  }

  setEditionModel(edition: Edition | undefined): void {
    this.editionModel = edition
  }
  getEditionModel(): Edition | undefined {
    return this.editionModel
  }
  getPages(): Page[] {
    return this.editionModel?.getPages() ?? []
  }
  updatePage(page: Page): void {
    this.editionModel?.updatePage(page)
  }
  isEmpty(): boolean {
    return this.editionModel?.isEmpty() ?? true
  }

  hasOnlyDatabaseDownloaded(): boolean {
    return this.dbStatus === DBStatus.DB_DOWNLOADED
  }
  hasMainComponentsDownloaded(): boolean {
    return this.#includes(DBStatus.LOW_MID_PDF_DOWNLOADED)
  }
  hasHighResolutionDownloaded(): boolean {
    return this.#includes(DBStatus.HIGH_RES_DOWNLOADED)
  }
  /** By what the reader wants now, not by what was wanted when it was fetched. */
  isNewspaperCompleteForMode(): boolean {
    return FolivoxUtils.isModeFull() ? this.hasHighResolutionDownloaded() : this.hasMainComponentsDownloaded()
  }

  equals(other: NewspaperIssue): boolean {
    return (
      this.dbPSetup === other.dbPSetup &&
      this.dbPaper === other.dbPaper &&
      this.dbIssue === other.dbIssue &&
      this.dbEdition === other.dbEdition
    )
  }

  #includes(status: number): boolean {
    return (this.dbStatus & status) === status
  }
}

function textOf(value: SqlValue | undefined): string {
  return value === null || value === undefined ? '' : String(value)
}
