/**
 * The server lists neither all days nor editions that are no more, and without it the list is an old one: what is stored
 * besides is put into it, so that it can be reached.
 */
import { uniqBy } from 'es-toolkit'
import { DateUtils } from '../../lib/utils/DateUtils'
import type { SavedIssue } from '../container/ContainerProps'
import { LiveConfig } from '../settings/LiveConfig'
import { isOfPaper, mainPSetupOf } from '../settings/UserConfig'
import { Edition } from './Edition'
import { EditionsHelper } from './EditionsHelper'
import { Issue } from './Issue'

/** Changes the editions. One that isn't listed at all comes behind the others. */
export function addUnlistedIssues(editions: Edition[], saved: readonly SavedIssue[]): void {
  const main = LiveConfig.getMainPSetupName()
  for (const record of saved) {
    if (!isOfPaper(record, main, LiveConfig.getPaperMark())) continue
    const edition = editionsOf(editions).find(listed => isIn(listed, record))
    if (edition) addIssue(edition, record)
    else editions.push(unlistedEdition(record, main))
  }
}

/** Folders without issues of their own hold none. */
const editionsOf = (editions: readonly Edition[]): Edition[] =>
  editions.flatMap(edition => [
    ...(edition.getGroup().length === 0 || edition.getIssues().length > 0 ? [edition] : []),
    ...editionsOf(edition.getGroup()),
  ])

const isIn = (edition: Edition, record: SavedIssue) =>
  EditionsHelper.isSameIssue(record, namedIssue(edition, record))

function addIssue(edition: Edition, record: SavedIssue): void {
  const issues = uniqBy([...edition.getIssues(), issueOf(edition, record)], issue => issue.getIssue())
  edition.setIssues(issues.sort((one, other) => Number(other.getIssue()) - Number(one.getIssue())))
}

function unlistedEdition(record: SavedIssue, main: string): Edition {
  const edition = new Edition()
  edition.isUnlisted = true
  edition.setName(record.edition)
  edition.setLabel(record.edition)
  edition.setPSetup(record.pSetup)
  edition.setIsMain((record.pSetup ?? main) === mainPSetupOf(main))
  addIssue(edition, record)
  return edition
}

function namedIssue(edition: Edition, { issue: date, pSetup = '' }: SavedIssue): Issue {
  const issue = new Issue()
  issue.setIssue(date)
  issue.setEdition(edition.getBaseName())
  issue.setPSetup(edition.getIssues()[0]?.getPSetup() || edition.getPSetup() || pSetup)
  return issue
}

/** It has no picture: only the server knows that of its front page. */
function issueOf(edition: Edition, record: SavedIssue): Issue {
  const issue = namedIssue(edition, record)
  const date = issue.getIssue()
  issue.isUnlisted = true
  issue.setEditionLabel(edition.getLabel())
  issue.setMachine(edition.getIssues()[0]?.getMachine() ?? '')
  issue.setDateLabel(DateUtils.formatDate(date, 'ddd D MMM'))
  issue.setDayOfWeek(DateUtils.formatDate(date, 'ddd'))
  issue.setDayOfWeekComplete(DateUtils.formatDate(date, 'dddd'))
  return issue
}
