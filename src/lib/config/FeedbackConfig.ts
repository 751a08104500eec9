/** When and how readers are asked whether they like the app, and where their answers go. */
import { strings } from '../../locale/strings'
import { DateUtils } from '../utils/DateUtils'
import type { SetupMap } from './PaperSetupBaseConfig'
import { keys } from './settings/keys'
import { flag, flagOn, integer, integerOr, type SettingsTable, text } from './settings/rules'
import { subConfig } from './subConfig'

const group = keys.feedback

/** Digits of a date with its time. */
const STAMP_LENGTH = 14

/** For papers without words of their own. The paper's language is known only after its setup. */
const OWN_TEXTS = [
  ['requestFeedbackTitle', 'feedback_title_request_feedback'],
  ['requestReviewFeedbackTitle', 'feedback_title_request_review_feedback'],
  ['askForFeedback', 'feedback_msg_ask_for_feedback'],
  ['emailForFeedback', 'feedback_email_feedback'],
] as const

const totalDaysToShow = integer(group.total_days_to_show, 15)

export class FeedbackConfig extends subConfig(group, {
  // Buttons beside "yes" and "no"
  showDontShowAgainFirstDialog: flag(group.show_dont_show_again_first_dialog),
  showDontShowAgain: flagOn(group.show_dont_show_again),
  showNotSureYetFirstDialog: flagOn(group.show_not_sure_yet_first_dialog),

  /** Milliseconds between two visits: below the first the second doesn't count, up to the other it counts as near. */
  lowerActiveDateRange: integerOr(group.lower_active_date_range, 1, DateUtils.DAY_IN_MILLS),
  upperActiveDateRange: integerOr(group.upper_active_date_range, 3, DateUtils.DAY_IN_MILLS),
  /** The app asks after more near visits than this, or more visits than the totals. */
  activeDaysToShow: integer(group.active_days_to_show, 6),
  totalDaysToShow,
  totalDaysToShowFirstTime: texts =>
    integer(group.total_days_to_show_first_time, totalDaysToShow(texts))(texts),
  /** Days without questions after a no, and after "don't show again". */
  coolDownDays: integer(group.cool_down_days, 60),
  coolDownDaysDontShowAgain: integer(group.cool_down_days_dont_show_again, 90),

  requestFeedbackTitle: text(group.request_title),
  requestReviewFeedbackTitle: text(group.request_review_title),
  askForFeedback: text(group.ask),
  emailForFeedback: text(group.email),
  /** A web page in place of the mail. */
  linkForFeedback: text(group.link),
  /** What was counted before this time doesn't count. */
  resetTimestamp: texts => texts(group.reset_timestamp).padEnd(STAMP_LENGTH, '0'),
} satisfies SettingsTable) {
  override async init(json?: SetupMap): Promise<boolean> {
    const isRead = await super.init(json)
    for (const [name, key] of OWN_TEXTS) {
      if (!this[name]) Object.defineProperty(this, name, { get: () => strings(key), enumerable: true })
    }
    return isRead
  }
}
