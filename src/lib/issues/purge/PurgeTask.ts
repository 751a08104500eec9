/**
 * Keeps the number of issues on the device within the reader's limit. The limit counts editions, those of all papers
 * together. A task is for one run. None fails: what can't be deleted stays behind.
 */
import { partition } from 'es-toolkit'
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { getFolivoxConfig } from '../../core/Services'
import { Database, succeeds } from '../../store/Database'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { ALWAYS_KEPT, DEFAULT_MAX_NUMBER_OF_EDITION_TO_KEEP } from '../../user/folivox/preferences'
import { DateUtils } from '../../utils/DateUtils'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StringUtils } from '../../utils/StringUtils'
import { isStrangers } from '../../utils/trustedServer'
import { deleteEditionFiles, getPageFolders } from '../database/editionFiles'

/** Milliseconds for which pages stay that were shared as documents. */
const SHARED_PDF_TIME = 172_800_000

const SECRET = 'secret.pdf'

type SetupName = Pick<PaperSetupConfig, 'xpaper' | 'pSetup'>

export class PurgeTask {
  private newspapersToDelete: NewspaperIssue[] = []

  /** The issue that is being read stays, whatever its age, and with a special section the issue that it belongs to. */
  constructor(private readonly openIssue?: NewspaperIssue) {}

  /**
   * Deletes what is over the limit, once a new issue is there. On a full device `wanted` is the date of one that needs room: then
   * one goes, whatever the limit is. Not without a network: nothing could bring them back.
   */
  async purge(wanted?: string): Promise<true> {
    if (!NetworkUtils.isOnline()) return true
    const { issuesToRemove } = await this.#choose(wanted)
    return this.#remove(issuesToRemove)
  }

  /**
   * On a full device all go first that are of papers which the reader has only visited. When it is one of those that needs room,
   * the oldest of them goes, and none of his own.
   */
  async purgeVisited(isForVisit: boolean): Promise<true> {
    const issues = (await FolivoxDatabasesManager.getAllIssues()).filter(isOfVisit)
    const others = issues.filter(issue => !this.#isInUse(issue)).sort(byDownload)
    return this.#remove(isForVisit ? others.slice(-1) : others)
  }

  /**
   * Deletes a paper's issue, in all its editions unless one is named. What another setup with the same code has fetched stays:
   * it can be read there.
   */
  async purgeIssue({ xpaper, pSetup }: SetupName, issue: string, edition?: string): Promise<true> {
    const issues = await FolivoxDatabasesManager.getIssuesByPaper(xpaper)
    const isMeant = (stored: NewspaperIssue) =>
      stored.getPSetup() === pSetup &&
      stored.getIssue() === issue &&
      (edition === undefined || stored.getEdition() === edition)
    return this.#remove(issues.filter(isMeant))
  }

  /** Deletes files that belong to no issue within the limit, as earlier versions of the app have left them. */
  async purgeZombie(): Promise<void> {
    const { issuesToLeave } = await this.#choose()
    const databases = issuesToLeave.map(({ dbFilename }) => dbFilename)
    const foldersToLeave = [...(await getPageFolders(databases))]
    // Without an index of issues there is no telling what belongs to one.
    if (foldersToLeave.length === 0) return
    await checkZombie(VelmoraFileUtils.getNewspaperBaseDirectory(), foldersToLeave, databases)
  }

  getDeletedNewspapers(): NewspaperIssue[] {
    return this.newspapersToDelete
  }

  /**
   * The issues of today and yesterday stay before others, and then those that came last. For one that needs room today's never
   * goes, and the newest only when that one is newer. Papers that the reader has only visited get what he leaves of the limit.
   */
  async #choose(
    wanted?: string,
  ): Promise<{ issuesToLeave: NewspaperIssue[]; issuesToRemove: NewspaperIssue[] }> {
    await FolivoxDatabasesManager.correctDownloadTimes().catch(() => {})
    const [visited, issues] = partition(await FolivoxDatabasesManager.getAllIssues(), isOfVisit)
    const newest = [DateUtils.getTodayString('YYYYMMDD'), DateUtils.getYesterdayString('YYYYMMDD')]
    const newestDate = issues[0]?.getIssue() ?? ''
    const neverGo = wanted === undefined ? [] : [newest[0], ...(wanted <= newestDate ? [newestDate] : [])]
    const isKept = (issue: NewspaperIssue) => this.#isInUse(issue) || neverGo.includes(issue.getIssue())
    const [kept, others] = partition(issues, isKept)
    const [first, last] = partition(others, issue => newest.includes(issue.getIssue()))
    const sorted = [...kept, ...first, ...last.sort(byDownload)]
    const limit = Math.min(getNIssuesToLeave(), issues.length)
    const places = Math.max(kept.length, wanted === undefined ? limit : limit - 1)
    const [open, left] = partition(visited.sort(byDownload), issue => this.#isInUse(issue))
    const restOfLimit = Math.max(0, getNIssuesToLeave() - Math.min(places, sorted.length) - open.length)
    return {
      issuesToLeave: [...sorted.slice(0, places), ...open, ...left.slice(0, restOfLimit)],
      issuesToRemove: [...sorted.slice(places), ...left.slice(restOfLimit)],
    }
  }

  #isInUse(issue: NewspaperIssue): boolean {
    const { openIssue } = this
    if (!openIssue) return false
    const { mainpSetup, xpSetup } = FolivoxUtils.parseXpSetup(openIssue.getPSetup())
    const isParent = xpSetup !== undefined && issue.getPSetup() === mainpSetup
    return (
      issue.dbFilename === openIssue.dbFilename || (isParent && issue.getIssue() === openIssue.getIssue())
    )
  }

