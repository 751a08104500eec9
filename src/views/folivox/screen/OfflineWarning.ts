/** Tells the reader that the network has been gone for a while, once for each time. */
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { strings } from '../../../lib/core/Services'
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
      return
    }
    this.#timer ??= setTimeout(() => {
      this.#timer = undefined
      if (!NetworkUtils.isOnline()) this.#warn()
    }, PATIENCE)
  }

  #warn(): void {
    const newspaper = this.getNewspaper()
    const isIncomplete = newspaper && !newspaper.hasHighResolutionDownloaded()
    CustomAlert.alert(
      strings('title_offline'),
      strings(isIncomplete ? 'offline_download_warning' : 'err_offline'),
    )
  }
}
