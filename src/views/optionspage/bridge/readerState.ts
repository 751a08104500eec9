/** What the options page is told about the reader's issues. */
import { isGenericAppConfigured } from '../../../lib/config/loadedSetups'
import { getActivePSetup, getMainPSetup } from '../../../lib/core/Services'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import type { QueryParams } from '../../../lib/utils/strings/addresses'
import type { FolivoxManager } from '../../folivox/screen/FolivoxManager'

/** An issue on the device: its date as in "20240305", and the bits of its download's status. */
export type SavedIssueRecord = {
  edition: string
  issue: string
  paper: string
  pSetup: string
  status: number
}

/** Newest first. */
export async function savedIssues(): Promise<SavedIssueRecord[]> {
  const issues = await FolivoxDatabasesManager.getAllIssues()
  return issues.map(issue => ({
    edition: issue.getEdition(),
    issue: issue.getIssue(),
    paper: issue.getPaper(),
    pSetup: issue.getPSetup(),
    status: issue.getStatus() || 0,
  }))
}

/** With the open issue, unless another one is named, and the paper from which the reader has come to a strange one. */
export function appendOthersParams(manager: FolivoxManager, getParams: QueryParams = {}): QueryParams {
  const params = { ...getParams }
  const newspaper = manager.currentNewspaperManager?.getCurrentNewspaper()
  if (newspaper) {
    params.edition ||= newspaper.getEdition()
    params.issue ||= newspaper.getIssue()
  }
  if (getActivePSetup().external && !isGenericAppConfigured()) params.originalPSetup = getMainPSetup().pSetup
  return params
}
