import { uniqBy } from 'es-toolkit'
import { type Answer, API, getEditionsPics } from '../../api/API'
import { markSavedIssues } from '../../container/savedIssues'
import type { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import { LiveConfig } from '../../settings/LiveConfig'
import { Network } from '../../utils/Network'

/** By server and paper. A request that fails takes away nothing that the reader had: only a lost network does. */
const lastAnswers = new Map<string, Answer>()

/** Asks for the issues of an edition that came without them, and puts them into the tree. Tells whether the tree has changed. */
export async function loadIssues(edition: Edition, root: Edition): Promise<boolean> {
  const own = edition.getPSetup() || EditionsHelper.getFirstValidIssue([edition])?.getPSetup()
  if (!edition.isLazy() || !own) return false
  const pSetup = edition.isMain() ? own : `${LiveConfig.getMainPSetupName()}-xp-${own}`
  const key = `${API.getEntryPoint()} ${pSetup}`
  const answer = await getEditionsPics({ pSetup })
  if (answer) lastAnswers.set(key, answer)
  const pics = answer ?? (Network.isOnline() ? lastAnswers.get(key) : undefined)
  if (!pics) return false
  const newest = edition.getIssues()
  EditionsHelper.populateIssueOnEditions([root], pics)
  if (!answer) {
    // It knows nothing of today's, and is asked for again at the next opening.
    edition.setIssues(uniqBy([...newest, ...edition.getIssues()], issue => issue.getIssue()))
    edition.setLazy(true)
  }
  await markSavedIssues([root])
  return true
}
