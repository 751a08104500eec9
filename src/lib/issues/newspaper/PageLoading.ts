/**
 * Brings an open issue up to date and fetches what its pages lack. A run of downloads lasts until all that it has asked for
 * has come or failed, or until the queues are emptied.
 */
import { partition, sortBy } from 'es-toolkit'
import { CustomAlert } from '../../core/CustomAlert'
import { isLineGone, trustLine } from '../../core/downloads/line'
import { expectRoom, explainFailedDownload, isRoomMissing } from '../../core/downloads/room'
import { EventRegister } from '../../core/EventRegister'
import { getFolivoxConfig, strings } from '../../core/Services'
import { DownloadType } from '../../store/DownloadType'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { EPaperImageType } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import { DBStatus, type NewspaperIssue } from '../../store/NewspaperIssue'
import { beforeRestart } from '../../user/pendingOperations'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { makeWay, noteRoom } from '../purge/makeRoom'
import type { PageDownloads } from '../queues/PageDownloads'
import type { NewspaperManager } from './NewspaperManager'
import { showOfflineNotice } from './offlineNotice'

type Run = {
  /** What the reader has asked for besides. */
  isFullEdition: boolean
  newspaper: NewspaperIssue
  /** A `DownloadType`, whatever the reader chooses meanwhile. */
  network: string
  /** The number of downloads of which nothing came. */
  failures: Promise<number>
}

/**
 * Milliseconds until a run that was broken off is tried again. Each further time they get longer, up to one of the others: a line
 * can be back at any moment, while what a server refuses may never come.
 */
const PAUSES = { first: 5000, withoutLine: 30_000, refused: 300_000 }

/** What the reader is told when pages don't come. */
const MISSING_PAGES = 'missing pages'
/** What he is asked before the whole issue comes. */
export const WHOLE_ISSUE = 'whole issue'

export class PageLoading {
  /** They share the queue and the progress, and end together. */
  #runs: Run[] = []
  /** Runs that were broken off: they go on as soon as something can be had again. */
  #cutOff: readonly Run[] = []
  #nextTry?: ReturnType<typeof setTimeout>
  #tries = 0
  /** The reader knows that it lacks pages, and need not be told each time, nor whenever he comes back to it. */
  #lacking?: NewspaperIssue

  constructor(private readonly manager: NewspaperManager) {}

  /** An issue that has just come from the server needs no update. */
  async loadPages(skipUpdate = false): Promise<void> {
    const { manager } = this
    const newspaper = manager.getCurrentNewspaper()
    if (!NetworkUtils.isOnline()) {
      EventRegister.emit('FOLIVOX_UPDATE_FINISHED', { success: false })
      this.triggerInitialDownload()
    } else if (newspaper && !skipUpdate) {
      // The one that is under way goes on to the download.
      if (manager.indexUpdate.isUpdating(newspaper)) return
      const updated = await manager.updateIndex()
      EventRegister.emit('FOLIVOX_UPDATE_FINISHED', { success: updated })
      if (newspaper === manager.getCurrentNewspaper()) this.updateCallback(updated)
    } else if (newspaper) {
      EventRegister.emit('FOLIVOX_NEWSPAPER_LOADED', { status: newspaper.getStatus() })
      if (mustAskForFullDownload()) this.#askForFullDownload()
      else this.triggerInitialDownload(newspaper.getDbNetwork())
    }
  }

  /** Also without an update the issue can lack pages, unless it is on its way anew. */
  updateCallback(updated: boolean): void {
    const { manager } = this
    const newspaper = manager.getCurrentNewspaper()
    if (!newspaper || manager.indexUpdate.isReplacing(newspaper)) return
    this.triggerInitialDownload(newspaper.getDbNetwork(), updated)
  }

