import { getEditionsPics } from '../../api/API'
import { markSavedIssues } from '../../container/savedIssues'
import type { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import { LiveConfig } from '../../settings/LiveConfig'

/** Asks for the issues of an edition that came without them, and puts them into the tree. Tells whether it has them now. */
export async function loadIssues(edition: Edition, root: Edition): Promise<boolean> {
  const own = edition.getPSetup() || EditionsHelper.getFirstValidIssue([edition])?.getPSetup()
  if (!edition.isLazy() || !own) return false
  const pSetup = edition.isMain() ? own : `${LiveConfig.getMainPSetupName()}-xp-${own}`
  const pics = await getEditionsPics({ pSetup })
  if (!pics) return false
  EditionsHelper.populateIssueOnEditions([root], pics)
  await markSavedIssues([root])
  return !edition.isLazy()
}
