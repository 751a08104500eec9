/** What the app remembers of its questions to the reader. All values are texts; flags are "1" and "0". */
import { StorageUtils } from '../../../lib/utils/StorageUtils'

export class FeedbackHelper {
  static readonly SP = {
    name: 'feedback',
    keys: {
      /** Milliseconds since 1970 of the last visit that counted. */
      date_session: 'dateSession',
      active_days_near: 'activeDaysNear',
      active_days_total: 'activeDaysTotal',
      // Dates with their times, as fourteen digits
      dialog_timestamp: 'dialogTimestamp',
      next_dialog_timestamp: 'nextDialogTimestamp',
      feedback_timestamp: 'feedbackTimestamp',
      // The reader's answers
      user_likes_app: 'userLikesApp',
      user_left_review: 'userLeftReview',
      user_left_feedback: 'userLeftFeedback',
      user_left_review_app_version: 'userLeftReviewAppVersion',
      user_no_show_review_dialog: 'userNoShowReviewDialog',
      user_no_show_review_version: 'userNoShowReviewVersion',
      user_no_show_review_timestamp: 'userNoShowReviewDialogTimestamp',
    },
  } as const

  static getItems(): Promise<Record<string, string>> {
    return StorageUtils.multiGet(FeedbackHelper.SP.name)
  }

  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(FeedbackHelper.SP.name, key)
  }

  static setItem(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItem(FeedbackHelper.SP.name, key, value)
  }

  static removeItem(key: string): Promise<void> {
    return StorageUtils.clear(FeedbackHelper.SP.name, key)
  }
}
