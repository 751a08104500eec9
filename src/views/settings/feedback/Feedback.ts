/**
 * Asks readers how they like the app, once they have used it on enough days. Who likes it may review it in the store, who
 * doesn't may write to its makers. What the reader answers decides whether and when the app asks again.
 */
import { composeMail } from '../../../host/mail/Mail'
import { trackCustomFirebaseEvent } from '../../../lib/analytics/Analytics'
import { mapParamsToFirebaseCustomDimensions } from '../../../lib/analytics/customDimensions'
import { API } from '../../../lib/core/API'
import { app } from '../../../lib/core/AppValues'
import { getContentManager } from '../../../lib/core/ContentManager'
import { type AlertButton, CustomAlert } from '../../../lib/core/CustomAlert'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { getMainPSetup, strings } from '../../../lib/core/Services'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { isRecord } from '../../../lib/utils/json'
import { Logger } from '../../../lib/utils/Logger'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'
import { FeedbackHelper } from './FeedbackHelper'

const { keys } = FeedbackHelper.SP

/** Each first question starts the counts anew. */
const FIRST_DAY = 1

/**
 * `check` loads the stored state with `init`, then `checkFeedback` counts the visit and may start
 * `requestUserFeedback`. The answers go to storage and not into these fields, so they take effect
 * with the next `init`. `marketUrl` is the exception: it is fetched for a question and used by its
 * review button.
 */
export class Feedback {
  enabled = false
  /**
   * '1', '0', or undefined while there is no answer. Only '0' stops further questions.
   */
  userLikesApp?: string
  userAlreadyLeftReview = false
  userAlreadyLeftFeedback = false
  userNoShowReviewDialog = false
  /** Missing on the first visit. */
  dateSession?: number
  /**
   * Fourteen digits, so comparing them as texts also orders them by time. The empty text sorts
   * before every date and thus stands for "none".
   */
  lastDialogTimestamp = ''
  nextDialogTimestamp = ''
  lastReviewTimestamp = ''
  /** Of the store's page for reviews. */
  marketUrl = ''

  /** The app was updated since. */
  static async resetCounter(): Promise<void> {
    await setCounts(FIRST_DAY, FIRST_DAY).catch(ignore)
  }

  async init(): Promise<void> {
    const stored = new Map(Object.entries(await FeedbackHelper.getItems()))
    this.userLikesApp = stored.get(keys.user_likes_app)
    this.userAlreadyLeftReview = stored.get(keys.user_left_review) === '1'
    this.userAlreadyLeftFeedback = stored.get(keys.user_left_feedback) === '1'
    this.userNoShowReviewDialog = stored.get(keys.user_no_show_review_dialog) === '1'
    // A missing value gives NaN and an empty one 0; both become undefined and are treated as a
    // first visit.
    this.dateSession = Number(stored.get(keys.date_session)) || undefined
    this.lastDialogTimestamp = stored.get(keys.dialog_timestamp) ?? ''
    this.nextDialogTimestamp = stored.get(keys.next_dialog_timestamp) ?? ''
    this.lastReviewTimestamp = stored.get(keys.feedback_timestamp) ?? ''

    const { feedbackEnabled, feedbackConfig } = getMainPSetup()
    // The fields are filled by now, but `enabled` stays false, and that is what stops
    // `checkFeedback`.
    if (!feedbackEnabled || !feedbackConfig) return
    this.enabled = true
    // "Don't show again" holds for the version in which it was chosen: stored under '7', it is
    // dropped when the app runs as '8'. The date before which no question comes stays in place.
    const isNewVersion = stored.get(keys.user_no_show_review_version) !== this.getAppVersion()
    if (this.userNoShowReviewDialog && isNewVersion) await this.#forgetDontShowAgain()
    const lastAsked = this.lastDialogTimestamp || this.lastReviewTimestamp
    // Without a session, `checkFeedback` takes the path of a first visit and clears the old
    // answers. That also empties the date of the last question, so the reset doesn't repeat at the
    // next start.
    if (this.checkTimestampToReset(lastAsked)) this.dateSession = undefined
  }

