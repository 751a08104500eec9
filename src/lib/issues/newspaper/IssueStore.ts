/** Fetches issues from the paper's server, and enters them into the device's index. Their pages mostly come later. */
import { sendFolivoxDownloadIpaddb } from '../../analytics/FolivoxAnalytics'
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { type DownloadError, isRefusal, isWithheld } from '../../core/DownloadError'
import { needingRoom } from '../../core/downloads/room'
import type { EditionDownloadResult } from '../../core/epaper/issueFiles'
import { getFolivoxConfig } from '../../core/Services'
import { DownloadType } from '../../store/DownloadType'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { fileSourceOf } from '../../store/fileNames'
import type { EPaperImage } from '../../store/model/EPaperImage'
import { DBStatus, type NewspaperIssue } from '../../store/NewspaperIssue'
import { LoginManager } from '../../user/LoginManager'
import { beforeRestart } from '../../user/pendingOperations'
import { FileUtils } from '../../utils/FileUtils'
import { Logger } from '../../utils/Logger'
import { StringUtils } from '../../utils/StringUtils'
import { deletePageFolders, getPageFolder, getPageFolders } from '../database/editionFiles'
import { FolivoxEditionsManager } from '../database/FolivoxEditionsManager'
import { clearLeftovers } from '../purge/leftovers'
import { noteRoom } from '../purge/makeRoom'
import { downloadEditionDB, tellOfSilence } from '../queues/issueData'
import { imageOf } from '../queues/pageImages'
import { adjustToSpeed } from './downloadSpeed'
import { getCurrentVersionOfPage } from './indexChanges'
import type { LoadedIssues } from './LoadedIssues'
import type { NewspaperManager } from './NewspaperManager'
import { deleteOthers, keepPictures } from './olderPictures'
import { mustAskForFullDownload } from './PageLoading'

export type StoredIssue = {
  /** A database has come, whatever was in it. */
  downloadedDB: boolean
  /** Missing when it can't be read. */
  newspaper?: NewspaperIssue
  /** Pages that came with the database. */
  advancedPagesNumber: number
  /** The server may have a word for the reader in them. */
  headers?: Headers
}

/** Of all managers: one that has ended leaves its last download behind. */
const underWay = new Map<string, Promise<unknown>>()

/** The edition that the reader has asked for last. Only its download tells him how far it is. */
let awaited: string | undefined

/** What was asked for before there was a manager that could keep it, unless it has failed before anybody waited for it. */
let ahead: { key: string; files: Promise<Partial<EditionDownloadResult>> } | undefined

/** For a first visit: the issue is on its way while the app still gets ready. Nothing is told if it doesn't come. */
export function fetchAhead(setup: PaperSetupConfig, issue: string, edition: string): void {
  const key = keyOf(setup.xpaper, issue, edition)
  const isAwaited = () => awaited === key
  const files = downloadEditionDB(setup, setup.xpaper, issue, edition, wantsFirstPages(setup), { isAwaited })
  ahead = { key, files }
  const forget = () => {
    ahead = undefined
  }
  files.then(({ db }) => db || forget(), forget)
}

async function takeAhead(key: string): Promise<Partial<EditionDownloadResult> | undefined> {
  if (ahead?.key !== key) return undefined
  // The reader may have logged in since a refusal. All other attempts have been made while he waited.
  const result = await ahead.files.catch(() => undefined)
  ahead = undefined
  return result
}

export class IssueStore {
  /** The server's word on where the issue's files are. Nobody waits for it unless they are not where they should be. */
  status: Promise<unknown> = Promise.resolve()
  #cleared: Promise<unknown> = Promise.resolve()

  constructor(private readonly manager: NewspaperManager) {}

  /** What an earlier run of the app has left behind. Downloads wait for the end of that. */
  clearLeftovers(): void {
    if (underWay.size === 0 && !ahead) this.#cleared = clearLeftovers()
  }

