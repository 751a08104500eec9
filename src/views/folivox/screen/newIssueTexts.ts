/** The words in which the reader is told that he isn't reading the newest issue. */
import { LATEST_AVAILABLE_EDITION_FORMAT } from '../../../lib/config/paperSetupConstants'
import { getActivePSetup, strings } from '../../../lib/core/Services'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { DateUtils } from '../../../lib/utils/DateUtils'

/** The issue that he is reading. */
type Reading = { lastIssue?: string; lastEdition?: string }

const { ONLY_EDITION, ISSUE_AND_EDITION } = LATEST_AVAILABLE_EDITION_FORMAT

export function newIssueTexts(
  isNewOut: boolean,
  { lastIssue = '', lastEdition = '' }: Reading = {},
): { title: string; message: string } {
  // The setup tells of the newest issue, the second parameter of the one being read. Titles name
  // the latter, messages the former.
  const newest = getActivePSetup()
  const format = newest.latestEditionAvailableMessageFormat
  const key = isNewOut ? 'msg_new_issue_available' : 'msg_not_on_latest_issue'
  const edition = FolivoxUtils.getFullEditionNameWithArticle(newest.lastEdition ?? '', true)

  if (format === ONLY_EDITION) {
    // Without the `true` that the newest edition's name gets above.
    const read = FolivoxUtils.getFullEditionNameWithArticle(lastEdition)
    return {
      title: strings('msg_new_issue_available_title_edition', { edition: read }),
      message: strings(`${key}_edition`, { edition }),
    }
  }
  if (format === ISSUE_AND_EDITION) {
    const read = FolivoxUtils.getFullEditionNameWithArticle(lastEdition, true)
    // With the same edition the message needs only the date: a new issue then takes
    // 'msg_new_issue_available_date', otherwise 'msg_new_issue_available_edition_date'. A missing
    // `lastEdition` in the setup never equals the empty default, so it counts as another edition.
    const isSameEdition = lastEdition === newest.lastEdition
    return {
      title: strings('msg_new_issue_available_title_edition_date', { date: dayOf(lastIssue), edition: read }),
      message: strings(isSameEdition ? `${key}_date` : `${key}_edition_date`, {
        date: dayOf(newest.lastIssue ?? ''),
        edition,
      }),
    }
  }
  // Any other format, or none, gets the plain message without title, date or edition.
  return { title: '', message: strings(key) }
}

/**
 * Day and month follow the paper's own date format and language.
 */
function dayOf(issue: string): string {
  const { dateFormat, language } = getActivePSetup()
  return DateUtils.getDayAndMonthStringByLanguage(issue, dateFormat, language)
}
