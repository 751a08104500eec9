/** What came out on one day beside the main issue. */
import type { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import type { Issue } from '../../editions/Issue'
import { EDITION, EDITION_AND_ISSUE } from '../item/formats'
import type { IssueEntry } from './IssuesGrid'

/** The editions of a day page by their parts in it. */
export function readDayEditions([, ...others]: readonly Edition[]) {
  const otherEditions = others.filter(edition => !edition.isMain())
  return {
    otherMainEditions: others.filter(edition => edition.isMain()),
    inserts: EditionsHelper.getShortuctEditions(otherEditions),
    placeholders: otherEditions.filter(edition => edition.isPlaceholder()),
    secondary: EditionsHelper.getSecondaryEditions(otherEditions),
  }
}

/** Other main editions, then the day's inserts. On a day without any, the newest of the placeholders. */
export function dayOtherIssues(editions: ReturnType<typeof readDayEditions>, main?: Issue): IssueEntry[] {
  if (!main) return []
  const inserts = issuesOfDay(editions.inserts, main)
  const others = inserts.length > 0 ? inserts : newestIssues(editions.placeholders)
  return [...issuesOfDay(editions.otherMainEditions, main), ...others].map(issue => ({
    issue,
    label: issue.getIssue() === main.getIssue() ? EDITION : EDITION_AND_ISSUE,
  }))
}

const issuesOfDay = (editions: Edition[], main: Issue) =>
  EditionsHelper.getAllOtherIssuesForDate(editions, main.getIssue()).filter(
    issue => issue.getEdition() !== main.getEdition(),
  )

const newestIssues = (editions: Edition[]) =>
  leavesOf(editions).flatMap(edition => edition.getIssues().slice(0, 1))

/** Of a folder only what is in it. */
function leavesOf(editions: Edition[]): Edition[] {
  return editions.flatMap(edition =>
    edition.getGroup().length > 0 ? leavesOf(edition.getGroup()) : [edition],
  )
}