  /** For whoever wants an edition that is on its way: a second download would write the same files. */
  findDownload(issue: string, edition: string): Promise<unknown> | undefined {
    return underWay.get(this.#keyOf(issue, edition))
  }

  /** It was asked for before it could be opened: perhaps it has come while there was a network. */
  isFetchedAhead(issue: string, edition: string): boolean {
    return ahead?.key === this.#keyOf(issue, edition)
  }

  waitFor(issue: string, edition: string): void {
    awaited = this.#keyOf(issue, edition)
  }

  fetch(issue: string, edition: string): Promise<StoredIssue> {
    return this.#keepTrack(this.#keyOf(issue, edition), () => needingRoom(() => this.#fetch(issue, edition)))
  }

  /**
   * Fetches a new version of a stored edition. The old one stays in its place until the new one can be read, and its
   * pictures stay until there are new ones. Gives nothing when no new version came.
   */
  async replace(old: NewspaperIssue): Promise<NewspaperIssue | undefined> {
    const [issue, edition] = [old.getIssue(), old.getEdition()]
    const key = `${this.#keyOf(issue, edition)} anew`
    const other = underWay.get(key)
    // The reader has left the paper and come back meanwhile.
    if (other) return (await other) ? this.manager.getNewspaperFromDB(issue, edition) : undefined
    const aside = `${StringUtils.getParentPath(old.dbFilename)}.new/`
    return this.#keepTrack(key, () =>
      this.#replace(old, aside).finally(() => FileUtils.clearUnusedDownloadedFiles(aside)),
    )
  }

