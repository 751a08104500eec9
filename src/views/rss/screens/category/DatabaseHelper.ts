/** The news on the device: whether there are any, and how they are brought up to date. */
import { DbDownloadPriority } from '../../../../lib/news/content/downloadResults'
import { type NewsRequest, newsUpdates } from '../../../../lib/news/content/newsUpdates'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'

export type NewsUpdate = NewsRequest & {
  /** The most telling messages have the lowest numbers; the reader sees those up to this one. */
  toastPriority?: number
}

export const DatabaseHelper = {
  rssContentDatabaseExists: () => RssContentHelper.databaseExists(),

  /** Gives what the reader is to be told. */
  async update({
    toastPriority = DbDownloadPriority.LOW,
    ...request
  }: NewsUpdate): Promise<string | undefined> {
    const { msg, error, priority } = await newsUpdates.update(request)
    return toastPriority >= priority ? (msg ?? error) : undefined
  },
}