  /** Counts the visit, and asks when it is time. Doesn't wait for the answer, and never fails: the app's start waits for it. */
  async check(): Promise<void> {
    try {
      await this.init()
      await this.checkFeedback()
    } catch (error) {
      ignore(error)
    }
  }

  /** Asks now. */
  async force(): Promise<void> {
    // Skips the counts, the earlier answers and `enabled`. The paper's configuration and the
    // store's page are still needed, and unlike in `check`, errors reach the caller.
    await this.init()
    await this.requestUserFeedback()
  }

  getAppVersion(): string {
    return String(app.appVersionCode ?? '')
  }

  /** Whether the paper wants everybody asked anew who was asked before its date. */
  checkTimestampToReset(lastAsked: string): boolean {
    const { resetTimestamp } = getMainPSetup().feedbackConfig ?? {}
    // Who was never asked has an empty date and needs no reset. 20240305120000 lies before a reset
    // date of 20240401000000, so that reader starts anew.
    return !!resetTimestamp && !!lastAsked && Number(lastAsked) < Number(resetTimestamp)
  }

  // Counting

  async checkFeedback(): Promise<void> {
    const config = getMainPSetup().feedbackConfig
    if (!this.enabled || !config) return
    const now = Date.now()
    if (!this.dateSession) {
      await FeedbackHelper.setItem(keys.date_session, now)
      await this.initBaseValues()
      return
    }
    // A visit that doesn't count leaves the session's date alone, so the gap keeps growing from
    // the last one that did. Otherwise somebody who opens the app every hour would never reach the
    // lower limit.
    if (!this.baseFeedbackCondition()) return

    const gap = now - this.dateSession
    // Near visits form a streak: a gap outside the range sets that count back to 1, while the
    // total goes on growing.
    const isNear = gap > config.lowerActiveDateRange && gap < config.upperActiveDateRange
    const total = (await readCount(keys.active_days_total)) + 1
    const near = isNear ? (await readCount(keys.active_days_near)) + 1 : FIRST_DAY
    await FeedbackHelper.setItem(keys.date_session, now)
    // Has to be stored before the question starts, which sets both counts back to 1; written
    // afterwards, the old counts would return and bring the next question too early.
    await setCounts(near, total)
    // Limits must be exceeded, not just reached: with 6, the count starts at 1 and the seventh
    // counted visit asks. The question isn't awaited, so that the app's start doesn't hang on the
    // store's answer.
    const enough = this.lastDialogTimestamp ? config.totalDaysToShow : config.totalDaysToShowFirstTime
    if (total > enough || (isNear && near > config.activeDaysToShow)) this.requestUserFeedback().catch(ignore)
  }

  /** Whether the visit counts. */
  baseFeedbackCondition(): boolean {
    const { lowerActiveDateRange } = getMainPSetup().feedbackConfig ?? {}
    if (!this.dateSession || lowerActiveDateRange === undefined) return false
    // Liking the app is not among them: who said yes but declined the review may be asked again
    // once the waiting time is over.
    const hasAnswered =
      this.userLikesApp === '0' ||
      this.userAlreadyLeftFeedback ||
      this.userAlreadyLeftReview ||
      this.userNoShowReviewDialog
    return (
      Date.now() - this.dateSession >= lowerActiveDateRange &&
      !hasAnswered &&
      DateUtils.getCurrentDateString() >= this.nextDialogTimestamp
    )
  }

  async initBaseValues(): Promise<void> {
    await setCounts(FIRST_DAY, FIRST_DAY)
    // Left out are the counts, written just above, the session, which the caller has set, and the
    // first answer, which is removed because only its absence means "not answered".
    const { date_session, active_days_near, active_days_total, user_likes_app, ...others } = keys
    const flags: readonly string[] = [keys.user_left_review, keys.user_no_show_review_dialog]
    for (const key of Object.values(others)) await FeedbackHelper.setItem(key, flags.includes(key) ? '0' : '')
    await FeedbackHelper.removeItem(user_likes_app)
  }

