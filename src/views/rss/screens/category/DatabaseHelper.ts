/** The news on the device: whether there are any, and how they are brought up to date. */
import { LiveConfig } from '../../../../lib/core/LiveConfig'
import { getUserSettings } from '../../../../lib/core/Services'
import { DbDownloadPriority } from '../../../../lib/news/content/downloadResults'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'

type Download = typeof RssContentHelper.download

export type NewsUpdate = {
  /** All without one. */
  category?: string
  /** The most telling messages have the lowest numbers; the reader sees those up to this one. */
  toastPriority?: number
  /** Called once new items are stored, or none will come. */
  onStored?: () => void
  /** Called once the server has answered. */
  hideRefresh?: () => void
}

export const DatabaseHelper = {
  rssContentDatabaseExists: () => RssContentHelper.databaseExists(),
  downloadRssContent: (...update: Parameters<Download>): ReturnType<Download> =>
    RssContentHelper.download(...update),

  /** Gives what the reader is to be told. */
  async update({
    category = '',
    toastPriority = DbDownloadPriority.LOW,
    onStored,
    hideRefresh,
  }: NewsUpdate): Promise<string | undefined> {
    LiveConfig.setRssStartingUp(false)
    const settings = getUserSettings()
    const { appSubLayoutChanged } = settings
    const { msg, error, priority } = await DatabaseHelper.downloadRssContent(
      category,
      appSubLayoutChanged,
      onStored,
      hideRefresh,
    )
    // After a failure the next update has to fetch the new layout's news.
    if (!error) settings.storeNewSubLayout()
    return toastPriority >= priority ? (msg ?? error) : undefined
  },
}
