/** Fetches issues from the paper's server, and enters them into the device's index. Their pages mostly come later. */
import { sendFolivoxDownloadIpaddb } from '../../../../lib/analytics/Analytics'
import type { EditionDownloadResult } from '../../../../lib/core/epaper/issueFiles'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { Database } from '../../../../lib/store/Database'
import { DownloadType } from '../../../../lib/store/DownloadType'
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { EPaperImage } from '../../../../lib/store/model/EPaperImage'
import { DBStatus, type NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { deletePageFolders, getPageFolders } from '../database/editionFiles'
import { imageOf } from '../queues/pageImages'
import { adjustToSpeed } from './downloadSpeed'
import type { NewspaperManager } from './NewspaperManager'
import { checkResponseHeaders } from './refusals'

export type StoredIssue = {
  /** A database has come, whatever was in it. */
  downloadedDB: boolean
  /** Missing when it can't be read. */
  newspaper?: NewspaperIssue
  /** Pages that came with the database. */
  advancedPagesNumber: number
}

/** Of all managers: one that has ended leaves its last download behind. */
const underWay = new Map<string, Promise<unknown>>()

export class IssueStore {
  constructor(private readonly manager: NewspaperManager) {}

  /** For whoever wants an edition that may be on its way: a second download would write the same files. */
  async waitForDownload(issue: string, edition: string): Promise<void> {
    await underWay.get(this.#keyOf(issue, edition))?.catch(() => {})
  }

  /** `replaced` is the edition as it lies on the device: it stays until the new database is there. */
  fetch(issue: string, edition: string, replaced?: NewspaperIssue): Promise<StoredIssue> {
    const key = this.#keyOf(issue, edition)
    const download = this.#fetch(issue, edition, replaced).finally(() => underWay.delete(key))
    underWay.set(key, download)
    return download
  }

  #keyOf(issue: string, edition: string): string {
    return `${this.manager.paper} ${issue} ${edition}`
  }

  async #fetch(issue: string, edition: string, replaced?: NewspaperIssue): Promise<StoredIssue> {
    const { manager } = this
    const { db, pages, secret } = await this.#download(issue, edition, replaced)
    if (!db) return { downloadedDB: false, advancedPagesNumber: 0 }

    const images = await this.#readFirstPages(db, pages)
    const network = manager.lowSpeedDownload ? DownloadType.LOW_ONLY : undefined
    let newspaper: NewspaperIssue | undefined
    if (await manager.insertIssueDBIntoDatabases(db, issue, edition, secret, network)) {
      if (!manager.editionsManager) throw new Error('The issue is stored, but nobody opens it any more')
      if (images.length > 0) await manager.pageRows.saveImagesInDB(db, images, true)
      newspaper = await manager.getNewspaperFromDB(issue, edition)
    }
    if (!newspaper || newspaper.isEmpty()) {
      manager.removeNewspaper(newspaper)
      await new Database(db).delete()
      return { downloadedDB: true, advancedPagesNumber: 0 }
    }

    const advancedPages = newspaper
      .getPages()
      .filter(page => images.some(image => image.getPageId() === page.getPageId()))
    for (const page of advancedPages)
      await manager.downloadManager?.generateTextPngFromImages(newspaper, page, page.getImages())
    return { downloadedDB: true, newspaper, advancedPagesNumber: advancedPages.length }
  }

  async #download(
    issue: string,
    edition: string,
    replaced?: NewspaperIssue,
  ): Promise<Partial<EditionDownloadResult>> {
    const { manager } = this
    const { paper = '', enableAppendFirstPages = true } = getActivePSetup()
    const oldFolders = replaced ? await getPageFolders([replaced.dbFilename]) : new Set<string>()
    // New first pages would lie among the files of the old ones.
    const appendFirstPages = enableAppendFirstPages && !FolivoxUtils.isModeLow() && !replaced
    const download = async () =>
      (await manager.downloadManager?.downloadEditionDB(issue, edition, appendFirstPages)) ?? {}
    const result = await (replaced ? this.#replace(replaced, download) : download())
    if (result.db && replaced) await deletePageFolders(replaced, oldFolders)

    const { speed, responseHeaders } = result
    sendFolivoxDownloadIpaddb(paper, issue, edition, speed)
    if (speed) getFolivoxConfig().setLastDbDownloadSpeed(speed)
    checkResponseHeaders(responseHeaders)
    adjustToSpeed(manager, speed ?? 0)
    return result
  }

  /** The new database comes without pages. If the app is closed then, the issue must not count as complete. */
  async #replace(
    replaced: NewspaperIssue,
    download: () => Promise<Partial<EditionDownloadResult>>,
  ): Promise<Partial<EditionDownloadResult>> {
    await this.manager.pageRows.resetBulkInsertTimeout(true)
    await recordStatus(replaced, DBStatus.DB_DOWNLOADED)
    let isReplaced = false
    try {
      const result = await download()
      isReplaced = result.db !== undefined
      return result
    } finally {
      if (!isReplaced) await recordStatus(replaced, replaced.getStatus())
    }
  }

  async #readFirstPages(db: string, folders: EditionDownloadResult['pages'] = []): Promise<EPaperImage[]> {
    const images: EPaperImage[] = []
    for (const folder of folders) {
      const page = await this.manager.pageRows.getPageByFilename(db, folder.name)
      if (page) images.push(...folder.images.map(file => imageOf(page, file)))
    }
    return images
  }
}

/** In the device's index. Another paper may have been opened meanwhile. */
export async function recordStatus(newspaper: NewspaperIssue, status: number): Promise<void> {
  const [paper, issue, edition] = [newspaper.getPaper(), newspaper.getIssue(), newspaper.getEdition()]
  await FolivoxDatabasesManager.updateStatus(paper, issue, edition, status, newspaper.getPSetup())
}

/** False on any failure. `network` is a `DownloadType`, by default the reader's. */
export async function insertIssueDBIntoDatabases(
  paper: string,
  db: string,
  issue: string,
  edition: string,
  secret?: string,
  network?: string,
): Promise<boolean> {
  try {
    const { pSetup } = getActivePSetup()
    return await FolivoxDatabasesManager.insertIssue(db, paper, issue, edition, secret, pSetup, network)
  } catch {
    return false
  }
}