  // Asking

  async requestUserFeedback(): Promise<void> {
    const config = getMainPSetup().feedbackConfig
    if (!config) return
    // Comes before anything is written: when no page is found, the counts stay past their limit
    // and the next visit that counts tries again. Debug builds ask even without a page.
    this.marketUrl = await this.getMarketUrl()
    if (!this.marketUrl && !app.isDebug) return
    // Marks the reader as asked before any answer, so from here on `totalDaysToShow` is the limit.
    // "Not sure yet" needs no handler for that reason: it simply leaves the new count running.
    await FeedbackHelper.setItem(keys.dialog_timestamp, DateUtils.getCurrentDateString())
    await FeedbackHelper.setItem(keys.next_dialog_timestamp, '')
    await setCounts(FIRST_DAY, FIRST_DAY)

    const answer = (likesApp: boolean) => {
      FeedbackHelper.setItem(keys.user_likes_app, Number(likesApp))
      if (likesApp) this.askForReview()
      else this.askForWrittenFeedback()
    }
    ask(config.requestFeedbackTitle, [
      ...this.getYesNoButtons(
        () => answer(true),
        () => answer(false),
      ),
      ...(config.showNotSureYetFirstDialog ? [{ text: strings('btn_not_sure_yet') }] : []),
      ...(config.showDontShowAgainFirstDialog ? [this.getDontShowAgainButton()] : []),
    ])
  }

  /** Empty when the store has none, or the server can't tell. */
  async getMarketUrl(): Promise<string> {
    // A failed request is turned into missing data, so it ends like a store without a page instead
    // of throwing.
    const { data } = await API.getAppStoreMetadata().catch(() => ({ data: undefined }))
    const isFound = isRecord(data) && data.error === 0 && typeof data.reviewRatingUrl === 'string'
    return isFound ? String(data.reviewRatingUrl) : ''
  }

  askForReview(): void {
    const config = getMainPSetup().feedbackConfig
    if (!config) return
    // Agreeing already counts as having reviewed, since nothing comes back from the store's page.
    // The flag keeps `baseFeedbackCondition` from counting further visits.
    const agree = () => {
      this.sendEventReview(true)
      FeedbackHelper.setItem(keys.user_left_review_app_version, this.getAppVersion())
      FeedbackHelper.setItem(keys.feedback_timestamp, DateUtils.getCurrentDateString())
      FeedbackHelper.setItem(keys.user_left_review, 1)
      this.openAppRating()
    }
    const decline = () => {
      this.setCoolDownTimestamp(false)
      this.sendEventReview(false)
    }
    ask(config.requestReviewFeedbackTitle, [
      ...this.getYesNoButtons(agree, decline),
      ...(config.showDontShowAgain ? [this.getDontShowAgainButton()] : []),
    ])
  }

  /**
   * The "no" to the first question is stored already and ends the questions by itself. Declining
   * here therefore sets no waiting time and is only tracked.
   */
  askForWrittenFeedback(): void {
    const agree = () => {
      FeedbackHelper.setItem(keys.user_left_feedback, 1)
      this.sendFeedback()
      this.sendEventEmail(true)
    }
    const text = getMainPSetup().feedbackConfig?.askForFeedback ?? strings('feedback_msg_ask_for_feedback')
    ask(
      text,
      this.getYesNoButtons(agree, () => this.sendEventEmail(false)),
    )
  }

  getYesNoButtons(onYesPress: () => void, onNoPress: () => void): AlertButton[] {
    return [
      { text: strings('btn_yes'), onPress: onYesPress },
      { text: strings('btn_no'), onPress: onNoPress },
    ]
  }