  /** `requested` is a `DownloadType`; without one, the reader's holds. `isAnnounced` shows the progress from 0 on. */
  triggerInitialDownload(requested?: string, isAnnounced = false): void {
    const { manager } = this
    const { pageDownloads } = manager
    const newspaper = manager.getCurrentNewspaper()
    const network = chooseType(requested, manager.lowSpeedDownload)
    if (!NetworkUtils.isOnline()) {
      const status = newspaper?.getStatus() ?? DBStatus.DB_DOWNLOADED
      EventRegister.emit('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', { status })
      if (!PlatformUtils.isTablet()) showOfflineNotice(newspaper)
      return
    }

    manager.updateNewspaperNetwork(network)
    if (!manager.downloadManager || !newspaper) return
    const before = countUnfinished(pageDownloads)
    const passes = FolivoxUtils.isModeLow(network)
      ? [pageDownloads.loadPagesLow(newspaper)]
      : [pageDownloads.loadPagesComponents(newspaper)]
    if (FolivoxUtils.isModeFull(network)) passes.push(pageDownloads.loadPagesHRComponents(newspaper))
    if (countUnfinished(pageDownloads) === before) {
      if (this.#lacking === newspaper) this.#beginAnew()
      if (newspaper.hasOnlyDatabaseDownloaded()) manager.updateNewspaperStatus(endStatusOf(network))
      return
    }

    if (isAnnounced) EventRegister.emit('FOLIVOX_DOWNLOAD_PROGRESS', { progress: 0 })
    const { advancedPagesNumber } = pageDownloads
    if (advancedPagesNumber > 0) pageDownloads.addCompletedOperation(advancedPagesNumber)
    const startProgress = pageDownloads.getDownloadProgress()
    EventRegister.emit('FOLIVOX_INITIAL_DOWNLOAD_STARTED', { startProgress })
    this.#start({ isFullEdition: false, newspaper, network, failures: sum(passes) })
  }

  /** Also who knows already that the issue lacks pages is told when it doesn't come. */
  orderFullEdition(): void {
    this.#beginAnew()
    this.#downloadFullEdition()
  }

  #downloadFullEdition(): void {
    const { manager } = this
    const newspaper = manager.getCurrentNewspaper()
    if (!newspaper) return
    const network = DownloadType.FULL
    // Whenever the issue is opened again, that goes on until all of it is there.
    manager.updateNewspaperNetwork(network)
    const underWay = this.#runs.find(run => FolivoxUtils.isModeFull(run.network))
    const passes = [underWay?.failures ?? manager.pageDownloads.loadPagesHRComponents(newspaper)]
    // A slow connection has left the issue with small pictures only.
    const arePartsComing = this.#runs.some(run => !FolivoxUtils.isModeLow(run.network))
    if (!arePartsComing && !isWhole({ newspaper, network }))
      passes.push(manager.pageDownloads.loadPagesComponents(newspaper))
    this.#start({ isFullEdition: true, newspaper, network, failures: sum(passes) })
  }

