/** What the reader had open last: there he gets back when the issue that he has asked for can't be had. */
import { EventRegister } from '../../../lib/core/EventRegister'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'

export class LastOpenIssue {
  newspaper?: NewspaperIssue
  #page?: string
  #article?: string

  /** Without an open issue, the one before counts. */
  remember(manager?: NewspaperManager): void {
    const newspaper = manager?.getCurrentNewspaper()
    if (!newspaper) return
    // He has left his place in it for an issue that didn't come.
    if (!manager?.status?.lastIssue && this.newspaper?.equals(newspaper)) return
    this.newspaper = newspaper
    this.#page = manager?.getCurrentPage()?.getPage()
    this.#article = manager?.status?.lastArticleId
  }

  /** Only from the device, and in its own paper. */
  async reopen(manager: NewspaperManager, isOvertaken: () => boolean): Promise<void> {
    if (!this.newspaper) return
    const [issue, edition] = [this.newspaper.getIssue(), this.newspaper.getEdition()]
    const stored = await manager.getNewspaper(issue, edition)
    if (!stored?.equals(this.newspaper) || isOvertaken()) return
    if (this.#page) manager.status?.setLastPageNumber(this.#page)
    if (this.#article) manager.status?.setLastArticleId(this.#article)
    const { success } = await manager.downloadNewspaper(issue, edition)
    if (!success || isOvertaken()) return
    this.newspaper = undefined
    // No update: it would ask whether he may read this one, while he is being asked to log in.
    EventRegister.emit('FOLIVOX_NEWSPAPER_LOADED', { status: stored.getStatus() })
    // Without a network he has been told so already.
    if (NetworkUtils.isOnline()) manager.pageLoading.triggerInitialDownload(stored.getDbNetwork())
  }
}