  getDontShowAgainButton(): AlertButton {
    const onPress = () => {
      this.setCoolDownTimestamp(true)
      FeedbackHelper.setItem(keys.user_no_show_review_dialog, 1)
      // Kept for `init`, which compares it with the running version to see whether the wish still
      // holds.
      FeedbackHelper.setItem(keys.user_no_show_review_version, this.getAppVersion())
      FeedbackHelper.setItem(keys.user_no_show_review_timestamp, DateUtils.getCurrentDateString())
      this.sendDontShow()
    }
    return { text: strings('btn_do_not_show'), onPress }
  }

  /** No question comes before. */
  setCoolDownTimestamp(dontShowAgain: boolean): void {
    const config = getMainPSetup().feedbackConfig
    if (!config) return
    const next = new Date()
    // `setDate` carries over into the next month: 25 March plus 10 days is day 35, which becomes 4
    // April.
    next.setDate(next.getDate() + (dontShowAgain ? config.coolDownDaysDontShowAgain : config.coolDownDays))
    FeedbackHelper.setItem(keys.next_dialog_timestamp, DateUtils.getCurrentDateString(next))
  }

  async #forgetDontShowAgain(): Promise<void> {
    this.userNoShowReviewDialog = false
    await FeedbackHelper.setItem(keys.user_no_show_review_dialog, 0)
    await FeedbackHelper.setItem(keys.user_no_show_review_timestamp, '')
    await FeedbackHelper.setItem(keys.user_no_show_review_version, '')
  }

  // Where the answers go

  /** `automaticFeedback`: the app has asked for it. */
  sendFeedback(automaticFeedback = true): void {
    // A link of the paper's takes precedence; the mail is written only without one.
    const link = getMainPSetup().feedbackConfig?.linkForFeedback
    if (link) VelmoraPlatformUtils.openURL(link)
    else this.sendFeedbackEmail(automaticFeedback)
  }

  async sendFeedbackEmail(automaticFeedback = true): Promise<void> {
    // A failure here is only logged, and the mail is composed all the same.
    await getContentManager().analyze().catch(Logger.warn)
    await composeMail({
      to: getMainPSetup().feedbackConfig?.emailForFeedback || strings('feedback_email_feedback'),
      subject: `Feedback for ${app.appName}`,
      body: ` AUTOMATIC FEEDBACK: ${automaticFeedback}\n${GlobalConfig.getDeviceInfoText()}${GlobalConfig.getUsedSpaceText()}`,
    }).catch(ignore)
  }

  openAppRating(): void {
    VelmoraPlatformUtils.openURL(this.marketUrl)
  }

  sendEventReview(sendReview: boolean): void {
    track({ doYouLikeTheApp: 'yes', sendReviewToStore: sendReview ? 'yes' : 'no' })
  }

  sendEventEmail(sendEmail: boolean): void {
    track({ doYouLikeTheApp: 'no', sendEmailToSupport: sendEmail ? 'yes' : 'no' })
  }

  sendDontShow(): void {
    track({ dontShowAgain: 'yes' })
  }
}

function ask(question: string, buttons: AlertButton[]): void {
  CustomAlert.alert('', question, buttons, { cancelable: false })
}

function track(answers: Record<string, string>): void {
  // The plain answers are spread last, so they win where a dimension has the same name.
  const customParams = { ...mapParamsToFirebaseCustomDimensions(answers), ...answers }
  trackCustomFirebaseEvent({ customEvent: 'feedback', customParams })
}

async function readCount(key: string): Promise<number> {
  // Missing or unreadable counts give 0, so the visit being counted makes them 1.
  return Number.parseInt((await FeedbackHelper.getItem(key)) ?? '', 10) || 0
}

async function setCounts(near: number, total: number): Promise<void> {
  await FeedbackHelper.setItem(keys.active_days_near, near)
  await FeedbackHelper.setItem(keys.active_days_total, total)
}

function ignore(error: unknown): void {
  Logger.warn('The reader isn’t asked how he likes the app:', error)
}