  /** What waits is dropped, and nobody counts any more what is under way. */
  stop(): void {
    const { downloadManager, pageDownloads } = this.manager
    const runs = this.#runs
    this.#runs = []
    this.#cutOff = []
    clearTimeout(this.#nextTry)
    this.#tries = 0
    pageDownloads.resetPageCounters()
    downloadManager?.pauseStandardPriorityQueue()
    downloadManager?.standardDownloadQueue.clear()
    reportEnds(runs)
  }

  /** The reader has left the paper: his answers would lead nowhere. */
  withdrawQuestions(): void {
    for (const subject of [MISSING_PAGES, WHOLE_ISSUE]) EventRegister.emit('WITHDRAW_ALERT', { subject })
  }

  /** With all that the open issue lacks, whether it was begun before or not. It stays open, at the reader's place. */
  goOn(): void {
    const newspaper = this.manager.getCurrentNewspaper()
    const runs = this.#cutOff.filter(run => run.newspaper === newspaper)
    this.#cutOff = []
    clearTimeout(this.#nextTry)
    if (!newspaper || this.#runs.length > 0 || this.manager.indexUpdate.isUpdating(newspaper)) return
    if (runs.some(run => run.isFullEdition)) this.#downloadFullEdition()
    else this.triggerInitialDownload(newspaper.getDbNetwork())
  }

  /** What is missing comes by itself, whatever the reader answers. A full device may have room for it without the oldest issue. */
  async handleFailedOperations(failed: readonly Run[]): Promise<void> {
    if (failed.length === 0) return this.#beginAnew()
    this.#cutOff = failed
    // He can do nothing, and need not.
    if (!NetworkUtils.isOnline()) return
    const newspaper = this.manager.getCurrentNewspaper()
    if (!isRoomMissing()) this.#tryLater()
    else if (newspaper && (await makeWay(this.manager, newspaper.getIssue()))) {
      if (this.#cutOff === failed) this.goOn()
      return
    }
    if (this.#lacking === newspaper) return
    this.#lacking = newspaper
    const retry = () => {
      noteRoom()
      this.#beginAnew()
      this.#cutOff = failed
      this.goOn()
    }
    const buttons = [
      { text: strings('btn_cancel') },
      { text: strings('retry'), onPress: retry, isWayOn: true as const },
    ]
    const message = explainFailedDownload('err_download_edition')
    CustomAlert.alert('', message, buttons, { cancelable: false, subject: MISSING_PAGES })
  }

  /** What came by itself has not failed, also when the reader hasn't answered yet. */
  #beginAnew(): void {
    EventRegister.emit('WITHDRAW_ALERT', { subject: MISSING_PAGES })
    this.#tries = 0
    this.#lacking = undefined
  }

  /** A phone can believe in a network that is gone, and a server can be down for a while: one file shows when that is over. */
  #tryLater(): void {
    clearTimeout(this.#nextTry)
    const longest = isLineGone() ? PAUSES.withoutLine : PAUSES.refused
    const pause = Math.min(longest, PAUSES.first * 2 ** this.#tries)
    this.#nextTry = setTimeout(async () => {
      const failed = this.#cutOff
      const hasCome = await this.#fetchOne(this.#tries++)
      if (failed !== this.#cutOff) return
      if (hasCome) this.goOn()
      else this.#tryLater()
    }, pause)
  }

  /** Of what is missing, beginning with the page in view. Each attempt takes another page: one of them may never come. */
  async #fetchOne(attempt: number): Promise<boolean> {
    const { manager } = this
    const { downloadManager, lastHighQueuePriorityValue: priority } = manager
    const newspaper = manager.getCurrentNewspaper()
    if (!downloadManager || !newspaper || !NetworkUtils.isOnline()) return false
    const isLow = this.#cutOff.every(run => FolivoxUtils.isModeLow(run.network))
    const isFull = this.#cutOff.some(run => FolivoxUtils.isModeFull(run.network))
    const inView = manager.getCurrentPage()?.getPageId() ?? 0
    const missing = sortBy(newspaper.getPages(), [page => Math.abs(page.getPageId() - inView)]).flatMap(
      page => {
        const image = downloadManager
          .checkPageComponentsToDownload(page)
          .find(image => !isLow || image.isLow())
        if (image) return () => downloadManager.loadImageInQueue(newspaper, page, image, true, priority)
        const lacksHr = isFull && downloadManager.checkPageHRImagesToDownload(page).length > 0
        return lacksHr ? () => downloadManager.loadHRImagesInQueue(newspaper, page, true, priority) : []
      },
    )
    const fetch = missing[attempt % missing.length]
    // The reader has turned to all of them meanwhile.
    if (!fetch) return true
    return [await fetch()].flat().some(image => image !== undefined)
  }

  async #start(run: Run): Promise<void> {
    const runs = this.#runs
    runs.push(run)
    beforeRestart(run.failures)
    if (runs.length === 1) {
      trustLine()
      expectRoom()
    }
    this.manager.downloadManager?.startStandardPriorityQueue()
    if (runs.length > 1) return
    const failed: Run[] = []
    // Others may join while these are waited for.
    for (const run of runs) if ((await run.failures) > 0) failed.push(run)
    if (runs === this.#runs) this.#end(runs, failed)
  }

  #end(runs: Run[], failed: Run[]): void {
    const { manager } = this
    const [fullEditions, others] = partition(runs, run => run.isFullEdition)
    const isComplete = (run: Run) => !failed.includes(run) && isWhole(run)
    this.#runs = []
    manager.downloadManager?.pauseStandardPriorityQueue()
    // The highest status comes last.
    const complete = [...others, ...fullEditions].filter(isComplete)
    for (const { network } of complete) manager.updateNewspaperStatus(endStatusOf(network))
    if (complete.length > 0) noteRoom()
    this.handleFailedOperations(runs.filter(run => !complete.includes(run)))
    manager.pageDownloads.resetPageCounters()
    if (others.length > 0) manager.downloadManager?.increaseHighResDownloadQueueConcurrency()
    const hasFullEdition = fullEditions.some(isComplete)
    if (hasFullEdition) EventRegister.emit('FOLIVOX_FULL_DOWNLOAD_FINISHED')
    reportEnds(hasFullEdition ? others : runs)
  }

  #askForFullDownload(): void {
    const buttons = [
      {
        text: strings('btn_cancel'),
        onPress: () => this.triggerInitialDownload(DownloadType.MID_AND_LOW),
      },
      { text: strings('btn_ok'), onPress: () => this.triggerInitialDownload() },
    ]
    const [title, message] = [strings('mobile_network_warning'), strings('offline_download_dialog')]
    CustomAlert.alert(title, message, buttons, { cancelable: false, subject: WHOLE_ISSUE })
  }
}

/** High resolution costs more than the reader may think of. */
export function mustAskForFullDownload(): boolean {
  return NetworkUtils.isCellular() && FolivoxUtils.isModeFull()
}

/** An issue that has only small pictures is completed once the connection is fast. */
function chooseType(requested: string | undefined, lowSpeedDownload: boolean): string {
  // More than he usually wants: he has asked for the whole of this one, over whatever line.
  if (requested === DownloadType.FULL && !FolivoxUtils.isModeFull()) return requested
  if (lowSpeedDownload || !NetworkUtils.isHighSpeedNetwork()) return DownloadType.LOW_ONLY
  return requested && requested !== DownloadType.LOW_ONLY ? requested : getFolivoxConfig().network
}

function endStatusOf(network: string): number {
  return FolivoxUtils.isModeFull(network) ? DBStatus.HIGH_RES_DOWNLOADED : DBStatus.LOW_MID_PDF_DOWNLOADED
}

/** An archive of several pages can lack one, and high resolution alone makes no page. */
function isWhole({ newspaper, network }: Pick<Run, 'newspaper' | 'network'>): boolean {
  const { LOW, GRAPH, TEXT } = EPaperImageType
  const types = FolivoxUtils.isModeLow(network) ? [LOW] : [GRAPH, TEXT]
  const hasPictures = (page: Page) => types.some(type => page.hasPresentImage(type))
  return newspaper.getPages().every(hasPictures)
}

function countUnfinished({ downloadOperations, completedDownloadOperations }: PageDownloads): number {
  return downloadOperations - completedDownloadOperations
}

async function sum(numbers: Promise<number>[]): Promise<number> {
  return (await Promise.all(numbers)).reduce((total, number) => total + number, 0)
}

/**
 * Each start that was reported needs its end, also when the download was broken off. A full edition that has not come ends in
 * the same way: the reader's button waits for it.
 */
function reportEnds(runs: Run[]): void {
  const [fullEditions, others] = partition(runs, run => run.isFullEdition)
  for (const { newspaper } of others.length > 0 ? others : fullEditions.slice(0, 1))
    EventRegister.emit('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', { status: newspaper.getStatus() })
}