  async #remove(issues: NewspaperIssue[]): Promise<true> {
    this.newspapersToDelete = issues
    for (const issue of issues) {
      const directory = StringUtils.getParentPath(issue.dbFilename)
      const name = issue.dbFilename.replace(VelmoraFileUtils.getFolivoxBaseDirectory(), '')
      // First of all: if the app is closed now, no issue is left that lacks its pages.
      const isUnlisted = await succeeds(FolivoxDatabasesManager.deleteIssueByFilename(name))
      await deleteEditionFiles(issue.dbFilename).catch(() => {})
      // A full device takes no change of the index before there is room.
      if (!isUnlisted) await succeeds(FolivoxDatabasesManager.deleteIssueByFilename(name))
      await VelmoraFileUtils.clearUnusedDownloadedFiles(`${directory}/${SECRET}`)
      if (await VelmoraFileUtils.empty(directory))
        await VelmoraFileUtils.clearUnusedDownloadedFiles(directory)
    }
    await deleteFilesBefore(VelmoraFileUtils.getDownloadedPdfDirectory(), Date.now() - SHARED_PDF_TIME)
    return true
  }
}

const isOfVisit = (issue: NewspaperIssue) => isStrangers(issue.getMachine())

/** The last one comes first. */
const byDownload = (one: NewspaperIssue, other: NewspaperIssue) =>
  other.getDownloadTime() - one.getDownloadTime()

function getNIssuesToLeave(): number {
  const limit = Number(getFolivoxConfig().limit)
  return ALWAYS_KEPT + (Number.isNaN(limit) ? DEFAULT_MAX_NUMBER_OF_EDITION_TO_KEEP : limit)
}

async function checkZombie(directory: string, folders: string[], databases: string[]): Promise<void> {
  for (const { path, name, isDirectory } of await list(directory)) {
    const isIn = (paths: string[]) => paths.some(known => known.startsWith(path))
    if (isDirectory && isIn(folders)) await checkZombie(path, folders, databases)
    else if (isDirectory) await VelmoraFileUtils.clearUnusedDownloadedFiles(path)
    else if (name.endsWith('.db') && !isIn(databases)) await new Database(path).delete()
  }
}

/** At any depth. */
async function deleteFilesBefore(directory: string, time: number): Promise<void> {
  for (const { path, isDirectory, modified } of await list(directory)) {
    if (isDirectory) await deleteFilesBefore(path, time)
    else if (modified < time) await VelmoraFileUtils.clearUnusedDownloadedFiles(path)
  }
}

function list(directory: string) {
  return VelmoraFileUtils.readDir(directory).catch(() => [])
}
