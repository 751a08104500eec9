/** The issues of the reader's favourite editions. */
import { sortBy } from 'es-toolkit'
import type { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import type { Issue } from '../../editions/Issue'
import { LiveConfig } from '../../settings/LiveConfig'
import type { IssueEntry } from '../day/IssuesGrid'
import { EDITION_AND_ISSUE } from '../item/formats'

type Band = {
  /** The names of the favourites. */
  names: readonly string[]
  editions: Edition[]
  mainEditionName?: string
  /** Newer issues than this day's are passed over, where there is an older one. */
  closestIssue?: string
  /** They are on the page already. */
  skipIssues: readonly Issue[]
}

/** In the paper's order of its editions; what isn't in it comes first. */
export function bandEntries({
  names,
  editions,
  mainEditionName,
  closestIssue,
  skipIssues,
}: Band): IssueEntry[] {
  const favorites = names
    .filter(name => name !== mainEditionName)
    .flatMap(name => EditionsHelper.getEditionByName(editions, name) ?? [])
  const issues = EditionsHelper.getIssuesFromPublications(favorites, mainEditionName, {
    forceShortcut: true,
    closestIssue,
  })
  const entries = issues
    .filter(issue => !skipIssues.some(skipped => skipped.equals(issue)))
    .map(issue => ({ issue, label: EDITION_AND_ISSUE }))
  const { orderEditions } = LiveConfig.getPSetup()
  return sortBy(entries, [
    ({ issue }) => orderEditions.indexOf(EditionsHelper.getMainEdition(issue.getEdition())),
  ])
}