  #keyOf(issue: string, edition: string): string {
    return keyOf(this.manager.paper, issue, edition)
  }

  #keepTrack<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
    const download = beforeRestart(this.#cleared.then(work)).finally(() => underWay.delete(key))
    underWay.set(key, download)
    return download
  }

  async #fetch(issue: string, edition: string): Promise<StoredIssue> {
    const { manager } = this
    const answer = await this.#download(issue, edition, wantsFirstPages(manager.setup))
    const { db, pages, secret, responseHeaders: headers } = answer
    if (!db) return { downloadedDB: false, advancedPagesNumber: 0, headers }

    const database = new FolivoxEditionsManager(db, manager.paper)
    await database.forgetAside()
    const images = await readFirstPages(database, pages)
    // Whatever happens before he has decided brings only the least.
    const least = mustAskForFullDownload() ? DownloadType.MID_AND_LOW : undefined
    const network = manager.lowSpeedDownload ? DownloadType.LOW_ONLY : least
    let newspaper: NewspaperIssue | undefined
    if (await manager.insertIssueDBIntoDatabases(db, issue, edition, secret, network)) {
      // On a full device they come again when there is room. The issue can be read.
      if (images.length > 0) await database.saveImages(images).catch(Logger.warn)
      newspaper = await manager.getNewspaperFromDB(issue, edition)
    }
    if (!newspaper || newspaper.isEmpty()) {
      manager.removeNewspaper(newspaper)
      await database.deleteDatabase()
      return { downloadedDB: true, advancedPagesNumber: 0, headers }
    }
    await noteRoom()

    const advancedPages = newspaper
      .getPages()
      .filter(page => images.some(image => image.getPageId() === page.getPageId()))
    for (const page of advancedPages)
      await manager.downloadManager?.generateTextPngFromImages(newspaper, page, page.getImages())
    return { downloadedDB: true, newspaper, advancedPagesNumber: advancedPages.length, headers }
  }

  async #replace(old: NewspaperIssue, aside: string): Promise<NewspaperIssue | undefined> {
    const { manager } = this
    const [issue, edition] = [old.getIssue(), old.getEdition()]
    await FileUtils.clearUnusedDownloadedFiles(aside)
    // New first pages would lie among the files of the old ones.
    const { db, secret } = await this.#download(issue, edition, false, aside)
    if (!db) return undefined
    const database = new FolivoxEditionsManager(db, old.getPaper())
    const model = await database.getEdition(issue, edition)
    if (model.isEmpty()) throw new Error(`The new version of ${issue} has no pages`)

    const changed: string[] = []
    for (const page of model.getPages()) {
      const older = getCurrentVersionOfPage(old.getEditionModel(), page)
      if (older) keepPictures(older, page)
      const folder = getPageFolder(old.dbFilename, page)
      if (older?.getModifyTime() !== page.getModifyTime() && folder) changed.push(folder)
    }
    await database.saveImages(model.getPages().flatMap(page => page.getImages()))
    await database.closeDatabase()

    const oldFolders = await getPageFolders([old.dbFilename])
    // The new database comes without pictures of its own. If the app is closed now, the issue must not count as complete.
    await recordStatus(old, DBStatus.DB_DOWNLOADED)
    await FileUtils.moveFile(db, old.dbFilename)
    manager.pageRows.forgetImages(old)
    await manager.insertIssueDBIntoDatabases(old.dbFilename, issue, edition, secret, old.getDbNetwork())
    for (const folder of await getPageFolders([old.dbFilename])) oldFolders.delete(folder)
    await deletePageFolders(old.dbFilename, oldFolders)
    for (const folder of changed) await deleteOthers(folder)
    return manager.getNewspaperFromDB(issue, edition)
  }

  /** Some papers hand out their issues under another name, which the server's status tells. */
  async #download(
    issue: string,
    edition: string,
    appendFirstPages: boolean,
    folder?: string,
  ): Promise<Partial<EditionDownloadResult>> {
    const { manager } = this
    const { setup } = manager
    // Nobody waits for a new version of what he can read.
    const isAwaited = () => !folder && awaited === this.#keyOf(issue, edition)
    const options = { folder, isAwaited }
    const download = async () =>
      (!folder && (await takeAhead(this.#keyOf(issue, edition)))) ||
      (await manager.downloadManager?.downloadEditionDB(setup, issue, edition, appendFirstPages, options)) ||
      {}
    const begin = Date.now()
    const asked = setup.fileSource?.dbDownloadPSetup
    const mayComeNow = async (refusal: DownloadError) => {
      // Readers without a subscription get the demonstration issue in this way.
      await this.status
      const { dbDownloadPSetup } = fileSourceOf(setup)
      if (dbDownloadPSetup && dbDownloadPSetup !== asked) return true
      return isWithheld(refusal) && LoginManager.hasLoggedInSince(setup, begin)
    }
    const result = await download().catch(async error => {
      if (!isRefusal(error)) throw error
      const silence = tellOfSilence(isAwaited)
      if (await mayComeNow(error).finally(silence.end)) return download()
      throw error
    })
    const { speed } = result
    sendFolivoxDownloadIpaddb(setup.paper, issue, edition, speed)
    if (speed) getFolivoxConfig().setLastDbDownloadSpeed(speed)
    adjustToSpeed(manager, speed ?? 0)
    return result
  }
}

const keyOf = (paper: string, issue: string, edition: string) => `${paper} ${issue} ${edition}`

function wantsFirstPages({ enableAppendFirstPages }: PaperSetupConfig): boolean {
  return enableAppendFirstPages && !FolivoxUtils.isModeLow()
}

async function readFirstPages(
  database: FolivoxEditionsManager,
  folders: EditionDownloadResult['pages'] = [],
): Promise<EPaperImage[]> {
  const images: EPaperImage[] = []
  for (const folder of folders) {
    const page = await database.getPageByFilename(folder.name).catch(() => undefined)
    if (page) images.push(...folder.images.map(file => imageOf(page, file)))
  }
  return images
}

/** In the device's index. Another paper may have been opened meanwhile. */
export async function recordStatus(newspaper: NewspaperIssue, status: number): Promise<void> {
  const [paper, issue, edition] = [newspaper.getPaper(), newspaper.getIssue(), newspaper.getEdition()]
  await FolivoxDatabasesManager.updateStatus(paper, issue, edition, status, newspaper.getPSetup())
}

/** False on any failure. `network` is a `DownloadType`, by default the reader's. */
export async function insertIssueDBIntoDatabases(
  { paper, setup }: LoadedIssues,
  db: string,
  issue: string,
  edition: string,
  secret?: string,
  network?: string,
): Promise<boolean> {
  try {
    const { pSetup, originalMachine } = setup
    const values = [db, paper, issue, edition, secret, pSetup, network, originalMachine] as const
    return await needingRoom(() => FolivoxDatabasesManager.insertIssue(...values))
  } catch {
    return false
  }
}
