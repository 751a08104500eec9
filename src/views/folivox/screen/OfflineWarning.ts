/** Tells the reader that the network has been gone for a while, once for each time. */
import { hideOfflineNotice, showOfflineNotice } from '../../../lib/issues/newspaper/offlineNotice'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'

/** Milliseconds. */
const PATIENCE = 30_000

export class OfflineWarning {
  #timer?: ReturnType<typeof setTimeout>

  constructor(private readonly getNewspaper: () => NewspaperIssue | undefined) {}

  follow(online: boolean): void {
    if (online) {
      clearTimeout(this.#timer)
      this.#timer = undefined
      hideOfflineNotice()
      return
    }
    this.#timer ??= setTimeout(() => {
      this.#timer = undefined
      if (!NetworkUtils.isOnline()) showOfflineNotice(this.getNewspaper())
    }, PATIENCE)
  }
}
