/** Asks readers how they like the app, once they have used it on enough days. */
import { StorageUtils } from '../../../lib/utils/StorageUtils'

export class Feedback {
  /** Resolves when the reader has answered, or has nothing to answer yet. */
  async check(): Promise<void> {}

  /** The days count from now on. */
  static resetCounter(): Promise<void> {
    return StorageUtils.multiSet('feedback', { activeDaysNear: 1, activeDaysTotal: 1 })
  }
}
