/** Which issue the reader wants to see, and its way onto the screen. */
import type { PaperSetupConfig } from '../../../lib/config/PaperSetupConfig'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../../lib/core/DownloadError'
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import {
  getFolivoxStartupParams,
  isIssueInFolivoxStartupParams,
  resetFolivoxStartupParams,
} from '../../../lib/core/StartupParams'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { LoginManager } from '../../../lib/user/LoginManager'
import { decrementPendingOperations, incrementPendingOperations } from '../../../lib/user/pendingOperations'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { NewspaperManager } from '../download/newspaper/NewspaperManager'
import { PurgeTask } from '../download/purge/PurgeTask'

type Choice = { issue?: string; edition?: string }

export async function startManager(): Promise<NewspaperManager> {
  const setup = getActivePSetup() as PaperSetupConfig
  const manager = new NewspaperManager(setup)
  await Promise.all([
    FolivoxDatabasesManager.makeNewspaperDirectory(),
    FolivoxDatabasesManager.createDatabasesTable(),
    manager.init(setup),
  ])
  return manager
}

/** Fails when there is no issue to be had. */
export async function openIssue(manager: NewspaperManager): Promise<void> {
  const choice = choose(manager)
  await LoginManager.recheckLogin().catch(() => {})
  resetFolivoxStartupParams()
  const { issue, edition } = await complete(manager, choice)
  if (!issue || !edition) throw new Error('The paper has no issue')

  const purge = new PurgeTask(issue)
  await purge.purge().catch(() => {})
  for (const newspaper of purge.getDeletedNewspapers()) manager.removeNewspaper(newspaper)
  // A restart that a changed paper asks for waits for it.
  incrementPendingOperations()
  await download(manager, issue, edition).finally(decrementPendingOperations)
}

/**
 * The one that a link names, which the status has taken over. Else the last one read, unless the reader has been away for
 * so long that he wants the newest.
 */
function choose({ status }: NewspaperManager): Choice {
  const last = { issue: status?.lastIssue, edition: status?.lastEdition }
  if (isIssueInFolivoxStartupParams()) {
    const { lastEdition } = FolivoxUtils.getStatusFromStartupParams(getFolivoxStartupParams())
    return { issue: last.issue, edition: lastEdition }
  }
  const { lastIssue, lastEdition, timeLimitCheckEdition = 0 } = getActivePSetup()
  const idleTime = Math.abs(Date.now() - getFolivoxConfig().lastOperationTimestamp)
  if (!NetworkUtils.isOnline() || idleTime <= timeLimitCheckEdition) return last
  return { issue: lastIssue, edition: lastEdition }
}

async function complete(manager: NewspaperManager, { issue, edition }: Choice): Promise<Choice> {
  if (issue && edition) return { issue, edition }
  if (!issue) {
    const latest = await manager.getLatestIssue(edition)
    return { issue: latest?.issue, edition: latest?.mainEdition }
  }
  if (!NetworkUtils.isOnline()) return { issue, edition: manager.status?.lastEdition }
  const editions = await manager.getEditions(issue)
  return { issue, edition: editions.find(name => name === getFolivoxConfig().prefEdi) ?? editions[0] }
}

async function download(manager: NewspaperManager, issue: string, edition: string, mayRetry = true) {
  try {
    const { success, downloadedDB } = await manager.downloadNewspaper(issue, edition)
    if (!success) throw new Error(`The issue ${issue} can't be had`)
    await manager.loadPages(downloadedDB)
  } catch (error) {
    // The device has just been logged in again by its address.
    const isLoggedIn =
      error instanceof DownloadError && error.code === DOWNLOAD_ERROR_CODES.NO_GRANTS_ALLOWED_IP
    if (!isLoggedIn || !mayRetry) throw error
    await download(manager, issue, edition, false)
  }
}
