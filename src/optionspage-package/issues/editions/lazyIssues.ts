import { uniqBy } from 'es-toolkit'
import { type Answer, API, getEditionsPics } from '../../api/API'
import { markSavedIssues } from '../../container/savedIssues'
import type { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import { issuesOf } from '../../editions/parseEditions'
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
  if (answer) {
    lastAnswers.set(key, answer)
    EditionsHelper.populateIssueOnEditions([root], answer)
  } else {
    const former = Network.isOnline() && lastAnswers.get(key)
    if (!former) return false
    addFormerIssues(edition, former)
  }
  await markSavedIssues([root])
  return true
}

/** An old answer knows nothing of today's issues. The edition stays lazy: it is asked for again at the next opening. */
function addFormerIssues(edition: Edition, pics: Answer): void {
  const issues = [...edition.getIssues(), ...issuesOf(edition, pics).reverse()]
  edition.setIssues(uniqBy(issues, issue => issue.getIssue()))
  for (const child of edition.getGroup()) addFormerIssues(child, pics)
}
